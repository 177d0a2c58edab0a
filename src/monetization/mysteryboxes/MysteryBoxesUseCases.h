#pragma once

namespace Velmora {
class Container;
}
namespace Velmora::Pickups {
struct IPickupsSystem;
}

namespace Velmora::MysteryBoxes {

struct IMysteryBoxesSystem;

/// What is done with mystery boxes across the game.
class MysteryBoxesUseCases {
public:
    void Inject(Container& container);
    /// After boxes were moved in the building.
    void MoveMysteryBoxes();

private:
    IMysteryBoxesSystem* _mysteryBoxesSystem = nullptr;
    Pickups::IPickupsSystem* _pickupsSystem = nullptr;
};

} // namespace Velmora::MysteryBoxes
