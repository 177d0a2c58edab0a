/*
 * Plays the scene "City" by its buttons, with server files that the fixture writes into the test's
 * folder, and reads the outcome from labels found by name. Open() starts the game, or starts it
 * again, and waits for the main buttons; Tap() gives the menus half a second after each touch. All
 * the while the fixture gathers log messages above the plain level, and a test fails if any are
 * left at its end. Whoever expects one has to fetch it with TakeLog().
 */
#include <regex>

#include "data/player/GameDynamicModel.h"
#include "debug/DeveloperProgram.h"
#include "debug/samples/ExampleGachaMenu.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Label.h"
#include "monetization/adverts/VideoAdSystem.h"
#include "server/settings/ErrorCodes.h"
#include "support/CityFiles.h"
#include "support/GameTest.h"
#include "telemetry/notifications/LocalPushNotificationApi.h"
#include "template/chests/ChestSystem.h"
#include "template/items/ItemSystem.h"

namespace Velmora {
namespace {

/// The small city of the maker's base game, played by its buttons.
class CityTest : public GameTest {
protected:
    CityTest()
    {
        // The files and the scene have to be set before Open(), since the start makes use of them.
        WriteCityFiles(folder.Path() / "server");
        program = DeveloperProgram();
        line.scene = "City";
        isNewcomer = true; // there are no lessons to skip
    }
    // Runs after the test's body, while the listener still lives. What the base class does in its
    // own destructor comes later and is no longer heard.
    ~CityTest() override { EXPECT_EQ(_log, ""); }

    void Open()
    {
        Start();
        player->WaitUntil([this] { return engine->GetScenes().Find("BuildingsButton") != nullptr; }, 20,
                          "the city");
        player->Wait(2);
    }
    void Tap(const char* button)
    {
        player->Tap(button);
        player->Wait(0.5);
    }
    std::string Text(const char* label)
    {
        const SceneObject* found = engine->GetScenes().Find(label);
        // A missing label reads as empty text, so a comparison fails with a message instead of a
        // crash.
        return found ? found->Get<Label>()->Text() : "";
    }

    // Empties the log as well, so the destructor sees just what comes afterwards.
    std::string TakeLog() { return std::exchange(_log, ""); }

private:
    // Declared before the listener, and therefore destroyed after it: the listener never writes to
    // a string that is gone.
    std::string _log;
    Log::Listening _listening{[this](LogLevel level, const std::string& message) {
        _log += level == LogLevel::Log ? "" : message + "\n";
    }};
};

TEST_F(CityTest, WhatIsBuiltAndWonIsThereAgainAfterARestart)
{
    Open();
    Tap("BuildingsButton");
    Tap("CreateButton");
    Tap("Dropdown");
    Tap("TAVERN");
    Tap("CreateButton");
    EXPECT_EQ(Text("Result"), "SUCCESS");
    EXPECT_EQ(Text("Resources"), "wood: 300, gold: 400, builder: 2, time: 0, gems: 50");
    Tap("Cell 1");
    // Takes any time from 10 to 19 s, as the taps before it cost time too. The 25 s further down
    // are thus enough to finish the building.
    EXPECT_TRUE(
        std::regex_match(Text("TimeLeft"), std::regex("BUILD TIME LEFT: 1\\ds, BOOST TIME LEFT: 0s")));
    Tap("CloseButton");
    player->Wait(25);

    EXPECT_EQ(Text("ChestLine"), "Wooden chest: takes 30 s, at once for 1 gems");
    Tap("StartChestButton");
    player->Wait(1);
    Container& city = engine->GetScenes().Find("BaseGame")->GetScene()->GetContainer();
    const GameData::Table<GameData::ChestDynamicModel>& chests =
        engine->GetContainer().Get<GameData::GameDynamicModel>().playerChests;
    // Half a second in Tap() and one of waiting leave about 28.5 of the 30 s. The next 29 s bring
    // the chest past its end.
    EXPECT_NEAR(city.Get<Chests::ChestSystem>().GetOpenTimeLeft(*chests.begin()->second).count(), 28, 2);
    player->Wait(29);
    for (const char* draw : {"OpenChestButton", "OpenChestButton", "SpinButton"}) {
        Tap(draw);
        EXPECT_TRUE(Text("ResultLine").starts_with("Won: ")) << Text("ResultLine");
        EXPECT_TRUE(engine->GetScenes().Find("Prize")) << "the menu of prizes shows it";
        Tap("CloseButton");
        EXPECT_FALSE(engine->GetScenes().Find("Prize"));
    }

    Tap("CraftButton");
    EXPECT_EQ(Text("ResultLine"), "SHIELD is made.");
    Tap("ImproveButton");
    EXPECT_TRUE(Text("ResultLine").ends_with(" is improved.")) << Text("ResultLine");

    // Starts the game again, so all that follows is read from what was saved.
    Open();
    EXPECT_EQ(Text("ChestLine"), "No chest is left.");
    Tap("BuildingsButton");
    Tap("Cell 1");
    EXPECT_TRUE(Text("Stats").ends_with(", template: TAVERN, level: 0"))
        << Text("Stats") << ": it was finished while nobody looked";
}

TEST_F(CityTest, TheBarReachesEachServiceAndSalesAreBought)
{
    Open();
    Tap("SalesButton");
    player->Wait(1);
    // The reference is kept while the menu closes and opens, so the counts below are of one and
    // the same object, filled anew.
    const SceneObject& sales = *engine->GetScenes().Find("SalesMenu/Content");
    EXPECT_EQ(sales.ChildCount(), 2u);
    Tap("SaleButton");
    player->Tap("StoreBuyButton");
    player->Wait(3);
    EXPECT_EQ(sales.ChildCount(), 4u) << "what was bought stays, with all that can be bought below it";
    Tap("CloseButton");
    Tap("ShowSalesButton");
    EXPECT_EQ(sales.ChildCount(), 2u);
    Tap("CloseButton");

    const auto* adverts = engine->GetScenes().FindAny<Adverts::VideoAdSystem>();
    Tap("BannerButton");
    EXPECT_TRUE(adverts->IsShowingBanner());
    Tap("BannerButton");
    EXPECT_FALSE(adverts->IsShowingBanner());
    Tap("ShowGachaButton");
    const Scenes& scenes = engine->GetScenes();
    // Asked for directly, without waiting for a reminder to fall due. Two of its texts are joined
    // to be checked in one comparison.
    const auto reminders =
        scenes.FindAny<Notifications::LocalPushNotificationGenerator>()->GenerateNotifications();
    EXPECT_EQ(reminders.at(1).tickerText + reminders.at(1).imageUrl, "DESCRIPTION_1IMAGEURL_1");
    GameData::GachaPrizesModel gold, gems, hero, skin;
    gold.type = gems.type = "RESOURCES";
    gold.json = "gold";
    gems.json = "gems";
    hero.type = "CHARACTERS";
    hero.json = "HERO";
    skin.type = "SKINS";
    scenes.Find("GachaMenu")->Get<Samples::ExampleGachaMenu>()->AssociatePrizes({gold, hero, skin, gems});
    const auto shown = [&] {
        return std::pair(scenes.Find("FigurePlace")->ChildCount(),
                         scenes.Find("ExampleUI")->FindBelow("Prizes")->ChildCount());
    };
    // The figures come first, the list second. Four prizes make one figure and two entries, and
    // closing the menu must clear both places.
    EXPECT_EQ(shown(), std::pair(std::size_t{1}, std::size_t{2}));
    Tap("CloseButton");
    EXPECT_EQ(shown(), std::pair(std::size_t{0}, std::size_t{0}));
    for (const char* button :
         {"HelpButton", "GoalButton", "AdSeenButton", "DataButton", "InterstitialButton"}) {
        Tap(button);
    }
    // The log is read after the end, so that anything written on the way out is in it too. The
    // order of the entries does not matter.
    engine->Quit();
    const std::string told = ReadFile(folder.Path() / "services.log").value();
    for (const char* expected : {"af_purchase", "showFAQs", "setAdditionalData", "PROGRESSGOALREACHED",
                                 "ADVIEWED", "Interstitial", "TITLE_0", "TITLE_1", R"("cartType":"SALE")"}) {
        EXPECT_NE(told.find(expected), std::string::npos) << expected;
    }
}

TEST_F(CityTest, ItemsGoWhereTheyFitAndTheServerHasTheLastWord)
{
    // Gives empty text both for a place that is not there and for one without an item.
    const auto contentOf = [this](const char* place) {
        const SceneObject* slot = engine->GetScenes().Find(place);
        const Label* quantity = slot ? slot->GetBelow<Label>() : nullptr;
        return quantity ? quantity->Text() : "";
    };
    const auto drag = [this](const char* from, const char* to) {
        player->Drag(player->PositionOf(from), player->PositionOf(to));
        player->Wait(0.5);
    };
    Open();
    Tap("InventoryButton");
    // The finger stays down while the back key closes the menu and lifts only afterwards, so the
    // item has no place left to be dropped on.
    player->Press(player->PositionOf("PLAYERBASE 4"));
    player->Move({300, 300});
    player->Back();
    player->Wait(0.5);
    player->Lift();
    Tap("InventoryButton");
    EXPECT_EQ(contentOf("PLAYERBASE 4"), "20") << "it hung at the finger when the menu closed";
    drag("PLAYERBASE 1", "EQUIPMENT 0"); // the helmet on the head
    drag("PLAYERBASE 0", "EQUIPMENT 0"); // but not the sword
    drag("PLAYERBASE 4", "RemoveArea");
    // Joins five quantities in a fixed order. The sword gives 1, the places of the helmet and of
    // the removed item give nothing, place 3 gives 12 and the worn helmet 1: together 1121.
    const auto expectAll = [&](const char* when) {
        EXPECT_EQ(contentOf("PLAYERBASE 0") + contentOf("PLAYERBASE 1") + contentOf("PLAYERBASE 3") +
                      contentOf("PLAYERBASE 4") + contentOf("EQUIPMENT 0"),
                  "1121")
            << when;
    };
    expectAll("at once");
    EXPECT_EQ(Text("HeroLine"), "Hero, level 0: 80 of 125 HP") << "the helmet has come to the shield";

    // A changed game puts the sword on the head all the same, and boots into a hand, while another item hangs
    // at the finger.
    player->Press(player->PositionOf("PLAYERBASE 3"));
    player->Move({300, 300});
    Container& city = engine->GetScenes().Find("BaseGame")->GetScene()->GetContainer();
    auto& items = city.Get<Items::ItemSystem>();
    // Goes past the menu, which has just refused the sword, straight to the item system. That lets
    // both moves through with ItemsNone; the objection comes during the next second, as an error
    // in the log and a restart.
    EXPECT_EQ(items.MoveOrSwap("BASE", 0, "WORN", 0), Server::ErrorCodes::ItemsNone);
    EXPECT_EQ(items.MoveOrSwap("BASE", 2, "WORN", 1), Server::ErrorCodes::ItemsNone);
    player->Wait(1);
    player->Lift();
    EXPECT_EQ(TakeLog(), "Sync Error event received\n");
    player->WaitUntil([this] { return engine->GetScenes().Find("InventoryButton") != nullptr; }, 20,
                      "the city after its restart");
    player->Wait(2);
    Tap("InventoryButton");
    // The same quantities as before the two moves, so neither of them was kept.
    expectAll("after the restart");
}

TEST_F(CityTest, ALevelBeginsTheCityAnew)
{
    Open();
    // Counted once in a fresh city. If a level left parts of the old city behind, the number would
    // be higher after the next round.
    const std::size_t labels = engine->GetScenes().FindAll<Label>().size();
    for (int i = 0; i < 10; ++i) {
        Tap("LevelsButton");
        Tap("Level 2");
        player->Wait(3);
        EXPECT_FALSE(engine->GetScenes().Find("LevelMenu")) << "the city begins with its main menu";
        EXPECT_EQ(engine->GetScenes().FindAll<Label>().size(), labels) << "there is a second copy";
    }
    Tap("BuildingsButton");
    Tap("CreateButton");
    EXPECT_EQ(Text("Result"), "SUCCESS");
    EXPECT_TRUE(engine->GetScenes().Find("Cell 0"));
}

} // namespace
} // namespace Velmora
