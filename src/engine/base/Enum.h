#pragma once

#include <optional>
#include <span>
#include <string>
#include <string_view>

namespace Velmora {

struct EnumName {
    const char* name;
    int value;
};
/// The members of an enumeration. An enumeration that content, tables or saves name offers them through a
/// function `EnumNames NamesOf(eResource)` beside it.
using EnumNames = std::span<const EnumName>;

enum class LetterCase { Exact, Ignore };

/// The member's value; a decimal integer stands for itself. None for any other text.
std::optional<int> ParseEnum(EnumNames names, std::string_view text, LetterCase letterCase);
/// The member's name, or the number where no member has it.
std::string EnumText(EnumNames names, int value);

template <class E>
E ParseEnum(std::string_view text, LetterCase letterCase, E otherwise)
{
    const std::optional<int> value = ParseEnum(NamesOf(E{}), text, letterCase);
    return value ? static_cast<E>(*value) : otherwise;
}

template <class E>
std::string EnumText(E value)
{
    return EnumText(NamesOf(E{}), static_cast<int>(value));
}

} // namespace Velmora
