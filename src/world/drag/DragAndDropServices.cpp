#include <algorithm>
#include <cmath>
#include <tuple>
#include <vector>

#include "economy/pickups/PickupsUseCases.h"
#include "economy/wheelbarrows/WheelbarrowsUseCases.h"
#include "economy/workers/WorkersPorts.h"
#include "economy/workers/WorkersUseCases.h"
#include "engine/base/Container.h"
#include "engine/scene/Localization.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "ui/clickfilter/FilteredInputModule.h"
#include "ui/shell/InfoFXUseCases.h"
#include "world/checkpoints/CheckpointsPorts.h"
#include "world/drag/DragAndDropInstaller.h"
#include "world/drag/DragAndDropPorts.h"
#include "world/drag/DragAndDropSystem.h"
#include "world/drag/DraggableSensorBehaviour.h"
#include "world/grid/GridUseCases.h"
#include "world/input/PlayerInputPorts.h"

namespace Velmora::DragAndDrop {
namespace {

std::optional<Vec2Int> CoordinatesOf(const Grid::ICellController* cell)
{
    return cell ? std::optional(cell->Model().Coordinates()) : std::nullopt;
}

int Sign(int number)
{
    return (number > 0) - (number < 0);
}

/// The cells at one distance around the middle, the straightest way first, then the shortest.
std::vector<Vec2Int> RingTowards(Vec2Int step, int radius)
{
    std::vector<Vec2Int> ring;
    for (int x = -radius; x <= radius; ++x) {
        for (int y = -radius; y <= radius; ++y) {
            if (std::max(std::abs(x), std::abs(y)) == radius) {
                ring.push_back({x, y});
            }
        }
    }
    const auto order = [&](Vec2Int way) {
        const Vec2Int straight{step.x * radius, step.y * radius};
        const float dot = static_cast<float>(step.x * way.x + step.y * way.y);
        const float length = std::sqrt(static_cast<float>(way.x * way.x + way.y * way.y));
        return std::tuple(!(way == straight), -dot / length, std::abs(way.x) + std::abs(way.y));
    };
    std::stable_sort(ring.begin(), ring.end(), [&](Vec2Int a, Vec2Int b) { return order(a) < order(b); });
    return ring;
}

class DragAndDropGridService : public IDragAndDropGridService {
public:
    void Inject(Container& container);
    std::optional<Vec2Int> TryFindCellByElementId(const std::string& elementId) const override;
    void ReleaseCellOccupant(Vec2Int coordinates, const std::string& expectedElementId) override;
    bool TryAssignElementToCell(Vec2Int coordinates, const std::string& elementId) override;
    std::optional<Vec2Int> TryFindCell(Vec3 worldPosition) const override;
    std::optional<Vec2Int> TryFindClosestAvailableCell(Vec3 worldPosition) const override;
    /// Ring by ring around the start, in each one the nearest to the direction.
    std::optional<Vec2Int> TryFindFirstAvailableCell(Vec2Int startCell, Vec2Int direction) const override;
    std::string GetCellOccupant(Vec2Int coordinates) const override;
    std::optional<Vec3> TryGetCellWorldPosition(Vec2Int coordinates) const override;
    bool CanMerge(const std::string& movingElementId, const std::string& targetElementId) const override;

private:
    bool IsCellAvailable(Vec2Int coordinates) const;

    Grid::IGridSystem* _gridSystem = nullptr;
    Grid::GridUseCases* _gridUseCases = nullptr;
    Checkpoints::ICheckpointsProgress* _checkpointsUseCases = nullptr;
    Workers::WorkersUseCases* _workersUseCases = nullptr;
    Wheelbarrows::WheelbarrowsUseCases* _wheelbarrowsUseCases = nullptr;
    Pickups::PickupsUseCases* _pickupsUseCases = nullptr;
};

class DragAndDropEventsEmitter : public IDragAndDropEventsEmitter {
public:
    void Inject(Container& container);
    void EmitElementPicked(IDraggableElement& element) override;
    void EmitElementDragging(IDraggableElement& element, Vec3 worldPosition) override;
    void EmitElementDropped(IDraggableElement& element, Vec2Int coordinates, Vec3 worldPosition,
                            bool isASwap) override;
    void EmitElementDropFailed() override;

private:
    /// Two alike that don't become one look like a fault.
    bool AreBestOfTheirKind(const std::string& one, const std::string& other) const;

    /// Who gives the dragged one its place.
    std::string _steppedAside;
    Grid::IGridSystem* _gridSystem = nullptr;
    Localization* _localization = nullptr;
    UI::InfoFXUseCases* _infoFx = nullptr;
    PlayerInput::IPlayerInputSystem* _playerInputSystem = nullptr;
    Workers::IWorkersSystem* _workersSystem = nullptr;
    Wheelbarrows::IWheelbarrowsSystem* _wheelbarrowsSystem = nullptr;
    Pickups::PickupsUseCases* _pickupsUseCases = nullptr;
};

class DragAndDropInputFilterService : public IDragAndDropInputFilterService {
public:
    void Inject(Container& container);
    bool IsInputAllowed(SceneObject& object) const override;

private:
    InputFilter::FilteredInputModule* _filteredInputModule = nullptr;
};

} // namespace

void DragAndDropGridService::Inject(Container& container)
{
    container.Fill(_gridSystem, _gridUseCases, _checkpointsUseCases, _workersUseCases, _wheelbarrowsUseCases,
                   _pickupsUseCases);
}

std::optional<Vec2Int> DragAndDropGridService::TryFindCellByElementId(const std::string& elementId) const
{
    if (const Grid::IGridController* grid = _gridSystem->CurrentGrid()) {
        for (const Grid::ICellController* cell : grid->Cells()) {
            if (cell->IsOccupiedBy(elementId)) {
                return cell->Model().Coordinates();
            }
        }
    }
    return std::nullopt;
}

void DragAndDropGridService::ReleaseCellOccupant(Vec2Int, const std::string& expectedElementId)
{
    _gridSystem->ReleaseElement(expectedElementId, false);
}

bool DragAndDropGridService::TryAssignElementToCell(Vec2Int coordinates, const std::string& elementId)
{
    return _gridSystem->HasGrid() && !_gridSystem->AssignElement(elementId, coordinates, {1, 1}).empty();
}

std::optional<Vec2Int> DragAndDropGridService::TryFindCell(Vec3 worldPosition) const
{
    return CoordinatesOf(_gridUseCases->TryFindClosestCell(worldPosition, false));
}

std::optional<Vec2Int> DragAndDropGridService::TryFindClosestAvailableCell(Vec3 worldPosition) const
{
    return CoordinatesOf(_gridUseCases->TryFindClosestCell(worldPosition, true));
}

std::optional<Vec2Int> DragAndDropGridService::TryFindFirstAvailableCell(Vec2Int startCell,
                                                                         Vec2Int direction) const
{
    const Vec2Int step{Sign(direction.x), Sign(direction.y)};
    const Grid::IGridController* grid = _gridSystem->CurrentGrid();
    if (!grid || step == Vec2Int{}) {
        return std::nullopt;
    }
    const int farthest = std::max(grid->Model().Width(), grid->Model().Height());
    for (int radius = 1; radius <= farthest; ++radius) {
        for (const Vec2Int way : RingTowards(step, radius)) {
            if (IsCellAvailable(startCell + way)) {
                return startCell + way;
            }
        }
    }
    return std::nullopt;
}

bool DragAndDropGridService::IsCellAvailable(Vec2Int coordinates) const
{
    const Grid::ICellController* cell = _gridUseCases->FindCell(coordinates);
    return cell && !cell->Model().IsOccupied() && _checkpointsUseCases->IsPositionUnlocked(coordinates) &&
           !_gridUseCases->IsPositionLocked(coordinates.y) &&
           !_pickupsUseCases->CanCollectPickup(coordinates);
}

std::string DragAndDropGridService::GetCellOccupant(Vec2Int coordinates) const
{
    const Grid::ICellController* cell = _gridUseCases->FindCell(coordinates);
    return cell ? cell->Model().OccupantId() : std::string();
}

std::optional<Vec3> DragAndDropGridService::TryGetCellWorldPosition(Vec2Int coordinates) const
{
    const Grid::ICellController* cell = _gridUseCases->FindCell(coordinates);
    return cell ? std::optional(cell->GetPosition()) : std::nullopt;
}

bool DragAndDropGridService::CanMerge(const std::string& movingElementId,
                                      const std::string& targetElementId) const
{
    return _wheelbarrowsUseCases->CanMerge(movingElementId, targetElementId) ||
           _workersUseCases->CanMerge(movingElementId, targetElementId);
}

void DragAndDropEventsEmitter::Inject(Container& container)
{
    container.Fill(_gridSystem, _playerInputSystem, _workersSystem, _wheelbarrowsSystem, _pickupsUseCases);
    container.Fill(_localization, _infoFx);
}

bool DragAndDropEventsEmitter::AreBestOfTheirKind(const std::string& one, const std::string& other) const
{
    const Workers::IWorkerController* worker = _workersSystem->Find(one);
    const Workers::IWorkerController* mate = _workersSystem->Find(other);
    return worker && mate && worker->Model().IsAtMaxLevel() && mate->Model().IsAtMaxLevel();
}

void DragAndDropEventsEmitter::EmitElementPicked(IDraggableElement&)
{
    _steppedAside.clear();
    _playerInputSystem->SetPlayerIsDraging(true);
}

void DragAndDropEventsEmitter::EmitElementDragging(IDraggableElement&, Vec3)
{
    _playerInputSystem->SetPlayerIsDraging(true);
}

void DragAndDropEventsEmitter::EmitElementDropped(IDraggableElement& element, Vec2Int coordinates,
                                                  Vec3 worldPosition, bool isASwap)
{
    if (isASwap) { // there, or back again
        _steppedAside = _steppedAside == element.ElementId() ? "" : element.ElementId();
    } else if (AreBestOfTheirKind(element.ElementId(), _steppedAside)) {
        _infoFx->ShowInfoFx(element.ElementId(), "", _localization->Text("UI_CARD_MAX"), worldPosition,
                            false);
    }
    if (Wheelbarrows::IWheelbarrowController* barrow = _wheelbarrowsSystem->Find(element.ElementId())) {
        barrow->SetGridPosition(coordinates);
    } else if (Workers::IWorkerController* worker = _workersSystem->Find(element.ElementId())) {
        worker->SetGridPosition(coordinates);
    } else {
        _gridSystem->ReleaseElement(element.ElementId(), false);
    }
    _pickupsUseCases->TryCollectPickupAtPosition(coordinates);
    if (!isASwap) {
        _playerInputSystem->SetPlayerIsDraging(false);
    }
}

void DragAndDropEventsEmitter::EmitElementDropFailed()
{
    _playerInputSystem->SetPlayerIsDraging(false);
}

void DragAndDropInputFilterService::Inject(Container& container)
{
    container.Fill(_filteredInputModule);
}

bool DragAndDropInputFilterService::IsInputAllowed(SceneObject& object) const
{
    bool isAwaited = false;
    return _filteredInputModule->IsClickable(&object, true, false, isAwaited);
}

void DragAndDropModuleInstaller::InstallBindings(Container& container)
{
    container.Single<DragAndDropSystem, IDragAndDropSystem>();
    container.Single<DragAndDropGridService, IDragAndDropGridService>();
    container.Single<DragAndDropEventsEmitter, IDragAndDropEventsEmitter>();
    container.Single<DragAndDropInputFilterService, IDragAndDropInputFilterService>();
}

void AddDragAndDropTypes(Types& types)
{
    types.Add<DraggableSensorBehaviour>();
}

} // namespace Velmora::DragAndDrop
