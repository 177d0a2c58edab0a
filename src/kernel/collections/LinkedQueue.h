#pragma once

#include <algorithm>
#include <list>
#include <utility>

#include "engine/base/Errors.h"

namespace Velmora {

/// First come, first served, except that anybody may leave from the middle.
template <class T>
class LinkedQueue {
public:
    void Enqueue(T value) { _values.push_back(std::move(value)); }
    /// Throws for an empty queue, as does `Peek`.
    T Dequeue()
    {
        T first = Peek();
        _values.pop_front();
        return first;
    }
    const T& Peek() const
    {
        if (_values.empty()) {
            throw InvalidOperationError("The queue is empty");
        }
        return _values.front();
    }
    /// The first one that equals it. False when there is none.
    bool Remove(const T& value)
    {
        const auto found = std::ranges::find(_values, value);
        const bool isThere = found != _values.end();
        if (isThere) {
            _values.erase(found);
        }
        return isThere;
    }
    void Clear() { _values.clear(); }
    std::size_t Count() const { return _values.size(); }

private:
    std::list<T> _values;
};

} // namespace Velmora
