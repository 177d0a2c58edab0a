#pragma once

#include <fmt/format.h>

#include <set>
#include <utility>

#include "kernel/collections/CollectionErrors.h"

namespace Velmora {

/// Elements in their own order, each one once.
template <class T>
class BinaryTree {
public:
    bool IsEmpty() const { return _elements.empty(); }
    std::size_t Count() const { return _elements.size(); }

    /// Throws DuplicateItemException for one that is there already.
    void Insert(T data)
    {
        if (_elements.contains(data)) {
            throw DuplicateItemException(fmt::format("Duplicated item {}", data));
        }
        _elements.insert(std::move(data));
    }
    /// Throws ItemNotFoundException when it is not there.
    void Remove(const T& data)
    {
        if (_elements.erase(data) == 0) {
            throw ItemNotFoundException(fmt::format("Not found{}", data));
        }
    }
    /// Throws ItemNotFoundException for an empty tree.
    void RemoveMin()
    {
        if (IsEmpty()) {
            throw ItemNotFoundException("The tree is empty");
        }
        _elements.erase(_elements.begin());
    }
    void Clear() { _elements.clear(); }

    // An empty value when there is none.

    T Find(const T& data) const
    {
        const auto found = _elements.find(data);
        return found == _elements.end() ? T() : *found;
    }
    T FindMin() const { return IsEmpty() ? T() : *_elements.begin(); }
    T FindMax() const { return IsEmpty() ? T() : *_elements.rbegin(); }

private:
    std::set<T> _elements;
};

} // namespace Velmora
