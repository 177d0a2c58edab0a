#pragma once

#include <fmt/format.h>

#include <algorithm>
#include <cstdint>
#include <vector>

#include "kernel/collections/CollectionErrors.h"
#include "server/clock/ServerClockPorts.h"

namespace Velmora {

/// Remembers of which things fetched data is at hand, whether all of it, and since when. What has expired
/// stays until it is updated or removed.
template <class T>
class ExpirablePartialUniqueList {
public:
    /// The duration is in seconds from the last update.
    ExpirablePartialUniqueList(const Server::ITimeProvider& timeProvider, std::int32_t expirationDuration)
        : _timeProvider(timeProvider), _expirationDuration(expirationDuration)
    {}

    /// Partial and just updated. Throws DuplicateItemException for one that is there already.
    void Add(const T& element) { Insert(Count(), element); }
    void Insert(std::size_t index, const T& element)
    {
        if (Contains(element)) {
            throw DuplicateItemException(fmt::format("Element {} is already present in list.", element));
        }
        _nodes.insert(_nodes.begin() + static_cast<std::ptrdiff_t>(index),
                      {element, _timeProvider.Time(), true});
    }
    /// False when it was not there.
    bool Remove(const T& element)
    {
        return std::erase_if(_nodes, [&](const Node& node) { return node.element == element; }) > 0;
    }
    void RemoveAt(std::size_t index) { _nodes.erase(_nodes.begin() + static_cast<std::ptrdiff_t>(index)); }
    void Clear() { _nodes.clear(); }
    bool Contains(const T& element) const { return IndexOf(element) >= 0; }
    /// -1 when it is not there.
    int IndexOf(const T& element) const
    {
        const auto node = std::ranges::find(_nodes, element, &Node::element);
        return node == _nodes.end() ? -1 : static_cast<int>(node - _nodes.begin());
    }
    std::size_t Count() const { return _nodes.size(); }
    const T& operator[](std::size_t index) const { return _nodes.at(index).element; }

    // These throw ItemNotFoundException for an element that is not there.

    bool IsExpired(const T& element) const { return CalculateTimeToExpire(element) <= 0; }
    std::int32_t CalculateTimeToExpire(const T& element) const
    {
        return LastUpdateTime(element) + _expirationDuration - _timeProvider.Time();
    }
    std::int32_t LastUpdateTime(const T& element) const { return Find(element).lastUpdateTime; }
    void SetAsUpdated(const T& element) { Find(element).lastUpdateTime = _timeProvider.Time(); }
    bool IsComplete(const T& element) const { return !Find(element).isPartial; }
    void SetAsPartial(const T& element) { Find(element).isPartial = true; }
    void SetAsComplete(const T& element) { Find(element).isPartial = false; }

private:
    struct Node {
        T element;
        std::int32_t lastUpdateTime;
        bool isPartial;
    };

    const Node& Find(const T& element) const
    {
        const int index = IndexOf(element);
        if (index < 0) {
            throw ItemNotFoundException(fmt::format("Element {} is not present in collection.", element));
        }
        return _nodes[static_cast<std::size_t>(index)];
    }
    Node& Find(const T& element) { return const_cast<Node&>(std::as_const(*this).Find(element)); }

    const Server::ITimeProvider& _timeProvider;
    std::int32_t _expirationDuration;
    std::vector<Node> _nodes;
};

} // namespace Velmora
