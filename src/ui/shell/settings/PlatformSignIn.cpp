#include "ui/shell/settings/PlatformSignIn.h"

#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "server/account/AuthenticationPorts.h"
#include "ui/framework/UISystem.h"

namespace Velmora::UI {
namespace {

constexpr const char* waitingMenu = "LOADING";

} // namespace

void PlatformSignIn::Inject(Container& container)
{
    container.Fill(_uiSystem, _authenticationSystem, _accountLinks);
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
    _uiSystem->ShowMenu(waitingMenu).OnComplete({this, [this, onSuccess, onError] {
                                                     Authenticate(onSuccess, onError);
                                                 }});
}

void PlatformSignIn::Authenticate(Callback<void()> onSuccess, Callback<void()> onError)
{
    const auto succeed = [this, onSuccess](const std::string&) {
        _uiSystem->HideMenu(waitingMenu);
        _accountLinks->LinkAccount();
        onSuccess();
    };
    const auto fail = [this, onError](const std::string& reason) {
        _uiSystem->HideMenu(waitingMenu);
        Log::Info("OnSocialConnectButtonClick Authenticate error: {}", reason);
        onError();
    };
    _authenticationSystem->Authenticate({this, succeed}, {this, fail});
}

} // namespace Velmora::UI
