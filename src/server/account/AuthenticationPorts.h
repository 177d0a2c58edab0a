#pragma once

#include <string>

#include "engine/base/Callback.h"

namespace Velmora::Server {

/// The device's own game service, with which the player has an account.
struct IGameServicesPlatform {
    static constexpr const char* success = "Success";
    /// Told how it ended: `success`, or the name of what went wrong.
    using OnStatus = Callback<void(const std::string& status)>;

    virtual ~IGameServicesPlatform() = default;
    /// Not every device has such a service.
    virtual bool IsAvailable() const = 0;
    /// Without a word to the player.
    virtual void Authenticate(const OnStatus& onEnd) = 0;
    /// Asks him.
    virtual void ManuallyAuthenticate(const OnStatus& onEnd) = 0;
    virtual bool IsLocalUserAuthenticated() const = 0;
    virtual std::string LocalUserId() const = 0;
};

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

/// Ties the player of this game to that account. It takes him to no other device: anybody could name the id.
struct IAccountLinks {
    virtual ~IAccountLinks() = default;
    /// Nothing when they are tied already.
    virtual void LinkAccount() = 0;
};

} // namespace Velmora::Server
