#pragma once

#include "engine/base/Callback.h"
#include "engine/base/Tracked.h"
#include "kernel/elements/ViewFactory.h"

namespace Velmora::Grid {
struct IGridController;
}
namespace Velmora::Obstacles {
struct IObstaclesSystem;
}

namespace Velmora::Exterior {

class ExteriorView;

/// Puts the house around each new grid.
class GridExteriorUseCases {
public:
    void Inject(Container& container);
    void SetupExterior(const Grid::IGridController& grid);
    /// The house celebrates that it is finished.
    void PlayEndLevelAnimation(Callback<void()> onComplete);

private:
    bool HasApartment(bool isInFirstColumn) const;

    Obstacles::IObstaclesSystem* _obstaclesSystem = nullptr;
    ViewFactory _views{"ExteriorRoot"};
    Ref<ExteriorView> _view;
};

} // namespace Velmora::Exterior
