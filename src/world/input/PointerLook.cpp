/*
 * Answers what lies under a point of the screen and whether the finger has tapped the building. A
 * point becomes a ray from the world camera, the ray finds a cell's view, and the view's position
 * finds the cell in the current grid.
 */
#include "world/input/PointerLook.h"

#include "engine/Input.h"
#include "engine/base/Container.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "engine/ui/PointerEvents.h"
#include "engine/world/BoxCollider.h"
#include "engine/world/Camera.h"
#include "engine/world/Colliders.h"
#include "ui/clickfilter/FilteredInputModule.h"
#include "world/grid/GridPorts.h"
#include "world/input/PlayerInputPorts.h"

namespace Velmora::PlayerInput {

void PointerLook::Inject(Container& container)
{
    container.FillNamed("World", _camera);
    container.Fill(_colliders, _gridSystem, _input, _pointerEvents, _types);
    container.Fill(_filteredInputModule, _playerInputSystem);
}

Vec2 PointerLook::Position() const
{
    return _input->MousePosition();
}

bool PointerLook::HasLetGo() const
{
    // A canceled touch also ends with the button up, but nobody chose to let go there.
    return _input->IsButtonUp(0) && !_input->IsCanceled();
}

bool PointerLook::IsOverUI(Vec2 position) const
{
    return _pointerEvents->IsOverCanvas(position);
}

Grid::ICellView* PointerLook::FindCellView(Vec2 position) const
{
    const LayerMask layer = _types->GetLayers().Mask("Default");
    // Colliders without a cell view are passed over, so an object before the building does not
    // hide its cell.
    for (const ColliderHit& hit : _colliders->CastAll(_camera->ScreenToRay(position), layer)) {
        if (auto* cell = hit.collider->Object().Get<Grid::ICellView>()) {
            return cell;
        }
    }
    return nullptr;
}

Grid::ICellController* PointerLook::FindCell(Vec2 position) const
{
    const Grid::ICellView* view = FindCellView(position);
    const Grid::IGridController* grid = _gridSystem->CurrentGrid();
    // Null also when there is no current grid, even if a view was hit.
    return view && grid ? grid->Find(view->GridPosition()) : nullptr;
}

bool PointerLook::HasTappedBuilding() const
{
    return !_filteredInputModule->isFilterEnabled() && _playerInputSystem->IsInputOutsideUI() &&
           !_playerInputSystem->IsPlayerPanning();
}

} // namespace Velmora::PlayerInput
