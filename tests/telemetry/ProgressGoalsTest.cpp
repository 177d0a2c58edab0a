/*
 * Plays one building through the goals system and compares the calls sent to the server and the
 * goal name kept in the settings. The goals live in a child container that gets a scripted levels
 * system, so the test moves the player by changing the level number. OnCall writes each call as
 * one line of text, and the test compares all lines at the end, after the answers are in.
 */
#include "engine/files/StoredSettings.h"
#include "server/calls/CallEvents.h"
#include "support/ServerTest.h"
#include "telemetry/goals/ProgressGoalsInstaller.h"
#include "telemetry/goals/ProgressGoalsPersistence.h"
#include "telemetry/goals/ProgressGoalsPorts.h"
#include "world/levels/LevelsPorts.h"

namespace Velmora::ProgressGoals {
namespace {

// Model returns a reference, so a new CurrentLevel is seen by whoever asks next, without any
// notice.
struct ThirdBuilding : Levels::ILevelsSystem {
    const Levels::LevelsModel& Model() const override { return model; }
    void SetLastVisitedTimestamp(std::int32_t) override {}
    bool IsLevelActive() const override { return true; }
    void Initialize() override {}
    void Dispose() override {}
    void StartLevel(int) override {}
    void EndLevel() override {}
    bool ExistLevel(int) const override { return true; }

    Levels::LevelsModel model{.CurrentLevel = 3, .LastVisitedTimestamp = 0, .MissingElements = {}};
};

class ProgressGoalsTest : public ServerTest {
protected:
    ~ProgressGoalsTest() override { CloseEngine(); }

    void Begin()
    {
        AddProgressGoalsTypes(GetEngine().GetTypes());
        Start(R"({ "ProgressGoalsModuleInstaller": {} })");
        The<IMessageBusGlobalSubscriber>().SubscribeToGlobalBus<Server::CallStartedEvent>(
            {this, &ProgressGoalsTest::OnCall});
        The<Server::CoreServerSettings>().SetSession("s");
    }
    void OnCall(const Server::CallStartedEvent& event)
    {
        calls += event.Call.Command();
        for (const auto& [name, value] : event.Call.callParameters.Members()) {
            // This relies on the order of the parameters: those of the goal come first and the
            // common ones after them. Values are added in their JSON form, which is why the
            // expected text has quotes.
            if (name == "version") { // from here on all calls are alike
                break;
            }
            calls += ' ' + name + '=' + value;
        }
        calls += '\n';
    }

    std::string calls;
    ThirdBuilding levels;
};

TEST_F(ProgressGoalsTest, TellWhatEachBuildingTook)
{
    Begin();
    Container game(&GetEngine().GetContainer());
    // The levels have to be in the container before the goals are fetched from it.
    game.Instance<ThirdBuilding, Levels::ILevelsSystem>(levels);
    OstProgressGoalsModuleInstaller::InstallBindings(game);
    auto& goals = game.Get<IOstProgressGoalsSystem>();
    const auto stored = [this] { return The<StoredSettings>().GetText("CURRENT_GOAL"); };

    goals.Initialize();
    goals.AddSession();
    goals.SendStartEvent();
    // Loading replaces what was counted so far, so the AddSession above is lost. From here 1 + 1
    // gives 2 sessions and 100 + 25.5 gives 125.5 seconds, the numbers in the second call.
    goals.LoadPersistentData({100, 1});
    goals.AddSession();
    goals.Tick(25.5f);
    goals.GeneratePersistentData();
    EXPECT_EQ(stored(), "FLOOR_3");
    goals.SendEvolutionCompleted(3);
    levels.model.CurrentLevel = 4;
    EXPECT_EQ(stored(), "FLOOR_3") << "until the next save";
    // Completing the building has set its sessions back to 0. This save is also what writes the
    // new goal name.
    EXPECT_EQ(goals.GeneratePersistentData().sessions, 0);
    EXPECT_EQ(stored(), "FLOOR_4");
    AwaitAnswers();
    EXPECT_EQ(calls,
              "/ProgressGoal/ProgressGoalReached goal=\"_START\" player_tag_1=\"default\" session=\"s\""
              " app_version=\"0.1\"\n"
              "/ProgressGoal/ProgressGoalReached goal=\"FLOOR_3\""
              " extra_body=\"{\\\"playtime\\\":125.5,\\\"sessions\\\":2}\" player_tag_1=\"default\""
              " session=\"s\" app_version=\"0.1\"\n");
    TakeLog(); // the server knows no such session
}

} // namespace
} // namespace Velmora::ProgressGoals
