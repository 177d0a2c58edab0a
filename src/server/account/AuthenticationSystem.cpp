/*
 * Signs the player in with the device's game service and links that account after login.
 * TaskAuthenticate decides at the start whether to try, then calls Authenticate on the bound
 * system; the platform's answer comes back through OnSignedIn, which stores the outcome, reports
 * it and runs one of the caller's callbacks. The task ends on that answer or on a timeout,
 * whichever is first. After a success in time it waits for LoginOkEvent, since linking needs a
 * player who is logged in. Two stored flags carry the history of sign-ins from one start to the
 * next.
 */
#include "server/account/AuthenticationSystem.h"

#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/files/StoredSettings.h"
#include "engine/scene/Installer.h"
#include "engine/scene/Types.h"
#include "kernel/messaging/IMessageBus.h"
#include "kernel/tasks/Task.h"
#include "server/account/AccountLinkUseCases.h"
#include "server/profile/ProfilePorts.h"
#include "server/profile/UserModel.h"
#include "server/settings/CoreServerSettings.h"
#include "telemetry/analytics/AnalyticsPorts.h"

namespace Velmora::Server {

void AuthenticationSystem::Inject(Container& container)
{
    container.Fill(_platform, _analyticsProvider, _storedSettings);
}

void AuthenticationSystem::Authenticate(Callback<void(const std::string&)> onSucceed,
                                        Callback<void(const std::string&)> onError)
{
    // Kept before SignIn, because OnSignedIn calls them from these members whenever the platform
    // answers. There is one pair, so a second call before the first has ended replaces it.
    _onAuthenticationSucceed = std::move(onSucceed);
    _onAuthenticationError = std::move(onError);
    SignIn();
}

void AuthenticationSystem::OnSignedIn(const std::string& status)
{
    const bool hasSucceeded = status == IGameServicesPlatform::success;
    // The stored flag is up to date before the callback below runs, so a callback that reads it
    // sees the new outcome.
    if (hasSucceeded) {
        SetHasBeenAuthenticated(true);
    } else {
        Forget();
    }
    _analyticsProvider->SendEvent(Analytics::DesignEvent(hasSucceeded ? "Success" : "Fail", {},
                                                         {"Social", ServiceName(), "Authentication"}, 0.0f));
    if (hasSucceeded) {
        _onAuthenticationSucceed(GetUserId());
    } else {
        _onAuthenticationError(status);
    }
}

void AuthenticationSystem::SetHasBeenAuthenticated(bool has)
{
    _storedSettings->SetInt(HAS_BEEN_AUTHENTICATED, has ? 1 : 0);
}

bool AuthenticationSystem::IsAuthenticated() const
{
    return _platform->IsLocalUserAuthenticated();
}

std::string AuthenticationSystem::GetUserId() const
{
    // The platform is asked for an id only while the player is signed in; otherwise the result is
    // empty, as IAuthenticationSystem promises.
    return IsAuthenticated() ? _platform->LocalUserId() : "";
}

void AndroidAuthenticationSystem::SignIn()
{
    Log::Info("#Social# Trying to authenticate to Google Play Games...");
    // The silent attempt comes first and the player is asked only when it fails. Its failure is
    // just logged: OnSignedIn gets the second answer alone, so there is one report and one
    // callback for both attempts.
    _platform->Authenticate({this, [this](const std::string& status) {
                                 if (status == IGameServicesPlatform::success) {
                                     Log::Info("#Social# Google Play Games successfully authenticated.");
                                     OnSignedIn(status);
                                     return;
                                 }
                                 Log::Info(
                                     "#Social# Failed to authenticate to Google Play Games.\n - Reason: {}\n"
                                     " - Trying manual authentication.",
                                     status);
                                 _platform->ManuallyAuthenticate(
                                     {this, [this](const std::string& answer) { OnSignedIn(answer); }});
                             }});
}

void IOsAuthenticationSystem::SignIn()
{
    // Goes straight to the manual way. This class doesn't override Forget, so a failure leaves the
    // stored flag as it was.
    _platform->ManuallyAuthenticate({this, [this](const std::string& status) { OnSignedIn(status); }});
}

void EditorAuthenticationSystem::Inject(Container& container)
{
    container.Fill(_storedSettings);
}

void EditorAuthenticationSystem::Authenticate(Callback<void(const std::string&)> onSucceed,
                                              Callback<void(const std::string&)> onError)
{
    // No platform takes part: the forced flag decides, and the callback runs before this method
    // returns.
    _authenticated = _forceEditorSocial;
    if (_authenticated) {
        _storedSettings->SetInt(HAS_BEEN_AUTHENTICATED, 1);
        onSucceed(_forcedEditorSocialUserId);
    } else {
        onError("Force user social is false, so authentication error");
    }
}

namespace {

/// Apart from the server's installer, so that a test can bind the account of another device.
class DIAuthenticationSystemInstaller : public Installer {
public:
    void InstallBindings(Container& container) override
    {
        container.Single<AndroidAuthenticationSystem, IAuthenticationSystem>();
        container.Single<AccountLinkUseCases, IAccountLinks>();
    }
};

/// Signs the player in with the device's game service, and ties that account to his own once he is logged in.
class TaskAuthenticate : public Task {
public:
    void Inject(Container& container) override
    {
        container.Fill(_authenticateSystem, _platform, _accountLinks, _userModel, _messageBus,
                       _serverSettings, _storedSettings);
    }

protected:
    void DoStart() override;

private:
    static constexpr float SOCIAL_AUTH_TIMEOUT_SECONDS = 5;

    bool WantsToSignIn();
    Routine PerformTimeout();
    void OnSucceeded();
    void OnLogin(const LoginOkEvent&);

    IAuthenticationSystem* _authenticateSystem = nullptr;
    IGameServicesPlatform* _platform = nullptr;
    IAccountLinks* _accountLinks = nullptr;
    UserModel* _userModel = nullptr;
    IMessageBusGlobalSubscriber* _messageBus = nullptr;
    CoreServerSettings* _serverSettings = nullptr;
    StoredSettings* _storedSettings = nullptr;
    bool _timeout = false;
};

bool TaskAuthenticate::WantsToSignIn()
{
    if (_serverSettings->AvoidSocialLinking() || !_platform->IsAvailable()) {
        return false;
    }
    // An account that worked before but is signed out now is tried again, even if
    // HAS_TRIED_AUTHENTICATION is set. This check therefore stands before the one for earlier
    // attempts.
    if (_storedSettings->GetInt(HAS_BEEN_AUTHENTICATED) == 1 && !_authenticateSystem->IsAuthenticated()) {
        return true;
    }
    // Who did not want to is not asked again; the settings have a switch for it.
    const bool hasTried = _storedSettings->GetInt(HAS_TRIED_AUTHENTICATION) == 1;
    // Asking has a side effect, so DoStart asks once. With neither flag set, the first start
    // stores 1 and returns true; if that sign-in fails, the next start finds 1 and returns false.
    // The early return above stores nothing, so a device without the service keeps its first
    // attempt.
    _storedSettings->SetInt(HAS_TRIED_AUTHENTICATION, 1);
    return !hasTried;
}

void TaskAuthenticate::DoStart()
{
    if (!WantsToSignIn()) {
        Complete();
        return;
    }
    // The timer starts before the sign-in, because the routine resets _timeout, which the
    // callbacks below read.
    StartRoutine(PerformTimeout());
    _authenticateSystem->Authenticate({this, [this](const std::string&) { OnSucceeded(); }},
                                      {this, [this](const std::string&) {
                                           if (!_timeout) {
                                               Complete();
                                           }
                                       }});
}

Routine TaskAuthenticate::PerformTimeout()
{
    _timeout = false;
    co_await Seconds{SOCIAL_AUTH_TIMEOUT_SECONDS};
    // An answer after 3 seconds completes the task, and the timer finds nothing to do at 5. An
    // answer after 7 finds _timeout set, and neither completes the task again nor subscribes to
    // the login.
    if (!IsCompleted()) {
        _timeout = true;
        Complete();
    }
}

void TaskAuthenticate::OnSucceeded()
{
    if (!_timeout) {
        // Subscribes before completing, so that a login which follows the completion is heard.
        _messageBus->Subscribe<LoginOkEvent>({this, &TaskAuthenticate::OnLogin});
        Complete();
    }
}

void TaskAuthenticate::OnLogin(const LoginOkEvent&)
{
    // One login is enough; later ones in the same run don't start the link again.
    _messageBus->UnSubscribe<LoginOkEvent>({this, &TaskAuthenticate::OnLogin});
    // Checked again, as the player may have signed out since. GetUserId would then be empty, and
    // the link would be checked with an empty id.
    if (!_userModel->IsUserModelLinked() && _authenticateSystem->IsAuthenticated()) {
        _accountLinks->LinkAccount();
    }
}

} // namespace

void AddAuthenticationTypes(Types& types)
{
    types.Add<DIAuthenticationSystemInstaller, TaskAuthenticate>();
}

} // namespace Velmora::Server
