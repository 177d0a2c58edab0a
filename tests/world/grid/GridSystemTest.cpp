/*
 * Checks how elements are placed, released and locked on a grid, without a scene. One recorder
 * serves as both event emitter and view service and writes what it is told into a single journal
 * string. The tests act on a grid of 4 columns and 6 rows, then compare return values, cell states
 * or the journal, so the order of events, and of cells within an event, counts.
 */
#include <gtest/gtest.h>

#include <stdexcept>

#include "engine/base/Container.h"
#include "world/grid/GridSystem.h"

namespace Velmora::Grid {
namespace {

struct Events : IGridEventsEmitter, IGridViewService {
    void OnElementAssigned(const std::string& id, const Cells& cells) override { Note("+" + id, cells); }
    void OnElementReleased(const std::string& id, const Cells& cells) override { Note("-" + id, cells); }
    void OnGridCreated(IGridController& grid) override { Note("grid", grid.Cells()); }
    void CreateViews(IGridController*) override { journal += "views "; }
    // Column and row are written without a separator, so column 1, row 2 reads "12"; that is clear
    // while both are single digits.
    void Note(const std::string& event, const Cells& cells)
    {
        journal += event;
        for (const ICellController* cell : cells) {
            journal += " " + std::to_string(cell->Model().Coordinates().x) +
                       std::to_string(cell->Model().Coordinates().y);
        }
        journal += "; ";
    }
    std::string journal;
};

class GridSystemTest : public ::testing::Test {
protected:
    GridSystemTest()
    {
        container.Instance<Events, IGridEventsEmitter, IGridViewService>(events);
        container.Inject(grid);
        grid.Initialize();
        grid.CreateGridController(4, 6);
        // Empties what the setup may have written, so that a test reads its own events.
        events.journal.clear();
    }
    CellState State(Vec2Int cell) { return grid.CurrentGrid()->Find(cell)->Model().State(); }

    Events events;
    Container container;
    GridSystem grid;
};

TEST_F(GridSystemTest, AnElementFitsWhereItsWholeAreaIsFree)
{
    grid.AssignElement("shed", {1, 1}, {2, 2});
    struct Case {
        Vec2Int root, size;
        bool fits;
    };
    // The shed takes columns 1 and 2 of rows 1 and 2. Size {2, 2} at {0, 0} therefore fails on {1,
    // 1}, while {2, 3} at {2, 3} ends exactly in the corner {3, 5}. A size of zero or less does
    // not prevent a fit on a free root, and in the last case root plus size would exceed an int.
    for (const Case& c :
         {Case{{3, 5}, {1, 1}, true}, Case{{4, 0}, {1, 1}, false}, Case{{0, 6}, {1, 1}, false},
          Case{{-1, 0}, {2, 1}, false}, Case{{3, 5}, {2, 1}, false}, Case{{3, 5}, {0, -3}, true},
          Case{{0, 0}, {2, 1}, true}, Case{{0, 0}, {2, 2}, false}, Case{{2, 3}, {2, 3}, true},
          Case{{1, 1}, {2147483647, 2147483647}, false}}) {
        EXPECT_EQ(grid.CanAssignElement(c.root, c.size), c.fits)
            << c.root.x << "," << c.root.y << " size " << c.size.x << "," << c.size.y;
    }
}

TEST_F(GridSystemTest, AnAssignmentIsAllOrNothing)
{
    EXPECT_EQ(grid.AssignElement("crane", {1, 2}, {2, 2}).size(), 4u);
    // The box needs {0, 2} and {1, 2}; the crane has the second, so the first must stay free and
    // no event may follow.
    EXPECT_TRUE(grid.AssignElement("box", {0, 2}, {2, 1}).empty());
    EXPECT_FALSE(grid.CurrentGrid()->Find({0, 2})->Model().IsOccupied());
    EXPECT_EQ(events.journal, "+crane 12 22 13 23; ");
}

TEST_F(GridSystemTest, ALockedCellIsTheOnlyRootThatIsTaken)
{
    grid.SetLockedCell({2, 5});
    EXPECT_FALSE(grid.CanAssignElement({3, 5}, {1, 1}));
    // The lock limits the root, not the area: this element also covers {3, 5}.
    EXPECT_TRUE(grid.CanAssignElement({2, 5}, {2, 1}));
    grid.ClearLockedCell();
    EXPECT_TRUE(grid.CanAssignElement({3, 5}, {1, 1}));
}

TEST_F(GridSystemTest, AReleasedCellIsDirtyOnlyWhenItsStateIsRefreshed)
{
    for (const bool refreshState : {false, true}) {
        grid.AssignElement("obstacle", {0, 0}, {1, 1});
        grid.CurrentGrid()->Find({0, 0})->SetState(CellState::HIDE);
        grid.ReleaseElement("obstacle", refreshState);
        EXPECT_EQ(State({0, 0}), refreshState ? CellState::DIRTY : CellState::HIDE);
    }
    events.journal.clear();
    // Releasing an unknown id is still reported, with no cells.
    EXPECT_TRUE(grid.ReleaseElement("nobody", true).empty());
    EXPECT_EQ(events.journal, "-nobody; ");
}

TEST_F(GridSystemTest, WithoutAGridNothingCanBePlaced)
{
    EXPECT_THROW(grid.AssignElement("", {0, 0}, {1, 1}), std::invalid_argument);
    grid.DeleteCurrentGrid();
    grid.DeleteCurrentGrid();
    EXPECT_FALSE(grid.HasGrid());
    EXPECT_FALSE(grid.CanAssignElement({0, 0}, {1, 1}));
    EXPECT_TRUE(grid.ReleaseElement("crane", false).empty());
    // std::invalid_argument derives from std::logic_error, so this check would accept either.
    EXPECT_THROW(grid.AssignElement("crane", {0, 0}, {1, 1}), std::logic_error);
}

} // namespace
} // namespace Velmora::Grid
