#pragma once

#include <string>

#include "engine/Math.h"
#include "world/levels/LevelsPorts.h"

namespace Velmora {
class Container;
class SceneObject;
} // namespace Velmora
namespace Velmora::Checkpoints {
class CheckpointsUseCases;
}
namespace Velmora::Decorations {
struct IDecorationSystem;
}
namespace Velmora::Exterior {
class GridExteriorUseCases;
}
namespace Velmora::Grid {
class CleanGridUseCases;
class LoadGridFromJsonUseCases;
struct GridCellDefinition;
struct GridDefinition;
struct IGridSystem;
} // namespace Velmora::Grid
namespace Velmora::Obstacles {
struct IObstaclesSystem;
}
namespace Velmora::OstCamera {
struct IOstCameraSystem;
}

namespace Velmora::Levels {

/// Builds a level from its file, and takes it down again.
class LevelLoadService : public ILevelLoadService {
public:
    void Inject(Container& container);
    bool ExistLevel(int levelIndex) const override;
    void LoadLevel(int levelIndex) override;
    void UnloadLevel(int levelIndex) override;

private:
    /// What was built for one cell of the file.
    struct Element {
        std::string id; // empty when nothing was
        bool hidesCells = false;
    };

    void PlaceElements(const Grid::GridDefinition& level);
    void PlaceElement(const Grid::GridCellDefinition& cell);
    Element CreateDecoration(const Grid::GridCellDefinition& cell);
    Element CreateObstacle(const Grid::GridCellDefinition& cell);
    void PutOnRoot(SceneObject& view, const Grid::GridCellDefinition& cell);

    Grid::LoadGridFromJsonUseCases* _loadGridUseCases = nullptr;
    Grid::IGridSystem* _gridSystem = nullptr;
    Obstacles::IObstaclesSystem* _obstacleSystem = nullptr;
    Decorations::IDecorationSystem* _decorationSystem = nullptr;
    OstCamera::IOstCameraSystem* _ostCameraSystem = nullptr;
    Checkpoints::CheckpointsUseCases* _checkpointsUseCases = nullptr;
    Exterior::GridExteriorUseCases* _gridExteriorUseCases = nullptr;
};

class LevelsEventsEmitter : public ILevelsEventsEmitter {
public:
    void Inject(Container& container);
    void OnLevelStarted(int levelIndex) override;
    void OnUnloadLevel() override {}

private:
    Grid::CleanGridUseCases* _cleanGridUseCases = nullptr;
};

} // namespace Velmora::Levels
