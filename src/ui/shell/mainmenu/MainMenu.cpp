/*
 * Makes up the main menu: the view with its worker widget and locked buttons, the controller that
 * turns taps into opened menus or a bought worker, and the boot task that shows it. Refresh brings
 * the whole bar up to date from the model, while the ticks between follow only what changes by
 * itself: the worker widget, the worker count and the badges. What is written in every frame is
 * compared with what was shown last, so texts are set only on a change. The classes are hidden in
 * an unnamed namespace and reach the rest of the program through AddMainMenuTypes.
 */
#include <fmt/format.h>

#include <algorithm>

#include "data/globals/GlobalsPorts.h"
#include "data/looks/VisualSettings.h"
#include "engine/base/Container.h"
#include "engine/drawing/Sprite.h"
#include "engine/scene/Localization.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "engine/tweens/Tweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "engine/world/Camera.h"
#include "kernel/tasks/Task.h"
#include "ui/framework/AlertIndicators.h"
#include "ui/framework/BuyButton.h"
#include "ui/framework/NumberFormatPorts.h"
#include "ui/framework/OstMenuController.h"
#include "ui/framework/OstMenuView.h"
#include "ui/framework/WidgetWithStates.h"
#include "ui/shell/InfoFXUseCases.h"
#include "ui/shell/OstUIInstaller.h"
#include "ui/shell/OstUISystem.h"
#include "ui/shell/mainmenu/MainMenuPorts.h"
#include "world/overlay/OverlayPorts.h"

namespace Velmora::UI {

// Ties the names in the scene data to the states. The numbers have to match the values of
// eSpawnWorkerState. The array is static, so the result may go on referring to it after the call.
EnumNames NamesOf(eSpawnWorkerState)
{
    static constexpr EnumName names[] = {{"AVAILABLE", 0}, {"NO_RESOURCES", 1}, {"MAX_REACHED", 2}};
    return names;
}

namespace {

/// One look of the button that buys the next worker.
class SpawnWorkerBaseState : public StateWidget<eSpawnWorkerState, const ISpawnWorkerWidgetModel*,
                                                ISpawnWorkerWidgetEventsListener> {
public:
    // One class serves all the looks: each object says in its _workerState field which state it
    // stands for, and stays AVAILABLE if the data names none.
    eSpawnWorkerState State() const override { return _workerState; }

    void Describe(Fields& fields) override
    {
        // Whatever is bound without Required may be missing from a look, so the code below checks
        // the button and the portraits before it uses them.
        fields("_workerState", _workerState).Required("_slider", _slider);
        fields.Required("_levelLabel", _levelLabel).Required("_costLabel", _costLabel);
        fields("_offer", _offer).Required("_noRoom", _noRoom);
        fields("_button", _button)("_portrait", _portrait)("_nextPortrait", _nextPortrait);
    }
    void Inject(Container& container) override
    {
        container.Fill(_assets, _numberFormatService, _localization);
    }

protected:
    void SubscribeToEventsInternal(Subscriptions& on) override
    {
        // The listener's pointer is copied into the callback here, so it has to be set before the
        // subscription is made.
        on(_button, &BaseButton::onClick,
           {_listener, &ISpawnWorkerWidgetEventsListener::OnSpawnWorkerButtonClicked});
    }
    void RefreshInternal() override;

private:
    void ShowPortrait(const Ref<Image>& image, int level) const;

    Assets* _assets = nullptr;
    INumberFormatService* _numberFormatService = nullptr;
    Localization* _localization = nullptr;
    eSpawnWorkerState _workerState = eSpawnWorkerState::AVAILABLE;
    /// The way to workers of a higher level.
    Ref<Slider> _slider;
    Ref<Label> _levelLabel;
    Ref<Label> _costLabel;
    /// Who is in the next box.
    Ref<Image> _portrait;
    /// Who comes when the slider is full.
    Ref<Image> _nextPortrait;
    /// Only where a worker can be bought.
    Ref<BuyButton> _button;
    /// What gives way to the other one while the next box has no place: then no money would help.
    std::vector<Ref<SceneObject>> _offer;
    Ref<Label> _noRoom;
    // What the labels show now. A text that comes to depend on anything else needs its own entry
    // here and in the checks of RefreshInternal, or it stays as it was.
    int _shownLevel = 0;
    std::string_view _shownNoRoom;
    std::string _shownLanguage;
    // Starts below zero, so that a cost of 0 is also written the first time.
    double _shownCost = -1;
};

void SpawnWorkerBaseState::RefreshInternal()
{
    _slider->SetValue(_model->LevelProgress());
    const std::string_view noRoom = _model->NoRoomText();
    // An empty text means that there is room. The label and the parts of the offer exclude each
    // other: a text shows the label and hides every part, no text does the reverse.
    _noRoom->Object().SetActive(!noRoom.empty());
    for (const Ref<SceneObject>& part : _offer) {
        part->SetActive(noRoom.empty());
    }
    // Texts only when they change: this runs in every frame.
    const int level = _model->WorkerSpawnLevel();
    // The language is compared too: switching it changes the texts although level and room stay as
    // they are.
    if (level != _shownLevel || noRoom != _shownNoRoom || _localization->Language() != _shownLanguage) {
        _shownLevel = level;
        _shownNoRoom = noRoom;
        _shownLanguage = _localization->Language();
        // With room the label is hidden, so its old text may stay.
        if (!noRoom.empty()) {
            _noRoom->SetText(_localization->Text(noRoom));
        }
        _levelLabel->SetText(_localization->Format("UI_LEVEL_X", "UI", {std::to_string(level)}));
        ShowPortrait(_portrait, level);
        // The next portrait is one level ahead: at level 4 the box shows the worker of level 4 and
        // the slider leads to that of level 5.
        ShowPortrait(_nextPortrait, level + 1);
    }
    // The cost has a check of its own, since it can change while the level stays. The button gets
    // the same number as the label, so the price shown and the price asked can't drift apart.
    if (const double cost = _model->SpawnCost(); cost != _shownCost) {
        _shownCost = cost;
        _costLabel->SetText(_numberFormatService->ToResourceValue(cost, "money"));
        if (_button) {
            _button->SetData({{"money", cost}});
        }
    }
}

void SpawnWorkerBaseState::ShowPortrait(const Ref<Image>& image, int level) const
{
    // Both portraits are optional, so one check here covers the two calls.
    if (image) {
        image->SetSprite(WorkersSettings::GetSettings(*_assets)->GetIcon(level));
    }
}

/// Sells workers. It follows the game in every frame.
class SpawnWorkerWidget
    : public WidgetWithStates<eSpawnWorkerState, SpawnWorkerBaseState, const ISpawnWorkerWidgetModel*,
                              ISpawnWorkerWidgetEventsListener> {
protected:
    // Asked from the model each time and not kept, so the widget has no state of its own that
    // could fall behind the game.
    eSpawnWorkerState GetCurrentState() const override { return _model->State(); }
    void TickInternal(float) override { Refresh(); }
};

/// A button that shows a lock until the player has got so far, and says how far that is.
class LockedButton : public BaseButton {
public:
    void Describe(Fields& fields) override
    {
        BaseButton::Describe(fields);
        fields.Required("_lockIcon", _lockIcon).Required("_icon", _icon);
        fields("_unlockLevel", _unlockLevel)("_unlockedBy", _unlockedBy);
    }
    void Inject(Container& container) override
    {
        BaseButton::Inject(container);
        container.Fill(_infoFx, _localization);
        container.FillOptional(_globalsSystem); // none where developers look at menus alone
        container.FillNamed("World", _worldCamera);
    }
    void OnPointerDown(PointerEvent& event) override
    {
        BaseButton::OnPointerDown(event);
        // The hint is for locked buttons only, and only for button 0. While one with this object's
        // name is still shown, further presses add no second one. Without the globals system there
        // is no number to look up, so nothing is said.
        if (!Interactable() && event.button == 0 && _globalsSystem && !_infoFx->IsShown(Object().Name())) {
            SayWhen();
        }
    }

protected:
    void OnInteractableSet() override
    {
        BaseButton::OnInteractableSet();
        // Exactly one of the two shows, whichever way the state is set.
        _lockIcon->SetActive(!Interactable());
        _icon->SetActive(Interactable());
    }

private:
    void SayWhen() const
    {
        // _unlockLevel is the name of a constant, not the number itself: if the constant holds 5,
        // the hint is the floor text with 5 in it. Only with an empty name is _unlockedBy used, as
        // the key of a ready text.
        const std::string when =
            _unlockLevel.empty()
                ? _localization->Text(_unlockedBy)
                : _localization->Format("UI_FLOOR_X", "UI",
                                        {std::to_string(_globalsSystem->GetInt(_unlockLevel))});
        // The hint starts at the middle of the button's upper edge. With a local rect from (-50,
        // -20) to (50, 20) that is the point (0, 20), which ToWorld then turns into a pixel.
        const Rect rect = Object().Rect()->LocalRect();
        const Vec3 pixel = Object().ToWorld().Point({rect.Center().x, rect.Max().y, 0});
        // The hint lives in the world, so the pixel goes back through the world camera. Only the
        // origin of the ray is used, and its height is replaced by 0 below.
        const Vec3 place = _worldCamera->ScreenToRay({pixel.x, pixel.y}).origin;
        // The object's name is the key that OnPointerDown asks IsShown about; both have to use the
        // same one, or hints would pile up.
        _infoFx->ShowInfoFx(Object().Name(), "icon_lock", when, {place.x, 0, place.z}, false);
    }

    Globals::IGlobalsSystem* _globalsSystem = nullptr;
    InfoFXUseCases* _infoFx = nullptr;
    Localization* _localization = nullptr;
    Camera* _worldCamera = nullptr;
    Ref<SceneObject> _lockIcon;
    Ref<SceneObject> _icon;
    /// The constant that names the building; without one, the text that names what has to be opened.
    std::string _unlockLevel;
    std::string _unlockedBy;
};

/// The bar below the building: buys workers and leads to everything else. Others refresh it at any time, also
/// while it is covered or was never seen.
class MainMenuView : public OstMenuView<IMainMenuModel, IMainMenuViewEventsListener> {
public:
    void Refresh() override;

    void Describe(Fields& fields) override;
    void Inject(Container& container) override { container.Fill(_localization); }

protected:
    void InitializeInternal() override { _alertIndicatorsController->Initialize(); }
    void SubscribeToEventsInternal(Subscriptions& on) override;
    // The model of the menu is also that of the worker widget. It has to be passed on here, or the
    // widget would go on reading the one before.
    void SetModelInternal(IMainMenuModel* model) override { _spawnWorkerWidget->SetData(model); }
    void SetListenerInternal(IMainMenuViewEventsListener* listener) override
    {
        // Passed on for the same reason: the tap on the buy button goes from the widget straight
        // to this listener.
        _spawnWorkerWidget->SetListener(listener);
    }
    void TickInternal(float deltaTime) override
    {
        // A tick may come before the view has a model, and ShowWorkersAmount reads it unchecked.
        if (!_model) {
            return;
        }
        // The crane brings free workers without telling anybody.
        ShowWorkersAmount();
        // So do blueprints that pay for a card, and all that only takes its time.
        _badgesAge += deltaTime;
        // Badges are asked about now and then, not in every frame. The age goes back to 0 and what
        // is over is dropped: with steps of 0.3 the refresh comes at 1.2, and the next one 1.2
        // later.
        if (_badgesAge >= 1) {
            _badgesAge = 0;
            _alertIndicatorsController->Refresh();
        }
    }

private:
    void ShowWorkersAmount();

    Localization* _localization = nullptr;
    Ref<SpawnWorkerWidget> _spawnWorkerWidget;
    Ref<Label> _levelLabel;
    Ref<Label> _workersAmountLabel;
    // No real count is negative, so the first comparison always differs and even 0/0 gets written.
    Vec2Int _shownWorkers{-1, -1}; // how many of how many
    Ref<BaseButton> _settingsButton;
    Ref<LockedButton> _bonusX2Button;
    Ref<BaseButton> _noAdsOffer;
    Ref<LockedButton> _spinningWheelButton;
    Ref<LockedButton> _cardsButton;
    Ref<LockedButton> _shopButton;
    Ref<BaseButton> _eventButton;
    Ref<AlertIndicatorsControllerWidget> _alertIndicatorsController;
    float _badgesAge = 0;
};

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

void MainMenuView::SubscribeToEventsInternal(Subscriptions& on)
{
    using Listener = IMainMenuViewEventsListener;
    // As in the worker widget, each callback keeps the listener that is set at this moment, so the
    // listener has to come before the subscriptions.
    on(_settingsButton, &BaseButton::onClick, {_listener, &Listener::OnSettingsButtonClicked});
    on(_bonusX2Button, &BaseButton::onClick, {_listener, &Listener::OnBonusX2ButtonClicked});
    on(_noAdsOffer, &BaseButton::onClick, {_listener, &Listener::OnNoAdsOfferButtonClicked});
    on(_spinningWheelButton, &BaseButton::onClick, {_listener, &Listener::OnSpinningWheelButtonClicked});
    on(_cardsButton, &BaseButton::onClick, {_listener, &Listener::OnCardsButtonClicked});
    on(_shopButton, &BaseButton::onClick, {_listener, &Listener::OnShopButtonClicked});
    on(_eventButton, &BaseButton::onClick, {_listener, &Listener::OnEventButtonClicked});
}

void MainMenuView::ShowWorkersAmount()
{
    // Both numbers are compared as one pair, so a raised limit alone also renews the text: 7/10
    // becomes 7/12 though no worker came.
    const Vec2Int workers{_model->WorkersAmountInScene(), _model->MaxWorkersAmountInScene()};
    if (workers != _shownWorkers) {
        _shownWorkers = workers;
        _workersAmountLabel->SetText(fmt::format("{}/{}", workers.x, workers.y));
    }
}

void MainMenuView::Refresh()
{
    if (!_model) {
        return;
    }
    _levelLabel->SetText(_localization->Format("UI_FLOOR_X", "UI", {std::to_string(_model->Level())}));
    ShowWorkersAmount();
    _spawnWorkerWidget->Refresh();
    _noAdsOffer->Object().SetActive(_model->ShowNoAdsOfferButton());
    _alertIndicatorsController->Refresh();
    // Two separate questions: a button is hidden if its menu does not exist, and locked if it
    // exists but the player is not there yet.
    _shopButton->Object().SetActive(_model->HasMenu("SHOP"));
    _cardsButton->Object().SetActive(_model->HasMenu("CARDS"));
    _bonusX2Button->Object().SetActive(_model->HasMenu("BONUS_X2"));
    _spinningWheelButton->Object().SetActive(_model->HasMenu("SPINNING_WHEEL"));
    // Set for hidden buttons as well, so the lock is already right when one appears. This also
    // swaps lock and icon through OnInteractableSet.
    _shopButton->SetInteractable(_model->IsShopButtonUnlocked());
    _cardsButton->SetInteractable(_model->IsCardsButtonUnlocked());
    _bonusX2Button->SetInteractable(_model->IsBonusX2ButtonUnlocked());
    _spinningWheelButton->SetInteractable(_model->IsSpinningWheelUnlocked());
}

/// The menu below all others, open whenever no other one is.
class MainMenuController
    : public OstMenuController<MainMenuView, IMainMenuModel, IMainMenuViewEventsListener> {
public:
    void Inject(Container& container) override
    {
        OstMenuController::Inject(container);
        container.Fill(_uiSystem, _menuService);
    }

    void OnSpawnWorkerButtonClicked() override
    {
        // A true result redraws the whole bar at once; otherwise it is left to the ticks, which
        // follow the worker widget and the count anyway.
        if (_menuService->OnSpawnWorkerButtonClicked()) {
            CastedView().Refresh();
        }
    }
    // These open menus by id and don't ask whether they are unlocked: that rests on the
    // interactable state which MainMenuView::Refresh gives the buttons.
    void OnSpinningWheelButtonClicked() override { _uiSystem->ShowMenu("SPINNING_WHEEL"); }
    void OnCardsButtonClicked() override { _uiSystem->ShowMenu("CARDS"); }
    void OnShopButtonClicked() override { _uiSystem->ShowMenu("SHOP"); }
    /// The game has no events; the scene hides the button.
    void OnEventButtonClicked() override {}
    void OnSettingsButtonClicked() override { _uiSystem->ShowMenu("SETTINGS"); }
    void OnBonusX2ButtonClicked() override { _uiSystem->ShowMenu("BONUS_X2"); }
    void OnNoAdsOfferButtonClicked() override { _uiSystem->ShowMenu("NOADS_OFFER"); }

protected:
    // The service builds the model, so the controller keeps nothing of the game itself.
    std::unique_ptr<IMainMenuModel> CreateModel() override { return _menuService->GetMainMenuModel(); }

private:
    OstUISystem* _uiSystem = nullptr;
    IMainMenuService* _menuService = nullptr;
};

/// Boot task: gives the player the main menu and the counters, then the bubbles over the building.
class TaskShowMainMenu : public Task {
public:
    void Inject(Container& container) override { container.Fill(_uiSystem, _gameElementsWidget); }

private:
    void DoStart() override
    {
        // The header is joined to the menu's transition, not appended, so the two run together and
        // the callback waits for the longer one.
        GetTweens()
            .Create()
            .Append(_uiSystem->ShowMainMenu())
            .Join(_uiSystem->ShowHeader())
            .OnComplete({this, [this] {
                             _gameElementsWidget->Show();
                             _gameElementsWidget->Refresh();
                             // Only after the widget is up, since completing the task tells others
                             // that this step is done.
                             Complete();
                         }});
    }

    OstUISystem* _uiSystem = nullptr;
    Overlay::IGameElementsWidget* _gameElementsWidget = nullptr;
};

} // namespace

// The classes above can't be named elsewhere, so a scene type added to them has to be listed here
// as well. LockedButton means the one above, which also gives the hint.
void AddMainMenuTypes(Types& types)
{
    types.Add<LockedButton, MainMenuController, MainMenuView, SpawnWorkerBaseState, SpawnWorkerWidget>();
    types.Add<TaskShowMainMenu>();
}

} // namespace Velmora::UI
