#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "engine/base/Callback.h"
#include "engine/files/JsonObject.h"

namespace Velmora::Analytics {

// The outside services that hear how the game is played. Each takes what is asked of it and tells nothing.

/// Counts events, and what players earn, spend and buy.
struct IGameAnalyticsService {
    virtual ~IGameAnalyticsService() = default;
    virtual void Initialize() = 0;
    /// From then on it hears by itself what adverts earn.
    virtual void SubscribeToAdImpressions() = 0;
    /// Categories and name, with ":" between them.
    virtual void AddDesignEvent(const std::string& name, std::optional<float> value) = 0;
    /// The amount is in cents. The cart is the place in the game where it was bought.
    virtual void AddBusinessEvent(const std::string& currency, std::int32_t amount,
                                  const std::string& itemType, const std::string& itemId,
                                  const std::string& cartType, const std::string& receipt,
                                  const std::string& signature) = 0;
    /// The flow is "source" or "sink".
    virtual void AddResourceEvent(const std::string& flow, const std::string& currency, float amount,
                                  const std::string& itemType, const std::string& itemId) = 0;
    virtual void AddErrorEvent(const std::string& severity, const std::string& message) = 0;
    virtual void AddAdEvent(const std::string& action, const std::string& type, const std::string& network,
                            const std::string& placement) = 0;
};

/// Logs events by name. Belongs to the makers of the device's system.
struct IAppAnalyticsService {
    virtual ~IAppAnalyticsService() = default;
    /// For one of the purposes that the player may allow, such as "ad_storage".
    virtual void SetConsent(const std::string& purpose, bool isGranted) = 0;
    /// False when the service refuses it.
    virtual bool LogEvent(const std::string& name, const JsonObject& parameters = {}) = 0;
};

/// Collects crashes, and what is known of the player who had them.
struct ICrashReporter {
    virtual ~ICrashReporter() = default;
    virtual void SetCustomKey(const std::string& key, const std::string& value) = 0;
    virtual void SetUserId(const std::string& publicId) = 0;
};

/// Tells a social network what its adverts have led to.
struct ISocialEventsService {
    virtual ~ISocialEventsService() = default;
    virtual bool IsInitialized() const = 0;
    virtual void Initialize(const Callback<void()>& onInitialized) = 0;
    virtual void ActivateApp() = 0;
    virtual void LogPurchase(float amount, const std::string& currency, const JsonObject& parameters) = 0;
    virtual void LogAppEvent(const std::string& name, std::optional<float> valueToSum,
                             const JsonObject& parameters) = 0;
};

} // namespace Velmora::Analytics
