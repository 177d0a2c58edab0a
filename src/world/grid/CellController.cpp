/*
 * Changes a cell's model first and then passes the change to the view, if one is bound, so the
 * cell also works without a view. A cell holds one occupant at a time: it must be released before
 * the next assignment, even of the same id.
 */
#include "world/grid/CellController.h"

#include "engine/base/Errors.h"
#include "engine/scene/SceneObject.h"

namespace Velmora::Grid {

void CellController::BindView(ICellView* view)
{
    if (!view) {
        throw ArgumentNullError("view");
    }
    _view = view;
    // The coordinates go first, because the dirty look set by the state picks its stain from them.
    view->SetGridPosition(_model.Coordinates());
    view->SetState(_model.State());
}

void CellController::SetState(CellState state)
{
    _model.SetState(state);
    if (_view) {
        _view->SetState(state);
    }
}

Vec3 CellController::GetPosition() const
{
    return _view ? _view->GetPosition() : Vec3{};
}

bool CellController::IsOccupiedBy(const std::string& id) const
{
    return _model.IsOccupied() && _model.OccupantId() == id;
}

void CellController::AssignElement(const std::string& elementId, Foreground foreground)
{
    if (_model.IsOccupied()) {
        throw InvalidOperationError("Cell is already occupied. " + _model.OccupantId());
    }
    _model.SetOccupant(elementId);
    if (_view) {
        _view->SetForeground(foreground);
    }
}

void CellController::ReleaseElement(bool refreshState)
{
    _model.ClearOccupant();
    if (_view) {
        _view->SetForeground(Foreground::NONE);
    }
    // A dirty cell is what the row sweep starts from.
    if (refreshState) {
        SetState(CellState::DIRTY);
    }
}

void CellController::Dispose()
{
    if (_view) {
        _view->GetSceneObject().Destroy();
        _view = nullptr;
    }
}

} // namespace Velmora::Grid
