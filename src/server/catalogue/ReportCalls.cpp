/*
 * Supplies the services and the last parameters of the goal calls and of the anonymous events
 * call, which sends the user id kept in the stored settings.
 */
#include "server/catalogue/ReportCalls.h"

#include "engine/Device.h"
#include "engine/base/Container.h"
#include "engine/files/StoredSettings.h"
#include "server/account/LocalUser.h"

namespace Velmora::Server::Reports {

void GoalCall::Inject(Container& container)
{
    // The base needs the container too and isn't called on its own once overridden.
    CallBase::Inject(container);
    container.Fill(_device);
}

void GoalCall::AddLastParameters()
{
    callParameters.Set("app_version", _device->Facts().version);
}

void CallSendAnonimousEvents::Inject(Container& container)
{
    CallBase::Inject(container);
    container.Fill(_storedSettings);
}

void CallSendAnonimousEvents::OnInjected()
{
    CallBase::OnInjected();
    // Needs the settings that Inject fills, so this can't run earlier.
    callParameters.Set("user_id", _storedSettings->GetText(LOCAL_USER_ID));
    callParameters.Set("appsflyer_id", ""); // no service that would know it
}

} // namespace Velmora::Server::Reports
