/*
 * Checks how amounts, remaining times, durations and bonuses become text, and how strings are
 * packed and unpacked. The fixture wires the formatters to one pair of cultures and one
 * localization, whose unit names come from a small JSON file it writes first. The tests are mostly
 * tables that dwell on the edges: where a unit changes, rounding, negative, infinite and undefined
 * numbers.
 */
#include <limits>

#include "engine/base/Crypto.h"
#include "engine/base/Culture.h"
#include "engine/files/StoredSettings.h"
#include "engine/scene/Localization.h"
#include "kernel/texts/AmountTexts.h"
#include "kernel/texts/FormatUtils.h"
#include "kernel/texts/TimeFormatter.h"
#include "kernel/texts/ZipWrapper.h"
#include "support/EngineTest.h"

namespace Velmora {
namespace {

constexpr double infinite = std::numeric_limits<double>::infinity();
// Every ordered comparison with it is false, so a simple range check would let it through; each
// formatter needs an answer for it.
constexpr double notANumber = std::numeric_limits<double>::quiet_NaN();

class TextsTest : public EngineTest {
protected:
    // Runs while the fixture's members are being initialised: it writes the file and then hands
    // over the assets, so the texts exist before the localization is built on them.
    Assets& WriteUnits()
    {
        Write("texts/COMMON/units.json",
              R"({ "CM_SECOND_SHORT": { "EN": "s" }, "CM_MINUTE_SHORT": { "EN": "m" },
                   "CM_HOUR_SHORT": { "EN": "h" }, "CM_DAY_SHORT": { "EN": "d" }, "CM_A_LOT": { "EN": "a lot" } })");
        return GetEngine().GetAssets();
    }

    // Members are initialised in the order of their declaration, and each one below takes
    // references to those above, so the order can't be changed freely.
    StoredSettings settings;
    Cultures cultures{"en-US", "English"};
    Localization localization{WriteUnits(), settings, "English"};
    UnitUtils units{cultures};
    ExtensionsUtil offers{cultures, localization};
    TimeFormatter times{localization};
    FormatUtils formats{cultures, times};
};

TEST_F(TextsTest, WriteAmountsWithTheirUnit)
{
    // Amounts below 100,000 and negative ones are written in full, with an empty unit after the
    // blank. The unit is chosen before rounding: 999,999 is 999.999 K and becomes "1,000.00 K",
    // and only the narrow form moves on to "1.00 M". The narrow form keeps three digits beside a
    // one-letter unit ("25.6 B") but two beside a longer one ("26 AA"). AY stands for 1e87, so
    // 1e90 gives 1,000 of it.
    const struct {
        double amount;
        const char* text;
        const char* withoutDecimals;
        const char* narrow;
    } cases[] = {
        {0, "0 ", "0 ", "0 "},
        {12345.6, "12,346 ", "12,346 ", "12,346 "},
        {99999.4, "99,999 ", "99,999 ", "99,999 "},
        {100000, "100.00 K", "100 K", "100 K"},
        {123456, "123.46 K", "123 K", "123 K"},
        {999999, "1,000.00 K", "1,000 K", "1.00 M"},
        {1e6, "1.00 M", "1 M", "1.00 M"},
        {1234567890, "1.23 B", "1 B", "1.23 B"},
        {2.56e10, "25.60 B", "26 B", "25.6 B"},
        {1e15, "1.00 AA", "1 AA", "1.0 AA"},
        {2.56e16, "25.60 AA", "26 AA", "26 AA"},
        {1e90, "1,000.00 AY", "1,000 AY", "1,000 AY"},
        {-5e6, "-5,000,000 ", "-5,000,000 ", "-5,000,000 "},
        {1e300, "∞ ", "∞ ", "∞ "},
        {infinite, "∞ ", "∞ ", "∞ "},
        {notANumber, "NaN ", "NaN ", "NaN "},
    };
    for (const auto& [amount, text, withoutDecimals, narrow] : cases) {
        EXPECT_EQ(units.ToUnitReadableValue(amount), text);
        EXPECT_EQ(units.ToUnitReadableValueNoDecimals(amount), withoutDecimals);
        EXPECT_EQ(units.ToNarrowValue(amount), narrow);
    }
    // The index is the power of a thousand: 1000 to the third is 1e9, a "B".
    EXPECT_EQ(UnitUtils::GetUnitShortName(3), "B");
}

// The last row tells the two cultures apart: amounts in full follow the language ("1.235 "), those
// with a unit follow the culture ("1.24 M"). Halves round up, so 1234.5 becomes 1,235. French
// groups digits with a narrow no-break space.
TEST_F(TextsTest, WriteAmountsInTwoCultures)
{
    for (const auto& [culture, language, small, large] :
         std::initializer_list<std::array<const char*, 4>>{{"en-US", "English", "1,235 ", "1.24 M"},
                                                           {"de-DE", "German", "1.235 ", "1,24 M"},
                                                           {"es-ES", "Spanish", "1.235 ", "1,24 M"},
                                                           {"fr-FR", "French", "1\u202f235 ", "1,24 M"},
                                                           {"en-US", "Spanish", "1.235 ", "1.24 M"}}) {
        const Cultures both(culture, language);
        EXPECT_EQ(UnitUtils(both).ToUnitReadableValue(1234.5), small) << culture << language;
        EXPECT_EQ(UnitUtils(both).ToUnitReadableValue(1.235e6), large) << culture << language;
    }
}

// Offers switch to units later than other amounts: 99,999,999 is still written in full, while
// 123,456,789 becomes 123 and "M". Number and unit come back separately. From 1e123 on the
// localized "a lot" takes the place of the number and the unit is empty. Negative amounts never
// get a unit.
TEST_F(TextsTest, WriteWhatOffersHoldWithOtherUnits)
{
    const struct {
        double amount;
        const char* number;
        const char* unit;
    } cases[] = {{99999999, "99,999,999", ""}, {123456789, "123", "M"}, {4.2e12, "4", "T"},
                 {5e120, "5", "Nt"},           {1e123, "a lot", ""},    {infinite, "a lot", ""},
                 {-1e9, "-1,000,000,000", ""}};
    for (const auto& [amount, number, unit] : cases) {
        const ShortAmount text = offers.ToShortNoDecimalsUnit(amount);
        EXPECT_EQ(text.number, number);
        EXPECT_EQ(text.unit, unit) << number;
    }
}

// Short times are shown in coarse steps, so 3.2 seconds read "5s" and 25 read "20s". Smaller parts
// are cut rather than rounded once hours are shown: 3659 is 1h and 59s and gives "1h", one second
// more gives "1h 1m". Negative and undefined times count as zero, and those too large to count as
// infinite.
TEST_F(TextsTest, WriteTheTimeThatIsLeft)
{
    for (const auto& [seconds, text] :
         std::initializer_list<std::pair<double, const char*>>{{0, "0s"},
                                                               {-3, "0s"},
                                                               {notANumber, "0s"},
                                                               {3.2, "5s"},
                                                               {4.5, "10s"},
                                                               {7, "10s"},
                                                               {25, "20s"},
                                                               {59.5, "1m"},
                                                               {3599, "59m"},
                                                               {3659, "1h"},
                                                               {3660, "1h 1m"},
                                                               {86400, "1d"},
                                                               {90000, "1d 1h"},
                                                               {infinite, "∞"},
                                                               {1e30, "∞"}}) {
        EXPECT_EQ(times.FormatTimeLeft(static_cast<float>(seconds)), text) << seconds;
    }
}

// Zero units are skipped without using up the allowed number: 3605.9 is 1h 0m 5.9s and gives "1h
// 5s", its fraction cut. A count of -1 sets no limit, so 90061 shows all four units. If nothing is
// left above the lowest unit, that unit is written with a zero, as in "0m".
TEST_F(TextsTest, WriteDurationsWithoutTheUnitsThatAreZero)
{
    const struct {
        double seconds;
        int units;
        TIME_UNIT lowest;
        bool isReduced;
        const char* text;
    } cases[] = {
        {3605.9, 2, TIME_UNIT::SECOND, false, "1h 5s"},
        {0, 2, TIME_UNIT::SECOND, false, "0s"},
        {90, 1, TIME_UNIT::SECOND, true, "1<size=75%>m</size>"},
        {90061, -1, TIME_UNIT::SECOND, false, "1d 1h 1m 1s"},
        {59, 2, TIME_UNIT::MINUTE, false, "0m"},
        {notANumber, 2, TIME_UNIT::SECOND, false, "0s"},
        {infinite, 2, TIME_UNIT::SECOND, false, "∞"},
    };
    for (const auto& [seconds, count, lowest, isReduced, text] : cases) {
        EXPECT_EQ(times.ToShortReadableTime(seconds, count, lowest, TIME_UNIT::DAY, isReduced), text);
    }
}

// The kind of bonus decides the form: a share as percent, a plain number, seconds taken off with a
// minus, or a factor. French usually puts a blank before the percent sign, which the last case
// rules out.
TEST_F(TextsTest, WriteABonusInItsOwnWay)
{
    EXPECT_EQ(formats.ToBonusValue(0.25f, eBonus::OBSTACLE_PROFITS), "+25%");
    EXPECT_EQ(formats.ToBonusValue(3, eBonus::MAX_WORKERS), "+3");
    EXPECT_EQ(formats.ToBonusValue(20, eBonus::WORKER_SPAWN_TIME), "-20<size=75%>s</size>");
    EXPECT_EQ(formats.ToBonusValue(2, eBonus::WORKER_PRICE), "<size=80%>x</size>2");
    EXPECT_EQ(formats.ToBonusValue(1.5f, eBonus::WORKER_PRICE), "<size=80%>x</size>1.5");
    const Cultures french("fr-FR", "French");
    EXPECT_EQ(FormatUtils(french, times).ToBonusValue(0.25f, eBonus::WORKER_DPS), "+25%")
        << "no blank of any kind";
}

// Whatever can't be unpacked comes back unchanged, so the caller gets no error. An empty string
// still packs to something that isn't empty and unpacks to an empty one again.
TEST(ZipWrapperTest, GivesBackWhatItCannotRead)
{
    const std::string text = R"({"name":"Ático ✓"})";
    EXPECT_EQ(ZipWrapper::DecompressToString(ZipWrapper::CompressString(text)), text);
    EXPECT_FALSE(ZipWrapper::CompressString("").empty());
    EXPECT_EQ(ZipWrapper::DecompressToString(ZipWrapper::CompressString("")), "");
    EXPECT_LT(ZipWrapper::CompressString(std::string(100000, 'x')).size(), 1000u);
    EXPECT_EQ(ZipWrapper::DecompressToString(text), text) << "old saves were stored as they are";
    // The first is valid Base64 around bytes that were never packed; the second is packed text
    // that breaks off after 12 characters.
    for (const std::string& damaged :
         {ToBase64("no stream"), ZipWrapper::CompressString(text).substr(0, 12)}) {
        EXPECT_EQ(ZipWrapper::DecompressToString(damaged), damaged);
    }
    // 65 << 20 is 65 MiB of zeros, which pack very small. Unpacking gives up on that size and
    // returns the packed text.
    const std::string bomb = ZipWrapper::CompressString(std::string(65 << 20, '\0'));
    EXPECT_EQ(ZipWrapper::DecompressToString(bomb), bomb) << "a few bytes must not fill the memory";
}

} // namespace
} // namespace Velmora
