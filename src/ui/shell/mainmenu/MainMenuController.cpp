/*
 * Turns clicks on the main menu into actions: most open another menu by its id through the UI
 * system, while buying a worker goes to the menu service. The service also supplies the model that
 * the view reads.
 */
#include "ui/shell/mainmenu/MainMenuController.h"

#include "engine/base/Container.h"
#include "ui/shell/OstUISystem.h"

namespace Velmora::UI {

void MainMenuController::Inject(Container& container)
{
    OstMenuController::Inject(container);
    container.Fill(_uiSystem, _menuService);
}

std::unique_ptr<IMainMenuModel> MainMenuController::CreateModel()
{
    return _menuService->GetMainMenuModel();
}

void MainMenuController::OnSpawnWorkerButtonClicked()
{
    // The view is refreshed only after a real purchase; a refused click has changed nothing that
    // it shows.
    if (_menuService->OnSpawnWorkerButtonClicked()) {
        CastedView().Refresh();
    }
}

void MainMenuController::OnSpinningWheelButtonClicked()
{
    _uiSystem->ShowMenu("SPINNING_WHEEL");
}

void MainMenuController::OnCardsButtonClicked()
{
    _uiSystem->ShowMenu("CARDS");
}

void MainMenuController::OnShopButtonClicked()
{
    _uiSystem->ShowMenu("SHOP");
}

void MainMenuController::OnSettingsButtonClicked()
{
    _uiSystem->ShowMenu("SETTINGS");
}

void MainMenuController::OnBonusX2ButtonClicked()
{
    _uiSystem->ShowMenu("BONUS_X2");
}

void MainMenuController::OnNoAdsOfferButtonClicked()
{
    _uiSystem->ShowMenu("NOADS_OFFER");
}

} // namespace Velmora::UI
