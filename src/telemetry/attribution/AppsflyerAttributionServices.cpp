/*
 * Runs the attribution service through small boot tasks and asks the server for the campaign of a
 * new player. One task sets the provider up after the device has been located, another starts it,
 * and a third gives it the goal collector of the game scene. In a first session a further task
 * starts `Resolve`, which runs on in the scene's component while the boot continues. Both sides
 * meet in the provider: `Resolve` needs the id that it returns.
 */
#include "data/player/GameDynamicModel.h"
#include "engine/base/Container.h"
#include "engine/scene/Types.h"
#include "kernel/tasks/Task.h"
#include "server/account/AccountCalls.h"
#include "server/account/GeoIpPorts.h"
#include "server/calls/CallFactory.h"
#include "server/profile/UserModel.h"
#include "telemetry/attribution/AppsFlyerAnalyticsProvider.h"
#include "telemetry/attribution/AppsFlyerCollectors.h"
#include "telemetry/attribution/AppsflyerAttributionInstaller.h"

namespace Velmora::Attribution {

using Analytics::AppsFlyerAnalyticsProvider;

/// Has the server find out, again and again, which campaign has brought a new player, until it knows.
class AppsflyerAttributionSystem : public Component {
public:
    void Inject(Container& container) override
    {
        container.Fill(_userModel, _gameDynamicModel, _callFactory, _appsFlyerAnalyticsProvider);
    }
    void OnDestroyed() override { Dispose(); }

    void Initialize()
    {
        // A second call replaces the running search, so there are never two of them asking side by
        // side; the new one reads its budget afresh.
        StopRoutines();
        StartRoutine(Resolve());
    }
    void EndCoroutine() { StopRoutines(); }
    void Dispose() { EndCoroutine(); }

private:
    Routine Resolve();

    Server::UserModel* _userModel = nullptr;
    GameData::GameDynamicModel* _gameDynamicModel = nullptr;
    Server::CallFactory* _callFactory = nullptr;
    AppsFlyerAnalyticsProvider* _appsFlyerAnalyticsProvider = nullptr;
};

Routine AppsflyerAttributionSystem::Resolve()
{
    constexpr int waitTime = 30; // seconds between two attempts
    std::int64_t budget = _gameDynamicModel->GetVariableLong("try_to_attribute", 0);
    // The budget is in seconds and each round costs 30, whether or not a call was made. With 90
    // there are rounds at 90, 60 and 30, so three attempts; 45 gives two, and the default 0 gives
    // none. `Campaign` is read again after each wait, which is how an answer ends the loop early.
    for (; budget >= 1 && _userModel->Campaign.empty(); budget -= waitTime) {
        const std::string id = _appsFlyerAnalyticsProvider->GetAppsFlyerId();
        // Without an id there is nothing to ask the server about yet, so this round only waits.
        if (!id.empty()) {
            const auto call = _callFactory->Create<Server::CallResolveAttribution>();
            call->AppsFlyerId = id;
            call->ResolveTestAB = 1;
            call->Call();
        }
        co_await Seconds{waitTime};
    }
}

namespace {

/// Begins the search in a player's first session. The boot does not wait for its end.
class TaskAppsflyerAttribution : public Task {
public:
    void Inject(Container& container) override { container.Fill(_attributionSystem, _gameDynamicModel); }

protected:
    void DoStart() override
    {
        // A statistic that is missing means the same as one that is 0: no session has been
        // counted.
        const GameData::StatisticsDynamicModel* sessions = _gameDynamicModel->statistics.Find("NUM_SESSIONS");
        if (!sessions || sessions->int_value == 0) {
            _attributionSystem->Initialize();
        }
        Complete();
    }

private:
    AppsflyerAttributionSystem* _attributionSystem = nullptr;
    GameData::GameDynamicModel* _gameDynamicModel = nullptr;
};

/// Sets the service up, once the device has been located or can't be.
class TaskInitializeAppsflyer : public Task {
public:
    void Inject(Container& container) override { container.Fill(_appsflyer, _callGeoIp); }

protected:
    void DoStart() override
    {
        // Success and failure end in the same step, and the place found is not used here. The
        // lambda is copied into the callbacks because this local is gone once `DoStart` returns.
        const auto goOn = [this] {
            // The provider ignores both arguments and takes its ids from its own settings.
            _appsflyer->Initialize({}, {});
            Complete();
        };
        _callGeoIp->Localize({this, [goOn](const Server::GeoIpResult&) { goOn(); }}, {this, goOn});
    }

private:
    AppsFlyerAnalyticsProvider* _appsflyer = nullptr;
    Server::ICallGeoIp* _callGeoIp = nullptr;
};

class TaskStartAppsflyer : public Task {
public:
    void Inject(Container& container) override { container.Fill(_appsflyer); }

protected:
    void DoStart() override
    {
        _appsflyer->StartAnalytics();
        Complete();
    }

private:
    AppsFlyerAnalyticsProvider* _appsflyer = nullptr;
};

class TaskSetAppsFlyerProgressCollector : public Task {
public:
    void Inject(Container& container) override
    {
        container.Fill(_appsFlyerAnalyticsProvider, _appsFlyerProgressCollector);
    }

protected:
    void DoStart() override
    {
        // Lasts until the collector's `Dispose`, which puts the one from before the game back.
        _appsFlyerAnalyticsProvider->SetProgressCollector(_appsFlyerProgressCollector);
        Complete();
    }

private:
    AppsFlyerAnalyticsProvider* _appsFlyerAnalyticsProvider = nullptr;
    Analytics::OstAppsFlyerProgressCollector* _appsFlyerProgressCollector = nullptr;
};

} // namespace

void ProgressCollectorInstaller::InstallBindings(Container& container)
{
    container.Single<Analytics::OstAppsFlyerProgressCollector>();
}

void AppsflyerAttributionInstaller::Describe(Fields& fields)
{
    fields.Required("attributionSystem", attributionSystem);
}

void AppsflyerAttributionInstaller::InstallBindings(Container& container)
{
    // Binds the component that already stands in the scene instead of making one; the reference is
    // followed here, which is why `Describe` demands it.
    container.Instance(*attributionSystem);
}

void AddAttributionTypes(Types& types)
{
    types.Add<AppsflyerAttributionInstaller, AppsflyerAttributionSystem, TaskAppsflyerAttribution,
              TaskInitializeAppsflyer, TaskSetAppsFlyerProgressCollector, TaskStartAppsflyer>();
}

} // namespace Velmora::Attribution
