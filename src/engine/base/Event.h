#pragma once

#include <algorithm>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/base/Log.h"

namespace Velmora {

/// Calls everyone who subscribed, in that order. Handlers may come and go meanwhile: new ones have their turn
/// the next time. One that throws is logged and does not keep the others from their call.
template <class... Arguments>
class Event {
public:
    using Handler = Delegate<void(Arguments...)>;

    void Add(const Handler& handler) { _handlers.push_back(handler); }
    void Remove(const Handler& handler)
    {
        const auto found = std::find(_handlers.begin(), _handlers.end(), handler);
        if (found != _handlers.end()) {
            *found = Handler(); // erased when nobody walks the list
            Tidy();
        }
    }
    void Clear()
    {
        std::fill(_handlers.begin(), _handlers.end(), Handler());
        Tidy();
    }

    void operator()(Arguments... arguments)
    {
        ++_depth;
        for (std::size_t i = 0, count = _handlers.size(); i < count; ++i) {
            try {
                const Handler handler = _handlers[i];
                handler(arguments...);
            } catch (const std::exception& exception) {
                Log::Exception("A handler of an event", exception);
            }
        }
        --_depth;
        Tidy();
    }

private:
    void Tidy()
    {
        if (_depth == 0) {
            std::erase_if(_handlers, [](const Handler& handler) { return !handler; });
        }
    }

    std::vector<Handler> _handlers;
    int _depth = 0;
};

} // namespace Velmora
