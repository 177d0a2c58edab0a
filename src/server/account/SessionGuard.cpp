#include "server/account/SessionGuard.h"

#include "engine/Log.h"
#include "server/calls/CallEvents.h"
#include "server/profile/ProfilePorts.h"
#include "server/settings/CoreServerSettings.h"

namespace Velmora::Server {

void SessionGuard::Inject(Container& container)
{
    container.Fill(_messageBus, _settings);
}

void SessionGuard::Initialize()
{
    _messageBus->SubscribeToGlobalBus<OnCallAnotherDeviceError>({this, &SessionGuard::OnAnotherDevice});
}

void SessionGuard::Dispose()
{
    _messageBus->UnSubscribeFromGlobalBus<OnCallAnotherDeviceError>({this, &SessionGuard::OnAnotherDevice});
}

void SessionGuard::OnAnotherDevice(const OnCallAnotherDeviceError& event)
{
    if (_lostSession != _settings->Session()) {
        _lostSession = _settings->Session();
        Log::Warning("The player plays on another device now");
        _messageBus->Notify(LoginErrorEvent(event.CallObject.result, event.CallObject.errorCode));
    }
}

} // namespace Velmora::Server
