#pragma once

#include <memory>
#include <unordered_map>
#include <vector>

#include "kernel/messaging/IMessageBus.h"

namespace Velmora {

/// The message bus that most of the game uses.
class MessageBus final : public IMessageBus {
public:
    template <class T>
    bool Contains() const
    {
        return _handlers.contains(typeid(T));
    }
    /// The number of event types that have handlers.
    std::size_t Count() const { return _handlers.size(); }
    void Clear() { _handlers.clear(); }
    /// Afterwards nobody can subscribe any more.
    void Dispose() override;

private:
    using Handlers = std::vector<AnyDelegate>;

    void Add(std::type_index type, const AnyDelegate& handler) override;
    void Remove(std::type_index type, const AnyDelegate& handler) override;
    void Publish(std::type_index type, Caller call, const void* event) override;
    static Handlers& ForWriting(std::shared_ptr<Handlers>& handlers);

    /// Shared with the dispatches that are running: they go on over the list as it was.
    std::unordered_map<std::type_index, std::shared_ptr<Handlers>> _handlers;
    bool _initialized = true;
};

} // namespace Velmora
