/*
 * Reads JSON text into described structures, writes them back and checks what survives. Each
 * structure lists its fields in one Describe that serves both directions, so the names and their
 * order there are also those of the written text, and error messages build their paths from the
 * same names.
 */
#include <gtest/gtest.h>

#include "engine/Json.h"
#include "engine/OrderedMap.h"

namespace Velmora {
namespace {

enum class Kind { None = -1, Chest };
EnumNames NamesOf(Kind)
{
    // Static, so that the table outlives the call that hands it out.
    static constexpr EnumName names[]{{"NONE", -1}, {"CHEST", 0}};
    return names;
}

struct Worker {
    std::string id;
    int level = 1;

    void Describe(Fields& fields) { fields("id", id)("level", level); }
};

struct Building {
    std::int64_t stored = 0;
    float speed = 0.1f;
    Kind kind = Kind::None;
    Worker owner;
    std::vector<Worker> workers;
    OrderedMap<Worker> byId;

    void Describe(Fields& fields)
    {
        fields("stored", stored)("speed", speed)("kind", kind)("owner", owner)("workers", workers)("byId",
                                                                                                   byId);
    }
};

TEST(Json, IsReadIntoWhatIsThere)
{
    Building building;
    ReadJson(
        R"({ "speed": 2, "owner": { "id": "Ada", "level": 5 }, "workers": [{ "id": "a", "level": 7 }, {}],
                  "byId": { "z": { "level": 3 }, "a": {} } })",
        building);
    const Worker* first = &building.byId["z"];
    // This reading goes into the same object. Records and maps keep what the text does not
    // mention, so the owner stays "Ada" and "z" keeps level 3. The list is replaced: its one
    // worker has level 1 again, not the 7 read before. The unknown name is skipped.
    ReadJson(R"({ "unknown": [1], "owner": { "level": 6 }, "workers": [{ "id": "b" }],
                  "byId": { "a": { "level": 5 }, "m": { "id": "new" } } })",
             building);
    EXPECT_EQ(&building.byId["z"], first) << "others hold it";
    EXPECT_EQ(WriteJson(building),
              R"({"stored":0,"speed":2,"kind":"NONE","owner":{"id":"Ada","level":6},)"
              R"("workers":[{"id":"b","level":1}],)"
              R"("byId":{"z":{"id":"","level":3},"a":{"id":"","level":5},"m":{"id":"new","level":1}}})");
}

TEST(Json, NumbersComeBackAsTheyWere)
{
    Building building;
    building.stored = 9007199254740993; // more than a double can tell apart
    // As a double this value would be written as 0.69999998..., so the text must carry just the
    // digits that a float needs.
    building.speed = 0.7f;
    const std::string text = WriteJson(building);
    EXPECT_NE(text.find(R"("stored":9007199254740993,"speed":0.7,)"), text.npos);
    Building read;
    ReadJson(text, read);
    EXPECT_EQ(read.stored, building.stored);
    EXPECT_EQ(read.speed, building.speed);
}

TEST(Json, SaysWhereAValueIsWrong)
{
    const std::pair<const char*, const char*> cases[] = {
        {R"({ "workers": [{}, { "level": "high" }] })", "workers/1/level: \"high\" is no number"},
        {R"({ "byId": { "a": { "level": 3000000000 } } })",
         "byId/a/level: 3000000000 is no whole number of this size"},
        {R"({ "kind": "CHEAP" })", "kind: \"CHEAP\" is no member of {NONE, CHEST}"},
        {R"({ "owner": [] })", "owner: [] is no record"},
    };
    // A path names list elements by their index from 0 and map entries by their key. The
    // 3000000000 is refused because level is an int, which ends at 2147483647.
    for (const auto& [text, problem] : cases) {
        Building building;
        try {
            ReadJson(text, building);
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
