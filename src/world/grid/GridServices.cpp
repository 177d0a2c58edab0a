#include "world/grid/GridServices.h"

#include <fmt/format.h>

#include "engine/base/Container.h"
#include "engine/base/Errors.h"
#include "engine/scene/Assets.h"
#include "tutorial/textcommands/TextCommandPorts.h"
#include "world/camera/CameraPorts.h"
#include "world/grid/CellView.h"

namespace Velmora::Grid {

void GridViewService::Inject(Container& container)
{
    container.Fill(_assets);
    _views.Inject(container);
}

void GridViewService::CreateViews(IGridController* grid)
{
    if (!grid) {
        throw ArgumentNullError("gridController");
    }
    const Vec3 offset = grid->Model().GridCenterOffset();
    for (ICellController* cell : grid->Cells()) {
        if (!cell->View()) {
            const Vec2Int coordinates = cell->Model().Coordinates();
            CellView& tile = CreateTile(coordinates);
            tile.Object().SetLocalPosition(
                Vec3{static_cast<float>(coordinates.x), 0, static_cast<float>(coordinates.y)} - offset);
            cell->BindView(&tile);
        }
    }
}

const CellView& GridViewService::Template(const std::string& name)
{
    if (_cellElements.empty()) {
        for (const SceneObject* object : _assets->LoadTemplates(GRID_ELEMENTS_PATH)) {
            if (const auto* view = object->Get<CellView>()) {
                _cellElements[object->Name()] = view;
            }
        }
    }
    const auto found = _cellElements.find(name);
    if (found == _cellElements.end()) {
        throw InvalidOperationError(fmt::format("CellView with id '{}' was not found.", name));
    }
    return *found->second;
}

CellView& GridViewService::CreateTile(Vec2Int coordinates)
{
    const bool isOdd = (coordinates.x + coordinates.y) % 2 != 0;
    const std::string name = isOdd ? TILE_B : TILE_A;
    CellView& tile = _views.Create<CellView>(Template(name).Object(), name);
    tile.Object().SetName(fmt::format("Cell_{}_{}", coordinates.y, coordinates.x));
    return tile;
}

void GridEventsEmitter::Inject(Container& container)
{
    container.Fill(_cameraSystem, _txtEventService);
}

void GridEventsEmitter::OnElementAssigned(const std::string&, const Cells& cells)
{
    for (const ICellController* cell : cells) {
        const Vec2Int coordinates = cell->Model().Coordinates();
        _txtEventService->SendEvent(fmt::format("CELL_{}_{}_OCCUPIED", coordinates.y, coordinates.x));
    }
}

void GridEventsEmitter::OnGridCreated(IGridController&)
{
    _cameraSystem->RefreshCameraBounds();
}

} // namespace Velmora::Grid
