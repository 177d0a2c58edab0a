#pragma once

#include <string>
#include <string_view>

namespace Velmora {

/// What a culture puts between and around the digits of a number.
struct NumberMarks {
    std::string point = ".";
    std::string group = ",";
    std::string minus = "-";
    int firstGroup = 3;
    int laterGroups = 3;
    std::string beforePercentage;
    std::string afterPercentage = "%";
};

/// Writes a number, given as fmt writes it, in one of the formats that `Culture::Format` knows. Throws
/// ArgumentError for other formats.
std::string WriteDecimal(std::string_view number, std::string_view format, const NumberMarks& marks);

} // namespace Velmora
