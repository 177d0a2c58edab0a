#pragma once

#include <string>

#include "monetization/adverts/AdvertsPorts.h"

namespace Velmora::Adverts {

/// How the reports name the mediation service, and how its errors do.
inline constexpr const char* AD_PROVIDER_ID = "mediation";
inline constexpr const char* AD_PROVIDER_NAME = "Mediation";

/// An advert, for the reports.
struct AdInfo : MediatedAd {
    explicit AdInfo(const MediatedAd* ad) : MediatedAd(ad ? *ad : MediatedAd()), IgnoreForAnalytics(!ad) {}
    std::string ToString() const;

    std::string AdProviderId = AD_PROVIDER_ID;
    /// There is no record of what it earned.
    bool IgnoreForAnalytics;
};

struct AdErrorInfo : MediatedError {
    explicit AdErrorInfo(const MediatedError& error) : MediatedError(error) {}

    std::string AdProviderId = AD_PROVIDER_NAME;
};

/// Stands in the reports for a context that nobody gave.
inline constexpr const char* NO_CONTEXT = "NO CONTEXT";

/// Hears what happens to the adverts of one kind. Each leaves out what does not concern it.
struct IAdEventsService {
    virtual ~IAdEventsService() = default;
    virtual void OnLoaded(const AdInfo&) {}
    virtual void OnLoadFailed(const AdErrorInfo&) {}
    virtual void OnDisplayed(const AdInfo&, const std::string& /*context*/) {}
    virtual void OnDisplayFailed(const AdErrorInfo&, const std::string& /*context*/) {}
    virtual void OnClicked(const AdInfo&, const std::string& /*context*/) {}
    virtual void OnRewardReceived(const AdInfo&, const std::string& /*context*/) {}
    virtual void OnHidden(const AdInfo&, const std::string& /*context*/, bool /*wasRewarded*/) {}
    virtual void OnRevenuePaid(const AdInfo&, const std::string& /*context*/) {}
    virtual void OnExpanded(const AdInfo&) {}
    virtual void OnCollapsed(const AdInfo&) {}
};

// Those who make the reports.

struct IVideoAdRewardedEventsService : IAdEventsService {};
struct IVideoAdInterstitialEventsService : IAdEventsService {};
struct IVideoAdBannerEventsService : IAdEventsService {};

// For anybody else: once such a port is bound, it hears of each event after the reports.

struct IVideoAdRewardedEventsEmitter : IAdEventsService {};
struct IVideoAdInterstitialEventsEmitter : IAdEventsService {};
struct IVideoAdBannerEventsEmitter : IAdEventsService {};

} // namespace Velmora::Adverts
