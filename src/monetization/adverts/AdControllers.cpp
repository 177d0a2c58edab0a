/*
 * Runs rewarded videos, interstitials and banners on top of a mediation service. A factory makes
 * the controller for the kind asked for; the controller subscribes to the mediation, asks it to
 * load or show, and learns the outcome through the callbacks of IMediationListener. There it
 * updates its flags, answers whoever waits and tells the event listeners. Rewarded videos and
 * interstitials share one class, steered by a Policy, which also loads the next advert after a
 * show and holds off restarts meanwhile; banners have a simpler class that does neither.
 */
#include "monetization/adverts/AdControllers.h"

#include <algorithm>
#include <utility>

#include "engine/base/Container.h"
#include "engine/base/InvariantText.h"
#include "engine/base/Log.h"
#include "kernel/restart/RestartManager.h"
#include "monetization/adverts/AdEvents.h"
#include "monetization/adverts/MediationSettings.h"

namespace Velmora::Adverts {
namespace {

/// What rewarded videos and interstitials do differently.
struct Policy {
    EAdType type;
    const char* name;
    /// Whoever waits for a load or a show hears of it once, not of all later ones, too.
    bool callsBackOnce;
    /// Its end answers whether a reward was earned, and that comes before anything else.
    bool hasReward;
};
// Controllers keep a reference to these, so they have to live as long as the program.
constexpr Policy rewardedVideo{EAdType::Rewarded, "Rewarded video", true, true};
constexpr Policy interstitial{EAdType::Interstitial, "Interstitial", false, false};

/// Tells of one kind of advert: first whoever makes the reports, then whoever else is bound to hear of it.
class AdListeners {
public:
    template <class Service, class Emitter>
    void Fill(Container& container)
    {
        // The emitter may be missing, the service is taken for granted. The order of the list is
        // the order in which they hear of an event.
        _all = {&container.Get<Service>()};
        if (Emitter* emitter = container.Find<Emitter>()) {
            _all.push_back(emitter);
        }
    }
    // Expected and Given are deduced apart, so an argument may convert to the listener's parameter
    // type. The arguments stay constant, so none can be moved from before the next listener is
    // told.
    template <class... Expected, class... Given>
    void Tell(void (IAdEventsService::*event)(Expected...), const Given&... given) const
    {
        for (IAdEventsService* listener : _all) {
            (listener->*event)(given...);
        }
    }

private:
    std::vector<IAdEventsService*> _all;
};

std::string PlacementOf(const std::string& context)
{
    return context.empty() ? NO_CONTEXT : context;
}

/// Keeps a rewarded video or an interstitial at hand. While one covers the game, nothing restarts it.
class MediationAdProviderController : public IAdProviderController, private IMediationListener {
public:
    MediationAdProviderController(const Policy& policy, std::string adUnitId)
        : _policy(policy), _adUnitId(std::move(adUnitId))
    {}
    void Inject(Container& container)
    {
        // Initialize, Dispose and ShowAd use these pointers unchecked, so injection has to come
        // first.
        container.Fill(_mediation, _restartManager);
        if (_policy.hasReward) {
            _events.Fill<IVideoAdRewardedEventsService, IVideoAdRewardedEventsEmitter>(container);
        } else {
            _events.Fill<IVideoAdInterstitialEventsService, IVideoAdInterstitialEventsEmitter>(container);
        }
    }

    EAdType AdTypeControlled() const override { return _policy.type; }
    bool IsAdAvailable() const override { return _isAdAvailable; }
    bool IsShowingAd() const override { return _isShowingAd; }
    void Initialize() override;
    // The mediation was given a reference to this object, so this has to happen before the object
    // goes away.
    void Dispose() override { _mediation->UnSubscribe(_policy.type); }
    void Tick(float deltaTime) override;
    void LoadAd(OnAd onAdLoaded) override
    {
        // Replaces a callback that still waits, which then hears nothing of the load.
        _onAdLoaded = std::move(onAdLoaded);
        Load();
    }
    void ShowAd(const std::string& context, OnAd onAdShown) override;

private:
    void OnLoaded(const MediatedAd* ad) override;
    void OnLoadFailed(const MediatedError& error) override;
    void OnDisplayed(const MediatedAd* ad) override;
    void OnDisplayFailed(const MediatedError& error) override;
    void OnClicked(const MediatedAd* ad) override
    {
        Log::Info("#Video# {} clicked", _policy.name);
        _events.Tell(&IAdEventsService::OnClicked, AdInfo(ad), _context);
    }
    void OnRewardReceived(const MediatedAd* ad) override
    {
        _events.Tell(&IAdEventsService::OnRewardReceived, AdInfo(ad), _context);
        // Kept until the video is hidden, because the show is answered there and not here.
        _rewarded = true;
    }
    void OnRevenuePaid(const MediatedAd* ad) override
    {
        _events.Tell(&IAdEventsService::OnRevenuePaid, AdInfo(ad), _context);
    }
    void OnHidden(const MediatedAd* ad) override;

    void Load();
    template <class Report>
    void End(bool answer, const Report& report);
    void Answer(OnAd& waiting, bool answer) const
    {
        // Emptied before the call, so a callback that asks for another load or show can store a
        // new one without losing it afterwards. The copy also lets an interstitial's callback be
        // replaced while it runs.
        const OnAd callback = _policy.callsBackOnce ? std::exchange(waiting, {}) : waiting;
        callback(answer);
    }

    const Policy& _policy;
    const std::string _adUnitId;
    AdListeners _events;
    IMediationService* _mediation = nullptr;
    RestartManager* _restartManager = nullptr;

    std::string _context = NO_CONTEXT;
    OnAd _onAdLoaded;
    OnAd _onAdShown;
    // Failed loads in a row; sets the pause before the next try.
    int _retryAttempt = 0;
    float _secondsToReload = 0; // none: no reload is waiting
    bool _rewarded = false;
    bool _isAdAvailable = false;
    bool _isShowingAd = false;
};

/// Keeps a banner at hand, which lies beside the game and not over it.
class MediationBannerAdProviderController : public IBannerProviderController, private IMediationListener {
public:
    MediationBannerAdProviderController(std::string adUnitId, EBannerPosition defaultBannerPosition)
        : _adUnitId(std::move(adUnitId)), _defaultBannerPosition(defaultBannerPosition)
    {}
    void Inject(Container& container)
    {
        container.Fill(_mediation);
        _events.Fill<IVideoAdBannerEventsService, IVideoAdBannerEventsEmitter>(container);
    }

    EAdType AdTypeControlled() const override { return EAdType::Banner; }
    bool IsAdAvailable() const override { return _isAdAvailable; }
    bool IsShowingAd() const override { return _isShowingAd; }
    void Initialize() override
    {
        _mediation->Subscribe(EAdType::Banner, *this);
        Load();
    }
    void Dispose() override { _mediation->UnSubscribe(EAdType::Banner); }
    void Tick(float) override {}
    void LoadAd(OnAd onAdLoaded) override
    {
        _onAdLoaded = std::move(onAdLoaded);
        Load();
    }
    void ShowAd(const std::string& context, OnAd onAdShown) override
    {
        ShowBanner(context, _defaultBannerPosition, std::move(onAdShown));
    }
    void ShowBanner(const std::string& context, EBannerPosition position, OnAd onBannerShown) override;
    void HideBanner() override
    {
        _isShowingAd = false;
        _mediation->HideBanner(_adUnitId);
    }

private:
    void OnLoaded(const MediatedAd* ad) override
    {
        Log::Info("#Video# Banner loaded");
        _isAdAvailable = true;
        // Kept and not emptied, so the same callback hears of later loads of the banner, too.
        _onAdLoaded(true);
        _events.Tell(&IAdEventsService::OnLoaded, AdInfo(ad));
    }
    void OnLoadFailed(const MediatedError& error) override
    {
        Log::Info("#Video# Banner load failed {}", error.Message);
        // Unlike for the other adverts, no reload is timed here: availability comes back with the
        // next OnLoaded.
        _isAdAvailable = false;
        _onAdLoaded(false);
        _events.Tell(&IAdEventsService::OnLoadFailed, AdErrorInfo(error));
    }
    void OnClicked(const MediatedAd* ad) override
    {
        Log::Info("#Video# Banner clicked");
        _events.Tell(&IAdEventsService::OnClicked, AdInfo(ad), _context);
    }
    void OnExpanded(const MediatedAd* ad) override
    {
        Log::Info("#Video# Banner expanded");
        _isShowingAd = true;
        _events.Tell(&IAdEventsService::OnExpanded, AdInfo(ad));
    }
    void OnCollapsed(const MediatedAd* ad) override
    {
        Log::Info("#Video# Banner collapsed");
        _isShowingAd = false;
        _events.Tell(&IAdEventsService::OnCollapsed, AdInfo(ad));
    }
    void OnRevenuePaid(const MediatedAd* ad) override
    {
        _events.Tell(&IAdEventsService::OnRevenuePaid, AdInfo(ad), _context);
    }

    void Load()
    {
        // The place is provisional: ShowBanner sets the one it was asked for.
        _mediation->CreateBanner(_adUnitId, _defaultBannerPosition);
        _mediation->SetBannerExtraParameter(_adUnitId, "adaptive_banner", "true");
    }

    const std::string _adUnitId;
    const EBannerPosition _defaultBannerPosition;
    AdListeners _events;
    IMediationService* _mediation = nullptr;

    std::string _context = NO_CONTEXT;
    OnAd _onAdLoaded;
    bool _isAdAvailable = false;
    bool _isShowingAd = false;
};

// ---- loading

void MediationAdProviderController::Initialize()
{
    // Subscribed first, so that the outcome of the load below can't be missed.
    _mediation->Subscribe(_policy.type, *this);
    LoadAd({});
}

void MediationAdProviderController::Load()
{
    Log::Info("#Video# Loading {}. Attempt: {}", _policy.name, _retryAttempt);
    _isAdAvailable = false;
    // Drops a reload that is still waiting; otherwise a load asked for in the meantime would be
    // followed by a second one.
    _secondsToReload = 0;
    _mediation->Load(_policy.type, _adUnitId);
}

void MediationAdProviderController::Tick(float deltaTime)
{
    if (_secondsToReload > 0) {
        _secondsToReload -= deltaTime;
        if (_secondsToReload <= 0) {
            Load();
        }
    }
}

void MediationAdProviderController::OnLoaded(const MediatedAd* ad)
{
    Log::Info("#Video# {} loaded", _policy.name);
    _isAdAvailable = true;
    _isShowingAd = false;
    _retryAttempt = 0;
    Answer(_onAdLoaded, true);
    _events.Tell(&IAdEventsService::OnLoaded, AdInfo(ad));
}

void MediationAdProviderController::OnLoadFailed(const MediatedError& error)
{
    Log::Info("#Video# Failed to load {} {}", ToLower(_policy.name), error.Message);
    _isAdAvailable = false;
    ++_retryAttempt;
    // Pauses double from 2 seconds and stop growing at 64: the first failure gives 1 << 1 = 2, the
    // third 8, the sixth and later ones 64.
    _secondsToReload = static_cast<float>(1 << std::min(6, _retryAttempt));
    // For a rewarded video, a failure that comes in during a show is answered to whoever waits for
    // that show. For an interstitial the test stops at hasReward, so its flag stays untouched and
    // the load's callback gets the answer.
    const bool wasShowing = _policy.hasReward && std::exchange(_isShowingAd, false);
    Answer(wasShowing ? _onAdShown : _onAdLoaded, false);
    _events.Tell(&IAdEventsService::OnLoadFailed, AdErrorInfo(error));
}

// ---- showing

void MediationAdProviderController::ShowAd(const std::string& context, OnAd onAdShown)
{
    // The state is in place before Show is called, since the reports that follow read the context,
    // the reward flag and the callback.
    _onAdShown = std::move(onAdShown);
    _context = PlacementOf(context);
    _rewarded = false;
    _isShowingAd = true;
    _restartManager->DisableRestart();
    _mediation->Show(_policy.type, _adUnitId);
}

void MediationAdProviderController::OnDisplayed(const MediatedAd* ad)
{
    Log::Info("#Video# {} displayed", _policy.name);
    // An interstitial is used up as soon as it is seen; a rewarded video counts as available until
    // End loads the next.
    _isAdAvailable = _isAdAvailable && _policy.hasReward;
    _events.Tell(&IAdEventsService::OnDisplayed, AdInfo(ad), _context);
}

/// The next advert is loaded whatever those who hear of the last one do.
template <class Report>
void MediationAdProviderController::End(bool answer, const Report& report)
{
    _isShowingAd = false;
    const auto prepareNext = [this] {
        Load();
        _restartManager->EnableRestart();
    };
    // With a reward, the answer and the report come before restarts are allowed again, so the
    // reward can be handled undisturbed. An interstitial loads the next advert first and then
    // tells of the last.
    if (_policy.hasReward) {
        Answer(_onAdShown, answer);
        report();
        prepareNext();
    } else {
        prepareNext();
        Answer(_onAdShown, answer);
        report();
    }
}

void MediationAdProviderController::OnHidden(const MediatedAd* ad)
{
    Log::Info("#Video# {} hidden", _policy.name);
    // Copied, because the answer given in End runs a callback that may call ShowAd, which resets
    // _rewarded before the report is sent.
    const bool isRewarded = _rewarded;
    // An interstitial has nothing to earn, so being closed counts as success.
    End(isRewarded || !_policy.hasReward,
        [&] { _events.Tell(&IAdEventsService::OnHidden, AdInfo(ad), _context, isRewarded); });
}

void MediationAdProviderController::OnDisplayFailed(const MediatedError& error)
{
    Log::Info("#Video# {} failed to display {}", _policy.name, error.MediatedNetworkErrorCode);
    // Answered with false for both kinds, and the next advert is loaded without the pause that
    // follows a failed load.
    End(false, [&] { _events.Tell(&IAdEventsService::OnDisplayFailed, AdErrorInfo(error), _context); });
}

void MediationBannerAdProviderController::ShowBanner(const std::string& context, EBannerPosition position,
                                                     OnAd onBannerShown)
{
    _context = PlacementOf(context);
    _isShowingAd = true;
    // Says yes to the request, before the mediation has been asked to show anything.
    onBannerShown(true);
    _mediation->UpdateBannerPosition(_adUnitId, position);
    _mediation->SetBannerBackgroundColor(_adUnitId, {0, 0, 0, 1});
    _mediation->ShowBanner(_adUnitId);
}

} // namespace

// ---- making them

void MediationAdProviderControllerFactory::Inject(Container& container)
{
    // Kept for CreateProviderController, so the container has to outlive the factory's use.
    _container = &container;
    container.Fill(_settings);
}

std::unique_ptr<IAdProviderController> MediationAdProviderControllerFactory::CreateProviderController(
    EAdType type) const
{
    // Each call makes a new controller with the unit id that the settings give at that moment. It
    // hears nothing from the mediation until Initialize subscribes it.
    switch (type) {
        case EAdType::Rewarded:
            return _container->Make<MediationAdProviderController>(rewardedVideo,
                                                                   _settings->RewardVideoAdUnitId());
        case EAdType::Interstitial:
            return _container->Make<MediationAdProviderController>(interstitial,
                                                                   _settings->InterstitialAdUnitId());
        case EAdType::Banner:
            return _container->Make<MediationBannerAdProviderController>(_settings->BannerAdUnitId(),
                                                                         _settings->defaultBannerPosition);
    }
    return nullptr;
}

} // namespace Velmora::Adverts
