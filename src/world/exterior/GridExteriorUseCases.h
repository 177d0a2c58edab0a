#pragma once

#include <string>

#include "engine/base/Callback.h"
#include "engine/base/Tracked.h"
#include "kernel/elements/ViewFactory.h"

namespace Velmora {
class Assets;
class SceneObject;
} // namespace Velmora
namespace Velmora::Decorations {
struct IDecorationSystem;
}
namespace Velmora::Grid {
struct ICellController;
struct IGridController;
} // namespace Velmora::Grid
namespace Velmora::Levels {
struct ILevelsSystem;
}
namespace Velmora::Obstacles {
struct IObstaclesSystem;
}

namespace Velmora::Exterior {

class ExteriorView;

/// Puts the house around each new grid, and furnishes its rooms. Each building is another house; after
/// the last one they take turns.
class GridExteriorUseCases {
public:
    void Inject(Container& container);
    void SetupExterior(const Grid::IGridController& grid);
    /// The house celebrates that it is finished.
    void PlayEndLevelAnimation(Callback<void()> onComplete);

private:
    void BuildHouse();
    void SetupRooms(const Grid::IGridController& grid);
    std::string DecorationIn(const Grid::ICellController& cell) const;
    bool HasApartment(bool isInFirstColumn) const;

    Assets* _assets = nullptr;
    Decorations::IDecorationSystem* _decorationSystem = nullptr;
    Levels::ILevelsSystem* _levelsSystem = nullptr;
    Obstacles::IObstaclesSystem* _obstaclesSystem = nullptr;
    ViewFactory _views{"ExteriorRoot"};
    Ref<ExteriorView> _view;
    const SceneObject* _house = nullptr; // the template that it is a copy of
};

} // namespace Velmora::Exterior
