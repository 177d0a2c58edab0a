/*
 * Plays the finale in the highest building and makes sure it happens once. The fixture finds the
 * last level and starts it, and the test clears the way to the lift, breaks it and presses the two
 * buttons that set off the cheering. It then presses them again, both in the same game and after
 * another Start(), and expects no second cheer.
 */
#include "economy/generators/GeneratorsPorts.h"
#include "economy/workers/WorkersPorts.h"
#include "engine/animation/Animator.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "support/GameTest.h"
#include "ui/shell/InfoFXUseCases.h"
#include "world/camera/CameraPorts.h"
#include "world/levels/LevelsPorts.h"
#include "world/levels/LevelsUseCases.h"
#include "world/obstacles/ObstaclesPorts.h"

namespace Velmora::Levels {
namespace {

/// The end of the game.
class LastLiftTest : public GameTest {
protected:
    LastLiftTest()
    {
        Start();
        auto& levels = Get<ILevelsSystem>();
        // Probes upwards from 2 and stops at the first gap: with levels 1 to 3 it asks for 2, 3
        // and 4, and last stays 3.
        while (levels.ExistLevel(last + 1)) {
            ++last;
        }
        levels.StartLevel(last);
    }
    /// Leaves the lift as it is.
    void ClearBuilding()
    {
        // The loop runs over a copy, so it stays valid even if a destroyed obstacle leaves the
        // list.
        for (Obstacles::IObstacleController* obstacle :
             std::vector(Get<Obstacles::IObstaclesSystem>().Obstacles())) {
            if (obstacle->Model().StaticModel->Type != eObstacleType::END_LEVEL) {
                obstacle->MarkAsDestroyed();
            }
        }
        for (Generators::IGeneratorController* home : Get<Generators::IGeneratorsSystem>().Generators()) {
            home->LevelUp(1);
        }
    }
    // Looked up afresh at each call, so it also finds the lift after the second Start(). It relies
    // on the lift being the last obstacle in the list.
    Obstacles::IObstacleController& Lift() { return *Get<Obstacles::IObstaclesSystem>().Obstacles().back(); }
    void SayHooray()
    {
        Get<OstCamera::IOstCameraSystem>().SetPanZPosition(100);
        player->Wait(1);
        player->Tap("EndLevelButton");
        player->Wait(0.6);
        player->Tap("HoorayButton");
        player->Wait(1);
    }
    bool IsCheering() { return Get<LevelsUseCases>().IsTransitioningToNextLevel(); }

    int last = 1;
};

TEST_F(LastLiftTest, EverybodyCheersOnceAndPlayGoesOn)
{
    ClearBuilding();
    Get<OstCamera::IOstCameraSystem>().SetPanZPosition(100);
    player->Wait(1);
    player->Tap("Cell_" + std::to_string(Lift().Model().GridPosition.y) + "_2");
    EXPECT_TRUE(Get<UI::InfoFXUseCases>().IsShown(Lift().Model().Id)) << "it says what it needs";
    Lift().ApplyDamage(1e9);
    const auto& worker = *Get<Workers::IWorkersSystem>().CreateWorkerWithLevel(5, {3, 30});
    const auto dances = [&] { return worker.View()->GetSceneObject().GetBelow<Animator>()->IsIn("cheer"); };
    SayHooray();
    EXPECT_TRUE(IsCheering());
    EXPECT_TRUE(dances());
    EXPECT_TRUE(engine->GetScenes().Find("Garland"));
    // SayHooray() has already waited one second, so the cheering must last longer than that and be
    // over four seconds after the tap.
    player->Wait(3);
    EXPECT_FALSE(IsCheering());
    EXPECT_FALSE(dances());
    player->Tap("SettingsButton");
    player->Wait(0.5);
    player->Back();

    SayHooray();
    EXPECT_FALSE(IsCheering()) << "once is enough";
    Start();
    EXPECT_EQ(Get<ILevelsSystem>().Model().CurrentLevel, last);
    EXPECT_EQ(Lift().Model().State, Obstacles::ObstacleState::Finished) << "a next building may come";
    SayHooray();
    EXPECT_FALSE(IsCheering());
}

} // namespace
} // namespace Velmora::Levels
