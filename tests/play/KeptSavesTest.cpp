/*
 * Feeds kept saves to the running game and checks that nothing the player owned goes missing. Each
 * save is parsed directly and also written as the game's local save; later the game generates a
 * model of its own. BelongingsIn flattens both models into maps from a name to a text, and
 * ExpectAll compares the two. The second test plays on from one save into the next building before
 * it compares.
 */
#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <map>

#include "economy/currencies/CurrenciesPorts.h"
#include "engine/files/Files.h"
#include "engine/files/Json.h"
#include "engine/scene/Scenes.h"
#include "support/GameTest.h"
#include "world/camera/CameraPorts.h"
#include "world/game/GameSystem.h"
#include "world/persistence/SavedParts.h"

namespace Velmora::Save {
namespace {

/// What the player would miss, by its name.
std::map<std::string, std::string> BelongingsIn(const GamePersistentModelBase& model)
{
    // A reference cast, so a model of another type throws std::bad_cast here instead of yielding
    // an empty list.
    const auto& save = dynamic_cast<const SavePersistentModel&>(model);
    std::map<std::string, std::string> belongings;
    // Appends each amount with a space behind it, so entries that share a name are joined in
    // order: amounts 2 and then 3 under one name give "2 3 ". A lost or changed duplicate
    // therefore still shows up.
    const auto add = [&](const std::string& name, const auto&... amounts) {
        ((belongings[name] += fmt::format("{} ", amounts)), ...);
    };
    add("building", save.levels.level);
    for (const auto& currency : save.levels.currencies.models) {
        // Rounded up on both sides of the comparison: a kept 4.2 and a present 5 both read "5".
        add(currency.currencyType, std::ceil(currency.amount)); // once there were parts of blueprints
    }
    for (const auto& change : save.levels.currencies.premiumChanges) {
        add(change.number, change.currencyType, change.amount,
            change.purchase ? change.purchase->cardId : "");
    }
    for (const auto& obstacle : save.levels.obstacles.models) {
        // Only obstacles whose state has changed are listed, so one that is still active in the
        // kept save makes no demand on the game.
        if (obstacle.state != Obstacles::ObstacleState::Active) {
            add(obstacle.id, EnumText(obstacle.state));
        }
    }
    for (const auto& home : save.levels.generators.models) {
        add(home.id, home.level, home.automated);
    }
    for (const auto& pickup : save.levels.pickups.models) {
        add(pickup.id, pickup.rewardId, std::ceil(pickup.amount));
    }
    for (const auto& worker : save.levels.workers.models) {
        add(worker.id, worker.level);
    }
    for (const auto& wheelbarrow : save.levels.wheelbarrows.models) {
        add(wheelbarrow.id, wheelbarrow.level);
    }
    if (const auto& box = save.levels.mysteryBoxes.currentMysteryBox) {
        add(box->id, box->staticModelId, box->amount);
    }
    for (const std::string& owner : save.levels.openedChests) {
        add("chest of " + owner, "opened");
    }
    for (const auto& card : save.cards.models) {
        add(card.id, card.level, card.fragments, card.cardChecked);
    }
    for (const auto& bonus : save.bonuses.timedBonuses) {
        add(bonus.bonusId, bonus.sourceId);
    }
    for (const auto& leap : save.timeTravels.timeTravels) {
        add(leap.id, leap.amount);
    }
    for (const auto& offer : save.offers.models) {
        add(offer.id, offer.purchasesCount);
    }
    add("no adverts", save.videos.hasNoAds);
    if (!save.spinningWheel.rewardTableId.empty()) { // else there was none yet
        add("turns of the wheel", save.spinningWheel.lastDailySpinTimestamp,
            save.spinningWheel.availableAdSpins);
    }
    for (const auto& field : save.spinningWheel.rewards) {
        add("field " + field.rewardStaticId, field.amount);
    }
    if (save.freeGachaChests) {
        add("free chests", save.freeGachaChests->chestsCounter, save.freeGachaChests->availableDequeues);
    }
    for (const std::string& lesson : save.tutorials.completedTutorials) {
        add(lesson, "learned");
    }
    for (const auto& [account, purchases] : save.purchases.granted) {
        for (const auto& [purchase, count] : purchases) {
            add(account + ' ' + purchase, count);
        }
    }
    return belongings;
}

class KeptSavesTest : public GameTest {
protected:
    // Compares in one direction: each belonging of the kept save must be there now with the very
    // same text, while new ones may appear freely. Even a gain in something already owned fails,
    // so nothing may be earned between loading and comparing.
    static void ExpectAll(const GamePersistentModelBase& kept, const GamePersistentModelBase& now)
    {
        const auto belongings = BelongingsIn(now);
        for (const auto& [belonging, amount] : BelongingsIn(kept)) {
            const auto found = belongings.find(belonging);
            EXPECT_EQ(found == belongings.end() ? "gone" : found->second, amount) << belonging;
        }
    }
    /// Without the building's scene yet.
    void GoOnFrom(const std::string& text, const SavePersistentModel& kept)
    {
        // The old game stops before its folder is emptied, and both files are in place before
        // Load, so the new game starts from this save alone.
        Stop();
        std::filesystem::remove_all(folder.Path());
        WriteFile(folder.Path() / "Save/LocalSave.json", text);
        // What the server has yet to count stays so, or cards would rise meanwhile.
        WriteFile(folder.Path() / "server/limits.json", R"({ "grantAnHour": 0 })");
        // The start is set to the save's own time, so that no absence lies between. The 64-bit
        // factor keeps the product from overflowing: 1,700,000,000 becomes 1,700,000,000,000, far
        // beyond 32 bits.
        timeOfStart = kept.timestamp * std::int64_t{1000};
        Load();
    }

    const std::filesystem::path saves = VELMORA_CONTENT "/../tests/saves";
};

/// `src/world/persistence` says what to do when this fails, and how to keep another save.
TEST_F(KeptSavesTest, PlayersOfEveryVersionFindAllThatWasTheirs)
{
    for (const std::string& name : ListFiles(saves)) {
        SCOPED_TRACE(name);
        const std::string text = *ReadFile(saves / name);
        SavePersistentModel kept;
        std::string forgotten;
        // A field that can't be read would be missing from the kept model and so never be
        // compared; collecting the problems makes the test fail on it instead.
        ReadJson(text, kept, [&](const std::string& problem) { forgotten += problem + '\n'; });
        EXPECT_EQ(forgotten, "");

        GoOnFrom(text, kept);
        Game::GameSystem* game = nullptr;
        // The assignment in the condition is meant: the wait ends once the system is found, and
        // the game can be paused right away.
        player->WaitUntil([&] { return (game = engine->GetScenes().FindAny<Game::GameSystem>()); }, 60,
                          "the building");
        game->Pause(); // so that nothing is earned meanwhile
        player->Wait(2);
        ExpectAll(kept, *Get<SavedParts>().GeneratePersistentModel());
    }
}

/// When this save was made, the third building was the last one.
TEST_F(KeptSavesTest, WhoeverWaitedBehindTheThirdLiftTakesEverythingLastingToTheFourthBuilding)
{
    const std::string text = *ReadFile(saves / "2026-12-24-third-lift.json");
    SavePersistentModel kept;
    ReadJson(text, kept);
    GoOnFrom(text, kept);
    player->Wait(2);
    Building();
    Get<OstCamera::IOstCameraSystem>().SetPanZPosition(100);
    player->Wait(1);
    player->Tap("Cell_28_2");
    player->Wait(0.5);
    player->Tap("NextLevelButton");
    player->WaitUntil([&] { return engine->GetScenes().Find("GoOnButton"); }, 20, "the building's chest");
    OpenChest();
    player->WaitUntil([&] { return engine->GetScenes().Find("ContinueButton"); }, 20, "the doctor's card");
    player->Tap("ContinueButton");
    player->Wait(1);

    // Held in a variable because the reference below points into it and is used to the end of the
    // test.
    const auto model = Get<SavedParts>().GeneratePersistentModel();
    auto& now = dynamic_cast<SavePersistentModel&>(*model);
    EXPECT_EQ(now.levels.level, 4);
    EXPECT_GT(Get<Currencies::ICurrenciesSystem>().GetAmount("blueprints"), 115) << "and those of the chest";
    // The chest may have added to the cards, so each may only have stayed or grown. The ASSERT
    // ends the test before a missing card would be dereferenced.
    for (const auto& card : kept.cards.models) {
        const auto found = std::ranges::find(now.cards.models, card.id, &Cards::CardPersistentModel::id);
        ASSERT_NE(found, now.cards.models.end()) << card.id;
        EXPECT_GE(found->level, card.level) << card.id;
        EXPECT_GE(found->fragments, card.fragments) << card.id;
    }
    // Cards were checked above, and the rest of the levels belongs to the building left behind.
    // Emptied on both sides, they give equal entries, and everything else must match exactly.
    now.cards = kept.cards = {};
    now.levels = kept.levels = {};
    ExpectAll(kept, now);
}

} // namespace
} // namespace Velmora::Save
