/*
 * Plays mystery boxes in the whole running game: a box of a named kind is put down through the
 * boxes system, the cell under it is tapped, and the currencies, workers, wheelbarrows and pickups
 * are compared afterwards. The fixture starts the game in its constructor, so a test can drop a
 * box at once. Touching reads the cell from the box's model, so a box has to lie there first. Some
 * tests start the game again halfway to see that a box is restored as it was.
 */
#include "data/save/SavePorts.h"
#include "data/tables/OstGameStaticModel.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "economy/pickups/PickupsPorts.h"
#include "economy/wheelbarrows/WheelbarrowsPorts.h"
#include "economy/workers/WorkersPorts.h"
#include "engine/scene/Scenes.h"
#include "monetization/mysteryboxes/MysteryBoxesPorts.h"
#include "support/GameTest.h"
#include "tutorial/textcommands/TextCommandPorts.h"
#include "world/checkpoints/CheckpointsUseCases.h"
#include "world/obstacles/ObstaclesPorts.h"

namespace Velmora::MysteryBoxes {
namespace {

/// Boxes in the whole game, touched as a player would.
class MysteryBoxesTest : public GameTest {
protected:
    MysteryBoxesTest() { Start(); }
    IMysteryBoxesSystem& Boxes() { return Get<IMysteryBoxesSystem>(); }
    void Drop(const char* kind)
    {
        Boxes().CreateMysteryBox(*Get<GameData::OstGameStaticModel>().mysteryBoxes.Find(kind));
        player->Wait(1.5);
    }
    void Touch()
    {
        // The position is read before the tap, while the box still exists. Cells are named with
        // the row first: a box at x 2, y 5 is tapped as "Cell_5_2".
        const Vec2Int cell = Boxes().MysteryBox()->Model().GridPosition;
        player->Tap("Cell_" + std::to_string(cell.y) + "_" + std::to_string(cell.x));
        player->Wait(0.6);
    }
    double Has(const char* currency) { return Get<Currencies::ICurrenciesSystem>().GetAmount(currency); }
    std::size_t Lying() { return Get<Pickups::IPickupsSystem>().Pickups().size(); }
};

TEST_F(MysteryBoxesTest, ATapBringsWhatIsInIt)
{
    Drop("BLUEPRINTS");
    const double plans = Boxes().MysteryBox()->Model().Amount;
    // Both 1 and 2 are valid, so the amount is read from the box and the balance is later compared
    // with that.
    EXPECT_TRUE(plans == 1 || plans == 2) << plans;
    Touch();
    EXPECT_EQ(Has("blueprints"), plans);

    auto& workers = Get<Workers::IWorkersSystem>();
    Drop("WORKER");
    // The worker doesn't exist yet, but the closed box already counts as one. After the tap the
    // total is still 1: the reserved place has become a real worker, on the cell where the box
    // lay.
    EXPECT_EQ(workers.TotalWorkersCount(), 1) << "its place is taken already";
    const Vec2Int cell = Boxes().MysteryBox()->Model().GridPosition;
    Touch();
    ASSERT_EQ(workers.Workers().size(), 1u);
    EXPECT_EQ(workers.Workers()[0]->Model().GridPosition, cell);
    EXPECT_EQ(workers.TotalWorkersCount(), 1);

    auto& rewards = Get<IMysteryBoxesRewardsService>();
    EXPECT_FALSE(rewards.IsRewardAvailable(eMysteryBoxReward::WHEELBARROW))
        << "only from the second building on";
    // The wheelbarrow below is expected at level 4, the level given to this worker. Drop names the
    // kind itself, so the box comes although its reward has just been reported as not available.
    workers.CreateWorkerWithLevel(4, {3, 3});
    Drop("WHEELBARROW");
    Touch();
    ASSERT_EQ(Get<Wheelbarrows::IWheelbarrowsSystem>().Wheelbarrows().size(), 1u);
    EXPECT_EQ(Get<Wheelbarrows::IWheelbarrowsSystem>().Wheelbarrows()[0]->Model().Level, 4);
    EXPECT_EQ(Lying(), 0u);
}

TEST_F(MysteryBoxesTest, ABoxThatNeedsAVideoIsOpenedOrGivenUpOnceAndSurvivesAnEndInBetween)
{
    Get<Currencies::ICurrenciesSystem>().ResetToInitial("money");
    Drop("MONEY_LARGE");
    const std::string id = Boxes().MysteryBox()->Model().Id;
    const double amount = Boxes().MysteryBox()->Model().Amount;
    const Vec2Int cell = Boxes().MysteryBox()->Model().GridPosition;
    EXPECT_GT(amount, 10);
    Touch();
    EXPECT_NE(engine->GetScenes().Find("WatchVideoButton"), nullptr);
    Start(); // while its menu is open
    ASSERT_TRUE(Boxes().HasMysteryBox());
    EXPECT_EQ(Boxes().MysteryBox()->Model().Id, id);
    EXPECT_EQ(Boxes().MysteryBox()->Model().GridPosition, cell);
    // One pickup, not two: the restored box must be neither lost nor laid down twice.
    EXPECT_EQ(Lying(), 1u);

    const double before = Has("money");
    Touch();
    WatchVideo();
    player->Wait(1);
    EXPECT_GE(Has("money"), before + amount);
    // The two bounds prove a single payment while leaving room for other income during the wait.
    // With 100 before and a box of 50, anything from 150 to just under 200 passes.
    EXPECT_LT(Has("money"), before + 2 * amount);
    EXPECT_FALSE(Boxes().HasMysteryBox());
    EXPECT_EQ(engine->GetScenes().Find("WatchVideoButton"), nullptr);

    const double rich = Has("money");
    Drop("MONEY_LARGE");
    Touch();
    // Leaving the menu without the video gives the box up: it and its pickup are gone, and the
    // money grows by less than a box would bring.
    player->Back();
    player->Wait(0.6);
    EXPECT_FALSE(Boxes().HasMysteryBox());
    EXPECT_EQ(Lying(), 0u);
    EXPECT_LT(Has("money"), rich + amount);
}

TEST_F(MysteryBoxesTest, ALessonGetsTheBoxThatItNamesHoweverManyThereWere)
{
    const auto& groups = Get<GameData::OstGameStaticModel>().mysteryBoxGroups;
    // Opens as many boxes as the first group's max_boxes allows, so that the command below has to
    // bring its box regardless of that count.
    for (int box = 0; box < groups.begin()->second->max_boxes; ++box) {
        Drop("MONEY_SMALL");
        Touch();
    }
    Get<TextCommands::ITxtCommandEngine>().Launch("MYSTERY_BOX WHEELBARROW", {}, "TRY");
    EXPECT_EQ(Boxes().MysteryBox()->Model().StaticModel->id, "WHEELBARROW");
}

TEST_F(MysteryBoxesTest, TheBoxGoesUpWithTheCrane)
{
    Drop("WORKER");
    const Vec2Int cell = Boxes().MysteryBox()->Model().GridPosition;
    Get<Obstacles::IObstaclesSystem>().Find("OBSTACLE_0_9")->MarkAsDestroyed();
    Get<Checkpoints::CheckpointsUseCases>().CheckpointUnlocked("OBSTACLE_0_9", {0, 9});
    // The first round checks the move by eight rows, from y 1 to y 9 for example, and the second
    // one what was saved and loaded. A shift applied again while loading would show up as y 17.
    // The pickup has to move together with the box's model.
    for (int start = 0; start < 2; ++start) {
        const Vec2Int now = Boxes().MysteryBox()->Model().GridPosition;
        EXPECT_EQ(now, (cell + Vec2Int{0, 8}));
        EXPECT_EQ(Get<Pickups::IPickupsSystem>().Pickups().at(0)->Model().GridPosition, now);
        Get<Save::ISaveService>().Save(nullptr);
        Start();
    }
}

} // namespace
} // namespace Velmora::MysteryBoxes
