#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Enum.h"

namespace Velmora {

class Clock;
class Random;

/// A name for what is made on this device: "ID1700000000-123456".
std::string GenerateNewId(const Clock& clock, Random& random);

/// 32 hexadecimal digits for what appears in the game and is told apart for ever: "WORKER-" and these.
std::string NewGuid();

/// "Level Up Reward" becomes "Level_Up_Reward", "levelUpReward" becomes "level_Up_Reward". The text must not
/// be empty.
std::string ToDashSeparated(std::string_view text);

/// The elements, joined by the separator. There must be one at least.
std::string ToReadableString(const std::vector<std::string>& elements, std::string_view separator);

std::optional<int> FindMember(EnumNames names, std::string_view text);

/// The member that is named exactly so, or so in capitals, or so in small letters.
template <class E>
E ToEnum(std::string_view text, E defaultValue)
{
    const std::optional<int> member = FindMember(NamesOf(E{}), text);
    return member ? static_cast<E>(*member) : defaultValue;
}

} // namespace Velmora
