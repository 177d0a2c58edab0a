#pragma once

#include <map>
#include <string>

#include "kernel/elements/ViewFactory.h"
#include "world/grid/GridPorts.h"

namespace Velmora {
class Assets;
class Container;
} // namespace Velmora
namespace Velmora::OstCamera {
struct IOstCameraSystem;
}
namespace Velmora::TextCommands {
struct ITxtEventService;
}

namespace Velmora::Grid {

class CellView;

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
    std::map<std::string, const CellView*> _cellElements;
    ViewFactory _views{"GridViewRoot"};
};

/// Tells the scripts and the camera what happens on the grid.
class GridEventsEmitter : public IGridEventsEmitter {
public:
    void Inject(Container& container);
    void OnElementAssigned(const std::string& elementId, const Cells& cells) override;
    void OnElementReleased(const std::string&, const Cells&) override {}
    void OnGridCreated(IGridController& grid) override;

private:
    OstCamera::IOstCameraSystem* _cameraSystem = nullptr;
    TextCommands::ITxtEventService* _txtEventService = nullptr;
};

} // namespace Velmora::Grid
