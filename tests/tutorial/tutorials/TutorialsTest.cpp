/*
 * Checks the rules by which a lesson starts, ends or is given up, the tools that read lesson
 * files, and the conditions on which lessons depend. The rules run against two stub lessons whose
 * flags the test sets; the fixture itself serves as the system's ports, so what it is told ends up
 * in a journal string. The conditions run in the real game: they are written to a temporary
 * content file, copied into the running scene and read after each of ten steps that build on one
 * another. Conditions must therefore be added before the game starts.
 */
#include <fmt/format.h>

#include <fstream>

#include "economy/generators/GeneratorsPorts.h"
#include "economy/pickups/PickupsPorts.h"
#include "economy/wheelbarrows/WheelbarrowsPorts.h"
#include "economy/workers/WorkersPorts.h"
#include "engine/drawing/Fonts.h"
#include "engine/scene/Scene.h"
#include "kernel/KernelTypes.h"
#include "support/EngineTest.h"
#include "support/GameTest.h"
#include "tutorial/textcommands/TxtCommandBase.h"
#include "tutorial/tutorials/TutorialController.h"
#include "tutorial/tutorials/TutorialsInstaller.h"
#include "tutorial/tutorials/TutorialsPersistence.h"
#include "tutorial/tutorials/TutorialsSystem.h"
#include "ui/framework/MenuController.h"
#include "ui/shell/OstUISystem.h"
#include "world/levels/LevelsPorts.h"
#include "world/obstacles/ObstaclesPorts.h"

namespace Velmora::Tutorials {
namespace {

// ---- the rules

/// A lesson that begins and is over whenever the test says so. It goes on until the test ends it.
class Lesson : public TutorialController {
public:
    void Event(const std::string&) override {}
    bool mayStart = false, isOver = false;

protected:
    void StartTutorialInternal() override {}
};

// Reads its answers from the Lesson on the same object, so a lesson is steered by its own two
// flags and needs both components.
class Moment : public TutorialConditions {
public:
    bool ShouldStart() override { return Object().Get<Lesson>()->mayStart; }
    bool ShouldBeCompleted() override { return Object().Get<Lesson>()->isOver; }
};

class TutorialsTest : public EngineTest,
                      public ITutorialControllerRepository,
                      public ITutorialEventsListener,
                      public ITutorialSettingsRepository {
protected:
    TutorialsTest()
    {
        // The scene text names these types, so they are registered before Open reads it.
        AddTypes<Lesson, Moment>();
        GetEngine().GetContainer().Build([this] {
            Container& container = GetEngine().GetContainer();
            container.Instance<TutorialsTest, ITutorialControllerRepository, ITutorialEventsListener,
                               ITutorialSettingsRepository>(*this);
            container.Instance<TutorialProgressService, ITutorialProgressService>(progress);
            container.Instance<TutorialsSystem, ITutorialsSystem>(tutorials);
        });
        Open(R"({ "name": "A-1", "Lesson": {}, "Moment": {} }, { "name": "B", "Lesson": {}, "Moment": {} })");
        // Both lessons are found before the system is set up, because GetTutorialControllers hands
        // out these pointers, which are null until now. The object is called A-1, but the system
        // knows the lesson as A1.
        a = &Find<Lesson>("A-1");
        b = &Find<Lesson>("B");
        tutorials.Inject(GetEngine().GetContainer());
        tutorials.Initialize();
    }
    // Members die only after this body has run, so the engine closes while the system, the
    // progress and the fixture that its container refers to still exist.
    ~TutorialsTest() override { CloseEngine(); }

    // This order is the order of the lessons: B stands second and so has index 1.
    std::vector<TutorialController*> GetTutorialControllers() const override { return {a, b}; }
    // The marks of the journal are + for started, ~ for completed without being shown, - for
    // finished and " play" for the return to the game. "-B+A1" thus means that A1 followed B with
    // no play between them.
    void OnTutorialStarted(TutorialController& tutorial) override { journal += '+' + tutorial.Id(); }
    void OnTutorialAutocompleted(TutorialController& tutorial) override { journal += '~' + tutorial.Id(); }
    void OnTutorialFinished(TutorialController& tutorial) override { journal += '-' + tutorial.Id(); }
    void OnReturnToGameplay() override { journal += " play"; }
    bool AreTutorialsDisabled() const override { return false; }
    // Empties the journal as it is read, so that each expectation covers only what happened since
    // the last one.
    std::string TakeJournal() { return std::exchange(journal, {}); }

    TutorialProgressService progress;
    TutorialsSystem tutorials;
    Lesson* a = nullptr;
    Lesson* b = nullptr;
    std::string journal;
};

TEST_F(TutorialsTest, TheirNamesBecomeConstants)
{
    // A-1 loses its hyphen on the way to a constant and then collides with the third lesson, A1.
    // Three lessons therefore give two constants and one line in the log.
    Write(
        "tutorials.jsonc",
        R"({ "children": [{ "name": "A-1", "Lesson": {} }, { "name": "B", "Lesson": {} }, { "name": "A1", "Lesson": {} }] })");
    Assets assets(GetEngine().GetTypes(), {Folder()});
    EXPECT_EQ(TutorialIdsHeader(assets), R"(#pragma once

namespace Velmora::Tutorials {

inline constexpr const char* A1 = "A1";
inline constexpr const char* B = "B";

} // namespace Velmora::Tutorials
)");
    EXPECT_EQ(TakeLog(), "Duplicated tutorial name.\n");
}

TEST_F(EngineTest, TheCheckOfLessonsKnowsWhatConditionsName)
{
    UseAssets();
    Write("tables/workers.json", "{}");
    Write("tables/globals.json", "{}");
    Write("Levels/level_01.json", "{}");
    // The id of an obstacle comes from its root cell: the brick at 0, 14 is OBSTACLE_0_14. The
    // sofa has no obstacle element of its own, so OBSTACLE_0_15 stays unknown although its cell is
    // filled.
    Write("Levels/level_02.json", R"({ "cells": [
        { "gridElementId": "brick", "isRoot": true, "root": { "x": 0, "y": 14 } },
        { "gridElementId": "sofa", "isRoot": true, "root": { "x": 0, "y": 15 } }] })");
    Write("elements/brick.jsonc", R"({ "ObstacleGridElement": { "id": "brick" } })");
    Write("menus/all.jsonc", R"({ "MenuController": { "_identifier": "SHOP" } })");
    Write("scripts/A.txt", "");
    // Lesson A mixes names that exist with names that are one step off. The conditions of its
    // child "Also" are checked too, and their problems are reported under A. Lesson B borrows the
    // script of A, though a script has to bear the name of its lesson.
    Write("tutorials.jsonc", R"({ "children": [
        { "name": "A", "TxtTutorialController": { "_textAsset": "scripts/A" }, "OstTutorialConditions": {},
          "SpecificMenuTutorialStartCondition": { "_menuId": "SHOPP" },
          "TutorialCompletedStartCondition": { "_tutorialId": "A" },
          "ObstacleStandsStartCondition": { "_obstacleId": "OBSTACLE_0_14" },
          "children": [{ "name": "Also", "TutorialCompletedStartCondition": { "_tutorialId": "AB" },
                         "ObstacleStandsStartCondition": { "_obstacleId": "OBSTACLE_0_15" } }] },
        { "name": "B", "TxtTutorialController": { "_textAsset": "scripts/A" }, "OstTutorialConditions": {} }] })");
    Types& types = GetEngine().GetTypes();
    AddKernelTypes(types);
    AddTutorialsTypes(types);
    types.Add<UI::MenuController>();
    std::string problems;
    CheckTutorials(GetEngine().GetAssets(), GetEngine().GetContainer().Get<Fonts>(), {},
                   [&](const std::string& problem) { problems += problem + '\n'; });
    // Only the beginning is compared, so further problems may follow these four without failing
    // the test.
    EXPECT_TRUE(
        problems.starts_with("tutorials.jsonc: A: there is no menu \"SHOPP\" (did you mean \"SHOP\"?)\n"
                             "tutorials.jsonc: A: there is no lesson \"AB\" (did you mean \"A\"?)\n"
                             "tutorials.jsonc: A: there is no obstacle \"OBSTACLE_0_15\" (did you mean "
                             "\"OBSTACLE_0_14\"?)\n"
                             "tutorials.jsonc: B: its script should be scripts/B\n"))
        << problems;
}

TEST_F(TutorialsTest, OneAtATimeInTheirOrderEachOnce)
{
    a->mayStart = b->mayStart = true;
    EXPECT_FALSE(tutorials.TryStartAnyTutorial()) << "not before the building is entered";
    tutorials.Enable();
    // The ids are tried in the order given: B starts first although A1 may start as well and comes
    // earlier among the lessons.
    EXPECT_TRUE(tutorials.TryStartTutorial(std::vector<std::string>{"B", "A1"}));
    EXPECT_FALSE(tutorials.TryStartAnyTutorial());
    EXPECT_TRUE(tutorials.IsTutorialRunning("B"));
    EXPECT_EQ(TakeJournal(), "+B");

    tutorials.CompleteActiveTutorial();
    EXPECT_EQ(TakeJournal(), "-B+A1") << "the next one at once";
    tutorials.CompleteActiveTutorial();
    EXPECT_EQ(TakeJournal(), "-A1 play");
    // B may still start by its own condition; what holds it back is that it has been completed.
    EXPECT_FALSE(tutorials.TryStartTutorial("B"));
    EXPECT_EQ(progress.GeneratePersistentData().completedTutorials, (std::vector<std::string>{"B", "A1"}));
    // An unknown lesson counts as completed and, unlike the attempt to start one below, leaves
    // nothing in the log.
    EXPECT_TRUE(tutorials.IsTutorialCompleted("NOBODY_KNOWS_IT"));
    EXPECT_EQ(tutorials.GetTutorialIndex("B"), 1);
    EXPECT_FALSE(tutorials.TryStartTutorial("NOBODY_KNOWS_IT"));
    EXPECT_EQ(
        TakeLog(),
        "Trying to start tutorial with id: NOBODY_KNOWS_IT, but no tutorial was found with this name\n");
}

TEST_F(TutorialsTest, WhoIsLostInALessonIsFreeForAWhileAndGetsItOnceMore)
{
    tutorials.Enable();
    a->mayStart = true;
    tutorials.TryStartAnyTutorial();
    tutorials.GiveUpActiveTutorial();
    // After the first surrender the lesson is neither finished nor offered again at once, although
    // its condition still holds.
    EXPECT_FALSE(tutorials.TryStartAnyTutorial());
    // Saving, loading and enabling again play the part of a new session, after which the lesson is
    // offered a second time.
    const TutorialsPersistentData saved = progress.GeneratePersistentData();
    progress.LoadPersistentData(saved);
    tutorials.Enable();
    EXPECT_TRUE(tutorials.TryStartAnyTutorial());
    tutorials.GiveUpActiveTutorial();
    // The first surrender gives "+A1 play" with no finish; the second one adds the "-A1" that
    // completes the lesson for good.
    EXPECT_EQ(TakeJournal(), "+A1 play+A1-A1 play");
    EXPECT_TRUE(tutorials.IsTutorialCompleted("A1"));
}

TEST_F(TutorialsTest, WhatIsOverIsDoneWithoutBeingShown)
{
    tutorials.Enable();
    a->mayStart = a->isOver = true;
    // B cannot start, but the attempt also looks at A1, finds it over and completes it. No +
    // appears in the journal, since the lesson never ran.
    EXPECT_FALSE(tutorials.TryStartTutorial("B"));
    EXPECT_EQ(TakeJournal(), "~A1");
    EXPECT_TRUE(tutorials.IsTutorialCompleted("A1"));
}

// ---- when lessons begin

/// Conditions of lessons in the real building, while it goes on.
class TutorialConditionsTest : public GameTest {
protected:
    /// An object with this condition alone.
    void Add(const std::string& condition)
    {
        // Doubled braces are literal ones for fmt. The condition goes in as raw JSON members, so
        // one call may also bring several components or a "children" list. The comma precedes
        // every object but the first.
        objects += fmt::format(R"({}{{ "OstTutorialConditions": {{}}, {} }})", objects.empty() ? "" : ", ",
                               condition);
    }
    void Enter()
    {
        std::filesystem::create_directories(extra.Path());
        // The stream is a temporary that closes at the end of this statement, so the file is
        // complete before Start reads the content. Objects added later would not get into it.
        std::ofstream(extra.Path() / "conditions.jsonc") << "{ \"children\": [" + objects + "] }";
        program.content = extra.Path();
        Start();
        const SceneObject* original = engine->GetAssets().LoadTemplate("conditions");
        // The copy is put into the running Game scene, so that the conditions look at the same
        // building as the steps do.
        conditions = &engine->GetScenes().Find("Game")->AddCopy(*original);
    }
    // Children keep the order of the Add calls, so one index serves the child, its isEnd entry and
    // its row in the table. A condition that ends a lesson is judged by ShouldBeCompleted alone,
    // because its ShouldStart would be true at any time.
    bool Holds(std::size_t index)
    {
        auto* lesson = conditions->Child(index).Get<TutorialConditions>();
        const bool isOver = lesson->ShouldBeCompleted();
        return isOver || (lesson->ShouldStart() && !isEnd[index]);
    }
    Obstacles::IObstacleController& Obstacle(const char* id)
    {
        // The result is dereferenced at once, so the id must name an obstacle of the current
        // level.
        return *Get<Obstacles::IObstaclesSystem>().Find(id);
    }
    void Strike(const char* id, double damage)
    {
        Obstacle(id).ApplyDamage(damage);
        player->Wait(0.5);
    }

    TemporaryFolder extra;
    std::string objects;
    SceneObject* conditions = nullptr;
    /// Those that end a lesson would let it begin at any time.
    std::vector<bool> isEnd;
};

TEST_F(TutorialConditionsTest, FollowTheBuilding)
{
    struct Case {
        const char* condition;
        /// Whether it holds after each of the steps below.
        const char* holds;
        bool isEnd = false;
    };
    // Character n of a row belongs to step n, counted from 0. OBSTACLE_0_6 stands for
    // "1110000111": it falls to the blow of step 3 and is there again when step 7 starts level 2.
    // Conditions of children must hold too: "0000011000" for the checkpoint and "0000001000" for
    // the finished level leave only step 6, whereas an inactive child does not count. An amount of
    // 0 apartments still waits for the first one, at step 4.
    const Case cases[] = {
        {R"("CurrentLevelStartCondition": { "_level": 1 })", "1111111000"},
        {R"("SpecificMenuTutorialStartCondition": { "_menuId": "MAIN_MENU" })", "1111111110"},
        {R"("CurrencyAmountTutorialStartCondition": { "_currencyId": "MONEY", "_amount": 1e9 })",
         "0000000000"},
        {R"("CurrencyAmountTutorialStartCondition": { "_currencyId": "GEMS", "_amount": 50 })", "1111111111"},
        {R"("CanMergerWorkersStartCondition": { "_workerLevel": 1 })", "0111111000"},
        {R"("CanHireWorkerStartCondition": {})", "1111111111"},
        {R"("HasPickupStartCondition": { "_pickupType": "WORKER" })", "0111111000"},
        {R"("HasWheelbarrowStartCondition": {})", "0000011000"},
        {R"("WorkersWorkingAtCheckpointStartCondition": {})", "0011111000"},
        {R"("ObstacleStateStartCondition": { "_obstacleStaticId": "apartment", "_targetState": "Finished" })",
         "0001000000"},
        {R"("ObstacleStandsStartCondition": { "_obstacleId": "OBSTACLE_0_6" })", "1110000111"},
        {R"("ApartmentActiveStartCondition": {})", "0000111000"},
        {R"("ApartmentAmountActivatedStartCondition": { "_apartmentsAmountActivated": 0 })", "0000111000"},
        {R"("ApartmentAmountActivatedStartCondition": { "_apartmentsAmountActivated": 2 })", "0000011000"},
        {R"("AllApartmentActivatedStartCondition": {})", "0000011000"},
        {R"("CheckpointActivatedStartCondition": {})", "0000011000"},
        {R"("LevelCompletedStartCondition": {})", "0000001000"},
        {R"("CanLevelUpWorkbenchStartCondition": {})", "1111111111"},
        {R"("TutorialCompletedStartCondition": { "_tutorialId": "TUTORIAL_HIRE" })", "1111111111"},
        {R"("CheckpointActivatedStartCondition": {}, "children": [{ "LevelCompletedStartCondition": {} }])",
         "0000001000"},
        {R"("children": [{ "active": false, "LevelCompletedStartCondition": {} }])", "1111111111"},
        {R"("LevelCompletedAutoCompleteCondition": { "_level": 1 })", "0000000111", true},
        {R"("NumWorkersCondition": { "numWorkers": 2 })", "0111111000", true},
        {R"("WorkerHiredAutoCompleteCondition": {})", "0111111000", true},
        {R"("TutorialSecondWorkerAutoCompleteCondition": {})", "0111111111", true},
        {R"("TutorialWheelbarrowsAutoCompleteCondition": { "level": 1, "numWheelbarrows": 1 })", "0000011111",
         true},
    };
    // Both lists grow together, which keeps isEnd in step with the children that Holds reads.
    for (const Case& row : cases) {
        Add(row.condition);
        isEnd.push_back(row.isEnd);
    }
    Enter();
    auto& generators = Get<Generators::IGeneratorsSystem>();
    // The steps are never undone: each one starts from the building that the one before it left. A
    // new step needs one more character in every row.
    const std::function<void()> steps[] = {
        [] {},
        [&] {
            // Two workers of level 1 are enough both for a merger and for the row that counts 2
            // workers.
            for (int column : {1, 2}) {
                Get<Workers::IWorkersSystem>().CreateWorkerWithLevel(1, {column, 3});
            }
            Get<Workers::IWorkersSystem>().UpgradeWorkerIndex();
            Get<Pickups::IPickupsSystem>().CreatePickup(ePickup::WORKER, "", 1, {3, 3}, "");
        },
        [&] { Strike("OBSTACLE_0_9", 1); },
        [&] { Strike("OBSTACLE_0_6", 1e9); },
        [&] {
            // The blow of step 3 left the apartment Finished; this moves it on, which is why that
            // row holds for a single step.
            Obstacle("OBSTACLE_0_6").MarkAsDestroyed();
            generators.Find("GENERATOR_0_6")->LevelUp(1);
        },
        [&] {
            Obstacle("OBSTACLE_0_9").MarkAsDestroyed();
            generators.Find("GENERATOR_4_14")->LevelUp(1);
            Get<Wheelbarrows::IWheelbarrowsSystem>().CreateWheelbarrowWithLevel(1, {4, 3});
        },
        [&] { Strike("OBSTACLE_0_18", 1e9); },
        [&] { Get<Levels::ILevelsSystem>().StartLevel(2); },
        [] {},
        [&] { Get<UI::OstUISystem>().ShowMenu("SETTINGS"); },
    };
    std::vector<std::string> held(std::size(cases));
    for (const auto& step : steps) {
        step();
        // The game gets a second to react before the conditions are read.
        player->Wait(1);
        for (std::size_t i = 0; i < held.size(); ++i) {
            held[i] += Holds(i) ? '1' : '0';
        }
    }
    // Compared only after the last step, so that a failure shows the whole row and not just its
    // first wrong character.
    for (std::size_t i = 0; i < held.size(); ++i) {
        EXPECT_EQ(held[i], cases[i].holds) << cases[i].condition;
    }
}

} // namespace
} // namespace Velmora::Tutorials
