/*
 * Plays through inbox, clans, combat log, statistics, seasons and quests, with the installers that
 * SetUp hands to Start. Some tests write JSON straight into the models with ReadJson and question
 * the systems about it, others go to the test server and wait with AwaitAnswers.
 * OstGameStaticModel holds the rules, GameDynamicModel what one player has, and template_id ties
 * the two together. Where callbacks are tested, they write into one string, which tells by its
 * content before and after the wait whether an answer came at once.
 */
#include <algorithm>

#include "data/player/GameDynamicModel.h"
#include "data/tables/OstGameStaticModel.h"
#include "engine/base/Clock.h"
#include "engine/scene/Localization.h"
#include "server/account/LoginCalls.h"
#include "server/calls/CallEcho.h"
#include "server/calls/CallEvents.h"
#include "server/clans/ClanSystem.h"
#include "server/clock/ServerClockPorts.h"
#include "server/combatlog/CombatLogSystem.h"
#include "server/inbox/InBoxSystem.h"
#include "server/profile/UserController.h"
#include "server/profile/UserModel.h"
#include "server/quests/QuestsSystem.h"
#include "server/quests/StatisticsSystem.h"
#include "server/ranking/RankingPorts.h"
#include "server/seasons/SeasonSystem.h"
#include "support/ServerTest.h"
#include "telemetry/recorder/ServiceRecorder.h"

namespace Velmora::Server {
namespace {

/// What players do together, as the game sees it.
class TogetherTest : public ServerTest {
protected:
    void SetUp() override
    {
        // Written before Start, with one key and two texts, so that a title shows which sheet it
        // came from.
        WriteText("MESSAGES", "HELLO", "Hello");
        WriteText("CARDS", "HELLO", "Card");
        Start(R"({ "DIFriendSystemInstaller": {}, "DIInboxSystemInstaller": {}, "DiClanSystemInstaller": {},
                   "DIRankingInstaller": {}, "DIStatisticsSystemInstaller": {}, "DIQuestsSystemInstaller": {},
                   "DISeasonsInstaller": {}, "DiCombatLogInstaller": {} })");
    }
    void WriteText(const std::string& sheet, const std::string& key, const std::string& text)
    {
        Write("texts/" + sheet + "/texts.json", fmt::format(R"({{ "{}": {{ "ALL": "{}" }} }})", key, text));
    }
    GameData::GameDynamicModel& Data() { return The<GameData::GameDynamicModel>(); }
    void Register()
    {
        const auto call = Create<CallUserRegister>();
        for (AnyParameter* parameter : call->Parameters()) {
            parameter->SetExample();
        }
        bool isOver = false;
        call->Call([&](CallBase&) { isOver = true; }, [](CallBase&) { FAIL(); });
        // One frame at a time until the success callback has run, at most 100, so that the tests
        // go on with a registered player.
        for (int i = 0; i < 100 && !isOver; ++i) {
            Frames(1);
        }
    }
};

TEST_F(TogetherTest, MessagesAreSortedByTheirEndAndSpeakThePlayersLanguage)
{
    // The three titles take three ways: a bare key is looked up in MESSAGES, a key with a sheet
    // before the slash in that sheet, and c brings its own translations, of which EN is taken. The
    // type of a has spaces and small letters and is still REWARDS; an unknown one becomes NONE.
    ReadJson(R"({"inbox":{"messages":{
                 "a":{"expiration":300,"type":" rewards ","title":{"translate":true,"key":"HELLO"}},
                 "b":{"expiration":100,"type":"?","title":{"translate":true,"key":"CARDS/HELLO"}},
                 "c":{"expiration":200,"title":{"translations":{"EN":"Own","XX":"Other"}}}}}})",
             Data());
    const auto& inbox = The<InBox::CoreInBoxSystem>();
    EXPECT_EQ(inbox.GetSortedMessagesIds(), (std::vector<std::string>{"b", "c", "a"}));
    const auto title = [&](const char* id) {
        return inbox.GetMessage(id)->title.GetText(The<Localization>());
    };
    EXPECT_EQ(title("a") + title("b") + title("c"), "HelloCardOwn");
    EXPECT_EQ(inbox.GetMessage("a")->GetType(), GameData::Message::MessageType::REWARDS);
    EXPECT_EQ(inbox.GetMessage("b")->GetType(), GameData::Message::MessageType::NONE);
}

TEST_F(TogetherTest, ClansAreAskedForOnlyWhenNeeded)
{
    using Clans::ClanPointer;
    using enum Clans::EClanOperationError;
    Register();
    auto& clans = The<Clans::ClanSystem>();
    std::string heard;
    const Clans::IClanSystem::OnClan hear([&](const ClanPointer& clan, Clans::EClanOperationError error) {
        heard += (clan ? clan->Name() : "-") + ' ' + EnumText(error) + ' ';
    });
    EXPECT_TRUE(clans.CanCreate());
    // True means that the request is on its way, and hear runs with its answer. The refusal of the
    // second Create comes back as false with hear already called, so no wait follows it.
    EXPECT_TRUE(clans.Create("Mops", "", {}, hear));
    AwaitAnswers();
    EXPECT_EQ(std::exchange(heard, ""), "Mops None ");
    EXPECT_TRUE(clans.IsLeader());
    EXPECT_FALSE(clans.Create("Again", "", {}, hear));
    EXPECT_EQ(std::exchange(heard, ""), "- AlreadyInClan ");
    const auto& reports = The<Telemetry::ServiceRecorder>().Lines();
    EXPECT_TRUE(std::any_of(reports.begin(), reports.end(), [](const std::string& line) {
        return line.find("Failed to create clan with error AlreadyInClan") != line.npos;
    }));

    const std::string id = The<UserModel>().clanId;
    clans.GetClan(id, hear);
    EXPECT_EQ(std::exchange(heard, ""), "Mops None ") << "it was fetched just now";
    // "mop" finds "Mops", so case does not count. After a search the kept clan no longer satisfies
    // GetClan, which answered at once before and now asks the server.
    clans.Find("mop", Clans::IClanSystem::OnClans([&](const std::vector<ClanPointer>& found, auto) {
                   heard += std::to_string(found.size());
               }));
    AwaitAnswers();
    EXPECT_EQ(std::exchange(heard, ""), "1");
    EXPECT_TRUE(clans.IsMember()) << "a search tells nothing of the members, and takes nothing away";
    clans.GetClan(id, hear);
    EXPECT_EQ(heard, "") << "a search brings a part of it alone";
    AwaitAnswers();
    EXPECT_EQ(heard, "Mops None ");

    // Puts the player outside a clan without asking the server, 600 seconds after leaving one. The
    // wait is 3600 seconds, so 3000 are left, and CanJoin refuses.
    The<UserModel>().clanId = "none";
    The<UserModel>().clanLeaveDate = The<ITimeProvider>().Time() - 600;
    EXPECT_EQ(clans.CalculateRemainigTimeToJoin(), 3000);
    EXPECT_FALSE(clans.CanJoin());
    EXPECT_EQ(Clans::ClanSystem::FromErrorToString(ServerUnknownError), "SERVER_UNKOWN_ERROR");
}

TEST_F(TogetherTest, ALeaderChangesHisClanUntilHeLeavesIt)
{
    using Clans::ClanPointer;
    using enum Clans::EClanOperationError;
    Register();
    auto& clans = The<Clans::ClanSystem>();
    std::string heard;
    const Clans::IClanSystem::OnClan hear([&](const ClanPointer& clan, Clans::EClanOperationError error) {
        const std::string* sign = clan ? clan->GetVisualValue("sign") : nullptr;
        heard +=
            (clan ? clan->Description() : "-") + ' ' + (sign ? *sign : "-") + ' ' + EnumText(error) + ' ';
    });
    const Clans::IClanSystem::OnCode hearCode(
        [&](Clans::EClanOperationError error) { heard += EnumText(error) + ' '; });
    clans.Create("Mops", "Old", {{"sign", "dog"}}, {});
    AwaitAnswers();
    EXPECT_TRUE(clans.UpdateDescription("New", hear));
    AwaitAnswers();
    EXPECT_TRUE(clans.UpdateVisuals({{"sign", "cat"}}, hear));
    AwaitAnswers();
    // Each update leaves the other half alone: the new description keeps the dog, the new sign
    // keeps the description.
    EXPECT_EQ(std::exchange(heard, ""), "New dog None New cat None ");

    const std::string id = The<UserModel>().clanId;
    // False does not mean here that hearCode has run, as it does for Create when the player has a
    // clan: the answer brings the refusal.
    EXPECT_FALSE(clans.KickPlayer(id, The<UserModel>().id_user, hearCode));
    EXPECT_EQ(heard, "") << "it is under way all the same";
    AwaitAnswers();
    EXPECT_EQ(std::exchange(heard, ""), "NotEnoughPermissions ") << "nobody expels himself";
    EXPECT_TRUE(clans.Leave(id, hearCode));
    AwaitAnswers();
    EXPECT_FALSE(clans.Leave(id, hearCode));
    EXPECT_FALSE(clans.UpdateDescription("Newer", hear));
    // From the left: the first Leave gives "None ", the second "NotInClan ", and UpdateDescription
    // "- - NotInClan ", with no clan to describe. The last two need no wait.
    EXPECT_EQ(heard, "None NotInClan - - NotInClan ");
    TakeLog();
}

TEST_F(TogetherTest, FightsAreFoundByTheirPlaceOutcomeAndSide)
{
    using CombatLog::ETypeFilter;
    using CombatLog::EVictoryFilter;
    // b differs from a in the case of its context and in lacking isDefense, which makes it an
    // attack; c lacks isVictory, which makes it a defeat.
    ReadJson(
        R"({"combatLog":{"a":{"context":"ARENA","isVictory":true,"isDefense":true,"resourceDeltas":{"gems":-5}},
                              "b":{"context":"arena","isVictory":true},"c":{"context":"ARENA","isDefense":true}}})",
        Data());
    auto& fights = The<CombatLog::ICombatLogSystem>();
    const auto found = [&](const char* context, EVictoryFilter outcome, ETypeFilter side) {
        std::string ids;
        for (const GameData::CombatLogEntryDynamicModel* entry : fights.FindEntries(context, outcome, side)) {
            ids += entry->id;
        }
        return ids;
    };
    EXPECT_EQ(found("", EVictoryFilter::None, ETypeFilter::None), "abc");
    EXPECT_EQ(found("ARENA", EVictoryFilter::None, ETypeFilter::None), "ac");
    EXPECT_EQ(found("", EVictoryFilter::Victory, ETypeFilter::Defense), "a");
    EXPECT_EQ(found("", EVictoryFilter::Defeat, ETypeFilter::None), "c");
    EXPECT_EQ(found("", EVictoryFilter::None, ETypeFilter::Attack), "b");
    // Holds the question and not the entries: they are picked while the loop reads it, so d, made
    // afterwards, is among them.
    const CombatLog::CombatLogEntries won =
        fights.FindEntries("", EVictoryFilter::Victory, ETypeFilter::None);
    Data().combatLog.Make("d").isVictory = true;
    std::string read;
    for (const GameData::CombatLogEntryDynamicModel* entry : won) {
        read += entry->id;
    }
    EXPECT_EQ(read, "abd") << "as it is when it is read";
    const GameData::CombatLogEntryDynamicModel& first = *Data().combatLog.Find("a");
    EXPECT_EQ(CombatLog::GetResourceDelta(first, "gems") + CombatLog::GetItemDelta(first, "sword"), -5);
    EXPECT_EQ(CombatLog::GetOpponentClanVisual(first, "sign"), "");
    EXPECT_EQ(TakeLog(), "No visual element sign found in combat log entry a for the opponents clan.\n");
    std::string answers;
    const Callback<void(bool)> hear([&](bool isOk) { answers += isOk ? "good " : "bad "; });
    fights.RefreshData(hear);
    AwaitAnswers();
    server.reset();
    fights.RefreshData(hear);
    AwaitAnswers();
    EXPECT_EQ(answers, "good bad ");
    TakeLog();
}

TEST_F(TogetherTest, TheGameMayCountAheadOfTheServer)
{
    ReadJson(R"({"statistics":{"S":{"int_value":4}}})", Data());
    auto& statistics = The<IStatisticsProvider>();
    // A negative step is ignored: 4 + 3 = 7, where counting it would give 2 and stopping at zero
    // 3. Reading an unknown statistic falls back to the given value, but adding to one throws.
    statistics.AddProgress("S", -5);
    statistics.AddProgress("S", 3);
    EXPECT_EQ(statistics.GetProgressValue("S", 9), 7);
    EXPECT_EQ(statistics.GetProgressValue("?", 9), 9);
    EXPECT_EQ(statistics.GetProgressValueAsString("?", "none"), "none");
    EXPECT_EQ(statistics.GetProgressMessage("S", "none"), "");
    EXPECT_EQ(Data().statistics.Find("S")->GetStringValue(), "7");
    EXPECT_THROW(statistics.AddProgress("?", 1), std::invalid_argument);
}

TEST_F(TogetherTest, SeasonsRewardByPlaceShareAndScore)
{
    // A Wednesday. The tables come with the login, before a scene with seasons.
    GetEngine().GetClock().SetUtc(1'700'049'600'000, {});
    Frames(1);
    auto& tables = The<GameData::OstGameStaticModel>();
    ReadJson(R"({"seasons":{"W":{"start":"weekly","prizes_prefix":"W_","ranking_names":["R",""]},
                            "M":{"start":"MONTHLY"},"D":{"start":"?","pre_season_duration":3600}},
                 "seasonRewards":{"W_NONE":{},"W_ELO":{"min_elo":1000,"max_elo":1200},"W_FIRST":{"position":1},
                                  "W_HALF":{"percent":50}}})",
             tables);
    auto& seasons = The<Seasons::SeasonSystem>();
    seasons.Initialize();
    constexpr int day = 24 * 60 * 60;
    // With true the pre-season counts as part of the duration, with false it is taken off: D lasts
    // a day, so 86400 - 3600 = 82800 seconds. Weekly is 7 days, monthly 30 - 1 in a November, an
    // unknown start counts as daily, and an unknown season has 0.
    EXPECT_EQ(seasons.CalculateDuration("W", true), 7 * day);
    EXPECT_EQ(seasons.CalculateDuration("M", true), 29 * day) << "the last day of the month is left out";
    EXPECT_EQ(seasons.CalculateDuration("D", false), day - 3600);
    EXPECT_EQ(seasons.CalculateDuration("?", true), 0);
    OrderedMap<Ranking::RankingModel> rankings;
    for (const char* score : {"1300", "1200", "1000", "5"}) {
        rankings["R"].ranking.push_back({score, "", score});
    }
    auto& controller = The<Ranking::IRankingController>();
    // A ranking that was never taken counts as expired, and so does one that has grown old, as the
    // skip of 1800 at the end shows.
    EXPECT_TRUE(controller.IsRankingExpired("R"));
    controller.TakeRankings(rankings);
    EXPECT_FALSE(controller.IsRankingExpired("R"));
    std::string rewards;
    for (const char* user : {"1300", "1200", "1000", "5", "?"}) {
        // Place goes before share, and share before score, whatever the order in the table. 1300
        // is first. 1200 is second of four, 2 / 4 = 50 percent, and gets W_HALF although its score
        // also fits W_ELO. 1000 is at 75 percent and falls to W_ELO, whose lower bound is
        // included. 5 fits nothing, "?" is not in the ranking, and W_NONE, which sets no
        // condition, goes to nobody.
        const Seasons::SeasonReward* reward = seasons.SelectReward(user, "R", "W");
        rewards += (reward ? reward->Id() : "-") + ' ';
    }
    EXPECT_EQ(rewards, "W_FIRST W_HALF W_ELO - - ");
    EXPECT_EQ(seasons.SelectRewards("5", "W").size(), 1u);
    GetEngine().GetClock().Skip(1800);
    Frames(1);
    EXPECT_TRUE(controller.IsRankingExpired("R"));
}

TEST_F(TogetherTest, ASeasonOpensAfterItsPreSeason)
{
    ReadJson(R"({"seasons":{"D":{"pre_season_duration":3600},"M":{"start":"MONTHLY"}}})",
             The<GameData::OstGameStaticModel>());
    auto& seasons = The<Seasons::SeasonSystem>();
    seasons.Initialize();
    const auto goTo = [&](std::int64_t utc) {
        GetEngine().GetClock().SetUtc(utc * 1000, {});
        Frames(1);
    };
    constexpr std::int64_t midnight = 1'700'006'400; // of the 15th of November
    // Half an hour into the day: 3600 - 1800 = 1800 seconds of pre-season are left, and 86400 -
    // 1800 = 84600 of the whole season. The tolerance covers the frame that goTo runs.
    goTo(midnight + 1800);
    EXPECT_TRUE(seasons.IsPreSeason("D"));
    EXPECT_FALSE(seasons.HasStarted("D"));
    EXPECT_NEAR(seasons.CalculatePreSeasonSecondsRemaining("D"), 1800, 1);
    EXPECT_NEAR(seasons.CalculateSecondsRemaining("D"), 23 * 3600 + 1800, 1);
    goTo(midnight + 3600);
    EXPECT_FALSE(seasons.IsPreSeason("D"));
    EXPECT_TRUE(seasons.HasStarted("D"));
    EXPECT_EQ(seasons.CalculatePreSeasonSecondsRemaining("D"), 0);
    EXPECT_FALSE(seasons.HasFinished("M"));
    // 15 days after the 15th is midnight of the 30th. M ends there, while D starts anew each day
    // and so is still not finished.
    goTo(midnight + 15 * 24 * 3600);
    EXPECT_TRUE(seasons.HasFinished("M")) << "the last day of the month is left out";
    EXPECT_EQ(seasons.GetFirstNotFinishedSeason()->Id(), "D");
}

TEST_F(TogetherTest, ACompletedQuestIsAnnouncedOnce)
{
    struct Listener {
        void OnCompleted(const Quests::EventQuestCompleted& event) { ids += event.IdQuestCompleted + ' '; }
        std::string ids;
    } listener;
    The<IMessageBusGlobalSubscriber>().Subscribe<Quests::EventQuestCompleted>(
        {&listener, &Listener::OnCompleted});
    ReadJson(R"({"quests":{"Q":{}},"questGroups":{"G":{"end_date":2000000000}}})",
             The<GameData::OstGameStaticModel>());
    ReadJson(R"({"quests":{"done":{"template_id":"Q","is_completed":true},
                           "later":{"template_id":"Q","start_time":1900000000}},
                 "questGroups":{"g":{"template_id":"G","quests":["done","later"]}}})",
             Data());
    // An answered call makes the system look through the quests; the second round would show a
    // repeated "done". CallEcho needs a voice, or the server refuses it.
    for (int i = 0; i < 2; ++i) {
        const auto echo = Create<CallEcho>();
        echo->voice = "hello";
        echo->Call();
        AwaitAnswers();
    }
    EXPECT_EQ(listener.ids, "done ");
    // Setting the flag announces the quest at once, without a call.
    Data().quests.Find("later")->is_completed.Set(true);
    EXPECT_EQ(listener.ids, "done later ");
    const auto group = The<Quests::QuestGroupsWarehouse>().Find("g");
    const auto& quests = The<Quests::QuestsSystem>();
    EXPECT_TRUE(quests.IsQuestAvailable(*group, *group->Quests["done"]));
    EXPECT_FALSE(quests.IsQuestAvailable(*group, *group->Quests["later"]));
}

TEST_F(TogetherTest, WhoHearsOfACompletedQuestMayClaimIt)
{
    struct Listener {
        void OnCompleted(const Quests::EventQuestCompleted& event)
        {
            claimed += event.IdQuestCompleted + ' ';
            const auto group = quests.ConsolidateQuestGroupInWarehouses("g");
            // Claim takes the quest out of the data while the system is still going through the
            // completed ones. "newer" must be heard all the same.
            quests.Claim(*group, *quests.ConsolidateQuestInWarehouses(event.IdQuestCompleted));
        }
        Quests::QuestsSystem& quests;
        std::string claimed;
    } listener{The<Quests::QuestsSystem>(), ""};
    The<IMessageBusGlobalSubscriber>().Subscribe<Quests::EventQuestCompleted>(
        {&listener, &Listener::OnCompleted});
    ReadJson(R"({"quests":{"Q":{}},"questGroups":{"G":{}}})", The<GameData::OstGameStaticModel>());
    const auto answer = [this](const char* quests) {
        // Only the outer document goes through fmt, so its braces are doubled; the quests are put
        // in as they are. The notification then stands for an answered call, and nothing is sent.
        ReadJson(fmt::format(R"({{"quests":{},"questGroups":{{"g":{{"template_id":"G"}}}}}})", quests),
                 Data());
        The<IMessageBus>().Notify(OnCallBaseOk(*Create<CallEcho>()));
    };
    // The second day brings the same ids again: once claimed, a quest must be announced anew and
    // not be taken for the one already heard.
    for (int day = 0; day < 2; ++day) {
        answer(R"({"new":{"template_id":"Q","is_completed":true},"running":{"template_id":"Q"},
                   "newer":{"template_id":"Q","is_completed":true}})");
        EXPECT_EQ(std::exchange(listener.claimed, ""), "new newer ") << day;
        answer(R"({"running":{"is_completed":true,"is_claimed":false}})");
        EXPECT_EQ(std::exchange(listener.claimed, ""), "running ") << day;
        EXPECT_EQ(Data().quests.Size(), 0u);
    }
    TakeLog();
}

TEST_F(TogetherTest, QuestsOfTheGameAreJudgedByWhatThePlayerHas)
{
    auto& tables = The<GameData::OstGameStaticModel>();
    ReadJson(R"({"resources":{"gems":50},"id_user":"u"})", The<UserModel>());
    ReadJson(R"({"arenas":{"A":{"min_elo":-9,"max_elo":-1},"B":{"min_elo":-1,"max_elo":100}},
                 "quests":{"Q":{"reward_resource":["gems"],"reward_amount":[5]}},"questGroups":{"G":{"end_date":2000000000}}})",
             tables);
    ReadJson(R"({"quests":{"q":{"template_id":"Q"}},"questGroups":{"g":{"template_id":"G","quests":["q"]}},
                 "statistics":{"S":{"int_value":7}},"progress":{"P":{"currentLevel":3},"gems_COLLECTED":{"currentLevel":4}},
                 "buildings":{"1":{"templateId":"H","level":0},"2":{"templateId":"H","level":2}},
                 "items":{"1":{"templateId":"I"},"2":{"templateId":"I"}}})",
             Data());
    auto& quests = The<Quests::QuestsSystem>();
    const auto quest = quests.ConsolidateQuestInWarehouses("q");
    const auto group = quests.ConsolidateQuestGroupInWarehouses("g");
    The<Quests::QuestGroupsWarehouse>().ResolveAllReferences();
    EXPECT_TRUE(quests.CheckQuestsCompletion()) << "it has no goals";
    struct Goal {
        const char* check;
        const char* parameter;
        int value;
    };
    // The given 9 comes back for none of them, and what is missing counts as 0. Collected gems are
    // looked up as gems_COLLECTED. The player falls into B, the second arena, and arenas count
    // from 0. Buildings of H stand at levels 0 and 2, and the higher one counted from 1 gives 3.
    for (const Goal& goal : std::initializer_list<Goal>{{"CHECK_RESOURCE_AMOUNT", "gems", 50},
                                                        {"CHECK_RESOURCE_COLLECTION_AMOUNT", "gems", 4},
                                                        {"CHECK_PROGRESS_AMOUNT", "P", 3},
                                                        {"CHECK_PROGRESS_AMOUNT", "missing", 0},
                                                        {"CHECK_ARENA_LEVEL", "", 1},
                                                        {"CHECK_BUILDING_LEVEL", "H", 3},
                                                        {"CHECK_BUILDING_LEVEL", "missing", 0},
                                                        {"CHECK_ITEM_QUANTITY", "I", 2},
                                                        {"CHECK_STATISTIC", "S", 7}}) {
        EXPECT_EQ(quests.GetCurrentProgress(goal.check, Quests::Quest::EContext::GLOBAL, goal.parameter, 9),
                  goal.value)
            << goal.check;
        // Make on an existing id gives the entry itself, with its reward still in place. The quest
        // follows these rules, so one quest serves all nine goals.
        GameData::QuestStaticModel& rules = tables.quests.Make("Q");
        rules.goal_check = {goal.check};
        rules.goal_parameter = {goal.parameter};
        // Reaching the value exactly is enough; with one more the same progress falls short.
        rules.goal_value = {goal.value};
        EXPECT_TRUE(quests.CheckQuestCompletion(*quest)) << goal.check;
        rules.goal_value = {goal.value + 1};
        EXPECT_FALSE(quests.CheckQuestsCompletion(*group)) << goal.check;
    }
    // quest stays usable after the data has dropped it, so the second Claim can run. That one only
    // logs, and the gems go up once, 50 + 5 = 55.
    quests.Claim(*group, *quest);
    quests.Claim(*group, *quest);
    EXPECT_EQ(TakeLog(), "The quest q was claimed already\n");
    EXPECT_EQ(The<UserController>().GetResourceAmount("gems"), 55) << "once is once";
    EXPECT_TRUE(group->Quests.empty());
    EXPECT_EQ(Data().quests.Size(), 0u);
}

} // namespace
} // namespace Velmora::Server
