/*
 * Plays whole-game scenarios: a test touches the screen through player, or calls the systems
 * directly to reach a state sooner, lets time pass with Wait, then checks models, scene objects
 * and floating texts. The fixture has the game running before a test body begins, and some tests
 * call Start again to see what a new start brings back. Cell names put the row first while
 * obstacle and generator ids and Vec2Int put the column first, so Cell_3_5, OBSTACLE_5_3 and {5,
 * 3} are one place. The lengths of the waits are part of what is tested, since many checks look at
 * something still under way.
 */
#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "data/save/SavePorts.h"
#include "data/tables/OstGameStaticModel.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "economy/generators/GeneratorsPorts.h"
#include "economy/pickups/PickupsPorts.h"
#include "economy/workers/WorkersPorts.h"
#include "economy/workers/WorkersUseCases.h"
#include "engine/Input.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Label.h"
#include "engine/world/Camera.h"
#include "kernel/texts/FormatUtils.h"
#include "monetization/chests/ChestsPorts.h"
#include "monetization/mysteryboxes/MysteryBoxesPorts.h"
#include "support/GameTest.h"
#include "tutorial/pointers/PointersPorts.h"
#include "ui/shell/InfoFxWidget.h"
#include "ui/shell/ShellPorts.h"
#include "world/camera/CameraPorts.h"
#include "world/checkpoints/CheckpointsUseCases.h"
#include "world/crane/CranePorts.h"
#include "world/elementmenus/ElementMenuPorts.h"
#include "world/game/GameSystem.h"
#include "world/grid/GridPorts.h"
#include "world/grid/GridUseCases.h"
#include "world/levels/LevelsPorts.h"
#include "world/levels/LevelsUseCases.h"
#include "world/obstacles/ObstaclesPorts.h"
#include "world/obstacles/ObstaclesUseCases.h"
#include "world/overlay/OverlayPorts.h"
#include "world/persistence/SavePersistentModel.h"

namespace Velmora {
namespace {

/// The whole game, played by touches alone.
class RoadTest : public GameTest {
protected:
    // A test that needs a prepared save has to call Stop, write the file and call Start again,
    // because the game already runs when its body begins.
    RoadTest() { Start(); }
    /// All that floats over the building at present.
    std::string FloatingTexts() const
    {
        // The search stays in the scene that holds GameSystem. PoolParent must exist there, as the
        // result of Find is used at once.
        const Scene& scene = *engine->GetScenes().FindAny<Game::GameSystem>()->Object().GetScene();
        std::string texts;
        for (const UI::InfoFxWidget* effect : scene.Find("PoolParent")->GetAllBelow<UI::InfoFxWidget>()) {
            // Every label gets a space behind it, so one text reads "Building 2 " and none gives
            // "". An exact comparison therefore also proves that nothing else is floating.
            texts += effect->Model().label + " ";
        }
        return texts;
    }
};

// Follows one worker from the button to the cleared bricks. He is dragged to Cell_3_4, which is
// {4, 3}, right beside the bricks at {5, 3}.
TEST_F(RoadTest, AHiredWorkerSetBesideBricksClearsThemAwayAndLeavesAPile)
{
    player->Tap("HireWorkerButton");
    player->Wait(1);
    player->Tap("Cell_3_0");
    // Stops the test at once on failure, since without a worker the drag and the long wait below
    // would prove nothing.
    ASSERT_EQ(Get<Workers::IWorkersSystem>().Workers().size(), 1u) << "the box has been opened";

    player->Drag(player->PositionOf("Cell_3_0"), player->PositionOf("Cell_3_4"));
    // The reference is still read after the bricks have fallen, so the controller has to outlive
    // the destruction of its obstacle.
    const Obstacles::IObstacleController& bricks = *Get<Obstacles::IObstaclesSystem>().Find("OBSTACLE_5_3");
    player->Wait(0.3);
    // With 20 left here, the limit of 40 in the next wait is twice what the work needs, and
    // running into it means that the work has stalled.
    EXPECT_EQ(Get<Obstacles::ObstaclesUseCases>().GetTimeLeft("OBSTACLE_5_3"), 20);
    player->WaitUntil([&] { return bricks.Model().IsDestroyed(); }, 40, "the fall of the bricks");
    EXPECT_NE(Get<Pickups::IPickupsSystem>().Find(Vec2Int{5, 3}), nullptr);

    // The bricks stood in this cell, and now the same tap collects their pile. The count of 0 also
    // shows that the worker's box didn't stay behind as a pickup.
    player->Tap("Cell_3_5");
    EXPECT_EQ(Get<Pickups::IPickupsSystem>().Pickups().size(), 0u);
}

// Holding the button repeats the hire: one worker is pending after 0.4 seconds, more than one
// after 0.9. The upper check guards against a short press hiring twice, the lower one against a
// hold that doesn't repeat.
TEST_F(RoadTest, WhoHoldsTheButtonHiresOn)
{
    // The hold must be able to pay for more than one worker, or the last check would fail for lack
    // of money.
    Get<Currencies::ICurrenciesSystem>().Add("money", 30, {});
    player->Press(player->PositionOf("HireWorkerButton"));
    player->Wait(0.4);
    EXPECT_EQ(Get<Workers::IWorkersSystem>().PendingWorkersCount(), 1);
    player->Wait(0.5);
    player->Lift();
    EXPECT_GT(Get<Workers::IWorkersSystem>().PendingWorkersCount(), 1);
}

// Five quick taps may leave a single text. FloatingTexts joins all labels, so a second copy would
// make the comparison fail, and the later empty result shows that the text goes away by itself.
TEST_F(RoadTest, BricksSayWhatTheyNeedOnceHoweverOftenTheyAreTouched)
{
    for (int i = 0; i < 5; ++i) {
        player->Tap("Cell_3_5");
    }
    player->Wait(0.3);
    EXPECT_EQ(FloatingTexts(), "Put workers next to it! ");
    player->Wait(2);
    EXPECT_EQ(FloatingTexts(), "");
}

// The second tap must not add a second "Building 2 " to the result.
TEST_F(RoadTest, ALockedButtonSaysWhichBuildingOpensIt)
{
    player->Tap("SpinningWheelButton");
    player->Tap("SpinningWheelButton");
    EXPECT_EQ(FloatingTexts(), "Building 2 ");
}

TEST_F(RoadTest, AFlickOfTheMouseWithinOneFrameCarriesAWorkerAndAClickLeavesItThere)
{
    const auto* worker = Get<Workers::IWorkersSystem>().CreateWorkerWithLevel(1, {0, 3});
    // Both rows start at Cell_3_0, so their order matters: the click has to leave the worker at
    // {0, 3}, or the flick would find nobody to carry. Cell_4_2 is row 4, column 2, hence {2, 4}.
    const std::tuple<const char*, const char*, Vec2Int> flicks[] = {{"Cell_3_0", "Cell_3_0", {0, 3}},
                                                                    {"Cell_3_0", "Cell_4_2", {2, 4}}};
    for (const auto& [from, to, place] : flicks) {
        engine->GetInput().PressButton(0, player->PositionOf(from));
        engine->RunFrame();
        // The press had a frame to itself, but move and release both come before the next one. The
        // game thus sees no frame with the finger down at the new place and must still drop the
        // worker there.
        engine->GetInput().MoveMouse(player->PositionOf(to));
        engine->GetInput().ReleaseButton(0, player->PositionOf(to));
        player->Wait(0.5);
        EXPECT_EQ(worker->Model().GridPosition, place);
    }
}

TEST_F(RoadTest, ADragThatIsInterruptedLeavesTheBuildingToTheNextFinger)
{
    auto& workers = Get<Workers::IWorkersSystem>();
    // Two ways for a drag to end other than by lifting the finger. The id is copied into a string
    // of its own, because the model it is read from goes away with the worker during the call.
    const std::pair<const char*, std::function<void()>> ends[] = {
        {"a call", [&] { player->Pause(10); }},
        {"the worker is gone",
         [&] { workers.RemoveWorkerController(std::string(workers.Workers()[0]->Model().Id)); }}};
    for (const auto& [name, interrupt] : ends) {
        SCOPED_TRACE(name);
        workers.CreateWorkerWithLevel(1, {0, 3});
        player->Press(player->PositionOf("Cell_3_0"));
        player->Move(player->PositionOf("Cell_6_3"));
        player->Wait(0.2);
        // The finger is over row 6, yet the mark is looked for in row 5 of the same column: the
        // place offered need not be the cell under the finger.
        const SceneObject& mark = *engine->GetScenes().Find("Cell_5_3")->FindBelow("Available");
        EXPECT_TRUE(mark.IsActive()) << "here he would work";
        interrupt();
        player->Wait(0.1);
        // The finger is lifted only after the interruption, so this late release must neither drop
        // anything nor bring the mark back.
        player->Lift();
        EXPECT_FALSE(mark.IsActive());
        // Screen y grows upwards. The drag from 900 to 700 should take the building down by about
        // 200, and the check asks for more than half of that. If the broken drag still held the
        // touch, the view would stay where it was.
        const float before = player->PositionOf("Cell_6_0").y;
        player->Drag({540, 900}, {540, 700});
        player->Wait(1);
        EXPECT_LT(player->PositionOf("Cell_6_0").y, before - 100);
        // Puts the view back, so that the wheel is measured against the same starting height. The
        // opposite turn at the end does the same for the next round.
        player->Drag({540, 700}, {540, 900});
        player->Wait(1);
        engine->GetInput().MoveMouse({540, 900});
        engine->GetInput().TurnWheel(2);
        player->Wait(1);
        EXPECT_LT(player->PositionOf("Cell_6_0").y, before - 100) << "the wheel does the same";
        engine->GetInput().TurnWheel(-2);
        player->Wait(1);
    }
}

TEST_F(RoadTest, TheBestWorkersSayWhyTheyDoNotMerge)
{
    auto& workers = Get<Workers::IWorkersSystem>();
    const int best = workers.Data().MaxLevel;
    // The cells are Cell_3_0, Cell_3_1 and Cell_3_3, holding the best, the second best and the
    // best again.
    workers.CreateWorkerWithLevel(best, {0, 3});
    workers.CreateWorkerWithLevel(best - 1, {1, 3});
    workers.CreateWorkerWithLevel(best, {3, 3});
    player->Drag(player->PositionOf("Cell_3_0"), player->PositionOf("Cell_3_1"));
    player->Wait(0.2);
    EXPECT_EQ(FloatingTexts(), "");
    // This drag needs a best worker in Cell_3_1, so it relies on the first drag having made the
    // two change places. Had they stayed, levels best - 1 and best would meet here, and an unequal
    // pair says nothing, as the check above shows.
    player->Drag(player->PositionOf("Cell_3_1"), player->PositionOf("Cell_3_3"));
    player->Wait(0.2);
    EXPECT_EQ(FloatingTexts(), "Top level! ");
}

// Two amounts are compared: the real one, which rises as soon as a pickup is claimed, and the held
// one, which is what the icons in flight have yet to deliver. The held part must shrink step by
// step to exactly 0, or the display would stay behind for good.
TEST_F(RoadTest, WhatIsEarnedCountsAtOnceAndIsSeenWhenItsIconsArrive)
{
    auto& currencies = Get<Currencies::ICurrenciesSystem>();
    const auto& held = Get<UI::IResourcesCacheService>();
    auto& pickups = Get<Pickups::IPickupsSystem>();
    for (const char* currency : {"money", "blueprints", "gems"}) {
        const double before = currencies.GetAmount(currency);
        for (const Vec2Int cell : {Vec2Int{2, 1}, Vec2Int{3, 1}}) {
            pickups.Claim(pickups.CreatePickup(ePickup::RESOURCE, currency, 100, cell, "").Model().Id);
        }
        player->Wait(0.1);
        // At least 200 rather than exactly 200, which leaves room for other income during the
        // wait. The held amount is exact, as it counts just the two piles of 100.
        EXPECT_GE(currencies.GetAmount(currency), before + 200) << currency;
        EXPECT_EQ(held.GetCachedAmount(currency), 200) << currency;
        player->Wait(0.8);
        // At 0.9 seconds part of the icons have arrived, so the value lies strictly between 0 and
        // 200. A display that jumped in one go would fail one of these two checks.
        EXPECT_GT(held.GetCachedAmount(currency), 0) << currency;
        EXPECT_LT(held.GetCachedAmount(currency), 200) << currency;
        player->Wait(0.5);
        EXPECT_EQ(held.GetCachedAmount(currency), 0) << currency;
    }
}

// Plays the first building to its end and goes on into the second. Damage alone makes apartments
// and checkpoints ready; they count as destroyed only once claimed through their menu and chest.
TEST_F(RoadTest, ClaimedFloorByFloorTheBuildingMakesRoomForTheNextOne)
{
    auto& obstacles = Get<Obstacles::IObstaclesSystem>();
    // Takes rows from firstRow up to but not including endRow, so clear(0, 10) and clear(10, 20)
    // share no row. The list is copied first, which keeps the loop independent of whatever the
    // damage does to the system's own list.
    const auto clear = [&](int firstRow, int endRow) {
        const std::vector<Obstacles::IObstacleController*> all = obstacles.Obstacles();
        for (Obstacles::IObstacleController* obstacle : all) {
            const int row = obstacle->Model().GridPosition.y;
            if (row >= firstRow && row < endRow) {
                obstacle->ApplyDamage(1e9);
            }
        }
    };
    // Opens the menu by its cell, waits until it can be touched, presses the button and goes
    // through the chest. The obstacle is checked last because it falls only after the chest.
    const auto claim = [&](const char* id, const char* cell, const char* button) {
        player->Tap(cell);
        player->Wait(0.5);
        player->Tap(button);
        OpenChest();
        player->Wait(1);
        EXPECT_TRUE(obstacles.Find(id)->Model().IsDestroyed()) << id;
    };
    clear(0, 10);
    player->Tap("Cell_9_2");
    player->Wait(0.5);
    // Tap throws when it can't press the named object, and that is how the test shows that the
    // menu doesn't offer the claim yet.
    EXPECT_THROW(player->Tap("ClaimCheckpointButton"), std::exception)
        << "an apartment below is still locked";
    // The menu has to be closed first, or the next tap would not reach the cell behind it.
    player->Back();
    player->Wait(0.5);
    claim("OBSTACLE_0_6", "Cell_6_0", "ClaimApartmentButton");
    // Possible only after the apartment in row 6 has been claimed. The tap goes to column 2 while
    // the id names column 0, so the checkpoint is wider than one cell.
    claim("OBSTACLE_0_9", "Cell_9_2", "ClaimCheckpointButton");
    // The crane's grid position changes at once. Its view is compared only further down, after
    // another second, when it has had time to arrive.
    EXPECT_EQ(Get<Cranes::ICranesSystem>().Crane()->GridPosition(), (Vec2Int{4, 9}));
    EXPECT_EQ(Get<Workers::IWorkersSystem>().MaxWorkers(), 9);

    clear(10, 20);
    player->Wait(1);
    EXPECT_EQ(Get<Cranes::ICranesSystem>().Crane()->View()->GetSceneObject().Position(),
              Get<Grid::IGridSystem>().CurrentGrid()->Find({4, 9})->GetPosition())
        << "where it counted as standing all the time";
    claim("OBSTACLE_4_14", "Cell_14_4", "ClaimApartmentButton");
    // Row 18 must be on the screen before it can be tapped.
    Get<OstCamera::IOstCameraSystem>().SetPanZPosition(100);
    player->Wait(1);
    player->Tap("Cell_18_2");
    player->Wait(0.5);
    player->Tap("NextLevelButton");
    // The chest of the whole building appears in its own time, so the test waits for its button
    // instead of a fixed span. OpenChest would come too early otherwise.
    player->WaitUntil([&] { return engine->GetScenes().Find("GoOnButton"); }, 20, "the building's chest");
    OpenChest();
    const auto& levels = Get<Levels::ILevelsSystem>();
    player->WaitUntil([&] { return levels.Model().CurrentLevel == 2; }, 20, "the second building");
    player->Wait(3);
    // The level number has already changed, but the transition isn't over: it lasts until
    // ContinueButton is tapped. Code that asks for the level alone would let play begin too soon.
    EXPECT_TRUE(Get<Levels::LevelsUseCases>().IsTransitioningToNextLevel()) << "somebody new comes first";
    player->Tap("ContinueButton");
    player->Wait(1);
    EXPECT_FALSE(Get<Levels::LevelsUseCases>().IsTransitioningToNextLevel());
    // Money doesn't come along from the first building. The margin of 3 allows for small changes
    // during the waits.
    EXPECT_NEAR(Get<Currencies::ICurrenciesSystem>().GetAmount("money"), 50, 3);
    player->Tap("HireWorkerButton");
    player->Wait(1);
    // The new box is the only pickup, so nothing left lying in the first building has followed.
    EXPECT_EQ(Get<Pickups::IPickupsSystem>().Pickups().size(), 1u);
}

TEST_F(RoadTest, TheMenusOfTheBuildingSayWhatIsStillInTheWay)
{
    // Asks for a fresh model on each call. A model kept from before would not be certain to show a
    // change of state.
    const auto menu = [&](const char* obstacle) {
        return Get<ElementMenus::IElementMenuService>().GetMenuModel(obstacle);
    };
    const auto finish = [&](const char* obstacle) {
        Get<Obstacles::IObstaclesSystem>().Find(obstacle)->ApplyDamage(1e9);
    };
    using State = ElementMenus::ElementMenuModel::eState;
    // Each one is checked before its own damage, so the round also shows that beating down one
    // obstacle doesn't unlock the next.
    for (const char* obstacle : {"OBSTACLE_0_6", "OBSTACLE_0_9", "OBSTACLE_0_18"}) {
        EXPECT_EQ(menu(obstacle)->State, State::LOCKED) << obstacle;
        finish(obstacle);
    }
    EXPECT_EQ(menu("OBSTACLE_0_6")->State, State::CLAIMABLE);
    EXPECT_EQ(menu("OBSTACLE_0_9")->State, State::APARTMENTS_LEFT);
    EXPECT_EQ(menu("OBSTACLE_0_18")->State, State::APARTMENTS_LEFT);
    player->Wait(0.1);
    // OBSTACLE_0_6 is claimable by now and still there is no lamp. It appears further down, once
    // the checkpoint OBSTACLE_0_9 is claimable too.
    EXPECT_FALSE(engine->GetScenes().Find("Green")) << "no lamp promises what the menu refuses";
    EXPECT_EQ(menu("OBSTACLE_0_18")->Title, "Building 1");
    EXPECT_EQ(menu("OBSTACLE_0_6")->Chest->Fragments, "1") << "the teacher";

    // Marks both apartments' chests as already given, under the ids of the generators and not of
    // the obstacles. The claims below then take effect at once, with no chest to open in between.
    Get<GachaChests::IGachaChestsOpening>().LoadPersistentData({"GENERATOR_0_6", "GENERATOR_4_14"});
    EXPECT_FALSE(menu("OBSTACLE_0_6")->Chest) << "it has been given";
    Get<ElementMenus::IElementMenuService>().OnClaimButtonClicked("OBSTACLE_0_6");
    EXPECT_EQ(menu("OBSTACLE_0_9")->State, State::CLAIMABLE);
    player->Wait(0.1);
    EXPECT_TRUE(engine->GetScenes().Find("Green"));
    EXPECT_EQ(menu("OBSTACLE_0_9")->BonusWorkerPrice, FormatUtils::ToXValue("1.5"));
    // OBSTACLE_4_14 is in row 14, above the checkpoint in row 9. The checkpoint therefore doesn't
    // wait for it, but the end of the building does.
    EXPECT_EQ(menu("OBSTACLE_0_18")->State, State::APARTMENTS_LEFT) << "one is above the checkpoint";
    finish("OBSTACLE_4_14");
    Get<ElementMenus::IElementMenuService>().OnClaimButtonClicked("OBSTACLE_4_14");
    EXPECT_EQ(menu("OBSTACLE_0_18")->Title, "Building 1 complete!");
    // An unknown id is an error and gives no empty model, so a caller must pass an obstacle that
    // exists.
    EXPECT_THROW(menu("OBSTACLE_9_99"), std::invalid_argument);
}

// Loads a save that no longer fits the building and checks that what it holds is moved, rounded or
// kept aside, but not lost without reason.
TEST_F(RoadTest, AfterABuildingHasChangedEverythingSavedInItFindsItsPlace)
{
    // The running game has to end before the file is written, so that the next Start reads this
    // text and not a save of the old game.
    Stop();
    // Columns 50 and -1 lie outside the building, "inTheWall" and "old" share the cell of standing
    // bricks, "lost" is assigned to an obstacle in column 9, two amounts are fractions, and one
    // pickup has a type that the game doesn't know.
    WriteFile(folder.Path() / "Save/LocalSave.json", R"({ "timestamp": 2000000000,
        "tutorials": { "completedTutorials": ["TUTORIAL_PICKUP"] }, "levels": {
        "currencies": { "models": [{ "currencyType": "blueprints", "amount": 4.6 }] },
        "obstacles": { "models": [{ "id": "OBSTACLE_5_3", "level": 1, "currentHealth": 3, "state": 9 }] },
        "pickups": { "models": [{ "id": "box", "type": "WORKER", "amount": 1, "gridX": 50, "gridY": 3 },
                                { "id": "pile", "type": "RESOURCE", "rewardId": "gems", "amount": 2.6, "gridX": -1 },
                                { "id": "old", "type": "RESOURCE", "rewardId": "money", "gridX": 5, "gridY": 3 },
                                { "id": "new", "type": "BALLOON", "gridX": 1, "gridY": 4 }] },
        "workers": { "models": [{ "id": "lost", "gridX": 50, "gridY": 4, "assignedElementId": "OBSTACLE_9_9" },
                                { "id": "inTheWall", "gridX": 5, "gridY": 3 }] } } })",
              OldFile::Drop);
    Start();
    const auto& obstacles = Get<Obstacles::IObstaclesSystem>();
    const auto& pickups = Get<Pickups::IPickupsSystem>();
    const auto& workers = Get<Workers::IWorkersSystem>();
    ASSERT_EQ(workers.Workers().size(), 2u);
    EXPECT_TRUE(obstacles.Find("OBSTACLE_5_3")->Model().IsActive());
    // Column -1 is brought to 0, and the row missing in the save counts as 0.
    EXPECT_EQ(pickups.Find("pile")->Model().GridPosition, (Vec2Int{0, 0}));
    // 2.6 becomes 3 and, below, 4.6 becomes 5. Cutting off the fraction would give 2 and 4 and
    // take something from the player.
    EXPECT_EQ(pickups.Find("pile")->Model().Amount, 3) << "as it always looked";
    EXPECT_EQ(Get<Currencies::ICurrenciesSystem>().GetAmount("blueprints"), 5);
    const Vec2Int places[] = {pickups.Find("box")->Model().GridPosition,
                              workers.Find("lost")->Model().GridPosition,
                              workers.Find("inTheWall")->Model().GridPosition};
    // A count of 1 means that no two of the three share a cell. The bounds keep them in columns 3
    // to 5 and rows 3 to 5, close to the cells where play goes on, even though two of them were
    // saved in column 50.
    for (const Vec2Int place : places) {
        EXPECT_EQ(std::count(std::begin(places), std::end(places), place), 1);
        EXPECT_TRUE(place.x >= 3 && place.x < 6 && place.y >= 3 && place.y < 6) << place.x << " " << place.y;
    }
    // The bricks must be able to fall although a saved pile already lies in their cell; the old
    // pile is gone afterwards.
    obstacles.Find("OBSTACLE_5_3")->ApplyDamage(1e9);
    EXPECT_TRUE(obstacles.Find("OBSTACLE_5_3")->Model().IsDestroyed()) << "in spite of the old pile there";
    EXPECT_FALSE(pickups.Find("old"));
    // Loops over a copy, since damage may change the system's list.
    for (Obstacles::IObstacleController* obstacle : std::vector(obstacles.Obstacles())) {
        obstacle->ApplyDamage(1e9);
    }
    for (const Pickups::IPickupController* pile : pickups.Pickups()) {
        // A number equal to its own truncation is whole, so no pile anywhere may hold a fraction.
        EXPECT_EQ(pile->Model().Amount, std::trunc(pile->Model().Amount)) << pile->Model().RewardId;
    }
    // The unknown pickup is written back as the last entry, so loading and saving here doesn't
    // destroy it.
    EXPECT_EQ(pickups.GeneratePersistentData().models.back().type, "BALLOON") << "a later version knows it";
}

TEST_F(RoadTest, RubbleFallsThoughNobodyKnowsWhatItLeaves)
{
    auto& rewards = Get<GameData::OstGameStaticModel>().obstaclesRewards;
    // Reward rows that lead to nothing, followed by one that works: only TOOLBOX as a CHEST leaves
    // a pickup. It proves that the others fail because of their content and not because rewards
    // are broken altogether.
    const std::pair<const char*, eObstacleReward> rows[] = {{"MONEY", eObstacleReward::NONE},
                                                            {"JEMS", eObstacleReward::RESOURCES},
                                                            {"NOCHEST", eObstacleReward::CHEST},
                                                            {"TOOLBOX", eObstacleReward::CHEST}};
    // Brings down the next standing obstacle of a type and returns a copy of its model, taken
    // after the damage. Skipping the fallen ones gives each call a fresh obstacle. One must be
    // left to find, as the iterator is dereferenced at once.
    const auto clear = [this](eObstacleType type) {
        const auto& all = Get<Obstacles::IObstaclesSystem>().Obstacles();
        Obstacles::IObstacleController& next = **std::ranges::find_if(all, [type](const auto* obstacle) {
            return obstacle->Model().IsActive() && obstacle->Model().StaticModel->Type == type &&
                   obstacle->Model().StaticModel->RewardType != eObstacleReward::RESOURCES;
        });
        next.ApplyDamage(1e9);
        return next.Model();
    };
    for (const auto& [id, type] : rows) {
        // With a single row of probability 1 in the table, the choice of the reward is certain and
        // the result can be foreseen.
        rewards.Clear();
        rewards.Make(id).type = type;
        rewards.Make(id).probability = 1;
        const Obstacles::ObstacleModel rubble = clear(eObstacleType::BASIC);
        EXPECT_TRUE(rubble.IsDestroyed()) << id;
        EXPECT_EQ(Get<Pickups::IPickupsSystem>().Find(rubble.GridPosition) != nullptr,
                  std::string_view(id) == "TOOLBOX");
    }
    // An empty table must not keep rubble standing either.
    rewards.Clear();
    EXPECT_TRUE(clear(eObstacleType::BASIC).IsDestroyed());
    EXPECT_FALSE(clear(eObstacleType::APARTMENT).IsDestroyed()) << "a home waits for the player";
}

TEST_F(RoadTest, TheGameMayStartAgainInTheMiddleOfAnything)
{
    // Each deed is cut off 0.1 seconds after it began. They run in one game, so a later one meets
    // the state that the earlier ones left.
    const std::pair<const char*, std::function<void()>> deeds[] = {
        {"a box is dropped", [&] { player->Tap("HireWorkerButton"); }},
        {"floors with furniture are swept",
         [&] {
             // A copy, because auto drops the reference, so marking obstacles can't disturb the
             // loop.
             const auto all = Get<Obstacles::IObstaclesSystem>().Obstacles();
             for (Obstacles::IObstacleController* obstacle : all) {
                 obstacle->MarkAsDestroyed();
             }
         }},
        {"the building is left", [&] { Get<Levels::LevelsUseCases>().GoToNextLevel("OBSTACLE_0_18"); }}};
    for (const auto& [name, deed] : deeds) {
        SCOPED_TRACE(name);
        deed();
        player->Wait(0.1);
        player->Pause(LongPause());
        player->Wait(5);
        // This window may show up after a long absence and has to be answered before the settings
        // can be reached.
        if (engine->GetScenes().Find("ClaimRentButton")) {
            player->Tap("ClaimRentButton");
        }
        // Opening and closing the settings shows that the game takes touches again, as Tap would
        // throw if the button could not be pressed.
        player->Tap("SettingsButton");
        player->Wait(0.5);
        player->Back();
        player->Wait(0.5);
        // Holds even after the last deed: GoToNextLevel only begins the transition, and the level
        // changes later in it.
        EXPECT_EQ(Get<Levels::ILevelsSystem>().Model().CurrentLevel, 1);
    }
}

TEST_F(RoadTest, AnApartmentIsOpenedOnceHoweverThePlayerLeavesItsMenu)
{
    // The flat is recorded twice, as a destroyed obstacle and as a generator at level 1. Each call
    // checks that both agree, so calling it at any moment tests that moment too.
    const auto isOpen = [&] {
        const bool isFree = Get<Obstacles::IObstaclesSystem>().Find("OBSTACLE_0_6")->Model().IsDestroyed();
        const int level = Get<Generators::IGeneratorsSystem>().Find("GENERATOR_0_6")->Model().Level;
        EXPECT_EQ(level, isFree ? 1 : 0) << "one without the other would lock it for good";
        return isFree;
    };
    const auto tapTwice = [&](const char* object) {
        // The place is read once, before the first tap. That tap may remove the object, and the
        // second should still land on the same spot, as a hasty finger would.
        const Vec2 place = player->PositionOf(object);
        player->Tap(place);
        player->Tap(place);
    };
    const auto openMenu = [&] {
        player->Tap("Cell_6_0");
        player->Wait(0.5);
    };
    openMenu();
    EXPECT_FALSE(engine->GetScenes().Find("ClaimApartmentButton"));
    Get<Obstacles::IObstaclesSystem>().Find("OBSTACLE_0_6")->ApplyDamage(1e9);
    // Checked without any wait: the menu already open has to change together with the obstacle.
    EXPECT_TRUE(engine->GetScenes().Find("ClaimApartmentButton")) << "an open menu says so at once";
    tapTwice("BackButton");
    player->Wait(0.5);
    EXPECT_FALSE(isOpen());

    openMenu();
    Start();
    EXPECT_FALSE(isOpen()) << "left with the menu open";

    openMenu();
    int saves = 0;
    // Runs isOpen at each local save, so a save that held only one of the two changes would be
    // caught as it is made. The text must match the start of the log message, or saves stays 0 and
    // the check below fails.
    const Log::Listening listening([&](LogLevel, const std::string& message) {
        if (message.starts_with("#Save# Saved save data to local")) {
            ++saves;
            isOpen();
        }
    });
    tapTwice("ClaimApartmentButton");
    // Neither tap may open the flat before the chest has been opened. If it were recorded earlier,
    // leaving here would lose the chest.
    EXPECT_FALSE(isOpen()) << "its chest comes first";
    OpenChest();
    EXPECT_TRUE(isOpen());
    EXPECT_GT(saves, 0);
    Start();
    EXPECT_TRUE(isOpen());
}

TEST_F(RoadTest, BehindAFallenBarrierWhoeverIsInTheWayOfADropStepsAsideForGood)
{
    auto& workers = Get<Workers::IWorkersSystem>();
    // Levels 1 and 2 can't merge, so the drop has to end with both workers standing in places of
    // their own.
    Workers::IWorkerController& dropped = *workers.CreateWorkerWithLevel(1, {1, 3});
    const Workers::IWorkerController& other = *workers.CreateWorkerWithLevel(2, {3, 3});
    Get<Obstacles::IObstaclesSystem>().Find("OBSTACLE_0_9")->ApplyDamage(1e9);
    Get<Checkpoints::CheckpointsUseCases>().ClaimCheckpoint("OBSTACLE_0_9");
    OpenChest();
    const auto placeOf = [&](const Workers::IWorkerController& worker) {
        return Get<Grid::IGridSystem>().CurrentGrid()->Find(worker.Model().GridPosition)->GetPosition();
    };
    const auto positionOf = [](const Workers::IWorkerController& worker) {
        return worker.View()->GetSceneObject().Position();
    };
    // The test makes sense only while the model already has its new cell and the figure is still
    // walking there.
    ASSERT_NE(positionOf(other), placeOf(other)) << "he is on his way";
    // Aims at the cell that the model holds, not at where the figure is seen. The name takes y
    // before x, as cells are named by row.
    const Vec2 goal = player->PositionOf(
        fmt::format("Cell_{}_{}", other.Model().GridPosition.y, other.Model().GridPosition.x));
    // Starts from the figure itself, because after the checkpoint it need not stand in its cell.
    player->Drag(player->PositionOf(dropped.View()->GetSceneObject().Name()), goal);
    player->Wait(2);
    EXPECT_NE(dropped.Model().GridPosition, other.Model().GridPosition);
    EXPECT_EQ(positionOf(dropped), placeOf(dropped));
    EXPECT_EQ(positionOf(other), placeOf(other));
}

// Saves over and over during the change of buildings. Level, pickups, obstacles and money must all
// belong to the same building in each save, or a player who left at that moment would come back to
// a mixture.
TEST_F(RoadTest, WhateverIsSavedOnTheWayToTheNextBuildingIsOneOfTheTwo)
{
    auto& currencies = Get<Currencies::ICurrenciesSystem>();
    currencies.Add("money", 1000, {});
    player->Tap("HireWorkerButton");
    player->Wait(1);
    // Together with the hired worker's box this makes 6 pickups in the first building.
    for (const int column : {0, 1, 2, 3, 4}) { // toolboxes that he has left lying
        Get<Pickups::IPickupsSystem>().CreatePickup(ePickup::CHEST, "TOOLBOX", 1, {column, 8}, "");
    }
    Get<Obstacles::IObstaclesSystem>().Find("OBSTACLE_0_18")->ApplyDamage(1e9);
    auto& saving = Get<Save::ISaveService>();
    Get<Levels::LevelsUseCases>().GoToNextLevel("OBSTACLE_0_18");
    player->WaitUntil(
        [&] {
            saving.Save(nullptr);
            // The cast to a reference throws if the model is of another type, so a wrong type
            // can't pass unnoticed.
            const auto& saved = dynamic_cast<Save::SavePersistentModel&>(*saving.GetLastSerializedModel());
            const bool isFirst = saved.levels.level == 1;
            // While no chest has been opened all 6 pickups are saved. Afterwards the 5 toolboxes
            // are gone and the worker's box remains, which makes 1. The second building starts
            // with none.
            const std::size_t boxes = saved.levels.openedChests.empty() ? 6 : 1;
            EXPECT_EQ(saved.levels.pickups.models.size(), isFirst ? boxes : 0u);
            EXPECT_EQ(saved.levels.obstacles.models.back().id, isFirst ? "OBSTACLE_0_18" : "OBSTACLE_0_26");
            // The 1000 added above belongs to the first building, so more than 100 tells which
            // building the money is from.
            EXPECT_EQ(saved.levels.currencies.models[0].amount > 100, isFirst);
            player->Tap(Vec2{540, 960}); // through the chest
            // A failure also ends the wait, so the same complaint isn't repeated at every turn
            // until the time runs out.
            return engine->GetScenes().Find("ContinueButton") || HasFailure();
        },
        20, "the card of the second building");
    // ContinueButton has been shown but not tapped. The new start must still lead to the second
    // building, ready for play.
    Start();
    EXPECT_EQ(Get<Levels::ILevelsSystem>().Model().CurrentLevel, 2) << "left before play went on";
    EXPECT_NE(engine->GetScenes().Find("HireWorkerButton"), nullptr);
    EXPECT_GE(Get<Currencies::ICurrenciesSystem>().GetAmount("blueprints"), 11)
        << "6 from the lift, 5 from them";
}

TEST_F(RoadTest, WhoeverLeavesABuildingSeesItsRoofDecorated)
{
    // Row 19 begins above the upper edge of a screen 1920 high. After 0.7 seconds it must be below
    // 95 percent of that, which is 1824, and so clearly in sight.
    EXPECT_GT(player->PositionOf("Cell_19_0").y, 1920);
    Get<Levels::LevelsUseCases>().GoToNextLevel("OBSTACLE_0_18");
    player->Wait(0.7);
    EXPECT_LT(player->PositionOf("Cell_19_0").y, 1920 * 0.95f);
}

TEST_F(RoadTest, OneStrokeOpensAllBoxesOnItsWay)
{
    Get<Currencies::ICurrenciesSystem>().Add("money", 100, {});
    auto& mysteries = Get<MysteryBoxes::IMysteryBoxesSystem>();
    for (int boxes = 0; boxes < 3; ++boxes) {
        Get<Workers::WorkersUseCases>().PurchaseWorker();
        player->Wait(1.5);
        if (boxes == 0) {
            // Made after the first worker's box and before the other two, so that it arrives
            // between them.
            mysteries.CreateMysteryBox(*Get<GameData::OstGameStaticModel>().mysteryBoxes.Find("MONEY_LARGE"));
            player->Wait(1.5);
        }
    }
    const Vec2 start = player->PositionOf("Cell_3_0");
    // The stroke ends 60 above the row, as a finger doesn't move quite level. The exact comparison
    // below shows that this doesn't scroll the view.
    player->Drag(start, player->PositionOf("Cell_3_3") + Vec2{0, 60});
    EXPECT_EQ(Get<Workers::IWorkersSystem>().Workers().size(), 3u);
    EXPECT_TRUE(mysteries.HasMysteryBox()) << "an offer would cut the stroke short";
    EXPECT_EQ(player->PositionOf("Cell_3_0"), start) << "the view rests meanwhile";
}

TEST_F(RoadTest, TheViewGoesOnWithTheWork)
{
    const auto& hands = Get<Pointers::IStandingHands>();
    const auto isLower = [](const auto* one, const auto* other) {
        return one->Model().GridPosition.y < other->Model().GridPosition.y;
    };
    std::vector<Obstacles::IObstacleController*> obstacles = Get<Obstacles::IObstaclesSystem>().Obstacles();
    // Work goes from the bottom up, so the next obstacle is the one in the same row or the nearest
    // above.
    std::ranges::sort(obstacles, isLower);
    // The last obstacle has no successor to look at. Written as i + 1 < size, the condition also
    // holds up for an empty list, where size() - 1 would wrap around.
    for (std::size_t i = 0; i + 1 < obstacles.size(); ++i) {
        const Vec2Int place = obstacles[i]->Model().GridPosition;
        obstacles[i]->MarkAsDestroyed();
        if (obstacles[i]->Model().StaticModel->Type == eObstacleType::CHECKPOINT) {
            // MarkAsDestroyed skips the claim, so the unlocking that belongs to a checkpoint is
            // reported by hand.
            Get<Checkpoints::CheckpointsUseCases>().CheckpointUnlocked(obstacles[i]->Model().Id, place);
        }
        player->Wait(1);
        EXPECT_TRUE(hands.IsInView(obstacles[i + 1]->View()->CenterPosition()))
            << obstacles[i + 1]->Model().Id;
    }
}

TEST_F(RoadTest, ACarriedWorkerTakesTheViewAlongWhenHeStaysAtItsEdge)
{
    Get<Workers::IWorkersSystem>().CreateWorkerWithLevel(1, {0, 3});
    player->Press(player->PositionOf("Cell_3_0"));
    // Close to the upper edge of the screen. The view may drift by no more than 50 in the first
    // 0.4 seconds, but after 1.9 in all it must have moved by more than 500.
    player->Move({540, 1700});
    const float before = player->PositionOf("Cell_6_0").y;
    player->Wait(0.4);
    EXPECT_NEAR(player->PositionOf("Cell_6_0").y, before, 50) << "he may be meant for a place there";
    player->Wait(1.5);
    EXPECT_LT(player->PositionOf("Cell_6_0").y, before - 500);
    player->Lift();
}

TEST_F(RoadTest, TheBuildingStaysUnderTheFingerOnEveryScreen)
{
    for (const Vec2Int size : {Vec2Int{1080, 1920}, {540, 960}, {1920, 1080}, {900, 2100}}) {
        engine->GetScreen().Resize(size);
        player->Wait(0.5);
        const Vec2 middle = Vec2{static_cast<float>(size.x), static_cast<float>(size.y)} * 0.5f;
        // Everything is measured in parts of the screen. At 1080x1920 the middle is at 960, the
        // way is 384 and the tolerance about 11.5; at 1920x1080 they are 540, 216 and about 6.5.
        const float way = middle.y * 0.4f, before = player->PositionOf("Cell_6_0").y;
        player->Drag(middle, middle - Vec2{0, way});
        player->Wait(1);
        EXPECT_NEAR(before - player->PositionOf("Cell_6_0").y, way, way * 0.03f) << size.x << "x" << size.y;
        // Drags back, so that the next size starts from the same part of the building.
        player->Drag(middle - Vec2{0, way}, middle);
        player->Wait(1);
    }
}

TEST_F(RoadTest, ALongSwipeGoesToSeeTheNearestOpenApartmentAndTheNextOneReturns)
{
    const auto& shown = Get<Overlay::IGameElementsWidgetService>();
    // A positive way goes to the right and is centred on 540, so 500 runs from 290 to 790. The
    // answer is the generator shown afterwards, or "" for the building itself.
    const auto swipe = [&](float way) {
        player->Drag(Vec2{540 - way / 2, 900}, Vec2{540 + way / 2, 900});
        player->Wait(1);
        return shown.SelectedGenerator();
    };
    EXPECT_EQ(swipe(500), "") << "it is still locked";
    Get<Generators::IGeneratorsSystem>().Find("GENERATOR_0_6")->LevelUp(1);
    // The flat is open now, so only the length can be the reason: the limit lies between 390 and
    // 500.
    EXPECT_EQ(swipe(390), "") << "too short";
    EXPECT_EQ(swipe(-500), "") << "the one on the right is still locked";
    player->Press({290, 900});
    player->Move({790, 900});
    // The same path as a swipe of 500, but the touch is cancelled instead of lifted, and that must
    // not count as a swipe.
    engine->GetInput().CancelAll();
    player->Wait(1);
    EXPECT_EQ(shown.SelectedGenerator(), "") << "nobody has let go";
    const Vec2 before = player->PositionOf("Cell_6_1");
    EXPECT_EQ(swipe(500), "GENERATOR_0_6");
    EXPECT_GT(player->PositionOf("Cell_6_1").x, before.x);
    EXPECT_EQ(swipe(500), "");
    // Exactly equal: coming back may not leave the view shifted, or repeated visits would add up.
    EXPECT_EQ(player->PositionOf("Cell_6_1").x, before.x);
    swipe(500);
    player->Tap("ReturnButton");
    EXPECT_EQ(shown.SelectedGenerator(), "") << "who doesn't know the second swipe finds a button";
    Get<Generators::IGeneratorsSystem>().Find("GENERATOR_4_14")->LevelUp(1);
    player->Drag({900, 900}, {400, 900});
    player->Wait(1);
    EXPECT_EQ(shown.SelectedGenerator(), "GENERATOR_4_14") << "also from the edge of the building";
    // The first swipe only returns from the flat on the right; it takes a second one to reach the
    // flat on the left.
    swipe(500);
    EXPECT_EQ(swipe(500), "GENERATOR_0_6");
    Get<Levels::LevelsUseCases>().GoToNextLevel("OBSTACLE_0_18");
    EXPECT_EQ(shown.SelectedGenerator(), "");
    player->Wait(1);
    EXPECT_EQ(swipe(500), "") << "nobody leaves the party";
}

TEST_F(RoadTest, AZoomArrivesAlsoWhenTheViewIsOnItsWay)
{
    auto& view = Get<OstCamera::IOstCameraSystem>();
    SceneObject& floor = *engine->GetScenes().Find("Cell_6_1");
    // Sizes are compared exactly after the wait, so a zoom has to end on its target and not merely
    // near it.
    const auto sizeAfter = [&](double seconds) {
        player->Wait(seconds);
        return Building().Get<Camera>("World").OrthographicSize();
    };
    view.SetPanZPosition(5);
    view.ZoomTo(5, 0.3f);
    EXPECT_EQ(sizeAfter(1), 5);
    view.ZoomTo(6, 0.5f);
    EXPECT_GT(sizeAfter(0.2), 5);
    // The pan begins while the zoom to 6 is still running, and the zoom must arrive all the same.
    view.SetPanZPosition(0);
    EXPECT_EQ(sizeAfter(1), 6);
    view.ZoomTo(7, 0.5f);
    EXPECT_LT(sizeAfter(0.2), 7);
    // Looking at a floor interrupts the zoom to 7. The floor is shown at 4, while the 7 is kept
    // and reached after GoToCenter.
    view.LookAt(floor);
    EXPECT_EQ(sizeAfter(1), 4);
    view.ZoomTo(3, 0);
    EXPECT_EQ(sizeAfter(0.1), 3);
    view.GoToCenter();
    EXPECT_EQ(sizeAfter(1), 7) << "each view has its own";
    view.LookAt(floor);
    // The zoom comes in the same frame as LookAt, before the view has moved. It must apply to the
    // floor's view, giving 3 and not 4, and leave the centre at 7.
    view.ZoomTo(3, 0);
    EXPECT_EQ(sizeAfter(1), 3) << "also before it has set out";
    view.GoToCenter();
    EXPECT_EQ(sizeAfter(1), 7);
}

TEST_F(RoadTest, AShedThatReachesAStepSaysSoAndEarnsBlueprints)
{
    Generators::IGeneratorController& shed = *Get<Generators::IGeneratorsSystem>().Generators()[0];
    const int step = shed.Model().StaticModel->MultiplierSteps[0];
    // Stops one level short of the step. From level 1 with a step at 25, for example, 23 levels
    // are added and the shed stands at 24.
    shed.LevelUp(step - 1 - shed.Model().Level);
    player->Wait(0.1);
    EXPECT_EQ(FloatingTexts().substr(0, 2), "+8") << "so much more it earns";
    shed.LevelUp(1);
    player->Wait(0.1);
    EXPECT_GT(Get<Currencies::ICurrenciesSystem>().GetAmount("blueprints"), 0);
    EXPECT_EQ(FloatingTexts().substr(0, 2), "+1") << "the blueprint";
    player->Wait(1.6);
    // The text about the step comes after the blueprint's. With nothing floating, index 0 of the
    // empty string is the null character, so the check fails cleanly.
    EXPECT_EQ(FloatingTexts()[0], 'X');
}

/// As after a night, when boxes lie everywhere.
TEST_F(RoadTest, WithoutAFreePlaceTheButtonSaysWhatToDoInsteadOfAPriceThatCouldBePaid)
{
    // Gives the advice shown in place of the price, or "" when there is none. The short wait lets
    // the button take in the latest change.
    const auto text = [&]() -> std::string {
        player->Wait(0.2);
        const SceneObject* noRoom = engine->GetScenes().Find("NoRoom");
        return noRoom ? noRoom->Get<Label>()->Text() : "";
    };
    const auto& cells = Get<Grid::GridUseCases>();
    // Fills each free place until the crane has nowhere left to put a box.
    while (cells.CanSpawnElement()) {
        Get<Pickups::IPickupsSystem>().CreatePickup(ePickup::RESOURCE, "gems", 1, cells.GetSpawnPosition(),
                                                    "");
    }
    EXPECT_EQ(text(), "Make room for the crane!");
    auto& workers = Get<Workers::IWorkersSystem>();
    Workers::IWorkerController& worker = *workers.CreateWorkerWithLevel(1, {2, 1});
    // The id is copied, as the merge below removes this worker together with his model.
    const std::string equal = workers.CreateWorkerWithLevel(1, {2, 1})->Model().Id;
    EXPECT_EQ(text(), "Merge a pair!");
    Get<Workers::WorkersUseCases>().Merge(worker, equal);
    // Collects the gems in that cell, which frees a place and brings the button back.
    player->Tap("Cell_3_0");
    EXPECT_EQ(text(), "");
    EXPECT_NE(engine->GetScenes().Find("HireWorkerButton"), nullptr);

    // Pending workers count towards the limit: one at work and MaxWorkers - 1 in boxes make a full
    // house without a pair.
    workers.SetPendingWorkersCount(workers.MaxWorkers() - 1);
    EXPECT_EQ(text(), "Open the boxes!") << "nobody is there to merge with";
    workers.SetPendingWorkersCount(workers.MaxWorkers() - 2);
    // Two at work and MaxWorkers - 2 in boxes fill the house again, now with a pair. The level is
    // read anew, since the merge has changed it.
    const std::string mate = workers.CreateWorkerWithLevel(worker.Model().Level, {2, 1})->Model().Id;
    EXPECT_EQ(text(), "Full house! Merge a pair!");
    workers.RemoveWorkerController(mate);
    workers.SetPendingWorkersCount(0);
    for (int column = 0; !workers.MaxWorkersReached(); ++column) {
        // Goes through the cells six to a row from row 1 on, so column 7 gives {1, 2}.
        workers.CreateWorkerWithLevel(workers.Data().MaxLevel, {column % 6, 1 + column / 6});
    }
    EXPECT_EQ(text(), "Full house!") << "the best don't merge";
}

TEST_F(RoadTest, WhoComesBackFindsEverythingAsItWas)
{
    player->Tap("HireWorkerButton");
    player->Wait(1);
    player->Tap("Cell_3_0");
    player->Drag(player->PositionOf("Cell_3_0"), player->PositionOf("Cell_3_4"));
    // Gives the worker time to damage the bricks, so that a partly used health has to survive the
    // new start.
    player->Wait(5);
    player->Tap("HireWorkerButton");
    player->Wait(1);
    Get<Obstacles::IObstaclesSystem>().Find("OBSTACLE_0_6")->ApplyDamage(1e9);
    player->Tap("Cell_6_0");
    player->Wait(0.5);
    player->Tap("ClaimApartmentButton");
    OpenChest();
    // Plain copies taken before Start, since the objects they come from belong to the game that
    // ends there.
    const double money = Get<Currencies::ICurrenciesSystem>().GetAmount("money");
    const double health = Get<Obstacles::IObstaclesSystem>().Find("OBSTACLE_5_3")->Model().CurrentHealth;

    Start();
    // Must hold before the first worker is read in the next line.
    ASSERT_EQ(Get<Workers::IWorkersSystem>().Workers().size(), 1u);
    const Workers::WorkerModel& worker = Get<Workers::IWorkersSystem>().Workers()[0]->Model();
    EXPECT_EQ(worker.GridPosition, (Vec2Int{4, 3}));
    EXPECT_EQ(worker.AssignedElement, "OBSTACLE_5_3");
    EXPECT_EQ(Get<Pickups::IPickupsSystem>().Pickups().size(), 1u) << "the second box";
    // The margins here and for the health allow for the little that is earned and worked around
    // the new start.
    EXPECT_NEAR(Get<Currencies::ICurrenciesSystem>().GetAmount("money"), money, 2);
    EXPECT_NEAR(Get<Obstacles::IObstaclesSystem>().Find("OBSTACLE_5_3")->Model().CurrentHealth, health, 2);
    EXPECT_EQ(Get<Generators::IGeneratorsSystem>().Find("GENERATOR_0_6")->Model().Level, 1);
}

} // namespace
} // namespace Velmora
