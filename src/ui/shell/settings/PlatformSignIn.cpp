#include "ui/shell/settings/PlatformSignIn.h"

#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "server/account/AuthenticationPorts.h"
#include "ui/shell/LoadingUseCases.h"

namespace Velmora::UI {

void PlatformSignIn::Inject(Container& container)
{
    container.Fill(_loadingUseCases, _authenticationSystem, _accountLinks);
}

void PlatformSignIn::SetGameCenterAuthentification(bool isOn, Callback<void()> onSuccess,
                                                   Callback<void()> onError)
{
    if (!isOn) {
        Log::Info("#SAVEPROGRESS# Loging off...");
        _authenticationSystem->SignOff();
        return;
    }
    Log::Info("#SAVEPROGRESS# Authenticating...");
    const auto authenticate = [this](const LoadingUseCases::Answer& answer) {
        const auto succeed = [answer](const std::string&) { answer(true); };
        const auto fail = [answer](const std::string& reason) {
            Log::Info("OnSocialConnectButtonClick Authenticate error: {}", reason);
            answer(false);
        };
        _authenticationSystem->Authenticate({this, succeed}, {this, fail});
    };
    const auto end = [this, onSuccess, onError](bool hasSucceeded) {
        if (hasSucceeded) {
            _accountLinks->LinkAccount();
            onSuccess();
        } else {
            onError();
        }
    };
    _loadingUseCases->ActBehindLoading({this, authenticate}, {this, end});
}

} // namespace Velmora::UI
