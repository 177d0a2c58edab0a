#pragma once

#include "engine/base/Container.h"
#include "telemetry/attribution/AttributionPorts.h"

namespace Velmora {
class StoredSettings;
namespace GameData {
class GameDynamicModel;
}
namespace ProgressGoals {
struct IOstProgressGoalsSystem;
}
namespace Server {
class UserModel;
}
} // namespace Velmora

namespace Velmora::Analytics {

class AppsFlyerAnalyticsProvider;

/// The test of the game that the player takes part in.
class AppsFlyerPlayerTagCollector : public IAppsFlyerPlayerTagCollector {
public:
    void Inject(Container& container) { container.Fill(_player); }

    std::string GetPlayerTag1() const override;
    std::string GetPlayerTag2() const override { return {}; }
    std::string GetPlayerTag3() const override { return {}; }
    std::string GetPlayerTag4() const override { return {}; }

private:
    Server::UserModel* _player = nullptr;
};

/// What the server has counted; 0 for what it has not.
class AppsFlyerStatisticsCollector : public IAppsFlyerStatisticsCollector {
public:
    void Inject(Container& container) { container.Fill(_gameDynamicModel); }

    float GetFirstVersion() const override { return Number("FIRST_CLIENT_VERSION"); }
    std::int32_t GetTotalPurchases() const override { return Count("TOTAL_PURCHASES"); }
    std::int32_t GetTotalSessions() const override { return Count("NUM_SESSIONS"); }
    std::int32_t GetBoughtGems() const override { return Count("BOUGHT_gems"); }
    std::int32_t GetEarnedGems() const override { return Count("EARNED_gems"); }
    std::int32_t GetSpentGems() const override { return Count("SPENT_gems"); }
    std::int32_t GetAdsViewed() const override { return Count("VIEWED_ADS"); }
    float GetTotalUsd() const override { return Number("TOTAL_USD"); }

private:
    std::int32_t Count(const char* statistic) const;
    float Number(const char* statistic) const;

    GameData::GameDynamicModel* _gameDynamicModel = nullptr;
};

/// The goal as the device remembers it, for as long as there is no game scene.
class OstPreInitializeAppsFlyerProgressCollector : public IAppsFlyerProgressCollector {
public:
    void Inject(Container& container) { container.Fill(_storedSettings); }
    std::string GetCurrentGoal() const override;

private:
    StoredSettings* _storedSettings = nullptr;
};

/// The goal that the player is on. Belongs to the game scene, which takes it away from the provider at its
/// end.
class OstAppsFlyerProgressCollector : public IAppsFlyerProgressCollector, public IDisposable {
public:
    void Inject(Container& container) { container.Fill(_progressGoalsSystem, _provider, _beforeTheGame); }
    void Dispose() override;
    std::string GetCurrentGoal() const override;

private:
    ProgressGoals::IOstProgressGoalsSystem* _progressGoalsSystem = nullptr;
    AppsFlyerAnalyticsProvider* _provider = nullptr;
    OstPreInitializeAppsFlyerProgressCollector* _beforeTheGame = nullptr;
};

} // namespace Velmora::Analytics
