/*
 * Turns error lines of the log into reports to the server. `ErrorCaptureManager` listens while it
 * is enabled, drops repeated lines and those above the limit, shortens the rest and hands them to
 * `ErrorHandler`. That one chooses a reporter by whether the player is known: the anonymous
 * reporter makes a server call of its own, the authenticated one adds to the queue of game events.
 * The identification tasks flip this choice through the manager that they find in the scenes.
 */
#include "telemetry/errors/ErrorCapture.h"

#include <algorithm>
#include <thread>

#include "engine/base/Clock.h"
#include "engine/base/Container.h"
#include "engine/base/StackTrace.h"
#include "engine/files/Json.h"
#include "engine/scene/Installer.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Types.h"
#include "kernel/tasks/Task.h"
#include "server/calls/CallFactory.h"
#include "server/calls/WebCallPorts.h"
#include "server/catalogue/ReportCalls.h"
#include "telemetry/gameevents/BiGameEventModel.h"
#include "telemetry/gameevents/BiGameEventPorts.h"

namespace Velmora::Errors {
namespace {

constexpr std::size_t mostReportsAMinute = 10;
/// Bytes of a message or a stack trace. The server refuses what is much longer.
constexpr std::size_t longestText = 8000;

/// Whole letters, as many as there is room for.
std::string Shortened(std::string text)
{
    if (text.size() > longestText) {
        std::size_t end = longestText;
        // In UTF-8 the bytes that continue a letter have the form 10xxxxxx. If the byte at the cut
        // is one of them, the cut moves back to the letter's first byte, and the whole letter is
        // dropped. A letter of three bytes at 7999 to 8001 thus leaves 7999 bytes. Reading
        // `text[end]` is in range because the text is longer than the limit.
        while (end > 0 && (static_cast<unsigned char>(text[end]) & 0xc0) == 0x80) {
            --end;
        }
        text.resize(end);
    }
    return text;
}

// Reports without the queue of game events: each error becomes its own web call.
class AnonymousErrorReporter : public IAnonymousErrorReporter {
public:
    void Inject(Container& container) { container.Fill(_webCallJsonEngine, _callFactory); }

    void ReportError(const std::string& errorMessage, const std::string& stackTrace,
                     const std::string& errorType) override
    {
        GameEvents::BiGameEventModel event;
        event.event_name = "error";
        // The parameters have no names, so their order carries the meaning: message, stack trace,
        // type.
        event.event_params = {errorMessage, stackTrace, errorType};
        const auto call = _callFactory->Create<Server::Reports::CallSendAnonimousEvents>();
        // The call takes a list of events, hence the vector around a single one.
        call->Events = WriteJson(std::vector{event});
        _webCallJsonEngine->AddNewCall(call);
    }

private:
    Server::IWebCallEngine* _webCallJsonEngine = nullptr;
    Server::CallFactory* _callFactory = nullptr;
};

class AuthenticatedErrorReporter : public IAuthenticatedErrorReporter {
public:
    void Inject(Container& container) { container.Fill(_biGameEventsUseCases); }

    void ReportError(const std::string& errorMessage, const std::string& stackTrace,
                     const std::string& errorType) override
    {
        _biGameEventsUseCases->EnqueueErrorEvent(errorMessage, stackTrace, errorType);
    }

private:
    GameEvents::IBiGameEvents* _biGameEventsUseCases = nullptr;
};

class ErrorModuleInstaller : public Installer {
public:
    void InstallBindings(Container& container) override
    {
        container.Single<ErrorHandler, ISendTrace>();
        container.Single<AnonymousErrorReporter, IAnonymousErrorReporter>();
        container.Single<AuthenticatedErrorReporter, IAuthenticatedErrorReporter>();
    }
};

/// Tells the capture whether there is a player. A scene without one reports no errors, and goes on.
template <void (ErrorCaptureManager::*NOTIFY)()>
class IdentificationTask : public Task {
public:
    void Inject(Container& container) override { container.Fill(_scenes); }

private:
    void DoStart() override
    {
        // Looked up when the task runs, not when it is injected, so a manager that appears in
        // between is found.
        if (auto* manager = _scenes->FindAny<ErrorCaptureManager>()) {
            (manager->*NOTIFY)();
        }
        Complete();
    }

    Scenes* _scenes = nullptr;
};

class TaskSetUserAsAnonymous : public IdentificationTask<&ErrorCaptureManager::NotifyUserAnonymous> {};
class TaskSetUserAsIdentified : public IdentificationTask<&ErrorCaptureManager::NotifyUserIdentified> {};

} // namespace

void ErrorHandler::Inject(Container& container)
{
    container.Fill(_anonymousReporter, _authenticatedReporter);
}

void ErrorHandler::HandleLog(const std::string& condition, const std::string& stackTrace, LogLevel type)
{
    // The manager passes errors only, but the level is checked here as well, because it also
    // decides the type's name.
    if (type == LogLevel::Error || type == LogLevel::Exception) {
        Send(condition, stackTrace, type == LogLevel::Error ? "Error" : "Exception");
    }
}

// Comes from callers of `ISendTrace` and not from the log, so neither the limit per minute nor the
// shortening applies to it.
void ErrorHandler::SendTrace(const std::string& trace)
{
    Send(trace, "", "trace");
}

void ErrorHandler::Send(const std::string& message, const std::string& stackTrace, const std::string& type)
{
    // The two ports have different types; the casts to their common base give the conditional one
    // type. The choice is made anew for each report, so a change of player takes effect with the
    // next one.
    IErrorReporter& reporter = _isUserKnown ? static_cast<IErrorReporter&>(*_authenticatedReporter)
                                            : static_cast<IErrorReporter&>(*_anonymousReporter);
    reporter.ReportError(message, stackTrace, type);
}

void ErrorHandler::SetUserAsIdentified()
{
    _isUserKnown = true;
    Log::Info("ErrorModule: User is now identified.");
}

void ErrorHandler::SetUserAsAnonymous()
{
    _isUserKnown = false;
    Log::Info("ErrorModule: User is now anonymous.");
}

void ErrorCaptureManager::Inject(Container& container)
{
    container.Fill(_clock);
    // Both ports point to the same handler, or stay unset in a container without one. `OnLogLine`
    // then drops errors quietly.
    if (auto* errorHandler = container.Find<ErrorHandler>()) {
        UserIdentification = errorHandler;
        ErrorCapture = errorHandler;
    }
}

// Remembers the thread on which it is enabled and ignores lines from others. The list of latest
// reports is therefore used by that thread alone and needs no lock.
void ErrorCaptureManager::OnEnabled()
{
    // Other threads may still tell this one of a line after it has stopped listening.
    _listening.emplace(
        [this, mainThread = std::this_thread::get_id()](LogLevel level, const std::string& message) {
            if (std::this_thread::get_id() == mainThread) {
                OnLogLine(level, message);
            }
        });
    Log::Info("ErrorCaptureManager: errors are reported from now on.");
}

void ErrorCaptureManager::OnDisabled()
{
    _listening.reset();
    Log::Info("ErrorCaptureManager: errors are reported no more.");
}

void ErrorCaptureManager::OnLogLine(LogLevel level, const std::string& message)
{
    const bool isError = level == LogLevel::Error || level == LogLevel::Exception;
    // `MayReport` comes last because it also records the message: a line that is not going to be
    // sent must not use up a place.
    if (ErrorCapture && isError && MayReport(message)) {
        ErrorCapture->HandleLog(Shortened(message), Shortened(StackTrace()), level);
    }
}

// Allows ten different messages in any 60 seconds and each of them once. The list is in order of
// time, so old entries are removed from the front. If ten were sent at seconds 0 to 9, an eleventh
// at 30 is refused; at 60 the first has expired and there is room again. Refused messages are not
// recorded, so a line that keeps repeating gets through again 60 seconds after it was last sent.
bool ErrorCaptureManager::MayReport(const std::string& message)
{
    const double now = _clock->RealTime();
    while (!_latest.empty() && now - _latest.front().first >= 60) {
        _latest.pop_front();
    }
    const bool isKnown =
        std::ranges::any_of(_latest, [&message](const auto& report) { return report.second == message; });
    if (isKnown || _latest.size() >= mostReportsAMinute) {
        return false;
    }
    // Recorded before the report is made, so the same error logged while reporting does not start
    // another report.
    _latest.emplace_back(now, message);
    return true;
}

bool ErrorCaptureManager::HasIdentification() const
{
    if (!UserIdentification) {
        Log::Error("ErrorCaptureManager: UserIdentification port is not initialized.");
    }
    return UserIdentification != nullptr;
}

void ErrorCaptureManager::NotifyUserIdentified()
{
    // With no handler the notice is dropped after a line in the log, and the task that sent it
    // still completes.
    if (HasIdentification()) {
        UserIdentification->SetUserAsIdentified();
    }
}

void ErrorCaptureManager::NotifyUserAnonymous()
{
    if (HasIdentification()) {
        UserIdentification->SetUserAsAnonymous();
    }
}

void AddErrorsTypes(Types& types)
{
    types.Add<ErrorCaptureManager, ErrorModuleInstaller, TaskSetUserAsAnonymous, TaskSetUserAsIdentified>();
}

} // namespace Velmora::Errors
