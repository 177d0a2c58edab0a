/*
 * Starts the game headless and plays its opening through a scripted player: a tap hires a worker,
 * a drag sets it next to an obstacle, and another tap takes what the fallen obstacle left. The
 * fixture loads the scene; the test then acts by touches alone and reads the systems from the
 * scene's container to check the outcome.
 */
#include <gtest/gtest.h>

#include "app/Game.h"
#include "app/ScriptedPlayer.h"
#include "economy/pickups/PickupsPorts.h"
#include "economy/workers/WorkersPorts.h"
#include "engine/Engine.h"
#include "engine/Scene.h"
#include "support/TemporaryFolder.h"
#include "world/game/GameSystem.h"
#include "world/obstacles/ObstaclesPorts.h"

namespace Velmora {
namespace {

/// The whole game, played by touches alone.
class FirstBrickTest : public ::testing::Test {
protected:
    FirstBrickTest()
    {
        CommandLine line;
        line.isHeadless = true;
        line.size = {1080, 1920};
        line.data = folder.Path();
        line.seed = 1;
        engine = MakeGame(line);
        engine->SetDrawsFrames(false);
        engine->GetScenes().Load(line.scene, LoadMode::Replace);
    }
    ~FirstBrickTest() override { engine->Quit(); }
    template <class T>
    T& Get()
    {
        return engine->GetScenes().FindAny<Game::GameSystem>()->Object().GetScene()->GetContainer().Get<T>();
    }

    // Declared before the engine and so destroyed after it, which keeps the data folder there
    // while the engine is torn down.
    TemporaryFolder folder;
    std::unique_ptr<Engine> engine;
};

TEST_F(FirstBrickTest, AHiredWorkerSetBesideBricksClearsThemAwayAndLeavesAPile)
{
    ScriptedPlayer player(*engine);
    player.Wait(2);
    player.Tap("HireWorkerButton");
    player.Wait(1);
    player.Tap(player.PositionOf("Cell_3_0"));
    ASSERT_EQ(Get<Workers::IWorkersSystem>().Workers().size(), 1u) << "the box has been opened";

    // Cell names put y before x: the worker goes to x 4, y 3, right beside the bricks at x 5, y 3.
    player.Drag(player.PositionOf("Cell_3_0"), player.PositionOf("Cell_3_4"));
    const Obstacles::IObstacleController& bricks = *Get<Obstacles::IObstaclesSystem>().Find("OBSTACLE_5_3");
    player.WaitUntil([&] { return bricks.Model().IsDestroyed(); }, 20, "the fall of the bricks");
    EXPECT_NE(Get<Pickups::IPickupsSystem>().Find(Vec2Int{5, 3}), nullptr);

    player.Tap(player.PositionOf("Cell_3_5"));
    EXPECT_EQ(Get<Pickups::IPickupsSystem>().Pickups().size(), 0u);
}

} // namespace
} // namespace Velmora
