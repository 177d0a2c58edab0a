/*
 * Tests how settings choose a look when the exact one is missing: workers go by level, pickups by
 * a first and a second id and then the DEFAULT entry, and cards by rarity with no substitute. The
 * settings files are written first, then read through the engine's assets; the templates A and B
 * serve only to tell by name which entry was chosen.
 */
#include "data/DIGameDataInstaller.h"
#include "data/looks/VisualSettings.h"
#include "support/EngineTest.h"

namespace Velmora {
namespace {

TEST_F(EngineTest, LooksAreFoundByTheNearestNameThatHasOne)
{
    Write("A.jsonc", R"({ "name": "A" })");
    Write("B.jsonc", R"({ "name": "B" })");
    Write("Settings/WorkersSettings.jsonc", R"({ "WorkersSettings": { "visualsSettings": [
        { "level": 1, "visual": { "template": "A" } }, { "level": 2, "visual": { "template": "B" } }] } })");
    Write("Settings/PickupsSettings.jsonc", R"({ "PickupsSettings": { "visualsSettings": [
        { "id": "DEFAULT", "visual": { "template": "A" } }, { "id": "gems", "visual": { "template": "B" } }] } })");
    Write("Settings/CardsSettings.jsonc", R"({ "CardsSettings": { "cards": [{ "rarity": "RARE" }] } })");
    AddDataTypes(GetEngine().GetTypes());
    Assets& assets = GetEngine().GetAssets();

    const auto workers = WorkersSettings::GetSettings(assets);
    // Looks exist for levels 1 and 2. Level 0 lies below both and gets the lowest, A; level 12
    // lies above and gets the highest, B.
    for (const auto& [level, name] : {std::pair(0, "A"), {1, "A"}, {2, "B"}, {12, "B"}}) {
        EXPECT_EQ(workers->GetVisual(level)->Name(), name) << level;
    }
    const auto pickups = PickupsSettings::GetSettings(assets);
    // WORKER has no entry, so the second id decides. Below, gems comes first and wins at once, and
    // with neither id known the DEFAULT entry gives A.
    EXPECT_EQ(pickups->GetVisual("WORKER", "gems")->Name(), "B");
    EXPECT_EQ(pickups->GetVisual("gems", "money")->Name(), "B");
    EXPECT_EQ(pickups->GetVisual("WORKER", "money")->Name(), "A");
    const auto cards = CardsSettings::GetSettings(assets);
    // The result points into the list itself and is no copy, so it is of no use once the list
    // changes, as SetupFirstTime does below by emptying it.
    EXPECT_EQ(cards->GetCardSettings(eCardRarity::RARE), &cards->cards[0]);
    EXPECT_EQ(cards->GetCardSettings(eCardRarity::EPIC), nullptr);
    EXPECT_FALSE(WorkersSettings().GetVisual(1)) << "without any looks, too";
    cards->SetupFirstTime();
    EXPECT_TRUE(cards->cards.empty());
}

} // namespace
} // namespace Velmora
