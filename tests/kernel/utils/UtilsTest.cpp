/*
 * Checks small independent helpers: level tables, developer shortcuts, alerts, word splitting,
 * ids, dates and colours. Each test builds the few objects it needs itself, without an engine.
 * Where a helper only logs, a listener counts the lines; where it depends on time or chance, the
 * clock is set and the random source is seeded.
 */
#include <gtest/gtest.h>

#include "engine/base/Clock.h"
#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/files/StoredSettings.h"
#include "engine/scene/Assets.h"
#include "engine/scene/Localization.h"
#include "engine/scene/Types.h"
#include "kernel/enums/Enums.h"
#include "kernel/utils/ColorLibrary.h"
#include "kernel/utils/Colors.h"
#include "kernel/utils/Dates.h"
#include "kernel/utils/EditorInput.h"
#include "kernel/utils/Levels.h"
#include "kernel/utils/NativeAlert.h"
#include "kernel/utils/Texts.h"
#include "kernel/utils/UnixTimestamp.h"

namespace Velmora {
namespace {

// Levels count from 1, so level 3 is the last entry and 7 falls back on it. Level 0 gives a
// default value, negative ones the first entry, and an empty table gives 0 for each level tried.
// SafeGet takes an index from 0 instead and clamps at both ends.
TEST(Levels, BeyondTheTableTheLastEntryCounts)
{
    const std::vector<int> table{10, 20, 30};
    const std::vector<std::pair<int, int>> cases{{1, 10}, {3, 30}, {7, 30}, {0, 0}, {-2, 10}};
    for (const auto& [level, expected] : cases) {
        EXPECT_EQ(GetByLevel(table, level), expected) << level;
        EXPECT_EQ(GetByLevel(std::vector<int>(), level), 0) << level;
    }
    EXPECT_EQ(SafeGet(table, -1), 10);
    EXPECT_EQ(SafeGet(table, 5), 30);
}

// Holding or cancelling a key is followed by BeginFrame before the query, so that the new state
// belongs to the current frame.
TEST(EditorInput, OnlyDevelopersHaveAKeyForTheirShortcuts)
{
    for (const bool isDebugBuild : {true, false}) {
        DeviceFacts facts;
        facts.isDebugBuild = isDebugBuild;
        Input input;
        input.HoldAlt(true);
        input.BeginFrame();
        EXPECT_EQ(IsEditorInputPrefixPressed(Device(facts), input), isDebugBuild);
        input.CancelAll();
        input.BeginFrame();
        EXPECT_FALSE(IsEditorInputPrefixPressed(Device(facts), input));
    }
}

// The callbacks fail the test if called, so showing an alert must not answer it. The assets are
// empty, which makes every text lookup log a line of its own besides the two "ShowAlert" lines.
TEST(NativeAlert, OnlySaysThatItWasAskedFor)
{
    Types types;
    Assets assets(types, {});
    StoredSettings stored;
    const Localization texts(assets, stored, "English");
    int alerts = 0, others = 0;
    const Log::Listening listening(
        [&](LogLevel, const std::string& line) { ++(line == "ShowAlert" ? alerts : others); });
    NativeAlert::ShowDisconnectionAlert(texts, NativeAlert::Answer([] { FAIL(); }));
    NativeAlert::ShowQuitAlert(texts, Callback<void(bool)>([](bool) { FAIL(); }));
    EXPECT_EQ(alerts, 2);
    EXPECT_EQ(others, 7) << "each of its texts is missing here";
}

TEST(Texts, WordsAreSeparated)
{
    // A capital begins a new word and a blank becomes a single underscore, but the two-letter "aB"
    // stays whole.
    const std::vector<std::pair<const char*, const char*>> cases{{"Level Up Reward", "Level_Up_Reward"},
                                                                 {"levelUpReward", "level_Up_Reward"},
                                                                 {"A", "A"},
                                                                 {"aB", "aB"}};
    for (const auto& [text, expected] : cases) {
        EXPECT_EQ(ToDashSeparated(text), expected);
    }
    EXPECT_THROW(ToDashSeparated(""), ArgumentError);
    // An empty entry keeps its place between the separators, whereas an empty list is an error.
    EXPECT_EQ(ToReadableString({"a", "", "b"}, ", "), "a, , b");
    EXPECT_THROW(ToReadableString({}, ", "), InvalidOperationError);
}

TEST(Texts, MembersAreFoundByNameOnly)
{
    EXPECT_EQ(ToEnum("chest", eReward::NONE), eReward::CHEST);
    EXPECT_EQ(ToEnum("Chest", eReward::NONE), eReward::CHEST);
    // A number in text form isn't taken as the value of a member; the fallback comes back instead.
    EXPECT_EQ(ToEnum("4", eReward::NONE), eReward::NONE);
}

TEST(Texts, IdsHoldTheTimeAndANumber)
{
    Clock clock(Clock::Mode::Stepped);
    // The clock is set in milliseconds, while the id holds seconds: "ID", ten digits and a dash
    // make 13 characters. The number after them has 6 to 10 more. Time doesn't move between the
    // two ids, so that number alone has to tell them apart.
    clock.SetUtc(1700000000000, std::chrono::seconds(0));
    Random random(1);
    const std::string id = GenerateNewId(clock, random);
    EXPECT_EQ(id.substr(0, 13), "ID1700000000-");
    EXPECT_TRUE(id.size() >= 19 && id.size() <= 23) << id;
    EXPECT_NE(GenerateNewId(clock, random), id);

    const std::string guid = NewGuid();
    EXPECT_EQ(guid.size(), 32u);
    EXPECT_EQ(guid.find_first_not_of("0123456789abcdef"), guid.npos) << guid;
    EXPECT_NE(NewGuid(), guid);
}

// The result is midnight of the last such day, counting the day itself. A Sunday in a week that
// begins on Monday therefore goes back six days, from the 27th to the 21st.
TEST(Dates, WeeksBeginOnTheGivenDay)
{
    using namespace std::chrono;
    const auto wednesday = sys_days(2026y / December / 23) + 10h + 30min;
    const auto sunday = sys_days(2026y / December / 27) + 1h;
    EXPECT_EQ(StartOfWeek(wednesday, Monday), sys_days(2026y / December / 21));
    EXPECT_EQ(StartOfWeek(sunday, Monday), sys_days(2026y / December / 21));
    EXPECT_EQ(StartOfWeek(sunday, Sunday), sys_days(2026y / December / 27));
    EXPECT_EQ(ToTimestamp(ToDate(2147483647)), 2147483647);
    // The year 2300 lies beyond 32 bits of seconds, and the half second is cut off.
    EXPECT_EQ(UnixTimestampFromDateTime(sys_days(2300y / January / 1) + 1500ms), 10'413'792'001);
}

// Six digits without a sign in front: reading accepts both cases, writing uses capitals and leaves
// out the alpha.
TEST(Colors, AreWrittenInHexadecimal)
{
    EXPECT_EQ(ColorToHex({1, 0, 0, 1}), "FF0000");
    EXPECT_EQ(ColorToHex(HexToRGB("1a2B3c")), "1A2B3C");
    for (const char* text : {"12345", "12x456", "#123456"}) {
        EXPECT_THROW(HexToRGB(text), ArgumentError) << text;
    }
}

TEST(Colors, DifferAsMuchAsTheyLook)
{
    const Color white{1, 1, 1, 1}, black{0, 0, 0, 1}, red{1, 0, 0, 1}, orange{1, 0.3f, 0, 1};
    // 765 is 3 * 255, the full difference in each of the three channels. ColorDistance has another
    // scale, on which black and white are about 100 apart.
    EXPECT_EQ(Distance(white, black), 765);
    EXPECT_NEAR(RGBToXYZ(red).x, 41.24f, 0.01f);
    EXPECT_NEAR(XYZToCIE_LAB(RGBToXYZ(red)).A, 80.1f, 0.1f);
    EXPECT_NEAR(ColorDistance(white, black), 100, 0.1f);
    EXPECT_EQ(ColorDistance(red, red), 0);
    EXPECT_LT(ColorDistance(red, orange), ColorDistance(red, white));
}

// When a name occurs twice the first entry wins. Names are case-sensitive, and an unknown one
// gives a default colour.
TEST(Colors, TheFirstEntryOfALibraryCounts)
{
    ColorLibrary library;
    library.colors = {{"gems", {0, 1, 0, 1}}, {"gems", {1, 0, 0, 1}}};
    EXPECT_EQ(library.GetAssociatedColor("gems"), (Color{0, 1, 0, 1}));
    EXPECT_EQ(library.GetAssociatedColor("Gems"), Color());
}

} // namespace
} // namespace Velmora
