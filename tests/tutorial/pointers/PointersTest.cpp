/*
 * Tests the pointing hands in the running game: the one on the screen, shown for an element, a
 * place or a drag, and the ones in the building that mark waiting workers and homes. A test asks
 * for a hand or brings about a reason for one, lets frames or seconds pass and then measures where
 * the hand is. The callbacks share one counter, which tells when and how often the caller was told
 * to go on.
 */
#include "economy/generators/GeneratorsPorts.h"
#include "economy/workers/WorkersPorts.h"
#include "engine/animation/Animator.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Scenes.h"
#include "engine/tweens/Tweens.h"
#include "engine/world/Camera.h"
#include "support/GameTest.h"
#include "tutorial/pointers/PointersPorts.h"
#include "tutorial/textcommands/TextCommandPorts.h"
#include "world/camera/CameraPorts.h"
#include "world/obstacles/ObstaclesPorts.h"

namespace Velmora::Pointers {
namespace {

class PointersTest : public GameTest {
protected:
    PointersTest() { Start(); }

    IScreenPointerService& Screen() { return Get<IScreenPointerService>(); }
    SceneObject& Object(const char* name) { return *engine->GetScenes().Find(name); }
    Callback<void()> Count()
    {
        return Callback<void()>([this] { ++calls; });
    }
    /// Pixels from the tip of the hand to something that is seen.
    float DistanceTo(const char* target)
    {
        const Vec3 tip = Object("Fingertip").Position();
        return (player->PositionOf(target) - Vec2{tip.x, tip.y}).Length();
    }
    bool IsHandSeen()
    {
        const SceneObject* hand = engine->GetScenes().Find("Fingertip");
        return hand && hand->IsActive() && hand->Get<Animator>()->GetBool("IsVisible");
    }

    int calls = 0;
};

TEST_F(PointersTest, TheHandLiesOnWhatItIsShownForWithinTwoFramesAndStaysThere)
{
    EXPECT_FALSE(IsHandSeen());
    int shows = 0;
    // The second name is where the tip must lie: the hire button has a HandRest of its own, the
    // others are pointed at themselves.
    const std::pair<const char*, const char*> targets[] = {
        {"HireWorkerButton", "HandRest"},
        {"SettingsButton", "SettingsButton"},
        {"Cell_6_0", "Cell_6_0"},
        {"UpgradeGeneratorButton", "UpgradeGeneratorButton"}};
    for (const auto& [target, place] : targets) {
        SCOPED_TRACE(target);
        Screen().ShowScreenPointer(&Object(target), {}, false, Count());
        engine->RunFrame();
        engine->RunFrame();
        EXPECT_EQ(calls, ++shows);
        EXPECT_EQ(Screen().CurrentShow(), shows);
        EXPECT_TRUE(IsHandSeen());
        EXPECT_LT(DistanceTo(place), 1);
        Get<OstCamera::IOstCameraSystem>().PanCamera({0, shows % 2 ? -60.0f : 60.0f});
        player->Wait(0.5);
        EXPECT_LT(DistanceTo(place), 1) << "the view has moved";
    }
    SceneObject& bubbles = Object("GameElements");
    bubbles.SetActive(false);
    engine->RunFrame();
    EXPECT_FALSE(IsHandSeen()) << "it would point at nothing";
    bubbles.SetActive(true);
    engine->RunFrame();
    EXPECT_TRUE(IsHandSeen());

    Screen().ShowScreenPointer(nullptr, {}, false, Count());
    EXPECT_EQ(calls, ++shows) << "whoever waits goes on, although there is nothing to show";
}

TEST_F(PointersTest, ADragGoesThereAgainAndAgainUntilTheHandHides)
{
    const std::size_t sequences = engine->GetContainer().Get<Tweens>().Count();
    Screen().ShowSwipePointer(Object("Cell_4_1"), Object("Cell_4_4"), Count());
    EXPECT_EQ(calls, 1) << "at once";
    // One round lasts 1.4 seconds: two frames of a sixtieth at the start, 0.5 to a point between
    // the cells, 0.55 to the end and 0.35 less those two frames. The second pass finds the hand
    // back at the start, which proves that the drag repeats.
    for (int i = 0; i < 2; ++i) {
        engine->RunFrame();
        engine->RunFrame();
        EXPECT_LT(DistanceTo("Cell_4_1"), 20);
        player->Wait(0.5);
        EXPECT_GT(DistanceTo("Cell_4_1"), 100);
        EXPECT_GT(DistanceTo("Cell_4_4"), 100);
        player->Wait(0.55);
        EXPECT_LT(DistanceTo("Cell_4_4"), 1);
        player->Wait(0.35 - 2.0 / 60);
    }
    Screen().HideScreenPointer(Count());
    // Hiding takes between 0.2 and 0.3 seconds. This show comes while it is under way, and the
    // wait lasts long enough to prove that the old hiding does not take the new hand away.
    Screen().ShowScreenPointer(Vec2{100, 0}, {20, 0}, true, {});
    player->Wait(0.3);
    EXPECT_TRUE(IsHandSeen()) << "who shows it last has it";
    EXPECT_EQ(calls, 2);
    // The place 100 and the offset 20 add up to 120 to the right of x = 540, while y stays at 960.
    EXPECT_EQ(Object("Fingertip").Position(), (Vec3{660, 960, 0}));

    Screen().HideScreenPointer(Count());
    EXPECT_EQ(Screen().CurrentShow(), 0);
    player->Wait(0.2);
    EXPECT_EQ(calls, 2);
    player->Wait(0.1);
    EXPECT_EQ(calls, 3);
    EXPECT_FALSE(engine->GetScenes().Find("Fingertip"));
    // No more tweens than before may be left, so the repeating drag must end its sequence when the
    // hand is used otherwise or hidden.
    EXPECT_LE(engine->GetContainer().Get<Tweens>().Count(), sequences);
}

TEST_F(PointersTest, ScriptsHaveOneHandOnTheScreenOrInTheBuilding)
{
    auto& pointers = Get<TextCommands::ITxtCommandPointerService>();
    SceneObject& cell = Object("Cell_3_2");
    pointers.PointToWorld(cell, {0, 50, 7}, 0, Count());
    engine->RunFrame();
    engine->RunFrame();
    EXPECT_NEAR(DistanceTo("Cell_3_2"), 50, 1);
    EXPECT_EQ(calls, 1);

    pointers.FollowWorldObject(cell, {0, 0, 1}, Count());
    player->Wait(0.5);
    EXPECT_FALSE(engine->GetScenes().Find("Fingertip"));
    const SceneObject& hand = Object("WorldPointer");
    // Before it, as the camera sees it, and lower by the offset.
    EXPECT_LT((hand.Position() - (cell.Position() + Vec3{0, 15, -1})).Length(), 0.001f);
    // The hand must follow the cell and not stay at the place the cell had when the call was made.
    // The offset of 1 in z appears as -1 because it is subtracted.
    cell.SetPosition(cell.Position() + Vec3{1, 0, 0});
    player->Wait(0.6);
    EXPECT_LT((hand.Position() - (cell.Position() + Vec3{0, 15, -1})).Length(), 0.001f);
    EXPECT_EQ(calls, 2);

    pointers.HidePointers(Count());
    player->Wait(0.3);
    // One call brings the callback twice, first within 0.3 seconds and again within 1.1, so a
    // caller must not take the first for the end of both hands.
    EXPECT_EQ(calls, 3);
    player->Wait(0.8);
    EXPECT_EQ(calls, 4) << "once for each";
    EXPECT_FALSE(engine->GetScenes().Find("WorldPointer"));
}

TEST_F(PointersTest, OnlyOneOfTheHandsInTheBuildingShowsAndNoneBesideTheOneOnTheScreen)
{
    const auto countHands = [this] {
        // The hands are updated by a frame, so one has to pass before counting. PoolParent only
        // serves to find the building's scene, whose roots are then searched for active Hand
        // objects.
        engine->RunFrame();
        int count = 0;
        const Scene& building = *Object("PoolParent").GetScene();
        for (std::size_t i = 0; i < building.RootCount(); ++i) {
            for (const Animator* animator : building.Root(i).GetAllBelow<Animator>()) {
                const std::string& name = animator->Object().Name();
                const bool isHand = name == "TapHere" || name == "DragHere";
                count += isHand && animator->Object().FindBelow("Hand")->IsActive();
            }
        }
        return count;
    };
    auto& workers = Get<Workers::IWorkersSystem>();
    workers.CreateWorkerWithLevel(1, {2, 1});
    workers.CreateWorkerWithLevel(1, {3, 1});
    player->Wait(10);
    EXPECT_EQ(countHands(), 1) << "both workers wait for work";
    Get<Obstacles::IObstaclesSystem>().Find("OBSTACLE_0_6")->ApplyDamage(1e9);
    EXPECT_EQ(countHands(), 1);
    EXPECT_TRUE(Object("TapHere").FindBelow("Hand")->IsActive()) << "a home is worth more";
    Screen().ShowScreenPointer(Vec2{}, {}, false, {});
    EXPECT_EQ(countHands(), 0);
    Screen().HideScreenPointer({});
    EXPECT_EQ(countHands(), 1);
}

TEST_F(PointersTest, WhoeverSleepsOutOfSightIsFetchedFromTheEdgeOfTheView)
{
    Get<Workers::IWorkersSystem>().CreateWorkerWithLevel(1, {0, 1});
    auto& view = Get<OstCamera::IOstCameraSystem>();
    view.SetPanZPosition(12);
    player->Wait(4); // it takes hold
    Camera* camera = nullptr;
    Building().FillNamed("World", camera);
    const SceneObject& hand = Object("DragHere");
    ASSERT_TRUE(hand.IsActive() && hand.FindBelow("Hand")->IsActive());
    EXPECT_NEAR(camera->WorldToScreen(hand.Position()).y, 360, 1);
    view.SetPanZPosition(0);
    player->Wait(6);
    EXPECT_GT(camera->WorldToScreen(hand.Position()).y, 0);
}

TEST_F(PointersTest, WhatWaitsFurtherUpIsPointedAtFromTheEdgeOfTheView)
{
    Obstacles::IObstacleController* home = nullptr;
    for (Obstacles::IObstacleController* obstacle : Get<Obstacles::IObstaclesSystem>().Obstacles()) {
        // The first apartment found is taken, then only a higher one replaces it. With rows 3, 9
        // and 5 the result is the one in row 9; other obstacle types leave home unchanged.
        const bool isHigher = !home || obstacle->Model().GridPosition.y > home->Model().GridPosition.y;
        home = obstacle->Model().StaticModel->Type == eObstacleType::APARTMENT && isHigher ? obstacle : home;
    }
    home->ApplyDamage(1e9);
    player->Wait(0.1);
    Camera* camera = nullptr;
    Building().FillNamed("World", camera);
    const SceneObject& hand = Object("TapHere");
    // While the home lies above the view, the hand waits at height 1680, flipped by a scale of -1
    // in z. Once the view is centred on the home, the hand turns back and lies on it.
    EXPECT_NEAR(camera->WorldToScreen(hand.Position()).y, 1680, 1);
    EXPECT_EQ(hand.LocalScale().z, -1) << "the finger points up";
    Get<OstCamera::IOstCameraSystem>().SetPanZPosition(home->View()->CenterPosition().z);
    player->Wait(1);
    EXPECT_EQ(hand.LocalScale().z, 1);
    EXPECT_LT(std::abs(hand.Position().z - home->View()->CenterPosition().z), 1);
}

} // namespace
} // namespace Velmora::Pointers
