/*
 * Tests the server of the game: first the gate, which takes a command, a form and the time and
 * answers in JSON, then the database file beneath it. The gate tests log in with Enter, which
 * leaves user and session for the requests that With builds, and they change now, content or
 * session by hand to play late, repeated or rival calls. The database tests close the file at the
 * end of an inner scope or statement before they spoil it on disk, then open it again and look at
 * what came back.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include <cstring>
#include <random>

#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "server/settings/CryptUtils.h"
#include "support/GateTest.h"
#include "support/TemporaryFolder.h"

namespace Velmora::Backend {
namespace {

class CallGateTest : public GateTest {};

TEST_F(CallGateTest, TakesTheRequestThatTheProtocolShows)
{
    const std::string json =
        R"({"id_user":"index4f2a9c0d7b1e4c55a6f09e3d2c8b7a61","lang":"EN","country":"ES","IDFA":"desktop",)"
        R"("IDFV":"dev-1","version":0.1,"protocol_version":2,"os":"ANDROID","ts":3.25,"time_zone_diff":1})";
    // data2 signs exactly this text: it is the MD5 of the JSON followed by the signing key, as the
    // echo test below computes it. Whoever changes one character of json needs another value here.
    const JsonObject reply = JsonObject::Parse(gate.Answer(
        "User/Login", "data=" + UrlEncoded(json) + "&data2=ba6d8b09a058321a018ada5f593af37b", now));
    EXPECT_EQ(reply.Get<int>("result"), 1);
    EXPECT_EQ(reply.Get<int>("errorCode"), 99);
    EXPECT_EQ(reply.Get<int>("time_reference"), now);
}

TEST_F(CallGateTest, RefusesWhatItMustAndChangesNothing)
{
    Enter("phone");
    const std::string good = With(R"("currency":"gems","amount":5)");
    // The request itself is right and only its signature is wrong, which gives 10. The next one
    // breaks off inside a percent escape, which gives 11.
    EXPECT_EQ(JsonObject::Parse(gate.Answer("User/AddPremium", "data=" + UrlEncoded(good) + "&data2=no", now))
                  .Get<int>("errorCode"),
              10);
    EXPECT_EQ(JsonObject::Parse(gate.Answer("User/AddPremium", "data=%7", now)).Get<int>("errorCode"), 11);
    struct Case {
        const char* command;
        std::string json;
        int code;
    };
    // Ends where the name of the save belongs, so each case below adds its own name and what
    // follows it.
    const std::string saved = R"("force_save":true,"data_time":"1","body":"b","data_name":)";
    // Very deep nesting must be refused before it uses up the stack. In the echo case a comment
    // with a quote in it stands before the 100000 brackets, so a check that took the quote for the
    // start of a string would miss them. AddPremium takes its amount as a number, UsePremiumName
    // as text; 51 is one more than the player has and gives 802. 99999999999 does not fit into 32
    // bits, and 18446744073709551615 not even into a signed 64-bit number.
    const Case cases[]{
        {"User/AddPremium", "[]", 10},
        {"User/AddPremium", std::string(100'000, '{'), 11},
        {"echo", R"({"voice":"x","a":/*"*/)" + std::string(100'000, '[') + std::string(100'000, ']') + '}',
         11},
        {"User/AddPremium", R"({"session":7})", 11},
        {"User/AddPremium", R"({"session":"' OR 1=1 --","currency":"gems","amount":5})", 100},
        {"User/AddPremium", With(R"("currency":"gems")"), 11},
        {"User/AddPremium", With(R"("currency":"gems","amount":"5")"), 11},
        {"User/AddPremium", With(R"("currency":"gems","amount":99999999999)"), 11},
        {"User/AddPremium", With(R"("currency":"gems","amount":-1)"), 11},
        {"User/AddPremium", With(R"("currency":"gems","amount":1001)"), 11},
        {"User/AddPremium", With(R"("currency":"stars","amount":5)"), 902},
        {"User/AddPremium", With(R"("currency":"money","amount":5)"), 903},
        {"User/UsePremiumName", With(R"("currency":"gems","amount":"51")"), 802},
        {"Buy/InGame", With(R"("inGame":"x'; DROP TABLE players","purchaseContext":"")"), 801},
        {"Save/SaveData", With(saved + R"("../../x")"), 11},
        {"Save/SaveData", With(saved + R"("Save","ts":"now")"), 11},
        {"Save/LoadData", With(R"("data_name":"Save")"), 2},
        {"Progress/Set", With(R"("chapter":"../\n<x>","current_level":1)"), 11},
        {"Progress/Set", With(R"("chapter":12345,"current_level":1)"), 11},
        {"Progress/Set", With(R"("chapter":"A","current_level":18446744073709551615)"), 11},
        {"User/UpdateLink", With(R"("idUser":"","id":"","socialNetwork":"GooglePlay")"), 11},
        {"User/UpdateNick", With(R"("nick":"\n")"), 900},
        {"User/ChangeAvatar", With(R"("avatar":")" + std::string(5000, 'a') + '"'), 11},
        {"GameDataEvents/SendEvents", With(R"("analytics_events":5)"), 11},
        {"BuildingService/Create", With(R"("Id":"a","Time":"1","templateId":"b","spendResources":false)"),
         11},
        {"ChatService/GetHistory", With(R"("channel":"a")"), -1},
        {"No/Such", With(""), -1}};
    for (const Case& bad : cases) {
        const JsonObject reply = Send(bad.command, bad.json);
        // The start of the JSON is enough to tell the cases apart; some are over 100000 characters
        // long.
        EXPECT_EQ(reply.Get<int>("errorCode"), bad.code) << bad.command << ' ' << bad.json.substr(0, 100);
        EXPECT_NE(reply.Get<int>("result"), 1);
    }
    // A new player starts with 50 gems, so the calls above have neither given nor taken any.
    EXPECT_EQ(Gems(), 50);
}

TEST_F(CallGateTest, LetsNoGameInThatIsTooOld)
{
    // The required version itself must pass. Widened to double, 0.2f is a little more than 0.2, so
    // a comparison in double would refuse it.
    content.config.required_version = 0.2f;
    const std::string json = R"({"id_user":"x","lang":"EN","IDFA":"","IDFV":"a","version":)";
    EXPECT_EQ(Code("User/Login", json + "0.1}"), 12);
    EXPECT_EQ(Code("User/Login", json + "0.2}"), 400) << "now the player counts, who is unknown";
}

TEST_F(CallGateTest, DoesARepeatedCallOnce)
{
    Enter("phone");
    // Built once and sent three times, so the gate sees the same text each time. It must repeat
    // its first answer and take the gems once: 50 - 20 = 30.
    const std::string spend = With(R"("currency":"gems","amount":"20")");
    const std::string first = gate.Answer("User/UsePremiumName", Form(spend), now);
    EXPECT_EQ(gate.Answer("User/UsePremiumName", Form(spend), now), first);
    EXPECT_EQ(gate.Answer("User/UsePremiumName", Form(spend), now), first);
    EXPECT_EQ(Gems(), 30);
    // The box costs 30, which is just what is left.
    EXPECT_EQ(Code("Buy/InGame", With(R"("inGame":"BOX","purchaseContext":"")")), 99);
    EXPECT_EQ(Gems(), 0);
}

TEST_F(CallGateTest, CountsAChangeOfGemsOnceByItsNumberAndNotTooManyAnHour)
{
    Enter("phone");
    const auto add = [&](const char* number, int amount) {
        return Send("User/AddPremium",
                    With(fmt::format(R"("currency":"gems","amount":{},"number":"{}")", amount, number)))
            .Get<int>("result");
    };
    // The second call has the same number, so it is answered like the first but adds nothing: 50 +
    // 5 = 55.
    EXPECT_EQ(add("a", 5), 1);
    EXPECT_EQ(add("a", 5), 1);
    EXPECT_EQ(Gems(), 55);
    const char* payment = R"("currency":"gems","amount":"7","number":"b")";
    // A login lies between the two calls, so the number b has to be remembered beyond it. The
    // payment is taken once: 55 - 7 = 48.
    Send("User/UsePremiumName", With(payment));
    Enter("phone", user); // the answer was lost, and the game was started again
    Send("User/UsePremiumName", With(payment));
    EXPECT_EQ(Gems(), 48);
    content.limits.grantAnHour = 20;
    // 16 alone would fit into 20, but with the 5 from before it makes 21. An hour later those 5 no
    // longer count, and 48 + 16 = 64.
    EXPECT_EQ(add("c", 16), 20002);
    now += 3600;
    EXPECT_EQ(add("c", 16), 1) << "a refused one was not counted";
    EXPECT_EQ(Gems(), 64);
}

TEST_F(CallGateTest, CountsEachReceiptOnceAndForOnePlayer)
{
    content.inApps["GEMS_2"] = {.sku = "gems.2",
                                .resource1 = "gems",
                                .resource2 = "-",
                                .resource3 = "-",
                                .amount1 = 4500,
                                .amount2 = 0,
                                .amount3 = 0};
    Enter("phone");
    // Entering from the tablet makes user another player, so the first one is kept for the return.
    const std::string payer = user;
    const std::string good = Receipt("a", "gems.2");
    struct Case {
        const char* what;
        std::string receipt;
        const char* key;
        int code, gems;
    };
    const auto send = [&](const std::vector<Case>& cases) {
        for (const Case& sent : cases) {
            EXPECT_EQ(SendReceipt(sent.receipt, sent.key).Get<int>("errorCode"), sent.code) << sent.what;
            EXPECT_EQ(Gems(), sent.gems) << sent.what;
            // A day passes after each receipt, so a used one has to be remembered for longer than
            // the hour in which earned gems are limited.
            now += 24 * 3600;
        }
    };
    // The last number is what the player owns after the step. A wrong key or an unknown product
    // leaves the 50, and the good receipt makes 50 + 4500 = 4550. Sent again it gets the same 99
    // but adds nothing.
    send({{"altered", Receipt("a", "gems.5"), "another key", 11, 50},
          {"unknown product", Receipt("b", "gems.9"), "store's key", 800, 50},
          {"good, and more than play may bring", good, "store's key", 99, 4550},
          {"the same the next day", good, "store's key", 99, 4550}});
    Enter("tablet");
    send({{"copied by somebody else", good, "store's key", 11, 50}});
    EXPECT_EQ(Counted({"PAID_GEMS_2"}), "PAID_GEMS_2=0 ");
    Enter("phone", payer);
    // A receipt with another id pays again: 4550 + 4500 = 9050.
    send({{"the next payment", Receipt("c", "gems.2"), "store's key", 99, 9050}});
    // Two payments at 4.99 make 9.98. Paid gems count as bought, 2 * 4500 = 9000, and not as
    // earned.
    EXPECT_EQ(Counted({"PAID_GEMS_2", "TOTAL_PURCHASES", "TOTAL_USD", "BOUGHT_gems", "EARNED_gems"}),
              "PAID_GEMS_2=2 TOTAL_PURCHASES=2 TOTAL_USD=9.98 BOUGHT_gems=9000 EARNED_gems=0 ");
    EXPECT_EQ(JsonObject::Parse(
                  CallGate(database, content, keys)
                      .Answer("Buy/InApp",
                              Form(With(fmt::format(R"("receipt":{},"signature":"{}","purchaseContext":"")",
                                                    WriteJson(good), HmacSha256Hex(good, "")))),
                              now))
                  .Get<int>("errorCode"),
              11)
        << "who has no key believes nobody";
}

TEST_F(CallGateTest, CountsAPurchaseInTheGameOnlyWhenItTookGems)
{
    ReadJson(R"({ "FREE": { "resource": "money", "amount": 1 } })", content.inGames);
    Enter("phone");
    // The first box takes 30 of the 50 gems, so the second finds only 20 and fails. FREE is priced
    // in money, so it is not counted as paid.
    for (const char* id : {"BOX", "FREE", "BOX"}) {
        Send("Buy/InGame", With(fmt::format(R"("inGame":"{}","purchaseContext":"")", id)));
    }
    EXPECT_EQ(Counted({"PAID_BOX", "PAID_FREE"}), "PAID_BOX=1 PAID_FREE=0 ") << "50 gems pay for one box";
}

TEST_F(CallGateTest, ItemsChangePlacesAndAreImprovedOutOfAnyInventory)
{
    ReadJson(R"({ "SWORD": { "categories": ["WEAPON"], "crafting_materials": ["NAILS"],
                             "crafting_amount": [2] }, "NAILS": {} })",
             content.items);
    ReadJson(R"({ "BAG": { "size": [2], "slot_groups": ["ALL"] },
                  "BELT": { "size": [1], "slot_groups": ["WEAPON"] } })",
             content.inventories);
    content.newPlayer = R"({ "items": { "sword": { "templateId": "SWORD", "quantity": 1 },
                                        "nails": { "templateId": "NAILS", "quantity": 3 } },
        "inventories": { "belt": { "templateId": "BELT" }, "bag": { "templateId": "BAG",
            "slots": [{ "position": 0, "itemId": "sword" }, { "position": 1, "itemId": "nails" }] } } })";
    Enter("phone");
    // Both texts end inside an open quote; each call adds the place or the inventory and closes
    // it.
    const std::string swap = R"("dynamicInventoryId":"bag","time":"1","sourceSlotId":"0","targetSlotId":")";
    const std::string improve = R"("Time":"1","Id":"sword","craft_inventory":")";
    // Now the nails lie in 0 and the sword in 1, on which the moves below depend. A bag of size 2
    // has only the places 0 and 1.
    EXPECT_EQ(Code("InventoryService/Swap", With(swap + "1\"")), 99);
    EXPECT_EQ(Code("InventoryService/Swap", With(swap + "2\"")), 512) << "there is no such place";
    const auto move = [&](const char* from, int place, const char* to) {
        return Code("InventoryService/Move",
                    With(fmt::format(R"("time":"1","dynamicInventoryId":"{}","sourceSlotId":"{}",)"
                                     R"("targetInventoryId":"{}","targetSlotId":"0")",
                                     from, place, to)));
    };
    EXPECT_EQ(move("bag", 0, "belt"), 512) << "nails are no weapon";
    EXPECT_EQ(move("bag", 1, "belt"), 99);
    // A move to an occupied place is an exchange, so both items have to fit. The sword could go
    // back, but place 0 of the bag holds the nails, and the belt takes only the group WEAPON.
    EXPECT_EQ(move("belt", 0, "bag"), 512) << "the nails would come into the belt";
    // The sword lies in the belt by now and the nails in the bag: the material comes out of the
    // inventory that the call names, not out of the one that holds the item.
    EXPECT_EQ(Code("ItemService/ImproveItem", With(improve + "bag\"")), 99);
    EXPECT_EQ(Code("ItemService/ImproveItem", With(improve + "belt\"")), 352);
}

TEST_F(CallGateTest, GivesADamagedAccountAndAForgottenPlayerAFreshStart)
{
    Enter("phone");
    const std::string player = user;
    // Leaves every account as torn JSON. The next login has to put a new one in its place, under
    // the same player, and to file a single report.
    database.Run("UPDATE players SET account = '{\"player\":'");
    Enter("phone", player);
    EXPECT_EQ(Gems(), 50);
    EXPECT_EQ(database.Ask("SELECT content FROM reports WHERE kind = 'damaged account'").size(), 1u);
    // With true as its last argument the gate hands a registration the player who is already
    // there, instead of making another.
    CallGate ofItsFolder(database, content, keys, true);
    const JsonObject reply = JsonObject::Parse(ofItsFolder.Answer(
        "User/Register",
        Form(R"({"device":"d","appsflyer_id":"","lang":"EN","IDFA":"","IDFV":"new","version":0.1,"ts":99})"),
        now));
    EXPECT_EQ(JsonObject::Parse(reply.Members().at("player")).Get<std::string>("id_user"), player);
}

TEST_F(CallGateTest, GivesALostRegistrationItsAccountAgain)
{
    const std::string json = R"({"device":"d","lang":"EN","IDFA":"","IDFV":"a","appsflyer_id":"","ts":1})";
    // Keeps the session as well, because With builds the later request from it.
    const auto register_ = [&] {
        const JsonObject reply = Send("User/Register", json);
        session = reply.Get<std::string>("session");
        return JsonObject::Parse(reply.Members().at("player")).Get<std::string>("id_user");
    };
    const std::string id = register_();
    EXPECT_EQ(register_(), id);
    // So far nobody has used the account, so the same registration finds it again. This call is
    // its first use, after which the very same JSON has to make another player.
    EXPECT_EQ(Code("GameDataEvents/SendEvents", With("")), 99);
    EXPECT_NE(register_(), id) << "it belongs to somebody who plays";
}

TEST_F(CallGateTest, LetsOneDevicePlayAtATime)
{
    Enter("phone");
    const std::string first = session;
    Enter("phone", user);
    session = first;
    EXPECT_EQ(Code("GameDataEvents/SendEvents", With("")), 99) << "the same device may log in again";
    const auto save = [&](const char* body) {
        return Code("Save/SaveData",
                    With(fmt::format(R"("force_save":true,"data_time":"1","data_name":"Save",)"
                                     R"("body":"{}")",
                                     body)));
    };
    // The phone's session, which still works here and ends with the tablet's login.
    std::string other = session;
    Enter("tablet", user);
    EXPECT_EQ(save("tablet's"), 99);
    // The phone is refused with 101. After changing back, the load shows that its save has not
    // replaced the tablet's.
    std::swap(session, other);
    EXPECT_EQ(save("phone's"), 101);
    std::swap(session, other);
    EXPECT_EQ(Send("Save/LoadData", With(R"("data_name":"Save")")).Get<std::string>("body"), "tablet's");
}

TEST_F(CallGateTest, KeepsTheNewestSave)
{
    Enter("phone");
    // Writes the request out instead of using With, because the test has to choose ts itself.
    const auto save = [&](const char* body, int ts, int time) {
        return Code("Save/SaveData",
                    fmt::format(R"({{"session":"{}","force_save":true,"data_time":"{}","data_name":"Save",)"
                                R"("body":"{}","ts":{}}})",
                                session, time, body, ts));
    };
    // ts decides which save is newer, not the order of arrival: 100 after 200 is answered with 99
    // but not kept. The data_time lies 5000 ahead of the clock and is cut to now, as the login
    // below reports.
    EXPECT_EQ(save("new", 200, now + 5000), 99);
    EXPECT_EQ(save("old", 100, 5), 99) << "it was lost on its way and comes late";
    EXPECT_EQ(Send("Save/LoadData", With(R"("data_name":"Save")")).Get<std::string>("body"), "new");
    const JsonObject reply = Enter("phone", user);
    EXPECT_EQ(JsonObject::Parse(reply.Members().at("player")).Get<int>("data_save_time"), now)
        << "no copy is from the future";
}

TEST_F(CallGateTest, KeepsSavesApartByTheirNames)
{
    Enter("phone");
    // Both saves belong to one player. Were the name no part of the key, the second would replace
    // the first, and loading Save would give Other's.
    for (const char* name : {"Save", "Other"}) {
        EXPECT_EQ(
            Code("Save/SaveData", With(fmt::format(R"("force_save":true,"data_time":"1","data_name":"{0}",)"
                                                   R"("body":"{0}'s")",
                                                   name))),
            99);
    }
    EXPECT_EQ(Send("Save/LoadData", With(R"("data_name":"Save")")).Get<std::string>("body"), "Save's");
    EXPECT_EQ(Code("Save/LoadData", With(R"("data_name":"Never")")), 2);
}

TEST_F(CallGateTest, KeepsReportsThatSaySomething)
{
    Enter("phone");
    // An empty list leaves no report, so the four calls of this test make only three rows.
    EXPECT_EQ(Code("GameDataEvents/SendEvents", With(R"("analytics_events":"[]")")), 99);
    EXPECT_EQ(Code("GameDataEvents/SendEvents", With(R"("analytics_events":"[{}]")")), 99);
    EXPECT_EQ(Code("ProgressGoal/ProgressGoalReached",
                   With(R"("goal":"FLOOR_1","player_tag_1":"A","app_version":"1")")),
              99);
    EXPECT_EQ(Code("ProgressGoal/NoAdsConverted", With("")), 99);
    // Of the goal only its own fields are kept; the session that came with the request is not
    // among them.
    const std::vector<Database::Row> wanted{
        {"events", "[{}]"},
        {"goal", R"({"goal":"FLOOR_1","player_tag_1":"A","app_version":"1"})"},
        {"no adverts", ""}};
    EXPECT_EQ(database.Ask("SELECT kind, content FROM reports"), wanted);
}

TEST_F(CallGateTest, CountsWhatPlayersDidOnceThoughTheyTellItAgain)
{
    Enter("phone");
    const auto tell = [this](const std::string& events) {
        // The list travels as text inside the JSON, so WriteJson turns it into a quoted string
        // first.
        EXPECT_EQ(Code("GameDataEvents/SendEvents", With("\"analytics_events\":" + WriteJson(events))), 99);
    };
    tell(R"([{"event_name":"a"},{"event_name":"a"},{"event_name":"b"}])");
    tell(R"([{"event_name":"a"},{"event_name":"a"},{"event_name":"b"}])");
    // Of these only c is new, since two a and one b were told before. Equal events are told apart
    // by their count, which is why the first list keeps both of its a.
    tell(R"([{"event_name":"a"},{"event_name":"a"},{"event_name":"b"},{"event_name":"c"}])");
    tell(R"([{"event_name":"d"}])");
    tell("no list");
    std::string told;
    for (const Database::Row& report : database.Ask("SELECT kind, content FROM reports")) {
        told += report[0] + ':';
        // Adds one letter for each time an event stands in the report, grouped by name, so the
        // first report gives aab. Searching on from at + 1 finds the repeats.
        for (const char* name : {"a", "b", "c", "d"}) {
            const std::string event = fmt::format(R"("event_name":"{}")", name);
            for (std::size_t at = report[1].find(event); at != report[1].npos;
                 at = report[1].find(event, at + 1)) {
                told += name;
            }
        }
        told += ' ';
    }
    EXPECT_EQ(told, "events:aab events:c events:d unreadable events: ");
}

TEST_F(CallGateTest, TellsOldPlayersOfNewGems)
{
    Enter("phone");
    // The resource appears only after the player has registered. The next login shows it with 0,
    // not with the initial 5, and leaves the 50 gems alone.
    content.resources.Make("rubies").premium = true;
    content.resources.Make("rubies").initial = 5;
    const JsonObject reply = Enter("phone", user);
    const JsonObject player = JsonObject::Parse(reply.Members().at("player"));
    EXPECT_EQ(player.Members().at("resources"), R"({"gems":50,"rubies":0})");
    // With true as the default, a missing field fails here too.
    EXPECT_FALSE(reply.Get<bool>("first_session_of_day", true)) << "the registration was the first";
}

TEST_F(CallGateTest, AnswersInTheFormInWhichItWasAsked)
{
    const std::string json = R"({"voice":"hello"})";
    const std::string cipher = Server::CryptUtils::Encrypt(json, keys.cipherKey, keys.cipherVector);
    // The signature covers the plain JSON, not its cipher. The answer has to come back encrypted
    // with the same key and vector.
    const std::string answer =
        gate.Answer("echo", "data=" + UrlEncoded(cipher) + "&data2=" + Md5Hex(json + keys.signing), now);
    EXPECT_EQ(Server::CryptUtils::Decrypt(answer, keys.cipherKey, keys.cipherVector),
              R"({"result":1,"errorCode":99,"message":"hello"})");
}

TEST_F(CallGateTest, SurvivesWhateverComes)
{
    Enter("phone");
    // The fixed seed gives the same random numbers in each run, so that a failure can be repeated.
    std::mt19937 random(7);
    const auto change = [&](std::string& text, unsigned most) {
        for (unsigned changes = random() % (most + 1); changes > 0; --changes) {
            text[random() % text.size()] = static_cast<char>(random());
        }
    };
    const std::span<const Command> all = AllCommands();
    for (int i = 0; i < 10'000; ++i) {
        std::string json =
            With(R"("currency":"gems","amount":5,"data_name":"Save","id":"x","list":[{"a":null}])");
        // Changed before Form signs it, so the damage arrives under a fitting signature and gets
        // past that check. In every other round the finished form is changed as well, which
        // strikes the escapes and the signature itself.
        change(json, 3);
        std::string form = Form(json);
        if (i % 2) {
            change(form, 3);
        }
        const char* command = all[random() % all.size()].name;
        const std::string answer = gate.Answer(command, form, now);
        // However broken the request is, the answer must still be the usual JSON, and code 3 must
        // not come up. The first failure ends the test, with the form that caused it.
        ASSERT_TRUE(answer.starts_with(R"({"result":)")) << command << ' ' << form;
        ASSERT_EQ(answer.find(R"("errorCode":3})"), answer.npos) << command << ' ' << form;
    }
}

TEST(Database, KeepsWhatWasConfirmedAndSetsBrokenFilesAside)
{
    const TemporaryFolder folder;
    const std::filesystem::path file = folder.Path() / "server" / "server.db";
    {
        // Has to make the folder server too, as only the temporary folder exists so far.
        Database database(file);
        using std::filesystem::perms;
        EXPECT_EQ(std::filesystem::status(file).permissions(), perms::owner_read | perms::owner_write);
        database.Run("INSERT INTO profiles (player, nick) VALUES ('1', ?)", {"Ada"});
        // Destroyed before the database and without having been committed, so Bob must be gone at
        // the next opening.
        Transaction abandoned(database);
        database.Run("INSERT INTO profiles (player, nick) VALUES ('2', ?)", {"Bob"});
    }
    EXPECT_EQ(Database(file).Ask("SELECT nick FROM profiles"), std::vector<Database::Row>{{"Ada"}});
    const std::filesystem::path whole = file.string() + ".whole";
    // Beside a usable file a .whole is only a leftover and must not be taken. In the next step it
    // is all there is, and the damaged -wal must not spoil it.
    WriteFile(whole, "an old one");
    EXPECT_EQ(Database(file).Ask("SELECT nick FROM profiles"), std::vector<Database::Row>{{"Ada"}});
    std::filesystem::rename(file, whole); // ended before this took the damaged one's place
    WriteFile(file.string() + "-wal", "damaged");
    EXPECT_EQ(Database(file).Ask("SELECT nick FROM profiles"), std::vector<Database::Row>{{"Ada"}});
    // Ten bytes hold no database, so this time it begins empty, and the remains are moved aside
    // instead of being deleted.
    std::filesystem::resize_file(file, 10);
    EXPECT_TRUE(Database(file).Ask("SELECT nick FROM profiles").empty());
    EXPECT_TRUE(std::filesystem::exists(file.string() + ".unreadable-1"));
}

TEST(Database, StaysWithAHealthyFileWhateverElseIsInItAndBesideIt)
{
    const TemporaryFolder folder;
    const std::filesystem::path file = folder.Path() / "server.db", whole = file.string() + ".whole";
    {
        Database database(file);
        // An additional index and the statistics of ANALYZE make the file differ from a new one,
        // but they are no damage.
        database.Run("CREATE INDEX mine ON reports (kind)");
        database.Run("ANALYZE");
    }
    WriteFile(whole, "with gems that were spent since");
    const Database database(file);
    EXPECT_FALSE(std::filesystem::exists(file.string() + ".unreadable-1"));
    EXPECT_FALSE(std::filesystem::exists(whole));
}

TEST(Database, GoesOnWithoutWhatIsDamaged)
{
    struct Case {
        char damaged;
        const char *players, *reports;
    };
    for (const Case& c : {Case{'p', "0", "100"}, {'r', "100", "0"}}) {
        const TemporaryFolder folder;
        const std::filesystem::path file = folder.Path() / "server.db";
        {
            Database database(file);
            for (int i = 0; i < 100; ++i) {
                // A row of 3000 letters fills the greater part of a page of 4096 bytes, so the
                // page that is spoiled below holds data of one table only.
                database.Run("INSERT INTO players (id, account) VALUES (?, ?)",
                             {std::to_string(i), std::string(3000, 'p')});
                database.Run("INSERT INTO reports (user, time, kind, content) VALUES ('1', 1, 'error', ?)",
                             {std::string(3000, 'r')});
            }
        }
        std::string bytes = *ReadFile(file);
        // Rounds down to the start of the page: a find at 10000 gives 10000 / 4096 * 4096 = 8192.
        const std::size_t page = bytes.find(std::string(1000, c.damaged)) / 4096 * 4096;
        WriteFile(file, bytes.replace(page, 4096, std::string(4096, 'x')));
        // The table with the spoiled page comes back empty, the other one with all of its 100
        // rows.
        Database database(file);
        EXPECT_EQ(database.Ask("SELECT count(*) FROM players")[0][0], c.players);
        EXPECT_EQ(database.Ask("SELECT count(*) FROM reports")[0][0], c.reports);
        EXPECT_TRUE(std::filesystem::exists(file.string() + ".unreadable-1"));
    }
}

/// A player's gems, and how many changes of them are counted.
std::string OwnedIn(Database& database)
{
    const auto rows = database.Ask(
        "SELECT json_extract(account, '$.player.resources.gems'),"
        " (SELECT count(*) FROM changes) FROM players WHERE id = 'ada'");
    return rows.empty() ? "nothing" : rows[0][0] + " gems, " + rows[0][1];
}

// gems is the new total, not what is added, while the change is noted as 5 each time. A caller
// that goes from 1000 to 1005 keeps the two in step.
void Earn(Database& database, int gems, const char* change)
{
    const std::string account = fmt::format(R"({{"player":{{"resources":{{"gems":{}}}}}}})", gems);
    database.Run("INSERT OR REPLACE INTO players (id, account) VALUES ('ada', ?)", {account});
    database.Run("INSERT INTO changes VALUES ('ada', ?, 1, 'gems', 5)", {change});
}

TEST(Database, LosesNoGemWhateverPartOfItIsDamagedOrCutOff)
{
    const TemporaryFolder folder;
    const std::filesystem::path file = folder.Path() / "server.db";
    {
        Database database(file);
        Earn(database, 1000, "a");
        // Brings the second copy, accounts.db, up to date; the damaged files below are made good
        // from it.
        database.Flush();
    }
    const std::string whole = *ReadFile(file);
    constexpr std::size_t page = 4096;
    const std::size_t account = whole.find("1000") / page * page;
    // In turn: the first page spoiled, the account's page spoiled, the last page missing, the file
    // cut 100 bytes into the account's page, and nothing left at all.
    for (const std::string& damaged :
         {std::string(whole).replace(0, page, page, 'x'),
          std::string(whole).replace(account, page, page, 'x'), whole.substr(0, whole.size() - page),
          whole.substr(0, account + 100), std::string()}) {
        WriteFile(file, damaged);
        Database database(file);
        EXPECT_EQ(OwnedIn(database), "1000 gems, 1") << damaged.size() << " bytes";
    }
    for (const char* damaged : {"accounts.db", "server.db"}) { // first the copy, which is made anew
        WriteFile(folder.Path() / damaged, "damaged");
        Database database(file);
        // The second round spoils server.db and so depends on the copy that this writes in the
        // first.
        database.Flush();
        EXPECT_EQ(OwnedIn(database), "1000 gems, 1") << damaged;
    }
}

TEST(Database, FindsWrongLettersThatSqliteReadsWithoutAWord)
{
    struct Case {
        const char *file, *right, *wrong;
    };
    // Right and wrong are equally long, so nothing else in the file moves. SQLite still finds a
    // well-formed file, in which a column merely has another name.
    for (const Case& c : {Case{"accounts.db", "account TEXT", "abcount TEXT"},
                          {"server.db", "account TEXT", "abcount TEXT"},
                          {"server.db", "\tadaSave", "\tadbSave"}}) { // in the index alone
        const TemporaryFolder folder;
        const std::filesystem::path file = folder.Path() / "server.db";
        {
            Database database(file);
            Earn(database, 1000, "a");
            database.Run("INSERT INTO saves VALUES ('ada', 'Save', 'phone', 1.5, 'progress')");
            database.Flush();
        }
        std::string bytes = *ReadFile(folder.Path() / c.file);
        const std::size_t place = bytes.find(c.right);
        ASSERT_NE(place, bytes.npos) << c.right;
        WriteFile(folder.Path() / c.file, bytes.replace(place, std::strlen(c.wrong), c.wrong));
        // The first round ends by removing server.db, so the second has only the copy that Flush
        // has just written. The save has to come back from it as well as the gems.
        for (const char* when : {"with both files", "with the copy alone"}) {
            Database database(file);
            EXPECT_EQ(OwnedIn(database), "1000 gems, 1") << c.file << ' ' << c.wrong << ' ' << when;
            EXPECT_EQ(database.Ask("SELECT 1 FROM saves WHERE user = 'ada' AND name = 'Save'").size(), 1u);
            database.Flush();
            std::filesystem::remove(file);
        }
        // Only a damaged server.db is set aside under this name; when the copy was the damaged
        // one, there must be no such file.
        EXPECT_EQ(std::filesystem::exists(file.string() + ".unreadable-1"), c.file == file.filename());
    }
}

TEST(Database, DoesWithoutItsSecondCopyUnlessItNeedsIt)
{
    const TemporaryFolder folder;
    const std::filesystem::path file = folder.Path() / "server.db", copy = folder.Path() / "accounts.db";
    {
        Database database(file);
        Earn(database, 1000, "a");
    }
    std::filesystem::remove(copy);
    std::filesystem::create_directory(copy);
    Database(file).Flush();
    EXPECT_TRUE(std::filesystem::is_regular_file(copy)) << "a folder is out of its way";

    // SQLite keeps its rollback journal under this name, so a folder there makes the copy unusable
    // without changing it. The game must still open and flush as long as server.db is whole.
    const std::filesystem::path obstacle = copy.string() + "-journal";
    std::filesystem::create_directory(obstacle); // it can't be used just now
    {
        Database database(file);
        EXPECT_EQ(OwnedIn(database), "1000 gems, 1");
        database.Flush();
    }
    WriteFile(file, "damaged");
    // Tried twice, because the first failure must not leave an empty database behind that the
    // second would open.
    for (int i = 0; i < 2; ++i) {
        EXPECT_THROW(Database{file}, std::runtime_error) << "Ada would begin anew";
    }
    std::filesystem::remove(obstacle);
    Database database(file);
    EXPECT_EQ(OwnedIn(database), "1000 gems, 1");
}

TEST(Database, TakesAPlayerBackWithWhatWasCountedSince)
{
    struct Case {
        const char* damage;
        const char* owned;
    };
    // The copy was written at 1000 gems with change a; b came later. Each damage must end at 1005
    // gems and two changes, which is the copy's 1000 and the 5 of b. The first one touches neither
    // the player nor the changes.
    for (const Case& c : {Case{"DELETE FROM reports", "1005 gems, 2"},
                          {"UPDATE players SET account = '{\"player\":'", "1005 gems, 2"},
                          {"UPDATE players SET id = 'adx'", "1005 gems, 2"},
                          {"DELETE FROM changes WHERE number = 'a'", "1005 gems, 2"}}) {
        const TemporaryFolder folder;
        const std::filesystem::path file = folder.Path() / "server.db";
        {
            Database database(file);
            Earn(database, 1000, "a");
            database.Flush();
            Earn(database, 1005, "b");
            database.Run(c.damage);
        }
        Database database(file);
        EXPECT_EQ(OwnedIn(database), c.owned) << c.damage;
    }
}

TEST(Database, TakesOverWhatOlderVersionsKept)
{
    const std::string ada = "index0123456789abcdef0123456789abcdef";
    for (const int version : {1, 3}) {
        const TemporaryFolder folder;
        const std::filesystem::path file = folder.Path() / "server.db";
        {
            Database old(file);
            // Turns a new file back into an old one by dropping what came later and making the
            // former table of nicks. The torn account of b must neither stop the conversion nor
            // get a profile.
            for (const char* change :
                 {"DROP VIEW seenClans", "DROP TABLE receipts", "DROP TABLE profiles", "DROP TABLE friends",
                  "DROP TABLE gifts", "DROP TABLE messages", "DROP TABLE clans", "DROP TABLE memberships",
                  "DROP TABLE lastEvents", "CREATE TABLE nicks (nick TEXT PRIMARY KEY) WITHOUT ROWID",
                  "INSERT INTO nicks VALUES ('Ada')",
                  "INSERT INTO players (id, account) VALUES ('b', 'torn')"}) {
                old.Run(change);
            }
            old.Run("INSERT INTO players (id, account) VALUES (?, ?)",
                    {ada, R"({"player":{"nick":"Ada","data":"cat"},"lastLogin":7})"});
            // Version 1 kept one save for each user, without a name; it has to turn up under the
            // name Save.
            if (version == 1) {
                old.Run("DROP TABLE saves");
                old.Run("DROP TABLE changes");
                old.Run(
                    "CREATE TABLE saves (user TEXT PRIMARY KEY, session TEXT NOT NULL, ts REAL NOT NULL,"
                    " body TEXT NOT NULL)");
                old.Run("INSERT INTO saves VALUES ('Ada', 's', 1.5, 'progress')");
            } else {
                old.Run("INSERT INTO saves VALUES ('Ada', 'Save', 's', 1.5, 'progress')");
            }
            old.Run(version == 1 ? "PRAGMA user_version = 1" : "PRAGMA user_version = 3");
        }
        Database now(file);
        EXPECT_EQ(now.Ask("SELECT body FROM saves WHERE user = 'Ada' AND name = 'Save'"),
                  std::vector<Database::Row>{{"progress"}});
        // The profile is built out of the account: its data becomes the avatar, and the player is
        // known by the public id.
        const std::vector<Database::Row> players{{Server::PublicId(ada), "Ada", "cat", "7"}};
        EXPECT_EQ(now.Ask("SELECT player, nick, avatar, lastLogin FROM profiles"), players);
        EXPECT_FALSE(std::filesystem::exists(file.string() + ".unreadable-1")) << "it is whole";
    }
}

TEST(Database, KeepsAHealthyFileThatCannotBeUsedJustNow)
{
    const TemporaryFolder folder;
    const std::filesystem::path file = folder.Path() / "server.db";
    Database(file).Run("INSERT INTO profiles (player, nick) VALUES ('1', ?)", {"Ada"});
    const std::filesystem::path obstacle = folder.Path() / "server.db-wal";
    // A folder where SQLite wants its -wal file keeps a healthy database from being opened. That
    // must throw and leave the file in its place, not count as damage and begin anew.
    std::filesystem::create_directory(obstacle);
    EXPECT_THROW(Database{file}, std::runtime_error);
    std::filesystem::remove(obstacle);
    EXPECT_EQ(Database(file).Ask("SELECT nick FROM profiles"), std::vector<Database::Row>{{"Ada"}});
    Database(file).Run("PRAGMA user_version = 1000");
    EXPECT_THROW(Database{file}, std::runtime_error) << "a newer game can read it";
}

} // namespace
} // namespace Velmora::Backend
