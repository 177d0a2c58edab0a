#include "ui/shell/UIAvailabilityUseCases.h"

#include <algorithm>

#include "engine/base/Container.h"
#include "monetization/wheel/SpinningWheelPorts.h"
#include "tutorial/tutorials/TutorialsPorts.h"
#include "ui/framework/MenuController.h"
#include "ui/shell/OstUISystem.h"

namespace Velmora::UI {

void UIAvailabilityUseCases::Inject(Container& container)
{
    container.Fill(_tutorialsSystem, _uiSystem);
}

bool UIAvailabilityUseCases::IsCardsMenuAvailable() const
{
    return _tutorialsSystem->IsTutorialCompleted("TUTORIAL_APARTMENT");
}

bool UIAvailabilityUseCases::IsShopMenuAvailable() const
{
    return _tutorialsSystem->IsTutorialCompleted("TUTORIAL_SHOP") ||
           _tutorialsSystem->IsTutorialRunning("TUTORIAL_SHOP");
}

bool UIAvailabilityUseCases::IsShopHeaderButtonsAvailable() const
{
    const MenuController* top = _uiSystem->TopMostMenu();
    if (top && top->Id() == "REWARDS") {
        return false; // what is bought there would open its chests inside this one
    }
    // Nothing is saved before the rent is paid, so what is bought or opened there could be lost.
    if (std::ranges::any_of(_uiSystem->MenusInStack(),
                            [](const MenuController* menu) { return menu->Id() == "WELCOME_BACK"; })) {
        return false;
    }
    const auto* wheel = _uiSystem->FindController<SpinningWheel::ISpinningWheelMenu>();
    return !(wheel && wheel->IsSpinning()) && IsShopMenuAvailable() && _uiSystem->FindController("SHOP");
}

} // namespace Velmora::UI
