#pragma once

#include <functional>
#include <string>

namespace Velmora {
class Assets;
class Localization;
} // namespace Velmora

namespace Velmora::GameData {

/// What the server grants in one call: "grant" in server/limits.json.
constexpr int mostGems = 1000;

/// Reports every mistake in the files of the game's tables: misspelt keys, ids that no table has, missing
/// pictures, texts and constants, and numbers that the rules could not work with.
void CheckTables(Assets& assets, const Localization& texts,
                 const std::function<void(const std::string& problem)>& report);

} // namespace Velmora::GameData
