#pragma once

#include "kernel/messaging/IMessageBus.h"

namespace Velmora::Server {

/// The server refused what the game has already done: their states no longer match, so the game restarts.
struct SyncErrorEvent : IMessageBusEvent {
    int ErrorCode = 0;
};

/// The player could not be logged in, or another device has taken the account over.
struct LoginErrorEvent : IMessageBusEvent {
    LoginErrorEvent(int callResult, int code) : result(callResult), errorCode(code) {}
    int result;
    /// One of `ErrorCodes`.
    int errorCode;
};

/// Another device has taken the account over: the player goes on there.
struct AnotherDeviceEvent : IMessageBusEvent {};

/// The player is logged in, and the game's data is there.
struct LoginOkEvent : IMessageBusEvent {};

/// Follows the login or registration, when all that belongs to it is done.
struct EventUserLoaded : IMessageBusEvent {};

/// Asks the services of messages from outside for their token.
struct EventRequestToken : IMessageBusEvent {};

} // namespace Velmora::Server
