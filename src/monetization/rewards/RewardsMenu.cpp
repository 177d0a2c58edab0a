/*
 * Shows sets of rewards in a menu, one reward after the other, and keeps the currency counters
 * behind until the amounts fly to them. The controller queues a model for each accepted call, and
 * only the first in the queue is open. The view takes that model and steps through it: opening,
 * rewards, summary, close. For each reward shown it calls back to the controller, which starts the
 * flight of a currency and takes the amount out of what is held. Closing releases what is left,
 * removes the entry and opens the next one.
 */
#include <deque>
#include <utility>

#include "economy/flyingicons/ParticleAnimationsPorts.h"
#include "engine/base/Container.h"
#include "engine/base/Culture.h"
#include "engine/base/Log.h"
#include "engine/scene/Assets.h"
#include "engine/scene/Localization.h"
#include "engine/scene/Operations.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "engine/tweens/Tweens.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "kernel/enums/Enums.h"
#include "monetization/rewards/RewardsInstaller.h"
#include "monetization/rewards/RewardsMenuWidgets.h"
#include "ui/audio/OstSounds.h"
#include "ui/framework/BaseButton.h"
#include "ui/framework/FrameworkPorts.h"
#include "ui/framework/OstMenuController.h"
#include "ui/framework/OstMenuView.h"
#include "ui/shell/HeaderWidget.h"
#include "ui/shell/OstUISystem.h"
#include "ui/shell/ShellPorts.h"
#include "world/levels/LevelsUseCases.h"

namespace Velmora::Rewards {
namespace {

struct IRewardsMenuEventListener {
    virtual ~IRewardsMenuEventListener() = default;
    virtual void OnRewardShowed(const RewardWidget& widget) = 0;
};

/// Reveals the rewards one at a time, then all of them together. A touch goes on, or finishes at once what is
/// still moving.
class RewardsMenuView : public UI::OstMenuView<RewardsMenuModel, IRewardsMenuEventListener> {
public:
    /// From the end of the opening until the menu has gone.
    bool IsRunning() const { return _isRunning; }
    void OnSkipButtonClicked();

    void Describe(Fields& fields) override;
    void Offer(Operations& operations) override;
    void Inject(Container& container) override;

protected:
    void InitializeInternal() override;
    void SetModelInternal(RewardsMenuModel* model) override;
    void SubscribeToEventsInternal(UI::Subscriptions& on) override;
    void PreShow() override;
    void PostShow() override;
    void PreHide() override;
    void PostHide() override;

private:
    void OnClick();
    bool FinishWhatMoves();
    void GoOn();
    void ShowReward();
    void PresentReward(const RewardUIModel& reward);
    void ShowSummary();
    void ShowHint();
    void SetInteractable(bool isInteractable);
    void BlockInput();
    RewardsBackgroundBaseState& Background() const { return *_backgroundWidget->CurrentState(); }

    UI::OstUISystem* _uiSystem = nullptr;
    UI::ISoundService* _soundService = nullptr;
    Assets* _assets = nullptr;
    Cultures* _cultures = nullptr;
    /// None where menus are looked at without a building.
    Levels::LevelsUseCases* _levelsUseCases = nullptr;

    /// All of the screen.
    Ref<UI::BaseButton> _backgroundButton;
    Ref<RewardsBackgroundWidget> _backgroundWidget;
    Ref<SceneObject> _rewardsContent;
    /// How many are still to come.
    Ref<SceneObject> _amountTab;
    Ref<Label> _amountLabel;
    Ref<CanvasGroup> _touchToContinue;
    Ref<RewardsSummaryWidget> _summaryWidget;

    RewardWidgetCache _rewardWidgets;
    RewardWidget* _currentRewardWidget = nullptr;
    // The present step of the menu. It is replaced with each step, and a touch finishes it before
    // the reward's own sequence.
    Sequence _sequence;
    /// The present reward comes in.
    Sequence _rewardSequence;
    SequenceSlot _hintSequence;
    SequenceSlot _inputBlock;
    // Index of the next reward, so it is already one ahead of the one on display.
    std::size_t _rewardIndex = 0;
    bool _isRunning = false;
};

void RewardsMenuView::Describe(Fields& fields)
{
    OstMenuView::Describe(fields);
    fields.Required("_backgroundButton", _backgroundButton).Required("_backgroundWidget", _backgroundWidget);
    fields.Required("_rewardsContent", _rewardsContent).Required("_amountTab", _amountTab);
    fields.Required("_amountLabel", _amountLabel).Required("_touchToContinue", _touchToContinue);
    fields.Required("_summaryWidget", _summaryWidget);
}

void RewardsMenuView::Offer(Operations& operations)
{
    operations("Skip", this, &RewardsMenuView::OnSkipButtonClicked)("GoOn", this, &RewardsMenuView::OnClick);
}

void RewardsMenuView::Inject(Container& container)
{
    container.Fill(_uiSystem, _soundService, _assets, _cultures);
    container.FillOptional(_levelsUseCases);
}

void RewardsMenuView::InitializeInternal()
{
    _rewardWidgets.Initialize(*_assets, *_rewardsContent, _owned);
}

void RewardsMenuView::SetModelInternal(RewardsMenuModel* model)
{
    _backgroundWidget->SetData(model);
    _backgroundWidget->Refresh();
}

void RewardsMenuView::SubscribeToEventsInternal(UI::Subscriptions& on)
{
    on(_backgroundButton, &UI::BaseButton::onClick, {this, &RewardsMenuView::OnClick});
}

// ---- open and close

void RewardsMenuView::PreShow()
{
    // Puts everything back to the start, as a former showing may have left its widget, index and
    // summary behind.
    _touchToContinue->Object().SetActive(false);
    _amountTab->SetActive(false);
    _summaryWidget->Object().SetActive(false);
    _uiSystem->HideHeader();
    _rewardWidgets.HideAll();
    _currentRewardWidget = nullptr;
    _rewardIndex = 0;
}

void RewardsMenuView::PostShow()
{
    // Not before: the frame that answers the touch has enough to do.
    _summaryWidget->SetRewards(_model->Rewards);
    // With an initial touch the opening waits for the player; otherwise the first reward comes by
    // itself.
    if (Background().HasInitialTouch()) {
        _sequence = Background().PlayStartAnimation();
    } else {
        GoOn();
    }
    _isRunning = true;
}

void RewardsMenuView::PreHide()
{
    _touchToContinue->Object().SetActive(false);
    // ShowSummary has already hidden the last reward and played the end animation, so both are
    // left out once the summary is visible.
    if (_currentRewardWidget && !_summaryWidget->IsVisible()) {
        _currentRewardWidget->Hide();
        Background().PlayEndAnimation();
    }
    _uiSystem->Header().Refresh();
    _uiSystem->RefreshMainMenu();
}

void RewardsMenuView::PostHide()
{
    constexpr int aboveAllMenus = 110;
    _isRunning = false;
    _summaryWidget->Clear();
    if (_levelsUseCases && _levelsUseCases->IsTransitioningToNextLevel()) {
        _uiSystem->HideHeader();
    } else {
        _uiSystem->Header().Show(aboveAllMenus);
    }
}

// ---- touches

void RewardsMenuView::OnClick()
{
    // The operation GoOn gets here without the button, so the interactable state is tested here as
    // well.
    if (!_isRunning || !Object().Get<CanvasGroup>()->IsInteractable()) {
        return;
    }
    if (FinishWhatMoves()) {
        BlockInput();
    } else {
        GoOn();
    }
}

// Copies the handle and reads its state before completing it, because the last steps of a sequence
// can start the next one and put it into the same fields. The menu's own step goes first; the
// reward's tween is finished by a further call.
bool RewardsMenuView::FinishWhatMoves()
{
    // The last step of the opening puts the first reward in its place.
    const Sequence running = _sequence.IsPlaying() ? _sequence : _rewardSequence;
    const bool moves = running.IsPlaying();
    running.Complete();
    return moves;
}

void RewardsMenuView::OnSkipButtonClicked()
{
    if (_isRunning) {
        // Repeated because finishing one sequence can start another: the end of the opening starts
        // a reward, and presenting that starts its tween. When nothing moves any more, the index
        // jumps behind the last reward, so that GoOn shows the summary or closes.
        while (FinishWhatMoves()) {
        }
        _rewardIndex = _model->Rewards.size();
        GoOn();
    }
}

// Picks the next step from the index and the summary. With 2 rewards, a summary and an initial
// touch, the calls give the opening with the first reward, the second reward, the summary, and
// then the close.
void RewardsMenuView::GoOn()
{
    if (_rewardIndex == 0 && Background().HasInitialTouch()) {
        _sequence = Background().PlayInitialTouchAnimation().OnComplete({this, [this] { ShowReward(); }});
    } else if (_rewardIndex < _model->Rewards.size()) {
        ShowReward();
    } else if (_model->ShowSummary() && !_summaryWidget->IsVisible()) {
        ShowSummary();
    } else {
        onCloseButtonClicked();
    }
}

void RewardsMenuView::SetInteractable(bool isInteractable)
{
    Object().Get<CanvasGroup>()->SetInteractable(isInteractable);
}

/// Somebody who taps fast would miss the reward that has just come.
void RewardsMenuView::BlockInput()
{
    constexpr float pause = 0.25f;
    SetInteractable(false);
    // A new block kills the one before, whose end would make the menu interactable too early.
    _inputBlock.Renew(GetTweens(), Previous::Kill).AppendInterval(pause).AppendCallback({this, [this] {
                                                                                             SetInteractable(
                                                                                                 true);
                                                                                         }});
}

void RewardsMenuView::ShowHint()
{
    _touchToContinue->Object().SetActive(true);
    // Starts from invisible, as the hint may still be opaque from the reward before.
    _touchToContinue->SetAlpha(0);
    _hintSequence.Renew(GetTweens(), Previous::Kill)
        .Append(TweenTo(*_touchToContinue, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, 1, 0.2f));
}

// ---- rewards

void RewardsMenuView::ShowReward()
{
    constexpr float pause = 0.5f;
    // The reference points into the model's list and is used later by the callback, so that list
    // must not change while the menu shows it. With 3 rewards the first call leaves the index at 1
    // and 2 remaining; the third leaves 0 remaining, which hides the tab.
    const RewardUIModel& reward = _model->Rewards[_rewardIndex++];
    const std::size_t remaining = _model->Rewards.size() - _rewardIndex;
    _amountLabel->SetText(_cultures->Current().Format(remaining, "N0"));
    _amountTab->SetActive(remaining > 0);
    _touchToContinue->Object().SetActive(false);
    SetInteractable(false);

    _sequence = GetTweens().Create();
    // The hiding must be appended before the pointer moves on to the next widget, which is the
    // same one if the kind repeats.
    if (_currentRewardWidget) {
        _sequence.Append(_currentRewardWidget->Hide());
    }
    _currentRewardWidget = &_rewardWidgets.Get(reward.Type);
    _sequence.AppendCallback({this, [this, &reward] { PresentReward(reward); }})
        .AppendInterval(pause)
        .AppendCallback({this, [this] {
                             // Runs half a second after the reward began to come in, or sooner
                             // when a touch completes the sequence, so the flight starts either
                             // way.
                             _listener->OnRewardShowed(*_currentRewardWidget);
                             ShowHint();
                         }});
}

/// Only now: the widget may have shown the reward before until here.
void RewardsMenuView::PresentReward(const RewardUIModel& reward)
{
    _currentRewardWidget->SetData(&reward);
    _currentRewardWidget->Refresh();
    _rewardSequence = _currentRewardWidget->Show();
    // A running block is left to lift itself; setting it here would cut the pause short.
    if (!_inputBlock->IsPlaying()) {
        SetInteractable(true);
    }
}

void RewardsMenuView::ShowSummary()
{
    _amountTab->SetActive(false);
    _touchToContinue->Object().SetActive(false);
    _soundService->Play(Music::OstSounds::OpenChestSummary);
    Background().PlayEndAnimation();
    _sequence = GetTweens().Create();
    if (_currentRewardWidget) {
        _sequence.Append(_currentRewardWidget->Hide());
    }
    _sequence.Append(_summaryWidget->Show()).AppendCallback({this, [this] { ShowHint(); }});
    // Touches pause once more, so a fast tap doesn't finish or close the summary right as it
    // starts.
    BlockInput();
}

// ---- controller

class RewardsMenuController
    : public UI::OstMenuController<RewardsMenuView, RewardsMenuModel, IRewardsMenuEventListener>,
      public IRewardsMenu {
public:
    void Inject(Container& container) override;
    bool ShowRewards(const RewardSet& rewards, eRewardsMenuType menuType, const std::string& spinId,
                     Callback<void()> onComplete) override;
    void OnRewardShowed(const RewardWidget& widget) override;

protected:
    std::unique_ptr<RewardsMenuModel> CreateModel() override;
    void PreHide() override;
    void PostHide() override;

private:
    struct Showing {
        std::unique_ptr<RewardsMenuModel> model;
        Callback<void()> onComplete;
        /// What the counters do without, by currency.
        RewardSet held;
    };

    /// The counters must not tell what is still in the chest.
    RewardSet Hold(const RewardSet& rewards);
    void OnFlightEnded();

    Assets* _assets = nullptr;
    UI::OstUISystem* _uiSystem = nullptr;
    UI::IResourcesCacheService* _resourcesCacheService = nullptr;
    ParticleAnimations::IParticleAnimationsSystem* _particleAnimationsSystem = nullptr;
    IRewardsUIService* _rewardsUIService = nullptr;
    Localization* _localization = nullptr;
    std::deque<Showing> _waiting; // the first one is open
    // Flights under way; the header may go only when none is left.
    int _numParticlesPlaying = 0;
};

void RewardsMenuController::Inject(Container& container)
{
    OstMenuController::Inject(container);
    container.Fill(_assets, _uiSystem, _resourcesCacheService, _particleAnimationsSystem, _rewardsUIService,
                   _localization);
}

bool RewardsMenuController::ShowRewards(const RewardSet& rewards, eRewardsMenuType menuType,
                                        const std::string& spinId, Callback<void()> onComplete)
{
    if (rewards.empty()) {
        Log::Error("#REWARDS# No rewards recived. Menu will not be showed");
        return false;
    }
    auto model = std::make_unique<RewardsMenuModel>();
    for (const auto& [reward, amount] : rewards) {
        RewardUIModel shown = _rewardsUIService->GetRewardUIModel(reward, amount);
        if (FindRewardTemplate(*_assets, shown.Type)) {
            model->Rewards.push_back(std::move(shown));
        } else {
            Log::Error("#REWARDS# There is no template to show {} with", reward);
        }
    }
    // Nothing is held or queued before this point, so a caller who is told false can show the
    // rewards in another way.
    if (model->Rewards.empty()) {
        Log::Error("#REWARDS# No rewardUIModels created. Menu will not be showed");
        return false;
    }
    model->Type = menuType;
    // The id picks the title text; a purchase without a chest passes an empty one and gets
    // DEFAULT.
    model->SpinId = spinId.empty() ? "DEFAULT" : spinId;
    model->Title = _localization->Text(model->SpinId, "SHOP");
    // The whole set is held, also rewards without a template. Those never fly, so PreHide releases
    // them.
    _waiting.push_back({std::move(model), std::move(onComplete), Hold(rewards)});
    // Later sets only wait here; PostHide opens them in turn.
    if (_waiting.size() == 1) {
        _uiSystem->ShowMenu(*this);
    }
    return true;
}

RewardSet RewardsMenuController::Hold(const RewardSet& rewards)
{
    RewardSet held;
    for (const auto& [reward, amount] : rewards) {
        const std::string currency = ToStaticId(ToResource(reward));
        if (ToResource(reward) != eResource::NONE) {
            held[currency] += amount;
            _resourcesCacheService->AddCacheAmount(currency, amount);
            _uiSystem->Header().RefreshCurrency(currency);
        }
    }
    return held;
}

void RewardsMenuController::OnRewardShowed(const RewardWidget& widget)
{
    const RewardUIModel& reward = *widget.Model();
    if (reward.Type != eRewardType::RESOURCE && reward.Type != eRewardType::EXTRA_GEMS) {
        return;
    }
    const std::string currency = ToStaticId(ToResource(reward.Id));
    ++_numParticlesPlaying;
    _uiSystem->Header().Refresh();
    // One above the menu, so that the counter the icons fly to is seen.
    _uiSystem->Header().Show(CastedView().SortingOrder() + 1);
    // From here on the flight holds it back.
    _waiting.front().held[currency] -= reward.Amount;
    _particleAnimationsSystem->ShowCurrencyReward(
        {.Id = currency,
         .Amount = reward.Amount,
         .Source = &widget.Object(),
         .IsAppearanceDelayed = true,
         .OnAnimationFinished = {this, [this] { OnFlightEnded(); }}});
}

void RewardsMenuController::OnFlightEnded()
{
    // Once the menu has gone, PostHide may have brought the header back, and a late flight must
    // not hide it again.
    if (--_numParticlesPlaying <= 0 && CastedView().IsRunning()) {
        _uiSystem->HideHeader();
    }
}

std::unique_ptr<RewardsMenuModel> RewardsMenuController::CreateModel()
{
    if (_waiting.empty()) { // opened by its id alone, it has nothing to show and closes again
        _waiting.push_back({std::make_unique<RewardsMenuModel>(), {}, {}});
    }
    // The model leaves for the view, while callback and held amounts stay in the entry until the
    // menu closes.
    return std::move(_waiting.front().model);
}

// OnRewardShowed has already taken out what was handed to a flight, so nothing is released twice.
// Of 100 held, a shown reward of 100 leaves 0 to release here; a skipped one leaves all 100.
void RewardsMenuController::PreHide()
{
    // What was skipped never flew.
    for (const auto& [currency, amount] : _waiting.front().held) {
        _resourcesCacheService->ReleaseAmount(currency, amount);
    }
}

// The callback is moved out before the entry is destroyed, and is called last. If it asks for more
// rewards, the queue no longer holds the finished set, and ShowRewards can tell rightly whether to
// open the menu.
void RewardsMenuController::PostHide()
{
    const Callback<void()> onComplete = std::move(_waiting.front().onComplete);
    _waiting.pop_front();
    if (!_waiting.empty()) {
        _uiSystem->ShowMenu(*this);
    }
    onComplete();
}

} // namespace

void AddRewardsTypes(Types& types)
{
    types.Add<RewardsBackgroundBasicState, RewardsBackgroundParallaxState, RewardsBackgroundWidget,
              RewardsMenuController, RewardsMenuView, RewardsSummaryWidget>();
    AddRewardWidgetTypes(types);
}

} // namespace Velmora::Rewards
