/*
 * Keeps a list of handlers for each event type and calls them on publishing. Lists are copied on
 * write: a running Publish shares its list, so Add and Remove change a fresh copy meanwhile and
 * the loop is not disturbed.
 */
#include "kernel/messaging/MessageBus.h"

#include <algorithm>

#include "engine/base/Errors.h"

namespace Velmora {

void MessageBus::Dispose()
{
    Clear();
    _initialized = false;
}

MessageBus::Handlers& MessageBus::ForWriting(std::shared_ptr<Handlers>& handlers)
{
    // A second owner means that a Publish is still walking over this list.
    if (handlers.use_count() > 1) {
        handlers = std::make_shared<Handlers>(*handlers);
    }
    return *handlers;
}

void MessageBus::Add(std::type_index type, const AnyDelegate& handler)
{
    if (!_initialized) {
        throw InvalidOperationError("the message bus has been disposed of");
    }
    std::shared_ptr<Handlers>& handlers = _handlers[type];
    if (!handlers) {
        handlers = std::make_shared<Handlers>();
    }
    ForWriting(handlers).push_back(handler);
}

void MessageBus::Remove(std::type_index type, const AnyDelegate& handler)
{
    const auto entry = _handlers.find(type);
    if (entry == _handlers.end()) {
        return;
    }
    Handlers& handlers = ForWriting(entry->second);
    const auto last = std::find(handlers.rbegin(), handlers.rend(), handler);
    if (last != handlers.rend()) {
        // Drops only the latest of equal handlers: from A, B, A, removing A leaves A, B. The step
        // by one is needed because base() points behind the reverse iterator's element.
        handlers.erase(std::next(last).base());
    }
    if (handlers.empty()) {
        // Keeps Contains and Count right, as they look only at the map's entries.
        _handlers.erase(entry);
    }
}

void MessageBus::Publish(std::type_index type, Caller call, const void* event)
{
    const auto entry = _handlers.find(type);
    if (entry == _handlers.end()) {
        return;
    }
    const std::shared_ptr<const Handlers> snapshot = entry->second;
    for (const AnyDelegate& handler : *snapshot) {
        bool hasFailed = !handler;
        try {
            call(handler, event);
        } catch (...) {
            hasFailed = true;
        }
        if (hasFailed) {
            Remove(type, handler);
        }
    }
}

} // namespace Velmora
