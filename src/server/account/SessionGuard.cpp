/*
 * Turns each OnCallAnotherDeviceError on the global bus into an AnotherDeviceEvent and a
 * LoginErrorEvent, from Initialize until Dispose.
 */
#include "server/account/SessionGuard.h"

#include "engine/base/Log.h"
#include "server/calls/CallEvents.h"
#include "server/profile/ProfilePorts.h"

namespace Velmora::Server {

void SessionGuard::Inject(Container& container)
{
    container.Fill(_messageBus);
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
    Log::Warning("The player plays on another device now");
    _messageBus->Notify(AnotherDeviceEvent{});
    // With blockCallOnInvalidSession set, the failed call's own handler doesn't run, so the
    // error's result and code are passed on here.
    _messageBus->Notify(LoginErrorEvent(event.CallObject.result, event.CallObject.errorCode));
}

} // namespace Velmora::Server
