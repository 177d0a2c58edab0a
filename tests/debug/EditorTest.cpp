/*
 * Drives the developer editor as a player would, by presses, taps and typed words, and then looks
 * at the state of the running game. EditorTest starts the game from DeveloperProgram and keeps a
 * pointer to its GameEditor, whose panel opens by a long press or by setting isShown. Cheats are
 * reached by text: a set line fills the fields of a cheat, and a call line runs one of its
 * actions. The tests at the end check how server replies are read and logged, and a settings hack
 * on a bare engine.
 */
#include <algorithm>

#include "debug/DeveloperProgram.h"
#include "debug/cheats/Cheat.h"
#include "debug/cheats/CheatTypes.h"
#include "debug/editor/GameEditor.h"
#include "debug/editor/ServerCalls.h"
#include "economy/bonuses/BonusesPorts.h"
#include "economy/cards/CardsPorts.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "economy/pickups/PickupsPorts.h"
#include "economy/wheelbarrows/WheelbarrowsPorts.h"
#include "economy/workers/WorkersPorts.h"
#include "engine/Input.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/files/StoredSettings.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Label.h"
#include "kernel/settings/GameSettings.h"
#include "monetization/store/StorePorts.h"
#include "monetization/timetravels/TimeTravelsPorts.h"
#include "server/account/LocalUser.h"
#include "support/EngineTest.h"
#include "support/GameTest.h"
#include "telemetry/analytics/AnalyticsSettings.h"
#include "ui/framework/MenuController.h"
#include "ui/shell/OstUISystem.h"
#include "world/grid/GridPorts.h"
#include "world/levels/LevelsPorts.h"
#include "world/obstacles/ObstaclesPorts.h"

namespace Velmora::Tools {
namespace {

class EditorTest : public GameTest {
protected:
    // The program has to be in place before Start, and the editor can be fetched only afterwards.
    // After a restart of the game the pointer has to be fetched again.
    EditorTest()
    {
        program = DeveloperProgram();
        Start();
        editor = &Get<GameEditor>();
    }
    // Holds one finger down at sky for the given time. With another end it moves there first and
    // rests at the new place.
    void Rest(double seconds, Vec2 end = sky)
    {
        player->Press(sky);
        if (end != sky) {
            player->Move(end);
        }
        player->Wait(seconds);
        player->Lift();
    }
    bool Has(const char* object) const { return engine->GetScenes().Find(object) != nullptr; }
    std::string Open() const { return editor->GetCurrentMenu() ? editor->GetCurrentMenu()->name() : ""; }

    static constexpr Vec2 sky{1000, 1500};
    GameEditor* editor;
};

TEST_F(EditorTest, AFingerAtRestOpensAPanelOfMenusThatLeadBack)
{
    // The time needed lies between these 0.9 seconds and the 1.1 that are enough further down.
    Rest(0.9);
    EXPECT_FALSE(editor->isShown) << "too short";
    Rest(1.5, {900, 1500});
    EXPECT_FALSE(editor->isShown) << "it wandered off";
    // Hidden, the panel does not claim the point. Shown without a menu it claims (1000, 50) but
    // not (100, 500), which it takes once a menu is open.
    EXPECT_FALSE(editor->InGameEditor(5, 5));
    Rest(3);
    ASSERT_TRUE(editor->isShown) << "once, however long";
    EXPECT_TRUE(editor->InGameEditor(1000, 50));
    EXPECT_FALSE(editor->InGameEditor(100, 500));

    EXPECT_THROW(editor->PushMenu("Nothing"), std::out_of_range);
    player->Tap("Bar/TestUI");
    EXPECT_TRUE(editor->InGameEditor(100, 500));
    player->Tap("TestUI2");
    EXPECT_EQ(Open(), "TestUI2");
    player->Tap("Window/Back");
    EXPECT_EQ(Open(), "TestUI");
    editor->GoBack();
    EXPECT_EQ(Open(), "TestUI") << "nothing lies below it";
    // Cheats, opened from the bar, still leads back to TestUI. The failed call in between leaves
    // the stack as it was.
    player->Tap("Bar/Cheats");
    EXPECT_THROW(editor->StartNewMenuStack("Nothing"), std::out_of_range);
    editor->GoBack();
    EXPECT_EQ(Open(), "TestUI");

    Rest(1.1);
    EXPECT_FALSE(editor->isShown || Has("Bar/TestUI"));
    EXPECT_EQ(Open(), "TestUI") << "hidden, it stays open";
    // Set by hand, the panel gets a moment to be drawn before its buttons are tapped. A tap on the
    // bar button of the open menu closes that menu.
    editor->isShown = true;
    player->Wait(0.1);
    player->Tap("Bar/TestUI");
    EXPECT_EQ(Open(), "");
    player->Back();
    EXPECT_FALSE(editor->isShown) << "the back key closes the panel, not the game's menus";
}

/// Draws what a test asks for.
class ControlsMenu : public IGameEditorMenu {
public:
    std::string name() const override { return "Controls"; }
    bool showInMenuBar() const override { return false; }
    void Enable(Container&) override {}
    void Disable() override {}
    // Each control returns the value to keep, which is passed in again at the next call, so the
    // fields below are the memory between frames. The exception comes last, when the controls have
    // been drawn.
    void DrawEditor(GameEditorUI& ui) override
    {
        ui.StartScroll();
        isOn = ui.Toggle("IsOn", isOn);
        whole = ui.IntField("Whole", whole);
        number = ui.FloatField("Number", number);
        text = ui.TextField("Text", text);
        picked = ui.ListPicker("Choice", picked, {"One", "Two", "Three"}, isPickerOpen);
        slid = ui.Slider("Slid", slid, 0, 10);
        if (fails) {
            throw std::runtime_error("out of order");
        }
    }
    void DrawGizmos() override { marks = true; }

    bool marks = false;
    bool isOn = false;
    int whole = 7;
    float number = 1.5f;
    std::string text = "Ida";
    int picked = 7;
    bool isPickerOpen = false;
    float slid = 5;
    bool fails = false;
};

TEST_F(EditorTest, ControlsKeepTheirValuesFromFrameToFrame)
{
    ControlsMenu menu;
    editor->RegisterMenu(menu);
    EXPECT_THROW(editor->RegisterMenu(menu), std::invalid_argument);
    editor->isShown = true;
    editor->PushMenu("Controls");
    player->Wait(0.1);
    EXPECT_EQ(menu.picked, 0) << "what isn't in the list is its first entry";
    EXPECT_TRUE(menu.marks);

    player->Tap("IsOn");
    EXPECT_TRUE(menu.isOn);
    // What is typed after a tap replaces the old text: 1.5 and Ida leave no trace in the results.
    const auto type = [&](const char* field, const char* words) {
        player->Tap(std::string(field) + "/Typed");
        player->Type(words);
    };
    // The first entry taps the field; the others go on from the text that the one before has left.
    // \b is a backspace: 123 becomes 12, and three more leave an empty text. An empty text or a
    // bare minus is no number and leaves the value at 12.
    for (const auto& [typed, number] :
         {std::pair("12a3", 123), {"\b", 12}, {"\b\b\b", 12}, {"-", 12}, {"1-2", 12}, {"\b\b\b\b-5", -5}}) {
        if (std::string_view(typed) == "12a3") {
            player->Tap("Whole/Typed");
        }
        player->Type(typed);
        EXPECT_EQ(menu.whole, number) << typed;
    }
    type("Number", "-2.5");
    EXPECT_EQ(menu.number, 2.5f) << "it takes no minus";
    // The letter before the backspace takes two bytes in UTF-8 and is removed as a whole. The line
    // break closes the field, so the next Type throws.
    type("Text", "Bj\xC3\xB6\bo\n");
    EXPECT_EQ(menu.text, "Bjo");
    EXPECT_THROW(player->Type("more"), std::runtime_error) << "the field has let go";
    player->Tap("Choice");
    player->Tap("Three");
    EXPECT_EQ(menu.picked, 2);
    EXPECT_FALSE(menu.isPickerOpen);
    player->Tap("Slid/Line");
    EXPECT_NEAR(menu.slid, 5, 0.5f);

    // An exception from a menu ends up as text in the head of the panel, and the game runs on.
    menu.fails = true;
    player->Wait(0.1);
    EXPECT_EQ(engine->GetScenes().Find("Head/Label")->Get<Label>()->Text(), "out of order");
    // menu is a local variable and dies before the game in the fixture does, so the editor has to
    // close it here.
    editor->ClearMenu();
}

/// What a developer sets, what he presses, and what it changes by how much.
TEST_F(EditorTest, CheatsBringAboutAnyState)
{
    // An empty set leaves the fields of the cheat as they are. change is the difference that
    // measure shows between before and after the call.
    struct Case {
        const char* set;
        const char* call;
        std::function<double()> measure;
        double change;
    };
    // The inner lambda copies currency, since the parameter is gone when it runs. The systems are
    // looked up at each call, so the measures still work after the second Start.
    const auto amountOf = [&](const char* currency) {
        return [this, currency] { return Get<Currencies::ICurrenciesSystem>().GetAmount(currency); };
    };
    const auto workers = [&] { return static_cast<double>(Get<Workers::IWorkersSystem>().Workers().size()); };
    const auto wheelbarrows = [&] {
        return static_cast<double>(Get<Wheelbarrows::IWheelbarrowsSystem>().Wheelbarrows().size());
    };
    const auto pickups = [&] { return static_cast<double>(Get<Pickups::IPickupsSystem>().Pickups().size()); };
    const auto teacher = [&] {
        return static_cast<double>(Get<Cards::ICardsSystem>().Find("TEACHER")->Model().Level);
    };
    const auto leaps = [&] {
        return static_cast<double>(Get<TimeTravels::ITimeTravelsSystem>().GetAmount("TIME_TRAVEL_1H"));
    };
    const auto level = [&] { return static_cast<double>(Get<Levels::ILevelsSystem>().Model().CurrentLevel); };
    const auto boost = [&] {
        return static_cast<double>(Get<Bonuses::IBonusesSystem>().GlobalTimedBonuses().size());
    };
    const auto cell = [&] {
        return static_cast<double>(Get<Grid::IGridSystem>().CurrentGrid()->Find({1, 8})->Model().State());
    };
    const auto standing = [&] {
        const auto& obstacles = Get<Obstacles::IObstaclesSystem>().Obstacles();
        return static_cast<double>(
            std::ranges::count_if(obstacles, [](const auto* one) { return one->Model().IsActive(); }));
    };
    const auto menus = [&] { return static_cast<double>(Get<UI::OstUISystem>().MenusInStack().size()); };
    double before = 0;
    // The cases build on one another, so their order counts. The second AddPickup uses the same
    // coordinates and adds nothing. Level 99 changes nothing; then 3 is 2 above the first level,
    // back gives 2 and on gives 3. Five leaps are added and one is used, which leaves the 4
    // checked at the end.
    for (const Case& test : std::initializer_list<Case>{
             {R"(WorkersHacks {"_level": 7})", "WorkersHacks SpawnWorker", workers, 1},
             {"", "WorkersHacks SpawnSuperWorker", workers, 1},
             {R"(WheelbarrowsHacks {"_level": 2})", "WheelbarrowsHacks SpawnWheelbarrow", wheelbarrows, 1},
             {"", "WheelbarrowsHacks SpawnSuperWheelbarrow", wheelbarrows, 1},
             {R"(PickupsHacks {"pickup": "RESOURCE", "pickupId": "blueprints", "coordinates": [2, 2]})",
              "PickupsHacks AddPickup", pickups, 1},
             {"", "PickupsHacks AddPickup", pickups, 0},
             {R"(CurrenciesHacks {"resource": "blueprints", "amount": 12})", "CurrenciesHacks AddResource",
              amountOf("blueprints"), 12},
             {"", "CurrenciesHacks AddMaxMoney", amountOf("money"), 2147483647},
             {R"(ParticleAnimationsShortcuts {"_resource": "blueprints"})",
              "ParticleAnimationsShortcuts AddCurrencyAnimated", amountOf("blueprints"), 1000},
             {R"(CardsHacks {"cardId": "TEACHER"})", "CardsHacks AddFragments", teacher, 1},
             {"", "CardsHacks AddBlueprints", amountOf("blueprints"), 500},
             {"", "CardsHacks LevelUp", teacher, 1},
             {"", "BonusesHacks AddX2TimedBonus", boost, 1},
             {R"(TimeTravelsHacks {"timeTravelId": "TIME_TRAVEL_1H", "amount": 5})",
              "TimeTravelsHacks AddTimeTravel", leaps, 5},
             {"", "TimeTravelsHacks UseTimeTravel", leaps, -1},
             {R"(GridHacks {"assignCoordinates": [1, 8]})", "GridHacks SetCellState", cell, -1},
             {R"(GridHacks {"cellState": "DIRTY"})", "GridHacks SetCellState", cell, 1},
             {R"(MenuHacks {"_menuId": "SETTINGS"})", "MenuHacks ShowMenu", menus, 1},
             {"", "MenuHacks HideMenu", menus, -1},
             {"", "OffersHacks PurchaseOffer", level, 0},
             {"", "ObstaclesHacks DestroyObstaclesCurrentCheckpoint", standing, -10},
             {R"(LevelsHacks {"_levelIndex": 99})", "LevelsHacks LoadLevel", level, 0},
             {R"(LevelsHacks {"_levelIndex": 3})", "LevelsHacks LoadLevel", level, 2},
             {"", "LevelsHacks LoadPreviousLevel", level, -1},
             {"", "LevelsHacks LoadNextLevel", level, 1},
             {R"(WorkersHacks {"_level": 5})", "WorkersHacks SpawnWorker", workers, 1},
         }) {
        before = test.measure();
        if (*test.set) {
            player->Do(std::string("set ") + test.set);
        }
        player->Do(std::string("call ") + test.call);
        // Measured before the wait, so that what the game does by itself in that second is not
        // counted.
        EXPECT_EQ(test.measure() - before, test.change) << test.set << ' ' << test.call;
        player->Wait(1);
    }
    EXPECT_THROW(player->Do(R"(set WorkersHacks {"_levle": 5})"), std::runtime_error);

    before = workers();
    Start();
    EXPECT_EQ(level(), 3) << "it is saved as if it had been played";
    EXPECT_EQ(workers(), before);
    EXPECT_EQ(leaps(), 4);
}

TEST_F(EditorTest, AnyMenuOpensWithoutItsData)
{
    auto& menus = Get<UI::OstUISystem>();
    // Inactive objects are searched too. Each menu is opened with no data prepared for it, and the
    // tap on SettingsButton at the end shows that the game still answers.
    for (const UI::MenuController* menu : menus.Object().GetAllBelow<UI::MenuController>(Include::Inactive)) {
        if (menu != menus.MainMenu()) {
            player->Do("set MenuHacks {\"_menuId\": \"" + std::string(menu->Id()) + "\"}");
            player->Do("call MenuHacks ShowMenu");
            player->Wait(1);
            player->Do("call MenuHacks HideMenu");
            player->Wait(1);
        }
    }
    player->Tap("SettingsButton");
    player->Wait(1);
    EXPECT_EQ(menus.TopMostMenu()->Id(), "SETTINGS");
}

TEST_F(EditorTest, WhatIsBoughtInItIsGrantedAtOnce)
{
    const auto blueprints = [&] { return Get<Currencies::ICurrenciesSystem>().GetAmount("blueprints"); };
    const double before = blueprints();
    editor->isShown = true;
    editor->PushMenu("InApp");
    player->Wait(0.1);
    player->Tap("InAppsFold");
    player->Tap("offer(WEEKEND_PACK)");
    player->Wait(0.5);
    player->Tap("StoreBuyButton");
    player->Wait(4);
    EXPECT_GT(blueprints(), before);
    EXPECT_TRUE(Get<Store::INativeInAppSystem>().UnconfirmedPurchases().empty()) << "or it comes once more";
}

TEST_F(EditorTest, AnotherPlayerFindsHisOwnBuilding)
{
    const auto id = [&] {
        return engine->GetContainer().Get<StoredSettings>().GetText(Server::LOCAL_USER_ID);
    };
    const auto level = [&] { return Get<Levels::ILevelsSystem>().Model().CurrentLevel; };
    // Both buttons restart the game, which the 8 seconds leave time for. The old editor pointer is
    // stale afterwards, so it is fetched again, and the Player menu is opened for the next step.
    const auto become = [&](const char* button) {
        player->Tap(std::string("Window/") + button);
        player->Wait(8);
        editor = &Get<GameEditor>();
        editor->isShown = true;
        player->Wait(0.1);
        player->Tap("Bar/Player");
    };
    // Level 3 marks the first player, so that he can be told from a new one, who begins at 1.
    player->Do(R"(set LevelsHacks {"_levelIndex": 3})");
    player->Do("call LevelsHacks LoadLevel");
    const std::string first = id();
    editor->isShown = true;
    player->Wait(0.1);
    player->Tap("Bar/Player");
    become("Register");
    EXPECT_NE(id(), first);
    EXPECT_EQ(level(), 1);
    player->Tap("LocalUserId/Typed");
    player->Type(first);
    become("Relogin");
    EXPECT_EQ(id(), first);
    EXPECT_EQ(level(), 3);
    player->Tap("LocalUserId/Typed");
    player->Type("nobody");
    // Tapped directly and not through become, because an unknown id is refused and no new player
    // comes.
    player->Tap("Window/Relogin");
    player->Wait(1);
    EXPECT_EQ(id(), first) << "a slip of the pen must not lock the game";
}

TEST_F(EditorTest, NoPressAndNoWordBreaksTheGame)
{
    // The fixed seed repeats the same draws, so that a failure can be brought about again.
    Random random(7);
    const auto chance = [&] { return random.Range(0.0f, 1.0f); };
    const double end = engine->GetClock().PreciseGameTime() + 600;
    while (engine->GetClock().PreciseGameTime() < end) {
        // Looked up in each round, because a press may have restarted the game and replaced the
        // editor.
        auto* shown = engine->GetScenes().FindAny<GameEditor>();
        if (!shown) {
            player->Wait(1); // the game restarts
            continue;
        }
        shown->isShown = true;
        const float deed = chance();
        // One round in ten, and any round without an open menu, taps at height 1860. Otherwise six
        // in ten tap higher or lower in the window, two in ten drag and the rest type if a field
        // is open. If none is, the round does nothing and the next one draws anew.
        if (deed < 0.1f || !shown->isMenuSelected()) {
            const float x = 20 + chance() * 1000;
            player->Tap(Vec2{x, 1860});
        } else if (deed < 0.7f) {
            const float x = 20 + chance() * 660;
            player->Tap(Vec2{x, 20 + chance() * 1760});
        } else if (deed < 0.9f) {
            // y is drawn in a statement of its own: two draws among the arguments of one call may
            // run in either order, and the sequence would then depend on the compiler.
            const float y = 20 + chance() * 1760;
            player->Drag({400, y}, {400, 20 + chance() * 1760});
        } else if (engine->GetInput().IsTyping()) {
            const char* words[]{"1", "-7", "[1, 2]", "money", "\b\b\b", "{", "99999999999", "level_02"};
            // With eight words, the factor 7.99 keeps the index between 0 and 7 even if chance
            // gives 1.
            player->Type(words[static_cast<int>(chance() * 7.99f)]);
        }
    }
    // After ten minutes of random presses the saved state has to load, and a change of level has
    // to survive one more start.
    Start();
    EXPECT_TRUE(Get<Levels::ILevelsSystem>().IsLevelActive());
    player->Do(R"(set LevelsHacks {"_levelIndex": 2})");
    player->Do("call LevelsHacks LoadLevel");
    player->Wait(1);
    Start();
    EXPECT_EQ(Get<Levels::ILevelsSystem>().Model().CurrentLevel, 2) << "it can still be saved and loaded";
}

TEST(ServerCallsTest, CodesAreReadOutOfTheReply)
{
    struct Case {
        const char* reply;
        int result, error;
        bool warns;
    };
    std::string log;
    const Log::Listening listening([&](LogLevel, const std::string& line) { log += line; });
    constexpr int none = ServerCallDebugEntry::noCode;
    // A code may be a number or a number in quotes. A missing code, or a reply that is a list,
    // gives noCode without a warning. With true as result both codes stay noCode although
    // errorCode is 5, while with null as errorCode the result 3 is kept: result is read first, and
    // a failure ends the reading.
    for (const Case& test : {Case{R"({"result": 1, "errorCode": 0})", 1, 0, false},
                             {R"({"result": "1"})", 1, none, false},
                             {"[1]", none, none, false},
                             {R"({"errorCode": 5, "result": true})", none, none, true},
                             {R"({"result": 3, "errorCode": null})", 3, none, true},
                             {"<html>", none, none, true}}) {
        log.clear();
        ServerCallDebugEntry entry;
        entry.setResponse(test.reply);
        EXPECT_EQ(entry.resultCode, test.result) << test.reply;
        EXPECT_EQ(entry.errorCode, test.error) << test.reply;
        EXPECT_EQ(log.starts_with("Unable to deserialize server reply:\n"), test.warns) << test.reply;
    }
}

TEST_F(EditorTest, TheLogOfCallsShowsNobodysSecrets)
{
    const auto& calls = Get<ServerCallDebugModel>().calls;
    const std::string playerId = engine->GetContainer().Get<StoredSettings>().GetText(Server::LOCAL_USER_ID);
    // Both must hold something: without calls the loop checks nothing, and an empty id would be
    // found in any text.
    ASSERT_FALSE(calls.empty() || playerId.empty());
    for (const auto& call : calls) {
        EXPECT_EQ(call->resultCode, 1) << call->route;
        EXPECT_EQ((call->call + call->response()).find(playerId), std::string::npos) << call->route;
    }
}

class SettingsHackTest : public EngineTest {};

TEST_F(SettingsHackTest, LessonsStayOffThatTheSettingsSwitchOffAndAnalyticsGoByThoseOfDevelopers)
{
    GameSettings settings;
    settings.TUTORIAL_DISABLED = true;
    Analytics::AnalyticsSettings analytics;
    AddTypes<Analytics::AnalyticsSettings>();
    Write("loud.jsonc", R"({ "AnalyticsSettings": { "_analyticsInDevelopmentEnabled": true } })");
    GetEngine().GetContainer().Instance(settings);
    GetEngine().GetContainer().Instance(analytics);
    AddKernelCheats(GetEngine().GetTypes());
    Open(R"({ "SettingsHack": { "analyticsSettings": "loud" } })");
    Frames(1);
    // The hack is given analyticsSettings and nothing about lessons, so the value set above has to
    // outlast it.
    EXPECT_TRUE(settings.TUTORIAL_DISABLED);
    EXPECT_TRUE(analytics.AreAnalyticsEnabled(true));
    // The container refers to the two local objects, so the engine is closed while they still
    // exist.
    CloseEngine();
}

} // namespace
} // namespace Velmora::Tools
