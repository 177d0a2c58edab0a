/*
 * Hires and merges workers in a running game and reads from the scene which level is being
 * celebrated. The best level so far decides: a worker is shown only if he goes beyond it, and a
 * new start must not forget it. The tests also cover the light of workers at the limit of a
 * building, and touches during the show.
 */
#include "economy/workers/WorkersPorts.h"
#include "economy/workers/WorkersUseCases.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Label.h"
#include "support/GameTest.h"
#include "world/levels/LevelsPorts.h"

namespace Velmora::Workers {
namespace {

/// The show of a worker better than all before him.
class BestWorkerTest : public GameTest {
protected:
    std::string Shown()
    {
        // The show needs a moment to appear. Without it there is no BestLevel object, and the
        // empty text stands for that.
        player->Wait(0.1);
        const SceneObject* level = engine->GetScenes().Find("BestLevel");
        return level ? level->Get<Label>()->Text() : "";
    }
    IWorkerController& Hire(int level) { return *Get<IWorkersSystem>().CreateWorkerWithLevel(level, {0, 3}); }
};

TEST_F(BestWorkerTest, OnlyWhoeverIsBetterThanAllBeforeIsCelebratedAndNobodyTwice)
{
    // Without their clips the game names all sounds that it would play.
    program.content = folder.Path() / "content";
    WriteFile(program.content / "Settings/SoundSettings.jsonc", R"({ "SoundSettings": {} })");
    int stingers = 0;
    // With no clips set up, a sound leaves its name in the log, so counting messages counts the
    // stingers.
    const Log::Listening listening([&](LogLevel, const std::string& message) {
        stingers += message.find("evolution_stinger") != message.npos ? 1 : 0;
    });
    Start();
    struct Case {
        int level;
        const char* shown;
    };
    // The second level 3 equals the best and level 4 comes after 5, so neither is shown.
    for (const auto& [level, shown] :
         {Case{1, ""}, Case{2, ""}, Case{3, "Level 3"}, Case{3, ""}, Case{5, "Level 5"}, Case{4, ""}}) {
        Hire(level);
        EXPECT_EQ(Shown(), shown) << level;
        // Together with the wait in Shown this makes two seconds, after which the show has to be
        // over.
        player->Wait(1.9);
        EXPECT_EQ(Shown(), "") << "it ends by itself";
    }
    EXPECT_EQ(stingers, 2);
    const std::vector<IWorkerController*> workers = Get<IWorkersSystem>().Workers();
    // Indexes 2 and 3 are the two workers of level 3. They become one of level 4, which is still
    // below 5.
    Get<WorkersUseCases>().Merge(*workers[2], workers[3]->Model().Id);
    EXPECT_EQ(Shown(), "") << "there is somebody of level 5";
    Start();
    EXPECT_EQ(Shown(), "") << "he was celebrated before";
}

TEST_F(BestWorkerTest, InLaterBuildingsTheFirstLevelsAreNothingNew)
{
    // The save must exist before Start. In building 2 a level 4 is nothing new, while 5 is.
    WriteFile(folder.Path() / "Save/LocalSave.json", R"({ "timestamp": 5, "levels": { "level": 2 } })");
    Start();
    Hire(4);
    EXPECT_EQ(Shown(), "");
    Hire(5);
    EXPECT_EQ(Shown(), "Level 5");
}

TEST_F(BestWorkerTest, OnlyWhoeverCannotBecomeBetterInTheBuildingHasALight)
{
    Start();
    // Each worker is hired one level below the best of the building, so a single level up has to
    // light him.
    for (const auto& [building, best] : {std::pair(1, 8), {4, 11}}) {
        Get<Levels::ILevelsSystem>().StartLevel(building);
        IWorkerController& worker = Hire(best - 1);
        const auto hasLight = [&] {
            player->Wait(0.1);
            return worker.View()->GetSceneObject().FindBelow("Light")->IsActive();
        };
        EXPECT_FALSE(hasLight()) << building;
        worker.LevelUp();
        EXPECT_TRUE(hasLight()) << building;
    }
}

TEST_F(BestWorkerTest, NobodyWaitsForTheShow)
{
    Start();
    Hire(3);
    EXPECT_EQ(Shown(), "Level 3");
    // The tap comes while the show is still on the screen, and the button beneath must receive it.
    player->Tap("HireWorkerButton");
    EXPECT_EQ(Get<IWorkersSystem>().PendingWorkersCount(), 1) << "touches go through";
    Hire(4);
    EXPECT_EQ(Shown(), "Level 4") << "the better one takes his place";
}

} // namespace
} // namespace Velmora::Workers
