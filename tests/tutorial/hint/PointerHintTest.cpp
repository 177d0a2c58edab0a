/*
 * Tests when the hint shows its hand and what the hand points at, on two levels. The first fixture
 * plays the services the hint asks and the hand itself, so a test sets plain fields, moves time
 * with Tick and reads back one number. The second starts the game, changes its state through the
 * economy and world services, and compares the fingertip with the place of the expected button. A
 * hint needs about twenty quiet seconds, so many waits lie just below or above that.
 */
#include <fmt/format.h>

#include "economy/cards/CardsPorts.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "economy/generators/GeneratorsPorts.h"
#include "economy/pickups/PickupsPorts.h"
#include "economy/workers/WorkersPorts.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/Scenes.h"
#include "support/EngineTest.h"
#include "support/GameTest.h"
#include "tutorial/hint/ContextualPointerHintSystem.h"
#include "tutorial/pointers/PointersPorts.h"
#include "ui/shell/OstUISystem.h"
#include "ui/shell/ShellPorts.h"
#include "world/camera/CameraPorts.h"
#include "world/obstacles/ObstaclesPorts.h"
#include "world/overlay/OverlayPorts.h"

namespace Velmora::PointerHint {
namespace {

using enum eContextualPointerHintActionId;

/// The hint's whole world: what can be done, and the hand, which writes down where it points.
class PointerHintRulesTest : public EngineTest,
                             public IContextualPointerHintTargetsService,
                             public IUIContextualPointerHintService,
                             public IContextualPointerLevelService,
                             public IContextualPointerTutorialService,
                             public Pointers::IScreenPointerService {
protected:
    PointerHintRulesTest()
    {
        // Each object is named with its index, and GetTarget takes the action's enum value as that
        // index. ShowScreenPointer turns the name back into the number, so an expected 3 means the
        // target of PurchaseWorker.
        for (int i = 0; i < 5; ++i) {
            Open(fmt::format(R"({{ "name": "{}" }})", i));
            targets.emplace_back(GetEngine().GetScenes().Find(std::to_string(i)));
        }
        container.Build([&] {
            container.Instance<PointerHintRulesTest, IContextualPointerHintTargetsService,
                               IUIContextualPointerHintService, IContextualPointerLevelService,
                               IContextualPointerTutorialService, Pointers::IScreenPointerService>(*this);
        });
        hint.Inject(container);
        hint.Initialize();
    }
    /// Where the hand points after so many seconds; -1 while there is none.
    int After(double seconds)
    {
        // Time goes in ticks of a tenth: After(19.5) makes 195 of them and a following After(1)
        // ten more, 20.5 seconds together, which is past the limit of twenty. After(0.1) is a
        // single tick and shows what the hint does at once.
        for (int i = 0; i < seconds * 10; ++i) {
            hint.Tick(0.1f);
        }
        return pointsAt;
    }

    bool IsActionAvailable(eContextualPointerHintActionId id) const override
    {
        return available.contains(id);
    }
    SceneObject* GetTarget(eContextualPointerHintActionId id) const override
    {
        SceneObject* target = targets[static_cast<std::size_t>(id)].Get();
        return target->IsActive() ? target : nullptr;
    }
    // The order of the enum decides here: with OpenWorkerBox, whose value is 2, the actions from 2
    // upwards are outweighed while 0 and 1 are not. The starting value of 99 lies above the ids
    // used here and outweighs none of them.
    bool IsOutweighed(eContextualPointerHintActionId id) const override { return id >= leastOutweighed; }
    bool IsMainMenuVisible() const override { return !isMenuOpen; }
    bool IsWithinLevelRange() const override { return level < 6; }
    bool IsTutorialRunning() const override { return isTutorialRunning; }
    void ShowScreenPointer(SceneObject* element, Vec2, bool, Callback<void()>) override
    {
        pointsAt = std::stoi(element->Name());
        ++shows;
    }
    void ShowScreenPointer(Vec2, Vec2, bool, Callback<void()>) override { ++shows; }
    void ShowSwipePointer(Vec2, Vec2, Callback<void()>) override {}
    void ShowSwipePointer(SceneObject&, SceneObject&, Callback<void()>) override {}
    void HideScreenPointer(Callback<void()>) override { pointsAt = -1; }
    // The count only rises, and hiding leaves it as it is; a test can therefore tell one long show
    // from a hint that is shown anew.
    int CurrentShow() const override { return shows; }

    Container container;
    ContextualPointerHintSystem hint;
    std::set<eContextualPointerHintActionId> available;
    eContextualPointerHintActionId leastOutweighed{99};
    std::vector<Ref<SceneObject>> targets;
    bool isMenuOpen = false, isTutorialRunning = false;
    int level = 1, shows = 0, pointsAt = -1;
};

TEST_F(PointerHintRulesTest, ItShowsAfterTwentyQuietSecondsAndGoesWithTheDeed)
{
    available = {PurchaseWorker};
    EXPECT_EQ(After(19.5), -1);
    EXPECT_EQ(After(1), 3);
    EXPECT_EQ(After(60), 3);
    EXPECT_EQ(shows, 1) << "shown once: else it would start anew in every frame";
    // Another action than the one pointed at leaves the hand where it is. The fitting one takes it
    // away and starts the twenty seconds again.
    hint.OnActionPerformed(OpenWorkerBox);
    EXPECT_EQ(pointsAt, 3);
    hint.OnActionPerformed(PurchaseWorker);
    EXPECT_EQ(pointsAt, -1);
    EXPECT_EQ(After(19.5), -1);
    EXPECT_EQ(After(1), 3);
    available = {};
    hint.CheckCurrentHintAvailabilty();
    EXPECT_EQ(pointsAt, -1) << "it can't be done any more";
}

TEST_F(PointerHintRulesTest, WhatIsMoreUrgentTakesItsPlaceAfterAWholeWindow)
{
    available = {PurchaseWorker};
    After(20.5);
    // The box, number 2, comes before the worker, number 3, but the hand does not jump: it stays
    // for the next 9.5 seconds and has moved by 10.5.
    available = {PurchaseWorker, UpgradeGenerator, OpenWorkerBox};
    EXPECT_EQ(After(9.5), 3);
    EXPECT_EQ(After(1), 2);
    EXPECT_EQ(After(60), 2);
    targets[2]->SetActive(false);
    EXPECT_EQ(After(0.1), -1) << "the box has gone without anybody telling";
    // OpenWorkerBox is still available here, but its target is null, so the choice falls on the
    // worker after a new wait.
    EXPECT_EQ(After(21), 3) << "what can't be seen is not pointed at";
}

TEST_F(PointerHintRulesTest, ItGivesWayToWhatIsWorthMore)
{
    available = {ActivateAutomation, PurchaseWorker};
    leastOutweighed = OpenWorkerBox;
    EXPECT_EQ(After(21), 1);
    available = {PurchaseWorker};
    hint.OnActionPerformed(ActivateAutomation);
    EXPECT_EQ(After(60), -1);
    leastOutweighed = eContextualPointerHintActionId{99};
    EXPECT_EQ(After(21), 3);
    leastOutweighed = OpenWorkerBox;
    EXPECT_EQ(After(0.1), -1);
}

TEST_F(PointerHintRulesTest, ItGivesWayToMenusAndTutorials)
{
    available = {EndLevelReady};
    After(20.5);
    isMenuOpen = true;
    EXPECT_EQ(After(0.1), -1);
    isMenuOpen = false;
    EXPECT_EQ(After(19.5), -1);
    EXPECT_EQ(After(1), 0);

    isTutorialRunning = true;
    // The test plays the tutorial and takes the hand for itself. The hint must leave the hand on 4
    // instead of hiding it, although its own show came before.
    ShowScreenPointer(targets[4].Get(), {}, false, {});
    EXPECT_EQ(After(30), 4) << "the hand is the tutorial's now";
    isTutorialRunning = false;
    After(20.5);
    isTutorialRunning = true;
    EXPECT_EQ(After(0.1), -1) << "the hint's own goes";

    isTutorialRunning = false;
    level = 6;
    EXPECT_EQ(After(60), -1) << "later players know what to do";
}

/// The hint over the real game.
class PointerHintTest : public GameTest {
protected:
    PointerHintTest() { Start(); }

    void WaitForHint(const char* action)
    {
        SCOPED_TRACE(action);
        // The number of the show is compared with the one before, since a hint that already stands
        // would otherwise end the wait at once.
        const int before = Get<Pointers::IScreenPointerService>().CurrentShow();
        player->WaitUntil([&] { return Get<Pointers::IScreenPointerService>().CurrentShow() > before; }, 25,
                          action);
        player->Wait(0.1);
    }
    Vec2 Hand()
    {
        const Vec3 tip = engine->GetScenes().Find("Fingertip")->Position();
        return {tip.x, tip.y};
    }
    static Vec2 PlaceOn(const Overlay::IGameElementWidget* bubble)
    {
        // A button may carry an active HandRest that marks where the finger belongs; without one
        // the centre of the button counts.
        const SceneObject* button = bubble->ActionButton();
        const SceneObject* rest = button->FindBelow("HandRest", Include::Active);
        const Vec3 place = (rest ? rest : button)->Rect()->WorldCenter();
        return {place.x, place.y};
    }
    void ExpectHandAt(Vec2 place) { EXPECT_LT((Hand() - place).Length(), 1); }
};

TEST_F(PointerHintTest, EveryActionHasItsPlaceInTheGame)
{
    const auto& bubbles = Get<Overlay::IGameElementsWidget>();
    WaitForHint("hire");
    ExpectHandAt(player->PositionOf("HandRest"));

    WaitForHint("open the box of the free worker");
    const Pickups::IPickupController* box = Get<Pickups::IPickupsSystem>().Pickups().back();
    ExpectHandAt(Get<UI::IWorldToUIService>().ConvertToScreenSpaceUiPosition(
        box->View()->GetSceneObject().Position()));

    Get<Cards::ICardsSystem>().AddFragments("TEACHER", 1);
    Get<Generators::IGeneratorsSystem>().Find("GENERATOR_0_6")->LevelUp(1);
    WaitForHint("let the tenant take over");
    ExpectHandAt(PlaceOn(bubbles.GetApartmentWidget("GENERATOR_0_6")));

    Get<Generators::IGeneratorsSystem>().Find("GENERATOR_4_14")->LevelUp(1);
    Get<Obstacles::IObstaclesSystem>().Find("OBSTACLE_0_18")->ApplyDamage(1e9);
    // Twelve seconds are more than the ten or so after which a better hint takes over, so a hand
    // that stays shows that the obstacle's bubble was passed over.
    player->Wait(12);
    ExpectHandAt(PlaceOn(bubbles.GetApartmentWidget("GENERATOR_0_6"))); // the lift is out of sight
    Get<OstCamera::IOstCameraSystem>().SetPanZPosition(100);
    WaitForHint("move on");
    ExpectHandAt(PlaceOn(bubbles.GetEndLevelInfoWidget("OBSTACLE_0_18")));
}

TEST_F(PointerHintTest, AGeneratorIsPointedAtOnceTheNextMultiplierIsWithinReach)
{
    auto& workers = Get<Workers::IWorkersSystem>();
    for (int i = 0; !workers.MaxWorkersReached(); ++i) {
        workers.CreateWorkerWithLevel(1, {i % 6, 3});
    }
    player->Wait(25);
    EXPECT_TRUE(engine->GetScenes().Find("DragHere")) << "first somebody has to be woken";
    for (Workers::IWorkerController* worker : workers.Workers()) {
        worker->SetWorkingOn("OBSTACLE_0_18");
    }
    player->Wait(25);
    EXPECT_EQ(Get<Pointers::IScreenPointerService>().CurrentShow(), 0) << "one level is not enough";
    Get<Currencies::ICurrenciesSystem>().Add("money", 1e5, {});
    WaitForHint("level up");
    ExpectHandAt(PlaceOn(Get<Overlay::IGameElementsWidget>().GetGeneratorWidget("GENERATOR_1_1")));
    // Tapping where the hand points proves that the button beneath takes the touch: the level
    // becomes 10 and the hint goes with the deed.
    player->Tap(Hand());
    player->Wait(0.3);
    EXPECT_EQ(Get<Generators::IGeneratorsSystem>().Find("GENERATOR_1_1")->Model().Level, 10);
    EXPECT_EQ(Get<Pointers::IScreenPointerService>().CurrentShow(), 0);
}

} // namespace
} // namespace Velmora::PointerHint
