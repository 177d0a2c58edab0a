/*
 * Runs CheckTables over small tables, levels, settings and texts written for the test and looks at
 * the problems it hands to a callback. The first test puts many mistakes into one set of files and
 * searches for pieces of the messages. The other two filter the messages and compare what is left
 * word for word and in order. The files can therefore be as bare as a mistake allows, since
 * surplus problems are ignored or filtered out.
 */
#include "data/DIGameDataInstaller.h"
#include "data/tables/TablesCheck.h"
#include "engine/scene/Localization.h"
#include "kernel/KernelTypes.h"
#include "support/EngineTest.h"

namespace Velmora::GameData {
namespace {

TEST_F(EngineTest, TheTablesCheckFindsAllMistakesAtOnce)
{
    // B has max_level 2 but one entry in dps_by_level. It also stands before A, so that level 1
    // follows level 2.
    Write("tables/workers.json",
          R"({ "B": { "level": 2, "max_level": 2, "dps_by_level": [1], "max_wokers": 3 },
                                      "A": { "level": 1, "max_level": 1, "dps_by_level": [1] } })");
    Write("tables/wokers.json", "{}");
    Write("tables/cards.json", R"({ "JANITOR": { "max_level": 1, "bonuses": [1], "level_up_fragments": [1],
                                                 "level_up_blueprints": [0], "icon": "icon_brom" } })");
    Write("tables/generators.json",
          R"({ "WORKERS_SHED": { "automated": true, "initial_level": 1, "cards": ["JANTOR"] },
                                         "FLAT": { "visual_type": "FLATT", "tag": "GARDENER" } })");
    Write("tables/generatorsLevels.json", R"({ "WORKERS_SHED": {} })");
    // The 2 of level_02 and the apartment FLAT make the id LVL_2_FLAT, for which
    // generatorsLevels.json has no row. The second value, FLATT, is no generator at all.
    Write("Levels/level_02.json", R"({ "cells": [{ "customProperties": [
        { "key": "generatorStaticId", "value": "FLAT" }, { "key": "generatorStaticId", "value": "FLATT" }] }] })");
    Write("tables/resources.json", R"({ "wood": {}, "gems": {} })");
    // The misspelt key leaves FREE_CHEST_COOLDOWN missing, and the message offers the near name as
    // the likely slip.
    Write("tables/globals.json", R"({ "FREE_CHEST_COLDOWN": {}, "FREE_CHEST_MAX_STACK": {},
                                      "WHEELBARROW_UNLOCK_OBSTACLE": { "string_value": "crat" } })");
    Write("tables/checkpoints.json", R"({ "C": { "level": 1, "bonuses": ["PROFITS", "MAX_WORKER"] } })");
    Write("tables/gachaChests.json", R"({ "TOOLBOX": {} })");
    Write("tables/obstaclesRewards.json",
          R"({ "MONEY": { "type": "RESOURCE" }, "JEMS": { "type": "RESOURCES" } })");
    Write("elements/box.jsonc", R"({ "ObstacleGridElement": {
        "id": "crate", "ObstacleType": "BASIC", "RewardType": "CHEST", "RewardId": "NOCHEST" } })");
    // Workers with max_level 2 need 2 entries, but wheelbarrows with the same max_level need 3.
    Write("tables/wheelbarrows.json", R"({ "W": { "max_level": 2, "dps_by_level": [1, 2] } })");
    // Three mistakes: 2 amounts against 1 price, amounts 5 and 5 that do not rise, and blueprint
    // for blueprints, which leaves the real currency without a price in gems.
    Write("tables/conversors.json", R"({ "C": { "sink_resource_id": "gems", "earn_resource_id": "blueprint",
        "earn_amount_intervals": [5, 5], "sink_resource_per_amount_intervals": [9] } })");
    Write("tables/timeTravels.json", R"({ "LEAP": {} })");
    // The single reward HELP is a WORKER, which is of no use to a house without room for workers.
    // No row is called DEFAULT, so that wheel is missing too.
    Write("tables/spinningWheelTables.json", R"({ "WHEEL": { "max_ad_spins": 1, "rewards": ["HELP"] } })");
    // CHEST names a gacha chest, which is no valid reward here; NONE has a currency but no amount;
    // RICH is one above the limit of 1000 gems.
    Write("tables/spinningWheelRewards.json",
          R"({ "HELP": { "reward": "WORKER" }, "CHEST": { "reward": "TOOLBOX" }, "NONE": { "reward": "GEMS" },
               "RICH": { "reward": "GEMS", "amount": 1001 } })");
    Write("sprites/icon_broom.png", "");
    AddKernelTypes(GetEngine().GetTypes());
    std::string problems;
    // CheckTables hands over one problem at a time. The line break added here lets a piece that
    // ends in one pin the end of a message.
    CheckTables(GetEngine().GetAssets(), GetEngine().GetContainer().Get<Localization>(),
                [&](const std::string& problem) { problems += problem + '\n'; });
    // The pieces may stand anywhere in the joined text and in any order. Where a message is cut in
    // two, as before the members in braces, the part between is not checked.
    for (const char* problem :
         {"tables/workers.json: workers/B: unknown key \"max_wokers\" (did you mean \"max_workers\"?)\n",
          "tables/wokers.json: ",
          "(did you mean \"workers\"?)\n",
          "tables/workers.json: A: level 1 comes after 2\n",
          "tables/workers.json: B: dps_by_level has 1 entries instead of 2\n",
          "tables/workers.json: B: Settings/WorkersSettings has no worker of level 1\n",
          "tables/cards.json: JANITOR: there is no picture \"icon_brom\" (did you mean \"icon_broom\"?)\n",
          "tables/generators.json: WORKERS_SHED: there is no card \"JANTOR\" (did you mean \"JANITOR\"?)\n",
          "tables/generators.json: FLAT: Settings/GeneratorsSettings has no \"FLATT\"\n",
          "tables/generators.json: FLAT: there is no text UI/UI_APARTMENT_GARDENER\n",
          "tables/generatorsLevels.json: LVL_2_FLAT: is missing: Levels/level_02.json has this apartment\n",
          "Levels/level_02.json: there is no generator \"FLATT\" (did you mean \"FLAT\"?)\n",
          "tables/timeTravels.json: LEAP: time_amount must be at least 1\n",
          "tables/timeTravels.json: LEAP: there is no text SHOP/LEAP\n",
          "tables/resources.json: wood: is no currency of the game\n",
          "tables/resources.json: gems: there is no text UI/UI_GEMS\n",
          "tables/resources.json: gems: Settings/CurrencyUISettings has no GEMS\n",
          "tables/resources.json: gems: Settings/PickupsSettings has no pile of GEMS\n",
          "tables/wheelbarrows.json: W: dps_by_level has 2 entries instead of 3\n",
          "tables/conversors.json: C: earn_amount_intervals and sink_resource_per_amount_intervals are not ",
          "tables/conversors.json: C: amounts and prices must rise\n",
          "tables/conversors.json: without a price in gems, blueprints cost nothing (did you mean "
          "\"blueprint\"?)",
          "tables/spinningWheelTables.json: DEFAULT: is missing: it is the wheel that players get\n",
          "tables/spinningWheelTables.json: WHEEL: has 1 rewards instead of 8\n",
          "tables/spinningWheelTables.json: WHEEL: has nothing for a house without room for workers\n",
          "tables/spinningWheelTables.json: WHEEL: turns for videos would never come back\n",
          "tables/spinningWheelRewards.json: CHEST: TOOLBOX is no currency, leap through time or WORKER\n",
          "tables/spinningWheelRewards.json: NONE: gives nothing\n",
          "tables/spinningWheelRewards.json: RICH: the server grants 1000 gems at once at most\n",
          "tables/checkpoints.json: checkpoints/C/bonuses/1: \"MAX_WORKER\" is no member of {",
          " (did you mean \"MAX_WORKERS\"?)\n",
          "tables/obstaclesRewards.json: obstaclesRewards/MONEY/type: \"RESOURCE\" is no member of {",
          " (did you mean \"RESOURCES\"?)\n",
          "tables/obstaclesRewards.json: JEMS: there is no currency \"JEMS\" (did you mean \"GEMS\"?)\n",
          "elements/box.jsonc: RewardId: there is no chest \"NOCHEST\" (there are TOOLBOX)\n",
          "tables/globals.json: WHEELBARROW_UNLOCK_OBSTACLE: there is no element \"crat\" (did you mean "
          "\"crate\"?)\n",
          "tables/globals.json: FREE_CHEST_COOLDOWN: is missing (is it \"FREE_CHEST_COLDOWN\"?)\n"}) {
        EXPECT_NE(problems.find(problem), problems.npos) << problem << "\nin\n" << problems;
    }
}

// COOK is the card with the mistakes. NURSE lacks only the text NURSE_DESC among the things a card
// needs, which shows that the same rules let correct values pass.
TEST_F(EngineTest, TheTablesCheckKnowsWhatCardsNeed)
{
    const std::string levels = R"("level_up_blueprints": [0, 5], "bonuses": [2, 3], "max_level": 2, )";
    // The 0 fragments make the second level of COOK unreachable, while 0 blueprints are accepted
    // for both cards. WORKER_DSP is no known bonus, so the bonus stays NONE, and the later
    // messages speak of NONE.
    Write("tables/cards.json", "{ \"COOK\": { " + levels + R"("level_up_fragments": [1, 0],
        "bonus_id": "WORKER_DSP", "rarity": "Rare", "card_type": "Crew", "tag": "CREW" }, "NURSE": { )" +
                                   levels + R"("level_up_fragments": [1, 2],
        "bonus_id": "PROFITS", "rarity": "COMMON", "card_type": "TENANT", "tag": "NURSE" } })");
    Write("tables/generators.json", R"({ "FLAT": { "cards": ["NURSE"] }, "ATTIC": { "cards": ["NURSE"] } })");
    // automation_level has to be a level of the card: NURSE has max_level 2, so 2 passes and 3
    // does not. COOK is refused in the first row because FLAT lists NURSE alone.
    Write("tables/generatorsLevels.json", R"({ "LVL_1_FLAT": { "card_id": "COOK", "automation_level": 1 },
        "LVL_12_FLAT": { "card_id": "NURSE", "automation_level": 3 },
        "LVL_2_FLAT": { "card_id": "NURSE", "automation_level": 2 } })");
    Write("Settings/CardsSettings.jsonc", R"({ "CardsSettings": { "cards": [{ "rarity": "COMMON" }],
                                                                  "bonuses": [{ "bonusType": "PROFITS" }] } })");
    Write("texts/CARDS/cards.json",
          R"({ "NURSE": { "ALL": "Eva" }, "CARD_TYPE_TENANT": { "ALL": "Tenants" } })");
    Write("texts/BONUSES/bonuses.json", R"({ "PROFITS_TITLE": { "ALL": "Rent" } })");
    Write("texts/UI/cards.json",
          R"({ "UI_TAG_NURSE": { "ALL": "Nurse" }, "UI_RARITY_COMMON": { "ALL": "-" } })");
    AddDataTypes(GetEngine().GetTypes());
    std::string problems;
    CheckTables(GetEngine().GetAssets(), GetEngine().GetContainer().Get<Localization>(),
                [&](const std::string& problem) {
                    // Problems that name neither card are dropped, so the test does not depend on
                    // what else the bare files lack.
                    if (problem.find("NURSE") != problem.npos || problem.find("COOK") != problem.npos) {
                        problems += problem + '\n';
                    }
                });
    // The order counts too: first the mistake met in reading a value, then the generators, their
    // levels and the cards.
    EXPECT_EQ(
        problems,
        R"(tables/cards.json: cards/COOK/bonus_id: "WORKER_DSP" is no member of {NONE, PROFITS, GLOBAL_PROFITS, PROFITS_BY_CHECKPOINT, APARTMENT_PROFITS, BOX_PROFITS, OBSTACLE_PROFITS, GENERATOR_SPEED, WHEELBARROW_PROBABILITY, MAX_WORKERS, WORKER_DPS, WORKER_PRICE, WORKER_PRICE_BY_CHECKPOINT, WORKER_SPAWN_TIME} (did you mean "WORKER_DPS"?)
tables/generators.json: ATTIC: NURSE lives in FLAT already
tables/generatorsLevels.json: LVL_1_FLAT: COOK is none of the cards of FLAT
tables/generatorsLevels.json: LVL_12_FLAT: automation_level 3 is no level of NURSE
tables/cards.json: COOK: a level without fragments can never be reached
tables/cards.json: COOK: "Crew" must be written in capitals
tables/cards.json: COOK: Settings/CardsSettings has no rarity RARE
tables/cards.json: COOK: Settings/CardsSettings has no bonus NONE
tables/cards.json: COOK: there is no text CARDS/COOK
tables/cards.json: COOK: there is no text CARDS/COOK_DESC
tables/cards.json: COOK: there is no text CARDS/CARD_TYPE_Crew
tables/cards.json: COOK: there is no text BONUSES/NONE_TITLE
tables/cards.json: COOK: there is no text UI/UI_TAG_CREW
tables/cards.json: COOK: there is no text UI/UI_RARITY_RARE
tables/cards.json: NURSE: there is no text CARDS/NURSE_DESC
)");
}

TEST_F(EngineTest, TheTablesCheckKnowsWhatBonusesMustLeave)
{
    // Each worker is judged in the building of its own level. Building 1 has 2 gates: 25 - 2 * 3 -
    // 9 = 10, which is just enough. Building 2 has 3 gates: 25 - 3 * 3 - 9 = 7. Building 3 has 2
    // again, but NURSE takes one more second: 25 - 6 - 9 - 1 = 9.
    Write("tables/workers.json", R"({ "W1": { "level": 1, "worker_spawn_time": 25 },
                                      "W2": { "level": 2, "worker_spawn_time": 25 },
                                      "W3": { "level": 3, "worker_spawn_time": 25 } })");
    // Bonuses and values pair up by place: 9 belongs to MAX_WORKERS and 3 to WORKER_SPAWN_TIME, so
    // a gate takes 3 seconds off.
    Write("tables/checkpoints.json", R"({ "C": { "level": 1, "bonuses": ["MAX_WORKERS", "WORKER_SPAWN_TIME"],
                                                 "bonuses_values": [9, 3] } })");
    // COOK counts with the 9 of its second level, not with 2, and NURSE counts from building 3 on
    // because of unlock_at_level. The GENERATOR_SPEED cards add up to 0.4 + 0.36 = 0.76, just
    // above the limit of 75 %.
    Write("tables/cards.json", R"({
        "COOK": { "bonus_id": "WORKER_SPAWN_TIME", "unlock_at_level": 1, "bonuses": [2, 9] },
        "NURSE": { "bonus_id": "WORKER_SPAWN_TIME", "unlock_at_level": 3, "bonuses": [1] },
        "FAIRY": { "bonus_id": "GENERATOR_SPEED", "bonuses": [0.2, 0.4] },
        "ELF": { "bonus_id": "GENERATOR_SPEED", "bonuses": [0.36] } })");
    Write("elements/gate.jsonc",
          R"({ "ObstacleGridElement": { "id": "gate", "RewardType": "CHECKPOINT" } })");
    // One gate fills two cells, and its root alone counts. If both did, building 1 would lose 12
    // seconds to its gates instead of 6.
    const std::string gate = R"({ "gridElementId": "gate", "isRoot": true }, { "gridElementId": "gate" })";
    Write("Levels/level_01.json", "{ \"cells\": [" + gate + "," + gate + "] }");
    Write("Levels/level_02.json", "{ \"cells\": [" + gate + "," + gate + "," + gate + "] }");
    Write("Levels/level_03.json", "{ \"cells\": [" + gate + "," + gate + "] }");
    AddDataTypes(GetEngine().GetTypes());
    AddKernelTypes(GetEngine().GetTypes());
    std::string problems;
    CheckTables(GetEngine().GetAssets(), GetEngine().GetContainer().Get<Localization>(),
                [&](const std::string& problem) {
                    if (problem.find(" at most") != problem.npos || problem.find(" needed") != problem.npos) {
                        problems += problem + '\n';
                    }
                });
    EXPECT_EQ(
        problems,
        R"(tables/workers.json: W2: barriers and cards leave 7 seconds of worker_spawn_time in building 2, 10 are needed
tables/workers.json: W3: barriers and cards leave 9 seconds of worker_spawn_time in building 3, 10 are needed
tables/cards.json: GENERATOR_SPEED: all cards together take 76 % of the time off, 75 % at most
)");
}

} // namespace
} // namespace Velmora::GameData
