#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Math.h"

namespace Velmora {
class SceneObject;
class Sprite;
} // namespace Velmora

namespace Velmora::Grid {

enum class CellState { CLEAN = 0, DIRTY = 1, HIDE = 2 };

// ---- what the grid offers

/// One cell as it is: where it lies, who occupies it, how it looks.
struct ICellModel {
    virtual ~ICellModel() = default;
    virtual Vec2Int Coordinates() const = 0;
    virtual const std::string& OccupantId() const = 0;
    virtual bool IsOccupied() const = 0;
    virtual CellState State() const = 0;
};

/// The room that a cell shows. Where a picture is missing, the tile keeps its own.
struct RoomLook {
    std::shared_ptr<Sprite> wallpaper;
    /// None leaves the cell empty.
    std::shared_ptr<Sprite> furniture;
    /// It belongs to what stands before it, and never fades.
    bool isFurnitureBound = false;
    /// A wall parts it from the cell on its left.
    bool hasPartition = false;
    /// What it looks like while it is dirty.
    std::shared_ptr<Sprite> dirtyWall;
    Color dirt;
};

/// What stands in a cell, before its furniture.
enum class Foreground { NONE, ONE_CELL, LARGER };

/// What shows a cell in the world.
struct ICellView {
    virtual ~ICellView() = default;
    virtual SceneObject& GetSceneObject() const = 0;
    virtual Vec2Int GridPosition() const = 0;
    virtual void SetGridPosition(Vec2Int coordinates) = 0;
    virtual Vec3 GetPosition() const = 0;
    /// Where effects on the cell play.
    virtual Vec3 GetFXPosition() const = 0;
    virtual void SetState(CellState state) = 0;
    virtual void SetRoom(const RoomLook& room) = 0;
    /// Furniture fades behind whoever stands there, and isn't drawn behind what hides it.
    virtual void SetForeground(Foreground foreground) = 0;

    // Marks that help while something is dragged.
    /// The arrow points along the direction, upwards without one.
    virtual void SetAvailableIndicator(bool isActive, Vec3 direction) = 0;
    /// Appears only when it is still wanted a moment later: a finger that passes by must not make it flicker.
    virtual void SetDropIndicator(bool isActive) = 0;

    /// Draws the eye to a cell that has just become clean.
    virtual void Hop() = 0;
};

/// Something that can be cleaned by hand, with all that belongs to it.
struct ICleanable {
    virtual ~ICleanable() = default;
    virtual void Clean() = 0;
};

struct ICellController {
    virtual ~ICellController() = default;
    virtual const ICellModel& Model() const = 0;
    /// None until one is bound, and again once it is gone.
    virtual ICellView* View() const = 0;
    virtual void BindView(ICellView* view) = 0;
    virtual void SetState(CellState state) = 0;
    /// In the world; zero without a view.
    virtual Vec3 GetPosition() const = 0;
    virtual bool IsOccupiedBy(const std::string& id) const = 0;
};

using Cells = std::vector<ICellController*>;

struct IGridModel {
    virtual ~IGridModel() = default;
    virtual int Level() const = 0;
    virtual int Width() const = 0;
    virtual int Height() const = 0;
    /// From the first cell to the middle of the grid.
    virtual Vec3 GridCenterOffset() const = 0;
};

/// One building: floors stacked upwards, each a row of cells.
struct IGridController {
    virtual ~IGridController() = default;
    virtual const IGridModel& Model() const = 0;
    /// Row by row from the lowest floor up, each from column 0: the order in which everything walks the grid.
    virtual const Grid::Cells& Cells() const = 0;
    /// None outside of the grid.
    virtual ICellController* Find(Vec2Int coordinates) const = 0;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    virtual void Tick(float deltaTime) = 0;
};

/// Knows which element occupies which cell. Coordinates are (column, row), row 0 is the lowest floor; sizes
/// count as at least 1 each way.
struct IGridSystem {
    virtual ~IGridSystem() = default;
    virtual IGridController* CurrentGrid() const = 0;
    virtual bool HasGrid() const = 0;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    virtual void Tick(float deltaTime) = 0;
    virtual IGridController* CreateGridController(int width, int height) = 0;
    virtual bool CanAssignElement(Vec2Int root, Vec2Int size) const = 0;
    virtual void DeleteCurrentGrid() = 0;
    /// From now on elements can only be placed with their root on this cell.
    virtual void SetLockedCell(Vec2Int coordinates) = 0;
    virtual void ClearLockedCell() = 0;
    virtual bool HasLockedCell() const = 0;
    /// The cells that the element now occupies; none when it doesn't fit there.
    virtual Grid::Cells AssignElement(const std::string& elementId, Vec2Int root, Vec2Int size) = 0;
    /// The cells that are free again, dirty ones if their state is refreshed.
    virtual Grid::Cells ReleaseElement(const std::string& elementId, bool refreshState) = 0;
};

// ---- what the grid needs

struct IGridViewService {
    virtual ~IGridViewService() = default;
    /// Binds a view to every cell that has none.
    virtual void CreateViews(IGridController* grid) = 0;
};

/// Boxes must not land on what lies there.
struct IPickupCells {
    virtual ~IPickupCells() = default;
    virtual bool CanCollectPickup(Vec2Int coordinates) const = 0;
};

struct IGridEventsEmitter {
    virtual ~IGridEventsEmitter() = default;
    virtual void OnElementAssigned(const std::string& elementId, const Cells& cells) = 0;
    virtual void OnElementReleased(const std::string& elementId, const Cells& cells) = 0;
    virtual void OnGridCreated(IGridController& grid) = 0;
};

} // namespace Velmora::Grid
