#pragma once

#include <string>

#include "engine/base/Callback.h"

namespace Velmora::Server {

/// The account that the player has with the device's own game service.
struct IAuthenticationSystem {
    virtual ~IAuthenticationSystem() = default;
    /// How the server calls the service: "GooglePlay".
    virtual std::string SocialNetworkName() const = 0;
    /// Exactly one of the callbacks is called: with the player's id there, or with the reason.
    virtual void Authenticate(Callback<void(const std::string&)> onSucceed,
                              Callback<void(const std::string&)> onError) = 0;
    virtual bool IsAuthenticated() const = 0;
    /// Empty while nobody is signed in.
    virtual std::string GetUserId() const = 0;
    virtual void SignOff() = 0;
};

/// Ties the player of this game to that account, so that another device finds him again.
struct IAccountLinks {
    virtual ~IAccountLinks() = default;
    /// Nothing when they are tied already.
    virtual void LinkAccount() = 0;
};

} // namespace Velmora::Server
