#pragma once

#include "data/tables/Table.h"

namespace Velmora::GameData {

// Tables with a row for some levels only differ in what a row stands for.

/// The first row that reaches up to the level or beyond it; without one, the last row.
template <class T>
const T* RowReaching(const Table<T>& table, int level)
{
    const T* found = nullptr;
    for (const auto& [id, row] : table) {
        found = row.get();
        if (row->level >= level) {
            break;
        }
    }
    return found;
}

/// The last row that begins at the level or below it.
template <class T>
const T* RowSince(const Table<T>& table, int level)
{
    const T* found = nullptr;
    for (const auto& [id, row] : table) {
        if (row->level <= level) {
            found = row.get();
        }
    }
    return found;
}

} // namespace Velmora::GameData
