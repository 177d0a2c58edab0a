#include <fmt/format.h>

#include <cmath>
#include <map>

#include "engine/files/Files.h"
#include "engine/files/Json.h"
#include "engine/scene/Scenes.h"
#include "support/GameTest.h"
#include "world/game/GameSystem.h"
#include "world/persistence/SavedParts.h"

namespace Velmora::Save {
namespace {

/// What the player would miss, by its name.
std::map<std::string, std::string> BelongingsIn(const GamePersistentModelBase& model)
{
    const auto& save = dynamic_cast<const SavePersistentModel&>(model);
    std::map<std::string, std::string> belongings;
    const auto add = [&](const std::string& name, const auto&... amounts) {
        ((belongings[name] += fmt::format("{} ", amounts)), ...);
    };
    add("building", save.levels.level);
    for (const auto& currency : save.levels.currencies.models) {
        add(currency.currencyType, std::ceil(currency.amount)); // once there were parts of blueprints
    }
    for (const auto& obstacle : save.levels.obstacles.models) {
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

using KeptSavesTest = GameTest;

/// `src/world/persistence` says what to do when this fails, and how to keep another save.
TEST_F(KeptSavesTest, PlayersOfEveryVersionFindAllThatWasTheirs)
{
    const std::filesystem::path saves = VELMORA_CONTENT "/../tests/saves";
    for (const std::string& name : ListFiles(saves)) {
        SCOPED_TRACE(name);
        const std::string text = *ReadFile(saves / name);
        SavePersistentModel kept;
        std::string forgotten;
        ReadJson(text, kept, [&](const std::string& problem) { forgotten += problem + '\n'; });
        EXPECT_EQ(forgotten, "");

        Stop();
        std::filesystem::remove_all(folder.Path());
        WriteFile(folder.Path() / "Save/LocalSave.json", text);
        timeOfStart = kept.timestamp * std::int64_t{1000};
        Load();
        Game::GameSystem* game = nullptr;
        player->WaitUntil([&] { return (game = engine->GetScenes().FindAny<Game::GameSystem>()); }, 60,
                          "the building");
        game->Pause(); // so that nothing is earned meanwhile
        player->Wait(2);
        const auto now = BelongingsIn(*Get<SavedParts>().GeneratePersistentModel());
        for (const auto& [belonging, amount] : BelongingsIn(kept)) {
            EXPECT_EQ(now.contains(belonging) ? now.at(belonging) : "gone", amount) << belonging;
        }
    }
}

} // namespace
} // namespace Velmora::Save
