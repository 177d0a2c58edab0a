#pragma once

#include <fmt/core.h>

#include <chrono>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace Velmora {

/// How the people of one language and country write numbers and dates. Copies are cheap.
class Culture {
public:
    /// The invariant culture, which belongs to nobody and never changes: 1,234.5 and 12/31/2025.
    Culture();
    /// "es-ES". The names that operating systems use ("es_ES.UTF-8") are understood, too. An empty name gives
    /// the culture of this device.
    explicit Culture(std::string_view name);
    /// By the language's English name: "Spanish" gives that of Spain. None when no language has that name.
    static std::optional<Culture> OfLanguage(std::string_view englishName);

    const std::string& Name() const;

    /// "N2" groups the thousands and shows two decimals, "P0" makes a percentage of a fraction. Other formats
    /// are drawn: "00" fills up with zeros, "0.##" shows up to two decimals. Halves are rounded away from
    /// zero, as they stand in the number's shortest decimal form. The blank before a percent sign is a
    /// plain one.
    template <class Number>
    std::string Format(Number value, std::string_view format) const
    {
        return FormatDecimal(fmt::format("{}", value), format);
    }

    /// Date and time of day, in seconds since 1970 on the clock that is to be shown.
    std::string FormatDate(std::int64_t seconds) const;
    /// Seconds since 1970 in UTC of a date with or without a time of day. Day and month stand in the
    /// culture's order, unless the year comes first. The offset counts where the text names no time zone.
    std::optional<std::int64_t> ParseDate(std::string_view text, std::chrono::seconds offset) const;

private:
    struct Rules;
    std::string FormatDecimal(std::string_view number, std::string_view format) const;

    std::shared_ptr<const Rules> _rules;
};

/// What is a letter or a digit in any script, and the other characters that are kept, in their order.
std::string OnlyLettersAndDigits(std::string_view text, std::string_view otherKept);

/// The two cultures in which the game writes for the player.
class Cultures {
public:
    /// The name of the device's own culture, and its language in English. The culture may
    /// stay empty.
    Cultures(std::string_view deviceCulture, std::string_view deviceLanguage);

    /// The device's, until the game chooses another.
    const Culture& Current() const { return _current; }
    void SetCurrent(Culture culture) { _current = std::move(culture); }
    /// That of the device's language in its own country: Spain for a device in Mexico.
    const Culture& DeviceLanguage() const { return _deviceLanguage; }

private:
    Culture _current;
    Culture _deviceLanguage;
};

} // namespace Velmora
