/*
 * Reports the player's progress to the server, in two layers. The lower one fills in call objects
 * and sends them off. The upper one adds up play time and sessions in a single model, writes it as
 * JSON into the report when a building is completed, and then starts again from zero. The goal's
 * name is derived from a level number, by the same function for completed and for current goals.
 * The lower layer is bound by an installer of its own, and the upper one needs it at injection.
 */
#include <array>

#include "engine/base/Container.h"
#include "engine/files/Json.h"
#include "engine/files/StoredSettings.h"
#include "engine/scene/Installer.h"
#include "engine/scene/Types.h"
#include "server/calls/CallFactory.h"
#include "server/catalogue/ReportCalls.h"
#include "server/profile/UserModel.h"
#include "telemetry/goals/ProgressGoalsInstaller.h"
#include "telemetry/goals/ProgressGoalsPersistence.h"
#include "telemetry/goals/ProgressGoalsPorts.h"
#include "world/levels/LevelsPorts.h"

namespace Velmora::ProgressGoals {
namespace {

using Server::CallHandler;
using namespace Server::Reports;
using Server::Parameter;

/// Turns each report into a call. Nobody waits for an answer, and what is lost stays lost.
class ProgressGoalsSystem : public IProgressGoalsSystem {
public:
    void Inject(Container& container) { container.Fill(callFactory, _player); }

    void SendGoal(const std::string& goalId) override
    {
        // Send skips the four empty texts, so besides the goal only the player's own first tag can
        // go along.
        SendGoalWithExtraData(goalId, "", "", "", "", {}, {});
    }
    void SendGoalWithExtraData(const std::string& goalId, const std::string& extraData,
                               const std::string& tag2, const std::string& tag3, const std::string& tag4,
                               const CallHandler& onSuccess, const CallHandler& onFail) override
    {
        const auto call = callFactory->Create<CallProgressGoalReached>();
        call->Goal = goalId;
        // The first tag comes from the player's profile, which is why callers pass only tags 2 to
        // 4. The order must match the parameter list in Send.
        Send(*call, {extraData, _player->player_tag_1(), tag2, tag3, tag4}, onSuccess, onFail);
    }
    void SendNoAdsConverted() override { callFactory->Create<CallNoAdsConverted>()->Call(); }
    void SendAdViewed(double revenue, const std::string& extraInfo) override
    {
        const auto call = callFactory->Create<CallAdViewed>();
        call->Revenue = revenue;
        call->ExtraInfo = extraInfo;
        call->Call();
    }
    void SendEventCompletedWithExtraData(const std::string& eventId, const std::string& extraData,
                                         const std::string& tag2, const std::string& tag3,
                                         const std::string& tag4, const CallHandler& onSuccess,
                                         const CallHandler& onFail) override
    {
        const auto call = callFactory->Create<CallEventGoalCompleted>();
        call->Event = eventId;
        Send(*call, {extraData, _player->player_tag_1(), tag2, tag3, tag4}, onSuccess, onFail);
    }

private:
    // Shared by both kinds of goal call. Texts and parameters are matched by position: {"{}", "",
    // "b", "", ""} sets ExtraData and PlayerTag2 and leaves the other three alone.
    static void Send(GoalCall& call, const std::array<std::string, 5>& texts, const CallHandler& onSuccess,
                     const CallHandler& onFail)
    {
        // Pointers, so that the assignment below changes the call's own parameters. A new entry
        // needs a text at the same position in both callers.
        Parameter<std::string>* const parameters[]{&call.ExtraData, &call.PlayerTag1, &call.PlayerTag2,
                                                   &call.PlayerTag3, &call.PlayerTag4};
        for (std::size_t i = 0; i < texts.size(); ++i) {
            // An empty text leaves its parameter as the call was created, instead of assigning an
            // empty string.
            if (!texts[i].empty()) {
                *parameters[i] = texts[i];
            }
        }
        call.Call(onSuccess, onFail);
    }

    Server::CallFactory* callFactory = nullptr;
    Server::UserModel* _player = nullptr;
};

/// Each building is a goal. Counts the play time and the sessions that it takes.
class OstProgressGoalsSystem : public IOstProgressGoalsSystem {
public:
    void Inject(Container& container)
    {
        container.Fill(_progressGoalsSystem, _progressGoalsServices, _storedSettings);
    }

    // Clears the counters, so saved data must be loaded after this call, or it is lost.
    void Initialize() override { ResetGoalData(); }
    void Dispose() override { ResetGoalData(); }
    void ResetGoalData() override { _currentProgressGoalModel = {}; }
    void Tick(float deltaTime) override { _currentProgressGoalModel.playtime += deltaTime; }
    std::string GetCurrentGoal() const override { return _progressGoalsServices->GetCurrentGoalID(); }
    void SendEvolutionCompleted(int level) override
    {
        // Named after the level passed in, not after the current one: level 3 gives "FLOOR_3".
        const std::string goal = GoalOf(level);
        // The counters must be written out before the reset below, or each goal would report zero
        // time and zero sessions.
        _progressGoalsSystem->SendGoalWithExtraData(goal, WriteJson(_currentProgressGoalModel), "", "", "",
                                                    {}, {});
        // Keeps the goal just completed, until GeneratePersistentData writes the goal of the
        // current level under the same key.
        _storedSettings->SetText(PLAYER_PREFS_CURRENT_GOAL_KEY, goal);
        ResetGoalData();
    }
    // A fixed name outside the "FLOOR_" series. It carries no play time and leaves the counters
    // running.
    void SendStartEvent() override { _progressGoalsSystem->SendGoal("_START"); }
    void SendNoAdsConverted() override { _progressGoalsSystem->SendNoAdsConverted(); }
    void AddSession() override { ++_currentProgressGoalModel.sessions; }
    // Not a mere getter, although it is const: it also writes the current goal to the stored
    // settings. The counters are returned as a copy and go on counting.
    OstProgressGoalExtraDataModel GeneratePersistentData() const override
    {
        // For whoever asks before the next game has begun.
        _storedSettings->SetText(PLAYER_PREFS_CURRENT_GOAL_KEY, GetCurrentGoal());
        return _currentProgressGoalModel;
    }
    void LoadPersistentData(const OstProgressGoalExtraDataModel& data) override
    {
        // Replaces the counters and does not add to them, so time ticked before loading is
        // dropped.
        _currentProgressGoalModel = data;
    }

    // Public because OstProgressGoalsService uses it too, which keeps the names of current and
    // completed goals alike.
    static std::string GoalOf(int level) { return "FLOOR_" + std::to_string(level); }

private:
    static constexpr const char* PLAYER_PREFS_CURRENT_GOAL_KEY = "CURRENT_GOAL";

    IProgressGoalsSystem* _progressGoalsSystem = nullptr;
    IOstProgressGoalsService* _progressGoalsServices = nullptr;
    StoredSettings* _storedSettings = nullptr;
    OstProgressGoalExtraDataModel _currentProgressGoalModel;
};

// Holds no goal of its own. The name is worked out from the current level at each call, so it
// follows the level without being told.
class OstProgressGoalsService : public IOstProgressGoalsService {
public:
    void Inject(Container& container) { container.Fill(_levelsSystem); }
    std::string GetCurrentGoalID() const override
    {
        return OstProgressGoalsSystem::GoalOf(_levelsSystem->Model().CurrentLevel);
    }

private:
    Levels::ILevelsSystem* _levelsSystem = nullptr;
};

class ProgressGoalsModuleInstaller : public Installer {
public:
    void InstallBindings(Container& container) override
    {
        container.Single<ProgressGoalsSystem, IProgressGoalsSystem>();
    }
};

} // namespace

void OstProgressGoalsModuleInstaller::InstallBindings(Container& container)
{
    // These two go together, as the system asks for the service when it is injected. It also asks
    // for IProgressGoalsSystem, which is not bound here but by ProgressGoalsModuleInstaller.
    container.Single<OstProgressGoalsSystem, IOstProgressGoalsSystem>();
    container.Single<OstProgressGoalsService, IOstProgressGoalsService>();
}

void AddProgressGoalsTypes(Types& types)
{
    // The installer is hidden in the unnamed namespace, so other files can reach it only through
    // this registration.
    types.Add<ProgressGoalsModuleInstaller>();
}

} // namespace Velmora::ProgressGoals
