#pragma once

#include <string>

namespace Velmora {
enum class LogLevel;
}

namespace Velmora::Errors {

/// Takes the lines of the log and reports those that tell of an error.
struct IErrorCapture {
    virtual ~IErrorCapture() = default;
    virtual void HandleLog(const std::string& condition, const std::string& stackTrace, LogLevel type) = 0;
};

/// Whether the server knows who the player is.
struct IErrorIdentification {
    virtual ~IErrorIdentification() = default;
    virtual void SetUserAsIdentified() = 0;
    virtual void SetUserAsAnonymous() = 0;
    virtual bool IsUserIdentified() const = 0;
};

/// Reports what is no error, but worth knowing.
struct ISendTrace {
    virtual ~ISendTrace() = default;
    virtual void SendTrace(const std::string& trace) = 0;
};

struct IErrorReporter {
    virtual ~IErrorReporter() = default;
    virtual void ReportError(const std::string& errorMessage, const std::string& stackTrace,
                             const std::string& errorType) = 0;
};
/// Sends each error at once, since nobody can say when there will be a player.
struct IAnonymousErrorReporter : IErrorReporter {};
/// Puts errors among what the player did.
struct IAuthenticatedErrorReporter : IErrorReporter {};

} // namespace Velmora::Errors
