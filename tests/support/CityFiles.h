#pragma once

#include <filesystem>

namespace Velmora {

/// Writes what `tools/play-city` gives the game's server: the city's tables, new players and prizes.
void WriteCityFiles(const std::filesystem::path& serverFolder);

} // namespace Velmora
