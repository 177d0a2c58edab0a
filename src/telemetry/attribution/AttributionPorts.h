#pragma once

#include <cstdint>
#include <string>

#include "engine/files/JsonObject.h"

namespace Velmora::Analytics {

/// Knows this installation as the service does that finds out where players come from.
struct IAnalyticsAppsFlyerInfo {
    virtual ~IAnalyticsAppsFlyerInfo() = default;
    virtual std::string GetAppsFlyerId() const = 0;
};

/// Hears from the service which advert has led to this installation.
struct IConversionDataReceiver {
    virtual ~IConversionDataReceiver() = default;
    virtual void didReceiveConversionData(const std::string& data) = 0;
    virtual void didReceiveConversionDataWithError(const std::string& error) = 0;
    virtual void onAppOpenAttribution(const std::string& data) = 0;
    virtual void onAppOpenAttributionFailure(const std::string& error) = 0;
};

/// The service that knows which campaign has brought a player.
struct IAttributionService {
    virtual ~IAttributionService() = default;
    virtual void Initialize(const std::string& key, const std::string& appId,
                            IConversionDataReceiver& receiver) = 0;
    /// Lets it read the consent that the device has stored.
    virtual void EnableTCFDataCollection() = 0;
    /// It then writes into the device's log what it does.
    virtual void EnableDebug() = 0;
    virtual void Start() = 0;
    virtual void SetCustomerUserId(const std::string& publicId) = 0;
    virtual void SetCurrencyCode(const std::string& code) = 0;
    /// Goes with all events that follow.
    virtual void SetAdditionalData(const OrderedMap<std::string>& data) = 0;
    virtual void SendEvent(const std::string& name, const OrderedMap<std::string>& parameters) = 0;
    /// What one advert has earned.
    virtual void LogAdRevenue(const JsonObject& revenue) = 0;
    virtual std::string GetId() const = 0;
};

// What the service is told of the player with each event.

struct IAppsFlyerPlayerTagCollector {
    virtual ~IAppsFlyerPlayerTagCollector() = default;
    virtual std::string GetPlayerTag1() const = 0;
    virtual std::string GetPlayerTag2() const = 0;
    virtual std::string GetPlayerTag3() const = 0;
    virtual std::string GetPlayerTag4() const = 0;
};

struct IAppsFlyerProgressCollector {
    virtual ~IAppsFlyerProgressCollector() = default;
    virtual std::string GetCurrentGoal() const = 0;
};

struct IAppsFlyerStatisticsCollector {
    virtual ~IAppsFlyerStatisticsCollector() = default;
    virtual float GetFirstVersion() const = 0;
    virtual std::int32_t GetTotalPurchases() const = 0;
    virtual std::int32_t GetTotalSessions() const = 0;
    virtual std::int32_t GetBoughtGems() const = 0;
    virtual std::int32_t GetEarnedGems() const = 0;
    virtual std::int32_t GetSpentGems() const = 0;
    virtual std::int32_t GetAdsViewed() const = 0;
    virtual float GetTotalUsd() const = 0;
};

} // namespace Velmora::Analytics
