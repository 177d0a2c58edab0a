/*
 * Checks when the game system ticks its features, when it saves, and what it does about time spent
 * in the background. Neighbours stands in for the features, the save service and the clock at once
 * and writes what it is told into one journal, so the order of calls across them can be compared
 * as text. Reading a journal empties it, so each check sees what happened since the last one.
 */
#include "data/save/SavePorts.h"
#include "server/clock/ServerClockPorts.h"
#include "support/KernelTest.h"
#include "ui/audio/AudioPorts.h"
#include "world/game/GameFeatures.h"
#include "world/game/GameSystem.h"
#include "world/game/GameTasks.h"

namespace Velmora::Game {
namespace {

/// Every neighbour of the game system, writing down what it is told.
struct Neighbours : IGameFeatures, Save::ISaveService, Server::ITimeProvider {
    void Note(const std::string& what) { journal += what + " "; }

    void Tick(float deltaTime) override
    {
        // Ordinary frames are far shorter than a second, so the journal shows just the long steps
        // that make up for time away. ticks counts both kinds.
        if (deltaTime > 1) {
            Note(fmt::format("tick{}", deltaTime));
        }
        ++ticks;
    }
    void LateTick(float) override { ++lateTicks; }
    // Features and save service are started and ended by operations of the same names.
    void Initialize() override { Note("start"); }
    void Dispose() override { Note("end"); }
    void Load(Save::ISaveDataEventListener*) override {}
    void Save(Save::ISaveDataEventListener*) override { Note("save"); }
    void ForceSaveInRemote(Save::ISaveDataEventListener*) override {}
    Save::GamePersistentModelBase* GetPersistentModel() override { return nullptr; }
    Save::GamePersistentModelBase* GetLastSerializedModel() override { return nullptr; }
    void ResetPersistentModel() override {}
    void EnableSave() override {}
    void DisableSave() override {}
    void SaveForGood() override { Note("save"); }
    void OnPlayed(float) override {}
    void HoldSaves() override {}
    void ReleaseSaves() override {}

    std::int32_t Time() const override { return time; }

    std::string journal;
    int ticks = 0;
    int lateTicks = 0;
    std::int32_t time = 1'000'000;
};

struct Silence : Music::IMusicService {
    bool IsMuted() const override { return true; }
    void SetMuted(bool) override {}
    float Volume() const override { return 0; }
    void SetVolume(float) override {}
    void PlayMusic() override {}
    void PlayMusicOneShot(const std::shared_ptr<Sound>&) override {}
    void PauseMusic() override {}
    void ResumeMusic() override {}
    void StopMusic() override {}
};

class GameSystemTest : public KernelTest {
protected:
    GameSystemTest()
    {
        GetEngine().GetTypes().Add<GameSystem>();
        GetEngine()
            .GetContainer()
            .Instance<Neighbours, IGameFeatures, Save::ISaveService, Server::ITimeProvider>(neighbours);
        GetEngine().GetContainer().Instance<Silence, Music::IMusicService>(silence);
        WriteScene("Game", "{}", "", R"({ "GameSystem": {} })");
        // The first task leads into the scene with the GameSystem. The second runs on a restart
        // and leaves its name in the journal of TestTask.
        Boot(R"({ "TaskEnterScene": { "sceneName": "Game" } })",
             R"({ "name": "restarted", "TestTask": {} })");
        Frames(10);
        game = GetEngine().GetScenes().FindAny<GameSystem>();
        TestTask::TakeJournal();
    }
    // The engine is closed while neighbours and silence still exist, as the members die before the
    // base class.
    ~GameSystemTest() override { CloseEngine(); }
    std::string Journal() { return std::exchange(neighbours.journal, {}); }
    /// What the game did about so many seconds in the background.
    std::string Away(int seconds)
    {
        // The clock jumps between Pause and Resume without a frame passing. In the result the
        // notes of the neighbours come first and those of TestTask after them, whatever their real
        // order was.
        GetEngine().Pause();
        neighbours.time += seconds;
        GetEngine().Resume();
        return Journal() + TestTask::TakeJournal();
    }

    Neighbours neighbours;
    Silence silence;
    GameSystem* game = nullptr;
};

TEST_F(GameSystemTest, NothingTicksBeforeTheGameIsInitializedOrWhileItIsPaused)
{
    // The ten frames of the fixture have already passed without a tick.
    EXPECT_EQ(neighbours.ticks, 0);
    game->Initialize();
    // A second Initialize adds no second start, and below a second Dispose adds neither a save nor
    // an end.
    game->Initialize();
    EXPECT_EQ(Journal(), "start ");
    Frames(3);
    EXPECT_EQ(neighbours.ticks, 3);
    game->Pause();
    Frames(3);
    EXPECT_EQ(neighbours.ticks, 3);
    EXPECT_EQ(neighbours.lateTicks, 3);
    game->Dispose();
    game->Dispose();
    EXPECT_EQ(Journal(), "save end ");
}

TEST_F(GameSystemTest, TimeAwayIsMadeUpForInOneStepOrEndsInARestart)
{
    EXPECT_EQ(Away(10), "save ");
    game->Initialize();
    Journal();
    EXPECT_EQ(Away(59), "save tick59 ");
    // The border lies here: 59 seconds still come as one tick, 60 end in a restart unless that is
    // disabled.
    EXPECT_EQ(Away(60), "save restarted ");
    GetRestartManager().DisableRestart();
    EXPECT_EQ(Away(100'000), "save tick100000 ") << "an advert or a store's sheet lay over the game";
    EXPECT_EQ(Away(-50), "save ") << "a clock that was turned back takes nothing away";
}

TEST_F(GameSystemTest, APausedGameStillMakesUpForTimeAway)
{
    game->Initialize();
    game->Pause();
    Journal();
    // The pause holds back the ticks of the frames, but not the single step for the 30 seconds
    // away.
    EXPECT_EQ(Away(30), "save tick30 ");
}

} // namespace
} // namespace Velmora::Game
