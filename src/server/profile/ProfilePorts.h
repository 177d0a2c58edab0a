#pragma once

#include "kernel/messaging/IMessageBus.h"

namespace Velmora::Server {

/// The server refused what the game has already done: their states no longer match, so the game restarts.
struct SyncErrorEvent : IMessageBusEvent {
    int ErrorCode = 0;
};

} // namespace Velmora::Server
