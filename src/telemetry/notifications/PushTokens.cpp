/*
 * Hands the device's push token to the game's server and remembers that it did so. Subscribe waits
 * for a login or a request from the server; either leads to Attach, which registers the handlers
 * with the messaging service once. A token that arrives is sent if none is stored or if the stored
 * one belongs to another version of the game, and the server's answer then decides what the stored
 * settings keep. Inject has to come before all the rest, and Dispose takes back both the
 * subscriptions and the handlers.
 */
#include "telemetry/notifications/PushTokens.h"

#include "engine/Device.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/files/StoredSettings.h"
#include "kernel/messaging/IMessageBus.h"
#include "kernel/settings/GameSettings.h"
#include "server/account/AccountCalls.h"
#include "server/calls/CallFactory.h"
#include "server/profile/ProfilePorts.h"
#include "telemetry/notifications/NotificationsPorts.h"

namespace Velmora::Notifications {
namespace {

// Both keys are written together once the server has accepted a token, and OnToken reads both.
constexpr const char* LAST_TOKEN_KEY = "last_token";
constexpr const char* LAST_TOKEN_VERSION = "last_token_version";

} // namespace

void PushTokens::Inject(Container& container)
{
    container.Fill(_service, _callFactory, _device, _gameSettings, _messageBus, _storedSettings);
}

void PushTokens::Subscribe()
{
    _messageBus->Subscribe<Server::LoginOkEvent>({this, &PushTokens::OnLogin});
    _messageBus->Subscribe<Server::EventRequestToken>({this, &PushTokens::OnRequested});
}

void PushTokens::Dispose()
{
    _messageBus->UnSubscribe<Server::LoginOkEvent>({this, &PushTokens::OnLogin});
    _messageBus->UnSubscribe<Server::EventRequestToken>({this, &PushTokens::OnRequested});
    // The handlers exist only after a successful Attach. Each is named by the same object and
    // method as when it was added, so a change in one place needs the same change in the other.
    if (_initialized) {
        _service->RemoveTokenHandler({this, &PushTokens::OnToken});
        _service->RemoveMessageHandler({this, &PushTokens::OnMessage});
        _initialized = false;
    }
}

void PushTokens::Attach()
{
    // Each login and each request ends up here, and a second registration would bring every token
    // and message twice.
    if (_initialized) {
        return;
    }
    try {
        // The service may tell a token within this call, so OnToken can run before _initialized is
        // set and must not depend on it.
        _service->AddTokenHandler({this, &PushTokens::OnToken});
        _service->AddMessageHandler({this, &PushTokens::OnMessage});
        _initialized = true;
        if (_tellsItsStart) {
            Log::Info("{} Initialization complete", _tag);
        }
    } catch (const std::exception& exception) { // the next login tries again
        Log::Info("{} Error while initializing firebase service: {}", _tag, exception.what());
    }
}

void PushTokens::OnToken(const std::string& token)
{
    Log::Info("{} Received a registration token", _tag);
    // The version falls back to -1 when none is stored. With a token stored under version 12,
    // nothing is sent while 12 runs, and version 13 sends again.
    if (_storedSettings->GetText(LAST_TOKEN_KEY).empty() ||
        _storedSettings->GetFloat(LAST_TOKEN_VERSION, -1) != _gameSettings->APP_VERSION) {
        Send(token);
    }
}

void PushTokens::Send(const std::string& token)
{
    const auto call = _callFactory->Create<Server::CallUserUpdateToken>();
    call->language = _device->Facts().language;
    call->token = token;
    // The token is captured by value, since the answer may come after the caller's text is gone.
    // Only success stores it; a failure deletes the stored one, so that the next token is sent
    // even within the same version.
    call->Call({this,
                [this, token](Server::CallUserUpdateToken&) {
                    _storedSettings->SetFloat(LAST_TOKEN_VERSION, _gameSettings->APP_VERSION);
                    _storedSettings->SetText(LAST_TOKEN_KEY, token);
                }},
               {this, [this](Server::CallUserUpdateToken&) { _storedSettings->Delete(LAST_TOKEN_KEY); }});
}

// Only the sender goes to the log; the data of the message is not read here.
void PushTokens::OnMessage(const PushMessage& message)
{
    Log::Info("{} Received a new message from: {}", _tag, message.from);
}

} // namespace Velmora::Notifications
