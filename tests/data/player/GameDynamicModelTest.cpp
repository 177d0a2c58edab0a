/*
 * Tests how the player's model takes in server replies, one JSON text after another into the same
 * object. Records are updated in place, so pointers and subscriptions taken earlier go on working,
 * while some lists are replaced by what the reply holds. The tests also follow which changes a
 * subscriber hears of and how typed game variables fall back to a default.
 */
#include <gtest/gtest.h>

#include "data/player/GameDynamicModel.h"
#include "engine/base/Log.h"
#include "engine/files/Json.h"

namespace Velmora::GameData {
namespace {

TEST(GameDynamicModelTest, RepliesChangeTheRecordsThatOthersHold)
{
    GameDynamicModel model;
    ReadJson(R"({ "buildings": { "B1": { "id": "B1", "level": 1 }, "B2": {} }, "items": { "I": {} },
                  "sales": { "S1": {}, "S2": {} }, "main_player": { "level": 3 },
                  "inbox": { "messages": { "M": {} } } })",
             model);
    const BuildingDynamicModel* building = model.buildings.Find("B1");
    int level = 0;
    const Subscription subscription = model.GetMainCharacter()->level.Subscribe(
        Reactive<int>::Subscriber([&](const int& value) { level = value; }));
    // The second reply tries each rule of merging: buildings and items keep what it leaves out, a
    // null id changes nothing, but sales and inbox messages not listed are dropped. The new
    // buildings make the collection grow while a pointer to B1 is held.
    ReadJson(
        R"({ "buildings": { "B1": { "level": 2, "id": null }, "B3": {}, "B4": {}, "B5": {} }, "items": {},
                  "sales": { "S2": {} }, "characters": { "MAIN_PLAYER": { "level": 4 } }, "inbox": {} })",
        model);
    EXPECT_EQ(model.buildings.Find("B1"), building);
    EXPECT_EQ(building->level, 2);
    EXPECT_EQ(building->id, "B1");
    EXPECT_EQ(model.buildings.Size(), 5u);
    EXPECT_TRUE(model.items.Has("I"));
    EXPECT_FALSE(model.sales.Has("S1")) << "what the server no longer lists is over";
    EXPECT_TRUE(model.inbox.messages.empty());
    // The first reply filled the character through main_player, this one through characters under
    // MAIN_PLAYER. Both reach the same record, so its subscriber hears the 4.
    EXPECT_EQ(level, 4);
    // main_player stands before the id that says who it is, yet its level must land on EVA: the
    // order within a reply doesn't matter.
    ReadJson(R"({ "main_player": { "level": 9 }, "main_player_id": "EVA", "characters": { "EVA": {} } })",
             model);
    EXPECT_EQ(model.characters.Find("EVA")->level.Get(), 9);
    EXPECT_EQ(model.GetProgressLevel("none"), -1);
    EXPECT_THROW(
        ReadJson(R"({ "inventories": { "BAG": { "slots": [{ "position": 2 }, { "position": 2 }] } } })",
                 model),
        JsonError)
        << "one place can't hold two items";
    model.Clear();
    EXPECT_EQ(model.GetMainCharacter(), nullptr);
}

TEST(GameDynamicModelTest, WhoWatchesANumberHearsOnlyOfItsChanges)
{
    GameDynamicModel model;
    std::string heard;
    const auto hear = [&](const int& count) { heard += std::to_string(count) + ' '; };
    model.inbox.SubscribeToClaimed(Reactive<int>::Subscriber(hear));
    model.friends.friendsCount.Subscribe(Reactive<int>::Subscriber(hear));
    for (const char* reply :
         {R"({ "inbox": { "message_count": 2 }, "friends": { "friendsCount": 5 } })",
          R"({ "inbox": { "message_count": 2 }, "friends": { "friendsCount": 6 } })", R"({ "inbox": {} })"}) {
        ReadJson(reply, model);
        heard += "| ";
    }
    // The two zeros come from subscribing, which reports the current value at once. The first
    // reply brings 2 and 5; in the second the 2 is unchanged and only 6 is heard; in the third the
    // empty inbox falls back to 0, while friends, not mentioned, stay silent.
    EXPECT_EQ(heard, "0 0 2 5 | 6 | 0 | ");
}

TEST(GameVariableTest, ReadsWhatItsTypeSaysAndElseGivesTheDefault)
{
    std::string log;
    const Log::Listening listening([&](LogLevel, const std::string& line) { log = line; });
    GameDynamicModel model;
    ReadJson(R"({ "gameVariables": {
        "whole": { "name": "whole", "type": "long", "value": " 42 " }, "broken": { "type": "long", "value": "4.2" },
        "share": { "type": "float", "value": "1,234.5" }, "text": { "name": "text", "type": "string", "value": "x" },
        "morning": { "type": "datetime", "value": "2024-05-01 09:30" },
        "noon": { "type": "datetime", "value": "2024-05-01 12:30" },
        "afternoon": { "type": "datetime", "value": "2024-05-01 13:30" } } })",
             model);
    EXPECT_EQ(model.GetVariableLong("whole", 1), 42);
    EXPECT_EQ(model.GetVariableLong("unknown", 1), 1);
    EXPECT_EQ(log, "");
    // A long must be a whole number, so 4.2 gives the default and is not cut down to 4. Spaces
    // around 42 and the comma in 1,234.5 do no harm.
    EXPECT_EQ(model.GetVariableLong("broken", 1), 1);
    EXPECT_EQ(model.GetVariableDouble("share", 1), 1234.5);
    EXPECT_EQ(model.GetVariableLong("text", 1), 1);
    EXPECT_EQ(log, "Trying to read text as an int variable, it's of type string. Returning default value");
    using namespace std::chrono;
    constexpr sys_seconds day = sys_days(2024y / May / 1);
    EXPECT_EQ(model.GetVariableDateTime("morning", {}), day + 9h + 30min);
    // Hours are read as on a 12-hour clock without morning or afternoon: 12:30 becomes half past
    // midnight, and 13:30 is no valid hour and gives the default.
    EXPECT_EQ(model.GetVariableDateTime("noon", {}), day + 30min) << "the clock face's 12";
    EXPECT_EQ(model.GetVariableDateTime("afternoon", {}), sys_seconds());
    EXPECT_EQ(model.GetVariablesStartingWith("w").size(), 1u);
}

} // namespace
} // namespace Velmora::GameData
