#pragma once

#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "monetization/adverts/AdvertsPorts.h"

namespace Velmora {
class StoredSettings;
} // namespace Velmora
namespace Velmora::Analytics {
struct IAnalyticsProvider;
struct IAppAnalyticsService;
struct IAttributionService;
struct ISocialEventsService;
} // namespace Velmora::Analytics
namespace Velmora::GameData {
class GameDynamicModel;
class OstGameStaticModel;
} // namespace Velmora::GameData
namespace Velmora::Server {
class ServerTimeController;
class UserModel;
} // namespace Velmora::Server

namespace Velmora::Adverts {

/// Someone who shows adverts. Each request answers whether an advert was started, and its callback how that
/// advert ended.
struct IVideoAdProvider {
    using OnShown = IVideoAdSystem::OnShown;

    virtual ~IVideoAdProvider() = default;
    virtual EProvider AdProvider() const = 0;
    virtual void SetUserId(const std::string& publicId) = 0;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    virtual void PreloadVideo(OnShown onVideoReceived) = 0;
    /// Without a loaded video nobody calls back.
    virtual bool ShowVideo(const std::string& context, OnShown onVideoShown) = 0;
    virtual bool ShowInterstitial(const std::string& context, OnShown onInterstitialShown) = 0;
    virtual bool ShowBanner(const std::string& context, EBannerPosition position, OnShown onBannerShown) = 0;
    virtual void HideBanner() = 0;
    virtual float GetCurrentBannerHeight() const = 0;
    virtual bool IsAdAvailable(EAdType type) const = 0;
    virtual bool IsShowingAd(EAdType type) const = 0;
};

class VideoAdSystem;

/// Base of the providers: applies the server's switches to interstitials and banners, and keeps interstitials
/// apart.
class VideoAdProvider : public Component, public IVideoAdProvider {
public:
    void Inject(Container& container) override;

    bool ShowInterstitial(const std::string& context, OnShown onInterstitialShown) final;
    bool ShowBanner(const std::string& context, EBannerPosition position, OnShown onBannerShown) final;
    float GetCurrentBannerHeight() const final;

protected:
    bool IsInterstitialEnabled() const;
    bool IsBannerEnabled() const;
    virtual bool ShowInterstitialInternal(const std::string& context, OnShown onInterstitialShown) = 0;
    virtual bool ShowBannerInternal(const std::string& context, EBannerPosition position,
                                    OnShown onBannerShown) = 0;
    virtual float GetCurrentBannerHeightInternal() const { return 170; }

private:
    GameData::GameDynamicModel* _gameDynamicModel = nullptr;
    VideoAdSystem* _videoAdSystem = nullptr;
    Server::ServerTimeController* _serverTime = nullptr;
};

/// Hands each request to the providers in the order that the configuration gives, one advert of a kind at a
/// time.
class VideoAdSystem : public Component, public IVideoAdSystem {
public:
    void Describe(Fields& fields) override { fields("adProviders", adProviders); }
    void Inject(Container& container) override;

    /// May follow a `Dispose`.
    void Initialize();
    /// Nothing before `Initialize`: a restart may come before the player was known.
    void Dispose();

    int VideosWatchedToday() const override;
    int TotalVideosWatched() const override;
    /// Server time at which the player was last done with an advert.
    std::int32_t LastVideoWatchedTimestamp() const { return _lastVideoWatchedTimestamp; }
    /// No day has too many: who wants to watch may.
    bool IsMaxWatchedVideosReached() const { return false; }

    bool IsVideoAvailable() const override { return IsAvailable(EAdType::Rewarded); }
    bool IsInterstitialAvailable() const override { return IsAvailable(EAdType::Interstitial); }
    bool IsBannerAvailable() const override { return IsAvailable(EAdType::Banner); }
    bool IsShowingVideo() const override { return IsShowing(EAdType::Rewarded); }
    bool IsShowingInterstitial() const override { return IsShowing(EAdType::Interstitial); }
    bool IsShowingBanner() const override { return IsShowing(EAdType::Banner); }

    void ShowVideo(const std::string& context, OnShown onVideoShown) override;
    void ShowInterstitial(const std::string& context, OnShown onInterstitialShown) override;
    void ShowBanner(const std::string& context, EBannerPosition position, OnShown onBannerShown) override;
    void HideBanner() override;

    // For the reports of what became of adverts.
    /// Tells once a run whether there are videos.
    void CheckAdProvidersTracked(bool videoReceived);
    void UpdateRewardedsWatched();
    void UpdateLastVideoWatchedTimestamp();

private:
    bool IsAvailable(EAdType type) const;
    bool IsShowing(EAdType type) const;
    void ResetDailyCount();
    /// False when nobody started one.
    bool Dispatch(EAdType type, const OnShown& onShown);
    bool TryToShow(VideoAdProvider& provider, EAdType type, const OnShown& onShown);
    void ReportMilestone();

    std::vector<Ref<VideoAdProvider>> adProviders;

    Analytics::IAnalyticsProvider* _analyticsProvider = nullptr;
    GameData::OstGameStaticModel* _gameStaticModel = nullptr;
    Server::ServerTimeController* _serverTime = nullptr;
    Server::UserModel* _userModel = nullptr;
    StoredSettings* _storedSettings = nullptr;
    Analytics::IAppAnalyticsService* _appAnalytics = nullptr;
    Analytics::ISocialEventsService* _socialEvents = nullptr;
    Analytics::IAttributionService* _attribution = nullptr;

    std::vector<EProvider> _adProvidersOrder;
    std::string _context;
    EBannerPosition _bannerPosition = EBannerPosition::BOTTOM;
    int _adProviderReplies = 0;
    std::int32_t _lastVideoWatchedTimestamp = 0;
    bool _adProviderTracked = false;
    bool _isInitialized = false;
};

} // namespace Velmora::Adverts
