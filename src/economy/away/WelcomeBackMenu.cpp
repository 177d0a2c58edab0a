/*
 * Shows what the house earned during an absence and pays it once, whichever way the menu closes.
 * SetData stores the time, the sum and a callback; opening builds the model from them, and the
 * view counts up to its amount. The view reports clicks and watched videos to the controller
 * through the listener. Money moves from _rewardAmount to _unseenAmount when it is paid, and
 * leaves that when its coins fly, so repeated calls find 0 and do nothing.
 */
#include "economy/away/AwayInstaller.h"
#include "economy/away/AwayPorts.h"
#include "engine/base/Container.h"
#include "engine/scene/Localization.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "engine/tweens/Tweens.h"
#include "engine/ui/Label.h"
#include "monetization/videos/OstVideoWidget.h"
#include "ui/framework/BaseButton.h"
#include "ui/framework/NumberFormatPorts.h"
#include "ui/framework/OstMenuController.h"
#include "ui/framework/OstMenuView.h"

namespace Velmora::Away {
namespace {

// The same for small and large sums, so a large one counts faster.
constexpr float countingTime = 0.5f;

struct IWelcomeBackMenuViewEventsListener {
    virtual ~IWelcomeBackMenuViewEventsListener() = default;
    virtual void OnClaimedClicked() = 0;
    virtual void OnVideoWatched() = 0;
};

/// How long the player was away, from which building, and a number that counts up to what it has earned. A
/// video doubles that, and then there is nothing else to read.
class WelcomeBackMenuView : public UI::OstMenuView<WelcomeBackMenuModel, IWelcomeBackMenuViewEventsListener> {
public:
    void Describe(Fields& fields) override
    {
        OstMenuView::Describe(fields);
        fields.Required("_title", _title).Required("_claimButton", _claimButton);
        fields.Required("_timeElapsedLabel", _timeElapsedLabel).Required("_floorLabel", _floorLabel);
        fields.Required("_rewardAmountLabel", _rewardAmountLabel);
        fields.Required("_doubleContent", _doubleContent);
        fields.Required("_doubleRewardAmountLabel", _doubleRewardAmountLabel);
        fields.Required("_multiplierButtonText", _multiplierButtonText);
        fields.Required("_watchAdLabel", _watchAdLabel).Required("_videoButton", _videoButton);
        fields.Required("_simpleContent", _simpleContent).Required("_noAdsWidget", _noAdsWidget);
        fields.Required("_keysHint", _keysHint);
    }
    void Inject(Container& container) override
    {
        OstMenuView::Inject(container);
        container.Fill(_localization, _numberFormat);
    }

    // Sets everything from the model, so it can run again after a video has doubled the sum.
    void Refresh() override
    {
        _title->SetText(_localization->Text(_model->ClaimedX2 ? "UI_PROFITS_DOUBLED" : "UI_WELCOME_BACK"));
        _simpleContent->SetActive(!_model->ClaimedX2);
        _doubleContent->SetActive(_model->ClaimedX2);
        _keysHint->SetActive(_model->HasTenantWithoutKeys);
        // The video is offered only while it can still change something: not after the doubling,
        // and not to somebody without adverts, whose sum Claim doubles anyway.
        const bool isForVideo = !_model->HasNoaAds() && !_model->ClaimedX2;
        _videoButton->Object().SetActive(isForVideo);
        _watchAdLabel->SetActive(isForVideo);
        _videoButton->Refresh();
        _multiplierButtonText->SetText(_localization->Format(
            "UI_CLAIM_FORMAT", "UI", {std::to_string(WelcomeBackMenuModel::VIDEO_MULTIPLIER)}));
        _timeElapsedLabel->SetText(_model->TimeSimulated);
        _floorLabel->SetText(_model->Level);
        // Counts from the number now shown, not from 0: after a video, 500 goes on to 1000.
        // Killing the previous count keeps two of them from writing to the same labels.
        _counting.Renew(GetTweens(), Previous::Kill)
            .Append(TweenTo(
                *this, [this] { return _shownAmount; }, [this](double amount) { ShowAmount(amount); },
                _model->RewardAmount, countingTime));
    }
    /// Where the money is seen.
    SceneObject& AmountObject() const
    {
        // Goes by what the last Refresh made active, so the coins start at the label of the
        // content in use.
        const bool isDoubled = _doubleContent->IsActive();
        return (isDoubled ? _doubleRewardAmountLabel : _rewardAmountLabel)->Object();
    }

protected:
    // A view that was shown before would otherwise start counting at the amount of the last time.
    void PreShow() override { ShowAmount(0); }
    // Brings the count to its end, so that a menu closed early still shows the full sum.
    void PreHide() override { _counting->Complete(); }
    void SubscribeToEventsInternal(UI::Subscriptions& on) override
    {
        on(_claimButton, &UI::BaseButton::onClick,
           {_listener, &IWelcomeBackMenuViewEventsListener::OnClaimedClicked});
        on(_videoButton, &Videos::OstVideoWidget::onVideoWatched,
           {_listener, &IWelcomeBackMenuViewEventsListener::OnVideoWatched});
    }

private:
    // Writes both labels, so that the right text is there whichever content is active. The kept
    // amount is where the next count starts.
    void ShowAmount(double amount)
    {
        _shownAmount = amount;
        const std::string text = _localization->Format("UI_EARNED_MONEY_WELCOME_BACK", "UI",
                                                       {_numberFormat->ToResourceValue(amount, "money")});
        _rewardAmountLabel->SetText(text);
        _doubleRewardAmountLabel->SetText(text);
    }

    Ref<Label> _title;
    Ref<Label> _timeElapsedLabel;
    Ref<Label> _floorLabel;
    Ref<Label> _rewardAmountLabel;
    /// All that is only seen until it is doubled.
    Ref<SceneObject> _simpleContent;
    Ref<SceneObject> _doubleContent;
    Ref<Label> _doubleRewardAmountLabel;
    /// Why the sum may be smaller than expected.
    Ref<SceneObject> _keysHint;
    Ref<Videos::OstVideoWidget> _videoButton;
    Ref<Label> _multiplierButtonText;
    Ref<SceneObject> _watchAdLabel;
    Ref<UI::BaseWidget> _noAdsWidget;
    Ref<UI::BaseButton> _claimButton;

    Localization* _localization = nullptr;
    UI::INumberFormatService* _numberFormat = nullptr;
    double _shownAmount = 0;
    SequenceSlot _counting;
};

class WelcomeBackMenuController : public UI::OstMenuController<WelcomeBackMenuView, WelcomeBackMenuModel,
                                                               IWelcomeBackMenuViewEventsListener>,
                                  public IWelcomeBackMenu {
public:
    void Inject(Container& container) override
    {
        OstMenuController::Inject(container);
        container.Fill(_service);
    }

    // To be called before the menu opens or Claim is used, as both read these values.
    void SetData(std::int32_t timeElapsed, double rewardAmount, Callback<void()> onHide) override
    {
        _timeElapsed = timeElapsed;
        _rewardAmount = rewardAmount;
        _onHide = std::move(onHide);
    }

    void Claim() override
    {
        // Set to 0 before anything is paid, so the Claim in PreHide finds nothing left after an
        // earlier one. For an open menu the old value only tells that something is due; the sum
        // itself comes from the model.
        const double amount = std::exchange(_rewardAmount, 0);
        if (amount <= 0) {
            return;
        }
        // The menu may not even have opened; then its model is that of an earlier absence.
        const bool isOpen = CastedView().IsVisible();
        // Takes the local amount, since _rewardAmount is already 0 here.
        WelcomeBackMenuModel unopened =
            isOpen ? WelcomeBackMenuModel() : _service->GetMenuModel(_timeElapsed, amount);
        WelcomeBackMenuModel& model = isOpen ? *CastedView().Model() : unopened;
        // Without adverts the doubling needs no video. ClaimedX2 keeps it from happening twice:
        // 500 becomes 1000, but a 1000 that a video has already doubled stays 1000.
        if (model.HasNoaAds()) {
            model.MultiplyRewardAmount();
        }
        _unseenAmount = model.RewardAmount;
        _service->ClaimRewardAmount(_unseenAmount);
        // An open menu keeps its coins back until it hides; without one they fly at once.
        if (!isOpen) {
            ShowClaimed();
        }
    }
    // Only closes. The paying is done in PreHide, so other ways of closing pay as well.
    void OnClaimedClicked() override { OnCloseButtonClicked(); }
    void OnVideoWatched() override
    {
        // Once the sum is paid, a video must not change the model any more, or the menu would show
        // more than the player got.
        if (_rewardAmount > 0) {
            CastedView().Model()->MultiplyRewardAmount();
            CastedView().Refresh();
        }
    }

protected:
    std::unique_ptr<WelcomeBackMenuModel> CreateModel() override
    {
        return std::make_unique<WelcomeBackMenuModel>(_service->GetMenuModel(_timeElapsed, _rewardAmount));
    }
    void PreHide() override
    {
        // Claim comes first because it fills _unseenAmount, unless the sum was paid while the menu
        // was open. In both cases the coins fly now.
        Claim();
        ShowClaimed();
    }
    // The member is emptied before the callback runs, so each callback is called once, and one
    // that is set during the call is kept.
    void PostHide() override { std::exchange(_onHide, {})(); }

private:
    void ShowClaimed()
    {
        if (_unseenAmount > 0) {
            _service->ShowClaimedAmount(std::exchange(_unseenAmount, 0), CastedView().AmountObject());
        }
    }

    IWelcomeBackMenuService* _service = nullptr;
    std::int32_t _timeElapsed = 0;
    /// 0 once it is paid.
    double _rewardAmount = 0;
    /// Paid, but its coins haven't flown.
    double _unseenAmount = 0;
    Callback<void()> _onHide;
};

} // namespace

void AddWelcomeBackTypes(Types& types)
{
    // Both classes are hidden in the unnamed namespace above, so other files can register them
    // only through here.
    types.Add<WelcomeBackMenuController, WelcomeBackMenuView>();
}

} // namespace Velmora::Away
