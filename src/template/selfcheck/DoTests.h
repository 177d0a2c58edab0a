#pragma once

#include <filesystem>

namespace Velmora::Rules {

/// Runs the checks of the building rules over the numbers in the folder and prints the report. Whether all
/// hold.
bool DoTests(const std::filesystem::path& fixtures);

} // namespace Velmora::Rules
