/*
 * Carries out what touches wheelbarrows together with the grid, the obstacles and the save.
 * Merging and striking follow one pattern: open a save scope, change the wheelbarrows, then save,
 * so that the save holds the finished state. Spawning and merging do not ask whether they may;
 * callers ask CanSpawnWheelbarrow and CanMerge first.
 */
#include "economy/wheelbarrows/WheelbarrowsUseCases.h"

#include "data/looks/VisualSettings.h"
#include "data/save/SavePorts.h"
#include "engine/base/Container.h"
#include "tutorial/textcommands/TextCommandPorts.h"
#include "ui/audio/AudioPorts.h"
#include "ui/audio/OstSounds.h"
#include "world/effects/PooledEffects.h"
#include "world/grid/GridUseCases.h"
#include "world/obstacles/ObstaclesPorts.h"

namespace Velmora::Wheelbarrows {

void WheelbarrowsUseCases::Inject(Container& container)
{
    container.Fill(_wheelbarrowsSystem, _obstaclesSystem, _gridUseCases, _effects, _soundService,
                   _saveService, _txtEventService, _eventsEmitter);
}

bool WheelbarrowsUseCases::CanSpawnWheelbarrow() const
{
    return !_wheelbarrowsSystem->MaxWheelbarrowsReached() && _gridUseCases->CanSpawnElement();
}

IWheelbarrowController& WheelbarrowsUseCases::SpawnWheelbarrowAtPosition(Vec2Int coordinates, int level)
{
    return _wheelbarrowsSystem->CreateWheelbarrowWithLevel(level, coordinates);
}

void WheelbarrowsUseCases::BringUp(int floor)
{
    for (IWheelbarrowController* wheelbarrow : _wheelbarrowsSystem->Wheelbarrows()) {
        // With floor 3, a wheelbarrow in row 2 or 3 is moved and one in row 4 stays.
        if (!wheelbarrow->View() || wheelbarrow->Model().GridPosition.y > floor) {
            continue;
        }
        SceneObject& view = wheelbarrow->View()->GetSceneObject();
        // Without a place the wheelbarrow stays where it is; with one, model and view move
        // together so that a save matches what is seen.
        if (const auto* place = _gridUseCases->BringUp(wheelbarrow->Model().Id, view.Position(), floor)) {
            wheelbarrow->SetGridPosition(place->Model().Coordinates());
            view.SetPosition(place->GetPosition());
        }
    }
}

bool WheelbarrowsUseCases::CanMerge(const std::string& movingWheelbarrowId,
                                    const std::string& targetWheelbarrowId) const
{
    const IWheelbarrowController* moving = _wheelbarrowsSystem->Find(movingWheelbarrowId);
    const IWheelbarrowController* target = _wheelbarrowsSystem->Find(targetWheelbarrowId);
    // Two of level 2 can become one of level 3, but levels 2 and 3 do not merge, nor does a
    // wheelbarrow with itself. Only the target is tested against the maximum, as it is the one
    // that rises.
    return moving && target && moving != target && !target->Model().IsAtMaxLevel() &&
           moving->Model().Level == target->Model().Level;
}

void WheelbarrowsUseCases::Merge(IWheelbarrowController& targetWheelbarrow,
                                 const std::string& consumedWheelbarrowId)
{
    const Save::SaveScope scope(*_saveService);
    // The consumed one goes first, so the level-up and merge events come when it is gone.
    _wheelbarrowsSystem->RemoveWheelbarrowController(consumedWheelbarrowId);
    targetWheelbarrow.LevelUp();
    _eventsEmitter->OnWheelbarrowMerged(targetWheelbarrow, consumedWheelbarrowId);
    _saveService->Save(nullptr);
}

void WheelbarrowsUseCases::ApplyDamage(const std::string& wheelbarrowId, const std::string& obstacleId)
{
    const Obstacles::IObstacleController* obstacle = _obstaclesSystem->Find(obstacleId);
    IWheelbarrowController* wheelbarrow = _wheelbarrowsSystem->Find(wheelbarrowId);
    if (!obstacle || !wheelbarrow) {
        return;
    }
    // What the obstacle gives is saved at once, and must not come again from the same wheelbarrow.
    const Save::SaveScope scope(*_saveService);
    // Sound and burst need the obstacle's view, so they come before the damage, which may take it
    // away; without a view the strike still counts.
    if (const Obstacles::IObstacleView* view = obstacle->View()) {
        _soundService->PlaySound(Music::OstSounds::UseWheelbarrow);
        _effects->Play(&GeneralSettings::wheelbarrowExplosionFx,
                       "wheelbarrow_" + wheelbarrowId + "_explosion", view->CleanFxPosition());
    }
    wheelbarrow->ApplyDamage(obstacleId);
    // Removed before the save, or loading would bring back a wheelbarrow that has struck.
    _wheelbarrowsSystem->RemoveWheelbarrowController(wheelbarrowId);
    _saveService->Save(nullptr);
    _txtEventService->SendEvent("WHEELBARROW_RELEASED");
}

} // namespace Velmora::Wheelbarrows
