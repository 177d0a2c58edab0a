/*
 * Picks the provider that shows an advert and counts the rewarded videos that were watched. A
 * request goes through Dispatch, which tries the providers in the order of the configuration, or
 * in their own order when none is given, until one accepts. For interstitials and banners the base
 * class of the providers first checks the switches, and for interstitials also the pause since the
 * last video. The counts are in the stored settings and outlast a restart, while the time of the
 * last video is held in memory and set anew by Initialize.
 */
#include "monetization/adverts/VideoAdSystem.h"

#include <fmt/format.h>

#include <algorithm>

#include "data/player/GameDynamicModel.h"
#include "data/tables/OstGameStaticModel.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/files/StoredSettings.h"
#include "kernel/utils/Texts.h"
#include "server/clock/ServerTimeController.h"
#include "server/profile/PublicId.h"
#include "server/profile/UserModel.h"
#include "telemetry/analytics/AnalyticsPorts.h"
#include "telemetry/analytics/AnalyticsServicePorts.h"
#include "telemetry/attribution/AttributionPorts.h"

namespace Velmora::Adverts {
namespace {

constexpr const char* KEY_WATCHED_VIDEOS = "VIDEO/WATCHED_VIDEOS_TODAY";
constexpr const char* KEY_TOTAL_WATCHED_VIDEOS = "VIDEO/WATCHED_VIDEOS_TOTAL";
constexpr const char* KEY_LAST_WATCHED_VIDEOS_RESET_DATE = "VideoAdSystem_lastWatchedVideosResetDate";
// Filled with a goal, as in ad_watched_5, this is both the name of the event and the key that
// remembers it was sent.
constexpr const char* AD_WATCHED_REACH = "ad_watched_{0}";
constexpr int AD_WATCHED_GOAL[] = {5, 10, 20};

constexpr const char* SHOW_BANNER_KEY = "SHOW_BANNER";
constexpr const char* SHOW_INTERSTITIAL_KEY = "SHOW_INTERSTITIAL";
constexpr const char* MIN_TIME_SINCE_VIDEO_FOR_INTERSTITIAL = "min_interstitial_time";
// In seconds, as is the server time it is compared with. Used when the player's variables don't
// set another.
constexpr std::int64_t DEFAULT_MIN_INTERSTITIAL_TIME = 45;

} // namespace

EnumNames NamesOf(EAdType)
{
    // PosterAdverts uses the value of a kind as its place in an array of three units, so a fourth
    // kind needs room there too.
    static constexpr EnumName names[] = {{"Rewarded", 0}, {"Interstitial", 1}, {"Banner", 2}};
    return names;
}

EnumNames NamesOf(EBannerPosition)
{
    static constexpr EnumName names[] = {{"TOP", 0}, {"BOTTOM", 1}};
    return names;
}

EnumNames NamesOf(EProvider)
{
    // MaxServiceId also marks names that are not known: Initialize gets it back from ToEnum for
    // them and leaves them out.
    static constexpr EnumName names[] = {{"None", -1},    {"Network0", 0},  {"Network1", 1},
                                         {"Network2", 2}, {"Network3", 3},  {"Network4", 4},
                                         {"Network5", 5}, {"Mediation", 6}, {"MaxServiceId", 7}};
    return names;
}

// ---- the switches

void VideoAdProvider::Inject(Container& container)
{
    container.Fill(_gameDynamicModel, _videoAdSystem, _serverTime);
}

bool VideoAdProvider::IsInterstitialEnabled() const
{
    // A variable that is not set counts as 0, so interstitials are off until they are switched on.
    // The value is cut to 32 bits before the comparison.
    return static_cast<std::int32_t>(_gameDynamicModel->GetVariableLong(SHOW_INTERSTITIAL_KEY, 0)) != 0;
}

bool VideoAdProvider::IsBannerEnabled() const
{
    return static_cast<std::int32_t>(_gameDynamicModel->GetVariableLong(SHOW_BANNER_KEY, 0)) != 0;
}

bool VideoAdProvider::ShowInterstitial(const std::string& context, OnShown onInterstitialShown)
{
    if (!IsInterstitialEnabled()) {
        Log::Warning("#Video# Interstitials not enabled!");
        onInterstitialShown(false);
        return false;
    }
    const auto least = static_cast<std::int32_t>(_gameDynamicModel->GetVariableLong(
        MIN_TIME_SINCE_VIDEO_FOR_INTERSTITIAL, DEFAULT_MIN_INTERSTITIAL_TIME));
    // With the default of 45, a video at 1000 blocks an interstitial at 1030, since 30 is less
    // than 45, and allows one at 1045. Initialize sets the same timestamp, so the pause also holds
    // after each start.
    const std::int32_t passed = _serverTime->Time() - _videoAdSystem->LastVideoWatchedTimestamp();
    if (passed < least) {
        Log::Warning(
            "#Video# Not enough time has passed since last video watched! Cancelling interstitial "
            "visualization from {}. Time passed: {} < min time: {}",
            context, passed, least);
        onInterstitialShown(false);
        return false;
    }
    return ShowInterstitialInternal(context, std::move(onInterstitialShown));
}

bool VideoAdProvider::ShowBanner(const std::string& context, EBannerPosition position, OnShown onBannerShown)
{
    if (!IsBannerEnabled()) {
        Log::Warning("#Video# Banners not enabled!");
        onBannerShown(false);
        return false;
    }
    return ShowBannerInternal(context, position, std::move(onBannerShown));
}

// Zero unless banners are switched on and one is showing, so a layout can use the result without
// asking first.
float VideoAdProvider::GetCurrentBannerHeight() const
{
    return IsBannerEnabled() && IsShowingAd(EAdType::Banner) ? GetCurrentBannerHeightInternal() : 0;
}

// ---- start and end

void VideoAdSystem::Inject(Container& container)
{
    container.Fill(_analyticsProvider, _gameStaticModel, _serverTime, _userModel, _storedSettings);
    container.Fill(_appAnalytics, _socialEvents, _attribution);
}

void VideoAdSystem::Initialize()
{
    Log::Info("#Video# Video system initializating...");
    ResetDailyCount();
    // Initialize runs again after a restart, and without this the providers would be listed twice.
    _adProvidersOrder.clear();
    if (const auto* configuration = _gameStaticModel->GetConfiguration()) {
        for (const std::string& name : configuration->video_ad_providers_order) {
            // A name that is not known is skipped. If none is left, or there is no configuration,
            // the order stays empty and Dispatch falls back on the order of adProviders.
            const EProvider provider = ToEnum(name, EProvider::MaxServiceId);
            if (provider != EProvider::MaxServiceId) {
                _adProvidersOrder.push_back(provider);
            }
        }
    }
    // Both belong to one start: CheckAdProvidersTracked may send its event once again after each
    // Initialize.
    _adProviderReplies = 0;
    _adProviderTracked = false;
    _isInitialized = true;
    for (const Ref<VideoAdProvider>& provider : adProviders) {
        if (provider) {
            // The id is set first, so that a provider has it when it starts its service.
            provider->SetUserId(Server::PublicId(_userModel->id_user));
            provider->Initialize();
        }
    }
    // A start counts like a video that was just watched, which keeps an interstitial from greeting
    // the player.
    UpdateLastVideoWatchedTimestamp();
    Log::Info("#Video# Video system initialization DONE.");
}

void VideoAdSystem::Dispose()
{
    // Makes a second call harmless. Without it the mediation provider would log an error for being
    // ended while it is off.
    if (!_isInitialized) {
        return;
    }
    _isInitialized = false;
    Log::Info("#Video# Video system disposing...");
    for (const Ref<VideoAdProvider>& provider : adProviders) {
        if (provider) {
            provider->Dispose();
        }
    }
    Log::Info("#Video# Video system dispose DONE.");
}

// Starts the count of the day anew when the stored date lies on another day. It compares for
// difference and not for later, so a clock that went back also resets the count.
void VideoAdSystem::ResetDailyCount()
{
    using std::chrono::floor;
    const std::int32_t now = _serverTime->Time();
    // Whole days in UTC, not spans of 24 hours: 86399 is still day 0 and 86400 is day 1, though
    // only a second apart.
    const auto day = [](std::int32_t time) {
        return floor<std::chrono::days>(std::chrono::sys_seconds(std::chrono::seconds(time)));
    };
    const bool isKnown = _storedSettings->Has(KEY_LAST_WATCHED_VIDEOS_RESET_DATE);
    if (!isKnown || day(_storedSettings->GetInt(KEY_LAST_WATCHED_VIDEOS_RESET_DATE)) != day(now)) {
        _storedSettings->SetInt(KEY_LAST_WATCHED_VIDEOS_RESET_DATE, now);
        // Without a stored date there is no day to compare with, so only the date is written and a
        // count that may be there stays as it is.
        if (isKnown) {
            _storedSettings->SetInt(KEY_WATCHED_VIDEOS, 0);
        }
    }
}

// ---- showing

bool VideoAdSystem::IsAvailable(EAdType type) const
{
    return std::ranges::any_of(
        adProviders, [type](const auto& provider) { return provider && provider->IsAdAvailable(type); });
}

bool VideoAdSystem::IsShowing(EAdType type) const
{
    return std::ranges::any_of(
        adProviders, [type](const auto& provider) { return provider && provider->IsShowingAd(type); });
}

void VideoAdSystem::ShowVideo(const std::string& context, OnShown onVideoShown)
{
    Log::Info("#Video# Trying to show video");
    const auto* configuration = _gameStaticModel->GetConfiguration();
    // A missing configuration counts as switched off, and the game gets its answer at once.
    if (!configuration || !configuration->video_ads_enabled) {
        Log::Info("#Video# Canceling visualization. Video Ads are disabled in the config file.");
        onVideoShown(false);
        return;
    }
    _context = context;
    if (IsShowingVideo()) {
        Log::Info("#Video# Canceling visualization. Already showing a video.");
    } else if (!Dispatch(EAdType::Rewarded, onVideoShown)) {
        onVideoShown(false); // the game waits for this answer
    }
}

void VideoAdSystem::ShowInterstitial(const std::string& context, OnShown onInterstitialShown)
{
    if (IsShowingInterstitial()) {
        Log::Info("#Video# Canceling visualization. Already showing an interstitial.");
        return;
    }
    _context = context;
    Dispatch(EAdType::Interstitial, onInterstitialShown);
}

void VideoAdSystem::ShowBanner(const std::string& context, EBannerPosition position, OnShown onBannerShown)
{
    if (IsShowingBanner()) {
        Log::Info("#Video# Canceling visualization. Already showing a banner.");
        // Counts as a success, since the player sees a banner. The one that is up keeps its place,
        // and the new position is not taken over.
        onBannerShown(true);
        return;
    }
    _bannerPosition = position;
    _context = context;
    Dispatch(EAdType::Banner, onBannerShown);
}

void VideoAdSystem::HideBanner()
{
    // Asks each provider that shows a banner and does not stop at the first.
    for (const Ref<VideoAdProvider>& provider : adProviders) {
        if (provider && provider->IsShowingAd(EAdType::Banner)) {
            provider->HideBanner();
        }
    }
}

// Gives true as soon as one provider accepts, and the rest are not asked, so one request shows at
// most one advert. TryToShow reads the context and the position from the members, which the
// callers must set first.
bool VideoAdSystem::Dispatch(EAdType type, const OnShown& onShown)
{
    const auto tryAll = [&](auto isMeant) {
        return std::ranges::any_of(adProviders, [&](const Ref<VideoAdProvider>& provider) {
            return provider && isMeant(*provider) && TryToShow(*provider, type, onShown);
        });
    };
    if (_adProvidersOrder.empty()) {
        Log::Info("#Video# Showing video in default order.");
        return tryAll([](const VideoAdProvider&) { return true; });
    }
    Log::Info("#Video# Showing ad {} in server order.", EnumText(type));
    // Goes through the order from the outside in: for Mediation before Network1, all providers of
    // the mediation are tried before any of the other. A provider that the order does not name is
    // not tried at all, even if the rest refuse.
    return std::ranges::any_of(_adProvidersOrder, [&](EProvider wanted) {
        return tryAll([wanted](const VideoAdProvider& provider) { return provider.AdProvider() == wanted; });
    });
}

bool VideoAdSystem::TryToShow(VideoAdProvider& provider, EAdType type, const OnShown& onShown)
{
    switch (type) {
        case EAdType::Rewarded:
            return provider.ShowVideo(_context, onShown);
        case EAdType::Interstitial:
            return provider.ShowInterstitial(_context, onShown);
        case EAdType::Banner:
            return provider.ShowBanner(_context, _bannerPosition, onShown);
    }
    // Reached only by a value outside the three kinds, as each case above returns.
    Log::Error("#Video# Not showing any ad because ad type {} behaviour was not defined", EnumText(type));
    onShown(false);
    return false;
}

// ---- counting

int VideoAdSystem::VideosWatchedToday() const
{
    return _storedSettings->GetInt(KEY_WATCHED_VIDEOS);
}

int VideoAdSystem::TotalVideosWatched() const
{
    return _storedSettings->GetInt(KEY_TOTAL_WATCHED_VIDEOS);
}

void VideoAdSystem::UpdateLastVideoWatchedTimestamp()
{
    _lastVideoWatchedTimestamp = _serverTime->Time();
}

// Sends one event for each start about whether videos are to be had. The first reply with a video
// sends Available at once, while NoVideos has to wait for the last reply. With two providers,
// false and then true sends Available at the second reply, and false twice sends NoVideos there.
void VideoAdSystem::CheckAdProvidersTracked(bool videoReceived)
{
    ++_adProviderReplies;
    if (_adProviderTracked ||
        (!videoReceived && _adProviderReplies != static_cast<int>(adProviders.size()))) {
        return;
    }
    _adProviderTracked = true;
    using Event = Analytics::VideoAdEvent;
    _analyticsProvider->SendEvent(Event(
        videoReceived ? Event::VIDEO_AD_EVENT_ACTION::Available : Event::VIDEO_AD_EVENT_ACTION::NoVideos, "",
        "", Event::VIDEO_AD_TYPE::Rewarded));
}

void VideoAdSystem::UpdateRewardedsWatched()
{
    _storedSettings->SetInt(KEY_WATCHED_VIDEOS, VideosWatchedToday() + 1);
    _storedSettings->SetInt(KEY_TOTAL_WATCHED_VIDEOS, TotalVideosWatched() + 1);
    // Has to follow the storing, because the total is read back from the settings there.
    ReportMilestone();
}

void VideoAdSystem::ReportMilestone()
{
    const int total = TotalVideosWatched();
    for (const int goal : AD_WATCHED_GOAL) {
        const std::string key = fmt::format(fmt::runtime(AD_WATCHED_REACH), goal);
        // At least the goal, not exactly it, so that a goal which was passed without a report is
        // caught up with. The stored 1 keeps it from being sent again, also after a restart.
        if (total >= goal && _storedSettings->GetInt(key) != 1) {
            _appAnalytics->LogEvent(key, {});
            _socialEvents->LogAppEvent(key, std::nullopt, {});
            _attribution->SendEvent(key, {});
            _storedSettings->SetInt(key, 1);
            // The goals rise, so the lowest open one goes first: at a total of 12 with nothing
            // reported, ad_watched_5 is sent now and ad_watched_10 with the 13th video.
            return; // one a video
        }
    }
}

} // namespace Velmora::Adverts
