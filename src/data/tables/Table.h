#pragma once

#include <memory>
#include <string>

#include "engine/files/OrderedMap.h"

namespace Velmora::GameData {

/// Records by their id, in the order in which they came. A record that is read again stays the same object;
/// who may outlive it here, as after a removal or a login, shares it.
template <class T>
class Table {
public:
    Table() = default;
    Table(Table&&) noexcept = default;
    Table& operator=(Table&&) noexcept = default;

    /// None for an unknown id.
    T* Find(const std::string& id)
    {
        const auto found = _records.find(id);
        return found == _records.end() ? nullptr : found->second.get();
    }
    const T* Find(const std::string& id) const { return const_cast<Table*>(this)->Find(id); }
    /// The record itself, none for an unknown id.
    std::shared_ptr<T> Share(const std::string& id) const
    {
        const auto found = _records.find(id);
        return found == _records.end() ? nullptr : found->second;
    }
    /// Takes in a record that others hold, too, in place of the one that had its id.
    void Put(const std::string& id, std::shared_ptr<T> record) { _records[id] = std::move(record); }
    /// The record of the id, a new one if need be. Its own `id` need not stand in texts.
    T& Make(const std::string& id)
    {
        std::shared_ptr<T>& record = _records[id];
        if (!record) {
            record = std::make_shared<T>();
            if constexpr (requires { record->id = id; }) {
                record->id = id;
            }
        }
        return *record;
    }
    void Remove(const std::string& id) { _records.erase(id); }
    void Clear() { _records.clear(); }

    bool Has(const std::string& id) const { return _records.contains(id); }
    std::size_t Size() const { return _records.size(); }
    /// `for (const auto& [id, record] : table)`, with `record->level`.
    auto begin() const { return _records.begin(); }
    auto end() const { return _records.end(); }

private:
    friend struct FieldTypeFor<Table>;
    OrderedMap<std::shared_ptr<T>> _records;
};

} // namespace Velmora::GameData

namespace Velmora {

template <class T>
struct FieldTypeFor<GameData::Table<T>> {
    using Table = GameData::Table<T>;
    static constexpr MapAccess access{
        &FieldTypeOf<T>,
        [](const void* table) { return static_cast<const Table*>(table)->Size(); },
        [](const void* table, std::size_t index) -> const std::string& {
            return static_cast<const Table*>(table)->_records.nth(index)->first;
        },
        [](void* table, std::size_t index) -> void* {
            return static_cast<Table*>(table)->_records.nth(index)->second.get();
        },
        [](void* table, const std::string& id) -> void* { return &static_cast<Table*>(table)->Make(id); },
        [](void* table) { static_cast<Table*>(table)->Clear(); }};
    static constexpr FieldType value{.kind = FieldType::Kind::Map, .copy = nullptr, .map = &access};
};

} // namespace Velmora
