#pragma once

#include <string>

#include "world/drag/SensorBaseBehaviour.h"
#include "world/grid/GridPorts.h"

namespace Velmora::Obstacles {
struct IObstacleController;
struct IObstaclesSystem;
} // namespace Velmora::Obstacles

namespace Velmora::Workers {

class WorkersUseCases;
struct IWorkersSystem;

/// Finds work for a worker where it stands. While it is carried, an arrow on the cell where it would land
/// points to what it would hit.
class WorkSensorBehaviour : public DragAndDrop::SensorBaseBehaviour {
public:
    void Initialize(const std::string& workerId) { _workerId = workerId; }
    /// Remembers what the finger is on: that obstacle comes first.
    void FindPointingWork();
    void TryStartWork();
    void TryStopWork();
    /// False without an arrow.
    bool UpdateDraggingCellIndicator(Vec3 worldPosition);
    void ClearDraggingCellIndicator();

    void Inject(Container& container) override;
    void OnDisabled() override { ClearDraggingCellIndicator(); }

private:
    const Obstacles::IObstacleController* GetPointingObstacle() const;
    /// Zero without an obstacle beside the cell.
    Vec3 DirectionToWork(Vec2Int cell) const;

    std::string _workerId;
    std::string _pointingObstacleId;
    Ref<Grid::ICellView> _draggedCellView;
    IWorkersSystem* _workersSystem = nullptr;
    Obstacles::IObstaclesSystem* _obstaclesSystem = nullptr;
    WorkersUseCases* _workersUseCases = nullptr;
};

} // namespace Velmora::Workers
