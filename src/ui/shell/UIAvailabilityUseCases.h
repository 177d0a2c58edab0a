#pragma once

namespace Velmora {
class Container;
}
namespace Velmora::Tutorials {
struct ITutorialsSystem;
}

namespace Velmora::UI {

/// Which menus the player has been led to already: their buttons are locked until then.
class UIAvailabilityUseCases {
public:
    void Inject(Container& container);

    bool IsCardsMenuAvailable() const;
    bool IsShopMenuAvailable() const;
    /// Whether the buttons at the counters lead to the shop.
    bool IsShopHeaderButtonsAvailable() const { return IsShopMenuAvailable(); }

private:
    Tutorials::ITutorialsSystem* _tutorialsSystem = nullptr;
};

} // namespace Velmora::UI
