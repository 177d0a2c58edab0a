/*
 * Logs errors, exceptions and traces and checks what reaches the server. The fixture turns each
 * started call into text in calls, which Reported hands over and empties. Until the scene's tasks
 * run, reports travel in a call of their own; afterwards they wait in the event queue, where the
 * test reads them with SerializedEvents. The last test checks how many get through when every
 * frame fails.
 */
#include <fmt/format.h>

#include <thread>

#include "data/player/GameDynamicModel.h"
#include "engine/base/Log.h"
#include "kernel/tasks/TaskManager.h"
#include "server/calls/CallEvents.h"
#include "support/ServerTest.h"
#include "telemetry/errors/ErrorCapture.h"
#include "telemetry/errors/ErrorPorts.h"
#include "telemetry/gameevents/BiGameEventInstaller.h"
#include "telemetry/gameevents/BiGameEventModel.h"
#include "telemetry/gameevents/BiGameEventPorts.h"

namespace Velmora::Errors {
namespace {

class ErrorReportsTest : public ServerTest {
protected:
    ErrorReportsTest()
    {
        AddErrorsTypes(GetEngine().GetTypes());
        GameEvents::AddGameEventsTypes(GetEngine().GetTypes());
        Start(R"({ "name": "Errors", "ErrorModuleInstaller": {}, "ErrorCaptureManager": {},
                   "BiGameEventModuleInstaller": {}, "BiGameEventGameSystem": {}, "TaskManager": {}, "children": [
                       { "TaskSetBiGameEventDataProvider": {}, "TaskSetUserAsIdentified": {} } ] })");
        The<IMessageBusGlobalSubscriber>().SubscribeToGlobalBus<Server::CallStartedEvent>(
            {this, &ErrorReportsTest::OnCall});
    }
    // The engine has to close here, while calls still exists, because the bus holds a handler that
    // points at this object.
    ~ErrorReportsTest() override { CloseEngine(); }

    void OnCall(const Server::CallStartedEvent& event)
    {
        calls += event.Call.Command() + ": ";
        Tell(event.Call.callParameters.Get<std::string>("analytics_events"));
    }
    void Tell(const std::string& list)
    {
        std::vector<GameEvents::BiGameEventModel> events;
        ReadJson(list, events);
        for (const GameEvents::BiGameEventModel& event : events) {
            calls += fmt::format("{} {} {} of {}\n", event.event_name, event.event_params.at(0).value(),
                                 event.event_params.at(2).value(), event.current_goal.value_or("nobody"));
            // The second parameter must be empty for a trace and filled for everything else.
            EXPECT_EQ(event.event_params.at(1)->empty(), event.event_params.at(2) == "trace") << "says where";
        }
    }
    /// What was reported since the last time.
    std::string Reported()
    {
        // Waiting comes first, so that calls still under way are in the text before it is handed
        // over and cleared.
        AwaitAnswers();
        TakeLog();
        return std::exchange(calls, {});
    }

    std::string calls;
};

TEST_F(ErrorReportsTest, ReachTheServerAtOnceUntilThePlayerIsKnownAndThenWithHisRecords)
{
    Log::Error("First");
    Log::Exception("Second", std::runtime_error("reason"));
    Log::Error("First"); // once is enough
    Log::Warning("Warned");
    Log::Info("Told");
    // The thread is joined before anything is checked, so the missing line means that errors from
    // other threads are left out, not that this one came late.
    std::thread([] { Log::Error("A server in the same process"); }).join();
    The<ISendTrace>().SendTrace("Seen");
    const std::string anonymous = "GameDataEvents/SendEventsAnonymous: error ";
    EXPECT_EQ(Reported(), anonymous + "First Error of nobody\n" + anonymous +
                              "Second: reason Exception of nobody\n" + anonymous + "Seen trace of nobody\n");

    ReadJson(
        R"({ "gameVariables": { "BI_GAME_EVENT_SYSTEM_ACTIVE": { "type": "string", "value": "True" } } })",
        The<GameData::GameDynamicModel>());
    Find<TaskManager>("Errors").StartTasks();
    Log::Error("Third");
    // No call goes out for this error any more. It sits in the queue and now carries the goal.
    EXPECT_EQ(Reported(), "");
    Tell(The<GameEvents::IBiGameEventSystem>().SerializedEvents());
    EXPECT_EQ(Reported(), "error Third Error of CORE_GOAL\n");
}

TEST_F(ErrorReportsTest, AreFewHoweverManyErrorsThereAre)
{
    const auto fail = [this](int seconds) {
        for (int frame = 0; frame < seconds * 60; ++frame) {
            // The number makes each text in a stretch different, so it is not the rule against
            // repeats that keeps the count low.
            Log::Error("Frame {}", frame);
            Frames(1);
        }
        const std::string reported = Reported();
        return std::count(reported.begin(), reported.end(), '\n');
    };
    EXPECT_EQ(fail(30), 10);
    EXPECT_EQ(fail(20), 0);
    // After 50 seconds the allowance is used up, and by 70 it has opened again. These texts were
    // all logged in the first stretch too, so having been logged before does not silence them for
    // good.
    EXPECT_EQ(fail(20), 10);
}

} // namespace
} // namespace Velmora::Errors
