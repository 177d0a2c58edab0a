/*
 * Turns a finished obstacle into what it leaves behind. ClaimReward hands the kind's reward to
 * CreateReward, which drops a pickup on the obstacle's cell, or for apartments, checkpoints and
 * lifts only refreshes the widget. A random reward first draws a row from the reward table and
 * goes through CreateReward again with that row's type and id. The same table sets the amounts of
 * money, gems and blueprints. True travels back up when something was dropped, and ClaimReward
 * then marks the obstacle as destroyed.
 */
#include <algorithm>
#include <cmath>
#include <string>
#include <vector>

#include "data/tables/OstGameStaticModel.h"
#include "economy/bonuses/BonusesPorts.h"
#include "economy/generators/GeneratorsUseCases.h"
#include "economy/pickups/PickupsPorts.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "kernel/utils/Levels.h"
#include "world/levels/LevelsPorts.h"
#include "world/obstacles/ObstaclesInstaller.h"
#include "world/obstacles/ObstaclesPorts.h"
#include "world/overlay/OverlayPorts.h"

namespace Velmora::Obstacles {
namespace {

/// Decides what a finished obstacle leaves behind. Apartments, checkpoints and lifts wait for the player.
class ObstaclesRewardsService : public IObstaclesRewardsService {
public:
    void Inject(Container& container);
    void ClaimReward(IObstacleController& obstacle) override;

private:
    // These tell whether something lies there now.

    bool CreateReward(const IObstacleController& obstacle, eObstacleReward rewardType,
                      const std::string& rewardId);
    bool GenerateRandomReward(const IObstacleController& obstacle);
    bool LeaveResources(const IObstacleController& obstacle, const std::string& rewardId);
    bool LeaveChest(const IObstacleController& obstacle, const std::string& rewardId);
    void LeavePickup(const IObstacleController& obstacle, ePickup kind, const std::string& rewardId,
                     double amount);

    double GetResourceAmount(const IObstacleController& obstacle, eResource resource);
    /// Seconds of what the automated generators earn.
    double GetMoneyAmount(int obstacleLevel);
    double GetGemsAmount();
    double GetBlueprintsAmount();

    Bonuses::IBonusesSystem* _bonusesSystem = nullptr;
    Generators::GeneratorsUseCases* _generatorsUseCases = nullptr;
    Levels::ILevelsSystem* _levelsSystem = nullptr;
    Overlay::IGameElementsWidget* _gameElementsWidget = nullptr;
    Pickups::IPickupsSystem* _pickupsSystem = nullptr;
    GameData::OstGameStaticModel* _gameData = nullptr;
    Random* _random = nullptr;
};

void ObstaclesRewardsService::Inject(Container& container)
{
    container.Fill(_bonusesSystem, _generatorsUseCases, _levelsSystem, _gameElementsWidget, _pickupsSystem,
                   _gameData, _random);
}

// Runs inside ObstacleController::ApplyDamage, after the obstacle has become Finished. If nothing
// was left and it isn't rubble, it stays Finished until somebody else calls MarkAsDestroyed.
void ObstaclesRewardsService::ClaimReward(IObstacleController& obstacle)
{
    const ObstacleStaticModel& staticModel = *obstacle.Model().StaticModel;
    const bool hasLeft = CreateReward(obstacle, staticModel.RewardType, staticModel.RewardId);
    // Rubble falls without a reward, too: nobody could take it away later.
    if (hasLeft || staticModel.Type == eObstacleType::BASIC) {
        obstacle.MarkAsDestroyed();
    }
}

bool ObstaclesRewardsService::CreateReward(const IObstacleController& obstacle, eObstacleReward rewardType,
                                           const std::string& rewardId)
{
    switch (rewardType) {
        case eObstacleReward::RANDOM:
            return GenerateRandomReward(obstacle);
        case eObstacleReward::RESOURCES:
            return LeaveResources(obstacle, rewardId);
        case eObstacleReward::CHEST:
            return LeaveChest(obstacle, rewardId);
        case eObstacleReward::GENERATOR:
        case eObstacleReward::CHECKPOINT:
        case eObstacleReward::END_LEVEL:
            // False is no failure here: it keeps the obstacle Finished, so that it still stands
            // there for the player.
            _gameElementsWidget->Refresh();
            return false;
        case eObstacleReward::NONE:
            break;
    }
    Log::Error("ObstacleRewardsService: Reward type {} not implemented for obstacle {}", EnumText(rewardType),
               obstacle.Model().Id);
    return false;
}

bool ObstaclesRewardsService::LeaveResources(const IObstacleController& obstacle, const std::string& rewardId)
{
    const eResource resource = ToResource(rewardId);
    if (resource == eResource::NONE) {
        Log::Error("ObstacleRewardsService: there is no currency '{}' for obstacle {}", rewardId,
                   obstacle.Model().Id);
        return false;
    }
    LeavePickup(obstacle, ePickup::RESOURCE, rewardId, GetResourceAmount(obstacle, resource));
    return true;
}

bool ObstaclesRewardsService::LeaveChest(const IObstacleController& obstacle, const std::string& rewardId)
{
    if (!_gameData->gachaChests.Has(rewardId)) {
        Log::Error("ObstacleRewardsService: there is no chest '{}' for obstacle {}", rewardId,
                   obstacle.Model().Id);
        return false;
    }
    LeavePickup(obstacle, ePickup::CHEST, rewardId, 1);
    return true;
}

void ObstaclesRewardsService::LeavePickup(const IObstacleController& obstacle, ePickup kind,
                                          const std::string& rewardId, double amount)
{
    // For an obstacle over several cells this is the lowest column and row, so the pickup lies in
    // that corner.
    const Vec2Int cell = obstacle.Model().GridPosition;
    // After the building has changed something older may lie there; two would not fit.
    if (const Pickups::IPickupController* older = _pickupsSystem->Find(cell)) {
        // The id is copied because claiming may remove the pickup that owns it.
        _pickupsSystem->Claim(std::string(older->Model().Id));
    }
    _pickupsSystem->CreatePickup(kind, rewardId, amount, cell, "");
}

bool ObstaclesRewardsService::GenerateRandomReward(const IObstacleController& obstacle)
{
    std::vector<const GameData::GameObstacleRewardStaticModel*> candidates;
    double total = 0;
    for (const auto& [id, row] : _gameData->obstaclesRewards) {
        // Rows without a chance and rows for later levels stay out of the total, so the chances of
        // the others needn't add up to 1.
        if (row->probability > 0 && row->unlock_level <= _levelsSystem->Model().CurrentLevel) {
            candidates.push_back(row.get());
            total += row->probability;
        }
    }
    // With weights 5, 3 and 2 and 0.7 from Next, drawn starts at 7, falls to 2 after the first row
    // and to -1 after the second, which is taken.
    double drawn = _random->Next() * total;
    for (const auto* row : candidates) {
        drawn -= row->probability;
        // The last row also takes a remainder that rounding has left just above 0, so a draw with
        // candidates ends with one of them.
        if (drawn <= 0 || row == candidates.back()) {
            return CreateReward(obstacle, row->type, row->id);
        }
    }
    Log::Warning("ObstacleRewardsService: No random rewards configured.");
    return false;
}

double ObstaclesRewardsService::GetResourceAmount(const IObstacleController& obstacle, eResource resource)
{
    switch (resource) {
        case eResource::GEMS:
            return GetGemsAmount();
        case eResource::MONEY:
            return GetMoneyAmount(obstacle.Model().Level);
        case eResource::BLUEPRINTS:
            return GetBlueprintsAmount();
        // LeaveResources turns NONE away before it asks for an amount.
        case eResource::NONE:
            break;
    }
    return 0;
}

double ObstaclesRewardsService::GetMoneyAmount(int obstacleLevel)
{
    const auto* row = _gameData->obstaclesRewards.Find("MONEY");
    // The multiplier goes by the obstacle's own level. With max_amount 60, a multiplier of 2,
    // profits of 10 a second and a bonus of 0.5 the result is 60 * 2 * 10 * 1.5 = 1800. Without a
    // row it is worth one second of profits.
    const double seconds = row ? row->max_amount * GetByLevel(row->level_multiplier, obstacleLevel) : 1;
    const float bonus = _bonusesSystem->GetGlobalBonus("OBSTACLE_PROFITS", Bonuses::eStatType::ADDITIVE);
    return std::nearbyint(seconds * _generatorsUseCases->GetGeneratorsProfitsPerSecond() * (1 + bonus));
}

double ObstaclesRewardsService::GetGemsAmount()
{
    const auto* row = _gameData->obstaclesRewards.Find("GEMS");
    // Floor cuts the draw down, so the range runs one past the maximum: with a maximum of 3, a
    // draw of 3.7 gives 3.
    return row ? std::floor(_random->Range(row->min_amount, row->max_amount + 1)) : 0;
}

double ObstaclesRewardsService::GetBlueprintsAmount()
{
    const auto* row = _gameData->obstaclesRewards.Find("BLUEPRINTS");
    const auto level = static_cast<float>(_levelsSystem->Model().CurrentLevel);
    // Both limits grow with the current level and are widened to whole numbers: 0.5 to 1.5 at
    // level 3 becomes 1 to 5, and a draw of 2.6 gives 3. At level 1 the range is 0 to 2, so a draw
    // of 0.3 rounds to 0 and is raised to 1.
    return row ? std::max(1.0f, std::nearbyint(_random->Range(std::floor(row->min_amount * level),
                                                              std::ceil(row->max_amount * level))))
               : 1;
}

} // namespace

void ObstaclesRewardsInstaller::InstallBindings(Container& container)
{
    container.Single<ObstaclesRewardsService, IObstaclesRewardsService>();
}

} // namespace Velmora::Obstacles
