/*
 * Sends each event to its own global bus, then to the local bus, which it only refers to.
 */
#include "kernel/messaging/MessageBusController.h"

namespace Velmora {

void MessageBusController::Dispose()
{
    _globalBus.Dispose();
    _localBus.Dispose();
}

void MessageBusController::Publish(std::type_index type, Caller call, const void* event)
{
    // MessageBus declares Publish private; the friendship that allows this call is with
    // IMessageBus.
    static_cast<IMessageBus&>(_globalBus).Publish(type, call, event);
    _localBus.Publish(type, call, event);
}

} // namespace Velmora
