#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Tracked.h"
#include "template/buildings/Building.h"
#include "template/rules/BuildingDeeds.h"
#include "template/rules/OperationRecords.h"

namespace Velmora {
class Clock;
class Container;
class IMessageBusGlobalSubscriber;
class Random;
namespace Analytics {
struct IAnalyticsProvider;
}
namespace GameData {
template <class T>
class DataWarehouse;
class GameDynamicModel;
class OstGameStaticModel;
} // namespace GameData
namespace Server {
class CallFactory;
class ServerTimeController;
class UserModel;
} // namespace Server
} // namespace Velmora

namespace Velmora::Buildings {

/// What the player does with his buildings. The rules decide at once and the player's records change with
/// them; the server then does the same. Deeds answer a code: `BuildingsNone` when they are done.
class BuildingSystem : public Tracked {
public:
    void Inject(Container& container);
    /// Takes tables and player as they are now. Before the first deed, and after each login.
    void Init();

    std::int32_t Create(const std::string& id, const std::string& templateId, bool spendResources);
    std::int32_t CreateInstantly(const std::string& id, const std::string& templateId, bool spendResources);
    /// From the level that stands to the next one.
    std::int32_t Build(const std::string& id, std::int32_t level, bool spendResources);
    std::int32_t BuildInstantly(const std::string& id, std::int32_t level, bool spendResources);
    std::int32_t CancelBuild(const std::string& id);
    std::int32_t FinishBuild(const std::string& id, bool spendResources);
    std::int32_t FinishBuildInstantly(const std::string& id, bool spendResources);
    std::int32_t BoostProduction(const std::string& id);
    /// What came out of the building.
    std::int32_t CollectResources(const std::string& id);
    /// The same, with a call for each half.
    std::int32_t ProduceAndCollectResources(const std::string& id);

    // At the time of the last deed or `UpdateTime`.
    bool CheckBuildCompletion(const std::string& id);
    std::int32_t GetPremiumForResource(const std::string& resourceName, std::int32_t amount) const;

    // At this moment, in seconds.
    std::int32_t CalculateBuildRemainingTime(const std::string& id, std::int32_t level);
    std::int32_t CalculateRemainingBoostTime(const std::string& id);
    bool UpdateBoostState(const std::string& id);

    std::int32_t GetMaxCapacity(const std::string& resourceName) const;
    /// There is one main building, which has the id of its template.
    std::string GetNewBuildingId(const std::string& templateId) const;
    void UpdateTime();
    void UpdateResources();
    /// Both of them: the rules then know this moment and what the player has.
    void Update();

    /// As they came.
    std::vector<std::shared_ptr<Building>> buildings;

private:
    std::int32_t Do(Rules::EBuildingDeed deed, const Rules::BuildingOrder& order);
    std::int32_t LevelOf(const std::string& id) const;
    Rules::BuildingOwner Owner() const;
    /// A new building is there for all, one that never stood is gone.
    void UpdateBuilding(const std::string& id);
    void Send(Rules::EBuildingDeed deed, const Rules::BuildingOrder& order);
    /// The server refuses what was done here, or hasn't heard of it: the game restarts with what that knows.
    void SendSyncErrorEvent(std::int32_t errorCode);
    void Track(const std::string& event, const Rules::BuildingOperationRecord& record) const;

    Rules::BuildingsController* _buildingsController = nullptr;
    GameData::DataWarehouse<Building>* _buildingWarehouse = nullptr;
    const GameData::OstGameStaticModel* _gameStaticModel = nullptr;
    GameData::GameDynamicModel* _gameDynamicModel = nullptr;
    Analytics::IAnalyticsProvider* _analyticsProvider = nullptr;
    Server::UserModel* _player = nullptr;
    Server::ServerTimeController* _serverTime = nullptr;
    Server::CallFactory* _callFactory = nullptr;
    IMessageBusGlobalSubscriber* _messageBus = nullptr;
    Clock* _clock = nullptr;
    Random* _random = nullptr;
    bool _isOutOfStep = false;
};

} // namespace Velmora::Buildings
