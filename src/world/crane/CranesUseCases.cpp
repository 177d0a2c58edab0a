/*
 * Stands the crane on the grid, moves it between floors and lets it drop boxes. Its cell is kept
 * both in the grid and in the controller, and AssignCraneToGrid goes on to the controller and the
 * picture only once the grid has accepted. CreateCrane must come before PlayCraneAnimation, which
 * takes a crane for granted; MoveCrane returns quietly without one.
 */
#include "world/crane/CranesUseCases.h"

#include "data/globals/GlobalsPorts.h"
#include "data/looks/VisualSettings.h"
#include "economy/pickups/PickupsPorts.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "engine/tweens/Tweens.h"
#include "world/effects/PooledEffects.h"
#include "world/grid/GridPorts.h"
#include "world/levels/LevelsPorts.h"

namespace Velmora::Cranes {
namespace {

const std::string enableLevel = "CRANE_ENABLE_LEVEL"; // asked for in every frame

} // namespace

void CranesUseCases::Inject(Container& container)
{
    container.Fill(_cranesSystem, _gridSystem, _pickupsSystem, _effects, _globalsSystem, _levelsSystem,
                   _tweens);
}

bool CranesUseCases::IsAvailable() const
{
    // The level itself counts: with a value of 5, level 4 has no crane and level 5 has.
    return _levelsSystem->Model().CurrentLevel >= _globalsSystem->GetInt(enableLevel);
}

void CranesUseCases::CreateCrane()
{
    _cranesSystem->CreateCrane("CRANE_VIEW").SetGridPosition(basePosition);
    if (!AssignCraneToGrid(basePosition)) {
        Log::Warning("Cannot spawn crane 'CRANE_VIEW' at coordinates {}, {}.", basePosition.x,
                     basePosition.y);
    }
}

void CranesUseCases::MoveCrane(int rows)
{
    ICraneController* crane = _cranesSystem->Crane();
    if (!crane) {
        return;
    }
    // Counted from the first place, not the present one: 3 rows give (4, 4), however often it is
    // called.
    const Vec2Int wanted = basePosition + Vec2Int{0, rows};
    // Released first, since the crane is two rows high and a move by one row overlaps its own old
    // cells.
    _gridSystem->ReleaseElement(crane->Id(), false);
    if (!AssignCraneToGrid(wanted)) {
        Log::Warning("The crane can't move to ({}, {}): something stands there", wanted.x, wanted.y);
        // The controller still holds the old cell, as a refused move doesn't change it.
        AssignCraneToGrid(crane->GridPosition());
    }
}

bool CranesUseCases::AssignCraneToGrid(Vec2Int coordinates)
{
    ICraneController& crane = *_cranesSystem->Crane();
    if (_gridSystem->AssignElement(crane.Id(), coordinates, craneSize).empty()) {
        return false;
    }
    crane.SetGridPosition(coordinates);
    PutOn(coordinates);
    return true;
}

void CranesUseCases::PutOn(Vec2Int cell)
{
    const Vec3 place = _gridSystem->CurrentGrid()->Find(cell)->GetPosition();
    _cranesSystem->Crane()->View()->GetSceneObject().SetPosition(place);
}

void CranesUseCases::PlayCraneAnimation(Pickups::IPickupController& box, bool isMystery)
{
    const Grid::ICellController* cell = _gridSystem->CurrentGrid()->Find(box.Model().GridPosition);
    const Vec3 effectPosition = cell->View()->GetFXPosition();
    SceneObject& view = box.View()->GetSceneObject();
    view.SetActive(false);
    // On its way to new floors it would carry the arm along: it is there at once.
    const ICraneController& crane = *_cranesSystem->Crane();
    _tweens->KillByOwner(crane.View()->GetSceneObject());
    PutOn(crane.GridPosition());
    // The id and the place are copied, so the drop doesn't need the box's controller any more.
    const Callback<void()> onDrop(&view, [this, &view, id = box.Model().Id, effectPosition] {
        view.SetActive(true);
        _effects->Play(&GeneralSettings::boxLandingFX, "crane_drop_fx_" + id, effectPosition);
    });
    _cranesSystem->Crane()->View()->PlayAnimation(cell->GetPosition(), isMystery, onDrop);
}

} // namespace Velmora::Cranes
