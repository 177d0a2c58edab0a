/*
 * Turns the text of a server variable into a typed value and falls back to the caller's default
 * when that fails. Each getter first lets IsOfType compare the stored type with the one it serves
 * and parses only on a match, so a mismatch is logged without the parser being reached. The sprite
 * getter parses nothing: it hands out the picture that SetFinalImage stored beforehand.
 */
#include "data/player/GameVariable.h"

#include <cstdlib>
#include <optional>

#include "engine/base/InvariantText.h"
#include "engine/base/Log.h"
#include "engine/files/Fields.h"

namespace Velmora::GameData {
namespace {

/// "2024-05-01 09:30". The hour is one of a clock face, whose 12 is the start of the day.
std::optional<std::chrono::sys_seconds> ParseDate(const std::string& text)
{
    constexpr std::string_view pattern = "0000-00-00 00:00";
    if (text.size() != pattern.size()) {
        return std::nullopt;
    }
    for (std::size_t i = 0; i < pattern.size(); ++i) {
        // A 0 in the pattern stands for any digit and the other characters for themselves, so the
        // conversions below meet nothing but digits.
        if (pattern[i] == '0' ? text[i] < '0' || text[i] > '9' : text[i] != pattern[i]) {
            return std::nullopt;
        }
    }
    const auto part = [&](std::size_t start, std::size_t size) {
        return std::atoi(text.substr(start, size).c_str());
    };
    const std::chrono::year_month_day day(std::chrono::year(part(0, 4)),
                                          std::chrono::month(static_cast<unsigned>(part(5, 2))),
                                          std::chrono::day(static_cast<unsigned>(part(8, 2))));
    const int hour = part(11, 2), minute = part(14, 2);
    // Digits alone don't make a date: ok() refuses 2024-02-30, and the hours 00 and 13 to 99 are
    // refused here.
    if (!day.ok() || hour < 1 || hour > 12 || minute > 59) {
        return std::nullopt;
    }
    // 12:30 becomes 00:30, since 12 % 12 is 0, while 09:30 stays 09:30.
    return std::chrono::sys_days(day) + std::chrono::hours(hour % 12) + std::chrono::minutes(minute);
}

} // namespace

void GameVariableModel::Describe(Fields& fields)
{
    fields("name", Name)("type", Type)("value", Value);
}

bool GameVariableModel::IsOfType(const char* type, const char* wanted) const
{
    // The comparison is exact, letter case included.
    if (Type != type) {
        Log::Error("Trying to read {} as an {} variable, it's of type {}. Returning default value", Name,
                   wanted, Type);
    }
    return Type == type;
}

template <class T, class Parsed>
T GameVariableModel::ParsedOr(const Parsed& parsed, T defaultValue) const
{
    if (!parsed) {
        Log::Error("Unable to parse server value for {}, returning provided default value.", Name);
    }
    return parsed ? *parsed : defaultValue;
}

std::int64_t GameVariableModel::GetAsLong(std::int64_t defaultValue) const
{
    return IsOfType(TYPE_LONG, "int") ? ParsedOr(ParseWhole(Value), defaultValue) : defaultValue;
}

std::string GameVariableModel::GetAsString(const std::string& defaultValue) const
{
    return IsOfType(TYPE_STRING, "string") ? Value : defaultValue;
}

std::chrono::sys_seconds GameVariableModel::GetAsDateTime(std::chrono::sys_seconds defaultValue) const
{
    return IsOfType(TYPE_DATETIME, "DateTime") ? ParsedOr(ParseDate(Value), defaultValue) : defaultValue;
}

double GameVariableModel::GetAsDouble(double defaultValue) const
{
    return IsOfType(TYPE_FLOAT, "double") ? ParsedOr(ParseNumber(Value), defaultValue) : defaultValue;
}

std::shared_ptr<Sprite> GameVariableModel::GetAsSprite(const std::shared_ptr<Sprite>& defaultValue) const
{
    if (!IsOfType(TYPE_IMAGE, "sprite")) {
        return defaultValue;
    }
    // The text of an image is only a path, so until its picture has been set a read ends here with
    // the default.
    if (!_finalImage) {
        Log::Error("Unable to download image for {}, returning provided default value.", Name);
    }
    return _finalImage ? _finalImage : defaultValue;
}

} // namespace Velmora::GameData
