/*
 * Reads and writes JSON through small records whose Describe lists their fields once for both
 * directions. Most tests read one text after another into the same record, to show what a later
 * text overwrites, clears or leaves alone. The rest check that numbers survive a round trip and
 * that errors name the path to the wrong value.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "engine/base/Errors.h"
#include "engine/files/Json.h"
#include "engine/files/OrderedMap.h"
#include "engine/files/Reactive.h"

namespace Velmora {
namespace {

enum class Kind { None = -1, Chest };
// Overloaded on the enum type; the value passed in is not used. The names are the spellings in the
// JSON text.
EnumNames NamesOf(Kind)
{
    static constexpr EnumName names[]{{"NONE", -1}, {"CHEST", 0}};
    return names;
}

struct Worker {
    std::string id;
    int level = 1;

    // The order of the calls is the order of the fields in the written text.
    void Describe(Fields& fields) { fields("id", id)("level", level); }
};

struct Building {
    std::int64_t stored = 0;
    float speed = 0.1f;
    Kind kind = Kind::None;
    Worker owner;
    std::vector<Worker> workers;
    OrderedMap<Worker> byId;
    std::chrono::sys_seconds founded;

    void Describe(Fields& fields)
    {
        fields("stored", stored)("speed", speed)("kind", kind)("owner", owner)("workers", workers);
        fields("byId", byId);
        fields("founded", founded);
    }
};

TEST(Json, IsReadIntoWhatIsThere)
{
    Building building;
    ReadJson(
        R"({ "speed": 2, "owner": { "id": "Ada", "level": 5 }, "workers": [{ "id": "a", "level": 7 }, {}],
                  "byId": { "z": { "level": 3 }, "a": {} } })",
        building);
    // Others may hold a pointer to an entry, so merging a second text and adding "m" must not move
    // "z".
    const Worker* first = &building.byId["z"];
    // Records and maps are merged: the owner keeps "Ada" and only the level becomes 6. Lists are
    // built anew: "b" has the default level 1, not the 7 that stood in its place.
    ReadJson(R"({ "unknown": [1], "owner": { "level": 6 }, "workers": [{ "id": "b" }],
                  "byId": { "a": { "level": 5 }, "m": { "id": "new" } } })",
             building);
    EXPECT_EQ(&building.byId["z"], first) << "others hold it";
    EXPECT_EQ(
        WriteJson(building),
        R"({"stored":0,"speed":2,"kind":"NONE","owner":{"id":"Ada","level":6},)"
        R"("workers":[{"id":"b","level":1}],)"
        R"("byId":{"z":{"id":"","level":3},"a":{"id":"","level":5},"m":{"id":"new","level":1}},"founded":0})");
}

TEST(Json, NumbersComeBackAsTheyWere)
{
    Building building;
    building.stored = 9007199254740993; // more than a double can tell apart
    // Must be written as the shortest text that gives the same float, 0.7, and not with the digits
    // it has as a double.
    building.speed = 0.7f;
    const std::string text = WriteJson(building);
    EXPECT_NE(text.find(R"("stored":9007199254740993,"speed":0.7,)"), text.npos);
    Building read;
    ReadJson(text, read);
    EXPECT_EQ(read.stored, building.stored);
    EXPECT_EQ(read.speed, building.speed);
}

struct Player {
    double money = 5;
    std::string clan;
    Reactive<std::string> nick;
    std::string campaign;
    std::optional<Worker> helper;
    Vec2 position{1.5f, -2};
    std::chrono::sys_seconds birth;
    OrderedMap<Worker> sales;
    // Player is still incomplete here, so OrderedMap must not need the size of its values when it
    // is declared.
    OrderedMap<Player> friends;

    void Describe(Fields& fields)
    {
        // KeptOnNull applies to campaign alone: a null leaves it as it was, while clan and nick
        // are emptied.
        fields("money", money)("clan", clan)("nick", nick).KeptOnNull("campaign", campaign);
        // Replaced makes a text that names sales drop the old entries, where friends are merged.
        fields("helper", helper)("position", position)("birth", birth).Replaced("sales", sales);
        fields("friends", friends);
    }
};

TEST(Json, NullClearsTextsAndOptionalRecordsButNothingInMaps)
{
    Player player;
    const auto read = [&](const char* text) { ReadJson(text, player); };
    read(
        R"({ "clan": "A", "nick": "N", "campaign": "B", "helper": {}, "friends": { "x": { "clan": "C", "helper": {} } } })");
    // At the top, null empties texts and drops the helper but leaves numbers and positions alone.
    // Inside a map entry null changes nothing: "x" keeps its clan and helper and takes only the 7.
    // A null entry such as "z" is not added, so two friends remain.
    read(R"({ "money": null, "clan": null, "nick": null, "campaign": null, "helper": null, "position": null,
              "friends": { "x": { "clan": null, "money": 7, "helper": null }, "y": {}, "z": null } })");
    EXPECT_EQ(player.money, 5);
    EXPECT_EQ(player.clan, "");
    EXPECT_EQ(player.nick.Get(), "");
    EXPECT_EQ(player.campaign, "B");
    EXPECT_FALSE(player.helper);
    EXPECT_EQ(player.position.y, -2);
    EXPECT_EQ(player.friends["x"].clan, "C");
    EXPECT_EQ(player.friends["x"].money, 7);
    EXPECT_TRUE(player.friends["x"].helper);
    EXPECT_EQ(player.friends.size(), 2u);
}

TEST(Json, SomeMapsAreReplaced)
{
    Player player;
    ReadJson(R"({ "sales": { "a": { "level": 3 }, "b": {} } })", player);
    ReadJson(R"({ "sales": { "a": {} } })", player);
    EXPECT_EQ(player.sales.size(), 1u);
    EXPECT_EQ(player.sales["a"].level, 1);
    ReadJson("{}", player);
    EXPECT_EQ(player.sales.size(), 1u) << "only a text that names it replaces it";
}

TEST(Json, MoneyWithoutEndSurvives)
{
    Player player;
    player.birth = std::chrono::sys_seconds(std::chrono::seconds(30));
    player.position.x = INFINITY;
    // JSON has no numbers for infinity and NaN, yet they must come back; a third and 1e300 test
    // precision and range.
    for (const double money : {HUGE_VAL, -HUGE_VAL, std::nan(""), 1.0 / 3, 1e300}) {
        player.money = money;
        Player read;
        ReadJson(WriteJson(player), read);
        // NaN is unequal even to itself, so it needs a test of its own.
        EXPECT_TRUE(read.money == money || (std::isnan(money) && std::isnan(read.money))) << money;
        EXPECT_EQ(read.birth, player.birth);
        EXPECT_EQ(read.position, player.position);
    }
    // The loop ended with 1e300, so that is the money in this text.
    EXPECT_EQ(WriteJson(player), R"({"money":1e+300,"clan":"","nick":"","campaign":"","helper":null,)"
                                 R"("position":{"x":"Infinity","y":-2},"birth":30,"sales":{},"friends":{}})");
    // 30 seconds less an hour is 3570 seconds before 1970, and such a time can't be written.
    player.birth -= std::chrono::hours(1);
    EXPECT_THROW(WriteJson(player), ArgumentRangeError);
}

TEST(Json, SaysWhereAValueIsWrong)
{
    // Each message begins with the path, with list positions counted from 0: the second worker is
    // workers/1. 3000000000 fails because an int ends at 2147483647.
    const std::pair<const char*, const char*> cases[] = {
        {R"({ "workers": [{}, { "level": "high" }] })", "workers/1/level: \"high\" is no number"},
        {R"({ "byId": { "a": { "level": 3000000000 } } })",
         "byId/a/level: 3000000000 is no whole number of this size"},
        {R"({ "kind": "CHEAP" })", "kind: \"CHEAP\" is no member of {NONE, CHEST} (did you mean \"CHEST\"?)"},
        {R"({ "owner": [] })", "owner: [] is no record"},
        {R"({ "founded": "1970-01-01" })",
         "founded: Unexpected token parsing date. Expected Integer, got string."},
    };
    for (const auto& [text, problem] : cases) {
        Building building;
        try {
            ReadJson(text, building);
            // Reached only if reading did not throw.
            ADD_FAILURE() << text;
        } catch (const JsonError& error) {
            EXPECT_STREQ(error.what(), problem);
        }
    }
    Building building;
    EXPECT_THROW(ReadJson("{", building), JsonError);
}

} // namespace
} // namespace Velmora
