/*
 * Shows the main menu and passes its clicks to the listener. Refresh brings everything up to date
 * from the model, while the tick looks only at the worker count, which can change without a call
 * to Refresh. The part that sells workers is a widget of its own and gets the same model and
 * listener, each seen through a narrower interface.
 */
#include "ui/shell/mainmenu/MainMenuView.h"

#include <fmt/format.h>

#include "engine/base/Container.h"
#include "engine/scene/Localization.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Label.h"
#include "ui/framework/AlertIndicators.h"
#include "ui/shell/mainmenu/LockedButton.h"
#include "ui/shell/mainmenu/SpawnWorkerWidget.h"

namespace Velmora::UI {

void MainMenuView::Describe(Fields& fields)
{
    OstMenuView::Describe(fields);
    fields.Required("_spawnWorkerWidget", _spawnWorkerWidget)
        .Required("_levelLabel", _levelLabel)
        .Required("_workersAmountLabel", _workersAmountLabel)
        .Required("_settingsButton", _settingsButton)
        .Required("_bonusX2Button", _bonusX2Button)
        .Required("_noAdsOffer", _noAdsOffer)
        .Required("_spinningWheelButton", _spinningWheelButton)
        .Required("_cardsButton", _cardsButton)
        .Required("_shopButton", _shopButton)
        .Required("_eventButton", _eventButton)
        .Required("_alertIndicatorsController", _alertIndicatorsController);
}

void MainMenuView::Inject(Container& container)
{
    container.Fill(_localization);
}

void MainMenuView::InitializeInternal()
{
    _alertIndicatorsController->Initialize();
}

void MainMenuView::SubscribeToEventsInternal(Subscriptions& on)
{
    using Listener = IMainMenuViewEventsListener;
    // The handlers belong to the listener and not to the view, so the listener has to be set
    // before the subscriptions are made.
    on(_settingsButton, &BaseButton::onClick, {_listener, &Listener::OnSettingsButtonClicked});
    on(_bonusX2Button, &BaseButton::onClick, {_listener, &Listener::OnBonusX2ButtonClicked});
    on(_noAdsOffer, &BaseButton::onClick, {_listener, &Listener::OnNoAdsOfferButtonClicked});
    on(_spinningWheelButton, &BaseButton::onClick, {_listener, &Listener::OnSpinningWheelButtonClicked});
    on(_cardsButton, &BaseButton::onClick, {_listener, &Listener::OnCardsButtonClicked});
    on(_shopButton, &BaseButton::onClick, {_listener, &Listener::OnShopButtonClicked});
    on(_eventButton, &BaseButton::onClick, {_listener, &Listener::OnEventButtonClicked});
}

void MainMenuView::SetModelInternal(IMainMenuModel* model)
{
    // IMainMenuModel derives from the widget's model interface, so one object serves both and they
    // can't disagree.
    _spawnWorkerWidget->SetData(model);
}

void MainMenuView::SetListenerInternal(IMainMenuViewEventsListener* listener)
{
    _spawnWorkerWidget->SetListener(listener);
}

void MainMenuView::TickInternal(float)
{
    // The crane brings free workers without telling anybody.
    if (_model) {
        ShowWorkersAmount();
    }
}

void MainMenuView::ShowWorkersAmount()
{
    const Vec2Int workers{_model->WorkersAmountInScene(), _model->MaxWorkersAmountInScene()};
    // Runs in every frame, so the text is put together only when a number changes: from 3 of 10 to
    // 4 of 10 it becomes "4/10". The starting value of -1 and -1 matches no real count, so the
    // first call writes the label.
    if (workers != _shownWorkers) {
        _shownWorkers = workers;
        _workersAmountLabel->SetText(fmt::format("{}/{}", workers.x, workers.y));
    }
}

void MainMenuView::Refresh()
{
    // A refresh may come before there is a model; there is nothing to show then.
    if (!_model) {
        return;
    }
    _levelLabel->SetText(_localization->Format("UI_FLOOR_X", "UI", {std::to_string(_model->Level())}));
    ShowWorkersAmount();
    _spawnWorkerWidget->Refresh();
    _noAdsOffer->Object().SetActive(_model->ShowNoAdsOfferButton());
    _alertIndicatorsController->Refresh();
    // Two separate questions for these four buttons: a missing menu hides the button, while a
    // locked one leaves it in sight but not interactable.
    _shopButton->Object().SetActive(_model->HasMenu("SHOP"));
    _cardsButton->Object().SetActive(_model->HasMenu("CARDS"));
    _bonusX2Button->Object().SetActive(_model->HasMenu("BONUS_X2"));
    _spinningWheelButton->Object().SetActive(_model->HasMenu("SPINNING_WHEEL"));
    _shopButton->SetInteractable(_model->IsShopButtonUnlocked());
    _cardsButton->SetInteractable(_model->IsCardsButtonUnlocked());
    _bonusX2Button->SetInteractable(_model->IsBonusX2ButtonUnlocked());
    _spinningWheelButton->SetInteractable(_model->IsSpinningWheelUnlocked());
}

} // namespace Velmora::UI
