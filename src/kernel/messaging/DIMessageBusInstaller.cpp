/*
 * Binds the bus, then a controller that takes as its local bus whatever the container returns for
 * IMessageBus.
 */
#include "kernel/messaging/DIMessageBusInstaller.h"

#include "kernel/messaging/MessageBusController.h"

namespace Velmora {

void DIMessageBusInstaller::InstallBindings(Container& container)
{
    container.SingleAtOnce<MessageBus, IMessageBus>();
    container.SingleAtOnce<MessageBusController, IMessageBusGlobalSubscriber>(
        [](Container& bound) { return std::make_unique<MessageBusController>(bound.Get<IMessageBus>()); });
}

} // namespace Velmora
