#pragma once

#include "ui/framework/OstMenuView.h"
#include "ui/shell/mainmenu/MainMenuPorts.h"

namespace Velmora {
class Label;
class Localization;
} // namespace Velmora

namespace Velmora::UI {

class AlertIndicatorsControllerWidget;
class LockedButton;
class SpawnWorkerWidget;

/// The bar below the building: buys workers and leads to everything else. Others refresh it at any time, also
/// while it is covered or was never seen.
class MainMenuView : public OstMenuView<IMainMenuModel, IMainMenuViewEventsListener> {
public:
    void Refresh() override;

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;

protected:
    void InitializeInternal() override;
    void SubscribeToEventsInternal(Subscriptions& on) override;
    void SetModelInternal(IMainMenuModel* model) override;
    void SetListenerInternal(IMainMenuViewEventsListener* listener) override;
    void TickInternal(float deltaTime) override;

private:
    void ShowWorkersAmount();

    Localization* _localization = nullptr;
    Ref<SpawnWorkerWidget> _spawnWorkerWidget;
    Ref<Label> _levelLabel;
    Ref<Label> _workersAmountLabel;
    Vec2Int _shownWorkers{-1, -1}; // how many of how many
    Ref<BaseButton> _settingsButton;
    Ref<LockedButton> _bonusX2Button;
    Ref<BaseButton> _noAdsOffer;
    Ref<LockedButton> _spinningWheelButton;
    Ref<LockedButton> _cardsButton;
    Ref<LockedButton> _shopButton;
    /// Hidden by the scene while there are no events.
    Ref<BaseButton> _eventButton;
    Ref<AlertIndicatorsControllerWidget> _alertIndicatorsController;
};

} // namespace Velmora::UI
