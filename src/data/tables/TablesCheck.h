#pragma once

#include <functional>
#include <initializer_list>
#include <string>

namespace Velmora {
class Assets;
class Localization;
} // namespace Velmora

namespace Velmora::GameData {

class OstGameStaticModel;

/// What the server grants in one call: "grant" in server/limits.json.
constexpr int mostGems = 1000;

/// Reports every mistake in the files of the game's tables: misspelt keys, ids that no table has, missing
/// pictures, texts and constants, and numbers that the rules could not work with.
void CheckTables(Assets& assets, const Localization& texts,
                 const std::function<void(const std::string& problem)>& report);

/// Reads what can be read of these tables. `CheckTables` reports the rest.
void ReadTables(const Assets& assets, std::initializer_list<const char*> tables, OstGameStaticModel& read);
/// " (did you mean "GEMS"?)" or nothing, for a word that names no reward.
std::string SuggestReward(const std::string& word, const OstGameStaticModel& tables);

} // namespace Velmora::GameData
