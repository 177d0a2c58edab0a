#pragma once

#include <tsl/ordered_map.h>

#include <string>

#include "engine/files/Fields.h"

namespace Velmora {

/// A map from text that keeps the order of insertion. Records of tables, saves and server answers use no
/// other.
template <class T>
using OrderedMap = tsl::ordered_map<std::string, T>;

template <class T>
struct FieldTypeFor<OrderedMap<T>> {
    using Map = OrderedMap<T>;
    static constexpr MapAccess access{
        &FieldTypeOf<T>,
        [](const void* map) { return static_cast<const Map*>(map)->size(); },
        [](const void* map, std::size_t index) -> const std::string& {
            return static_cast<const Map*>(map)->nth(index)->first;
        },
        [](void* map, std::size_t index) -> void* { return &static_cast<Map*>(map)->nth(index).value(); },
        [](void* map, const std::string& key) -> void* { return &(*static_cast<Map*>(map))[key]; },
        [](void* map) { static_cast<Map*>(map)->clear(); }};
    static constexpr FieldType value{.kind = FieldType::Kind::Map, .copy = CopyField<Map>, .map = &access};
};

} // namespace Velmora
