/*
 * Records server calls as entries in a shared model and draws them in a debug panel. Bus events
 * drive the recorder: a start adds an entry, and a success or error finds it again by the address
 * of its call and fills in the outcome. The model alone owns the entries; the recorder's waiting
 * map and the menu's open entry hold weak pointers, so clearing or trimming the model lets them
 * lapse. Texts lose their secrets before they are stored, and are cut once for storage and again
 * for display.
 */
#include "debug/editor/ServerCalls.h"

#include <fmt/format.h>

#include <utility>

#include "engine/base/Clock.h"
#include "engine/base/InvariantText.h"
#include "engine/base/Log.h"
#include "engine/files/JsonObject.h"
#include "server/calls/CallEvents.h"
#include "server/calls/HideSecrets.h"
#include "server/settings/CoreServerSettings.h"

namespace Velmora::Tools {
namespace {

/// More of a text than this nobody reads in the panel.
constexpr std::size_t mostShown = 3000;

/// Never in the middle of a letter.
std::string Cut(const std::string& text, std::size_t length)
{
    if (text.size() <= length) {
        return text;
    }
    // Bytes of the form 10xxxxxx continue a UTF-8 letter, so the cut moves back to where that
    // letter starts. "aé" has 3 bytes; cut at 2 it becomes "a… and 2 more", counted in bytes.
    while (length > 0 && (static_cast<unsigned char>(text[length]) & 0xC0) == 0x80) {
        --length;
    }
    return fmt::format("{}… and {} more", text.substr(0, length), text.size() - length);
}

void ReadCode(const JsonObject& reply, const char* name, std::int32_t& code)
{
    // A reply without this member leaves the code as it was.
    const auto member = reply.Members().find(name);
    if (member == reply.Members().end()) {
        return;
    }
    std::string text = member->second;
    // The number may also come as a string, 5 or "5"; the quotes go before it is parsed.
    if (text.starts_with('"')) {
        ReadJson(member->second, text);
    }
    const auto number = ParseWhole(text);
    // The range check comes before the cast, which would otherwise change a number such as
    // 3000000000 silently.
    if (!number || !std::in_range<std::int32_t>(*number)) {
        throw JsonError(fmt::format("{} is no whole number", name));
    }
    code = static_cast<std::int32_t>(*number);
}

} // namespace

void ServerCallDebugEntry::setResponse(const std::string& response, std::size_t mostText)
{
    // Stored before parsing, so that a reply that can't be read still shows in the panel. The
    // codes are read from the whole text, since a cut one would no longer be valid JSON.
    _response = Cut(response, mostText);
    try {
        const std::size_t start = response.find_first_not_of(" \t\r\n");
        if (start != response.npos && response[start] == '[') {
            return; // a list has no codes
        }
        const JsonObject reply = JsonObject::Parse(response);
        // If this one throws, the error code is not read either and keeps the value it had.
        ReadCode(reply, "result", resultCode);
        ReadCode(reply, "errorCode", errorCode);
    } catch (const std::exception& exception) {
        Log::Warning("Unable to deserialize server reply:\n{}\nException: {}", _response, exception.what());
    }
}

// ---- the recorder

void ServerCallRecorder::Inject(Container& container)
{
    container.Fill(_messageBus, _settings, _clock, _model);
}

void ServerCallRecorder::Initialize()
{
    using Self = ServerCallRecorder;
    _messageBus->SubscribeToGlobalBus<Server::CallStartedEvent>({this, &Self::OnStarted});
    _messageBus->SubscribeToGlobalBus<Server::CallSuccessEvent>({this, &Self::OnSuccess});
    _messageBus->SubscribeToGlobalBus<Server::CallServerErrorEvent>({this, &Self::OnServerError});
    _messageBus->SubscribeToGlobalBus<Server::CallClientErrorEvent>({this, &Self::OnClientError});
    _messageBus->SubscribeToGlobalBus<Server::CallProxyErrorEvent>({this, &Self::OnProxyError});
}

void ServerCallRecorder::Dispose()
{
    using Self = ServerCallRecorder;
    // Takes back the same pairs of object and method that Initialize subscribed.
    _messageBus->UnSubscribeFromGlobalBus<Server::CallStartedEvent>({this, &Self::OnStarted});
    _messageBus->UnSubscribeFromGlobalBus<Server::CallSuccessEvent>({this, &Self::OnSuccess});
    _messageBus->UnSubscribeFromGlobalBus<Server::CallServerErrorEvent>({this, &Self::OnServerError});
    _messageBus->UnSubscribeFromGlobalBus<Server::CallClientErrorEvent>({this, &Self::OnClientError});
    _messageBus->UnSubscribeFromGlobalBus<Server::CallProxyErrorEvent>({this, &Self::OnProxyError});
}

std::string ServerCallRecorder::WithoutSecrets(const std::string& text) const
{
    return Server::HideSecrets(text, _settings->Session());
}

std::string ServerCallRecorder::RequestOf(const Server::CallBase& call) const
{
    // Secrets go first: one that the cut had split might no longer be recognised.
    return Cut(WithoutSecrets(call.callParameters.Text()), mostText);
}

std::shared_ptr<ServerCallDebugEntry> ServerCallRecorder::Begin(const Server::CallBase& call)
{
    const auto entry = std::make_shared<ServerCallDebugEntry>();
    entry->route = call.Command();
    // The bool counts as 0 or 1 here: "/login" loses its slash, "login" stays whole.
    entry->url = _settings->ServerURL() + entry->route.substr(entry->route.starts_with('/'));
    entry->time = _clock->GameTime();
    entry->call = RequestOf(call);
    _model->calls.push_back(entry);
    if (_model->calls.size() > mostCalls) {
        _model->calls.pop_front();
    }
    // Entries that were trimmed just now or cleared from the menu have expired, and their calls
    // may never finish. Sweeping them here keeps the map from growing.
    std::erase_if(_waiting, [](const auto& waiting) { return waiting.second.expired(); });
    _waiting[&call] = entry;
    return entry;
}

void ServerCallRecorder::Finish(const Server::CallBase& call, const std::string& reply, int errorCode)
{
    // A call that isn't in the map gets an empty pointer here, and one whose entry was cleared or
    // trimmed an expired one. Both lock to null and lead to a new entry.
    std::shared_ptr<ServerCallDebugEntry> entry = _waiting[&call].lock();
    if (!entry) {
        entry = Begin(call); // it failed before it was sent
    }
    // Only after Begin, which puts the call into the map again.
    _waiting.erase(&call);
    entry->response_code = call.result;
    // Set before the reply is read, so that an "errorCode" within the reply replaces it.
    entry->errorCode = errorCode;
    if (!reply.empty()) {
        entry->setResponse(WithoutSecrets(reply), mostText);
    }
}

void ServerCallRecorder::OnStarted(const Server::CallStartedEvent& event)
{
    const auto waiting = _waiting.find(&event.Call);
    const auto entry = waiting == _waiting.end() ? nullptr : waiting->second.lock();
    // A later call can have the address of an earlier one, so the request text must match too
    // before the old entry is kept.
    if (!entry || entry->call != RequestOf(event.Call)) { // else it was lost, and is sent again
        Begin(event.Call);
    }
}

void ServerCallRecorder::OnSuccess(const Server::CallSuccessEvent& event)
{
    Finish(event.Call, event.Reply, event.Call.errorCode);
}

void ServerCallRecorder::OnServerError(const Server::CallServerErrorEvent& event)
{
    Finish(event.Call, event.Reply, event.ErrorCode);
}

void ServerCallRecorder::OnClientError(const Server::CallClientErrorEvent& event)
{
    Finish(event.Call, event.Reply, event.Call.errorCode);
}

void ServerCallRecorder::OnProxyError(const Server::CallProxyErrorEvent& event)
{
    // With an empty reply, the response and the result code stay unset.
    Finish(event.Call, "", event.ErrorCode);
}

// ---- the menu

void CallsMenu::DrawEditor(GameEditorUI& ui)
{
    if (ui.Button("Clear")) {
        _model->Clear();
    }
    ui.StartScroll();
    for (auto call = _model->calls.rbegin(); call != _model->calls.rend(); ++call) {
        const ServerCallDebugEntry& entry = **call;
        // Asked before the section is drawn, to tell one that closes now from those that were
        // closed already.
        const bool isOpen = _open.lock() == *call;
        if (ui.StartCollapse(fmt::format("{:.1f} {}", entry.time, entry.route), isOpen)) {
            // Only one entry is remembered, so opening another closes this one: an older one
            // further down in the same pass, a newer one in the next.
            _open = *call;
            ui.Label(fmt::format("{}\nresult {}, error {}, taken as {}", entry.url, entry.resultCode,
                                 entry.errorCode, entry.response_code));
            ui.Box("Request");
            ui.Label(Cut(entry.call, mostShown));
            ui.Box("Reply");
            ui.Label(Cut(entry.response(), mostShown));
        } else if (isOpen) {
            _open.reset();
        }
        ui.EndCollapse();
    }
}

} // namespace Velmora::Tools
