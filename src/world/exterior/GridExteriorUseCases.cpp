#include "world/exterior/GridExteriorUseCases.h"

#include <algorithm>

#include "engine/base/Container.h"
#include "world/exterior/EndLevelAnimationController.h"
#include "world/exterior/ExteriorView.h"
#include "world/obstacles/ObstaclesPorts.h"

namespace Velmora::Exterior {

void GridExteriorUseCases::Inject(Container& container)
{
    container.Fill(_obstaclesSystem);
    _views.Inject(container);
}

void GridExteriorUseCases::SetupExterior(const Grid::IGridController& grid)
{
    if (!_view) {
        _view = &_views.Create<ExteriorView>("Ostrelle/Prefabs/ExteriorView");
    }
    _view->Setup(grid, HasApartment(true), HasApartment(false));
}

void GridExteriorUseCases::PlayEndLevelAnimation(Callback<void()> onComplete)
{
    _view->EndLevelAnimation().Play(std::move(onComplete));
}

bool GridExteriorUseCases::HasApartment(bool isInFirstColumn) const
{
    const auto& obstacles = _obstaclesSystem->Obstacles();
    return std::any_of(
        obstacles.begin(), obstacles.end(), [&](const Obstacles::IObstacleController* obstacle) {
            const Obstacles::ObstacleModel& model = obstacle->Model();
            return model.StaticModel->Type == "APARTMENT" && (model.GridPosition.x == 0) == isInFirstColumn;
        });
}

} // namespace Velmora::Exterior
