/*
 * Holds the mediation key, the advert unit identifiers and the default banner position as plain
 * fields, which Describe ties to text names and the accessors hand out by kind of advert.
 */
#pragma once

#include "kernel/settings/ProjectWideSettings.h"
#include "monetization/adverts/AdvertsPorts.h"

namespace Velmora::Adverts {

/// The game's account with the mediation service: its key, and a unit for each kind of advert.
class MediationSettings : public ProjectWideSettings<MediationSettings> {
public:
    void Describe(Fields& fields) override
    {
        // The quoted names identify the values to Fields, so renaming one breaks the match with
        // data stored under the old name. A new field needs its own entry here.
        fields("sdkKey", sdkKey)("defaultBannerPosition", defaultBannerPosition);
        fields("androidRewardAdUnitId", androidRewardAdUnitId)("iosRewardAdUnitId", iosRewardAdUnitId);
        fields("androidInterstitialAdUnitId", androidInterstitialAdUnitId);
        fields("iosInterstitialAdUnitId", iosInterstitialAdUnitId);
        fields("androidBannerAdUnitId", androidBannerAdUnitId)("iosBannerAdUnitId", iosBannerAdUnitId);
    }
    // Returns a reference into this object, so it must not outlive the settings.
    const std::string& RewardVideoAdUnitId() const { return androidRewardAdUnitId; }
    const std::string& InterstitialAdUnitId() const { return androidInterstitialAdUnitId; }
    const std::string& BannerAdUnitId() const { return androidBannerAdUnitId; }

    std::string sdkKey;
    std::string androidRewardAdUnitId;
    std::string iosRewardAdUnitId;
    std::string androidInterstitialAdUnitId;
    std::string iosInterstitialAdUnitId;
    std::string androidBannerAdUnitId;
    std::string iosBannerAdUnitId;
    EBannerPosition defaultBannerPosition = EBannerPosition::BOTTOM;
};

} // namespace Velmora::Adverts
