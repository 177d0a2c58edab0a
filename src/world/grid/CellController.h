/*
 * A cell is split into a model, which holds coordinates, state and occupant, and a controller,
 * which changes them and tells the view. Callers get the model only as const, so changes made
 * through the controller reach both sides. The view may be missing, before binding or after
 * disposal.
 */
#pragma once

#include <string>

#include "engine/base/Tracked.h"
#include "world/grid/GridPorts.h"

namespace Velmora::Grid {

class CellModel : public ICellModel {
public:
    explicit CellModel(Vec2Int coordinates) : _coordinates(coordinates) {}

    Vec2Int Coordinates() const override { return _coordinates; }
    const std::string& OccupantId() const override { return _occupantId; }
    // The id alone marks a cell as taken, so assigning an empty id would leave it free.
    bool IsOccupied() const override { return !_occupantId.empty(); }
    CellState State() const override { return _state; }
    void SetOccupant(std::string id) { _occupantId = std::move(id); }
    void ClearOccupant() { _occupantId.clear(); }
    void SetState(CellState state) { _state = state; }

private:
    std::string _occupantId;
    // A new cell counts as dirty until a sweep or a caller changes it.
    CellState _state = CellState::DIRTY;
    Vec2Int _coordinates;
};

/// A cell with its view, which always shows the cell's state.
class CellController : public ICellController {
public:
    explicit CellController(Vec2Int coordinates) : _model(coordinates) {}

    const ICellModel& Model() const override { return _model; }
    ICellView* View() const override { return _view.Get(); }
    void BindView(ICellView* view) override;
    void SetState(CellState state) override;
    Vec3 GetPosition() const override;
    bool IsOccupiedBy(const std::string& id) const override;

    void AssignElement(const std::string& elementId, Foreground foreground);
    void ReleaseElement(bool refreshState);
    /// Takes the view along.
    void Dispose();

private:
    CellModel _model;
    Ref<ICellView> _view;
};

} // namespace Velmora::Grid
