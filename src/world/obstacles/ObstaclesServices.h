#pragma once

#include "kernel/elements/ViewFactory.h"
#include "world/obstacles/ObstaclesPorts.h"

namespace Velmora::Checkpoints {
class CheckpointsUseCases;
}
namespace Velmora::Grid {
class CleanGridUseCases;
class LoadGridElementsUseCases;
struct IGridSystem;
} // namespace Velmora::Grid
namespace Velmora::Overlay {
struct IGameElementsWidget;
}
namespace Velmora::Save {
struct ISaveService;
}
namespace Velmora::Tutorials {
struct ITutorialsSystem;
}

namespace Velmora::Obstacles {

class ObstaclesViewService : public IObstaclesViewService {
public:
    void Inject(Container& container);
    IObstacleView& CreateView(const std::string& elementId) override;

private:
    Grid::LoadGridElementsUseCases* _gridElements = nullptr;
    ViewFactory _views{"ObstaclesRoot"};
};

/// What the rest of the game does about a blow: cells become free, floors clean, progress is saved.
class ObstacleEventsEmitter : public IObstaclesEventsEmitter {
public:
    void Inject(Container& container);
    void OnObstacleClicked(IObstacleController& obstacle) override;
    void OnObstacleCreated(IObstacleController& obstacle) override;
    void OnObstacleDamaged(IObstacleController& obstacle, double damageAmount) override;
    void OnObstacleFinished(IObstacleController& obstacle) override;
    void OnObstacleDestroyed(IObstacleController& obstacle) override;
    void OnObstacleLoaded(IObstacleController& obstacle) override;

private:
    /// They were hidden behind the apartment until now.
    void ActivateApartmentCells(const IObstacleController& obstacle);

    Grid::IGridSystem* _gridSystem = nullptr;
    Grid::CleanGridUseCases* _cleanGridUseCases = nullptr;
    Checkpoints::CheckpointsUseCases* _checkpointsUseCases = nullptr;
    Overlay::IGameElementsWidget* _gameElementsWidget = nullptr;
    Save::ISaveService* _saveService = nullptr;
    Tutorials::ITutorialsSystem* _tutorialsSystem = nullptr;
};

} // namespace Velmora::Obstacles
