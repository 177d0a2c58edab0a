/*
 * Shows the prize wheel, turns it to a prize the system has already drawn, and pays out on screen.
 * The button below the wheel calls the controller, which asks ISpinningWheelSystem for a prize
 * behind the loading screen, holds a won resource back from the counters and starts the view. The
 * view plays one tween sequence: turn, show the prize, report it to the controller, hide it, end.
 * Whether the wheel turns is known to the view alone; the model reads it through
 * ISpinningWheelMenu to pick the button's state. Closing the menu in between kills the sequence,
 * and the hooks after hiding clean up.
 */
#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <utility>

#include "data/looks/VisualSettings.h"
#include "data/tables/FeatureRecords.h"
#include "economy/flyingicons/ParticleAnimationsPorts.h"
#include "engine/animation/Animator.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/drawing/Sprite.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/scene/Assets.h"
#include "engine/scene/Localization.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "engine/tweens/Tweens.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "kernel/enums/Enums.h"
#include "kernel/texts/TimeFormatter.h"
#include "monetization/rewards/RewardWidgets.h"
#include "monetization/timetravels/TimeTravelsPorts.h"
#include "monetization/videos/OstVideoWidget.h"
#include "monetization/wheel/SpinningWheelInstaller.h"
#include "monetization/wheel/SpinningWheelPorts.h"
#include "ui/audio/OstSounds.h"
#include "ui/framework/BaseButton.h"
#include "ui/framework/FrameworkPorts.h"
#include "ui/framework/NumberFormatPorts.h"
#include "ui/framework/OstMenuController.h"
#include "ui/framework/OstMenuView.h"
#include "ui/framework/WidgetPool.h"
#include "ui/framework/WidgetWithStates.h"
#include "ui/shell/HeaderWidget.h"
#include "ui/shell/LoadingUseCases.h"
#include "ui/shell/OstUISystem.h"
#include "ui/shell/ShellPorts.h"

namespace Velmora::SpinningWheel {

/// What the button below the wheel offers.
enum class eLaunchState { FREE_SPIN = 0, VIDEO = 1, UNAVAILABLE = 2 };
// The numbers have to match the values of the enumerators above, so a new state needs an entry in
// both places.
EnumNames NamesOf(eLaunchState)
{
    static constexpr EnumName names[] = {{"FREE_SPIN", 0}, {"VIDEO", 1}, {"UNAVAILABLE", 2}};
    return names;
}

namespace {

/// What is painted on a field.
struct SpinningWheelRewardWidgetModel {
    std::string Id;
    std::shared_ptr<Sprite> Icon;
    std::string Label;
};

/// The wheel as it stands.
class SpinningWheelMenuModel {
public:
    void Inject(Container& container)
    {
        container.Fill(_assets, _localization, _numberFormatService, _rewardsUIService, _spinningWheelSystem);
        container.Fill(_times, _timeTravelsUIService);
    }
    // State and TellsNextVideo go through this pointer, so it has to be set before the view gets
    // the model.
    void SetMenu(const ISpinningWheelMenu& menu) { _menu = &menu; }

    std::vector<SpinningWheelRewardWidgetModel> Rewards() const;
    eLaunchState State() const;
    // Turns left and the most there can be, such as "2/5".
    std::string VideosCount() const
    {
        return fmt::format("{}/{}", _spinningWheelSystem->AvailableAdSpins(),
                           _spinningWheelSystem->MaxAdSpins());
    }
    std::string NextVideoLabel() const
    {
        const int seconds = _spinningWheelSystem->GetSecondsUntilNextAdSpin();
        return _localization->Format(
            "UI_NEXT_SPINNING_WHEEL", "UI",
            {_times->ToShortReadableTime(seconds, 2, TIME_UNIT::SECOND, TIME_UNIT::DAY, true)});
    }
    /// While the wheel turns, nobody asks for the next turn.
    bool TellsNextVideo() const { return !_menu->IsSpinning() && _spinningWheelSystem->HasCooldown(); }

private:
    SpinningWheelRewardWidgetModel Describe(const SpinningWheelRewardModel& field) const;

    const ISpinningWheelMenu* _menu = nullptr;
    Assets* _assets = nullptr;
    Localization* _localization = nullptr;
    UI::INumberFormatService* _numberFormatService = nullptr;
    Rewards::IRewardsUIService* _rewardsUIService = nullptr;
    ISpinningWheelSystem* _spinningWheelSystem = nullptr;
    TimeFormatter* _times = nullptr;
    TimeTravels::ITimeTravelsUIService* _timeTravelsUIService = nullptr;
};

std::vector<SpinningWheelRewardWidgetModel> SpinningWheelMenuModel::Rewards() const
{
    std::vector<SpinningWheelRewardWidgetModel> fields;
    for (const SpinningWheelRewardModel& field : _spinningWheelSystem->Rewards()) {
        fields.push_back(Describe(field));
    }
    return fields;
}

// Chooses the words by the kind of reward, since a bare amount doesn't say enough for each of
// them. The id is the field's own and not the reward's, because the view later finds the winning
// field by it.
SpinningWheelRewardWidgetModel SpinningWheelMenuModel::Describe(const SpinningWheelRewardModel& field) const
{
    const std::string& id = field.StaticModel->id;
    const Rewards::RewardUIModel reward =
        _rewardsUIService->GetRewardUIModel(field.StaticModel->reward, field.Amount);
    switch (reward.Type) {
        // For a worker the amount isn't painted as a number: it selects the icon, and the name
        // stands below it.
        case eRewardType::WORKER:
            return {id, WorkersSettings::GetSettings(*_assets)->GetIcon(static_cast<int>(field.Amount)),
                    reward.Name};
        // A leap is labelled with the time it skips, which the leaps' service gives in seconds.
        case eRewardType::TIME_TRAVEL:
            return {id, reward.Icon,
                    _times->ToShortReadableTime(_timeTravelsUIService->GetTimeTravelSkipTime(reward.Id), 1,
                                                TIME_UNIT::SECOND, TIME_UNIT::DAY, true)};
        // The reward's id is turned into a resource and then into the id of its table, which the
        // number format needs to write the amount.
        case eRewardType::RESOURCE:
            return {
                id, reward.Icon,
                '+' + _numberFormatService->ToResourceValue(field.Amount, ToStaticId(ToResource(reward.Id)))};
        default:
            return {id, reward.Icon, reward.AmountLabel};
    }
}

// The order matters. A turning wheel offers nothing, whatever is left, and a free turn goes before
// a video: with a free turn and 3 videos left the answer is FREE_SPIN.
eLaunchState SpinningWheelMenuModel::State() const
{
    if (_menu->IsSpinning()) {
        return eLaunchState::UNAVAILABLE;
    }
    if (_spinningWheelSystem->HasDailyFreeSpin()) {
        return eLaunchState::FREE_SPIN;
    }
    return _spinningWheelSystem->AvailableAdSpins() > 0 ? eLaunchState::VIDEO : eLaunchState::UNAVAILABLE;
}

// ---- fields

class SpinningWheelRewardWidget : public UI::ModelWidget<SpinningWheelRewardWidgetModel> {
public:
    void Describe(Fields& fields) override
    {
        fields.Required("_icon", _icon).Required("_label", _label).Required("_light", _light);
        fields.Required("_upright", _upright);
    }
    // Compares the id alone, so a model with a new picture or label still belongs to the same
    // field.
    bool Shows(const SpinningWheelRewardWidgetModel& model) const { return model.Id == _model.Id; }
    void LightUp() { _light->Play("won"); }
    /// Whatever way the wheel stands.
    void StandUpright(float wheelAngle)
    {
        _upright->SetLocalAngles({0, 0, -wheelAngle - Object().LocalAngles().z});
    }

protected:
    void SetDataInternal(const SpinningWheelRewardWidgetModel& model) override
    {
        _icon->SetSprite(model.Icon);
        _label->SetText(model.Label);
    }

private:
    Ref<Image> _icon;
    Ref<Label> _label;
    /// Has a state "won".
    Ref<Animator> _light;
    /// Holds the picture and the words.
    Ref<SceneObject> _upright;
};

class SpinningWheelRewardWidgetPool
    : public UI::WidgetPool<SpinningWheelRewardWidget, SpinningWheelRewardWidgetModel> {};

// ---- button

struct ISpinningWheelLaunchWidgetEventsListener {
    virtual ~ISpinningWheelLaunchWidgetEventsListener() = default;
    virtual void LaunchSpinningWheel() = 0;
};

class SpinningWheelLaunchBaseState : public UI::StateWidget<eLaunchState, const SpinningWheelMenuModel*,
                                                            ISpinningWheelLaunchWidgetEventsListener> {};

class SpinningWheelLaunchFreeSpinState : public SpinningWheelLaunchBaseState {
public:
    eLaunchState State() const override { return eLaunchState::FREE_SPIN; }
    void Describe(Fields& fields) override { fields.Required("_spinButton", _spinButton); }

protected:
    void SubscribeToEventsInternal(UI::Subscriptions& on) override
    {
        // Binds the listener as it is at this moment, so it has to be set before the events are
        // subscribed to.
        on(_spinButton, &UI::BaseButton::onClick,
           {_listener, &ISpinningWheelLaunchWidgetEventsListener::LaunchSpinningWheel});
    }

private:
    Ref<UI::BaseButton> _spinButton;
};

/// How many turns for videos are left, and when there will be more.
class SpinningWheelLaunchUnavailableState : public SpinningWheelLaunchBaseState {
public:
    eLaunchState State() const override { return eLaunchState::UNAVAILABLE; }
    void Describe(Fields& fields) override
    {
        fields.Required("_countLabel", _countLabel).Required("_nextSpinTab", _nextSpinTab);
        fields.Required("_nextSpinLabel", _nextSpinLabel);
    }

protected:
    void RefreshInternal() override
    {
        _countLabel->SetText(_model->VideosCount());
        _nextSpinTab->SetActive(_model->TellsNextVideo());
        _nextSpinLabel->SetText(_model->NextVideoLabel());
    }
    // The countdown is written anew on each tick. The count and the tab change on a refresh only.
    void TickInternal(float) override { _nextSpinLabel->SetText(_model->NextVideoLabel()); }

private:
    Ref<Label> _countLabel;
    Ref<SceneObject> _nextSpinTab;
    Ref<Label> _nextSpinLabel;
};

// Looks like the unavailable state with a video button added, so it takes over its labels and
// countdown and extends each step instead of replacing it.
class SpinningWheelLaunchVideoState : public SpinningWheelLaunchUnavailableState {
public:
    eLaunchState State() const override { return eLaunchState::VIDEO; }
    void Describe(Fields& fields) override
    {
        SpinningWheelLaunchUnavailableState::Describe(fields);
        fields.Required("_videoWidget", _videoWidget);
    }

protected:
    void RefreshInternal() override
    {
        SpinningWheelLaunchUnavailableState::RefreshInternal();
        // The video button has states of its own, which this widget's refresh has to pass on.
        _videoWidget->Refresh();
    }
    void SubscribeToEventsInternal(UI::Subscriptions& on) override
    {
        // Only a watched video starts a turn. Nobody listens for a cancelled one here, so the
        // wheel then stays as it is.
        on(_videoWidget, &Videos::OstVideoWidget::onVideoWatched,
           {_listener, &ISpinningWheelLaunchWidgetEventsListener::LaunchSpinningWheel});
    }

private:
    Ref<Videos::OstVideoWidget> _videoWidget;
};

// Shows the one state widget whose State matches what the model answers. The model isn't copied
// but asked again on each tick, so the button follows the turns left and the wheel without being
// told.
class SpinningWheelLaunchWidget
    : public UI::WidgetWithStates<eLaunchState, SpinningWheelLaunchBaseState, const SpinningWheelMenuModel*,
                                  ISpinningWheelLaunchWidgetEventsListener> {
protected:
    eLaunchState GetCurrentState() const override { return _model->State(); }
    void TickInternal(float deltaTime) override
    {
        // The free turn may come back while the menu is open: nobody shall watch a video for it.
        if (!CurrentState() || CurrentState()->State() != GetCurrentState()) {
            Refresh();
        }
        WidgetWithStates::TickInternal(deltaTime);
    }
};

// ---- view

struct ISpinningWheelMenuViewEventsListener : ISpinningWheelLaunchWidgetEventsListener {
    virtual void OnRewardShowed(const Rewards::RewardWidget& rewardWidget) = 0;
    virtual void OnWheelLaunched() = 0;
};

/// Turns the wheel until the prize lies under the pointer, then shows the prize in its place.
class SpinningWheelMenuView
    : public UI::OstMenuView<SpinningWheelMenuModel, ISpinningWheelMenuViewEventsListener> {
public:
    bool IsSpinning() const { return _isSpinning; }
    /// The reward must live until it has been shown.
    void LaunchSpinningWheel(const std::string& rewardId, const Rewards::RewardUIModel& reward);

    void Refresh() override;
    void Describe(Fields& fields) override;
    void Inject(Container& container) override;
    // The wheel's angle changes while it turns, so the contents of the fields have to be set
    // against it again in each frame.
    void OnLateUpdate(float) override
    {
        for (SpinningWheelRewardWidget* field : _rewardsPool->Widgets()) {
            field->StandUpright(WheelAngle());
        }
    }

protected:
    void InitializeInternal() override { _rewardWidgets.Initialize(*_assets, *_rewardsContent, _owned); }
    void SetModelInternal(SpinningWheelMenuModel* model) override
    {
        _rewardsPool->Sync(model->Rewards());
        _launchWidget->SetData(model);
    }
    void SetListenerInternal(ISpinningWheelMenuViewEventsListener* listener) override
    {
        _launchWidget->SetListener(listener);
    }
    void PreShow() override { Rest(); }
    /// Whoever closed it in the middle of a turn has the prize all the same.
    void PreHide() override { _sequence->Kill(); }
    // A killed sequence never gets to EndSpin, so the flag, the prize and the fading are reset
    // here. Otherwise the menu would still count as spinning.
    void PostHide() override { Rest(); }

private:
    SpinningWheelRewardWidget* FieldOf(const std::string& rewardId) const;
    float WheelAngle() const { return _wheelTransform->LocalAngles().z; }
    void TurnTo(float angle);
    void ShowReward();
    void Rest();
    void EndSpin();

    Assets* _assets = nullptr;
    Random* _random = nullptr;
    UI::ISoundService* _soundService = nullptr;

    /// The ways out of the menu. There are none while the wheel turns.
    Ref<SceneObject> _exits;
    Ref<UI::BaseWidget> _noAdsButton;
    Ref<SpinningWheelRewardWidgetPool> _rewardsPool;
    Ref<SpinningWheelLaunchWidget> _launchWidget;
    Ref<SceneObject> _wheelTransform;
    Ref<CanvasGroup> _wheelContent;
    /// Has a state "tick".
    Ref<Animator> _pointer;
    Ref<SceneObject> _rewardsContent;
    Ref<CanvasGroup> _rewadFX;
    Ref<ParticleSystem> _confetti;

    Rewards::RewardWidgetCache _rewardWidgets;
    // Belongs to _rewardWidgets. It is set at the start of a turn, and the steps of the sequence
    // use it until the prize is hidden.
    Rewards::RewardWidget* _currentRewardWidget = nullptr;
    SequenceSlot _sequence;
    /// Of the field that passed the pointer last.
    float _lastAngle = 0;
    bool _isSpinning = false;
};

void SpinningWheelMenuView::Describe(Fields& fields)
{
    OstMenuView::Describe(fields);
    fields.Required("_exits", _exits).Required("_noAdsButton", _noAdsButton);
    fields.Required("_rewardsPool", _rewardsPool).Required("_launchWidget", _launchWidget);
    fields.Required("_wheelTransform", _wheelTransform).Required("_wheelContent", _wheelContent);
    fields.Required("_pointer", _pointer).Required("_rewardsContent", _rewardsContent);
    fields.Required("_rewadFX", _rewadFX).Required("_confetti", _confetti);
}

void SpinningWheelMenuView::Inject(Container& container)
{
    container.Fill(_assets, _random, _soundService);
}

// Both parts depend on _isSpinning, so whoever changes the flag calls this afterwards.
void SpinningWheelMenuView::Refresh()
{
    _launchWidget->Refresh();
    _exits->SetActive(!_isSpinning);
}

SpinningWheelRewardWidget* SpinningWheelMenuView::FieldOf(const std::string& rewardId) const
{
    const auto& fields = _rewardsPool->Widgets();
    const auto found = std::ranges::find_if(
        fields, [&](const SpinningWheelRewardWidget* field) { return field->Model().Id == rewardId; });
    return found == fields.end() ? nullptr : *found;
}

// Plays a turn whose outcome is already decided; nothing here affects what is won. The random
// number only varies how often the wheel goes round.
void SpinningWheelMenuView::LaunchSpinningWheel(const std::string& rewardId,
                                                const Rewards::RewardUIModel& reward)
{
    constexpr float seconds = 3;
    // Set before Refresh, which would otherwise leave the button and the exits in place.
    _isSpinning = true;
    Refresh();
    // The prize's widget is filled before ShowReward, which already asks it for its tweens while
    // the sequence is being built.
    _currentRewardWidget = &_rewardWidgets.Get(reward.Type);
    _currentRewardWidget->SetData(&reward);
    _currentRewardWidget->Refresh();
    // Within one circle, or the way to the next prize could lead backwards.
    _lastAngle = std::fmod(WheelAngle(), 360.0f);
    _wheelTransform->SetLocalAngles({0, 0, _lastAngle});
    const auto turns = static_cast<float>(_random->Range(3, 6));
    // Without a field of that id the wheel stops at angle 0 and nothing lights up, yet the prize
    // is still shown.
    SpinningWheelRewardWidget* won = FieldOf(rewardId);
    // From 0 at the pointer, against the clock.
    const float place = won ? won->Object().LocalAngles().z : 0;
    // The target is absolute, not a distance. With 4 turns and the field at 90 degrees it is 4 *
    // -360 - 90 = -1530, which leaves the wheel at -90 after whole circles, so that wheel and
    // field add up to 0 at the pointer.
    _sequence.Renew(GetTweens(), Previous::Kill)
        .Append(TweenTo(*this, &SpinningWheelMenuView::WheelAngle, &SpinningWheelMenuView::TurnTo,
                        turns * -360 - place, seconds)
                    .Ease(EasingKind::OutCubic));
    // The light starts at 2.55 of 3 seconds. With OutCubic 0.15 cubed, about 0.34 percent, of the
    // way is then left: some 5 degrees of 1530.
    if (won) {
        // It still creeps, but everybody sees where it will stand.
        _sequence->InsertCallback(seconds - 0.45f, {won, [won] { won->LightUp(); }});
    }
    ShowReward();
}

// The tween calls this with each new angle. Besides turning the wheel, it makes the pointer tick
// whenever another field has come nearest to it.
void SpinningWheelMenuView::TurnTo(float angle)
{
    _wheelTransform->SetLocalAngles({0, 0, angle});
    // With 8 fields each takes 45 degrees. At -50 the nearest field is round(-1.11) * 45 = -45,
    // which is 45 away from a last angle of 0, so it ticks. At -60 the field is still -45 and
    // nothing sounds.
    const float anglePerReward = 360 / static_cast<float>(_rewardsPool->Widgets().size());
    const float field = std::round(angle / anglePerReward) * anglePerReward;
    // Comparing with half a field keeps rounding errors in the angles from counting as a new
    // field. A frame that skips several fields makes one tick.
    if (std::abs(field - _lastAngle) > anglePerReward / 2) {
        _lastAngle = field;
        _soundService->Play(Music::OstSounds::SpinningWheel);
        _pointer->Play("tick");
    }
}

// Only appends to the sequence that the turn has begun, so all of this waits until the wheel
// stands still. Calling it before the sequence is renewed would add the steps to the wrong one.
void SpinningWheelMenuView::ShowReward()
{
    constexpr float fading = 0.15f;
    const auto fade = [](const Ref<CanvasGroup>& group, float alpha) {
        return TweenTo(*group, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, alpha, fading);
    };
    _sequence->AppendCallback({this, [this] { _confetti->Play(); }});
    _sequence->Append(fade(_wheelContent, 0));
    // Joined tweens run beside the one appended before them, so the glow comes and goes together
    // with the prize.
    _sequence->Append(_currentRewardWidget->Show()).Join(fade(_rewadFX, 1));
    _sequence->AppendInterval(1);
    // The controller pays while the prize is still on screen, because the prize's widget is the
    // place the money flies from.
    _sequence->AppendCallback({this, [this] { _listener->OnRewardShowed(*_currentRewardWidget); }});
    _sequence->AppendInterval(0.5f);
    _sequence->Append(_currentRewardWidget->Hide()).Join(fade(_rewadFX, 0));
    _sequence->Append(fade(_wheelContent, 1));
    _sequence->OnComplete({this, [this] { EndSpin(); }});
}

// Rest clears the flag first, so that Refresh brings the button and the exits back. The listener
// hears of it last, when the menu is ready for the next turn.
void SpinningWheelMenuView::EndSpin()
{
    Rest();
    _rewardsPool->Sync(_model->Rewards()); // a worker may be worth more by now
    Refresh();
    _listener->OnWheelLaunched();
}

// Puts back the look of a wheel that stands still. It can be called at any stage of a turn, but it
// doesn't stop the sequence, which would go on fading.
void SpinningWheelMenuView::Rest()
{
    _isSpinning = false;
    _rewardWidgets.HideAll();
    _rewadFX->SetAlpha(0);
    _wheelContent->SetAlpha(1);
}

// ---- controller

class SpinningWheelMenuController
    : public UI::OstMenuController<SpinningWheelMenuView, SpinningWheelMenuModel,
                                   ISpinningWheelMenuViewEventsListener>,
      public ISpinningWheelMenu {
public:
    void Inject(Container& container) override;
    // The back button is one more way out, so it is blocked during a turn like the exits in the
    // view.
    bool AllowCloseByBackButton() const override
    {
        return !IsSpinning() && OstMenuController::AllowCloseByBackButton();
    }
    bool IsSpinning() const override { return CastedView().IsSpinning(); }

    void LaunchSpinningWheel() override;
    void OnRewardShowed(const Rewards::RewardWidget& rewardWidget) override;
    void OnWheelLaunched() override { _uiSystem->Header().Refresh(); }

protected:
    std::unique_ptr<SpinningWheelMenuModel> CreateModel() override;
    // If the menu closes before the prize was reported, the amount is still held back and has to
    // be given to the counters here. After the report _held is 0 and nothing happens.
    void PostHide() override { Release(); }

private:
    void OnPrizeWon(const SpinningWheelRewardModel& prize);
    /// The counters must not tell what the wheel doesn't yet.
    void Hold();
    void Release();

    Container* _container = nullptr;
    Assets* _assets = nullptr;
    UI::LoadingUseCases* _loadingUseCases = nullptr;
    ParticleAnimations::IParticleAnimationsSystem* _particleAnimationsSystem = nullptr;
    UI::IResourcesCacheService* _resourcesCacheService = nullptr;
    Rewards::IRewardsUIService* _rewardsUIService = nullptr;
    ISpinningWheelSystem* _spinningWheelSystem = nullptr;
    TimeTravels::ITimeTravelsSystem* _timeTravelsSystem = nullptr;
    UI::OstUISystem* _uiSystem = nullptr;

    std::string _prizeId;
    // The view gets a reference to this very object, so it must not be replaced during a turn.
    // LaunchSpinningWheel sees to that by doing nothing while the wheel spins.
    Rewards::RewardUIModel _prize;
    // How much of a resource prize the counters are still hiding; 0 when nothing is held. Whoever
    // lets it go sets it to 0 in the same step, so no amount is let go twice.
    double _held = 0;
};

void SpinningWheelMenuController::Inject(Container& container)
{
    OstMenuController::Inject(container);
    container.Fill(_assets, _loadingUseCases, _particleAnimationsSystem, _resourcesCacheService);
    container.Fill(_rewardsUIService, _spinningWheelSystem, _timeTravelsSystem, _uiSystem);
    _container = &container;
}

// The rewards are prepared before the model exists, because the view fills its fields from them as
// soon as it gets the model.
std::unique_ptr<SpinningWheelMenuModel> SpinningWheelMenuController::CreateModel()
{
    _spinningWheelSystem->PrepareRewards();
    auto model = _container->Make<SpinningWheelMenuModel>();
    model->SetMenu(*this);
    return model;
}

// Works in two steps. Behind the loading screen the system draws a prize, or fails, and answers
// with true or false; then the wheel starts or the held amount is let go.
void SpinningWheelMenuController::LaunchSpinningWheel()
{
    const auto spin = [this](const UI::LoadingUseCases::Answer& answer) {
        const auto onWon = [this, answer](const SpinningWheelRewardModel& prize) {
            // The prize is stored before the answer is given, since the second step reads _prizeId
            // and _prize.
            OnPrizeWon(prize);
            answer(true);
        };
        _spinningWheelSystem->LaunchSpinningWheel({this, onWon}, {this, [answer] { answer(false); }});
    };
    // In the call that takes "LOADING" away: a moment later the button could take a second turn.
    const auto turn = [this](bool hasWon) {
        // A prize that has no template to show it can't be played on the wheel. It is won all the
        // same, so the counters get to show it at once.
        if (hasWon && Rewards::FindRewardTemplate(*_assets, _prize.Type)) {
            CastedView().LaunchSpinningWheel(_prizeId, _prize);
        } else {
            Release();
        }
        _uiSystem->Header().Refresh();
    };
    if (!IsSpinning()) {
        _loadingUseCases->ActBehindLoading({this, spin}, {this, turn});
    }
}

void SpinningWheelMenuController::OnPrizeWon(const SpinningWheelRewardModel& prize)
{
    _prizeId = prize.StaticModel->id;
    _prize = _rewardsUIService->GetRewardUIModel(prize.StaticModel->reward, prize.Amount);
    // Set for leaps only, so that their widget is told to show the money they bring.
    _prize.ShowMoneyEarned = _prize.Type == eRewardType::TIME_TRAVEL;
    Hold();
}

// Only resources have a counter to hold back. The amount added to the cache here is taken out
// again by Release, or handed over in OnRewardShowed.
void SpinningWheelMenuController::Hold()
{
    if (_prize.Type == eRewardType::RESOURCE) {
        _held = _prize.Amount;
        _resourcesCacheService->AddCacheAmount(ToStaticId(ToResource(_prize.Id)), _held);
    }
}

// Does nothing when _held is 0, so it can be called after any outcome and more than once.
void SpinningWheelMenuController::Release()
{
    if (_held > 0) {
        _resourcesCacheService->ReleaseAmount(ToStaticId(ToResource(_prize.Id)), std::exchange(_held, 0));
    }
}

// Called from the view's sequence about a second after the prize has appeared. A resource flies to
// its counter, a leap is used up at once, and other kinds need nothing further here.
void SpinningWheelMenuController::OnRewardShowed(const Rewards::RewardWidget& rewardWidget)
{
    if (_prize.Type == eRewardType::RESOURCE) {
        // From here on the flight holds it back.
        _particleAnimationsSystem->ShowCurrencyReward({.Id = ToStaticId(ToResource(_prize.Id)),
                                                       .Amount = _prize.Amount,
                                                       .Source = &rewardWidget.Object(),
                                                       .IsAppearanceDelayed = std::exchange(_held, 0) > 0});
    } else if (_prize.Type == eRewardType::TIME_TRAVEL) {
        // Spends a leap from the player's inventory, and the money it earns flies from the prize's
        // widget.
        _timeTravelsSystem->Use(_prize.Id, &rewardWidget.Object());
    }
}

} // namespace

// Each widget class that can be placed has to be listed here; the pure base state isn't, as it is
// never placed itself.
void AddSpinningWheelTypes(Types& types)
{
    types.Add<SpinningWheelLaunchFreeSpinState, SpinningWheelLaunchUnavailableState,
              SpinningWheelLaunchVideoState, SpinningWheelLaunchWidget, SpinningWheelMenuController,
              SpinningWheelMenuView, SpinningWheelRewardWidget, SpinningWheelRewardWidgetPool>();
}

} // namespace Velmora::SpinningWheel
