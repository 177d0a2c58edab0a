#pragma once

#include "engine/base/Callback.h"
#include "engine/base/Tracked.h"

namespace Velmora {
class Container;
class Tweens;
} // namespace Velmora
namespace Velmora::Server {
struct IAccountLinks;
struct IAuthenticationSystem;
} // namespace Velmora::Server

namespace Velmora::UI {

class LoadingUseCases;

/// Signs the player in with the device's own game service, and lets him wait meanwhile.
class PlatformSignIn : public Tracked {
public:
    void Inject(Container& container);

    /// Off signs him off, and calls nobody back.
    void SetGameCenterAuthentification(bool isOn, Callback<void()> onSuccess, Callback<void()> onError);

private:
    LoadingUseCases* _loadingUseCases = nullptr;
    Server::IAuthenticationSystem* _authenticationSystem = nullptr;
    Server::IAccountLinks* _accountLinks = nullptr;
    Tweens* _tweens = nullptr;
};

} // namespace Velmora::UI
