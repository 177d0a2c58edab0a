#pragma once

#include <vector>

#include "engine/base/Event.h"
#include "engine/base/Tracked.h"

namespace Velmora::UI {

/// What a menu or widget listens to while it is in use. It takes all its handlers back at once:
///
///     on(_closeButton, &BaseButton::onClick, {_listener, &IShopListener::OnCloseClicked});
class Subscriptions {
public:
    Subscriptions() = default;
    ~Subscriptions() { Clear(); }
    Subscriptions(const Subscriptions&) = delete;
    Subscriptions& operator=(const Subscriptions&) = delete;

    /// Nothing when the source is missing.
    template <class Source, class Base, class E>
    void operator()(const Ref<Source>& source, E Base::*event, const typename E::Handler& handler)
    {
        if (source) {
            E& target = source.Get()->*event;
            target.Add(handler);
            _entries.push_back(
                {Life(source.Get()), &target, handler, [](void* from, const AnyDelegate& added) {
                     static_cast<E*>(from)->Remove(typename E::Handler(added));
                 }});
        }
    }
    void Clear()
    {
        for (const Entry& entry : std::exchange(_entries, {})) {
            if (entry.source.IsAlive()) {
                entry.remove(entry.event, entry.handler);
            }
        }
    }

private:
    struct Entry {
        Life source;
        void* event;
        AnyDelegate handler;
        void (*remove)(void* event, const AnyDelegate& handler);
    };
    std::vector<Entry> _entries;
};

} // namespace Velmora::UI
