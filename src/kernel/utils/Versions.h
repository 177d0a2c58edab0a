#pragma once

#include <cstdlib>
#include <sstream>
#include <string>
#include <vector>

namespace Velmora {

/// Of two versions of the game, by numbers: "0.10" comes after "0.9".
inline bool IsNewerVersion(const std::string& version, const std::string& other)
{
    const auto numbersOf = [](const std::string& text) {
        std::istringstream rest(text);
        std::vector<int> numbers;
        for (std::string number; std::getline(rest, number, '.');) {
            numbers.push_back(std::atoi(number.c_str()));
        }
        return numbers;
    };
    return numbersOf(version) > numbersOf(other);
}

} // namespace Velmora
