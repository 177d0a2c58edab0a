/*
 * Feeds small made-up buildings to the level check and compares the mistakes it reports. The
 * fixture writes a handful of elements as asset files; a test then places them by short texts such
 * as "brick 3 3", which Check turns into a level file of 6 columns and 15 rows before it runs the
 * check over the engine's assets. Problems come back through a callback and are joined line by
 * line.
 */
#include <fmt/format.h>

#include <map>

#include "engine/scene/Assets.h"
#include "kernel/enums/GridElement.h"
#include "support/EngineTest.h"
#include "world/levels/LevelsCheck.h"

namespace Velmora::Levels {
namespace {

class LevelsCheckTest : public EngineTest {
protected:
    LevelsCheckTest()
    {
        AddTypes<GridElement, ObstacleGridElement>();
        Add("brick", "OBSTACLE", 1, 1, "BASIC");
        Add("home", "OBSTACLE", 2, 2, "APARTMENT");
        Add("gate", "OBSTACLE", 6, 1, "CHECKPOINT");
        Add("lift", "OBSTACLE", 6, 1, "END_LEVEL");
        // The couch is a plain GridElement, not an obstacle, and states no size; Check therefore
        // falls back to 1 by 1 for it.
        Write("elements/couch.jsonc", R"({ "GridElement": { "id": "couch", "elementType": "DECORATION" } })");
    }
    // Writes an obstacle and remembers its size, so that Check can give the level's root cell the
    // same size as the element file.
    void Add(const std::string& id, const std::string& kind, int width, int height, const std::string& type)
    {
        Write("elements/" + id + ".jsonc",
              fmt::format(R"({{ "ObstacleGridElement": {{ "id": "{}", "elementType": "{}", "size": [{}, {}],
                              "ObstacleType": "{}" }} }})",
                          id, kind, width, height, type));
        _sizes[id] = {width, height};
    }
    /// The mistakes of a building with a lift on top and these elements, "id column row" each.
    std::string Check(const std::vector<std::string>& placed)
    {
        std::vector<std::string> cells(6 * 15, "{}");
        for (const std::string& text : placed) {
            std::istringstream words(text);
            std::string id;
            int x = 0, y = 0;
            words >> id >> x >> y;
            const Vec2Int size = _sizes.count(id) ? _sizes[id] : Vec2Int{1, 1};
            // Cells are stored row by row: column 3, row 2 is 2 * 6 + 3 = 15. Nothing checks the
            // index, so columns must be 0 to 5 and rows 0 to 14.
            cells[static_cast<std::size_t>(y * 6 + x)] = fmt::format(
                R"({{ "gridElementId": "{}", "isRoot": true, "root": {{ "x": {}, "y": {} }}, "size": {{ "x": {}, "y": {} }} }})",
                id, x, y, size.x, size.y);
        }
        std::string text;
        for (const std::string& cell : cells) {
            text += (text.empty() ? "" : ", ") + cell;
        }
        // The same path is written on each call, so a case replaces the level of the case before.
        Write("Levels/level_01.json", R"({ "width": 6, "height": 15, "cells": [)" + text + "] }");
        std::string problems;
        CheckLevels(GetEngine().GetAssets(), [&](const std::string& problem) { problems += problem + "\n"; });
        return problems;
    }

private:
    std::map<std::string, Vec2Int> _sizes;
};

TEST_F(LevelsCheckTest, ALevelThatBreaksARuleIsNamedWithCellAndRule)
{
    struct Case {
        std::vector<std::string> placed;
        const char* problem;
    };
    // An empty problem stands for a flawless building. In the others one thing is wrong: a home
    // two columns wide at column 5 would need a column 6, and with a gate in row 8 boxes land in
    // row 10. Homes at 0 and 4 with bricks at 2 and 3 fill the six columns of row 5.
    for (const Case& c : std::vector<Case>{
             {{"lift 0 14", "brick 3 3", "home 0 5", "home 4 8", "gate 0 10", "couch 0 11"}, ""},
             {{"lift 0 14", "brik 3 3"},
              "column 3, row 3: there is no element \"brik\" (did you mean \"brick\"?)"},
             {{"lift 0 14", "home 5 5"}, "column 5, row 5: \"home\" does not fit"},
             {{"lift 0 14", "home 2 5"}, "column 2, row 5: apartments stand at the left or the right wall"},
             {{"lift 0 14", "couch 4 2"}, "column 4, row 2: must be free: shed and crane stand there"},
             {{"lift 0 14", "couch 0 4"}, "column 0, row 4: furniture stands where boxes land"},
             {{"lift 0 14", "gate 0 8", "couch 3 10"}, "column 3, row 10: must be free: boxes land there"},
             {{"lift 0 14", "brick 0 5", "brick 1 5", "brick 0 6", "brick 0 4"},
              "row 5: no worker can reach"},
             {{"lift 0 14", "home 0 5", "home 4 5", "brick 2 5", "brick 3 5"},
              "obstacles cover the whole floor"},
             {{"lift 0 13"}, "a building has one lift, on top"}}) {
        const std::string problems = Check(c.placed);
        // A named problem needs to be just part of the report, so further mistakes may stand
        // beside it; a flawless building must give no text whatever.
        if (*c.problem) {
            EXPECT_NE(problems.find(c.problem), problems.npos) << c.problem << "\nis not in\n" << problems;
        } else {
            EXPECT_EQ(problems, "");
        }
    }
}

} // namespace
} // namespace Velmora::Levels
