/*
 * Plays the lessons as a newcomer would and checks that they can be finished, whatever happens
 * meanwhile. Enter() starts a game, with a made-up save if wanted, and Play() then looks at the
 * filter and the hand in each round to choose between a tap, the hand's gesture, a walk through
 * the building or a frame of waiting. NoteLesson() times the lessons along the way, and a log
 * listener gathers the errors that tests compare at the end. Accidents come through
 * OnCommandCompleted(), which copies the save in the middle of a script, and Revive(), which goes
 * on from that copy.
 */
#include <fmt/format.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <optional>
#include <random>
#include <set>

#include "economy/generators/GeneratorsPorts.h"
#include "economy/pickups/PickupsPorts.h"
#include "economy/workers/WorkersPorts.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/drawing/Screen.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/Scenes.h"
#include "play/RoadWalker.h"
#include "support/GameTest.h"
#include "support/ServerTest.h"
#include "tutorial/pointers/PointersPorts.h"
#include "tutorial/textcommands/TextCommandPorts.h"
#include "tutorial/tutorials/TutorialController.h"
#include "tutorial/tutorials/TutorialsPorts.h"
#include "ui/clickfilter/FilteredInputModule.h"
#include "ui/framework/MenuController.h"
#include "ui/shell/OstUISystem.h"
#include "world/levels/LevelsPorts.h"
#include "world/obstacles/ObstaclesPorts.h"

namespace Velmora {
namespace {

/// A newcomer who reads nothing: follows the hand and repeats what it shows. Knows only the hand and the
/// filter, no lesson.
class LessonsTest : public GameTest, public TextCommands::ITxtEngineEventListener {
protected:
    LessonsTest() { isNewcomer = true; }
    // The game stops while the members still exist, because Enter() registers this object as a
    // listener and its callback uses disk and linesSeen.
    ~LessonsTest() override { Stop(); }

    /// As somebody who has got so far, or to go on.
    void Enter(const std::string& progress = {})
    {
        // Loading comes first because the engine's clock gives the save its timestamp.
        Load();
        if (!progress.empty()) {
            std::filesystem::create_directories(folder.Path() / "Save");
            // The progress is pasted in as further members of the object, so "levels": { "level":
            // 2 } ends up beside "timestamp". The temporary stream closes at the end of the
            // statement, which leaves a complete file before the game runs on.
            std::ofstream(folder.Path() / "Save" / "LocalSave.json")
                << fmt::format("{{ \"timestamp\": {}, {} }}", engine->GetClock().UtcSeconds(), progress);
        }
        engine->GetContainer().Instance<LessonsTest, TextCommands::ITxtEngineEventListener>(*this);
        player->Wait(2);
    }
    void Forget()
    {
        Stop();
        for (const auto& part : std::filesystem::directory_iterator(folder.Path())) {
            std::filesystem::remove_all(part);
        }
        // Otherwise the next NoteLesson() would report the old lesson with a duration taken from
        // the clocks of two games.
        lesson.clear();
    }

    // Empty while no touch is restricted. The reference points into the module in the scene, so it
    // must not be kept beyond the life of that game.
    const std::string& Filter()
    {
        return engine->GetScenes().FindAny<InputFilter::FilteredInputModule>()->clickableObject;
    }
    /// Nobody bears a name that begins so.
    bool IsAnythingAllowed()
    {
        // A filter with such a beginning matches no object and so blocks every touch, even while a
        // hand is shown. An empty filter counts as allowed.
        return !Filter().starts_with("perrito") && !Filter().starts_with("Perrito") &&
               !Filter().starts_with("PERRITO");
    }
    bool IsHandShown() { return Get<Pointers::IScreenPointerService>().CurrentShow() != 0; }
    Vec2 Hand()
    {
        const Vec3 place = engine->GetScenes().Find("Fingertip")->Position();
        return {place.x, place.y};
    }

    void TakePicture(const std::string& name)
    {
        const std::filesystem::path pictures = VELMORA_ASSETS "/../lessons";
        std::filesystem::create_directories(pictures);
        player->TakePicture((pictures / (name + ".png")).string());
    }
    /// One deed, a second after the hand came.
    void FollowHand()
    {
        const Vec2 start = Hand();
        Vec2 end = start;
        // Watches for up to 60 frames and keeps the point farthest from the start. A hand that
        // goes from (100, 100) to (400, 100) and back still gives (400, 100) as the end.
        for (int frame = 0; frame < 60 && IsHandShown(); ++frame) {
            player->Wait(1.0 / 60);
            end = (Hand() - start).Length() > (end - start).Length() ? Hand() : end;
        }
        // The hand went away while it was being watched, so there is no deed left to repeat.
        if (!IsHandShown()) {
            return;
        }
        // Each show is photographed once, however often its gesture is repeated. The running
        // number keeps the pictures in the order of play, as in 01_ and 02_ before the lesson's
        // name.
        if (const int show = Get<Pointers::IScreenPointerService>().CurrentShow(); show != lastShow) {
            lastShow = show;
            TakePicture(fmt::format("{:02}_{}", ++hands, lesson));
        }
        const Vec2Int screen = engine->GetScreen().Size();
        EXPECT_TRUE(start.x >= 0 && start.y >= 0 && start.x < static_cast<float>(screen.x) &&
                    start.y < static_cast<float>(screen.y))
            << "the hand is outside: " << start.x << ", " << start.y;
        // A hand that merely bobs by 20 pixels means a tap, while one that travels 300 means a
        // drag.
        if ((end - start).Length() > 60) {
            player->Drag(start, end);
        } else {
            player->Tap(start);
        }
    }
    // Plays until isDone holds, with the limit counted in game time. A failed ASSERT leaves only
    // this method, so the test that called it goes on with its next line.
    void Play(double seconds, const std::function<bool()>& isDone)
    {
        double end = engine->GetClock().PreciseGameTime() + seconds;
        double lastFree = 0;
        while (!isDone()) {
            // A revived game may have a new clock, so both limits are set anew before anything is
            // compared with them.
            if (!killedAt.empty()) {
                Revive();
                end = engine->GetClock().PreciseGameTime() + seconds;
                lastFree = 0;
            }
            const double now = engine->GetClock().PreciseGameTime();
            ASSERT_LT(now, end) << "the road is too long; filter: " << Filter();
            // Kept so that a change of lesson in this round counts as progress and resets the time
            // without a free touch.
            const std::string before = lesson;
            NoteLesson();
            // Locked means that a filter is set while no hand helps and no dialog waits for a tap.
            // Three such seconds within one lesson fail the limit of 2.5, but pass the limit of 20
            // that holds between lessons.
            const bool isLocked = !Filter().empty() && !IsHandShown() && Filter() != "DialogBackgroundButton";
            lastFree = isLocked && lesson == before ? lastFree : now;
            // The way to the next building is a long show.
            ASSERT_LT(now - lastFree, lesson.empty() ? 20 : 2.5)
                << "nothing can be touched, and no hand says what to do: " << lesson << ", only " << Filter();
            if (Filter() == "DialogBackgroundButton") {
                player->Wait(1);
                player->Tap({540, 960});
            } else if (IsHandShown() && IsAnythingAllowed()) {
                FollowHand();
            } else if (Filter().empty() && !Get<Tutorials::ITutorialsSystem>().IsAnyTutorialRunning()) {
                // Whatever is open, or the walker's taps go there.
                for (auto menus = Get<UI::OstUISystem>().MenusInStack().size(); menus > 1; --menus) {
                    player->Back();
                    player->Wait(0.4);
                }
                // Ends the walk as soon as a lesson sets a filter, so that the walker does not
                // play on against it.
                const auto isTaught = [&] { return !Filter().empty() || isDone(); };
                player->Wait(0.4); // a lesson may begin a moment after a menu has closed
                if (isTaught()) {
                    continue;
                }
                // A walker that gives up is no failure here. The loop checks its time limit and
                // starts another one.
                try {
                    RoadWalker(*engine, Building()).PlayUntil(isTaught, 0.5, "a lesson");
                } catch (const std::runtime_error&) {
                    continue; // still nothing to learn
                }
            } else {
                // One frame at a time, so that the clock moves on and the limits above can be
                // reached.
                player->Wait(1.0 / 60);
            }
        }
        // Leaves the last lesson a moment to end, so that the final NoteLesson() can still report
        // it.
        player->Wait(1);
        NoteLesson();
    }
    /// Says how long each lesson holds the player.
    void NoteLesson()
    {
        // Acts only when the active lesson changes, with an empty id for none. A lesson first seen
        // at 12.0 and gone at 19.5 is printed with 7.5 s, and one of 20 s or more fails. Play() is
        // the only caller, so the times are as fine as its rounds.
        const Tutorials::TutorialController* active = Get<Tutorials::ITutorialsSystem>().ActiveTutorial();
        const std::string id = active ? active->Id() : "";
        if (id != lesson) {
            const double now = engine->GetClock().PreciseGameTime();
            if (!lesson.empty()) {
                std::printf("%5.1f s  %4.1f s  %s\n", since, now - since, lesson.c_str());
                EXPECT_LT(now - since, 20) << lesson;
            }
            lesson = id;
            since = now;
        }
    }

    // ---- the game is killed, or lies in the background until it restarts

    void OnCommandCompleted(const TextCommands::TxtCommandBase&, int step, const std::string& id) override
    {
        const std::string place = fmt::format("{}, line {}", id, step);
        // The order of the conditions matters: a place is marked as seen only when kills is set
        // and no kill is pending. A spared line is marked too and gets no second chance. With
        // kills at 6 about one new line in six is chosen, with 1 every new line is, and 0 is not
        // allowed because of the division.
        if (kills && killedAt.empty() && linesSeen.insert(place).second && random() % *kills == 0) {
            // Only the save is copied here. Play() calls Revive() later, since stopping the game
            // at this point would destroy the engine that is making this call.
            killedAt = place;
            std::filesystem::remove_all(disk.Path());
            for (const char* part : {"Save", "private"}) { // the server would know of more
                if (std::filesystem::exists(folder.Path() / part)) {
                    std::filesystem::create_directories(disk.Path());
                    std::filesystem::copy(folder.Path() / part, disk.Path() / part,
                                          std::filesystem::copy_options::recursive);
                }
            }
        }
    }
    void OnTxtFileCompleted(const std::string&) override {}
    void Revive()
    {
        std::printf("        killed after %s\n", killedAt.c_str());
        // The number of lines seen so far picks the kind of accident: with 8 the game lies in the
        // background for a long time, with 9 it is stopped and loaded again from the copy.
        if (linesSeen.size() % 4 == 0) {
            player->Pause(LongPause());
            player->Wait(3);
        } else {
            // Forget() stops the game before the files are replaced, so it cannot write over the
            // copy. What was saved after the chosen line is lost, and Enter() without progress
            // leaves the restored save as it is.
            Forget();
            std::filesystem::copy(disk.Path(), folder.Path(), std::filesystem::copy_options::recursive);
            Enter();
        }
        // Cleared last, so that lines completed while Enter() runs cannot cause another kill.
        killedAt.clear();
    }

    std::string lesson;
    double since = 0;
    int lastShow = 0, hands = 0;
    /// After one line of so many, each line once; none for a life without accidents.
    std::optional<unsigned> kills;
    std::mt19937 random;
    // Survives Forget() and Revive(), which is why the same line does not kill a second time and
    // the play gets ahead.
    std::set<std::string> linesSeen;
    std::string killedAt;
    // What had been saved when the chosen line was completed. It lies outside the game's folder
    // because Forget() empties that one.
    TemporaryFolder disk;
    std::set<std::string> errors;
    // Declared after errors, so it starts once the set exists and ends before the set goes.
    // Warnings that begin with a script's path count as errors too, and equal messages are kept
    // once.
    Log::Listening listening{[this](LogLevel level, const std::string& message) {
        const bool isGivenUp = level == LogLevel::Warning && message.starts_with("scripts/");
        if (level == LogLevel::Error || level == LogLevel::Exception || isGivenUp) {
            errors.insert(message);
        }
    }};
};

/// In the first building from nothing; in the second one without the way there, which others walk.
TEST_F(LessonsTest, WhoFollowsTheHandLearnsEverything)
{
    Enter();
    Play(400, [&] { return Get<Tutorials::ITutorialsSystem>().IsTutorialCompleted("TUTORIAL_TIME_SKIP"); });
    Forget();
    Enter(R"("levels": { "level": 2 })");
    Play(900, [&] { return Get<Tutorials::ITutorialsSystem>().IsTutorialCompleted("TUTORIAL_STRIKE"); });
    EXPECT_EQ(errors, std::set<std::string>());
}

/// Free workers fill the house, and the button to hire goes.
TEST_F(LessonsTest, WhoWaitsMinutesBeforeTheFirstDeedLearnsItLater)
{
    Enter();
    // Nothing is touched for 270 seconds, and the lesson must not count as learnt by that alone.
    player->Wait(270);
    EXPECT_FALSE(Get<Tutorials::ITutorialsSystem>().IsTutorialCompleted("TUTORIAL_HIRE"));
    Play(60, [&] { return Get<Tutorials::ITutorialsSystem>().IsTutorialCompleted("TUTORIAL_HIRE"); });
    EXPECT_EQ(Get<Workers::IWorkersSystem>().CurrentWorkerIndex(), 1);
}

/// Workers clear the boards before the lesson, or while it waits for the player.
TEST_F(LessonsTest, NobodyIsToldToStrikeBoardsThatHaveFallen)
{
    for (const bool haveFallen : {true, false}) {
        SCOPED_TRACE(haveFallen);
        // Doubled braces become single ones, and the two single pairs take the health and the
        // state: 0 and Finished for fallen boards, 100 and Active for standing ones.
        Enter(fmt::format(R"("levels": {{ "level": 2, "obstacles": {{ "models": [{{
            "id": "OBSTACLE_0_14", "level": 2, "currentHealth": {}, "state": "{}" }}] }},
            "wheelbarrows": {{ "models": [{{ "id": "W", "level": 1, "gridX": 3, "gridY": 3 }}] }} }},
            "tutorials": {{ "completedTutorials": ["TUTORIAL_WHEEL", "TUTORIAL_WHEELBARROW"] }})",
                          haveFallen ? 0 : 100, haveFallen ? "Finished" : "Active"));
        const auto& lessons = Get<Tutorials::ITutorialsSystem>();
        player->Wait(3);
        EXPECT_EQ(lessons.IsTutorialRunning("TUTORIAL_STRIKE"), !haveFallen);
        EXPECT_EQ(IsHandShown(), !haveFallen);
        if (!haveFallen) {
            // Stands for the workers' blows while the hand is already pointing. The lesson has to
            // count as completed and not merely stop, and a hand or filter left behind would hold
            // the player.
            Get<Obstacles::IObstaclesSystem>().Find("OBSTACLE_0_14")->ApplyDamage(1e9);
            player->Wait(0.5);
            EXPECT_FALSE(lessons.IsAnyTutorialRunning());
            EXPECT_TRUE(lessons.IsTutorialCompleted("TUTORIAL_STRIKE"));
            EXPECT_FALSE(IsHandShown());
            EXPECT_EQ(Filter(), "");
        }
        Forget();
    }
    EXPECT_EQ(errors, std::set<std::string>());
}

/// He taps about until the hand has gone, and then finds the button himself.
TEST_F(LessonsTest, WhatThePlayerHasDoneAloneIsNotTaughtAgain)
{
    // One lesson with the save that leads to it, the button that opens its menu and the button
    // that does what it teaches.
    struct Case {
        const char* lesson;
        const char* progress;
        const char* menuButton;
        const char* deed;
    };
    for (const Case& c :
         {Case{"TUTORIAL_APARTMENT", R"("tutorials": { "completedTutorials": ["TUTORIAL_HIRE"] },
               "levels": { "level": 1, "obstacles": { "models": [{ "id": "OBSTACLE_0_6", "state": "Destroyed" }] },
               "generators": { "models": [{ "id": "GENERATOR_0_6", "level": 1 }] } },
               "cards": { "models": [{ "id": "TEACHER", "level": 1 }] })",
               "AutomateHomeButton", "AutomateButton"},
          Case{"TUTORIAL_SHOP",
               R"("tutorials": { "completedTutorials": ["TUTORIAL_HIRE", "TUTORIAL_APARTMENT"] })",
               "ShopButton", "OpenShopChestButton"}}) {
        SCOPED_TRACE(c.lesson);
        Enter(c.progress);
        player->Wait(2);
        const auto& lessons = Get<Tutorials::ITutorialsSystem>();
        EXPECT_TRUE(lessons.IsTutorialRunning(c.lesson));
        player->Tap(c.menuButton);
        player->Wait(1);
        // Twelve taps in the corner, 1.4 seconds apart, take almost 17 seconds, after which the
        // lesson must have let go of the player.
        for (int taps = 0; taps < 12; ++taps) {
            player->Tap({1, 1});
            player->Wait(1.4);
        }
        EXPECT_FALSE(lessons.IsTutorialRunning(c.lesson));
        player->Tap(c.deed);
        OpenChest();
        player->Back();
        player->Wait(22);
        EXPECT_TRUE(lessons.IsTutorialCompleted(c.lesson));
        EXPECT_EQ(errors.size(), 1u) << "it was given up once, and never again";
        // Forget() leaves the errors alone, so the expected one is removed here before the next
        // case counts its own.
        errors.clear();
        Forget();
    }
}

/// VELMORA_KILLS=1 kills after every line of every lesson, which takes some minutes.
TEST_F(LessonsTest, GoOnWhereverTheGameIsKilled)
{
    const char* variable = std::getenv("VELMORA_KILLS");
    // Any value of the variable, even an empty one, means a kill after each new line, because
    // every number modulo 1 is 0. Without it about one line in six is hit.
    kills = variable ? 1 : 6;
    const unsigned seed = variable ? 1 : std::random_device{}();
    random.seed(seed);
    // The seed is shown with a failure, so that a run with the same accidents can be repeated.
    SCOPED_TRACE(seed);
    Enter();
    Play(400, [&] { return Get<Tutorials::ITutorialsSystem>().IsTutorialCompleted("TUTORIAL_TIME_SKIP"); });
    if (variable) {
        Forget();
        Enter(R"("levels": { "level": 2 })");
        Play(900, [&] { return Get<Tutorials::ITutorialsSystem>().IsTutorialCompleted("TUTORIAL_STRIKE"); });
    }
    EXPECT_EQ(errors, std::set<std::string>());
}

/// The server goes in the middle of a lesson that gives something, and comes back after it.
TEST_F(LessonsTest, GoOnWithoutAServer)
{
    const std::pair<const char*, const char*> lessons[] = {
        {R"("tutorials": { "completedTutorials": ["TUTORIAL_HIRE", "TUTORIAL_APARTMENT"] })",
         "TUTORIAL_SHOP"},
        {R"("levels": { "level": 2 })", "TUTORIAL_WHEEL"},
    };
    for (const auto& [progress, id] : lessons) {
        SCOPED_TRACE(id);
        // Forget() empties this folder at the end of each round, so the secrets and the server are
        // made anew every time.
        Secrets secrets(folder.Path());
        Backend::GameServerSettings settings = SettingsOfServer(secrets);
        settings.folder = folder.Path();
        auto server = std::make_unique<Backend::GameServer>(settings);
        // Fixes the port that the first server got, because the game goes on calling that address
        // when the second server starts.
        settings.port = server->Port();
        line.server = server->Address();
        Enter(progress);
        // Play() ends as soon as NoteLesson() has seen the lesson begin, so the server goes while
        // the lesson is running.
        Play(30, [&] { return lesson == id; });
        server.reset();
        const auto isLearnt = [&] { return Get<Tutorials::ITutorialsSystem>().IsTutorialCompleted(id); };
        Play(60, isLearnt);
        server = std::make_unique<Backend::GameServer>(settings);
        player->Wait(30);
        EXPECT_TRUE(Filter().empty()) << Filter();
        EXPECT_EQ(errors, std::set<std::string>());
        Stop();
        server.reset(); // as it ends it keeps what there is to forget
        Forget();
    }
}

TEST_F(LessonsTest, NobodyIsLockedInByABrokenScript)
{
    const TemporaryFolder broken;
    program.content = broken.Path();
    std::filesystem::create_directories(broken.Path() / "scripts");
    const std::pair<const char*, const char*> scripts[] = {
        {"CLICK NoSuchButton", "nothing in the game is called \"NoSuchButton\""},
        {"WAIT_EVENT NOBODY_SENDS_THIS", "the player finds no way to go on"},
        {"CLICK", "a word is missing"},
    };
    for (const auto& [script, complaint] : scripts) {
        SCOPED_TRACE(script);
        std::ofstream(broken.Path() / "scripts" / "TUTORIAL_PICKUP.txt") << "// One line before it\n"
                                                                         << script;
        errors.clear();
        Enter(R"("tutorials": { "completedTutorials": ["TUTORIAL_HIRE"] })");
        const auto& shed = Get<Generators::IGeneratorsSystem>();
        Get<Pickups::IPickupsSystem>().CreatePickup(ePickup::RESOURCE, "money", 1, {1, 3}, "");
        // Taps once a second for up to a minute until the generators run again. The lesson has to
        // give up by itself, as its script cannot be finished.
        for (int taps = 0; taps < 60 && shed.IsPaused(); ++taps) {
            player->Wait(1);
            player->Tap({540, 1700});
        }
        EXPECT_FALSE(shed.IsPaused()) << "the shed earns again";
        // One matching message is enough, but it must name both the place in the script and the
        // reason.
        EXPECT_TRUE(std::ranges::any_of(errors, [&](const std::string& error) {
            return error.find("scripts/TUTORIAL_PICKUP.txt:2: ") != error.npos &&
                   error.find(complaint) != error.npos;
        })) << fmt::format("{}", fmt::join(errors, "\n"));
        Forget();
    }
}

} // namespace
} // namespace Velmora
