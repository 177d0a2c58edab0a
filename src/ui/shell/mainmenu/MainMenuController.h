#pragma once

#include "ui/framework/OstMenuController.h"
#include "ui/shell/mainmenu/MainMenuPorts.h"
#include "ui/shell/mainmenu/MainMenuView.h"

namespace Velmora::UI {

class OstUISystem;

/// The menu below all others, open whenever no other one is.
class MainMenuController
    : public OstMenuController<MainMenuView, IMainMenuModel, IMainMenuViewEventsListener> {
public:
    void Inject(Container& container) override;

    void OnSpawnWorkerButtonClicked() override;
    void OnSpinningWheelButtonClicked() override;
    void OnCardsButtonClicked() override;
    void OnShopButtonClicked() override;
    /// There are no events yet.
    void OnEventButtonClicked() override {}
    void OnSettingsButtonClicked() override;
    void OnBonusX2ButtonClicked() override;
    void OnNoAdsOfferButtonClicked() override;

protected:
    std::unique_ptr<IMainMenuModel> CreateModel() override;

private:
    OstUISystem* _uiSystem = nullptr;
    IMainMenuService* _menuService = nullptr;
};

} // namespace Velmora::UI
