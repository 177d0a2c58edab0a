/*
 * Fills the one set of pointers that calls work with from the container: first what they need,
 * then the two parts that a game may lack.
 */
#include "server/calls/CallServices.h"

#include "data/player/GameDynamicModel.h"
#include "data/tables/OstGameStaticModel.h"
#include "engine/base/Clock.h"
#include "engine/base/Container.h"
#include "kernel/messaging/IMessageBus.h"
#include "kernel/scenes/KernelSettings.h"
#include "kernel/settings/GameSettings.h"
#include "server/calls/WebCallPorts.h"
#include "server/clock/ServerTimeController.h"
#include "server/profile/UserModel.h"
#include "server/settings/CoreServerSettings.h"
#include "telemetry/analytics/AnalyticsPorts.h"
#include "telemetry/gameevents/BiGameEventPorts.h"

namespace Velmora::Server {

void CallServices::Inject(Container& container)
{
    container.Fill(engine, settings, time, player, dynamicData, gameData, clock);
    container.Fill(gameSettings, kernelSettings, messageBus, analytics);
    // These two may stay null, so whoever uses them has to check first.
    container.FillOptional(biGameEvents, listener);
}

} // namespace Velmora::Server
