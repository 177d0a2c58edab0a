/*
 * Decides which rows are open and carries out what follows when a checkpoint falls. Claiming one
 * opens its chest; once that is done the obstacle is marked as destroyed, MoveUp grants the
 * bonuses and brings everything up, and BarrierShow replays the move. CheckpointUnlocked takes the
 * same MoveUp path without chest or show. Questions about progress are answered from the obstacles
 * themselves, while _lastCheckpointY remembers how far things have been moved, so that a lower or
 * repeated checkpoint moves nothing.
 */
#include "world/checkpoints/CheckpointsUseCases.h"

#include <algorithm>
#include <limits>

#include "data/save/SavePorts.h"
#include "economy/bonuses/BonusesPorts.h"
#include "economy/cards/CardsPorts.h"
#include "economy/generators/GeneratorsUseCases.h"
#include "economy/pickups/PickupsUseCases.h"
#include "economy/wheelbarrows/WheelbarrowsUseCases.h"
#include "economy/workers/WorkersUseCases.h"
#include "engine/base/Container.h"
#include "engine/scene/SceneObject.h"
#include "monetization/chests/ChestsPorts.h"
#include "monetization/mysteryboxes/MysteryBoxesUseCases.h"
#include "ui/audio/AudioPorts.h"
#include "ui/audio/OstSounds.h"
#include "ui/shell/OstUISystem.h"
#include "world/camera/CameraPorts.h"
#include "world/checkpoints/BarrierShow.h"
#include "world/crane/CranesUseCases.h"
#include "world/levels/LevelsPorts.h"
#include "world/levels/LevelsUseCases.h"
#include "world/obstacles/ObstaclesPorts.h"
#include "world/overlay/OverlayPorts.h"

namespace Velmora::Checkpoints {
namespace {

// The reward makes a checkpoint, not the obstacle's type.
bool IsCheckpoint(const Obstacles::ObstacleModel& model)
{
    return model.StaticModel->RewardType == eObstacleReward::CHECKPOINT;
}

} // namespace

void CheckpointsUseCases::Inject(Container& container)
{
    container.Fill(_barrierShow, _bonusesSystem, _cardsSystem, _cranesUseCases, _gachaChests,
                   _generatorsSystem, _workersShedUseCases, _repository, _levelsSystem, _levelsUseCases,
                   _soundService, _obstaclesSystem, _ostCameraSystem, _gameElementsWidgetService,
                   _mysteryBoxesUseCases, _pickupsUseCases, _saveService, _uiSystem, _wheelbarrowsUseCases,
                   _workersUseCases);
}

// Only rows count, not columns, and the comparison is strict: a standing checkpoint at row 10
// leaves row 10 itself open and locks row 11 and up.
bool CheckpointsUseCases::IsPositionUnlocked(Vec2Int coordinates) const
{
    const auto& obstacles = _obstaclesSystem->Obstacles();
    return std::none_of(
        obstacles.begin(), obstacles.end(), [&](const Obstacles::IObstacleController* obstacle) {
            const Obstacles::ObstacleModel& model = obstacle->Model();
            return IsCheckpoint(model) && !model.IsDestroyed() && model.GridPosition.y < coordinates.y;
        });
}

// Worked out from the obstacles each time. While a claim is under way it can already be ahead of
// _lastCheckpointY, which MoveUp raises a moment later.
int CheckpointsUseCases::GetCheckpointY() const
{
    int highest = firstCheckpointY;
    for (const Obstacles::IObstacleController* obstacle : _obstaclesSystem->Obstacles()) {
        const Obstacles::ObstacleModel& model = obstacle->Model();
        if (IsCheckpoint(model) && model.IsDestroyed()) {
            highest = std::max(highest, model.GridPosition.y);
        }
    }
    return highest;
}

int CheckpointsUseCases::CheckpointsUnlocked() const
{
    const auto& obstacles = _obstaclesSystem->Obstacles();
    return static_cast<int>(
        std::count_if(obstacles.begin(), obstacles.end(), [](const Obstacles::IObstacleController* obstacle) {
            return IsCheckpoint(obstacle->Model()) && obstacle->Model().IsDestroyed();
        }));
}

bool CheckpointsUseCases::IsAnyApartmentBelowLocked(const Obstacles::IObstacleController& obstacle) const
{
    // The topmost row that the checkpoint covers: at row 10 with a height of 3 it is 12.
    // Apartments beside the checkpoint therefore count as well as those under it.
    const int top = obstacle.Model().GridPosition.y + obstacle.Model().StaticModel->Size.y - 1;
    const auto& generators = _generatorsSystem->Generators();
    return std::any_of(
        generators.begin(), generators.end(), [&](const Generators::IGeneratorController* generator) {
            const Generators::GeneratorModel& model = generator->Model();
            return model.StaticModel->Type == eGeneratorType::APARTMENT && model.GridPosition.y <= top &&
                   model.State() == Generators::GeneratorState::LOCKED;
        });
}

void CheckpointsUseCases::ClaimCheckpoint(const std::string& obstacleId)
{
    // Read here only for the chest; the bonuses are looked up again in MoveUp. Without data for
    // the level the chest is launched with an empty id.
    const auto checkpoint = _repository->GetCheckpoint(_levelsSystem->Model().CurrentLevel);
    // Holds the id rather than the obstacle, because the chest may be open for a while and the
    // obstacle has to be found afresh afterwards. If it is gone, nothing happens.
    const Callback<void()> onOpened([this, obstacleId] {
        Obstacles::IObstacleController* obstacle = _obstaclesSystem->Find(obstacleId);
        if (!obstacle) {
            return;
        }
        // Else the first save would hold floors without what moves up to them.
        const Save::SaveScope scope(*_saveService);
        // Must come before the obstacle is destroyed and anything moves, as it notes the old
        // places.
        _barrierShow->Prepare();
        obstacle->MarkAsDestroyed();
        // Everything is at its new place when this returns, which Play relies on. When nothing had
        // to move there is no show and the view stays.
        if (MoveUp(obstacleId, obstacle->Model().GridPosition)) {
            const Callback<void()> look(&obstacle->View()->GetSceneObject(),
                                        [this, obstacleId] { LookAtCheckpoint(obstacleId); });
            _barrierShow->Play(look);
        }
        _soundService->PlaySound(Music::OstSounds::CheckpointDestroyed);
    });
    _gachaChests->LaunchGachaChest(
        {checkpoint ? checkpoint->ChestId : "", Rewards::eRewardsMenuType::CHEST_BACKGROUND, obstacleId},
        onOpened);
}

// There is no show here, so the view goes up at once. When several come in a row, only those
// higher than all before them move anything.
void CheckpointsUseCases::CheckpointUnlocked(const std::string& id, Vec2Int coordinates)
{
    if (MoveUp(id, coordinates)) {
        LookAtCheckpoint(id);
    }
}

// Bonuses and the menu refresh come with every call, but the moving only with a new highest row.
// That way a lower checkpoint reported late still grants its bonuses without pulling things down.
bool CheckpointsUseCases::MoveUp(const std::string& id, Vec2Int coordinates)
{
    ApplyCheckpointBonuses(id);
    const int rows = coordinates.y - _lastCheckpointY;
    if (rows > 0) {
        _lastCheckpointY = coordinates.y;
        // Crane and shed get the whole distance from the first row, the boxes only the distance
        // since the last move. Going from row 1 to 11 and then to 21 passes 10 and 20 to the
        // crane, but 10 and 10 to the boxes.
        _cranesUseCases->MoveCrane(coordinates.y - firstCheckpointY);
        _workersShedUseCases->MoveWorkerShed(coordinates.y - firstCheckpointY);
        _pickupsUseCases->MovePickups(rows);
        _mysteryBoxesUseCases->MoveMysteryBoxes();
        _workersUseCases->BringUpResting(coordinates.y);
        _wheelbarrowsUseCases->BringUp(coordinates.y);
        _cardsSystem->RefreshBonuses();
    }
    _uiSystem->RefreshMainMenu();
    return rows > 0;
}

// The bonuses depend on the current level, not on the obstacle, whose id serves only as their
// source. Each pair is noted so that RemoveCheckpointBonuses can take back exactly what was given
// here.
void CheckpointsUseCases::ApplyCheckpointBonuses(const std::string& sourceId)
{
    if (const auto checkpoint = _repository->GetCheckpoint(_levelsSystem->Model().CurrentLevel)) {
        for (const CheckpointBonusData& bonus : checkpoint->Bonuses) {
            const std::string bonusId = EnumText(bonus.BonusId);
            _bonusesSystem->AddOrUpdateGlobalBonus(bonusId, sourceId, bonus.Value, 0);
            _activeBonuses.emplace_back(bonusId, sourceId);
        }
    }
}

void CheckpointsUseCases::RemoveCheckpointBonuses()
{
    // The list is already empty while the loop runs, so a second call removes nothing more.
    for (const auto& [bonusId, sourceId] : std::exchange(_activeBonuses, {})) {
        _bonusesSystem->RemoveBonus(bonusId, sourceId);
    }
    // Back to the first row, or the lower checkpoints of the next building would seem to be passed
    // already and move nothing.
    _lastCheckpointY = firstCheckpointY;
}

// Seeks the greater of two heights: that of the highest passed checkpoint and that of the next
// work. Obstacles without a view are ignored, and if neither height is found the view stays where
// it is.
void CheckpointsUseCases::LookAtWork()
{
    constexpr float ground = std::numeric_limits<float>::lowest();
    // A repaired lift comes before all rubble, unless the player stays here.
    const bool isAtTheEnd = _levelsUseCases->HasCelebratedTheEnd();
    // Sort key for the next work: the lower, the sooner. A lift that is no longer active but not
    // destroyed gets -1 and so comes before rubble at row 0 or above; once the end has been
    // celebrated it counts by its row like the rest.
    const auto place = [&](const Obstacles::IObstacleController& obstacle) {
        const Obstacles::ObstacleModel& model = obstacle.Model();
        const bool isRepairedLift = model.StaticModel->Type == eObstacleType::END_LEVEL && !model.IsActive();
        return isRepairedLift && !isAtTheEnd ? -1 : model.GridPosition.y;
    };
    const Obstacles::IObstacleController* next = nullptr;
    float height = ground;
    for (const Obstacles::IObstacleController* obstacle : _obstaclesSystem->Obstacles()) {
        const Obstacles::ObstacleModel& model = obstacle->Model();
        if (!obstacle->View()) {
            continue;
        }
        if (!model.IsDestroyed()) {
            // On equal keys the obstacle that comes first in the list stays chosen.
            next = !next || place(*obstacle) < place(*next) ? obstacle : next;
        } else if (IsCheckpoint(model)) {
            height = std::max(height, obstacle->View()->CenterPosition().z - CHECKPOINT_OFFSET_Z);
        }
    }
    if (next) {
        const Obstacles::ObstacleModel& model = next->Model();
        // From the middle down to the centre of the lowest row, with one unit per row: a middle at
        // z 20 and a height of 3 give 19.
        float floor =
            next->View()->CenterPosition().z - static_cast<float>(model.StaticModel->Size.y - 1) * 0.5f;
        // With work so far above a barrier, the count of workers would lie over the shed's price.
        constexpr int floorsToShedAtEdge = 8;
        // Looking one unit lower keeps the two labels apart. With the floor at 19 the view goes to
        // 13 instead of 14.
        if (model.GridPosition.y - GetCheckpointY() == floorsToShedAtEdge) {
            floor -= 1;
        }
        // Taking the maximum keeps the view from dropping below the last passed checkpoint when
        // the next work lies lower.
        height = std::max(height, floor - workOffset);
    }
    if (height > ground) {
        LookAt(height);
    }
}

// The view stays put if the obstacle or its view is gone, which can happen as this may run some
// time after the claim.
void CheckpointsUseCases::LookAtCheckpoint(const std::string& obstacleId)
{
    const Obstacles::IObstacleController* obstacle = _obstaclesSystem->Find(obstacleId);
    if (obstacle && obstacle->View()) {
        LookAt(obstacle->View()->CenterPosition().z - CHECKPOINT_OFFSET_Z);
    }
}

void CheckpointsUseCases::LookAt(float height)
{
    _gameElementsWidgetService->OnReturnButtonClicked(); // from an apartment that it may be at
    _ostCameraSystem->SetPanZPosition(height);
}

} // namespace Velmora::Checkpoints
