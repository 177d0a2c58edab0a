#pragma once

#include <functional>
#include <string>

namespace Velmora {
class Assets;
}

namespace Velmora::GameData {

/// Reports every mistake in the files of the game's tables: misspelt keys, ids that no table has, missing
/// pictures and constants, and numbers that the rules could not work with.
void CheckTables(Assets& assets, const std::function<void(const std::string& problem)>& report);

} // namespace Velmora::GameData
