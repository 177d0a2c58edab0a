#pragma once

#include "server/account/AuthenticationPorts.h"

namespace Velmora {
class Container;
class StoredSettings;
class Types;
namespace Analytics {
struct IAnalyticsProvider;
}
} // namespace Velmora

namespace Velmora::Server {

/// Stored: the last sign-in on this device has succeeded, and the boot has tried one at least.
inline constexpr const char* HAS_BEEN_AUTHENTICATED = "HasBeenAuthenticated";
inline constexpr const char* HAS_TRIED_AUTHENTICATION = "HasTriedAuthentication";

/// Base of the accounts that devices have: signs in, remembers how that went and reports it.
class AuthenticationSystem : public IAuthenticationSystem, public Tracked {
public:
    void Inject(Container& container);
    void Authenticate(Callback<void(const std::string&)> onSucceed,
                      Callback<void(const std::string&)> onError) final;
    bool IsAuthenticated() const override;
    std::string GetUserId() const override;

protected:
    /// Ends in `OnSignedIn`.
    virtual void SignIn() = 0;
    /// As the reports call it.
    virtual std::string ServiceName() const = 0;
    /// After a failure.
    virtual void Forget() {}
    void OnSignedIn(const std::string& status);
    void SetHasBeenAuthenticated(bool has);

    IGameServicesPlatform* _platform = nullptr;

private:
    Callback<void(const std::string&)> _onAuthenticationSucceed;
    Callback<void(const std::string&)> _onAuthenticationError;
    Analytics::IAnalyticsProvider* _analyticsProvider = nullptr;
    StoredSettings* _storedSettings = nullptr;
};

class AndroidAuthenticationSystem : public AuthenticationSystem {
public:
    std::string SocialNetworkName() const override { return "GooglePlay"; }
    void SignOff() override { SetHasBeenAuthenticated(false); }

protected:
    void SignIn() override;
    std::string ServiceName() const override { return "Google Play Game Services"; }
    void Forget() override { SetHasBeenAuthenticated(false); }
};

class IOsAuthenticationSystem : public AuthenticationSystem {
public:
    std::string SocialNetworkName() const override { return "GameCenter"; }
    void SignOff() override {}

protected:
    void SignIn() override;
    std::string ServiceName() const override { return "Game Center"; }
};

/// For a game that runs inside its own tools, where nobody has an account.
class EditorAuthenticationSystem : public IAuthenticationSystem {
public:
    void Inject(Container& container);
    std::string SocialNetworkName() const override { return "Editor"; }
    void Authenticate(Callback<void(const std::string&)> onSucceed,
                      Callback<void(const std::string&)> onError) override;
    bool IsAuthenticated() const override { return _forceEditorSocial && _authenticated; }
    std::string GetUserId() const override { return IsAuthenticated() ? _forcedEditorSocialUserId : ""; }
    void SignOff() override { _authenticated = false; }

private:
    std::string _forcedEditorSocialUserId = "txnraoTalhpfCwfuJv367729";
    bool _forceEditorSocial = false;
    bool _authenticated = false;
    StoredSettings* _storedSettings = nullptr;
};

void AddAuthenticationTypes(Types& types);

} // namespace Velmora::Server
