/*
 * Checks that a card, once found or raised, reaches the systems whose numbers it changes. One test
 * writes its own card for each listed bonus into the static tables, then reads the number from the
 * system concerned before and after the card arrives. The other two go through the card use cases:
 * opening a home brings its tenant, and a level is paid for in fragments and blueprints. Cards
 * have to be in the tables before the card system is initialized, and a save has to lie on disk
 * before the game starts.
 */
#include "data/tables/OstGameStaticModel.h"
#include "economy/bonuses/BonusesPorts.h"
#include "economy/cards/CardsUseCases.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "economy/generators/GeneratorsUseCases.h"
#include "economy/pickups/PickupsPorts.h"
#include "economy/workers/WorkersPorts.h"
#include "engine/files/Files.h"
#include "monetization/mysteryboxes/MysteryBoxesPorts.h"
#include "support/GameTest.h"
#include "world/levels/LevelsPorts.h"
#include "world/obstacles/ObstaclesPorts.h"

namespace Velmora::Cards {
namespace {

/// The second building, with both of its checkpoints passed and its first two apartments open.
class CardsBonusesTest : public GameTest {
protected:
    void SetUp() override
    {
        WriteFile(folder.Path() / "Save/LocalSave.json", R"({ "timestamp": 5, "levels": { "level": 2,
            "obstacles": { "models": [{ "id": "OBSTACLE_0_9", "state": 2 }, { "id": "OBSTACLE_0_18", "state": 2 }] },
            "generators": { "models": [{ "id": "GENERATOR_4_6" }, { "id": "GENERATOR_0_14" }] } } })");
        Start();
        // Money becomes the only random reward, so two obstacles broken one after the other can be
        // compared by the amounts they leave behind.
        for (const auto& [id, reward] : Tables().obstaclesRewards) {
            reward->probability = id == "MONEY" ? 1 : 0;
            reward->max_amount = 1e6; // next to which nothing is lost by rounding
        }
    }
    GameData::OstGameStaticModel& Tables() { return Get<GameData::OstGameStaticModel>(); }
    Workers::IWorkersSystem& Workers() { return Get<Workers::IWorkersSystem>(); }

    /// Only a tenant makes a home better.
    static std::string CardOf(eBonus bonusId)
    {
        // TEACHER lives in GENERATOR_4_6 in this building, so the card for PROFITS has to bear
        // that id. The other cards may have any id and take the name of their bonus.
        return bonusId == eBonus::PROFITS ? "TEACHER" : EnumText(bonusId);
    }
    // One level at the price of one fragment: a single AddFragments call then switches the whole
    // bonus on, without a separate LevelUp.
    void MakeCard(eBonus bonusId, float bonus)
    {
        GameData::GameCardStaticModel& row = Tables().cards.Make(CardOf(bonusId));
        row.bonus_id = bonusId;
        row.max_level = 1;
        row.level_up_fragments = {1};
        row.bonuses = {bonus};
    }
    double RentOf(const char* home)
    {
        return Get<Generators::IGeneratorsSystem>().Find(home)->GetGenerationWithBonuses();
    }
    double Cycle()
    {
        return Get<Generators::IGeneratorsSystem>().Find("GENERATOR_4_6")->GetGenerationDurationWithBonuses();
    }
    // The blow is far larger than any health, so the obstacle breaks at once and its pickup lies
    // on the same cell. A second call passes over the broken one and takes the next that is
    // active.
    double MoneyUnderAnObstacle()
    {
        for (Obstacles::IObstacleController* obstacle : Get<Obstacles::IObstaclesSystem>().Obstacles()) {
            if (obstacle->Model().IsActive() &&
                obstacle->Model().StaticModel->RewardType == eObstacleReward::RANDOM) {
                obstacle->ApplyDamage(1e9);
                return Get<Pickups::IPickupsSystem>().Find(obstacle->Model().GridPosition)->Model().Amount;
            }
        }
        return 0;
    }
    // Compares the health of one obstacle before and after a tick of one second, so damage left
    // from an earlier call does not matter. The worker is removed again to keep the next reading
    // free of its work. Its id is passed as a separate string, which does not depend on the model
    // being removed.
    double DamageInASecond()
    {
        Obstacles::IObstacleController& lift = *Get<Obstacles::IObstaclesSystem>().Find("OBSTACLE_0_26");
        const double health = lift.Model().CurrentHealth;
        Workers::IWorkerController& worker = *Workers().CreateWorkerWithLevel(1, {3, 1});
        worker.SetWorkingOn(lift.Model().Id);
        Workers().Tick(1);
        Workers().RemoveWorkerController(std::string(worker.Model().Id));
        return health - lift.Model().CurrentHealth;
    }
    double MoneyInABox()
    {
        GameData::GameMysteryBoxStaticModel kind;
        kind.reward = eMysteryBoxReward::MONEY;
        kind.max_base_amount = 1e6;
        return Get<MysteryBoxes::IMysteryBoxesRewardsService>().CalculateRewardAmount({"", &kind, 0, {}});
    }
    // A base of 4 with a bonus of 0.25 should be read as 4 * 1.25 = 5.
    double ChanceOfAWheelbarrow()
    {
        GameData::GameMysteryBoxStaticModel kind;
        kind.reward = eMysteryBoxReward::WHEELBARROW;
        kind.probability = {4};
        return Get<MysteryBoxes::IMysteryBoxesDataService>().GetProbability(kind, 0);
    }
};

TEST_F(CardsBonusesTest, EachIsSeenByTheSystemThatItMakesBetter)
{
    struct Case {
        eBonus bonusId;
        float bonus;
        std::function<double()> read;
        // The expected value is the old one times factor plus summand. A bonus that adds has
        // factor 1, as the three extra workers do, and one that multiplies has summand 0.
        double factor, summand;
    };
    // Two checkpoints are passed, so the bonuses by checkpoint count twice: profits grow by 3 * 2
    // = 6, and the price of a worker falls to 1 / (2 * 2) = 0.25. A speed of 0.25 shortens the
    // cycle to 1 - 0.25 = 0.75, while a share such as 0.5 gives 1 + 0.5 = 1.5.
    const Case cases[] = {
        {eBonus::PROFITS, 2, [&] { return RentOf("GENERATOR_4_6"); }, 2, 0},
        {eBonus::GLOBAL_PROFITS, 1.5f, [&] { return RentOf("GENERATOR_0_14"); }, 1.5, 0},
        {eBonus::PROFITS_BY_CHECKPOINT, 3, [&] { return RentOf("GENERATOR_0_14"); }, 6, 0},
        {eBonus::WORKER_PRICE_BY_CHECKPOINT, 2, [&] { return Workers().GetNextWorkerCost(); }, 0.25, 0},
        {eBonus::GENERATOR_SPEED, 0.25f, [&] { return Cycle(); }, 0.75, 0},
        {eBonus::OBSTACLE_PROFITS, 0.5f, [&] { return MoneyUnderAnObstacle(); }, 1.5, 0},
        {eBonus::MAX_WORKERS, 3, [&] { return Workers().MaxWorkers(); }, 1, 3},
        {eBonus::WORKER_DPS, 0.5f, [&] { return DamageInASecond(); }, 1.5, 0},
        {eBonus::WORKER_SPAWN_TIME, 4, [&] { return Workers().FreeWorkerSpawnRate(); }, 1, -4},
        {eBonus::BOX_PROFITS, 0.5f, [&] { return MoneyInABox(); }, 1.5, 0},
        {eBonus::WHEELBARROW_PROBABILITY, 0.25f, [&] { return ChanceOfAWheelbarrow(); }, 1.25, 0}};
    for (const Case& c : cases) {
        MakeCard(c.bonusId, c.bonus);
    }
    auto& cards = Get<ICardsSystem>();
    cards.Initialize();
    // Cards from earlier rounds stay in force, so the old value is read anew in each round and
    // only the new card makes the difference. GENERATOR_0_14, for instance, already earns 1.5
    // times its rent when the checkpoint card multiplies it by 6.
    for (const Case& c : cases) {
        const double before = c.read();
        const double neighbour = RentOf("GENERATOR_0_14");
        cards.AddFragments(CardOf(c.bonusId), 1);
        const double expected = before * c.factor + c.summand;
        EXPECT_NEAR(c.read(), expected, expected * 1e-4) << EnumText(c.bonusId);
        if (c.bonusId == eBonus::PROFITS) {
            EXPECT_EQ(RentOf("GENERATOR_0_14"), neighbour) << "it counts for one home only";
        }
    }
}

using CardsUseCasesTest = GameTest;

TEST_F(CardsUseCasesTest, AnOpenedHomeBringsItsTenantWhoRunsItFromThenOn)
{
    const std::string home = "GENERATOR_0_6";
    Start();
    EXPECT_FALSE(Get<CardsUseCases>().AnyCardNotChecked());
    Get<Generators::GeneratorsUseCases>().UnlockGeneratorAtPosition({0, 6}, {});
    EXPECT_EQ(Get<ICardsSystem>().Find("TEACHER")->Model().Level, 1);
    EXPECT_FALSE(Get<ICardsSystem>().Find("SINGER")->Model().IsFound()) << "she waits in the next building";
    EXPECT_TRUE(Get<CardsUseCases>().AnyCardNotChecked());
    EXPECT_TRUE(Get<CardsUseCases>().IsLockedByLevel("SINGER"));
    EXPECT_TRUE(Get<CardsUseCases>().HasApartmentAssociated("SINGER"));
    EXPECT_FALSE(Get<CardsUseCases>().HasApartmentAssociated("FOREWOMAN"));
    Get<Generators::GeneratorsUseCases>().Automate(home);

    // The second start has to bring the tenant's work back from the save. The model is looked up
    // only now, because the objects of the first run are gone.
    Start();
    const Generators::GeneratorModel& model = Get<Generators::IGeneratorsSystem>().Find(home)->Model();
    auto& money = Get<Currencies::ICurrenciesSystem>();
    const double before = money.GetAmount("money");
    player->Wait(30);
    // The rent goes straight into the purse: nothing is left lying in the home, and 30 seconds
    // bring more than two full payments.
    EXPECT_EQ(model.AmountStored, 0);
    EXPECT_GT(money.GetAmount("money") - before, 2 * model.AmountToGenerate());
}

TEST_F(CardsUseCasesTest, ALevelCostsFragmentsAndBlueprintsAndMovesAlongToTheNextBuilding)
{
    Start();
    auto& cards = Get<ICardsSystem>();
    auto& useCases = Get<CardsUseCases>();
    auto& currencies = Get<Currencies::ICurrenciesSystem>();
    // The first of the four fragments pays for level 1, which leaves three. Level 2 costs 2
    // fragments and 5 blueprints, so 4 blueprints are too few. With 6 it succeeds and leaves 1 of
    // each, too little for the second LevelUp below.
    cards.AddFragments("TEACHER", 4);
    currencies.Add("blueprints", 4, {});
    useCases.LevelUp("TEACHER");
    EXPECT_EQ(cards.Find("TEACHER")->Model().Level, 1);
    EXPECT_EQ(useCases.GetCardsAmountThatCanLevelUp(), 0);
    currencies.Add("blueprints", 2, {});
    EXPECT_EQ(useCases.GetCardsAmountThatCanLevelUp(), 1);
    useCases.LevelUp("TEACHER");
    useCases.LevelUp("TEACHER");
    EXPECT_EQ(cards.Find("TEACHER")->Model().Level, 2);
    EXPECT_EQ(cards.Find("TEACHER")->Model().Fragments, 1);
    EXPECT_EQ(currencies.GetAmount("blueprints"), 1);
    EXPECT_FALSE(useCases.CanLevelUp("NOBODY"));

    auto& bonuses = Get<Bonuses::IBonusesSystem>();
    const auto product = Bonuses::eStatType::MULTIPLICATIVE;
    // The bonus belongs to the tenant and not to the id of the home. In the next building TEACHER
    // lives in GENERATOR_4_6, and GENERATOR_0_6 falls back to 1, which changes nothing in a
    // product.
    EXPECT_EQ(bonuses.GetLocalBonus("GENERATOR_0_6", "PROFITS", product), 3);
    Get<Levels::ILevelsSystem>().StartLevel(2);
    EXPECT_EQ(bonuses.GetLocalBonus("GENERATOR_0_6", "PROFITS", product), 1) << "this is another home now";
    EXPECT_EQ(bonuses.GetLocalBonus("GENERATOR_4_6", "PROFITS", product), 3);
}

} // namespace
} // namespace Velmora::Cards
