/*
 * Runs the chest check over a small set of tables with one kind of mistake per chest and compares
 * the complaints, in their order, with the expected text. The tables are written to files first,
 * then the data types are added, and the check hands each problem to a callback that sorts it.
 * Complaints about templates, names and pictures are kept out of the text, since these tables
 * bring none of them.
 */
#include "data/DIGameDataInstaller.h"
#include "engine/scene/Localization.h"
#include "monetization/chests/ChestsCheck.h"
#include "support/EngineTest.h"

namespace Velmora::GachaChests {
namespace {

TEST_F(EngineTest, TheChestsCheckNamesWhatPlayersWouldMiss)
{
    Write("Levels/level_01.json", "{}");
    Write("tables/globals.json", R"({ "GACHA_CHEST_ROUND_PROBABILITY": { "float_value": 0.3 },
                                      "GACHA_CHEST_ROUND_TRESHOLD": { "float_value": 0.5 } })");
    Write("tables/cards.json", R"({ "COOK": { "rarity": "COMMON" }, "NURSE": { "rarity": "COMMON" } })");
    Write("Settings/RewardsUISettings.jsonc", "{ \"RewardsUISettings\": {} }");
    Write("tables/endLevel.json", R"({ "1": { "chest_reward": "EMPTY" } })");
    // All factors are 0, so the amounts are the constants alone, whatever the building. The factor
    // lists have two entries and therefore fit chests with two rewards.
    const auto chest = [](const std::string& id, const std::string& rewards, const std::string& least,
                          const std::string& most, const std::string& more = "") {
        return "\"" + id + "\": { \"free_cycle\": -1, \"rewards\": [" + rewards +
               "], \"min_factor\": [[0], [0]], \"max_factor\": [[0], [0]], \"min_constant\": [" + least +
               "], \"max_constant\": [" + most + "]" + more + " }";
    };
    // The upper end of a range is not drawn itself: GEMS up to 1001 in EMPTY pass as 1000 at most,
    // while 1002 in RICH is reported. TWICE names COOK, which its CARDS could deal as well.
    Write("tables/gachaChests.json",
          "{" + chest("EMPTY", R"("MONEY", "GEMS")", "[0], [1]", "[5], [1001]") + "," +
              chest("RICH", R"("GEMS", "COOOK")", "[1], [1]", "[1002], [1]") + "," +
              chest("TWICE", R"("CARDS", "COOK")", "[4], [1]", "[4], [1]") + "," +
              chest("FEW", R"("BLUEPRINTS", "CARDS")", "[1], [1]", "[1], [1]",
                    R"(, "total_cards": [2, 1], "cards_probabilities": [0.1, 0.9])") +
              R"(, "SHORT": { "rewards": ["MONEY"] } })");
    std::string problems;
    int kindsWithoutTemplate = 0;
    AddDataTypes(GetEngine().GetTypes());
    CheckChests(GetEngine().GetAssets(), GetEngine().GetContainer().Get<Localization>(),
                [&](const std::string& problem) {
                    // Missing templates are only counted; a missing name or picture is dropped
                    // without a trace.
                    if (problem.find("needs a RewardTemplate") != problem.npos) {
                        ++kindsWithoutTemplate;
                    } else if (problem.find("needs a name") == problem.npos &&
                               problem.find("no picture") == problem.npos) {
                        problems += problem + '\n';
                    }
                });
    EXPECT_EQ(problems, R"(tables/gachaChests.json: EMPTY: MONEY of 0 to 5 in building 1
tables/gachaChests.json: RICH: COOOK is no card, currency or leap through time (did you mean "COOK"?)
tables/gachaChests.json: RICH: the server grants 1000 gems at once at most
tables/gachaChests.json: TWICE: chance could deal COOK a second time
tables/gachaChests.json: FEW: 1 fragments are too few for 2 cards of rarity 0
tables/gachaChests.json: SHORT: rewards, min_factor, max_factor, min_constant and max_constant are not equally long
tables/endLevel.json: 1: the money of EMPTY would be gone at once: a new building starts with new money
)");
    EXPECT_EQ(kindsWithoutTemplate, 7);
    TakeLog();
}

} // namespace
} // namespace Velmora::GachaChests
