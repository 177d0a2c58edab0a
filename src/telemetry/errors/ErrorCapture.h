#pragma once

#include <deque>
#include <optional>
#include <utility>

#include "engine/base/Log.h"
#include "engine/scene/Component.h"
#include "telemetry/errors/ErrorPorts.h"

namespace Velmora {
class Clock;
class Types;
} // namespace Velmora

namespace Velmora::Errors {

/// Sends errors on the way that is open: alone as long as the player is unknown, afterwards with his records.
class ErrorHandler : public IErrorIdentification, public IErrorCapture, public ISendTrace {
public:
    void Inject(Container& container);

    void HandleLog(const std::string& condition, const std::string& stackTrace, LogLevel type) override;
    void SendTrace(const std::string& trace) override;
    void SetUserAsIdentified() override;
    void SetUserAsAnonymous() override;
    bool IsUserIdentified() const override { return _isUserKnown; }

private:
    void Send(const std::string& message, const std::string& stackTrace, const std::string& type);

    bool _isUserKnown = false;
    IAnonymousErrorReporter* _anonymousReporter = nullptr;
    IAuthenticatedErrorReporter* _authenticatedReporter = nullptr;
};

/// Listens to the log of the main thread. The server may run in the same process: what its threads write is
/// its own affair, or it would report itself to itself.
class ErrorCaptureManager : public Component {
public:
    void Inject(Container& container) override;
    void OnEnabled() override;
    void OnDisabled() override;

    void NotifyUserIdentified();
    void NotifyUserAnonymous();

private:
    void OnLogLine(LogLevel level, const std::string& message);
    /// An exception in every frame would bury the server, and the player's login behind it.
    bool MayReport(const std::string& message);
    bool HasIdentification() const;

    IErrorIdentification* UserIdentification = nullptr;
    IErrorCapture* ErrorCapture = nullptr;
    Clock* _clock = nullptr;
    std::optional<Log::Listening> _listening;
    /// The reports of the last minute, with their real time.
    std::deque<std::pair<double, std::string>> _latest;
};

/// Among them `ErrorModuleInstaller`, which belongs to the first scene, and the boot tasks.
void AddErrorsTypes(Types& types);

} // namespace Velmora::Errors
