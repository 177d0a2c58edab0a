#include "app/pending/PendingInstaller.h"

#include "app/pending/PendingAnalytics.h"
#include "app/pending/PendingServerClock.h"
#include "app/pending/PendingWebCallEngine.h"
#include "engine/Container.h"
#include "engine/Log.h"

namespace Velmora {

void PendingInstaller::InstallBindings(Container& container)
{
    Log::Info("This build has no analytics, no server clock and no calls to the server yet.");
    container.Single<PendingAnalytics, Analytics::IAnalyticsProvider>();
    container.Single<PendingServerClock, Server::ITimeProvider>();
    container.Single<PendingWebCallEngine, Server::IWebCallEngine>();
}

} // namespace Velmora
