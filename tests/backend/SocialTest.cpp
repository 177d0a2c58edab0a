/*
 * Plays several people on one server and checks friends, gifts, clans, quests, messages and
 * rankings by the error codes and the data in the answers. Be switches the fixture's session and
 * user to a named player, Say sends a command as that player and keeps the answer in reply, and
 * Data, Clan and Player read from that reply. A helper that sends something itself, such as
 * FirstMessage or Befriend, therefore changes both the current player and what can be read next.
 * Tests alter content and now between calls to move limits, prices and time, so their steps depend
 * on the order.
 */
#include <map>

#include "support/GateTest.h"

namespace Velmora::Backend {
namespace {

/// Players by their names, on one server.
class SocialTest : public GateTest {
protected:
    SocialTest()
    {
        // Resource and value belong together by position: a gift is worth 3 gems. The sums in the
        // tests start from 50 gems for a new player.
        content.config.gift_resources = {"gems"};
        content.config.gift_values = {"3"};
        content.config.clan_creation_resource = "gems";
        content.config.clan_creation_resource_amount = 25;
        // The wait after leaving a clan; the next line sets the longer one after being expelled.
        content.config.clan_join_min_hours = 1;
        content.config.clan_expel_min_hours = 24;
        content.config.clan_max_members = 30;
    }

    /// Whoever is new registers and takes the name.
    void Be(const std::string& name)
    {
        const auto known = players.find(name);
        if (known == players.end()) {
            Enter(name);
            // Has to be stored before Say, which looks through players, and so that a later Be
            // finds the same player again.
            players[name] = {session, user};
            EXPECT_EQ(Say("User/UpdateNick", R"("nick":")" + name + '"'), 99);
        } else {
            std::tie(session, user) = known->second;
        }
    }
    // Sends the command as the current player, keeps the answer in reply and returns its error
    // code. On the way it checks that the text holds no other known player's user id: that id is
    // secret, and others may see only the one made by Server::PublicId.
    int Say(const char* command, const std::string& parameters = "")
    {
        const std::string answer = gate.Answer(command, Form(With(parameters)), now);
        for (const auto& [name, player] : players) {
            if (player.second != user) {
                EXPECT_EQ(answer.find(player.second), answer.npos)
                    << command << " tells who " << name << " is";
            }
        }
        reply = JsonObject::Parse(answer);
        return reply.Get<int>("errorCode");
    }
    // Be comes first because With and Form are to work for this player. For a new name it sends a
    // command too, but Say then replaces that reply.
    int As(const std::string& name, const char* command, const std::string& parameters = "")
    {
        Be(name);
        return Say(command, parameters);
    }
    template <class T>
    T Data(const std::string& part)
    {
        // Reads from the latest reply, so a value that is needed after another command has to be
        // fetched before it.
        return JsonObject::Parse(reply.Members().at("dynamicData")).Get<T>(part);
    }
    /// The id of the player's oldest message.
    std::string FirstMessage(const std::string& name)
    {
        EXPECT_EQ(As(name, "InBox/Refresh"), 99);
        const auto inbox = Data<GameData::InBoxModel>("inbox");
        // With an empty inbox the word "none" goes out as the message id, so a test can still send
        // the command and check how it is refused.
        return inbox.messages.empty() ? "none" : inbox.messages.front().first;
    }
    // Replies to the oldest message in the player's inbox, whatever it is; from is the nick sent
    // along as its sender. The invitation in question must therefore be the first message.
    int Answer(const std::string& name, const char* command, const std::string& from)
    {
        const std::string message = FirstMessage(name);
        return As(name, command, fmt::format(R"("nick":"{}","message_id":"{}")", from, message));
    }
    void Befriend(const std::string& a, const std::string& b)
    {
        // Creates b before a sends the invitation, as an unknown nick is refused with 1500.
        // Afterwards b is the current player and reply is the answer to the Accept.
        Be(b);
        EXPECT_EQ(As(a, "Friends/Invite", Nick(b)), 99);
        EXPECT_EQ(Answer(b, "Friends/Accept", a), 99);
    }
    void FoundClan(const std::string& name, const std::string& clan)
    {
        Be(name);
        // The founder's game makes up the clan's id from its own secret user id. Other players are
        // shown a different id, so this one is of use to the founder.
        clanOf[name] = "CLAN_" + user + "_1";
        EXPECT_EQ(
            Say("Clan/CreateClan",
                fmt::format(R"("clanId":"{}","name":"{}","description":"We mop.","visuals":{{"sign":"mop"}})",
                            clanOf[name], clan)),
            99);
        EXPECT_EQ(Player().clanId, clanOf[name]);
    }
    // Returns a copy, since the parsed map is gone at the end of the statement.
    GameData::ClanDynamicModel Clan(const std::string& id)
    {
        return Data<OrderedMap<GameData::ClanDynamicModel>>("clans")[id];
    }
    Server::UserModel Player() { return reply.Get<Server::UserModel>("player"); }
    static std::string Id(const std::string& clan) { return R"("clanId":")" + clan + '"'; }
    static std::string Nick(const std::string& name) { return R"("nick":")" + name + '"'; }

    // Session and user id by nick, in the order in which std::tie takes them back.
    std::map<std::string, std::pair<std::string, std::string>> players;
    std::map<std::string, std::string> clanOf;
    // The latest answer of Say; a test that calls Enter may put that answer here itself.
    JsonObject reply;
};

TEST_F(SocialTest, FriendsSendEachOtherGifts)
{
    Befriend("Ada", "Bob");
    auto friends = Data<GameData::FriendModel>("friends");
    ASSERT_TRUE(friends.GetFriendByNick("Ada"));
    EXPECT_FALSE(friends.GetFriendByNick("Ada")->todayGifted);
    // The accepted invitation has left the inbox.
    EXPECT_EQ(Data<GameData::InBoxModel>("inbox").message_count.Get(), 0);

    EXPECT_EQ(As("Ada", "Friends/SendGift", Nick("Bob")), 99);
    EXPECT_TRUE(Data<GameData::FriendModel>("friends").GetFriendByNick("Bob")->todayGifted);
    // FirstMessage makes Bob the current player, so the next line reads his inbox and not Ada's.
    const std::string gift = R"("message_id":")" + FirstMessage("Bob") + '"';
    EXPECT_EQ(Data<GameData::InBoxModel>("inbox").messages.front().second.from, "Ada");
    EXPECT_EQ(As("Ada", "InBox/Claim", gift), 1201) << "it is not hers";
    Be("Bob");
    // Built once and sent twice, so that the second request is the same to the letter. The repeat
    // must not pay again: 50 + 3 gives 53, not 56. A new request for the same message is refused
    // with 1201.
    const std::string claimOfBob = With(gift);
    EXPECT_EQ(Send("InBox/Claim", claimOfBob).Get<std::vector<GameData::GachaPrizesModel>>("prizes").size(),
              1u);
    Send("InBox/Claim", claimOfBob); // the answer was lost
    EXPECT_EQ(Say("InBox/Claim", gift), 1201);
    EXPECT_EQ(Gems(), 53);

    // The unknown nick doesn't keep Ada from being deleted. The friendship ends on both sides: she
    // has no friends left and is offered Bob as a suggestion.
    EXPECT_EQ(Say("Friends/Delete", R"("nicks":["Ada","Nobody"])"), 99);
    EXPECT_EQ(As("Ada", "Friends/Refresh"), 99);
    EXPECT_EQ(Data<GameData::FriendModel>("friends").friendsCount.Get(), 0);
    EXPECT_EQ(Data<GameData::FriendModel>("suggested_friends").friends.front().first, "Bob");
}

TEST_F(SocialTest, RefusesWhatFriendsMustNotDo)
{
    content.limits.friends = 2;
    content.limits.messages = 2;
    content.limits.gifts = 1;
    // Enter alone gives no nick; only Be does that.
    Enter("nameless");
    EXPECT_EQ(Say("Friends/Invite", Nick("Ada")), 1500);
    Befriend("Ada", "Bob");
    Be("Eve");
    struct Step {
        const char* player;
        const char* command;
        const char* other;
        int code;
    };
    // Each step starts from what the earlier ones left behind. Once Ada has invited Eve, a second
    // invitation gives 1503 in either direction. Bob's first gift to Ada uses up the limit of 1,
    // so the next gives 1507, while Eve is no friend yet and gives 1506.
    for (const Step& step : std::initializer_list<Step>{{"Ada", "Friends/Invite", "Nobody", 1500},
                                                        {"Ada", "Friends/Invite", "Ada", 1500},
                                                        {"Ada", "Friends/Invite", "Bob", 1502},
                                                        {"Ada", "Friends/Invite", "Eve", 99},
                                                        {"Ada", "Friends/Invite", "Eve", 1503},
                                                        {"Eve", "Friends/Invite", "Ada", 1503},
                                                        {"Bob", "Friends/SendGift", "Eve", 1506},
                                                        {"Bob", "Friends/SendGift", "Ada", 99},
                                                        {"Bob", "Friends/SendGift", "Ada", 1507}}) {
        EXPECT_EQ(As(step.player, step.command, Nick(step.other)), step.code)
            << step.player << ' ' << step.command << ' ' << step.other;
    }
    EXPECT_EQ(Answer("Eve", "Friends/Accept", "Bob"), 1504) << "it came from Ada";
    EXPECT_EQ(Answer("Bob", "Friends/Cancel", "Ada"), 1504) << "it went to Eve";
    // Cancelling takes the invitation away, so the Accept that follows finds nothing, though it
    // names the right sender.
    EXPECT_EQ(Answer("Eve", "Friends/Cancel", "Ada"), 99);
    EXPECT_EQ(Answer("Eve", "Friends/Accept", "Ada"), 1504);

    Befriend("Eve", "Bob"); // who has two now
    Be("Dan");
    // Code 1501 means that the player's own list is full, 1505 that the other one has no room, be
    // it for friends or for messages.
    EXPECT_EQ(As("Bob", "Friends/Invite", Nick("Dan")), 1501);
    EXPECT_EQ(As("Dan", "Friends/Invite", Nick("Bob")), 1505);
    EXPECT_EQ(As("Bob", "Friends/SendGift", Nick("Eve")), 1507) << "one a day";
    content.limits.gifts = 5;
    content.limits.messages = 0;
    EXPECT_EQ(As("Bob", "Friends/SendGift", Nick("Eve")), 1505) << "no room in her inbox";
    content.limits.messages = 1; // Ada has Bob's gift
    EXPECT_EQ(As("Dan", "Friends/Invite", Nick("Ada")), 1505);
    // Forty days are longer than a gift or an invitation lasts, so Ada's one place for messages is
    // free again.
    now += 40 * 24 * 60 * 60;
    EXPECT_EQ(As("Dan", "Friends/Invite", Nick("Ada")), 99) << "the gift has expired";
    content.limits.friends = 1;
    EXPECT_EQ(Answer("Ada", "Friends/Accept", "Dan"), 1501) << "there was room when he asked";
    // Bob has Ada and Eve. A limit of 3 lets him invite Dan; lowered to 2 before Dan accepts, it
    // leaves Bob full. Room is thus checked at both ends of an invitation, when it is sent and
    // when it is accepted.
    content.limits.friends = 3;
    EXPECT_EQ(As("Bob", "Friends/Invite", Nick("Dan")), 99);
    content.limits.friends = 2;
    EXPECT_EQ(Answer("Dan", "Friends/Accept", "Bob"), 1505) << "he has found others meanwhile";
    now += 40 * 24 * 60 * 60;
    // With a limit of 2 Ada has room beside Bob, so only the age of Dan's invitation is left as a
    // reason to refuse.
    EXPECT_EQ(Answer("Ada", "Friends/Accept", "Dan"), 1504);
}

TEST_F(SocialTest, ClansAreFoundedFoundJoinedAndLeft)
{
    FoundClan("Ada", "Brücke 7");
    const std::string clan = clanOf["Ada"];
    // Founding took 25 of the 50 gems.
    EXPECT_EQ(Gems(), 25);
    EXPECT_EQ(Say("Quests/Refresh"), 99);
    EXPECT_EQ(Player().clanId, clan) << "whichever call tells of the player";
    // The capitals include a letter outside ASCII, so ignoring case has to work for Ü as well.
    EXPECT_EQ(As("Bob", "Clan/FindClan", R"("fuzzyName":"BRÜCKE")"), 99);
    // The clan's id as Bob may see it. It differs from clan, which contains Ada's secret user id.
    const std::string seen = reply.Get<std::vector<std::string>>("clanIds").at(0);
    // Searches the raw text, because a parsed clan wouldn't show whether its members were left out
    // or just empty.
    EXPECT_EQ(JsonObject::Parse(JsonObject::Parse(reply.Members().at("dynamicData")).Members().at("clans"))
                  .Members()
                  .at(seen)
                  .find("members\""),
              std::string::npos)
        << "those known stay";
    // In an SQL LIKE a percent sign would match any name; here it has to stand for itself and find
    // nothing.
    EXPECT_EQ(Say("Clan/FindClan", R"("fuzzyName":"%")"), 99);
    EXPECT_TRUE(reply.Get<std::vector<std::string>>("clanIds").empty());
    EXPECT_EQ(Say("Clan/FindSuggestions"), 99);
    EXPECT_EQ(reply.Get<std::vector<std::string>>("clanIds"), std::vector{seen});
    EXPECT_EQ(Say("Clan/JoinClan", Id(seen)), 99);
    EXPECT_TRUE(Clan(seen).members.contains(user)) << "his own id is the one that he knows";

    // New visuals are added to the old ones: sign from the founding and colour make 2. The
    // description wasn't sent and stays.
    EXPECT_EQ(As("Ada", "Clan/UpdateClanVisuals", R"("visuals":{"colour":"red"})"), 99);
    EXPECT_EQ(Clan(clan).description, "We mop.");
    EXPECT_EQ(Clan(clan).visuals.size(), 2u);
    EXPECT_EQ(Clan(clan).leaderId, user);
    // Holds Bob's public id as plain text. When Bob reads it below, that must not be turned into
    // his secret id, though the id in leaderId is.
    const std::string praise = Server::PublicId(players["Bob"].second) + " mops best.";
    EXPECT_EQ(Say("Clan/UpdateClanVisuals", R"("description":")" + praise + '"'), 99);
    EXPECT_EQ(Say("Clan/LeaveClan", Id(clan)), 99);
    EXPECT_EQ(Player().clanId, "");
    EXPECT_EQ(Player().clanLeaveDate, now);
    EXPECT_EQ(As("Bob", "Clan/GetClanInfo", Id(seen)), 99);
    EXPECT_EQ(Clan(seen).leaderId, user) << "who was there longest leads on";
    EXPECT_EQ(Clan(seen).description, praise) << "his secret id is for his game alone";
    reply = Enter("Bob", user);
    // Enter began a new session for the same user; without this line Be would go back to the old
    // one.
    players["Bob"].first = session;
    EXPECT_EQ(Player().clanName, "Brücke 7");
    // Bob was the last member. With him gone the name is free again, and Eve can take it although
    // it differs only in case.
    EXPECT_EQ(Say("Clan/LeaveClan", Id(seen)), 99);
    FoundClan("Eve", "brücke 7");
}

TEST_F(SocialTest, RefusesWhatClansForbid)
{
    content.config.clan_max_members = 2;
    FoundClan("Ada", "Mops");
    const std::string clan = Server::PublicId(players["Ada"].second);
    // They have to exist before their ids are used below.
    for (const char* name : {"Bob", "Eve", "Dan"}) {
        Be(name);
    }
    const auto found = [](const std::string& name, const std::string& id, const std::string& rest = "") {
        return fmt::format(R"("clanId":"{}","name":"{}","description":"{}","visuals":{{}})", id, name, rest);
    };
    // The clan's id with Ada's public id in it. The steps use it for Ada too, and it is accepted
    // from her as well.
    const std::string mops = "CLAN_" + clan + "_1";
    const std::string bob = "CLAN_" + players["Bob"].second + "_1";
    const auto member = [&](const char* name) {
        return Id(mops) + R"(,"memberId":")" + Server::PublicId(players[name].second) + '"';
    };
    struct Step {
        const char* player;
        const char* command;
        std::string parameters;
        int code;
    };
    // The order matters, as each step changes or relies on who is in the clan. Bob gets 1707 while
    // he has no clan and 1708 once he is a member but not the leader. Eve gets 1710 because Ada
    // and Bob already make 2. Ada's first step gives 1705 before her odd clan id is looked at,
    // while Bob's two wrong ids and his 201 letters give 11.
    const Step steps[]{{"Ada", "Clan/CreateClan", found("Again", "CLAN_x_1"), 1705},
                       {"Bob", "Clan/CreateClan", found("a ​ b", bob), 1701},
                       {"Bob", "Clan/CreateClan", found(std::string(25, 'a'), bob), 1701},
                       {"Bob", "Clan/CreateClan", found("mOPS", bob), 1702},
                       {"Bob", "Clan/CreateClan", found("Bobs", mops), 11},
                       {"Bob", "Clan/CreateClan", found("Bobs", bob + "x"), 11},
                       {"Bob", "Clan/CreateClan", found("Bobs", bob, std::string(201, 'a')), 11},
                       {"Bob", "Clan/LeaveClan", Id(mops), 1707},
                       {"Bob", "Clan/KickPlayer", member("Ada"), 1707},
                       {"Bob", "Clan/UpdateClanVisuals", R"("description":"")", 1707},
                       {"Bob", "Clan/GetClanInfo", Id("CLAN_none"), 1709},
                       {"Bob", "Clan/JoinClan", Id("CLAN_none"), 1709},
                       {"Bob", "Clan/JoinClan", Id(mops), 99},
                       {"Bob", "Clan/JoinClan", Id(mops), 1705},
                       {"Eve", "Clan/JoinClan", Id(mops), 1710},
                       {"Bob", "Clan/KickPlayer", member("Ada"), 1708},
                       {"Bob", "Clan/UpdateClanVisuals", R"("description":"Ha!")", 1708},
                       {"Ada", "Clan/KickPlayer", member("Ada"), 1708},
                       {"Ada", "Clan/KickPlayer", member("Eve"), 1707},
                       {"Ada", "Clan/KickPlayer", member("Bob"), 99},
                       {"Bob", "Clan/JoinClan", Id(mops), 1706},
                       {"Ada", "Clan/LeaveClan", Id(mops), 99},
                       {"Ada", "Clan/JoinClan", Id(mops), 1706}};
    for (const Step& step : steps) {
        EXPECT_EQ(As(step.player, step.command, step.parameters), step.code)
            << step.player << ' ' << step.command << ' ' << step.parameters;
    }
    // One hour ends Ada's wait, so she learns that the clan is gone. Bob was expelled and must
    // wait 24 hours; his wait is checked before the clan is looked up, hence 1706 and not 1709.
    now += 3600;
    EXPECT_EQ(As("Ada", "Clan/JoinClan", Id(mops)), 1709) << "the last one has left it";
    EXPECT_EQ(As("Bob", "Clan/JoinClan", Id(mops)), 1706) << "after an expulsion it takes a day";
    // One gem more than Dan has. The price stays too high below, so the 1703 there shows that the
    // level is checked before the gems.
    content.config.clan_creation_resource_amount = 51;
    EXPECT_EQ(As("Dan", "Clan/CreateClan", found("Dans", "CLAN_" + players["Dan"].second + "_1")), 1704);
    content.config.clan_creation_min_level = 1;
    EXPECT_EQ(As("Dan", "Clan/CreateClan", found("Dans", "CLAN_" + players["Dan"].second + "_1")), 1703);
}

TEST_F(SocialTest, QuestsBeginPayOnceAndBeginAnew)
{
    // A quest with a single goal, to raise the statistic by amount, and a reward of 2 gems. The
    // lists belong together by position.
    const auto quest = [](const char* statistic, int amount) {
        GameData::QuestStaticModel rules;
        rules.resolved_at_server = true;
        rules.reward_resource = {"gems"};
        rules.reward_amount = {2};
        rules.goal_check = {"CHECK_STATISTIC"};
        rules.goal_context = {"LOCAL"};
        rules.goal_parameter = {statistic};
        rules.goal_value = {amount};
        return rules;
    };
    content.quests = {{"SPEND", quest("SPENT_gems", 10)}, {"WATCH", quest("VIEWED_ADS", 1)}};
    GameData::QuestGroupStaticModel& daily = content.questGroups["DAILY"];
    daily.id = "DAILY";
    daily.end_date = now + 5 * 24 * 60 * 60;
    daily.active_on_register = true;
    // Only one quest of the group runs at a time; WATCH has to wait until SPEND is done with.
    daily.active_quests = 1;
    daily.manager = "DAILY";
    daily.quests = {"SPEND", "WATCH"};
    content.questGroups["LATER"] = daily;
    content.questGroups["LATER"].id = "LATER";
    // Otherwise equal to DAILY, this group doesn't start when a player registers. It turns up
    // below after Ada enters a second time.
    content.questGroups["LATER"].active_on_register = false;

    // Lists the running quests in the order of the answer, with a space after each and an
    // exclamation mark on those completed. The Refresh it sends also brings the next quest in.
    const auto running = [this] {
        EXPECT_EQ(Say("Quests/Refresh"), 99);
        std::string ids;
        for (const auto& [id, record] : Data<OrderedMap<GameData::QuestDynamicModel>>("quests")) {
            ids += id + (record.is_completed.Get() ? "! " : " ");
        }
        return ids;
    };
    const auto claim = [this](const char* id) {
        return Say("Quests/Claim", fmt::format(R"("quest_group":"DAILY","quest_id":"{}")", id));
    };
    Be("Ada");
    EXPECT_EQ(running(), "DAILY-SPEND ");
    // Code 1100 is for a quest that isn't running, 1101 for one whose goal isn't reached yet.
    EXPECT_EQ(claim("DAILY-WATCH"), 1100);
    EXPECT_EQ(claim("DAILY-SPEND"), 1101);
    // Spends exactly the 10 gems of the goal. With the reward this leaves 50 - 10 + 2 = 42.
    Say("User/UsePremiumName", R"("currency":"gems","amount":"10")");
    EXPECT_EQ(running(), "DAILY-SPEND! ");
    EXPECT_EQ(claim("DAILY-SPEND"), 99);
    EXPECT_EQ(Gems(), 42);
    EXPECT_EQ(claim("DAILY-SPEND"), 1103);
    EXPECT_EQ(running(), "DAILY-WATCH ");
    // Reaches the goal of WATCH, but the day ends before the reward is claimed, and it is lost.
    Say("ProgressGoal/AdViewed", R"("revenue":0,"extra_info":"")");
    now += 24 * 60 * 60;
    EXPECT_EQ(claim("DAILY-WATCH"), 1102) << "it was yesterday's";
    EXPECT_EQ(running(), "DAILY-SPEND ") << "what was spent yesterday doesn't count";
    Enter("Ada", user);
    EXPECT_EQ(running(), "DAILY-SPEND LATER-SPEND ");
    // Six days have now passed since the start, one more than end_date allows, so both groups are
    // over.
    now += 5 * 24 * 60 * 60;
    EXPECT_EQ(running(), "");
}

TEST_F(SocialTest, TellsEverybodyOnceWhatItHasToSay)
{
    // Has to be set before Ada registers, so that the message waits for her from the beginning.
    content.messages["WELCOME"].type = "MESSAGE";
    Be("Ada");
    const std::string welcome = FirstMessage("Ada");
    EXPECT_EQ(welcome, "WELCOME");
    // Copies Ada's message under a second id, with JSON that breaks off in the middle, so that
    // reading it fails.
    database.Run(
        "INSERT INTO messages (player, id, type, sender, expiration, content)"
        " SELECT player, 'DAMAGED', type, sender, expiration, '{\"type' FROM messages");
    EXPECT_EQ(FirstMessage("Ada"), "WELCOME") << "what is damaged stops nobody";
    // The message is there but holds nothing to claim, hence 1202; once it is deleted the code is
    // 1201.
    EXPECT_EQ(Say("InBox/Claim", R"("message_id":"WELCOME")"), 1202);
    EXPECT_EQ(Say("InBox/Delete", R"("message_id":"WELCOME")"), 99);
    EXPECT_EQ(Say("InBox/Delete", R"("message_id":"WELCOME")"), 1201);
    // Entering again must not bring back the welcome she has deleted.
    Enter("Ada", user);
    EXPECT_EQ(Say("InBox/Refresh"), 99);
    EXPECT_EQ(Data<GameData::InBoxModel>("inbox").messages.size(), 0u);
}

TEST_F(SocialTest, RanksPlayersByTheirBuildings)
{
    // Reports a floor as finished; the ranking counts these, so Bob scores 2 and Ada 1.
    const auto finish = [this](const std::string& name, int floor) {
        EXPECT_EQ(As(name, "ProgressGoal/ProgressGoalReached",
                     fmt::format(R"("goal":"FLOOR_{}","app_version":"1")", floor)),
                  99);
    };
    finish("Ada", 1);
    finish("Bob", 1);
    finish("Bob", 2);
    Befriend("Ada", "Bob");
    EXPECT_EQ(As("Ada", "User/RefreshRanking"), 99);
    // Compares the text itself, since the types matter too: ranking_score is a string, position
    // and score are numbers. Bob appears under his public id.
    EXPECT_EQ(
        reply.Members().at("rankingData"),
        fmt::format(
            R"({{"rankings":{{"FLOORS":{{"ranking":[{{"id_user":"{}","nick":"Bob","ranking_score":"2"}},)"
            R"({{"id_user":"{}","nick":"Ada","ranking_score":"1"}}],"position":2,"score":1}}}}}})",
            Server::PublicId(players["Bob"].second), user))
        << "her own id is the one that she knows";
    EXPECT_EQ(Say("Friends/Refresh"), 99);
    // With floors 1 and 2 finished Bob is shown at level 3, though his score in the ranking is 2.
    EXPECT_EQ(Data<GameData::FriendModel>("friends").GetFriendByNick("Bob")->Level, 3);
}

} // namespace
} // namespace Velmora::Backend
