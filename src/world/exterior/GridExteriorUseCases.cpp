/*
 * Keeps one house standing around the current grid. SetupExterior first makes sure that the right
 * house is there, then places its parts, then gives each visible cell its room. This order
 * matters, since Setup stores the width that RoomAt needs. Obstacles and decorations must be in
 * place beforehand, because apartments, wallpapers and furniture are read from them at that
 * moment. PlayEndLevelAnimation needs a house from an earlier SetupExterior.
 */
#include "world/exterior/GridExteriorUseCases.h"

#include <algorithm>

#include "engine/base/Container.h"
#include "engine/scene/SceneObject.h"
#include "world/decorations/DecorationsPorts.h"
#include "world/exterior/EndLevelAnimationController.h"
#include "world/exterior/ExteriorView.h"
#include "world/exterior/Houses.h"
#include "world/grid/GridPorts.h"
#include "world/levels/LevelsPorts.h"
#include "world/obstacles/ObstaclesPorts.h"

namespace Velmora::Exterior {

void GridExteriorUseCases::Inject(Container& container)
{
    container.Fill(_assets, _decorationSystem, _levelsSystem, _obstaclesSystem);
    _views.Inject(container);
}

void GridExteriorUseCases::SetupExterior(const Grid::IGridController& grid)
{
    BuildHouse();
    _view->Setup(grid, HasApartment(true), HasApartment(false));
    SetupRooms(grid);
}

void GridExteriorUseCases::BuildHouse()
{
    const SceneObject& house = HouseOf(*_assets, _levelsSystem->Model().CurrentLevel);
    // The address of the template tells houses apart, so two levels that share a house keep the
    // same copy, and Setup only adjusts it.
    if (_view && _house == &house) {
        return;
    }
    if (_view) {
        _view->Object().Destroy();
    }
    _view = &_views.Create<ExteriorView>(house, "of the house");
    _house = &house;
}

void GridExteriorUseCases::SetupRooms(const Grid::IGridController& grid)
{
    for (const Grid::ICellController* cell : grid.Cells()) {
        if (Grid::ICellView* view = cell->View()) {
            const Vec2Int coordinates = cell->Model().Coordinates();
            // Each checkpoint at or below a cell moves it one stretch up. With checkpoints in rows
            // 10 and 20, row 9 gets 0, row 10 gets 1 and row 25 gets 2.
            const auto barriers = std::ranges::count_if(
                _obstaclesSystem->Obstacles(), [&](const Obstacles::IObstacleController* obstacle) {
                    return obstacle->Model().StaticModel->RewardType == eObstacleReward::CHECKPOINT &&
                           obstacle->Model().GridPosition.y <= coordinates.y;
                });
            view->SetRoom(_view->RoomAt(coordinates, static_cast<int>(barriers), DecorationIn(*cell)));
        }
    }
}

std::string GridExteriorUseCases::DecorationIn(const Grid::ICellController& cell) const
{
    const auto* decoration = _decorationSystem->Find(cell.Model().OccupantId());
    // The empty string tells RoomAt that no decoration stands here, so that it picks ordinary
    // furniture.
    return decoration ? decoration->Model().StaticId : "";
}

void GridExteriorUseCases::PlayEndLevelAnimation(Callback<void()> onComplete)
{
    _view->EndLevelAnimation().Play(std::move(onComplete));
}

bool GridExteriorUseCases::HasApartment(bool isInFirstColumn) const
{
    const auto& obstacles = _obstaclesSystem->Obstacles();
    return std::any_of(obstacles.begin(), obstacles.end(),
                       [&](const Obstacles::IObstacleController* obstacle) {
                           const Obstacles::ObstacleModel& model = obstacle->Model();
                           // Column 0 is the left side; an apartment in any other column counts as
                           // being on the right.
                           return model.StaticModel->Type == eObstacleType::APARTMENT &&
                                  (model.GridPosition.x == 0) == isInFirstColumn;
                       });
}

} // namespace Velmora::Exterior
