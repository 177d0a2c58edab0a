#pragma once

namespace Velmora {
class Container;
}
namespace Velmora::Tutorials {
struct ITutorialsSystem;
}

namespace Velmora::UI {

class OstUISystem;

/// Which menus the player has been led to already: their buttons are locked until then.
class UIAvailabilityUseCases {
public:
    void Inject(Container& container);

    bool IsCardsMenuAvailable() const;
    bool IsShopMenuAvailable() const;
    /// Whether the buttons at the counters lead to the shop. They don't while the wheel turns, or while
    /// rent waits to be paid.
    bool IsShopHeaderButtonsAvailable() const;

private:
    Tutorials::ITutorialsSystem* _tutorialsSystem = nullptr;
    OstUISystem* _uiSystem = nullptr;
};

} // namespace Velmora::UI
