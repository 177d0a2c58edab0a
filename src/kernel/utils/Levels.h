#pragma once

#include <algorithm>
#include <vector>

namespace Velmora {

/// The element at the nearest index that the list has; an empty value when it has none.
template <class List>
typename List::value_type SafeGet(const List& list, int index)
{
    return list.empty()
               ? typename List::value_type()
               : list[static_cast<std::size_t>(std::clamp(index, 0, static_cast<int>(list.size()) - 1))];
}

/// Levels count from 1.
inline int ConvertLevelToIndex(int level)
{
    return level < 0 ? 0 : level - 1;
}

/// The element for a level in a table that has one for each level: beyond its end the last one. An empty
/// value for level 0.
template <class T>
T GetByLevel(const std::vector<T>& list, int level)
{
    return level == 0 ? T() : SafeGet(list, ConvertLevelToIndex(level));
}

} // namespace Velmora
