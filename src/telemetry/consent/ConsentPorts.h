#pragma once

#include <string>

#include "engine/base/Callback.h"

namespace Velmora::Consent {

/// The service that knows whether the law wants the player asked, and asks him.
struct IConsentService {
    virtual ~IConsentService() = default;
    /// Adverts then tell of themselves on the thread of the game.
    virtual void RaiseAdEventsOnMainThread() = 0;
    /// Both tell an error; none when all went well.
    virtual void Update(bool isUnderAgeOfConsent, const Callback<void(const std::string&)>& onEnd) = 0;
    virtual void LoadAndShowIfRequired(const Callback<void(const std::string&)>& onEnd) = 0;
    /// The player is being asked.
    virtual bool IsFormOpen() const = 0;
    virtual bool CanRequestAds() const = 0;
    /// The player has been asked and has answered.
    virtual bool IsObtained() const = 0;
};

/// Names the player's funnel: the way on which he is led to buy.
struct IFunnelSystem {
    virtual ~IFunnelSystem() = default;
    virtual bool HasFunnel() const = 0;
    /// Empty when he has none.
    virtual std::string FunnelId() const = 0;
};

} // namespace Velmora::Consent
