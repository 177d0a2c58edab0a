/*
 * Checks how numbers and dates are written and read for a culture, and how the
 * language-independent text helpers behave. The tests mostly walk tables of inputs and expected
 * results, and print the input on failure so that the broken row can be found. Cultures are built
 * on the spot, from a name or by default, and share nothing between tests. Refusal takes two
 * forms: an unknown number format throws ArgumentError, while text that can't be read gives an
 * empty optional.
 */
#include <gtest/gtest.h>

#include <limits>

#include "engine/base/Culture.h"
#include "engine/base/Errors.h"
#include "engine/base/InvariantText.h"

namespace Velmora {
namespace {

using namespace std::chrono_literals;

TEST(CultureTest, WritesNumbersAsTheirReadersDo)
{
    // Grouping, decimal mark and the place of the percent sign depend on the culture: 1234567
    // becomes 12,34,567 in hi-IN, and tr-TR puts % in front. The five places of 0.##### are a
    // limit, not a minimum, so 12.5 gains no zeros and 1e-7 ends as a bare 0. The format 00 pads 7
    // to 07 but leaves 123 whole.
    const struct {
        const char* culture;
        double value;
        const char* format;
        const char* text;
    } cases[] = {
        {"en-US", 0, "N0", "0"},
        {"en-US", 12345.6, "N0", "12,346"},
        {"en-US", 99999.4, "N0", "99,999"},
        {"en-US", -5000000, "N0", "-5,000,000"},
        {"en-US", 1e20, "N0", "100,000,000,000,000,000,000"},
        {"en-US", 100, "N2", "100.00"},
        {"en-US", 0.25, "P0", "25%"},
        {"es-ES", 1234.5, "N2", "1.234,50"},
        {"es-ES", 0.25, "P0", "25 %"},
        {"de-CH", 1234567, "N0", "1’234’567"},
        {"hi-IN", 1234567, "N0", "12,34,567"},
        {"ar-EG", 1234, "N0", "1,234"},
        {"tr-TR", 0.25, "P0", "%25"},
        {"", 1e-7, "0.#####", "0"},
        {"", 0.0123456, "0.#####", "0.01235"},
        {"", 12.5, "0.#####", "12.5"},
        {"", 7, "00", "07"},
        {"", 123, "00", "123"},
    };
    for (const auto& [name, value, format, text] : cases) {
        // An empty name in the table selects the default constructor instead of being passed on as
        // a name.
        const Culture culture = *name ? Culture(name) : Culture();
        EXPECT_EQ(culture.Format(value, format), text) << name << ' ' << value << ' ' << format;
    }
}

TEST(CultureTest, RoundsHalvesOfTheShortestDecimalFormAwayFromZero)
{
    // The double nearest to 2.675 lies slightly below it, so rounding its exact binary value would
    // give 2.67. Rounding the shortest decimal that reads back as the same double gives 2.68. A
    // negative value that rounds to zero loses its sign: -0.4 becomes 0.
    const Culture culture;
    const struct {
        double value;
        const char* format;
        const char* text;
    } cases[] = {{0.5, "N0", "1"},      {1.5, "N0", "2"},       {2.5, "N0", "3"},       {-2.5, "N0", "-3"},
                 {0.4999, "N0", "0"},   {-0.4, "N0", "0"},      {999.5, "N0", "1,000"}, {2.675, "N2", "2.68"},
                 {0.005, "N2", "0.01"}, {0.0049, "N2", "0.00"}, {0.285, "P0", "29%"},   {0.05, "N0", "0"},
                 {9.995, "N2", "10.00"}};
    for (const auto& [value, format, text] : cases) {
        EXPECT_EQ(culture.Format(value, format), text) << value;
    }
    // Widened to double, this float is about 100.114998 and would round to 100.11, so the digits
    // must be taken from the float itself.
    EXPECT_EQ(culture.Format(100.115f, "N2"), "100.12") << "and not that of the double next to it";
    // This is 2^53 + 1, which a double can't hold; a detour through double would end in 992.
    EXPECT_EQ(culture.Format(std::int64_t(9007199254740993), "N0"), "9,007,199,254,740,993");
    EXPECT_EQ(culture.Format(-std::numeric_limits<double>::infinity(), "N0"), "-∞");
    EXPECT_EQ(culture.Format(std::numeric_limits<float>::quiet_NaN(), "N0"), "NaN");
}

TEST(CultureTest, RefusesFormatsThatItDoesNotKnow)
{
    for (const char* format : {"", "N", "Nx", "N-1", "X2", "{0}"}) {
        EXPECT_THROW(Culture().Format(1, format), ArgumentError) << format;
    }
}

TEST(CultureTest, UnderstandsTheNamesOfOperatingSystems)
{
    // The encoding after the dot is dropped, an underscore becomes a hyphen, the C locale counts
    // as en-US, and a bare language gets a region.
    for (const auto& [given, name] : std::initializer_list<std::pair<const char*, const char*>>{
             {"es_ES.UTF-8", "es-ES"}, {"C.UTF-8", "en-US"}, {"zh-TW", "zh-TW"}, {"pt", "pt-BR"}}) {
        EXPECT_EQ(Culture(given).Name(), name);
    }
}

TEST(CultureTest, ReadsDatesInTheOrderOfTheCulture)
{
    constexpr std::int64_t march1 = 1740787200; // 2025-03-01 in UTC
    // January 3 and March 1 are the two readings of 01/03/2025, so the result shows which part was
    // taken for the month. They are 57 days apart: 29 to February 1 and 28 more.
    constexpr std::int64_t january3 = march1 - 57 * 86400;
    const struct {
        const char* culture;
        const char* text;
        // How far local time is ahead of UTC. It is subtracted when the text names no zone, so
        // 10:00 with 1h is 09:00 UTC; a Z or +02:00 in the text takes precedence.
        std::chrono::seconds offset;
        // Empty where the text must be refused. There is no second try in another order:
        // 03/31/2025 fails in es-ES because there is no month 31.
        std::optional<std::int64_t> seconds;
    } cases[] = {
        {"es-ES", "01/03/2025 10:00:00", 0h, march1 + 10 * 3600},
        {"es-ES", "01/03/2025 10:00:00", 1h, march1 + 9 * 3600},
        {"es-ES", "01/03/2025 10:00:00Z", 1h, march1 + 10 * 3600},
        {"", "01/03/2025", 0h, january3},
        {"", "1/3/2025 12:30 AM", 0h, january3 + 1800},
        {"", "2025-03-01 00:00:00", 0h, march1},
        {"es-ES", "2025-03-01T02:00:00.125+02:00", 5h, march1},
        {"es-ES", "03/31/2025", 0h, std::nullopt},
        {"", "29/02/2025", 0h, std::nullopt},
        {"", "2025-257-01", 0h, std::nullopt},
        {"", "2025-03-01 24:00", 0h, std::nullopt},
        {"", "2025-03-01 10", 0h, std::nullopt},
        {"", "2025-03-01 10:00 or so", 0h, std::nullopt},
        {"", "soon", 0h, std::nullopt},
        {"", "", 0h, std::nullopt},
    };
    for (const auto& [name, text, offset, seconds] : cases) {
        const Culture culture = *name ? Culture(name) : Culture();
        EXPECT_EQ(culture.ParseDate(text, offset), seconds) << name << ' ' << text;
    }
    for (const char* name :
         {"en-US", "es-ES", "de-DE", "fr-FR", "ru-RU", "it-IT", "pt-BR", "ja-JP", "zh-CN"}) {
        const Culture culture(name);
        // 46805 seconds are 13:00:05, so the round trip fails if a culture loses the seconds or
        // the afternoon, or swaps day and month.
        EXPECT_EQ(culture.ParseDate(culture.FormatDate(january3 + 46805), 0h), january3 + 46805)
            << culture.FormatDate(january3 + 46805);
    }
}

TEST(CulturesTest, KeepTheDeviceLanguageApartFromWhatTheGameChooses)
{
    Cultures cultures("es_MX.UTF-8", "Spanish");
    EXPECT_EQ(cultures.Current().Name(), "es-MX");
    EXPECT_EQ(cultures.DeviceLanguage().Name(), "es-ES");
    // Replaces the current culture alone; the device language must go on writing 1.234.
    cultures.SetCurrent(Culture("en-US"));
    EXPECT_EQ(cultures.Current().Format(1234, "N0"), "1,234");
    EXPECT_EQ(cultures.DeviceLanguage().Format(1234, "N0"), "1.234");
    EXPECT_EQ(Cultures("zh-TW", "ChineseTraditional").DeviceLanguage().Name(), "zh-TW");
}

TEST(InvariantTextTest, ReadsNumbersWhateverTheLanguage)
{
    EXPECT_EQ(ToUpper("blueprints é"), "BLUEPRINTS É");
    EXPECT_EQ(ToLower("ID İ"), "id i̇");
    for (const auto& [text, number] :
         std::initializer_list<std::pair<const char*, std::optional<double>>>{{"1,234.5", 1234.5},
                                                                              {" 1e3 ", 1000},
                                                                              {"+1.5", 1.5},
                                                                              {"-.5", -0.5},
                                                                              {"1.5x", std::nullopt},
                                                                              {"", std::nullopt},
                                                                              {"inf", std::nullopt},
                                                                              {"1.2,3", std::nullopt}}) {
        // Commas are skipped before the decimal point but refused after it, spaces around the
        // number are ignored, and the whole text must be a number.
        EXPECT_EQ(ParseNumber(text), number) << text;
    }
    for (const auto& [text, number] :
         std::initializer_list<std::pair<const char*, std::optional<std::int64_t>>>{
             {" 42 ", 42},
             {"-7", -7},
             {"+7", 7},
             {"4.2", std::nullopt},
             {"+-7", std::nullopt},
             {" ", std::nullopt},
             {"9223372036854775808", std::nullopt}}) {
        // The last value is one more than a 64-bit integer can hold and must give nothing rather
        // than wrap around.
        EXPECT_EQ(ParseWhole(text), number) << text;
    }
    EXPECT_EQ(fmt::format("{} {} {}", 1.5f, 0.1, 2.0f), "1.5 0.1 2") << "the shortest form";
}

} // namespace
} // namespace Velmora
