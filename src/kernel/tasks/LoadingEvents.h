#pragma once

#include <string>

#include "kernel/messaging/IMessageBus.h"

namespace Velmora {

/// A task graph starts. Times are in seconds since the start of the process.
struct LoadingStartEvent : IMessageBusEvent {
    float startTime = 0;
};

/// All boot tasks of a graph have completed.
struct LoadingEndEvent : IMessageBusEvent {
    float endTime = 0;
    float delta = 0;
    std::string scene;
};

/// The player leaves a scene for good: what was fetched for it may go. Scene changes don't say so by
/// themselves.
struct ExitSceneEvent : IMessageBusEvent {};

} // namespace Velmora
