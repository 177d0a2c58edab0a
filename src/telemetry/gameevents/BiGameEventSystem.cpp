/*
 * Holds two lists of records until the server has taken them: ordinary ones in order of arrival,
 * and the play time of each session. A send goes through `SerializedEvents`, then
 * `MarkEventsAsSending`, then `CleanEvents` once the records have arrived; the first two choose by
 * the same rules, so the lists must not change between them. `SendFlagActive` links the steps, as
 * it marks what `CleanEvents` drops. Between runs the lists live in the stored settings.
 */
#include "telemetry/gameevents/BiGameEventSystem.h"

#include <algorithm>

#include "data/player/GameDynamicModel.h"
#include "engine/base/Container.h"
#include "engine/base/InvariantText.h"
#include "engine/base/Log.h"
#include "engine/files/Json.h"
#include "engine/files/StoredSettings.h"
#include "server/calls/CallFactory.h"
#include "server/catalogue/ReportCalls.h"
#include "server/clock/ServerClockPorts.h"
#include "server/settings/CoreServerSettings.h"

namespace Velmora::GameEvents {
namespace {

constexpr const char* persistenceKey = "BI_GAME_EVENT_PERSISTENCE";

/// The queue as the device remembers it.
struct BiGameEventPersistentData {
    void Describe(Fields& fields)
    {
        fields("eventModels", eventModels)("sessionEventModels", sessionEventModels);
    }
    std::vector<BiGameEventModel> eventModels;
    std::vector<BiGameEventModel> sessionEventModels;
};

// Blanks at the ends and capitals do not matter: ` True ` is cut to the 4 characters from index 1
// and counts as true. Blanks alone, `1` or `yes` count as false.
bool IsTrue(const std::string& text)
{
    constexpr const char* blanks = " \t\r\n";
    const std::size_t begin = text.find_first_not_of(blanks);
    return begin != text.npos &&
           ToLower(text.substr(begin, text.find_last_not_of(blanks) - begin + 1)) == "true";
}

/// For the log: a session is as good as a password.
std::string Printed(BiGameEventModel event)
{
    // The event came in by value, so masking its last parameter leaves the queued record whole.
    if ((event.event_name == "playtime" || event.IsInGoalTimeEvent()) && !event.event_params.empty()) {
        event.event_params.back() = "***";
    }
    return WriteJson(event);
}

void Print(const char* title, const std::vector<BiGameEventModel>& events)
{
    Log::Info("#BI GAME EVENT# {}", title);
    for (const BiGameEventModel& event : events) {
        Log::Info("#BI GAME EVENT#     - {}", Printed(event));
    }
}

} // namespace

// What is listed here is both stored and sent. `SendFlagActive` is left out, so it does not
// outlive a run, and `LoadData` sets it anew for the ordinary records.
void BiGameEventModel::Describe(Fields& fields)
{
    fields("event_name", event_name)("event_time", event_time)("event_values", event_values);
    fields("event_params", event_params)("custom_event_data", custom_event_data);
    fields("current_goal", current_goal)("current_subgoals", current_subgoals)("noads", noads);
    fields("ads_viewed", ads_viewed)("player_tags", player_tags)("current_resources", current_resources);
}

bool BiGameEventModel::CanBeMerged(const BiGameEventModel& other) const
{
    return IsMergeable() && event_name == other.event_name && event_params == other.event_params &&
           current_goal == other.current_goal && current_subgoals == other.current_subgoals;
}

// Adds place by place up to the end of the shorter list: [1, 50] and [1, 20, 5] give [2, 70]. A
// record of a kind that cannot be merged stays unchanged. Resources, tags and the count of ads
// remain those of the record that was queued first.
void BiGameEventModel::Merge(const BiGameEventModel& other)
{
    const std::size_t count =
        IsMergeable() ? std::min(event_values.size(), other.event_values.size()) : std::size_t{0};
    for (std::size_t i = 0; i < count; ++i) {
        event_values[i] += other.event_values[i];
    }
}

void BiGameEventSystem::Inject(Container& container)
{
    container.Fill(_callFactory, _dynamicData, _timeProvider, _coreServerSettings, _storedSettings);
}

void BiGameEventSystem::Initialize()
{
    _autoSendEnabled = false;
    _eventModels.clear();
    _sessionEventModels.clear();
    RefreshGameVariables();
    _timeElapsed = 0;
    _sendingEvents = false;
    // Comes last, because it fills the lists that were emptied above.
    LoadData();
}

void BiGameEventSystem::Dispose()
{
    SaveData(); // what came in after the last loss of focus
    _eventModels.clear();
    _sessionEventModels.clear();
    _autoSendEnabled = false;
}

void BiGameEventSystem::RefreshGameVariables()
{
    _sendRate = _dynamicData->GetVariableDouble("BI_GAME_EVENT_SEND_TIME_RATE", 60);
    _systemActive = IsTrue(_dynamicData->GetVariableString("BI_GAME_EVENT_SYSTEM_ACTIVE", "False"));
}

void BiGameEventSystem::LoadData()
{
    if (!_storedSettings->Has(persistenceKey)) {
        return;
    }
    const std::string text = _storedSettings->GetText(persistenceKey);
    // Deleted before it is parsed, so that a broken text fails once and not at every start.
    // Reading goes into a local `data`, so both lists stay empty if it throws.
    _storedSettings->Delete(persistenceKey);
    try {
        BiGameEventPersistentData data;
        ReadJson(text, data);
        _eventModels = std::move(data.eventModels);
        _sessionEventModels = std::move(data.sessionEventModels);
    } catch (const std::exception& exception) {
        Log::Error("Exception catched on load data {}", exception.what());
    }
    for (BiGameEventModel& event : _eventModels) {
        event.SendFlagActive = true; // the last run may have sent it and ended before the answer
    }
}

void BiGameEventSystem::SaveData()
{
    // With the system on, empty lists are written as well: that is how `CleanEvents` replaces a
    // stored copy of records that have arrived.
    if (!_systemActive && _eventModels.empty() && _sessionEventModels.empty()) {
        return; // else they are an earlier run's, and no server was there to take them
    }
    try {
        BiGameEventPersistentData data{_eventModels, _sessionEventModels};
        _storedSettings->SetText(persistenceKey, WriteJson(data));
        _isStored = true;
    } catch (const std::exception& exception) {
        Log::Error("Exception catched on save data {}", exception.what());
    }
}

void BiGameEventSystem::SetDataProvider(IBiGameEventModelProvider* provider)
{
    _dataProvider = provider;
    // Apart from `Initialize`, this is the only moment at which the switch and the send interval
    // are read again.
    RefreshGameVariables();
}

void BiGameEventSystem::PrintAllData()
{
    Print("Printing all data stored", _eventModels);
    Print("Printing all session data", _sessionEventModels);
}

void BiGameEventSystem::EnqueueEvent(const BiGameEventModel& event)
{
    if (!_systemActive) {
        return;
    }
    // A flagged record is passed over: adding to it would change what was sent, and the added
    // values would be lost when `CleanEvents` drops it.
    const auto absorbing = std::ranges::find_if(_eventModels, [&event](const BiGameEventModel& queued) {
        return !queued.SendFlagActive && queued.CanBeMerged(event);
    });
    if (absorbing == _eventModels.end()) {
        _eventModels.push_back(event);
        _eventModels.back().event_time = _timeProvider->Time();
    } else {
        absorbing->Merge(event);
        absorbing->event_time = _timeProvider->Time();
    }
}

void BiGameEventSystem::EnqueueSessionEvent(const BiGameEventModel& event)
{
    if (!_systemActive) {
        return;
    }
    // The parameters tell the sessions apart. The new record replaces the old one because its time
    // is already a total: 60 and then 150 seconds leave 150, not 210.
    auto place = std::ranges::find(_sessionEventModels, event.event_params, &BiGameEventModel::event_params);
    if (place == _sessionEventModels.end()) {
        place = _sessionEventModels.emplace(place);
    }
    *place = event;
    place->event_time = _timeProvider->Time();
}

std::size_t BiGameEventSystem::CountToSend() const
{
    const std::int64_t most = _dynamicData->GetVariableLong("BI_MAX_EVENTS_TO_SEND", 25);
    // A negative limit becomes 0 before the cast, which would otherwise turn it into a huge
    // number. With the default of 25, 40 queued records give 25 and 10 give 10.
    return std::min(static_cast<std::size_t>(std::max<std::int64_t>(most, 0)), _eventModels.size());
}

bool BiGameEventSystem::HasEnded(const BiGameEventModel& sessionEvent) const
{
    // The play time of the running session is still being replaced, so it is held back until the
    // settings name another session.
    return std::ranges::find(sessionEvent.event_params, _coreServerSettings->Session()) ==
           sessionEvent.event_params.end();
}

std::string BiGameEventSystem::SerializedEvents()
{
    // Switched off, this gives an empty text; switched on with nothing to send, it gives `[]`.
    if (!_systemActive) {
        return {};
    }
    std::string list;
    const auto add = [&list](const BiGameEventModel& event) {
        list += (list.empty() ? "[" : ",") + WriteJson(event);
    };
    const std::size_t count = CountToSend();
    for (std::size_t i = 0; i < count; ++i) {
        add(_eventModels[i]);
    }
    // Ended sessions come on top of the limit: 30 queued records, a limit of 25 and two ended
    // sessions make 27 entries.
    for (const BiGameEventModel& event : _sessionEventModels) {
        if (HasEnded(event)) {
            add(event);
        }
    }
    return list.empty() ? "[]" : list + ']';
}

void BiGameEventSystem::MarkEventsAsSending()
{
    const std::size_t count = CountToSend();
    for (std::size_t i = 0; i < _eventModels.size(); ++i) {
        // Records beyond the limit are unflagged, so they survive `CleanEvents` and can still take
        // in values.
        _eventModels[i].SendFlagActive = i < count;
    }
    for (BiGameEventModel& event : _sessionEventModels) {
        event.SendFlagActive = HasEnded(event);
    }
}

void BiGameEventSystem::CleanEvents()
{
    const auto hasArrived = [](const BiGameEventModel& event) { return event.SendFlagActive; };
    std::erase_if(_eventModels, hasArrived);
    std::erase_if(_sessionEventModels, hasArrived);
    // Starts the interval anew, so that a timed send does not follow close upon a delivery.
    _timeElapsed = 0;
    if (_isStored) {
        SaveData(); // else a run that is killed leaves them behind, and the next one sends them again
    }
}

void BiGameEventSystem::Tick(float deltaTime)
{
    if (!_autoSendEnabled || !_systemActive) {
        return;
    }
    _timeElapsed += deltaTime;
    if (_timeElapsed >= _sendRate) {
        ForceSendEvents();
        // Starts from 0 even if there was nothing to send, and drops what went beyond the
        // interval.
        _timeElapsed = 0;
    }
}

void BiGameEventSystem::ForceSendEvents()
{
    // Ended sessions alone start no call here; they wait for the next one that carries records.
    if (!_eventModels.empty() && _systemActive) {
        _callFactory->Create<Server::Reports::CallGameDataEventsSend>()->Call();
    }
}

} // namespace Velmora::GameEvents
