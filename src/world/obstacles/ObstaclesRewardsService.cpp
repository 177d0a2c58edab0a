#include "world/obstacles/ObstaclesRewardsService.h"

#include <algorithm>
#include <cmath>

#include "data/tables/OstGameStaticModel.h"
#include "economy/bonuses/BonusesPorts.h"
#include "economy/generators/GeneratorsPorts.h"
#include "economy/pickups/PickupsPorts.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "kernel/enums/Enums.h"
#include "kernel/utils/Levels.h"
#include "world/levels/LevelsPorts.h"
#include "world/overlay/OverlayPorts.h"

namespace Velmora::Obstacles {
void ObstaclesRewardsService::Inject(Container& container)
{
    container.Fill(_bonusesSystem, _generatorsUseCases, _levelsSystem, _gameElementsWidget, _pickupsSystem,
                   _gameData, _random);
}

void ObstaclesRewardsService::ClaimReward(IObstacleController& obstacle)
{
    const ObstacleStaticModel& staticModel = *obstacle.Model().StaticModel;
    CreateReward(obstacle, staticModel.RewardType, staticModel.RewardId);
}

void ObstaclesRewardsService::CreateReward(IObstacleController& obstacle, const std::string& rewardType,
                                           const std::string& rewardId)
{
    if (rewardType.empty()) {
        Log::Warning("ObstacleRewardsService: Reward type not configured for obstacle {}",
                     obstacle.Model().Id);
        return;
    }
    switch (ToObstacleReward(rewardType)) {
        case eObstacleReward::RANDOM:
            GenerateRandomReward(obstacle);
            break;
        case eObstacleReward::RESOURCES:
            LeavePickup(obstacle, "RESOURCE", rewardId, GetResourceAmount(obstacle, rewardId));
            break;
        case eObstacleReward::CHEST:
            LeavePickup(obstacle, "CHEST", rewardId, 1);
            break;
        case eObstacleReward::GENERATOR:
        case eObstacleReward::CHECKPOINT:
        case eObstacleReward::END_LEVEL:
            _gameElementsWidget->Refresh();
            break;
        case eObstacleReward::NONE:
            Log::Error("ObstacleRewardsService: Reward type {} not implemented for obstacle {}", rewardType,
                       obstacle.Model().Id);
    }
}

void ObstaclesRewardsService::LeavePickup(IObstacleController& obstacle, const char* kind,
                                          const std::string& rewardId, double amount)
{
    const Vec2Int cell = obstacle.Model().GridPosition;
    // After the building has changed something older may lie there; two would not fit.
    if (const Pickups::IPickupController* older = _pickupsSystem->Find(cell)) {
        _pickupsSystem->Claim(std::string(older->Model().Id));
    }
    _pickupsSystem->CreatePickup(kind, rewardId, amount, cell, "");
    obstacle.MarkAsDestroyed();
}

void ObstaclesRewardsService::GenerateRandomReward(IObstacleController& obstacle)
{
    std::vector<const GameData::GameObstacleRewardStaticModel*> candidates;
    double total = 0;
    for (const auto& [id, row] : _gameData->obstaclesRewards) {
        if (row->probability > 0 && row->unlock_level <= _levelsSystem->Model().CurrentLevel) {
            candidates.push_back(row.get());
            total += row->probability;
        }
    }
    if (candidates.empty()) {
        Log::Warning("ObstacleRewardsService: No random rewards configured.");
        return;
    }
    double drawn = _random->Next() * total;
    for (const auto* row : candidates) {
        drawn -= row->probability;
        if (drawn <= 0 || row == candidates.back()) {
            CreateReward(obstacle, row->type, row->id);
            return;
        }
    }
}

double ObstaclesRewardsService::GetResourceAmount(const IObstacleController& obstacle,
                                                  const std::string& rewardId)
{
    switch (ToResource(rewardId)) {
        case eResource::GEMS:
            return GetGemsAmount();
        case eResource::MONEY:
            return GetMoneyAmount(obstacle.Model().Level);
        case eResource::BLUEPRINTS:
            return GetBlueprintsAmount();
        case eResource::NONE:
            break;
    }
    return 0;
}

double ObstaclesRewardsService::GetMoneyAmount(int obstacleLevel)
{
    const auto* row = _gameData->obstaclesRewards.Find("MONEY");
    const double seconds = row ? row->max_amount * GetByLevel(row->level_multiplier, obstacleLevel) : 1;
    const float bonus = _bonusesSystem->GetGlobalBonus("OBSTACLE_PROFITS", Bonuses::eStatType::ADDITIVE);
    return std::nearbyint(seconds * _generatorsUseCases->GetGeneratorsProfitsPerSecond() * (1 + bonus));
}

double ObstaclesRewardsService::GetGemsAmount()
{
    const auto* row = _gameData->obstaclesRewards.Find("GEMS");
    return row ? _random->Range(row->min_amount, row->max_amount + 1) : 0;
}

double ObstaclesRewardsService::GetBlueprintsAmount()
{
    const auto* row = _gameData->obstaclesRewards.Find("BLUEPRINTS");
    const auto level = static_cast<float>(_levelsSystem->Model().CurrentLevel);
    return row ? std::max(1.0f, _random->Range(std::floor(row->min_amount * level),
                                               std::ceil(row->max_amount * level)))
               : 1;
}

} // namespace Velmora::Obstacles
