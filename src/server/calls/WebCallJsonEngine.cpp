/*
 * Sends calls as signed web forms and turns what comes back into the end of the call and an event
 * on the message bus. A loop takes queued calls one after another, while PRIORITY_NOW calls get a
 * routine of their own beside it. Send builds the form and posts it; OnAnswered reads the reply
 * and runs the handlers, OnLost puts the call back through Dispatch until its tries are used up.
 * Stopping drops the queue and the routines and starts the loop afresh.
 */
#include "server/calls/WebCallJsonEngine.h"

#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "server/calls/CallEvents.h"
#include "server/calls/WebCallScheduler.h"
#include "server/settings/CallSecuritySigner.h"
#include "server/settings/CoreServerSettings.h"
#include "server/settings/CryptUtils.h"
#include "telemetry/gameevents/BiGameEventPorts.h"

namespace Velmora::Server {
namespace {

constexpr int tries = 3;
constexpr Seconds pauseBetweenCalls{0.1f};

// Looks at the first character after blanks only: an object cut off in the middle still passes,
// and so counts as an error of the game and not of the connection.
bool IsValidReply(const std::string& text)
{
    const std::size_t begin = text.find_first_not_of(" \t\r\n");
    return begin != text.npos && text[begin] == '{';
}

bool IsProxyError(const std::string& text)
{
    return text.find("<html") != text.npos || text.find("<HTML") != text.npos;
}

} // namespace

void WebCallJsonEngine::Inject(Container& container)
{
    container.Fill(_scheduler, signer, settings, _messageBus, _web);
    container.FillOptional(_biGameEvents);
}

void WebCallJsonEngine::InitEngine()
{
    // Ends an earlier loop first, as two of them would send queued calls side by side. A loop
    // stopped in mid-call never gets to clear the flag, so that is done here.
    _sendLoop.Stop();
    _processingCall = false;
    _sendLoop = StartRoutine(SendQueued());
}

void WebCallJsonEngine::Stop()
{
    _scheduler->Clear();
    StopRoutines();
    if (_biGameEvents) {
        _biGameEvents->SetSendingFlag(false); // the call that carried records will not tell any more
    }
    InitEngine();
}

// Counts the queue and the call that the loop is sending; a PRIORITY_NOW call on its way does not
// show here.
bool WebCallJsonEngine::IsLazy() const
{
    return !_processingCall && _scheduler->IsEmpty();
}

void WebCallJsonEngine::AddNewCall(std::shared_ptr<CallBase> newCall)
{
    newCall->SetLeftTries(tries);
    Dispatch(std::move(newCall));
}

void WebCallJsonEngine::Dispatch(std::shared_ptr<CallBase> call)
{
    if (call->Priority() == CallBase::PRIORITY_NOW) {
        StartRoutine(Send(std::move(call)));
    } else {
        _scheduler->AddRequest(std::move(call));
    }
}

Routine WebCallJsonEngine::SendQueued()
{
    co_await NextFrame{};
    while (true) {
        if (std::shared_ptr<CallBase> call = _scheduler->GetNextCallToProcess()) {
            _processingCall = true;
            co_await Send(std::move(call));
            _processingCall = false;
        }
        co_await pauseBetweenCalls;
        co_await NextFrame{};
    }
}

Routine WebCallJsonEngine::Send(std::shared_ptr<CallBase> call)
{
    std::string address;
    WebForm form;
    try {
        address = settings->ServerURL() + call->Command().substr(call->Command().starts_with('/'));
        form = FormOf(*call);
    } catch (const std::exception& exception) {
        _messageBus->Notify(CallClientErrorEvent(*call, exception, ""));
        Fail(*call);
        co_return;
    }
    Log::Info("{}", address);
    _messageBus->Notify(CallStartedEvent(*call));
    const WebAnswer answer = co_await _web->Post(std::move(address), std::move(form));
    if (answer.wasReached) {
        OnAnswered(*call, answer.body);
    } else {
        OnLost(call, answer.body);
    }
}

WebForm WebCallJsonEngine::FormOf(const CallBase& call) const
{
    const std::string json = call.callParameters.Text();
    const ServerKeys& keys = settings->Keys();
    // The signature covers the plain JSON, also when the data goes out encrypted.
    return {{"data", settings->EncryptedCalls() ? CryptUtils::Encrypt(json, keys.cipherKey, keys.cipherVector)
                                                : json},
            {"data2", signer->Sign(json)}};
}

void WebCallJsonEngine::OnLost(const std::shared_ptr<CallBase>& call, const std::string& answer)
{
    // With 3 tries the count goes 3, 2, 1, 0: two losses send the call again, the third gives it
    // up. Each new sending builds the form anew and tells of a start once more.
    call->SetLeftTries(call->LeftTries() - 1);
    if (call->LeftTries() > 0) {
        Dispatch(call);
        return;
    }
    call->errorCode = ErrorCodes::ConnectionError;
    Fail(*call);
    _messageBus->Notify(CallServerErrorEvent(*call, ErrorCodes::ConnectionError, answer));
}

void WebCallJsonEngine::OnAnswered(CallBase& call, std::string reply)
{
    try {
        if (settings->EncryptedCalls()) {
            const ServerKeys& keys = settings->Keys();
            reply = CryptUtils::Decrypt(reply, keys.cipherKey, keys.cipherVector);
        }
        call.ReadReply(reply);
        call.ProcessResult();
        // A call that is not OK but carries no error code is told as a success.
        if (call.result != CallBase::RESULT_OK && !ErrorCodes::IsNone(call.errorCode)) {
            _messageBus->Notify(CallServerErrorEvent(call, call.errorCode, reply));
        } else {
            _messageBus->Notify(CallSuccessEvent(call, reply));
        }
    } catch (const JsonError& error) {
        // Comes before Fail, so that the failure handler finds the error code that this may set.
        OnUnreadable(call, error, reply);
        Fail(call);
    } catch (const std::exception& exception) {
        _messageBus->Notify(CallClientErrorEvent(call, exception, reply));
        Fail(call);
    }
}

void WebCallJsonEngine::OnUnreadable(CallBase& call, const std::exception& error, const std::string& reply)
{
    if (IsValidReply(reply)) {
        _messageBus->Notify(CallClientErrorEvent(call, error, reply));
    } else if (IsProxyError(reply)) {
        call.errorCode = ErrorCodes::ProxyError;
        _messageBus->Notify(CallProxyErrorEvent(call));
    } else {
        call.errorCode = ErrorCodes::ConnectionError;
        _messageBus->Notify(CallServerErrorEvent(call, ErrorCodes::ConnectionError, reply));
    }
}

void WebCallJsonEngine::Fail(CallBase& call)
{
    // A reply that was read before something threw may have left another result here, and
    // ProcessResult goes by it.
    call.result = CallBase::RESULT_FATAL_ERROR;
    try {
        call.ProcessResult();
    } catch (const std::exception& exception) {
        Log::Exception("The failure of the call " + call.Command(), exception);
    }
}

} // namespace Velmora::Server
