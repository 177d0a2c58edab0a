/*
 * Takes one server call from its parameters to its handlers. Call adds the shared parameters,
 * keeps both handlers and hands the call to the engine; ReadReply parses the answer straight into
 * the call and the shared models, and ProcessResult picks the success or failure path by result
 * and errorCode, so ReadReply must come first. Derived calls add reply fields through
 * DescribeReply and can delay success by overriding OnTerminatedOk. Pending game events ride along
 * on one call at a time, tracked by _carriesEvents and the event system's sending flag.
 */
#include "server/calls/CallBase.h"

#include <utility>

#include "data/player/GameDynamicModel.h"
#include "data/tables/OstGameStaticModel.h"
#include "engine/base/Clock.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "kernel/scenes/KernelSettings.h"
#include "kernel/settings/GameSettings.h"
#include "server/calls/CallEvents.h"
#include "server/calls/CallServices.h"
#include "server/calls/HideSecrets.h"
#include "server/calls/WebCallPorts.h"
#include "server/clock/ServerTimeController.h"
#include "server/profile/UserModel.h"
#include "server/settings/CoreServerSettings.h"
#include "telemetry/analytics/AnalyticsPorts.h"
#include "telemetry/gameevents/BiGameEventPorts.h"

namespace Velmora::Server {
namespace {

constexpr const char* EVENTS_PARAMETER = "analytics_events";
constexpr int protocolVersion = 2;

} // namespace

/// The call seen as the record that its reply fills.
struct CallBase::Reply {
    void Describe(Fields& fields)
    {
        fields("result", call->result)("errorCode", call->errorCode);
        call->DescribeChanges(fields);
        call->DescribeReply(fields);
    }
    CallBase* call;
};

CallBase::CallBase(std::string command, Session session, Changes changes)
    : _command(std::move(command)), _session(session), _changes(changes)
{}

void CallBase::Inject(Container& container)
{
    container.Fill(_services);
}

void CallBase::OnInjected()
{
    // First takes the session at injection, Last only in Call; with None, as for register and
    // login, neither place sets one.
    if (_session == Session::First) {
        callParameters.Set("session", _services->settings->Session());
    }
}

UserModel& CallBase::Player() const
{
    return *_services->player;
}

GameData::GameDynamicModel& CallBase::DynamicData() const
{
    return *_services->dynamicData;
}

GameData::OstGameStaticModel& CallBase::StaticData() const
{
    return *_services->gameData;
}

void CallBase::DescribeChanges(Fields& reply)
{
    // Changes is a set of bits: register and login set all three, so player, dynamicData and
    // gameData are read, while CallGameDataRefresh reads gameData alone.
    const auto changes = [this](Changes what) {
        return (static_cast<int>(_changes) & static_cast<int>(what)) != 0;
    };
    if (changes(Changes::Player)) {
        reply("player", Player());
    }
    if (changes(Changes::DynamicData)) {
        reply("dynamicData", DynamicData());
    }
    if (changes(Changes::GameData)) {
        reply("gameData", StaticData());
    }
}

void CallBase::Call(CallHandler actionOnOk, CallHandler actionOnFail)
{
    if (_session == Session::Last) {
        callParameters.Set("session", _services->settings->Session());
    }
    AddLastParameters();
    AddCommonParameters();
    AddBiGameEventParameters();
    _actionOnOk = std::move(actionOnOk);
    _actionOnFail = std::move(actionOnFail);
    if (_services->listener) {
        _services->listener->OnServerCallStart(*this);
    }
    // Needs a call owned by a shared_ptr, otherwise shared_from_this throws. Parameters and
    // handlers must be in place by now.
    _services->engine->AddNewCall(shared_from_this());
}

void CallBase::AddCommonParameters()
{
    callParameters.Set("version", _services->gameSettings->APP_VERSION);
    callParameters.Set("protocol_version", protocolVersion);
    callParameters.Set("os", "ANDROID");
    // The counter sets apart calls made at the same moment: at game time 12.5 with counter 3 this
    // sends 15.5, and the next call 16.5.
    callParameters.Set("ts", _services->clock->GameTime() + static_cast<float>(_services->callCounter++));
    callParameters.Set("time_zone_diff", _services->time->GetHoursDifferenceWithServer());
}

void CallBase::AddBiGameEventParameters()
{
    GameEvents::IBiGameEventSystem* events = _services->biGameEvents;
    if (!events || !ShouldSendBiGameEvents() || !events->SystemActive()) {
        return;
    }
    // While another call has events under way, this one leaves them out, so that two calls don't
    // carry the same ones at once.
    if (!events->SendingEvents()) {
        const std::string serialized = events->SerializedEvents();
        callParameters.Set(EVENTS_PARAMETER, serialized);
        // Without events the flag stays down, and the next call can carry some.
        if (!serialized.empty()) {
            events->MarkEventsAsSending();
            events->SetSendingFlag(true);
            _carriesEvents = true;
        }
    }
    if (GameEvents::IBiGameEventModelProvider* provider = events->DataProvider()) {
        callParameters.Set("current_goal", provider->GetCurrentGoal());
        callParameters.Set("current_subgoals", WriteJson(provider->GetCurrentSubGoals()));
        callParameters.Set("ads_viewed", provider->GetAdsViewed());
        callParameters.Set("noads", provider->GetNoAds());
        callParameters.Set("current_resources", WriteJson(provider->GetCurrentResources()));
        callParameters.Set("variant", provider->GetVariant());
    }
}

void CallBase::ReadReply(const std::string& reply)
{
    Reply record{this};
    ReadJson(reply, record);
}

void CallBase::ProcessResult()
{
    // Before any handler runs: it may start the next call.
    if (std::exchange(_carriesEvents, false)) {
        // A failed call lowers the flag but doesn't clean the events, so a later call can send
        // them again.
        _services->biGameEvents->SetSendingFlag(false);
        if (result == RESULT_OK) {
            _services->biGameEvents->CleanEvents();
        }
    }
    if (result == RESULT_OK) {
        OnTerminatedOk();
    } else if (errorCode == ErrorCodes::ResultSessionAnotherDevice) {
        _services->messageBus->Notify(OnCallAnotherDeviceError(*this));
        ReportFailure("RESULT 2 ANOTHER DEVICE SESSION");
        // When set, neither the listener nor the failure handler hears of the end; the bus event
        // above is the signal.
        if (!_services->kernelSettings->blockCallOnInvalidSession) {
            OnTerminatedFail();
        }
    } else {
        ReportFailure("RESULT 2 ON CALL " + _command);
        OnTerminatedFail();
    }
}

void CallBase::ReportFailure(const std::string& name)
{
    // A report that throws is only logged, so ProcessResult still goes on to the failure handler.
    try {
        JsonObject texts;
        for (const auto& [parameter, json] : callParameters.Members()) {
            // Members are JSON texts: a string is unquoted first, or it would be quoted twice,
            // while protocol_version goes in as the text 2.
            texts.Set(parameter, json.starts_with('"') ? callParameters.Get<std::string>(parameter) : json);
        }
        const std::string message = HideSecrets(texts.Text(), _services->settings->Session());
        _services->analytics->SendEvent(
            Analytics::ErrorEvent(name, Analytics::ErrorEvent::ESeverity::Warning, message));
    } catch (const std::exception& exception) {
        Log::Exception("The report of a failed call", exception);
    }
}

void CallBase::OnTerminatedOk()
{
    _services->messageBus->Notify(OnCallBaseOk(*this));
    if (_services->listener) {
        _services->listener->OnServerCallFinished(*this, true);
    }
    // Comes last, so bus and listener have been told of the success before the handler acts on it.
    _actionOnOk(*this);
}

void CallBase::OnTerminatedFail()
{
    if (_services->listener) {
        _services->listener->OnServerCallFinished(*this, false);
    }
    _actionOnFail(*this);
}

} // namespace Velmora::Server
