/*
 * Plays the doubling of profits, timed and for good, in a whole game that starts from a written
 * save. The tests go through the use cases or tap through the menus, let time pass, and then check
 * the time left together with the PROFITS multiplier. That multiplier is compared with its value
 * before the first boost, so the expectations don't depend on what else raises it.
 */
#include "economy/bonuses/BonusesPorts.h"
#include "engine/files/Files.h"
#include "engine/scene/Scenes.h"
#include "monetization/bonusx2/BonusX2Ports.h"
#include "monetization/videos/VideosPorts.h"
#include "support/GameTest.h"

namespace Velmora::BonusX2 {
namespace {

/// A player in the building from which on there is a boost.
class BonusX2Test : public GameTest {
protected:
    BonusX2Test()
    {
        // The save has to be on disk before Start() brings up the game.
        WriteFile(folder.Path() / "Save/LocalSave.json", R"({ "timestamp": 5, "levels": { "level": 2 } })");
        Start();
    }
    IBonusX2UseCases& Boost() { return Get<IBonusX2UseCases>(); }
    Bonuses::IBonusesSystem& Bonuses() { return Get<Bonuses::IBonusesSystem>(); }
    float Profits() { return Bonuses().GetGlobalBonus("PROFITS", Bonuses::eStatType::MULTIPLICATIVE); }
};

TEST_F(BonusX2Test, EachVideoAddsThreeHoursUpToTwelve)
{
    const float before = Profits();
    EXPECT_EQ(Boost().GetTimeLeft(), 0);
    // A video is worth 10800 seconds; the fifth would make 54000 and leaves 43200. Profits are
    // doubled once, however many videos add up.
    for (const int left : {10800, 21600, 32400, 43200, 43200}) {
        Boost().AddTimedBonus();
        EXPECT_EQ(Boost().GetTimeLeft(), left);
        EXPECT_EQ(Profits(), 2 * before);
    }
    // 40000 seconds are left now, so the next video adds 3200 instead of 10800.
    Bonuses().Tick(3200);
    Boost().AddTimedBonus();
    EXPECT_EQ(Boost().GetTimeLeft(), 43200) << "no more than is missing";
    Bonuses().Tick(43201);
    EXPECT_EQ(Profits(), before) << "also when the last video added nothing";
}

TEST_F(BonusX2Test, TheMainMenuLeadsToTheVideoAndTheBoostOutlivesARestart)
{
    const float before = Profits();
    EXPECT_NE(engine->GetScenes().Find("BonusX2Badge"), nullptr);
    player->Tap("BonusX2Button");
    player->Wait(1);
    WatchVideo();
    player->Wait(1);
    EXPECT_NEAR(Boost().GetTimeLeft(), 10800, 15) << "the time that the video took has been played";
    player->Back();
    player->Wait(1);
    EXPECT_EQ(engine->GetScenes().Find("BonusX2Badge"), nullptr);
    Start();
    EXPECT_NEAR(Boost().GetTimeLeft(), 10800, 60);
    EXPECT_EQ(Profits(), 2 * before);
}

TEST_F(BonusX2Test, WhatIsThereForGoodDoesNotEndWithTheVideosBefore)
{
    const float before = Profits();
    Boost().AddTimedBonus();
    Get<Videos::IVideoSystem>().EnableNoAds();
    Boost().AddPermanentBonus();
    // A late video must not start a countdown whose end would take the permanent boost away.
    Boost().AddTimedBonus(); // its video ran meanwhile
    Bonuses().Tick(1e6f);
    EXPECT_EQ(Profits(), 2 * before);
    EXPECT_EQ(Boost().GetTimeLeft(), 0);
    player->Tap("BonusX2Button");
    player->Wait(1);
    EXPECT_NE(engine->GetScenes().Find("ForeverLabel"), nullptr);
    EXPECT_EQ(engine->GetScenes().Find("WatchVideoButton"), nullptr);
}

} // namespace
} // namespace Velmora::BonusX2
