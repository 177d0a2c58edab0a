#pragma once

#include "kernel/messaging/MessageBus.h"

namespace Velmora {

/// Publishes to a private global bus first and then to the main one, and subscribes to either.
class MessageBusController final : public IMessageBusGlobalSubscriber {
public:
    explicit MessageBusController(IMessageBus& localBus) : _localBus(localBus) {}

    void ClearLocalBus() { _localBus.Dispose(); }
    void Dispose() override;

private:
    IMessageBus& GlobalBus() override { return _globalBus; }
    void Add(std::type_index type, const AnyDelegate& handler) override { _localBus.Add(type, handler); }
    void Remove(std::type_index type, const AnyDelegate& handler) override
    {
        _localBus.Remove(type, handler);
    }
    void Publish(std::type_index type, Caller call, const void* event) override;

    MessageBus _globalBus;
    IMessageBus& _localBus;
};

} // namespace Velmora
