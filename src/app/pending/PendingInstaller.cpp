#include "app/pending/PendingInstaller.h"

#include "app/pending/PendingAnalytics.h"
#include "app/pending/PendingMusic.h"
#include "app/pending/PendingSave.h"
#include "app/pending/PendingServerClock.h"
#include "app/pending/PendingWebCallEngine.h"
#include "app/pending/PendingWorld.h"
#include "engine/Container.h"
#include "engine/Log.h"

namespace Velmora {

void PendingInstaller::InstallBindings(Container& container)
{
    Log::Info("This build has no analytics, no server, no music and no saved progress yet.");
    container.Single<PendingAnalytics, Analytics::IAnalyticsProvider>();
    container.Single<PendingServerClock, Server::ITimeProvider>();
    container.Single<PendingWebCallEngine, Server::IWebCallEngine>();
    container.Single<PendingCamera, OstCamera::IOstCameraSystem>();
    container.Single<PendingCheckpoints, Checkpoints::ICheckpointsProgress>();
    container.Single<PendingMusic, Music::IMusicService>();
    container.Single<PendingSave, Save::ISaveService>();
    container.Single<PendingTxtEvents, TextCommands::ITxtEventService>();
}

} // namespace Velmora
