#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/base/Enum.h"
#include "engine/base/Math.h"
#include "kernel/messaging/IMessageBus.h"

namespace Velmora::Adverts {

enum class EAdType { Rewarded = 0, Interstitial = 1, Banner = 2 };
EnumNames NamesOf(EAdType);
enum class EBannerPosition { TOP = 0, BOTTOM = 1 };
EnumNames NamesOf(EBannerPosition);

/// Who can show adverts. The server's configuration names them in the order in which they are asked; the
/// game itself only has the mediation.
enum class EProvider {
    None = -1,
    Network0 = 0,
    Network1,
    Network2,
    Network3,
    Network4,
    Network5,
    Mediation = 6,
    MaxServiceId = 7
};
EnumNames NamesOf(EProvider);

// ---- what the game asks for

/// Shows adverts and counts the rewarded videos that were watched to their end.
struct IVideoAdSystem {
    using OnShown = Callback<void(bool)>;

    virtual ~IVideoAdSystem() = default;
    virtual int VideosWatchedToday() const = 0;
    virtual int TotalVideosWatched() const = 0;

    // Whether one is loaded.
    virtual bool IsVideoAvailable() const = 0;
    virtual bool IsInterstitialAvailable() const = 0;
    virtual bool IsBannerAvailable() const = 0;
    virtual bool IsShowingVideo() const = 0;
    virtual bool IsShowingInterstitial() const = 0;
    virtual bool IsShowingBanner() const = 0;

    /// Answers whether the player has earned the reward. A request while another video runs gets no answer.
    virtual void ShowVideo(const std::string& context, OnShown onVideoShown) = 0;
    virtual void ShowInterstitial(const std::string& context, OnShown onInterstitialShown) = 0;
    virtual void ShowBanner(const std::string& context, EBannerPosition position, OnShown onBannerShown) = 0;
    virtual void HideBanner() = 0;
};

struct StartedVideo : IMessageBusEvent {
    std::string type = "Video";
};
struct RewardedVideo : IMessageBusEvent {};
struct EndedVideo : IMessageBusEvent {};
struct FailedVideo : IMessageBusEvent {};
struct VideoPlaybackStartedEvent : IMessageBusEvent {
    VideoPlaybackStartedEvent(int today, int total) : videoCountToday(today), videoCountTotal(total) {}
    int videoCountToday;
    int videoCountTotal;
};
struct VideoPlaybackFinishedEvent : IMessageBusEvent {
    VideoPlaybackFinishedEvent(bool wasRewarded, int today, int total)
        : success(wasRewarded), videoCountToday(today), videoCountTotal(total)
    {}
    bool success;
    int videoCountToday;
    int videoCountTotal;
};

// ---- what the game needs of the world outside

/// An advert, as the mediation service describes it.
struct MediatedAd {
    std::string AdUnitIdentifier;
    std::string AdFormat;
    std::string NetworkName;
    std::string NetworkPlacement;
    std::string Placement;
    std::string CreativeIdentifier;
    /// In US dollars.
    double Revenue = 0;
    std::string RevenuePrecision;
    std::int64_t LatencyMillis = 0;
    std::string DspName;
};

struct MediatedError {
    int Code = 0;
    std::string Message;
    int MediatedNetworkErrorCode = 0;
    std::string MediatedNetworkErrorMessage;
    std::string AdLoadFailureInfo;
    std::int64_t LatencyMillis = 0;
};

/// Hears what becomes of the adverts of one kind. The service may have no record of an advert.
struct IMediationListener {
    virtual ~IMediationListener() = default;
    virtual void OnLoaded(const MediatedAd* ad) = 0;
    virtual void OnLoadFailed(const MediatedError& error) = 0;
    virtual void OnDisplayed(const MediatedAd*) {}
    virtual void OnDisplayFailed(const MediatedError&) {}
    virtual void OnClicked(const MediatedAd*) {}
    virtual void OnRewardReceived(const MediatedAd*) {}
    virtual void OnRevenuePaid(const MediatedAd*) {}
    /// The player has closed it.
    virtual void OnHidden(const MediatedAd*) {}
    virtual void OnExpanded(const MediatedAd*) {}
    virtual void OnCollapsed(const MediatedAd*) {}
};

/// The service that finds an advert among many networks and shows it over the game.
struct IMediationService {
    virtual ~IMediationService() = default;
    virtual void SetSdkKey(const std::string& key) = 0;
    /// What the service may know the player by.
    virtual void SetUserId(const std::string& publicId) = 0;
    /// Whether adverts may go by what the player does elsewhere.
    virtual void SetHasUserConsent(bool hasConsent) = 0;
    virtual void Initialize(const std::vector<std::string>& adUnitIds, Callback<void()> onInitialized) = 0;

    /// One listener a kind.
    virtual void Subscribe(EAdType type, IMediationListener& listener) = 0;
    /// Takes away what is shown of that kind.
    virtual void UnSubscribe(EAdType type) = 0;

    /// Not for banners.
    virtual void Load(EAdType type, const std::string& adUnitId) = 0;
    virtual void Show(EAdType type, const std::string& adUnitId) = 0;

    virtual void CreateBanner(const std::string& adUnitId, EBannerPosition position) = 0;
    virtual void SetBannerExtraParameter(const std::string& adUnitId, const std::string& name,
                                         const std::string& value) = 0;
    virtual void UpdateBannerPosition(const std::string& adUnitId, EBannerPosition position) = 0;
    virtual void SetBannerBackgroundColor(const std::string& adUnitId, Color color) = 0;
    virtual void ShowBanner(const std::string& adUnitId) = 0;
    virtual void HideBanner(const std::string& adUnitId) = 0;
};

} // namespace Velmora::Adverts
