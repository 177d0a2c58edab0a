#pragma once

#include <algorithm>
#include <stdexcept>
#include <utility>
#include <vector>

#include "engine/base/Errors.h"
#include "engine/files/Json.h"

namespace Velmora {

/// A dictionary that content files fill: a list of keys, and beside it one of values. The keys may be
/// enumerations, the values scene objects. Made for a few dozen entries.
template <class Key, class Value>
class SerializableDictionary {
public:
    void Describe(Fields& fields)
    {
        fields("m_Keys", _keys)("m_Values", _values);
        Check();
    }

    std::size_t Count() const { return _keys.size(); }
    /// In the order in which they came.
    const std::vector<Key>& Keys() const { return _keys; }
    const std::vector<Value>& Values() const { return _values; }
    bool ContainsKey(const Key& key) const { return Find(key) != nullptr; }
    /// None for an unknown key.
    const Value* Find(const Key& key) const
    {
        const auto index = static_cast<std::size_t>(std::ranges::find(_keys, key) - _keys.begin());
        return index < _values.size() ? &_values[index] : nullptr;
    }
    /// The first key with this value. Throws std::out_of_range when there is none.
    const Key& KeyOf(const Value& value) const
    {
        const auto index = static_cast<std::size_t>(std::ranges::find(_values, value) - _values.begin());
        if (index >= std::min(_keys.size(), _values.size())) {
            throw std::out_of_range("no key has this value");
        }
        return _keys[index];
    }

    /// Throws ArgumentError for a key that is there already.
    void Add(Key key, Value value)
    {
        if (ContainsKey(key)) {
            throw ArgumentError("The key is there already", "key");
        }
        _keys.push_back(std::move(key));
        _values.push_back(std::move(value));
    }
    /// Adds or replaces.
    void Set(Key key, Value value)
    {
        if (const Value* known = Find(key)) {
            *const_cast<Value*>(known) = std::move(value);
        } else {
            Add(std::move(key), std::move(value));
        }
    }
    bool Remove(const Key& key)
    {
        const Value* known = Find(key);
        if (known) {
            const auto index = known - _values.data();
            _keys.erase(_keys.begin() + index);
            _values.erase(_values.begin() + index);
        }
        return known;
    }
    void Clear()
    {
        _keys.clear();
        _values.clear();
    }

private:
    /// Whoever goes on after a mistake finds the first value of a key that stands there twice. Nothing is cut
    /// off: the reader may still be about to fill it.
    void Check() const
    {
        bool isWhole = _keys.size() <= _values.size();
        for (std::size_t i = 0; i < _keys.size(); ++i) {
            isWhole = isWhole && std::ranges::find(_keys, _keys[i]) == _keys.begin() + i;
        }
        if (!isWhole) {
            throw JsonError("each key needs a value, and may stand there only once");
        }
    }

    // Side by side, and not in a map: the reader fills references in place once the whole file is read.
    std::vector<Key> _keys;
    std::vector<Value> _values;
};

} // namespace Velmora
