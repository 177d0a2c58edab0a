/*
 * Listens on the global message bus for what the call engine tells and passes it on to the
 * analytics, one kind of event to one method. The text of requests and replies goes through
 * WithoutSecrets on the way, either in Report or, for the client error message, just before it is
 * sent. Server and proxy errors also go to the assertion system, except for refusals that belong
 * to normal play. Subscriptions last from Initialize to Dispose, and the installer at the end puts
 * the handler into its container.
 */
#include <fmt/format.h>

#include "engine/base/Container.h"
#include "engine/base/StackTrace.h"
#include "kernel/diagnostics/IAssertionSystem.h"
#include "server/DICoreServerInstaller.h"
#include "server/calls/CallEvents.h"
#include "server/calls/HideSecrets.h"
#include "server/settings/CoreServerSettings.h"
#include "telemetry/analytics/AnalyticsPorts.h"

namespace Velmora::Server {
namespace {

/// "/ProgressGoal/AdViewed" is told as PROGRESSGOAL_ADVIEWED.
std::string EventName(const CallBase& call)
{
    // Cuts one leading slash: starts_with gives true, which substr takes as position 1; without a
    // slash it is 0 and nothing is lost.
    std::string name = call.Command().substr(call.Command().starts_with('/'));
    // Changes only a to z by hand, so the name does not depend on the locale; digits and other
    // characters stay as they are.
    std::transform(name.begin(), name.end(), name.begin(), [](char letter) {
        return letter == '/'                    ? '_'
               : letter >= 'a' && letter <= 'z' ? static_cast<char>(letter - 'a' + 'A')
                                                : letter;
    });
    return name;
}

/// What the server refuses in the course of normal play.
bool IsExpected(int errorCode)
{
    return ErrorCodes::IsNone(errorCode) || errorCode == ErrorCodes::SocialNetworkLinkNone ||
           errorCode == ErrorCodes::SocialNetworkLinkAlreadyExists ||
           errorCode == ErrorCodes::SocialNetworkLinkDoesNotExist;
}

/// Reports to the analytics what becomes of the calls.
class WebCallJsonEngineEventsHandler : public IInitializable, public IDisposable {
public:
    void Inject(Container& container)
    {
        container.Fill(_messageBus, _analyticsProvider, _assertion, _settings);
    }
    void Initialize() override;
    void Dispose() override;

private:
    void OnCallStarted(const CallStartedEvent& event);
    void OnCallSuccess(const CallSuccessEvent& event);
    void OnCallServerError(const CallServerErrorEvent& event);
    void OnCallClientError(const CallClientErrorEvent& event);
    void OnProxyErrorEvent(const CallProxyErrorEvent& event);

    void Report(std::string name, const char* parameter, const std::string& text,
                std::vector<std::string> categories);
    std::string WithoutSecrets(const std::string& text) const;

    IMessageBusGlobalSubscriber* _messageBus = nullptr;
    Analytics::IAnalyticsProvider* _analyticsProvider = nullptr;
    IAssertionSystem* _assertion = nullptr;
    CoreServerSettings* _settings = nullptr;
};

void WebCallJsonEngineEventsHandler::Initialize()
{
    using Self = WebCallJsonEngineEventsHandler;
    _messageBus->SubscribeToGlobalBus<CallStartedEvent>({this, &Self::OnCallStarted});
    _messageBus->SubscribeToGlobalBus<CallSuccessEvent>({this, &Self::OnCallSuccess});
    _messageBus->SubscribeToGlobalBus<CallServerErrorEvent>({this, &Self::OnCallServerError});
    _messageBus->SubscribeToGlobalBus<CallClientErrorEvent>({this, &Self::OnCallClientError});
    _messageBus->SubscribeToGlobalBus<CallProxyErrorEvent>({this, &Self::OnProxyErrorEvent});
}

void WebCallJsonEngineEventsHandler::Dispose()
{
    using Self = WebCallJsonEngineEventsHandler;
    _messageBus->UnSubscribeFromGlobalBus<CallStartedEvent>({this, &Self::OnCallStarted});
    _messageBus->UnSubscribeFromGlobalBus<CallSuccessEvent>({this, &Self::OnCallSuccess});
    _messageBus->UnSubscribeFromGlobalBus<CallServerErrorEvent>({this, &Self::OnCallServerError});
    _messageBus->UnSubscribeFromGlobalBus<CallClientErrorEvent>({this, &Self::OnCallClientError});
    _messageBus->UnSubscribeFromGlobalBus<CallProxyErrorEvent>({this, &Self::OnProxyErrorEvent});
}

std::string WebCallJsonEngineEventsHandler::WithoutSecrets(const std::string& text) const
{
    // Takes the session in force when the report is made; HideSecrets looks for its text wherever
    // it stands, not just behind a known name.
    return HideSecrets(text, _settings->Session());
}

// Hides secrets in the text only, so callers hand that over raw, while the name and the categories
// must hold none.
void WebCallJsonEngineEventsHandler::Report(std::string name, const char* parameter, const std::string& text,
                                            std::vector<std::string> categories)
{
    _analyticsProvider->SendEvent(Analytics::DesignEvent(std::move(name), {{parameter, WithoutSecrets(text)}},
                                                         std::move(categories), std::nullopt));
}

void WebCallJsonEngineEventsHandler::OnCallStarted(const CallStartedEvent& event)
{
    // The parameters are the plain JSON, also when the form was encrypted. A call that is lost and
    // sent again is reported at each sending.
    Report(EventName(event.Call), "Sent", event.Call.callParameters.Text(), {"Server", "Calls", "Started"});
}

void WebCallJsonEngineEventsHandler::OnCallSuccess(const CallSuccessEvent& event)
{
    Report(EventName(event.Call), "Received", event.Reply, {"Server", "Calls", "Success"});
}

void WebCallJsonEngineEventsHandler::OnCallClientError(const CallClientErrorEvent& event)
{
    // The reply is part of this message, so the whole of it has to go through WithoutSecrets
    // below; Report does that for its own copy.
    const std::string message =
        fmt::format("Client failed to process reply for call {}.\nException:{}\nStack Trace:\n{}\nReply:\n{}",
                    event.Call.Command(), event.Exception.what(), StackTrace(), event.Reply);
    // The command goes in as it is, slash included, as in CLIENT_ERROR_/ProgressGoal/AdViewed,
    // unlike the names that EventName makes.
    _analyticsProvider->SendEvent(Analytics::ErrorEvent("CLIENT_ERROR_" + event.Call.Command(),
                                                        Analytics::ErrorEvent::ESeverity::Critical,
                                                        WithoutSecrets(message)));
    Report(EventName(event.Call), "Received", event.Reply, {"Server", "Calls", "Client Critical Failure"});
}

void WebCallJsonEngineEventsHandler::OnCallServerError(const CallServerErrorEvent& event)
{
    // Such a refusal is reported neither as a failure nor as a success; of the call only its start
    // shows.
    if (IsExpected(event.ErrorCode)) {
        return;
    }
    _assertion->IsEqual(
        0, event.ErrorCode,
        fmt::format("Server call {} failed with error {}.", event.Call.Command(), event.ErrorId),
        EErrorMode::OnFalse);
    // Named after the error, so that one error adds up over different calls; the call's own name
    // goes last into the categories.
    Report(std::string(ErrorCodesInverse::GetStringFromCode(event.ErrorCode, "Unknown")), "Received",
           event.Reply, {"Server", "Calls", "Server Failure", EventName(event.Call)});
}

void WebCallJsonEngineEventsHandler::OnProxyErrorEvent(const CallProxyErrorEvent& event)
{
    _assertion->IsEqual(0, event.ErrorCode,
                        fmt::format("Server call {} failed due to proxy or ISP error.", event.Call.Command()),
                        EErrorMode::OnFalse);
    // The text is the fixed one of the event, not the page that came back.
    Report("PROXY_ERROR", "Received", event.Reply, {"Server", "Calls", "Proxy Error", EventName(event.Call)});
}

} // namespace

void CallReportsInstaller::InstallBindings(Container& container)
{
    container.SingleAtOnce<WebCallJsonEngineEventsHandler>();
}

} // namespace Velmora::Server
