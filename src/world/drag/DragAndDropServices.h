#pragma once

#include "world/drag/DragAndDropPorts.h"

namespace Velmora {
class Container;
}
namespace Velmora::Checkpoints {
struct ICheckpointsProgress;
}
namespace Velmora::Grid {
class GridUseCases;
struct IGridSystem;
} // namespace Velmora::Grid
namespace Velmora::InputFilter {
class FilteredInputModule;
}
namespace Velmora::Pickups {
class PickupsUseCases;
}
namespace Velmora::PlayerInput {
struct IPlayerInputSystem;
}
namespace Velmora::Workers {
class WorkersUseCases;
struct IWorkersSystem;
} // namespace Velmora::Workers

namespace Velmora::DragAndDrop {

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
    Pickups::PickupsUseCases* _pickupsUseCases = nullptr;
};

class DragAndDropEventsEmitter : public IDragAndDropEventsEmitter {
public:
    void Inject(Container& container);
    void EmitElementPicked(IDraggableElement& element) override;
    void EmitElementDragging(IDraggableElement& element, Vec3 worldPosition) override;
    void EmitElementDropped(IDraggableElement& element, Vec2Int coordinates, Vec3 worldPosition,
                            bool isASwap) override;
    void EmitElementDropFailed(IDraggableElement& element, Vec3 fallbackPosition) override;

private:
    Grid::IGridSystem* _gridSystem = nullptr;
    PlayerInput::IPlayerInputSystem* _playerInputSystem = nullptr;
    Workers::IWorkersSystem* _workersSystem = nullptr;
    Pickups::PickupsUseCases* _pickupsUseCases = nullptr;
};

class DragAndDropInputFilterService : public IDragAndDropInputFilterService {
public:
    void Inject(Container& container);
    bool IsInputAllowed(SceneObject& object) const override;

private:
    InputFilter::FilteredInputModule* _filteredInputModule = nullptr;
};

/// Binds all of drag and drop.
struct DragAndDropModuleInstaller {
    static void InstallBindings(Container& container);
};

} // namespace Velmora::DragAndDrop
