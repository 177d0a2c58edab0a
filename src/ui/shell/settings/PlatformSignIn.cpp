/*
 * Signs the player in or out of the device's game service. Signing in runs behind the loading
 * screen and ends on the first of three events: success, an error or a time limit. Only a success
 * in time links the account.
 */
#include "ui/shell/settings/PlatformSignIn.h"

#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/tweens/Tweens.h"
#include "server/account/AuthenticationPorts.h"
#include "ui/shell/LoadingUseCases.h"

namespace Velmora::UI {

void PlatformSignIn::Inject(Container& container)
{
    container.Fill(_loadingUseCases, _authenticationSystem, _accountLinks, _tweens);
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
    const auto authenticate = [this](const LoadingUseCases::Answer& firstAnswer) {
        // Wraps the answer so that only the first call gets through. The flag is shared because
        // the lambda is copied into several callbacks, and each copy must see that another has
        // already answered.
        const LoadingUseCases::Answer answer(
            [firstAnswer, isOver = std::make_shared<bool>(false)](bool good) {
                if (!std::exchange(*isOver, true)) {
                    firstAnswer(good);
                }
            });
        // A service that keeps silent must not keep the player from his game. While it shows him something of
        // its own, the game's time stands still.
        constexpr float patience = 10;
        // The timer isn't stopped when the service answers sooner; its late false then meets the
        // flag and is dropped. A success after the ten seconds is dropped in the same way.
        _tweens->Create().AppendInterval(patience).AppendCallback({this, [answer] { answer(false); }});
        const auto succeed = [answer](const std::string&) { answer(true); };
        const auto fail = [answer](const std::string& reason) {
            Log::Info("OnSocialConnectButtonClick Authenticate error: {}", reason);
            answer(false);
        };
        _authenticationSystem->Authenticate({this, succeed}, {this, fail});
    };
    const auto end = [this, onSuccess, onError](bool hasSucceeded) {
        if (hasSucceeded) {
            // The account is linked before the caller hears of the success.
            _accountLinks->LinkAccount();
            onSuccess();
        } else {
            onError();
        }
    };
    _loadingUseCases->ActBehindLoading({this, authenticate}, {this, end});
}

} // namespace Velmora::UI
