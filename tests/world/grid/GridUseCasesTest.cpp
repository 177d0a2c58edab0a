/*
 * Runs the grid feature with its real installer, views and level loader inside an engine scene,
 * while one object plays the surrounding features. Tests change that object's fields to move the
 * checkpoint, the pickup or the first locked row, and the next question to the use cases must
 * already follow the change. Text events and camera refreshes are collected in one string, in
 * order. The second half covers tiles on screen and turning level JSON into a grid, including
 * input that must be refused.
 */
#include "engine/scene/Assets.h"
#include "engine/scene/SceneObject.h"
#include "support/EngineTest.h"
#include "tutorial/textcommands/TextCommandPorts.h"
#include "world/camera/CameraPorts.h"
#include "world/checkpoints/CheckpointsPorts.h"
#include "world/grid/CellView.h"
#include "world/grid/GridInstaller.h"
#include "world/grid/GridUseCases.h"
#include "world/grid/LoadGridFromJsonUseCases.h"

namespace Velmora::Grid {
namespace {

// Plays the features around the grid. The defaults keep out of the way: the pile lies outside the
// grid, and the first locked row, 100, is above the grids built here. Calls that matter to a test
// end up in texts, the others do nothing.
struct Neighbours : Checkpoints::ICheckpointsProgress,
                    IPickupCells,
                    TextCommands::ITxtEventService,
                    OstCamera::IOstCameraSystem {
    bool IsPositionUnlocked(Vec2Int coordinates) const override { return coordinates.y < firstLockedRow; }
    int GetCheckpointY() const override { return checkpointRow; }
    bool CanCollectPickup(Vec2Int coordinates) const override { return coordinates == pile; }
    void AddListener(TextCommands::ITxtEventReceiver&) override {}
    void RemoveListener(TextCommands::ITxtEventReceiver&) override {}
    void SendEvent(const std::string& eventName) override { texts += eventName + " "; }
    bool HasBeenFired(const std::string&) const override { return false; }
    void Initialize() override {}
    void Dispose() override {}
    void PanCamera(Vec2) override {}
    void RefreshCameraBounds() override { texts += "bounds "; }
    void ResetCameraPosition() override {}
    void LookAt(SceneObject&) override {}
    void GoToCenter() override {}
    void SetPanZPosition(float) override {}
    void ZoomTo(float, float) override {}

    int checkpointRow = 1;
    Vec2Int pile{-1, -1};
    int firstLockedRow = 100;
    std::string texts;
};

/// The whole feature with its real views, in a scene of its own.
class GridUseCasesTest : public EngineTest {
protected:
    GridUseCasesTest()
    {
        // The tiles are written as prefab files whose CellView fields refer to children by name,
        // so those names must match the child objects listed below them. "Drop" starts inactive,
        // which the drop indicator test builds on.
        for (const char* tile : {"CellView_1", "CellView_2"}) {
            Write(std::string("Ostrelle/Prefabs/") + tile + ".jsonc",
                  std::string(R"({ "name": ")") + tile +
                      R"(", "CellView": { "_cleanVisual": "Clean", "_dirtyVisual": "Dirty",
                        "_dropIndicator": "Drop" },
                        "children": [{ "name": "Clean" }, { "name": "Dirty" }, { "name": "Drop", "active": false }] })");
        }
        AddTypes<CellView>();
        Container& container = GetEngine().GetContainer();
        // Registers the same object under its four interfaces, so that a field changed by a test
        // is seen through each of them.
        container.Instance<Neighbours, IPickupCells, Checkpoints::ICheckpointsProgress,
                           TextCommands::ITxtEventService, OstCamera::IOstCameraSystem>(neighbours);
        GridModuleInstaller::InstallBindings(container);
        Open(R"({ "name": "Boot" })");
        container.Fill(grid, useCases, levels);
        grid->Initialize();
    }
    ~GridUseCasesTest() override { grid->Dispose(); }

    Neighbours neighbours;
    IGridSystem* grid = nullptr;
    GridUseCases* useCases = nullptr;
    LoadGridFromJsonUseCases* levels = nullptr;
};

TEST_F(GridUseCasesTest, RowsOfShedAndCraneAreReservedAndNewElementsAppearAboveThem)
{
    grid->CreateGridController(3, 12);
    // The reserved rows are the checkpoint row and the one above it. With the checkpoint at 1, row
    // 2 is locked and row 3 is the first for new elements; with it at 6, rows 6 and 7 are locked
    // and row 8 comes next.
    EXPECT_TRUE(useCases->IsPositionLocked(2));
    EXPECT_FALSE(useCases->IsPositionLocked(3));
    EXPECT_EQ(useCases->GetSpawnPosition(), (Vec2Int{0, 3}));
    // A cell with a pickup is passed over although no element occupies it, so the search goes on
    // to the next column.
    neighbours.pile = {0, 3};
    EXPECT_EQ(useCases->GetSpawnPosition(), (Vec2Int{1, 3}));
    neighbours.checkpointRow = 6;
    EXPECT_TRUE(useCases->IsPositionLocked(6) && useCases->IsPositionLocked(7));
    EXPECT_FALSE(useCases->IsPositionLocked(2) || useCases->IsPositionLocked(8));
    grid->AssignElement("worker", {0, 8}, {1, 1});
    EXPECT_EQ(useCases->GetSpawnPosition(), (Vec2Int{1, 8}));
    // New elements may use two rows, here 8 and 9: 2 x 3 cells less the worker's one makes 5.
    EXPECT_EQ(useCases->GetAvailableSpawnCells().size(), 5u) << "the rest of two rows";
    grid->AssignElement("wall", {1, 8}, {2, 1});
    grid->AssignElement("wall", {0, 9}, {3, 1});
    EXPECT_FALSE(useCases->CanSpawnElement());
    // With no room left the answer is {0, 0}, which looks like a real cell. CanSpawnElement has to
    // be asked to tell the two apart.
    EXPECT_EQ(useCases->GetSpawnPosition(), (Vec2Int{0, 0}));
}

TEST_F(GridUseCasesTest, TheNearestCellIsOneThatMayBeUsed)
{
    grid->CreateGridController(3, 12);
    // Turns "no cell" into {-1, -1}, which is no cell of the grid, so that both outcomes can be
    // compared as coordinates.
    const auto nearest = [&](Vec2Int to, bool requireFreeCell) {
        const ICellController* cell =
            useCases->TryFindClosestCell(grid->CurrentGrid()->Find(to)->GetPosition(), requireFreeCell);
        return cell ? cell->Model().Coordinates() : Vec2Int{-1, -1};
    };
    // Row 0 is as unsuitable as the reserved rows 1 and 2, so the search ends in row 3 of the same
    // column.
    EXPECT_EQ(nearest({1, 0}, false), (Vec2Int{1, 3}));
    grid->AssignElement("worker", {1, 5}, {1, 1});
    EXPECT_EQ(nearest({1, 5}, false), (Vec2Int{1, 5}));
    // The worker's four neighbours are all one unit away; {1, 4} wins as the lowest.
    EXPECT_EQ(nearest({1, 5}, true), (Vec2Int{1, 4})) << "of equally near cells the lower one counts";
    neighbours.firstLockedRow = 5;
    // Rows 0 to 4 are unlocked now, so row 4 is the nearest to row 9. With the limit at 0 no row
    // is left and the search finds nothing.
    EXPECT_EQ(nearest({2, 9}, false), (Vec2Int{2, 4}));
    neighbours.firstLockedRow = 0;
    EXPECT_EQ(nearest({2, 9}, false), (Vec2Int{-1, -1}));
}

TEST_F(GridUseCasesTest, WhatFindsNoCellOwnsNone)
{
    grid->CreateGridController(3, 12);
    EXPECT_TRUE(useCases->AssignCell("worker", {1, 5}));
    // The wanted cell is taken by the worker, so the box goes to another one. The returned cell is
    // where it really stands, not where it was asked for.
    EXPECT_EQ(useCases->AssignCell("box", {1, 5})->Model().OccupantId(), "box") << "beside the worker";
    // The lock leaves {1, 5} as the one possible root, and the worker holds it, so there is
    // nowhere else to turn.
    grid->SetLockedCell({1, 5});
    EXPECT_EQ(useCases->AssignCell("second box", {1, 5}), nullptr);
    TakeLog();
}

TEST_F(GridUseCasesTest, WithoutAGridEveryQuestionIsAnsweredWithNoneAndLoggedOnce)
{
    EXPECT_FALSE(useCases->CanSpawnElement());
    EXPECT_EQ(useCases->FindCell({1, 1}), nullptr);
    EXPECT_EQ(useCases->TryFindClosestFallbackCell({}), nullptr);
    // Three questions were asked above, but the log must hold the message once.
    EXPECT_EQ(TakeLog(), "Cells were asked for without a grid: none is found until a level is loaded\n");
}

TEST_F(GridUseCasesTest, TilesStandAroundTheMiddleLikeAChessboardAndGoWithTheGrid)
{
    grid->CreateGridController(5, 3);
    Scenes& scenes = GetEngine().GetScenes();
    // Tile names put the row before the column: this is column 4, row 2. Centred on a 5 by 3 grid,
    // x is 4 - 2 = 2 and z is 2 - 1 = 1.
    EXPECT_EQ(scenes.Find("Cell_2_4")->Position(), (Vec3{2, 0, 1}));
    EXPECT_EQ(scenes.Find("GridViewRoot")->ChildCount(), 15u);
    grid->AssignElement("crane", {3, 0}, {2, 2});
    // The bounds are refreshed when the grid is made. Then each of the crane's four cells sends
    // its own text, again row before column, in row order.
    EXPECT_EQ(neighbours.texts,
              "bounds CELL_0_3_OCCUPIED CELL_0_4_OCCUPIED CELL_1_3_OCCUPIED CELL_1_4_OCCUPIED ");
    grid->DeleteCurrentGrid();
    // The tiles are counted one frame after the deletion; nothing here promises that they are gone
    // sooner.
    Frames(1);
    EXPECT_EQ(scenes.Find("GridViewRoot")->ChildCount(), 0u);
}

TEST_F(GridUseCasesTest, TheDropIndicatorDoesNotFlickerUnderAPassingFinger)
{
    grid->CreateGridController(1, 1);
    // Casting to a reference makes a view of another type throw at once instead of giving a null
    // pointer.
    auto& tile = dynamic_cast<CellView&>(*grid->CurrentGrid()->Find({0, 0})->View());
    const SceneObject& indicator = *tile.Object().FindBelow("Drop");
    tile.SetDropIndicator(true);
    Frames(2);
    // A wish for the indicator that is withdrawn after two frames must leave it hidden, while one
    // that holds for five frames must show it.
    tile.SetDropIndicator(false);
    Frames(5);
    EXPECT_FALSE(indicator.IsActive());
    tile.SetDropIndicator(true);
    Frames(5);
    EXPECT_TRUE(indicator.IsActive());
}

// Takes the number of cells apart from width and height, so that a test can make them disagree.
// Each cell carries awkward data on purpose: a width of 0, a key given twice, an empty key and a
// key without a value. Doubled braces are how fmt writes a single one.
std::string Level(int width, int height, int cells)
{
    std::string json =
        fmt::format(R"({{ "width": {}, "height": {}, "author": "me", "cells": [)", width, height);
    for (int i = 0; i < cells; ++i) {
        json += fmt::format(
            R"({}{{ "gridElementId": "brick{}", "size": {{ "x": 0, "y": 2 }}, "customProperties": [
            {{ "key": "obstacleLevel", "value": "1" }}, {{ "key": "obstacleLevel", "value": "7" }},
            {{ "key": "", "value": "x" }}, {{ "key": "empty" }}] }})",
            i ? "," : "", i);
    }
    return json + "] }";
}

TEST_F(GridUseCasesTest, ALevelFileBecomesAGrid)
{
    // Seven cells are given for 3 x 2 = 6 places; the surplus one is dropped.
    const auto definition = levels->TryLoadFromJson(Level(3, 2, 7));
    ASSERT_TRUE(definition);
    EXPECT_EQ(definition->Cells.size(), 6u);
    EXPECT_EQ(definition->Cells[5].GridElementId, "brick5");
    // The width of 0 has become 1, while the height of 2 is kept.
    EXPECT_EQ(definition->Cells[5].Size, (Vec2Int{1, 2}));
    // Of a repeated key the last value stays, an empty key is left out, and a missing value
    // becomes an empty text.
    EXPECT_EQ(definition->Cells[5].CustomProperties,
              (std::map<std::string, std::string>{{"obstacleLevel", "7"}, {"empty", ""}}));
    EXPECT_EQ(grid->CurrentGrid()->Model().Width(), 3);
}

TEST_F(GridUseCasesTest, WhatIsNoLevelMakesNoGrid)
{
    // Some sizes are chosen against simple checks: -3 x -2 gives 6, which matches the number of
    // cells, and 65536 x 65536 is 2 to the power of 32, which wraps to 0 in 32 bits.
    for (const std::string& json : {std::string(), std::string("{"), std::string("[]"), Level(3, 2, 5),
                                    Level(0, 2, 5), Level(-3, -2, 6), Level(65536, 65536, 1)}) {
        EXPECT_FALSE(levels->TryLoadFromJson(json)) << json;
        EXPECT_NE(TakeLog(), "") << json;
    }
    EXPECT_FALSE(grid->HasGrid());
}

TEST_F(GridUseCasesTest, ALevelIsFoundUnderAnyOfItsNames)
{
    for (const char* name : {"7", "Level_07", "level_7"}) { // from the last choice to the first
        auto text = std::make_shared<TextAsset>();
        text->text = name;
        GetEngine().GetAssets().Add(std::string("Levels/") + name, text);
        // Each asset added ranks before the earlier ones, so the newest must win. Its text is its
        // own name, which shows which asset was found.
        EXPECT_EQ(levels->FindLevelAsset(7)->text, name);
    }
    EXPECT_EQ(levels->FindLevelAsset(8), nullptr);
    EXPECT_EQ(TakeLog(),
              "[LevelLoadService] Could not locate a level asset for index 8. Searched paths: "
              "Levels/level_08, Levels/level_8, Levels/Level_08, Levels/Level_8, Levels/08, Levels/8\n");
}

} // namespace
} // namespace Velmora::Grid
