#include "data/tables/TablesCheck.h"
#include "support/EngineTest.h"

namespace Velmora::GameData {
namespace {

TEST_F(EngineTest, TheTablesCheckFindsAllMistakesAtOnce)
{
    Write("tables/workers.json",
          R"({ "B": { "level": 2, "max_level": 2, "dps_by_level": [1], "max_wokers": 3 },
                                      "A": { "level": 1, "max_level": 1, "dps_by_level": [1] } })");
    Write("tables/wokers.json", "{}");
    Write("tables/cards.json", R"({ "JANITOR": { "max_level": 1, "bonuses": [1], "level_up_fragments": [1],
                                                 "level_up_blueprints": [0], "icon": "icon_brom" } })");
    Write("tables/generators.json",
          R"({ "WORKERS_SHED": { "automated": true, "initial_level": 1, "cards": ["JANTOR"] },
                                         "FLAT": {} })");
    Write("tables/generatorsLevels.json", R"({ "WORKERS_SHED": {} })");
    Write("Levels/level_02.json", R"({ "cells": [{ "customProperties": [
        { "key": "generatorStaticId", "value": "FLAT" }, { "key": "generatorStaticId", "value": "FLATT" }] }] })");
    Write("tables/resources.json", R"({ "wood": {} })");
    Write("tables/globals.json", R"({ "FREE_CHEST_COLDOWN": {}, "FREE_CHEST_MAX_STACK": {} })");
    Write("sprites/icon_broom.png", "");
    std::string problems;
    CheckTables(GetEngine().GetAssets(), [&](const std::string& problem) { problems += problem + '\n'; });
    for (const char* problem :
         {"tables/workers.json: workers/B: unknown key \"max_wokers\" (did you mean \"max_workers\"?)\n",
          "tables/wokers.json: ", "(did you mean \"workers\"?)\n",
          "tables/workers.json: A: level 1 comes after 2\n",
          "tables/workers.json: B: dps_by_level has 1 entries instead of 2\n",
          "tables/cards.json: JANITOR: there is no picture \"icon_brom\" (did you mean \"icon_broom\"?)\n",
          "tables/generators.json: WORKERS_SHED: there is no card \"JANTOR\" (did you mean \"JANITOR\"?)\n",
          "tables/generatorsLevels.json: LVL_2_FLAT: is missing: Levels/level_02.json has this apartment\n",
          "Levels/level_02.json: there is no generator \"FLATT\" (did you mean \"FLAT\"?)\n",
          "tables/resources.json: wood: is no currency of the game\n",
          "tables/globals.json: FREE_CHEST_COOLDOWN: is missing (is it \"FREE_CHEST_COLDOWN\"?)\n"}) {
        EXPECT_NE(problems.find(problem), problems.npos) << problem << "\nin\n" << problems;
    }
}

} // namespace
} // namespace Velmora::GameData
