#pragma once

#include <fmt/format.h>

#include <algorithm>
#include <cstdint>
#include <stdexcept>
#include <vector>

#include "server/clock/ServerClockPorts.h"

namespace Velmora {

class DuplicateItemException : public std::logic_error {
public:
    using std::logic_error::logic_error;
};

class ItemNotFoundException : public std::logic_error {
public:
    using std::logic_error::logic_error;
};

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
    void Add(const T& element)
    {
        if (Contains(element)) {
            throw DuplicateItemException(fmt::format("Element {} is already present in list.", element));
        }
        _nodes.push_back({element, _timeProvider.Time(), true});
    }
    /// False when it was not there.
    bool Remove(const T& element)
    {
        return std::erase_if(_nodes, [&](const Node& node) { return node.element == element; }) > 0;
    }
    void Clear() { _nodes.clear(); }
    bool Contains(const T& element) const { return std::ranges::count(_nodes, element, &Node::element) > 0; }
    std::size_t Count() const { return _nodes.size(); }
    const T& operator[](std::size_t index) const { return _nodes.at(index).element; }

    // These throw ItemNotFoundException for an element that is not there.

    bool IsExpired(const T& element) const { return CalculateTimeToExpire(element) <= 0; }
    std::int32_t CalculateTimeToExpire(const T& element) const
    {
        return Find(element).lastUpdateTime + _expirationDuration - _timeProvider.Time();
    }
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
        const auto node = std::ranges::find(_nodes, element, &Node::element);
        if (node == _nodes.end()) {
            throw ItemNotFoundException(fmt::format("Element {} is not present in collection.", element));
        }
        return *node;
    }
    Node& Find(const T& element) { return const_cast<Node&>(std::as_const(*this).Find(element)); }

    const Server::ITimeProvider& _timeProvider;
    std::int32_t _expirationDuration;
    std::vector<Node> _nodes;
};

} // namespace Velmora
