/*
 * Connects the mediation service to the game's adverts. The provider asks the service to start and
 * makes its controllers, one for each kind of advert, only when the service answers. Until then a
 * query finds no controller and says no, and a request to show is refused. Dispose drops the
 * controllers and lets the provider be started again. The tasks at the end start and stop the
 * whole advert system during the boot and restarts, and the installer binds what the provider and
 * the tasks are filled with.
 */
#include <map>
#include <memory>

#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/scene/Installer.h"
#include "engine/scene/Types.h"
#include "kernel/tasks/Task.h"
#include "monetization/adverts/AdControllers.h"
#include "monetization/adverts/AdvertsInstaller.h"
#include "monetization/adverts/MediationSettings.h"
#include "monetization/adverts/PosterAdverts.h"
#include "monetization/adverts/VideoAdSystem.h"

namespace Velmora::Adverts {
namespace {

/// The one provider that the game has: a service that asks many networks for an advert.
class MediationVideoProvider : public VideoAdProvider {
public:
    void Inject(Container& container) override
    {
        // The base class fills the player's model, the advert system and the server clock, which
        // the switches and the pause before interstitials are read from.
        VideoAdProvider::Inject(container);
        container.Fill(_controllers, _mediation, _settings);
    }
    void OnUpdate(float deltaTime) override
    {
        for (const auto& [type, controller] : _providerByType) {
            controller->Tick(deltaTime);
        }
    }

    // None until the first Initialize, and kept by Dispose. VideoAdSystem compares it with the
    // order from the configuration, so a provider that has not been started does not match an
    // entry for the mediation.
    EProvider AdProvider() const override { return _adProvider; }
    // VideoAdSystem calls this before Initialize, so the service has the player's id before it
    // starts.
    void SetUserId(const std::string& publicId) override { _mediation->SetUserId(publicId); }
    void Initialize() override;
    void Dispose() override;
    void PreloadVideo(OnShown onVideoReceived) override;
    bool ShowVideo(const std::string& context, OnShown onVideoShown) override;
    void HideBanner() override;
    bool IsAdAvailable(EAdType type) const override
    {
        // A kind without a controller counts as not available, whether it is switched off or the
        // service has not answered yet.
        const IAdProviderController* controller = Find(type);
        return controller && controller->IsAdAvailable();
    }
    bool IsShowingAd(EAdType type) const override
    {
        const IAdProviderController* controller = Find(type);
        return controller && controller->IsShowingAd();
    }

protected:
    bool ShowInterstitialInternal(const std::string& context, OnShown onInterstitialShown) override;
    bool ShowBannerInternal(const std::string& context, EBannerPosition position,
                            OnShown onBannerShown) override;

private:
    /// It may have been ended, and begun again, before the service is ready.
    enum class State { Off, Waiting, Ready };

    void OnServiceInitialized();
    // Null before the service is ready, after Dispose, and for a kind that was switched off when
    // the service answered. The pointer is borrowed from the map and is good only until Dispose
    // clears it.
    IAdProviderController* Find(EAdType type) const
    {
        const auto found = _providerByType.find(type);
        return found == _providerByType.end() ? nullptr : found->second.get();
    }

    MediationAdProviderControllerFactory* _controllers = nullptr;
    IMediationService* _mediation = nullptr;
    MediationSettings* _settings = nullptr;

    EProvider _adProvider = EProvider::None;
    State _state = State::Off;
    // Owns the controllers. OnServiceInitialized fills it and Dispose empties it; OnUpdate does
    // nothing while it is empty.
    std::map<EAdType, std::unique_ptr<IAdProviderController>> _providerByType;
};

void MediationVideoProvider::Initialize()
{
    if (_state != State::Off) {
        Log::Error("#Video# The mediation provider is already initialized");
        return;
    }
    // Set before the service is called, because OnServiceInitialized drops an answer that comes in
    // any other state, and an answer could come from within the call.
    _state = State::Waiting;
    _adProvider = EProvider::Mediation;
    _mediation->SetSdkKey(_settings->sdkKey);
    // Rewarded videos have no switch here, so their unit is always asked for. With both switches
    // on the list holds three ids: rewarded, banner, interstitial.
    std::vector<std::string> adUnitIds{_settings->RewardVideoAdUnitId()};
    if (IsBannerEnabled()) {
        adUnitIds.push_back(_settings->BannerAdUnitId());
    }
    if (IsInterstitialEnabled()) {
        adUnitIds.push_back(_settings->InterstitialAdUnitId());
    }
    _mediation->Initialize(adUnitIds, {this, [this] { OnServiceInitialized(); }});
}

void MediationVideoProvider::OnServiceInitialized()
{
    // Makes the controllers once for each start. After Initialize, Dispose and Initialize again
    // two answers may arrive: the first one moves Waiting to Ready, and the second finds Ready and
    // is dropped. An answer after a Dispose finds Off and is dropped too.
    if (_state != State::Waiting) {
        return;
    }
    const auto add = [this](EAdType type) {
        _providerByType[type] = _controllers->CreateProviderController(type);
    };
    add(EAdType::Rewarded);
    // The switches are looked at here only once for each start: one that changes later neither
    // adds nor removes a controller until the provider has been disposed and initialized again.
    if (IsInterstitialEnabled()) {
        add(EAdType::Interstitial);
    }
    if (IsBannerEnabled()) {
        add(EAdType::Banner);
    }
    // The state is set and the map is complete before the first controller starts, so whatever a
    // controller sets off can already find the others.
    _state = State::Ready;
    for (const auto& [type, controller] : _providerByType) {
        controller->Initialize();
    }
}

void MediationVideoProvider::Dispose()
{
    if (_state == State::Off) {
        Log::Error("#Video# The mediation provider is not initialized");
        return;
    }
    _state = State::Off;
    // Each controller is told to end before the first one is destroyed, which is why this loop and
    // the clearing are separate steps.
    for (const auto& [type, controller] : _providerByType) {
        controller->Dispose();
    }
    _providerByType.clear();
}

// Loads only when there is a controller with nothing ready; the callback then goes along with the
// load. Otherwise it is answered at once: true when a video is already there, false when there is
// no controller for rewarded videos.
void MediationVideoProvider::PreloadVideo(OnShown onVideoReceived)
{
    IAdProviderController* controller = Find(EAdType::Rewarded);
    if (controller && !controller->IsAdAvailable()) {
        controller->LoadAd(std::move(onVideoReceived));
    } else {
        onVideoReceived(controller != nullptr);
    }
}

// A refusal is told by the result alone and leaves the callback uncalled. VideoAdSystem::ShowVideo
// answers false itself once no provider has accepted, so a call from here would make the game hear
// it twice.
bool MediationVideoProvider::ShowVideo(const std::string& context, OnShown onVideoShown)
{
    Log::Info("#Video# Showing a video of the mediation");
    if (!IsAdAvailable(EAdType::Rewarded)) {
        Log::Info("#Video# No video is available");
        return false;
    }
    // Find can't give null here, since IsAdAvailable has just found the same controller.
    Find(EAdType::Rewarded)->ShowAd(context, std::move(onVideoShown));
    return true;
}

// Unlike ShowVideo, a refusal goes to the callback as well as to the result, because
// VideoAdSystem::ShowInterstitial does not look at what Dispatch returns.
bool MediationVideoProvider::ShowInterstitialInternal(const std::string& context, OnShown onInterstitialShown)
{
    Log::Info("#Video# Showing an interstitial of the mediation");
    if (!IsAdAvailable(EAdType::Interstitial)) {
        Log::Info("#Video# No interstitial is available");
        onInterstitialShown(false);
        return false;
    }
    Find(EAdType::Interstitial)->ShowAd(context, std::move(onInterstitialShown));
    return true;
}

bool MediationVideoProvider::ShowBannerInternal(const std::string& context, EBannerPosition position,
                                                OnShown onBannerShown)
{
    Log::Info("#Video# Showing a banner of the mediation");
    // Banners need more than the common interface offers. The cast gives null both for a missing
    // controller and for one that can't show banners, so a single test covers the two.
    auto* controller = dynamic_cast<IBannerProviderController*>(Find(EAdType::Banner));
    if (!controller || !controller->IsAdAvailable()) {
        Log::Info("#Video# No banner is available");
        onBannerShown(false);
        return false;
    }
    controller->ShowBanner(context, position, std::move(onBannerShown));
    return true;
}

void MediationVideoProvider::HideBanner()
{
    Log::Info("#Video# Hiding the banner of the mediation");
    auto* controller = dynamic_cast<IBannerProviderController*>(Find(EAdType::Banner));
    if (controller && controller->IsShowingAd()) {
        controller->HideBanner();
    } else {
        Log::Info("#Video# No banner is showing");
    }
}

// ---- tasks of the boot and of restarts

class AdvertsTask : public Task {
public:
    void Inject(Container& container) override { container.Fill(_videoAdSystem); }

protected:
    VideoAdSystem* _videoAdSystem = nullptr;
};

/// Starts the adverts. They need to know the player.
class TaskInitVideoAds : public AdvertsTask {
    void DoStart() override
    {
        _videoAdSystem->Initialize();
        // Initialize does not wait for the service, so this step is over while the adverts may
        // still be starting.
        Complete();
    }
};

/// Adverts load by themselves from their start on: whoever waits for this step goes on at once.
class TaskPreloadVideoAd : public AdvertsTask {};

/// Ends the adverts, also one that is being shown: the boot starts them again.
class TaskStopVideoAds : public AdvertsTask {
    void DoStart() override
    {
        // Does nothing when the adverts were not started, so the task may also run before the
        // first TaskInitVideoAds.
        _videoAdSystem->Dispose();
        Complete();
    }
};

/// Binds the adverts, which outlive restarts.
class DIVideoAdInstaller : public Installer {
public:
    void Describe(Fields& fields) override
    {
        // Required because InstallBindings uses it without a test; the posters may be left out.
        fields.Required("_videoAdSystem", _videoAdSystem);
        fields("_posterAdverts", _posterAdverts)("_settings", _settings);
    }
    void InstallBindings(Container& container) override
    {
        // Bound as the class as well as the interface, since the tasks above ask for VideoAdSystem
        // itself.
        container.Instance<VideoAdSystem, IVideoAdSystem>(*_videoAdSystem);
        if (_posterAdverts) {
            container.Instance<PosterAdverts, IMediationService>(*_posterAdverts);
        }
        BindSettings(container, _settings);
        container.Single<MediationAdProviderControllerFactory>();
        AdEventsInstaller::InstallBindings(container);
    }

private:
    Ref<VideoAdSystem> _videoAdSystem;
    /// Stands for the mediation service, unless that is bound elsewhere.
    Ref<PosterAdverts> _posterAdverts;
    std::shared_ptr<MediationSettings> _settings;
};

} // namespace

void AddAdvertsTypes(Types& types)
{
    types.Add<DIVideoAdInstaller, MediationSettings, MediationVideoProvider, PosterAdverts, TaskInitVideoAds,
              TaskPreloadVideoAd, TaskStopVideoAds, VideoAdSystem>();
}

} // namespace Velmora::Adverts
