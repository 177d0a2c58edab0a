/*
 * Checks the building rules as plain calculations, with no server beside them. The first tests run
 * the rules' own check cases and look at tables and formulas alone. The others share a fixture
 * with one mill, set the clock to a chosen second and compare what is made, stored and collected.
 * The stored amount, the time of the last production and the template are kept from step to step,
 * so the order of the steps within a test counts.
 */
#include <gtest/gtest.h>

#include <limits>

#include "data/tables/PremiumWorth.h"
#include "server/settings/ErrorCodes.h"
#include "template/rules/BuildingDeeds.h"
#include "template/rules/BuildingsController.h"
#include "template/rules/RoomOperations.h"
#include "template/selfcheck/CheckRunner.h"
#include "template/selfcheck/DoTests.h"

namespace Velmora::Rules {
namespace {

using Server::ErrorCodes;
// For results that would overflow: the rules have to stop at this value.
constexpr std::int32_t most = std::numeric_limits<std::int32_t>::max();

TEST(BuildingRulesTest, TheirOwnCheckHolds)
{
    EXPECT_TRUE(DoTests(VELMORA_RULES_FIXTURES));
}

TEST(BuildingRulesTest, AValueThatACheckTracesIsPrintedWithItsPlace)
{
    struct Traced : CheckCase {
        // The check captures this, so the object has to stay in its place while the runner uses
        // it.
        Traced()
        {
            fileName = "Traced";
            checks = {{"testTrace", [this] {
                           // The line of trace() is reckoned as the one after this, so nothing may
                           // come between the two statements.
                           line = Place::current().line() + 1;
                           trace(42);
                           assertTrue(true);
                       }}};
        }
        unsigned line = 0;
    } traced;
    CheckRunner runner;
    runner.Add(traced);
    ::testing::internal::CaptureStdout();
    EXPECT_TRUE(runner.Run());
    const std::string report = ::testing::internal::GetCapturedStdout();
    EXPECT_NE(report.find(fmt::format("Traced:{}: 42\n.", traced.line)), report.npos) << report;
}

// The stepped value belongs to the highest range reached: 99 is still in the first and gives 1.
// The interpolated one lies on the line between two points and is rounded up: 11 gives 1 + 1 * 4 /
// 90, so 2, and 550 gives 5 + 450 * 15 / 900 = 12.5, so 13. Beyond the last point the slope goes
// on, which makes 20 + 15 = 35 for 1900.
TEST(BuildingRulesTest, ResourcesAreWorthWhatTheirTableSays)
{
    struct Case {
        std::int32_t amount, stepped, interpolated;
    };
    const std::vector<std::int32_t> ranges{10, 100, 1000};
    const std::vector<std::int32_t> values{1, 5, 20};
    for (const Case& step : std::initializer_list<Case>{{0, 0, 0},
                                                        {5, 0, 1},
                                                        {10, 1, 1},
                                                        {11, 1, 2},
                                                        {99, 1, 5},
                                                        {100, 5, 5},
                                                        {101, 5, 6},
                                                        {550, 5, 13},
                                                        {1000, 20, 20},
                                                        {1900, 20, 35}}) {
        EXPECT_EQ(GameData::ValueByRange(step.amount, ranges, values), step.stepped) << step.amount;
        EXPECT_EQ(GameData::InterpolatedValueByRange(step.amount, ranges, values), step.interpolated)
            << step.amount;
    }
    EXPECT_EQ(GameData::InterpolatedValueByRange(10, {10}, {4}), 0) << "a single point makes no line";
    // The line rises by 1000 for each unit, which leads far beyond the type, so the result is held
    // at the largest value.
    EXPECT_EQ(GameData::InterpolatedValueByRange(most, {0, 1}, {0, 1000}), most);
}

// At 10 an hour, doubled from second 1800 to 3600, the span from 0 to 5400 consists of three half
// hours that make 5, 10 and 5. A span gets the part of the boost that it covers, so from 3600
// onwards nothing is doubled.
TEST(BuildingRulesTest, ProductionCountsTheTimeOfTheBoostOnce)
{
    struct Case {
        std::int32_t from, to;
        double made;
    };
    for (const Case& step : std::initializer_list<Case>{
             {0, 1800, 5}, {0, 3600, 15}, {0, 5400, 20}, {1800, 3600, 10}, {3600, 7200, 10}}) {
        EXPECT_EQ(BuildingsController::CalculateProduction(10, step.from, 1800, 1800, 2, step.to), step.made)
            << step.from << " to " << step.to;
    }
}

/// One building of level 0 that stands since second 0.
class ProductionTest : public ::testing::Test {
protected:
    // Costs and duration are 0, so the mill stands as soon as it is created. It is named as the
    // main building as well, so it needs no other one beside it.
    ProductionTest()
    {
        GameData::BuildingStaticModel& definition = rules.buildings_templates.Make("MILL");
        definition.worker_required = "none";
        definition.build_cost_1 = definition.build_cost_2 = definition.build_duration = {0};
        definition.build_resource_1 = definition.build_resource_2 = {"none"};
        definition.boost_factor = 1;
        definition.resource_produced = {"flour"};
        rules.main_building_id = "mill";
        rules.Create("mill", "MILL");
    }
    // Changes the template alone. What the mill has stored and when it last produced stay as they
    // were, so a test that needs other values sets them itself.
    void Make(int rate, int storage, bool producesWhenFull)
    {
        GameData::BuildingStaticModel& definition = *rules.GetTemplate("MILL");
        definition.resource_production = {rate};
        definition.resource_storage = {storage};
        definition.produce_when_full = producesWhenFull;
    }
    /// What is made and then collected.
    std::string At(std::int32_t time)
    {
        rules.UpdateTime(time);
        // ProduceResources() refuses a building that rests when there is enough, so the template
        // decides which call is right. The amount is kept in a variable because the order in which
        // arguments are evaluated is not fixed, and collecting has to come second.
        const std::int32_t made = rules.GetTemplate("MILL")->produce_when_full
                                      ? rules.ProduceResources("mill")
                                      : rules.ProduceCombinedResources("mill");
        return fmt::format("{} {}", made, rules.CollectResources("mill"));
    }

    BuildingsController rules;
};

TEST_F(ProductionTest, PartsOfAUnitAreKeptAsTime)
{
    Make(10, 20, true);
    EXPECT_EQ(At(0), "0 0");
    EXPECT_EQ(At(1800), "5 5");
    // Four and a half hours would make 45. The 25 above the storage are lost and their time counts
    // as used, so 360 seconds later there is 1 unit and no more.
    EXPECT_EQ(At(18000), "20 20") << "the storage holds no more";
    EXPECT_EQ(At(18360), "1 1");
    Make(2, 10, true);
    rules.GetData("mill")->lastProductionTime = 0;
    // At 2 an hour a unit takes 1800 seconds. After 2700 one is made, and the 900 seconds left
    // over are kept for the next, which is therefore complete at 3600. Counting anew from 2700
    // would give 0 there.
    EXPECT_EQ(At(2700), "1 1");
    EXPECT_EQ(At(3600), "1 1");
}

TEST_F(ProductionTest, SomeBuildingsRestWhileThePlayerHasEnough)
{
    Make(30, 60, false);
    EXPECT_EQ(At(3600), "30 30");
    rules.resources.Set("flour", 60);
    // For such a building the player's own stock counts against the storage. He has 60 of 60, so
    // the 180 seconds make nothing.
    EXPECT_EQ(At(3780), "0 0");
    rules.resources.Set("flour", 70);
    EXPECT_EQ(At(7200), "0 0");
    EXPECT_EQ(rules.ProduceResources("mill"), 0);
    EXPECT_EQ(rules.lastOperation->errorCode, ErrorCodes::BuildingsInvalidOperation);
}

TEST_F(ProductionTest, NothingIsLostOrMadeOutOfNothing)
{
    Make(60, 60, true);
    rules.GetData("mill")->storedResources = 100;
    EXPECT_EQ(At(3600), "0 100") << "what is above the storage stays";
    // This makes ten units a second with room for ten, so one second fills the storage. Emptying
    // it again and again at the same time must not push the last production back before 3600.
    Make(36000, 10, true);
    rules.GetData("mill")->lastProductionTime = 3600;
    for (int i = 0; i < 3; ++i) {
        rules.UpdateTime(7200);
        rules.ProduceResources("mill");
        EXPECT_GE(rules.GetData("mill")->lastProductionTime, 3600);
        rules.RemoveResources("mill", 10);
    }
    EXPECT_EQ(rules.RemoveResources("mill", -5), 0);
    // The player already has the largest amount, so the 5 from the storage must not make the sum
    // wrap round.
    rules.resources.Set("flour", most);
    rules.GetData("mill")->storedResources = 5;
    rules.CollectResources("mill");
    EXPECT_EQ(rules.resources.Get("flour"), most);
}

TEST_F(ProductionTest, WhatThePlayerHasNoRoomForStaysInTheBuilding)
{
    Make(60, 60, true);
    GameData::Table<GameData::ResourceStaticModel> resources;
    resources.Make("flour").min_warehouse_capacity = 70;
    rules.resources.InitWithArray(resources);
    OrderedMap<Reactive<std::int32_t>> held;
    held["flour"].Set(50);
    // The first hour makes 60, but the player has 50 of 70, so 20 are collected and 40 stay. The
    // second hour fills the storage up to 60 again and nothing can be collected. That is no error:
    // the code is BuildingsNone both times.
    for (const int collected : {20, 0}) {
        rules.UpdateTime(rules.time + 3600);
        EXPECT_EQ(Do(EBuildingDeed::Collect, {"mill", "", 0}, rules, {held, rules.buildings_data, nullptr}),
                  ErrorCodes::BuildingsNone);
        EXPECT_EQ(rules.lastOperation->amounts.front(), collected);
        EXPECT_EQ(held["flour"].Get(), 70);
    }
    EXPECT_EQ(rules.GetData("mill")->storedResources, 60);
}

TEST_F(ProductionTest, WorkersInTheRoomAddTheirShare)
{
    struct Case {
        std::vector<Worker> workers;
        std::int32_t made;
    };
    // The storage is so large that the amounts piling up in the loop do not reach it.
    Make(60, 999999, true);
    // The shares add up: 0.1, 0.2 and 0.3 make 0.6, and 60 + 36 = 96.
    for (const Case& step : std::initializer_list<Case>{
             {{}, 60}, {{{"a", 0.1}}, 66}, {{{"a", 0.1}, {"b", 0.2}, {"c", 0.3}}, 96}}) {
        rules.UpdateTime(rules.time + 3600);
        EXPECT_EQ(RoomOperations::ProduceResources(rules, "mill", step.workers), step.made);
    }
    EXPECT_EQ(RoomOperations::ProduceResources(rules, "nowhere", {}), -1);
    EXPECT_EQ(RoomOperations::ProduceResources(rules, "", {}), 0);

    // The player has 270 of 300, so the room makes 30 of the 60 that an hour allows. The worker
    // adds half of these 30, not of the 60, which gives 45.
    Make(60, 300, false);
    rules.GetData("mill")->storedResources = 0;
    rules.resources.Set("flour", 270);
    rules.UpdateTime(rules.time + 3600);
    EXPECT_EQ(RoomOperations::ProduceResourcesCombined(rules, "mill", {{"a", 0.5}}), 45)
        << "the room makes what the player lacks, the worker his share of that";
}

// The lists of the template have one entry, for level 0, so they hold nothing about a next level.
// Asking must still end in a plain refusal.
TEST_F(ProductionTest, ABuildingThatIsDoneCanBeAskedAboutItsNextLevel)
{
    rules.UpdateTime(100);
    EXPECT_FALSE(rules.CheckBuildCompletion("mill"));
    EXPECT_FALSE(rules.CreateInstantly("mill2", "MILL"));
    // With nine mills allowed, their number is no longer a reason to refuse, and the deed gets as
    // far as the price.
    rules.GetTemplate("MILL")->max_per_main_building_level = {9};
    EXPECT_FALSE(rules.CreateInstantly("mill2", "MILL"));
    EXPECT_EQ(rules.lastOperation->errorCode, ErrorCodes::BuildingsInvalidDefinition)
        << "time has no price here, so nothing can be had at once";
}

// The state has to be looked at before the template. With the templates cleared, a search for them
// first would end in another error.
TEST_F(ProductionTest, WhatIsBeingBuiltIsRefusedAsThatAlsoWithoutItsTemplate)
{
    rules.GetData("mill")->bIsBuilding = 1;
    rules.ClearTemplates();
    const std::function<void()> deeds[] = {[this] { rules.Build("mill", 1); },
                                           [this] { rules.BuildInstantly("mill", 1); },
                                           [this] { rules.ProduceCombinedResources("mill"); }};
    for (const auto& deed : deeds) {
        // Cleared before each deed, so that the error of the one before cannot pass for its own.
        rules.lastOperation.reset();
        deed();
        ASSERT_TRUE(rules.lastOperation);
        EXPECT_EQ(rules.lastOperation->errorCode, ErrorCodes::BuildingStateInvalid);
    }
}

} // namespace
} // namespace Velmora::Rules
