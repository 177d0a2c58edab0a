/*
 * Checks time leaps in a started game: what a leap pays, what it moves on, what is saved with it,
 * and how bad amounts and unknown ids are refused. The fixture levels up the first generator so
 * that there are earnings to compare. Most checks call the leap system directly and then read
 * money, generators, obstacles and the last serialized model; one goes through the menu with taps.
 */
#include "data/save/SavePorts.h"
#include "economy/currencies/CurrenciesParticleAnimationUseCases.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "economy/generators/GeneratorsPorts.h"
#include "economy/workers/WorkersPorts.h"
#include "engine/base/Log.h"
#include "engine/scene/Scenes.h"
#include "monetization/timetravels/TimeTravelsPersistence.h"
#include "monetization/timetravels/TimeTravelsPorts.h"
#include "support/GameTest.h"
#include "world/obstacles/ObstaclesPorts.h"
#include "world/persistence/SavePersistentModel.h"

namespace Velmora::TimeTravels {
namespace {

constexpr const char* hour = "TIME_TRAVEL_1H";

/// A house whose shed earns by itself.
class TimeTravelsTest : public GameTest {
protected:
    TimeTravelsTest()
    {
        Start();
        Shed().LevelUp(9);
        player->Wait(1);
    }
    Generators::IGeneratorController& Shed()
    {
        // Looked up anew on each call, since a reference kept over another Start would point into
        // the game that was closed.
        return *Get<Generators::IGeneratorsSystem>().Generators().at(0);
    }
    ITimeTravelsSystem& Leaps() { return Get<ITimeTravelsSystem>(); }
    double Money() { return Get<Currencies::ICurrenciesSystem>().GetAmount("money"); }
    const Save::SavePersistentModel& Saved()
    {
        // Reads the model as it was last written and does not save by itself, so the test sees
        // whether the leap saved. A model of another type makes the cast throw.
        return dynamic_cast<const Save::SavePersistentModel&>(
            *Get<Save::ISaveService>().GetLastSerializedModel());
    }
};

TEST_F(TimeTravelsTest, ALeapPaysAtOnceWhatTheTimeWouldHaveBroughtAndIsSavedWithItsPrice)
{
    Get<Workers::IWorkersSystem>().CreateWorkerWithLevel(8, {4, 3})->SetWorkingOn("OBSTACLE_5_3");
    Leaps().Add(hour, 2);
    // All three values are taken before the leap. No frame runs until the checks, so the generator
    // adds nothing of its own and the money can be compared exactly.
    const float elapsed = Shed().Model().TimeElapsed;
    const double before = Money();
    const double earned = Leaps().GetAmountEarned(hour);

    ASSERT_TRUE(Leaps().Use(hour, nullptr));
    EXPECT_EQ(Money(), before + earned);
    const auto& feedback = Get<Currencies::CurrenciesParticleAnimationUseCases>();
    EXPECT_EQ(feedback.GetCurrencyAmount("money", true), Money()) << "the counter tells it at once";
    EXPECT_EQ(Shed().Model().TimeElapsed, elapsed) << "homes stay where they are";
    // One hour is 3600 seconds: a leap must pay the same as the generators' simulation of that
    // time.
    EXPECT_EQ(earned, Get<Generators::IGeneratorsSystem>().SimulateTick(3600)) << "as who was away gets it";
    const auto* obstacle = Get<Obstacles::IObstaclesSystem>().Find("OBSTACLE_5_3");
    // The worker may have cleared the obstacle entirely, in which case it is no longer found. Both
    // outcomes show that the leap moved the work on.
    EXPECT_TRUE(!obstacle || obstacle->Model().State != Obstacles::ObstacleState::Active);

    EXPECT_EQ(Leaps().GetAmount(hour), 1);
    // Of two leaps one was used, so the save must hold 1 for this id and 0 for the others, next to
    // the money already paid.
    for (const TimeTravelPersistentModel& saved : Saved().timeTravels.timeTravels) {
        EXPECT_EQ(saved.amount, saved.id == hour ? 1 : 0) << saved.id;
    }
    for (const Currencies::CurrencySaveModel& saved : Saved().levels.currencies.models) {
        if (saved.currencyType == "money") {
            EXPECT_EQ(saved.amount, Money());
        }
    }
    Start();
    EXPECT_EQ(Leaps().GetAmount(hour), 1);
}

TEST_F(TimeTravelsTest, WhatIsNoLeapOrNotOwnedIsRefusedAndLogged)
{
    std::string log;
    const Log::Listening listening([&](LogLevel level, const std::string& message) {
        // Ordinary messages are dropped, so the text below holds only what was reported above that
        // level, in order.
        log += level == LogLevel::Log ? "" : message + "\n";
    });
    const double before = Money();
    Leaps().Add(hour, 0);
    Leaps().Add(hour, -3);
    Leaps().Add("TIME_TRAVEL_1Y", 1);
    EXPECT_FALSE(Leaps().Use(hour, nullptr));
    EXPECT_FALSE(Leaps().Use("TIME_TRAVEL_1Y", nullptr));
    EXPECT_EQ(log,
              "#TimeTravels# Trying to add non-positive amount\n"
              "#TimeTravels# Trying to add non-positive amount\n"
              "#TimeTravels# Trying to add unknown time travel TIME_TRAVEL_1Y\n"
              "#TimeTravels# Cannot use time travel TIME_TRAVEL_1H. Not enough charges or unknown id.\n"
              "#TimeTravels# Cannot use time travel TIME_TRAVEL_1Y. Not enough charges or unknown id.\n");
    EXPECT_EQ(Money(), before);

    // Loading is as strict as adding: a negative count becomes 0 and an unknown id is not taken
    // over. The 3 of the other leap stay.
    Leaps().LoadPersistentData({{{hour, -4}, {"TIME_TRAVEL_1Y", 2}, {"TIME_TRAVEL_4H", 3}}});
    EXPECT_EQ(Leaps().GetAmount(hour), 0);
    EXPECT_EQ(Leaps().GetAmount("TIME_TRAVEL_1Y"), 0);
    // 3 plus the largest int would overflow, so the sum has to stop at that limit.
    Leaps().Add("TIME_TRAVEL_4H", 2'147'483'647);
    EXPECT_EQ(Leaps().GetAmount("TIME_TRAVEL_4H"), 2'147'483'647);
}

TEST_F(TimeTravelsTest, TheMenuAsksBeforeALeapIsUsedUp)
{
    Leaps().Add(hour, 2);
    const auto open = [&] {
        Get<ITimeTravelsUIService>().UseTimeTravel(hour);
        player->Wait(1);
    };
    open();
    // Leaving the menu by the back key must cost nothing; only the button in it uses up a charge,
    // from 2 to 1, and closes the menu.
    player->Back();
    player->Wait(1);
    EXPECT_EQ(Leaps().GetAmount(hour), 2);
    open();
    player->Tap("UseTimeTravelButton");
    player->Wait(1);
    EXPECT_EQ(Leaps().GetAmount(hour), 1);
    EXPECT_EQ(engine->GetScenes().Find("UseTimeTravelButton"), nullptr);
}

} // namespace
} // namespace Velmora::TimeTravels
