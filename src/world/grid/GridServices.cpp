/*
 * Turns a new grid's cells into tiles in the world and passes grid events on to the camera and the
 * text commands. For each cell without a view, the view service picks a template by the cell's
 * coordinates, makes a tile from it, places it and binds it to the cell. The events emitter sends
 * a text event for each newly occupied cell and has the camera refresh its bounds when a grid is
 * created. Both need Inject before they are put to use.
 */
#include <fmt/format.h>

#include <map>
#include <string>

#include "engine/base/Container.h"
#include "engine/base/Errors.h"
#include "engine/scene/Assets.h"
#include "engine/scene/Types.h"
#include "kernel/elements/ViewFactory.h"
#include "tutorial/textcommands/TextCommandPorts.h"
#include "world/camera/CameraPorts.h"
#include "world/grid/CellView.h"
#include "world/grid/CleanGridUseCases.h"
#include "world/grid/GridInstaller.h"
#include "world/grid/GridPorts.h"
#include "world/grid/GridSystem.h"
#include "world/grid/GridUseCases.h"
#include "world/grid/LoadGridElementsUseCases.h"
#include "world/grid/LoadGridFromJsonUseCases.h"

namespace Velmora::Grid {
namespace {

/// Builds the tiles of a new grid, two kinds in turn like a chessboard, around the middle of the world.
class GridViewService : public IGridViewService {
public:
    void Inject(Container& container);
    void CreateViews(IGridController* grid) override;

private:
    static constexpr const char* TILE_A = "CellView_1";
    static constexpr const char* TILE_B = "CellView_2";
    static constexpr const char* GRID_ELEMENTS_PATH = "Ostrelle/Prefabs/";

    const CellView& Template(const std::string& name);
    CellView& CreateTile(Vec2Int coordinates);

    Assets* _assets = nullptr;
    // Filled by Template on first use. The pointers aim into the loaded templates, which must
    // outlive their use here.
    std::map<std::string, const CellView*> _cellElements;
    ViewFactory _views{"GridViewRoot"};
};

/// Tells the scripts and the camera what happens on the grid.
class GridEventsEmitter : public IGridEventsEmitter {
public:
    void Inject(Container& container);
    void OnElementAssigned(const std::string& elementId, const Cells& cells) override;
    // Releases are not passed on to the scripts or the camera.
    void OnElementReleased(const std::string&, const Cells&) override {}
    void OnGridCreated(IGridController& grid) override;

private:
    OstCamera::IOstCameraSystem* _cameraSystem = nullptr;
    TextCommands::ITxtEventService* _txtEventService = nullptr;
};

} // namespace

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
        // Cells that already have a view are skipped, so a second call fills only the gaps and
        // leaves bound tiles alone.
        if (!cell->View()) {
            const Vec2Int coordinates = cell->Model().Coordinates();
            CellView& tile = CreateTile(coordinates);
            // Rows run along the z axis. On a 5 by 3 grid the offset is (2, 0, 1), so cell (0, 0)
            // lands at (-2, 0, -1) and cell (2, 1) at the local origin.
            tile.Object().SetLocalPosition(
                Vec3{static_cast<float>(coordinates.x), 0, static_cast<float>(coordinates.y)} - offset);
            cell->BindView(&tile);
        }
    }
}

const CellView& GridViewService::Template(const std::string& name)
{
    // Templates are loaded on the first request and then kept; if none has a CellView, the map
    // stays empty and the next request loads again.
    if (_cellElements.empty()) {
        for (const SceneObject* object : _assets->LoadTemplates(GRID_ELEMENTS_PATH)) {
            if (const auto* view = object->Get<CellView>()) {
                // Of two objects with the same name, the later one wins.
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
    // Neighbours across and up differ by 1 in the sum, so they get different kinds: (2, 3) adds up
    // to 5 and takes TILE_B, (3, 3) to 6 and takes TILE_A.
    const bool isOdd = (coordinates.x + coordinates.y) % 2 != 0;
    const std::string name = isOdd ? TILE_B : TILE_A;
    CellView& tile = _views.Create<CellView>(Template(name).Object(), name);
    // Replaces the template's name. The row comes first: column 2 of row 3 is Cell_3_2.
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
        // Row before column, as in the tile names: an element on (2, 3) sends CELL_3_2_OCCUPIED,
        // and a larger one sends an event for each of its cells.
        _txtEventService->SendEvent(fmt::format("CELL_{}_{}_OCCUPIED", coordinates.y, coordinates.x));
    }
}

void GridEventsEmitter::OnGridCreated(IGridController&)
{
    _cameraSystem->RefreshCameraBounds();
}

void GridDomainInstaller::InstallBindings(Container& container)
{
    container.Single<GridSystem, IGridSystem>();
}

void GridServicesInstaller::InstallBindings(Container& container)
{
    container.Single<GridEventsEmitter, IGridEventsEmitter>();
    container.Single<GridViewService, IGridViewService>();
}

void GridUseCasesInstaller::InstallBindings(Container& container)
{
    container.Single<GridUseCases>();
    container.Single<CleanGridUseCases>();
    container.Single<LoadGridFromJsonUseCases>();
    container.Single<LoadGridElementsUseCases>();
}

void GridModuleInstaller::InstallBindings(Container& container)
{
    GridDomainInstaller::InstallBindings(container);
    GridServicesInstaller::InstallBindings(container);
    GridUseCasesInstaller::InstallBindings(container);
}

void AddGridTypes(Types& types)
{
    types.Add<CellView>();
}

} // namespace Velmora::Grid
