#pragma once

#include <concepts>
#include <string>
#include <string_view>

#include "engine/files/Json.h"
#include "engine/files/OrderedMap.h"

namespace Velmora {

/// A JSON object without a class of its own: members of any type, in the order of their first write.
class JsonObject {
public:
    JsonObject() = default;
    /// Throws JsonError where the text is no object or nested deeper than allowed.
    static JsonObject Parse(std::string_view text, int deepest = 32);

    template <class T>
    void Set(const std::string& name, const T& value)
    {
        if constexpr (std::convertible_to<const T&, std::string_view>) {
            _members[name] = WriteJson(std::string(std::string_view(value)));
        } else {
            _members[name] = WriteJson(value);
        }
    }
    /// The value is JSON already.
    void SetJson(const std::string& name, std::string json) { _members[name] = std::move(json); }

    /// False when the member is missing or null. Throws JsonError where it is of another type.
    template <class T>
    bool Read(const std::string& name, T& value) const
    {
        const auto member = _members.find(name);
        if (member == _members.end() || member->second == "null") {
            return false;
        }
        ReadJson(member->second, value);
        return true;
    }
    template <class T>
    T Get(const std::string& name, T otherwise = {}) const
    {
        Read(name, otherwise);
        return otherwise;
    }

    bool Has(const std::string& name) const { return _members.contains(name); }
    /// Each member's value as JSON.
    const OrderedMap<std::string>& Members() const { return _members; }
    std::string Text() const;

private:
    OrderedMap<std::string> _members;
};

} // namespace Velmora
