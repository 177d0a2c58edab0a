/*
 * Turns what happens to adverts into reports. A handler takes an AdInfo or AdErrorInfo and sends
 * analytics events; for rewarded videos it also notifies the message bus and has VideoAdSystem
 * update its counts. Revenue paid for rewarded, interstitial and banner adverts goes through one
 * shared helper, which skips adverts without a record. The service pointers start null and the
 * handlers use them unchecked, so Inject has to run before the first event. InstallBindings ties
 * the classes to their ports.
 */
#include "monetization/adverts/AdEvents.h"

#include <fmt/format.h>

#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/files/JsonObject.h"
#include "monetization/adverts/AdvertsInstaller.h"
#include "monetization/adverts/VideoAdSystem.h"
#include "telemetry/analytics/AnalyticsPorts.h"
#include "telemetry/analytics/AnalyticsServicePorts.h"
#include "telemetry/attribution/AttributionPorts.h"
#include "telemetry/gameevents/BiGameEventPorts.h"
#include "telemetry/goals/ProgressGoalsPorts.h"

namespace Velmora::Adverts {
namespace {

using Analytics::VideoAdEvent;

/// Tells the services that add up what adverts earn.
class AdRevenueEventsService {
public:
    void Inject(Container& container) { container.Fill(_appAnalytics, _attribution); }

    void LogRevenueEvents(const AdInfo& ad)
    {
        // The flag is set when AdInfo was built from a null advert. Its revenue is then 0 and its
        // names are empty, so sending it would add blank entries to the earnings.
        if (ad.IgnoreForAnalytics) {
            return;
        }
        Log::Info("#Video# Sending ad_watch to the event analytics");
        JsonObject watch;
        // Fixed, because MediatedAd::Revenue is already in US dollars; the amount is passed on
        // unconverted below.
        watch.Set("currency", "USD");
        watch.Set("value", ad.Revenue);
        watch.Set("source", ad.RevenuePrecision);
        watch.Set("aclid", ad.NetworkName);
        _appAnalytics->LogEvent("ad_watch", watch);

        Log::Info("#Video# Sending ad_impression to the event analytics");
        JsonObject impression;
        impression.Set("ad_platform", ad.AdProviderId);
        impression.Set("ad_source", ad.NetworkName);
        impression.Set("ad_unit_name", ad.AdUnitIdentifier);
        impression.Set("ad_format", ad.AdFormat);
        impression.Set("currency", "USD");
        impression.Set("value", ad.Revenue);
        _appAnalytics->LogEvent("ad_impression", impression);

        Log::Info("#Video# Sending the revenue to the attribution");
        JsonObject revenue;
        revenue.Set("monetizationNetwork", ad.NetworkName);
        // Compares the text, not the pointers. An AdInfo starts with "mediation" and keeps that
        // name here; an advert whose AdProviderId was set to anything else is reported as
        // "custom".
        revenue.Set("mediationNetwork", ad.AdProviderId == AD_PROVIDER_ID ? AD_PROVIDER_ID : "custom");
        revenue.Set("currency", "USD");
        revenue.Set("revenue", ad.Revenue);
        revenue.Set("country", "US");
        revenue.Set("ad_unit", ad.AdUnitIdentifier);
        revenue.Set("ad_type", ad.AdFormat);
        revenue.Set("placement", ad.Placement);
        _attribution->LogAdRevenue(revenue);
    }

private:
    Analytics::IAppAnalyticsService* _appAnalytics = nullptr;
    Analytics::IAttributionService* _attribution = nullptr;
};

class VideoAdRewardedEventsService : public IVideoAdRewardedEventsService {
public:
    void Inject(Container& container)
    {
        container.Fill(_analyticsProvider, _videoAdSystem, _messageBus, _progressGoals, _revenueEvents,
                       _gameEvents);
    }

    void OnLoaded(const AdInfo&) override { _videoAdSystem->CheckAdProvidersTracked(true); }
    void OnLoadFailed(const AdErrorInfo& error) override
    {
        // Loads that succeed and loads that fail both end in this call, so VideoAdSystem hears of
        // either outcome. Only the failure also makes a report.
        _videoAdSystem->CheckAdProvidersTracked(false);
        // A load is not tied to a request to show, hence the placeholder context. This also raises
        // FailedVideo, which has no fields of its own: its listeners can't tell a failed load from
        // a failed display.
        SendFailed(error, NO_CONTEXT);
    }
    void OnDisplayFailed(const AdErrorInfo& error, const std::string& context) override
    {
        Log::Info("#Video# Video failed to be shown.");
        SendFailed(error, context);
    }
    void OnDisplayed(const AdInfo& ad, const std::string& context) override
    {
        Send("Started", ad, context);
        _messageBus->Notify(StartedVideo());
        // The counts don't include the video that is starting. They are updated in OnHidden, and
        // only if the reward was earned.
        _messageBus->Notify(VideoPlaybackStartedEvent(_videoAdSystem->VideosWatchedToday(),
                                                      _videoAdSystem->TotalVideosWatched()));
    }
    void OnRewardReceived(const AdInfo& ad, const std::string& context) override
    {
        // Reports the reward but counts nothing; the watched totals wait for OnHidden and its
        // wasRewarded flag.
        Send("Rewarded", ad, context);
        _messageBus->Notify(RewardedVideo());
    }
    void OnHidden(const AdInfo& ad, const std::string& context, bool wasRewarded) override;
    void OnRevenuePaid(const AdInfo& ad, const std::string& context) override;

private:
    void Send(const std::string& name, const AdInfo& ad, const std::string& context)
    {
        // The context comes last in the categories. "Started" with the context "shop" gives
        // "Video", "mediation", "Rewarded Video", "shop".
        _analyticsProvider->SendEvent(
            Analytics::DesignEvent(name, {}, {"Video", ad.AdProviderId, "Rewarded Video", context}, {}));
    }
    void SendFailed(const AdErrorInfo& error, const std::string& context)
    {
        // The event name carries the code of the network behind the mediation, not
        // MediatedError::Code. A network code of 3 in the context "shop" becomes "Error code: 3"
        // under "Video", "Mediation", "Rewarded Video", "Failed", "shop". Errors spell the
        // provider with a capital, unlike the events from Send.
        _analyticsProvider->SendEvent(
            Analytics::DesignEvent(fmt::format("Error code: {}", error.MediatedNetworkErrorCode), {},
                                   {"Video", error.AdProviderId, "Rewarded Video", "Failed", context}, {}));
        _messageBus->Notify(FailedVideo());
    }

    Analytics::IAnalyticsProvider* _analyticsProvider = nullptr;
    VideoAdSystem* _videoAdSystem = nullptr;
    IMessageBusGlobalSubscriber* _messageBus = nullptr;
    ProgressGoals::IProgressGoalsSystem* _progressGoals = nullptr;
    AdRevenueEventsService* _revenueEvents = nullptr;
    GameEvents::IBiGameEvents* _gameEvents = nullptr;
};

// "Ended", EndedVideo and the finished event go out whether or not the reward was earned. The
// watched counts and the timestamp move only when it was, so a video closed early leaves both as
// they were.
void VideoAdRewardedEventsService::OnHidden(const AdInfo& ad, const std::string& context, bool wasRewarded)
{
    Log::Info("#Video# Video has finished. Rewarded: {}", wasRewarded ? "True" : "False");
    Send("Ended", ad, context);
    _messageBus->Notify(EndedVideo());
    if (wasRewarded) {
        _analyticsProvider->SendEvent(VideoAdEvent(VideoAdEvent::VIDEO_AD_EVENT_ACTION::Saw, context,
                                                   ad.AdProviderId, VideoAdEvent::VIDEO_AD_TYPE::Rewarded));
        // Sent even for an advert without a record, with a revenue of 0.
        _gameEvents->EnqueueRewardedAdEvent(ad.Revenue, {context});
        _videoAdSystem->UpdateRewardedsWatched();
        _videoAdSystem->UpdateLastVideoWatchedTimestamp();
    } else {
        _analyticsProvider->SendEvent(VideoAdEvent(VideoAdEvent::VIDEO_AD_EVENT_ACTION::Cancelled, context,
                                                   "", VideoAdEvent::VIDEO_AD_TYPE::Rewarded));
    }
    // Has to stay after the updates above, so that listeners read totals that already take this
    // video into account.
    _messageBus->Notify(VideoPlaybackFinishedEvent(wasRewarded, _videoAdSystem->VideosWatchedToday(),
                                                   _videoAdSystem->TotalVideosWatched()));
}

void VideoAdRewardedEventsService::OnRevenuePaid(const AdInfo& ad, const std::string&)
{
    Log::Info("#Video# Rewarded revenue paid: {}", ad.ToString());
    _revenueEvents->LogRevenueEvents(ad);
    // LogRevenueEvents makes the same check, but only for its own reports; this one keeps adverts
    // without a record out of the progress goals.
    if (ad.IgnoreForAnalytics) {
        return;
    }
    JsonObject information;
    information.Set("provider", ad.AdProviderId);
    information.Set("adUnit", ad.AdUnitIdentifier);
    information.Set("adNetwork", ad.NetworkName);
    // The amount travels twice: as text in here, such as "0.0125", and as a number in the call
    // below.
    information.Set("revenue", fmt::format("{}", ad.Revenue));
    information.Set("precision", ad.RevenuePrecision);
    _progressGoals->SendAdViewed(ad.Revenue, information.Text());
}

// Unlike the rewarded service, this one sends nothing on the message bus, leaves the watched
// counts alone and drops the context.
class VideoAdInterstitialEventsService : public IVideoAdInterstitialEventsService {
public:
    void Inject(Container& container) { container.Fill(_videoAdSystem, _revenueEvents, _analyticsProvider); }

    void OnDisplayed(const AdInfo& ad, const std::string&) override
    {
        Send("Displayed", ad.AdProviderId);
        // There is no reward to wait for, so the advert counts as seen once displayed.
        // "Interstitial" fills the place where rewarded videos put their context.
        _analyticsProvider->SendEvent(VideoAdEvent(VideoAdEvent::VIDEO_AD_EVENT_ACTION::Saw, "Interstitial",
                                                   ad.AdProviderId,
                                                   VideoAdEvent::VIDEO_AD_TYPE::Interstitial));
    }
    void OnDisplayFailed(const AdErrorInfo& error, const std::string&) override
    {
        Send("Displayed failed", error.AdProviderId);
    }
    void OnClicked(const AdInfo& ad, const std::string&) override { Send("Clicked", ad.AdProviderId); }
    void OnHidden(const AdInfo& ad, const std::string&, bool) override
    {
        Send("Hidden", ad.AdProviderId);
        // Moves on every close, whereas a rewarded video moves it only after a reward.
        _videoAdSystem->UpdateLastVideoWatchedTimestamp();
    }
    void OnRevenuePaid(const AdInfo& ad, const std::string&) override
    {
        // Goes out even when the advert has no record; the revenue reports below are then skipped.
        Send("Revenue Paid", ad.AdProviderId);
        Log::Info("#Video# Interstitial ad revenue paid: {}", ad.ToString());
        _revenueEvents->LogRevenueEvents(ad);
    }

private:
    void Send(const std::string& name, const std::string& providerId)
    {
        _analyticsProvider->SendEvent(
            Analytics::DesignEvent(name, {}, {"Video", providerId, "Interstitial Video"}, {}));
    }

    VideoAdSystem* _videoAdSystem = nullptr;
    AdRevenueEventsService* _revenueEvents = nullptr;
    Analytics::IAnalyticsProvider* _analyticsProvider = nullptr;
};

// Banners report only their revenue; their other events fall through to the empty handlers of
// IAdEventsService.
class VideoAdBannerEventsService : public IVideoAdBannerEventsService {
public:
    void Inject(Container& container) { container.Fill(_revenueEvents); }

    void OnRevenuePaid(const AdInfo& ad, const std::string&) override
    {
        Log::Info("#Video# Banner revenue paid: {}", ad.ToString());
        _revenueEvents->LogRevenueEvents(ad);
    }

private:
    AdRevenueEventsService* _revenueEvents = nullptr;
};

} // namespace

// Leaves out AdProviderId and IgnoreForAnalytics, so an advert without a record shows up as blank
// names with zero revenue and latency.
std::string AdInfo::ToString() const
{
    return fmt::format(
        "[AdInfo adUnitIdentifier: {}, adFormat: {}, networkName: {}, networkPlacement: {}, "
        "creativeIdentifier: {}, placement: {}, REVENUE: {}, REVENUE_PRECISION: {}, latency: "
        "{}, dspName: {}]",
        AdUnitIdentifier, AdFormat, NetworkName, NetworkPlacement, CreativeIdentifier, Placement, Revenue,
        RevenuePrecision, LatencyMillis, DspName);
}

void AdEventsInstaller::InstallBindings(Container& container)
{
    container.Single<VideoAdRewardedEventsService, IVideoAdRewardedEventsService>();
    container.Single<VideoAdInterstitialEventsService, IVideoAdInterstitialEventsService>();
    container.Single<VideoAdBannerEventsService, IVideoAdBannerEventsService>();
    // Bound as itself, without a port, because only the services in this file ask for it.
    container.Single<AdRevenueEventsService>();
}

} // namespace Velmora::Adverts
