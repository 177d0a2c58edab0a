#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace Velmora {

/// The known word that a misspelt one most likely means; empty when none is near.
std::string NearestWord(std::string_view word, const std::vector<std::string_view>& known);

/// " (did you mean "Icon"?)" or nothing, for the end of a complaint.
std::string Suggestion(std::string_view word, const std::vector<std::string_view>& known);

} // namespace Velmora
