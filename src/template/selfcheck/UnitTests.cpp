/*
 * Plays building scenarios against a BuildingsController and compares stock, building state and
 * clock with expected numbers. UnitTests reads two JSON fixtures once and lists its checks; the
 * runner calls setup before each of them, which fills a new controller from those texts, so what
 * one check writes into templates or stock does not reach the next. A check sets prices, durations
 * and stock, calls the controller, moves the clock with UpdateTime and ends at the first
 * expectation that does not hold. DoTests joins the case with a runner and returns the verdict.
 */
#include <stdexcept>

#include "engine/files/Files.h"
#include "template/rules/BuildingsController.h"
#include "template/selfcheck/CheckRunner.h"
#include "template/selfcheck/DoTests.h"

namespace Velmora::Rules {
namespace {

// Throws when the file cannot be read. The constructor calls it before there is a runner, so a
// missing fixture leaves DoTests as an exception and no report is printed.
std::string ReadFixture(const std::filesystem::path& file)
{
    if (std::optional<std::string> text = ReadFile(file)) {
        return std::move(*text);
    }
    throw std::runtime_error("there is no file " + file.string());
}

/// The rules of buildings, each played through as a player would.
class UnitTests : public CheckCase {
public:
    explicit UnitTests(const std::filesystem::path& fixtures)
        : _resourcesJson(ReadFixture(fixtures / "resources.json")),
          _buildingsJson(ReadFixture(fixtures / "buildings.json"))
    {
        className = "velmora.buildings.test.UnitTests";
        fileName = "UnitTests";
// Stores the method's name for the report and a lambda that calls the method on this very object,
// which therefore has to stay where it is while its checks can run. The order of the lines below
// is the order of the run, and a test method without a line here is not run.
#define CHECK(name) checks.push_back({#name, [this] { name(); }})
        CHECK(testInstantBuilding);
        CHECK(testCancelBuilding);
        CHECK(testInstantlyCreationOnlyPremium);
        CHECK(testInstantlyCreationWithRegularResources);
        CHECK(testInstantlyCreationWithNoResources);
        CHECK(testInstantlyUpgradeWithOnlyPremium);
        CHECK(testInstantlyUpgradeWithRegularResources);
        CHECK(testInstantlyUpgradeWithNoResources);
        CHECK(testMixedUpgradeWithNoResources);
        CHECK(testCancelUpgrade);
        CHECK(testXpReward);
        CHECK(testWorkerRequiredForCreate);
        CHECK(testWorkerRequiredForCreateFail);
        CHECK(testWorkerRequiredForCreateInstant);
        CHECK(testWorkerNotRequiredForCreateInstant);
        CHECK(testWorkerRequiredForBuild);
        CHECK(testWorkerRequiredForBuildInstant);
        CHECK(testWorkerRequiredForFinishInstant);
        CHECK(testFreeCreate);
        CHECK(testFreeCreateInstantly);
        CHECK(testFreeBuild);
        CHECK(testFreeBuildInstantly);
        CHECK(testCreateInstantlyWhileCreating);
        CHECK(testBuildInstantlyWhileBuilding);
        CHECK(testFreeFinishInstantly);
        CHECK(testCreationWithNoTime);
        CHECK(testBuildWithNoTime);
        CHECK(testBuildWithMixedTime);
        CHECK(testSimpleBuild);
        CHECK(testProduceWhileCreating);
        CHECK(testProductionWithCorruptedBuilding);
        CHECK(testCapacity);
        CHECK(testMaxUpgradeWithBuild);
        CHECK(testMaxUpgradeWithFinish);
        CHECK(testClear);
        CHECK(testRemoveResources);
#undef CHECK
    }

    void setup() override
    {
        // Assigning replaces the content of the same object, so the reference `resources` stays
        // bound to the stock of the fresh controller. Buildings and clock of the previous check go
        // away with the old content.
        controller = BuildingsController();
        resources.Init(_resourcesJson);
        controller.Init(_buildingsJson);
        GameData::BuildingStaticModel& main = *controller.GetTemplate("MAIN_BUILDING");
        // Without a duration the main building reaches level 0 as soon as it is created, so the
        // checks can start at second 0 with it already standing.
        main.build_duration.at(0) = 0;
        controller.main_building_id = main.id;
        resources.Set(main.build_resource_1.at(0), main.build_cost_1.at(0));
        resources.Set(main.build_resource_2.at(0), main.build_cost_2.at(0));
        controller.Create("MAIN_BUILDING", "MAIN_BUILDING");
        controller.Create("BUILDERS_GUILD", "BUILDERS_GUILD");
    }

private:
    // ---- what a check sets

    GameData::BuildingStaticModel& Tavern()
    {
        // This is the controller's own template, not a copy: a write through the reference counts
        // for the operations that follow. Do not keep the reference across setup or Clear, which
        // replace or drop the templates.
        return *controller.GetTemplate("TAVERN");
    }

    /// The first price is paid in wood. The second one stays as it is.
    void SetLevel(int level, int wood, int seconds, int quantity = 1)
    {
        Tavern().max_per_main_building_level.at(level) = quantity;
        Tavern().build_resource_1.at(level) = "wood";
        Tavern().build_cost_1.at(level) = wood;
        Tavern().build_duration.at(level) = seconds;
    }
    void SetSecondCost(int level, const std::string& resource, int amount)
    {
        Tavern().build_resource_2.at(level) = resource;
        Tavern().build_cost_2.at(level) = amount;
    }
    /// Both levels alike; each is worth ten premium.
    void SetPrices()
    {
        for (const int level : {0, 1}) {
            // One level costs 100 wood, 1000 gold and 40 seconds. The checks therefore stock 10
            // premium for one instant level and 20 for two.
            SetLevel(level, 100, 40);
            SetSecondCost(level, "gold", 1000);
        }
    }
    void SetWorker(int quantity = 1, int secondsOfUpgrade = 20)
    {
        // Level 0 takes 100 wood and 10 seconds, level 1 takes 200 wood and by default 20 seconds.
        // The checks expect 2 gems for the first made instantly and 4 for the second, which fits
        // one gem for 100 wood and one for 10 seconds.
        SetLevel(0, 100, 10, quantity);
        SetLevel(1, 200, secondsOfUpgrade, quantity);
        Tavern().worker_required = "builder";
    }
    void SetProduction(int level, int production, int storage)
    {
        // Tavern() dereferences the template, so its presence is asserted first: a missing one
        // ends the check as a failed assertion.
        assertTrue(controller.GetTemplate("TAVERN") != nullptr);
        Tavern().max_per_main_building_level.at(level) = 1;
        // With both prices at zero a check needs no wood or gold; just the 60 seconds are left to
        // wait for or to buy off.
        Tavern().build_cost_1.at(level) = 0;
        Tavern().build_cost_2.at(level) = 0;
        Tavern().build_duration.at(level) = 60;
        Tavern().resource_produced.at(level) = "gold";
        Tavern().resource_production.at(level) = production;
        Tavern().resource_storage.at(level) = storage;
    }
    void SetStock(int wood, int gold, int premium)
    {
        resources.Set("wood", wood);
        resources.Set("gold", gold);
        resources.Set(resources.GetPremiumId(), premium);
    }

    // ---- what it expects

    void Expect(const std::string& resource, int amount, const Place& place = Place::current())
    {
        // The default argument is evaluated where Expect is called, so passing `place` on makes a
        // failure name the line of the caller instead of this one. A new helper that wraps
        // expectations has to hand it on in the same way.
        assertEquals(amount, resources.Get(resource), place);
    }
    void ExpectStock(int wood, int gold, int premium, const Place& place = Place::current())
    {
        Expect("wood", wood, place);
        Expect("gold", gold, place);
        assertEquals(premium, resources.GetPremium(), place);
    }
    void ExpectBuilding(const std::string& id, int level, int isBuilding,
                        const Place& place = Place::current())
    {
        const GameData::BuildingDynamicModel* building = controller.GetData(id);
        // Throws on null, so the lines below are reached with a valid pointer.
        assertTrue(building != nullptr, place);
        // A building under creation has level -1 and the flag 1. An upgrade keeps the old level
        // until it is finished: level 0 with flag 1 on the way to level 1, then level 1 with flag
        // 0.
        assertEquals(isBuilding, building->bIsBuilding, place);
        assertEquals(level, building->level, place);
    }
    void ExpectNone(const std::string& id, const Place& place = Place::current())
    {
        // The type is given as `const void*` because assertEquals formats both values, and fmt
        // takes void pointers but refuses pointers to other types at compile time.
        assertEquals<const void*>(nullptr, controller.GetData(id), place);
    }

    // ---- instant operations and cancelling

    void testInstantBuilding()
    {
        const std::string first = "Test_Building_Data_01";
        const std::string second = "Test_Building_Data_02";
        const std::string third = "Test_Building_Data_03";
        // 100 wood and 10 seconds come to 2 gems, so 500 gems become 498.
        SetLevel(0, 100, 10, 999);
        SetSecondCost(0, "none", 0);
        resources.Set("wood", 99999);
        resources.Set("gems", 500);
        assertTrue(controller.CreateInstantly(first, "TAVERN"));
        Expect("gems", 498);

        Tavern().build_duration.at(1) = 10;
        resources.Set("gems", 500);
        assertTrue(controller.BuildInstantly(first, 0));
        Expect("gems", 498);

        // Without a duration the share for time is gone. Create completes at once, which leaves
        // FinishBuildInstantly nothing to finish and the gems at 500, and CreateInstantly takes 1
        // gem for the wood alone, from 500 to 499.
        Tavern().build_duration.at(0) = 0;
        resources.Set("gems", 500);
        assertTrue(controller.Create(second, "TAVERN"));
        assertFalse(controller.FinishBuildInstantly(second));
        Expect("gems", 500);
        assertTrue(controller.CreateInstantly(third, "TAVERN"));
        ExpectBuilding(third, 0, 0);
        Expect("gems", 499);

        Tavern().build_duration.at(1) = 0;
        // The stock is set to the calculated price itself, so ending at 0 shows that
        // BuildInstantly charges just what CalculateBuildPremiumCost has announced.
        resources.Set("gems", controller.CalculateBuildPremiumCost(third, 1));
        assertTrue(controller.BuildInstantly(third, 1));
        Expect("gems", 0);
    }

    void testCancelBuilding()
    {
        const std::string id = "Test_Building_Data_01";
        // The price is 100 wood and 50 gold, taken when the creation starts. Cancelling returns
        // all of it and removes the building, which has not reached any level yet.
        SetLevel(0, 100, 10, 999);
        SetSecondCost(0, "gold", 50);
        SetStock(100, 100, 0);
        assertTrue(controller.Create(id, "TAVERN"));
        ExpectStock(0, 50, 0);
        ExpectBuilding(id, -1, 1);
        assertTrue(controller.CancelBuild(id));
        ExpectStock(100, 100, 0);
        ExpectNone(id);

        // Level 0 now completes at once, so the cancel below meets an upgrade. Wood and gold go
        // from 200 and 150 to 100 and 100, then to 0 and 50, and back to 100 and 100: the price of
        // level 1 returns, that of level 0 does not, and the building stays at level 0.
        Tavern().build_duration.at(0) = 0;
        SetLevel(1, 100, 10, 999);
        SetSecondCost(1, "gold", 50);
        SetStock(200, 150, 0);
        assertTrue(controller.Create(id, "TAVERN"));
        ExpectStock(100, 100, 0);
        ExpectBuilding(id, 0, 0);
        assertTrue(controller.Build(id, 1));
        ExpectStock(0, 50, 0);
        ExpectBuilding(id, 0, 1);
        assertTrue(controller.CancelBuild(id));
        ExpectStock(100, 100, 0);
        ExpectBuilding(id, 0, 0);
    }

    /// Premium alone pays, also when there is enough of the rest.
    void CreateInstantlyWith(int wood, int gold)
    {
        SetPrices();
        // Ten premium is the whole price of the level, so it has to drop to 0 while wood and gold
        // keep the amounts passed in.
        SetStock(wood, gold, 10);
        assertTrue(controller.CreateInstantly(_tavern, "TAVERN"));
        ExpectBuilding(_tavern, 0, 0);
        ExpectStock(wood, gold, 0);
    }
    void testInstantlyCreationOnlyPremium()
    {
        CreateInstantlyWith(0, 0);
    }
    void testInstantlyCreationWithRegularResources()
    {
        CreateInstantlyWith(100, 1000);
    }

    void testInstantlyCreationWithNoResources()
    {
        SetPrices();
        // Wood and gold would cover the regular price, but 5 premium is short of the 10 needed.
        // The instant way must not fall back on them, and a refusal leaves no building and an
        // unchanged stock.
        SetStock(100, 1000, 5);
        assertFalse(controller.CreateInstantly(_tavern, "TAVERN"));
        ExpectNone(_tavern);
        ExpectStock(100, 1000, 5);
    }

    void UpgradeInstantlyWith(int wood, int gold)
    {
        SetPrices();
        // Premium for two levels: 20, then 10 after the creation, then 0 after the upgrade.
        SetStock(wood, gold, 20);
        assertTrue(controller.CreateInstantly(_tavern, "TAVERN"));
        ExpectBuilding(_tavern, 0, 0);
        ExpectStock(wood, gold, 10);
        assertTrue(controller.BuildInstantly(_tavern, 1));
        ExpectBuilding(_tavern, 1, 0);
        ExpectStock(wood, gold, 0);
    }
    void testInstantlyUpgradeWithOnlyPremium()
    {
        UpgradeInstantlyWith(0, 0);
    }
    void testInstantlyUpgradeWithRegularResources()
    {
        UpgradeInstantlyWith(200, 2000);
    }

    void testInstantlyUpgradeWithNoResources()
    {
        // This uses up all 10 premium, so the upgrade is refused although 200 wood and 2000 gold
        // are there, and the tavern stays at level 0.
        CreateInstantlyWith(200, 2000);
        assertFalse(controller.BuildInstantly(_tavern, 1));
        ExpectBuilding(_tavern, 0, 0);
        ExpectStock(200, 2000, 0);
    }

    void testMixedUpgradeWithNoResources()
    {
        SetPrices();
        // Wood and gold pay for the creation, the 10 premium for the upgrade; neither operation
        // may touch the means of the other.
        SetStock(100, 1000, 10);
        assertTrue(controller.Create(_tavern, "TAVERN"));
        ExpectBuilding(_tavern, -1, 1);
        ExpectStock(0, 0, 10);
        // UpdateTime takes the absolute second, not a step. The creation began at 0 and lasts 40,
        // so it is due at 40.
        controller.UpdateTime(40);
        assertTrue(controller.FinishBuild(_tavern));
        ExpectBuilding(_tavern, 0, 0);
        ExpectStock(0, 0, 10);
        assertTrue(controller.BuildInstantly(_tavern, 1));
        ExpectBuilding(_tavern, 1, 0);
        ExpectStock(0, 0, 0);
    }

    void testCancelUpgrade()
    {
        SetPrices();
        // Enough for both levels. Wood goes 200, 100, 0 and, after the cancel, back to 100; gold
        // does the same in thousands. The premium stays at 10 throughout.
        SetStock(200, 2000, 10);
        assertTrue(controller.Create(_tavern, "TAVERN"));
        ExpectBuilding(_tavern, -1, 1);
        ExpectStock(100, 1000, 10);
        controller.UpdateTime(40);
        assertTrue(controller.FinishBuild(_tavern));
        ExpectBuilding(_tavern, 0, 0);
        ExpectStock(100, 1000, 10);
        assertTrue(controller.Build(_tavern, 1));
        ExpectBuilding(_tavern, 0, 1);
        ExpectStock(0, 0, 10);
        assertTrue(controller.CancelBuild(_tavern));
        ExpectBuilding(_tavern, 0, 0);
        ExpectStock(100, 1000, 10);
    }

    // ---- experience, and workers on creation

    void testXpReward()
    {
        SetPrices();
        Tavern().experience_reward.at(0) = 10;
        Tavern().experience_reward.at(1) = 20;
        SetStock(200, 2000, 10);
        assertTrue(controller.Create(_tavern, "TAVERN"));
        ExpectBuilding(_tavern, -1, 1);
        ExpectStock(100, 1000, 10);
        controller.UpdateTime(40);
        assertTrue(controller.FinishBuild(_tavern));
        // `lastOperation` belongs to the latest call, so the experience has to be read before
        // another operation is started. It is the reward of the level just reached: 10 for level
        // 0, 20 for level 1.
        assertEquals(10, controller.lastOperation->xp);
        ExpectBuilding(_tavern, 0, 0);
        ExpectStock(100, 1000, 10);
        assertTrue(controller.Build(_tavern, 1));
        ExpectBuilding(_tavern, 0, 1);
        ExpectStock(0, 0, 10);
        // The upgrade started at second 40 and lasts another 40.
        controller.UpdateTime(80);
        assertTrue(controller.FinishBuild(_tavern));
        assertEquals(20, controller.lastOperation->xp);
        ExpectBuilding(_tavern, 1, 0);
        ExpectStock(0, 0, 10);
    }

    void testWorkerRequiredForCreate()
    {
        SetWorker();
        resources.Set("wood", 100);
        // The builder is lent, not spent: Create takes the one there is and FinishBuild gives it
        // back, whereas the wood stays gone.
        resources.Set("builder", 1);
        assertTrue(controller.Create(_tavern, "TAVERN"));
        Expect("wood", 0);
        Expect("builder", 0);
        controller.UpdateTime(10);
        assertTrue(controller.FinishBuild(_tavern));
        Expect("wood", 0);
        Expect("builder", 1);
    }

    void testWorkerRequiredForCreateFail()
    {
        SetWorker();
        resources.Set("wood", 100);
        // There is wood enough, so the missing builder alone has to stop the creation, and the
        // wood must not have been taken by then.
        resources.Set("builder", 0);
        assertFalse(controller.Create(_tavern, "TAVERN"));
        Expect("wood", 100);
        Expect("builder", 0);
    }

    void CreateInstantlyWithBuilders(int builders)
    {
        SetWorker();
        // An instant creation neither needs nor takes a builder, so one helper serves for 1 and
        // for 0 builders. The 2 gems are used up and the 100 wood stays.
        SetStockOfWorker(100, 2, builders);
        assertTrue(controller.CreateInstantly(_tavern, "TAVERN"));
        ExpectWithWorker(100, 0, builders);
    }
    void testWorkerRequiredForCreateInstant()
    {
        CreateInstantlyWithBuilders(1);
    }
    void testWorkerNotRequiredForCreateInstant()
    {
        CreateInstantlyWithBuilders(0);
    }

    // ---- workers on building, and free operations

    void SetStockOfWorker(int wood, int gems, int builders)
    {
        resources.Set("wood", wood);
        resources.Set("gems", gems);
        resources.Set("builder", builders);
    }
    void ExpectWithWorker(int wood, int gems, int builders, const Place& place = Place::current())
    {
        Expect("wood", wood, place);
        Expect("gems", gems, place);
        Expect("builder", builders, place);
    }
    /// Ends with a tavern of level 0 at second 10.
    void CreateWithWorker(int gems)
    {
        SetWorker();
        // Of 300 wood, 100 goes into the creation; the 200 left are just the regular price of
        // level 1. The gems are passed in for what the caller does next and must not change here.
        SetStockOfWorker(300, gems, 1);
        assertTrue(controller.Create(_tavern, "TAVERN"));
        ExpectWithWorker(200, gems, 0);
        controller.UpdateTime(10);
        assertTrue(controller.FinishBuild(_tavern));
        ExpectWithWorker(200, gems, 1);
    }
    void CreateForFree()
    {
        SetWorker();
        SetStockOfWorker(300, 2, 1);
        // The last argument `false` waives the price: neither wood nor gems are taken. The clock
        // stays at 0, which the callers rely on in their times.
        assertTrue(controller.CreateInstantly(_tavern, "TAVERN", false));
        ExpectWithWorker(300, 2, 1);
    }

    void testWorkerRequiredForBuild()
    {
        CreateWithWorker(0);
        assertTrue(controller.Build(_tavern, 1));
        ExpectWithWorker(0, 0, 0);
        // The upgrade starts at second 10, where CreateWithWorker ends, and lasts 20.
        controller.UpdateTime(30);
        assertTrue(controller.FinishBuild(_tavern));
        ExpectWithWorker(0, 0, 1);
    }

    void testWorkerRequiredForBuildInstant()
    {
        // The 4 gems cover the 200 wood and 20 seconds of level 1, so the wood stays at 200 and
        // the builder remains free.
        CreateWithWorker(4);
        assertTrue(controller.BuildInstantly(_tavern, 1));
        ExpectWithWorker(200, 0, 1);
    }

    void testWorkerRequiredForFinishInstant()
    {
        CreateWithWorker(1);
        assertTrue(controller.Build(_tavern, 1));
        ExpectWithWorker(0, 1, 0);
        // The upgrade runs from 10 to 30. At 20 there are 10 seconds left, worth the single gem in
        // stock; finishing early also gives the builder back.
        controller.UpdateTime(20);
        assertTrue(controller.FinishBuildInstantly(_tavern));
        ExpectWithWorker(0, 0, 1);
    }

    void testFreeCreate()
    {
        SetWorker();
        SetStockOfWorker(300, 0, 1);
        // `false` waives the wood but not the builder or the time: the builder is away until the
        // creation is finished at second 10.
        assertTrue(controller.Create(_tavern, "TAVERN", false));
        ExpectWithWorker(300, 0, 0);
        controller.UpdateTime(10);
        assertTrue(controller.FinishBuild(_tavern));
        ExpectWithWorker(300, 0, 1);
    }

    void testFreeCreateInstantly()
    {
        CreateForFree();
    }

    void testFreeBuild()
    {
        CreateForFree();
        assertTrue(controller.Build(_tavern, 1, false));
        ExpectWithWorker(300, 2, 0);
        // CreateForFree has not moved the clock, so this upgrade runs from 0 to 20, and not from
        // 10 to 30 as after CreateWithWorker.
        controller.UpdateTime(20);
        assertTrue(controller.FinishBuild(_tavern));
        ExpectWithWorker(300, 2, 1);
    }

    void testFreeBuildInstantly()
    {
        CreateForFree();
        assertTrue(controller.BuildInstantly(_tavern, 1, false));
        ExpectWithWorker(300, 2, 1);
    }

    void testCreateInstantlyWhileCreating()
    {
        // Two taverns have to be allowed at a time, or the second creation would be refused for
        // its number.
        SetWorker(2);
        SetStockOfWorker(300, 2, 1);
        assertTrue(controller.Create(_tavern, "TAVERN"));
        Expect("builder", 0);
        assertTrue(controller.CreateInstantly("WOSEL", "TAVERN"));
        // The builder is still at work on the first tavern. The instant creation must neither need
        // one nor hand one back, so the count stays 0.
        Expect("builder", 0);
        ExpectBuilding("WOSEL", 0, 0);
    }

    void testBuildInstantlyWhileBuilding()
    {
        SetWorker(2, 10);
        // 400 wood pays for two creations of 100 and the regular upgrade of 200; the gems are for
        // the instant upgrade of the second tavern.
        SetStockOfWorker(400, 4, 1);
        assertTrue(controller.Create(_tavern, "TAVERN"));
        Expect("builder", 0);
        controller.UpdateTime(10);
        assertTrue(controller.FinishBuild(_tavern));
        Expect("builder", 1);
        assertTrue(controller.Create("WOSEL", "TAVERN"));
        Expect("builder", 0);
        ExpectBuilding("WOSEL", -1, 1);
        controller.UpdateTime(20);
        assertTrue(controller.FinishBuild("WOSEL"));
        Expect("builder", 1);
        ExpectBuilding("WOSEL", 0, 0);
        assertTrue(controller.Build(_tavern, 1));
        Expect("builder", 0);
        ExpectBuilding(_tavern, 0, 1);
        assertTrue(controller.BuildInstantly("WOSEL", 1));
        // Completing this upgrade instantly must not release the builder, who is still working on
        // the other tavern.
        Expect("builder", 0);
        ExpectBuilding("WOSEL", 1, 0);
    }

    void testFreeFinishInstantly()
    {
        CreateForFree();
        assertTrue(controller.Build(_tavern, 1));
        ExpectWithWorker(100, 2, 0);
        // Ten of the 20 seconds are left, which would cost a gem. With `false` the 2 gems stay,
        // and the builder still comes back. The 200 wood of the upgrade has been paid as usual.
        controller.UpdateTime(10);
        assertTrue(controller.FinishBuildInstantly(_tavern, false));
        ExpectWithWorker(100, 2, 1);
    }

    // ---- time

    void SetDurations(int first, int second)
    {
        for (const int level : {0, 1}) {
            SetLevel(level, 100, level == 0 ? first : second);
            SetSecondCost(level, "gold", 10);
        }
    }

    void testCreationWithNoTime()
    {
        SetDurations(0, 0);
        // One level costs 100 wood and 10 gold, so 50 and 5 have to remain. The rest that is not
        // zero shows that the price was taken once. Level 0 is reached without FinishBuild, as
        // there is no time to wait.
        SetStock(150, 15, 0);
        assertTrue(controller.Create("building_01", "TAVERN"));
        ExpectBuilding("building_01", 0, 0);
        ExpectStock(50, 5, 0);
    }

    void testBuildWithNoTime()
    {
        SetDurations(0, 0);
        // Two prices are taken one after the other, from 250 and 25 down to 50 and 5, and both
        // levels are reached without FinishBuild or a move of the clock.
        SetStock(250, 25, 0);
        assertTrue(controller.Create("building_01", "TAVERN"));
        ExpectBuilding("building_01", 0, 0);
        ExpectStock(150, 15, 0);
        assertTrue(controller.Build("building_01", 1));
        ExpectBuilding("building_01", 1, 0);
        ExpectStock(50, 5, 0);
    }

    void testBuildWithMixedTime()
    {
        // Level 0 completes within Create, level 1 needs 10 seconds. As the clock is still at 0
        // when the upgrade starts, it is due at second 10.
        SetDurations(0, 10);
        SetStock(250, 25, 0);
        assertTrue(controller.Create("building_01", "TAVERN"));
        ExpectBuilding("building_01", 0, 0);
        ExpectStock(150, 15, 0);
        assertTrue(controller.Build("building_01", 1));
        ExpectBuilding("building_01", 0, 1);
        ExpectStock(50, 5, 0);
        controller.UpdateTime(10);
        assertTrue(controller.FinishBuild("building_01"));
        ExpectBuilding("building_01", 1, 0);
        ExpectStock(50, 5, 0);
    }

    void testSimpleBuild()
    {
        resources.Set("wood", 1000);
        GameData::BuildingStaticModel& main = *controller.GetTemplate("MAIN_BUILDING");
        for (int level = 0; level <= 5; ++level) {
            main.build_cost_1.at(level) = 0;
            main.build_duration.at(level) = 10 * (level + 1);
        }
        // Level 0 already stands since setup, so the upgrades begin with level 1.
        for (int level = 1; level <= 5; ++level) {
            assertTrue(controller.Build("MAIN_BUILDING", level));
            // UpdateTime wants an absolute second, so the duration of the level is added to the
            // current time.
            controller.UpdateTime(controller.time + 10 * (level + 1));
            assertTrue(controller.FinishBuild("MAIN_BUILDING"));
        }
        // The five upgrades last 20, 30, 40, 50 and 60 seconds, 200 together. The sum holds
        // because the clock starts at 0 and setup spends no time.
        assertEquals(200, controller.time);
        assertTrue(controller.Create("ID1", "SIMPLE_BUILDING"));
    }

    // ---- production and storage

    void testProduceWhileCreating()
    {
        SetProduction(0, 60, 60);
        assertTrue(controller.Create("WOSEL_WOSEL", "TAVERN"));
        ExpectBuilding("WOSEL_WOSEL", -1, 1);
        controller.UpdateTime(30);
        // Half of the 60 seconds of creation are over, but a building that is not finished
        // produces nothing.
        assertEquals(0, controller.ProduceResources("WOSEL_WOSEL"));
        // The gems are set to the calculated price for the 30 seconds left, so finishing can be
        // paid whatever that price is.
        resources.Set("gems", controller.CalculateFinishPremiumCost("WOSEL_WOSEL", 0));
        assertTrue(controller.FinishBuildInstantly("WOSEL_WOSEL"));
        ExpectBuilding("WOSEL_WOSEL", 0, 0);
        assertEquals(0, controller.ProduceResources("WOSEL_WOSEL"));
        assertEquals(0, controller.GetData("WOSEL_WOSEL")->storedResources);
        // 1800 seconds after the finish at second 30. Production counts per hour, so 60 gives 30
        // in half an hour, well below the storage of 60.
        controller.UpdateTime(1830);
        assertEquals(30, controller.ProduceResources("WOSEL_WOSEL"));
        assertEquals(30, controller.GetData("WOSEL_WOSEL")->storedResources);
    }

    void testProductionWithCorruptedBuilding()
    {
        SetProduction(0, 60, 60);
        assertTrue(controller.Create("WOSEL_WOSEL", "TAVERN"));
        ExpectBuilding("WOSEL_WOSEL", -1, 1);
        // Clears the flag behind the controller's back while the level is still -1, a state that
        // ordinary operations do not leave. A whole hour must then yield 0, since level -1 has no
        // production entry to go by.
        controller.GetData("WOSEL_WOSEL")->bIsBuilding = 0;
        controller.UpdateTime(3600);
        assertEquals(0, controller.ProduceResources("WOSEL_WOSEL"));
    }

    void testCapacity()
    {
        SetProduction(0, 0, 60);
        assertTrue(controller.Create("WOSEL_WOSEL", "TAVERN"));
        ExpectBuilding("WOSEL_WOSEL", -1, 1);
        // Storage counts from the moment a level is finished: 0 during the creation, 60 at level
        // 0, still 60 while level 1 is being built, and 120 after that.
        assertEquals(0, controller.CalculateMaxCapacity("gold"));
        controller.UpdateTime(60);
        assertTrue(controller.FinishBuild("WOSEL_WOSEL"));
        ExpectBuilding("WOSEL_WOSEL", 0, 0);
        assertEquals(60, controller.CalculateMaxCapacity("gold"));
        SetProduction(1, 0, 120);
        assertTrue(controller.Build("WOSEL_WOSEL", 1));
        ExpectBuilding("WOSEL_WOSEL", 0, 1);
        assertEquals(60, controller.CalculateMaxCapacity("gold"));
        // The upgrade started at second 60 and SetProduction gives it 60 seconds as well.
        controller.UpdateTime(120);
        assertTrue(controller.FinishBuild("WOSEL_WOSEL"));
        ExpectBuilding("WOSEL_WOSEL", 1, 0);
        assertEquals(120, controller.CalculateMaxCapacity("gold"));
    }

    /// Ends with a store of level 0.
    void CreateStore()
    {
        for (const int level : {0, 1, 2}) {
            SetProduction(level, 0, 60);
        }
        // With the other prices at zero, gems are spent on waiting time alone; the 100 have to
        // last for this finish and for the instant steps that the callers add.
        resources.Set("gems", 100);
        assertTrue(controller.Create("TEST_BUILDING", "TAVERN"));
        ExpectBuilding("TEST_BUILDING", -1, 1);
        assertTrue(controller.FinishBuildInstantly("TEST_BUILDING"));
        ExpectBuilding("TEST_BUILDING", 0, 0);
    }
    void ExpectMaxLevel(const Place& place = Place::current())
    {
        // The refusal has to show in `lastOperation`, so nothing else may be run on the controller
        // between the refused call and this helper. The building has to stay finished at level 2.
        assertEquals(207, controller.lastOperation->errorCode, place);
        ExpectBuilding("TEST_BUILDING", 2, 0, place);
    }

    void testMaxUpgradeWithBuild()
    {
        CreateStore();
        for (const int level : {1, 2}) {
            assertTrue(controller.BuildInstantly("TEST_BUILDING", level));
            ExpectBuilding("TEST_BUILDING", level, 0);
        }
        assertFalse(controller.BuildInstantly("TEST_BUILDING", 3));
        ExpectMaxLevel();
    }

    void testMaxUpgradeWithFinish()
    {
        CreateStore();
        for (const int level : {1, 2}) {
            // The same climb as in testMaxUpgradeWithBuild, but split into a regular start and a
            // paid finish, so the state in between, the old level with the flag 1, is checked too.
            assertTrue(controller.Build("TEST_BUILDING", level));
            ExpectBuilding("TEST_BUILDING", level - 1, 1);
            assertTrue(controller.FinishBuildInstantly("TEST_BUILDING"));
            ExpectBuilding("TEST_BUILDING", level, 0);
        }
        assertFalse(controller.Build("TEST_BUILDING", 3));
        ExpectMaxLevel();
    }

    void testClear()
    {
        SetProduction(0, 0, 60);
        assertTrue(controller.Create("TEST_BUILDING", "TAVERN"));
        ExpectBuilding("TEST_BUILDING", -1, 1);
        // Clear drops the templates as well as the buildings. The next check is not affected,
        // because setup loads both texts again.
        controller.Clear();
        assertTrue(controller.GetTemplate("TAVERN") == nullptr);
        ExpectNone("TEST_BUILDING");
    }

    void testRemoveResources()
    {
        SetProduction(0, 100, 100);
        resources.Set("gold", 0);
        assertTrue(controller.Create("TEST_BUILDING", "TAVERN"));
        ExpectBuilding("TEST_BUILDING", -1, 1);
        // A reference to the field itself, so the assertions below see each change without asking
        // again. It holds as long as the controller keeps this building in its place.
        const std::int32_t& stored = controller.GetData("TEST_BUILDING")->storedResources;
        controller.UpdateTime(60);
        assertTrue(controller.FinishBuild("TEST_BUILDING"));
        ExpectBuilding("TEST_BUILDING", 0, 0);
        assertEquals(0, stored);
        // One hour after the finish at second 60, so a production of 100 per hour fills the
        // storage of 100 exactly.
        controller.UpdateTime(3660);
        assertEquals(100, controller.ProduceResources("TEST_BUILDING"));
        assertEquals(100, stored);
        assertEquals(40, controller.RemoveResources("TEST_BUILDING", 40));
        assertEquals(60, stored);
        // Asking for more than there is takes what is left: 100 stored, 40 removed, then 60
        // returned for a request of 100, and 0 remains.
        assertEquals(60, controller.RemoveResources("TEST_BUILDING", 100));
        assertEquals(0, stored);
    }

    const std::string _tavern = "Test_Building_01";
    const std::string _resourcesJson;
    const std::string _buildingsJson;
    BuildingsController controller;
    // Bound to a member of `controller`, which is why that one is declared first. A copy of this
    // object would still refer to the stock of the original.
    ResourcesWarehouse& resources = controller.resources;
};

} // namespace

bool DoTests(const std::filesystem::path& fixtures)
{
    // The runner keeps a pointer to the case, so the case is created first and outlives it.
    UnitTests tests(fixtures);
    CheckRunner runner;
    runner.Add(tests);
    return runner.Run();
}

} // namespace Velmora::Rules
