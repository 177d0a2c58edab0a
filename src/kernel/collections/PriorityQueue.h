#pragma once

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <functional>
#include <string>
#include <utility>
#include <vector>

namespace Velmora {

/// Gives out first what a comparison puts first, however it came in. A copy goes its own way.
template <class T>
class PriorityQueue {
public:
    /// Negative when the first one comes out first.
    using Comparison = std::function<int(const T&, const T&)>;

    explicit PriorityQueue(Comparison comparison, std::size_t expectedSize = 0)
        : _comparison(std::move(comparison))
    {
        _heap.reserve(expectedSize);
    }

    std::size_t Length() const { return _heap.size(); }
    bool IsEmpty() const { return _heap.empty(); }

    PriorityQueue& Enqueue(T value)
    {
        std::size_t hole = _heap.size();
        _heap.push_back(std::move(value));
        for (; hole > 0 && IsBefore(hole, Parent(hole)); hole = Parent(hole)) {
            std::swap(_heap[hole], _heap[Parent(hole)]);
        }
        return *this;
    }
    PriorityQueue& EnqueueArray(const std::vector<T>& values)
    {
        for (const T& value : values) {
            Enqueue(value);
        }
        return *this;
    }
    /// An empty value when there is none.
    T Peek() const { return IsEmpty() ? T() : _heap.front(); }
    T Dequeue()
    {
        if (IsEmpty()) {
            return T();
        }
        std::swap(_heap.front(), _heap.back());
        T first = std::move(_heap.back());
        _heap.pop_back();
        Sink();
        return first;
    }
    void Clear() { _heap.clear(); }

    /// In the order in which they would come out.
    std::vector<T> ToArray() const
    {
        std::vector<T> values;
        for (PriorityQueue rest = *this; !rest.IsEmpty();) {
            values.push_back(rest.Dequeue());
        }
        return values;
    }
    std::string ToString() const { return fmt::format("[{}]", fmt::join(ToArray(), ",")); }

private:
    static std::size_t Parent(std::size_t place) { return (place - 1) / 2; }
    bool IsBefore(std::size_t a, std::size_t b) const { return _comparison(_heap[a], _heap[b]) < 0; }
    void Sink()
    {
        for (std::size_t place = 0, child = 1; child < _heap.size(); child = 2 * place + 1) {
            if (child + 1 < _heap.size() && IsBefore(child + 1, child)) {
                ++child;
            }
            if (!IsBefore(child, place)) {
                return;
            }
            std::swap(_heap[place], _heap[child]);
            place = child;
        }
    }

    Comparison _comparison;
    /// No element comes before its parent.
    std::vector<T> _heap;
};

} // namespace Velmora
