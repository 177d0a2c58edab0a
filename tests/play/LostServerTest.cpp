/*
 * Runs the whole game against a server that is taken away and brought back, and checks that
 * nothing is lost or counted twice. StartServer() and StartGame() set up the two sides, which
 * share one folder, and resetting the server pointer makes the server vanish. The tests compare
 * session, user and gems before and after, and the last one reads the server's database to count
 * the reports that arrived. A server that returns must get its old port, because the game keeps
 * the address it was loaded with.
 */
#include "backend/Database.h"
#include "data/tables/OstGameStaticModel.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "engine/files/Files.h"
#include "engine/scene/Scenes.h"
#include "kernel/restart/RestartManager.h"
#include "monetization/chests/ChestsPorts.h"
#include "monetization/rewards/RewardsUseCases.h"
#include "monetization/videos/VideosPorts.h"
#include "server/account/AccountCalls.h"
#include "server/profile/UserModel.h"
#include "support/GameTest.h"
#include "support/ServerTest.h"
#include "telemetry/gameevents/BiGameEventModel.h"
#include "world/levels/LevelsPorts.h"
#include "world/levels/LevelsUseCases.h"

namespace Velmora {
namespace {

/// The whole game with a server that runs beside it and may go away.
class LostServerTest : public GameTest {
protected:
    ~LostServerTest() override
    {
        Stop(); // the server waits for its client
    }
    // Port 0 lets the system pick a free one. To bring a server back, pass the port that the first
    // one reported.
    void StartServer(int port)
    {
        Secrets secrets(folder.Path()); // as the game reads them
        Backend::GameServerSettings settings = SettingsOfServer(secrets);
        settings.port = port;
        settings.folder = folder.Path();
        server = std::make_unique<Backend::GameServer>(std::move(settings));
    }
    void StartGame()
    {
        // The address has to be in the command line before Load() reads it.
        line.server = server->Address();
        Load();
        AwaitSession("");
    }
    template <class T>
    T& Get()
    {
        // Looks in the engine's own container, where account and session are found. Currencies,
        // levels and rewards are asked of Building() instead.
        return engine->GetContainer().Get<T>();
    }
    /// Lets the game log in.
    void AwaitSession(const std::string& earlier)
    {
        // Waits for a session other than the earlier one, as the old one may still be there right
        // after a restart. An empty string stands for no session yet.
        const auto& settings = Get<Server::CoreServerSettings>();
        player->WaitUntil([&] { return settings.Session() != earlier; }, 10, "the login");
    }
    /// The code of the server's answer to a call.
    int Ask()
    {
        const auto call = Get<Server::CallFactory>().Create<Server::CallChangeAvatar>();
        call->Avatar = "cat";
        std::optional<int> code;
        // Success and failure end in the same callback, so there is a code either way: 99 from a
        // running server, 4 when it is gone.
        const auto end = [&](Server::CallChangeAvatar& ended) { code = ended.errorCode; };
        call->Call(end, end);
        player->WaitUntil([&] { return code.has_value(); }, 10, "the end of a call");
        return *code;
    }

    std::unique_ptr<Backend::GameServer> server;
};

TEST_F(LostServerTest, TheGameGoesOnWithoutItAndKeepsItsSessionWhenItReturns)
{
    StartServer(0);
    const int port = server->Port();
    StartGame();
    const std::string session = Get<Server::CoreServerSettings>().Session();
    const std::string user = Get<Server::UserModel>().id_user;
    EXPECT_EQ(Ask(), 99);

    server.reset();
    EXPECT_EQ(Ask(), 4);
    player->Tap("HireWorkerButton");

    StartServer(port);
    EXPECT_EQ(Ask(), 99);
    EXPECT_EQ(Get<Server::CoreServerSettings>().Session(), session);

    Get<RestartManager>().Restart();
    // A restart logs in again, which gives a new session but must lead to the same user.
    AwaitSession(session);
    EXPECT_EQ(Get<Server::UserModel>().id_user, user);
}

/// In the building from which on there is a wheel.
TEST_F(LostServerTest, ChestsAndWheelWaitForNoServerAndTheirGemsReachItLater)
{
    // Written before the game starts, so that it loads straight into the second building.
    WriteFile(folder.Path() / "Save/LocalSave.json", R"({ "timestamp": 5, "levels": { "level": 2 } })");
    StartServer(0);
    const int port = server->Port();
    StartGame();
    player->WaitUntil([&] { return engine->GetScenes().Find("OfferMenu") != nullptr; }, 5, "today's offer");
    player->Wait(1);
    // Closes the offer, which would otherwise lie over the wheel's button.
    player->Back();
    player->Wait(0.5);
    server.reset();
    Container& building = Building();
    const auto gems = [&] { return building.Get<Currencies::ICurrenciesSystem>().GetAmount("gems"); };
    // The comparison gives a weight of 1 to GEMS_100 and 0 to all others, so the draw is certain.
    for (const auto& [id, field] : building.Get<GameData::OstGameStaticModel>().spinningWheelRewards) {
        field->weight = id == "GEMS_100";
    }
    player->Tap("SpinningWheelButton");
    player->Wait(1);
    player->Tap("TurnWheelButton");
    player->Wait(1);
    EXPECT_FALSE(engine->GetScenes().Find("TurnWheelButton")) << "it turns";
    // The 100 gems are added to the 50 from before while the wheel still turns, not when it stops.
    EXPECT_EQ(gems(), 150);
    player->Wait(6);
    player->Back();
    player->Wait(0.5);
    // Counts the two callbacks below. Both must have run once the chest has been opened, which
    // makes 2.
    int shown = 0;
    building.Get<Rewards::RewardsUseCases>().GiveReward("GEMS", 7, "GACHA_CHEST", false,
                                                        Callback<void()>([&] { ++shown; }));
    building.Get<GachaChests::IGachaChestsOpening>().LaunchFreeGachaChest(Callback<void()>([&] { ++shown; }));
    player->Wait(0.8);
    EXPECT_TRUE(engine->GetScenes().Find("GoOnButton")) << "the chest is there";
    OpenChest();
    EXPECT_EQ(shown, 2);

    StartServer(port);
    auto& account = Get<Server::UserModel>().resources["gems"];
    // The server has to learn of both gains made without it: 50 + 100 from the wheel + 7 from the
    // reward = 157. The game's own amount must stay the same, or a gain was counted twice.
    player->WaitUntil([&] { return account.Get() == 157; }, 200, "the gems on the server's account");
    EXPECT_EQ(gems(), 157);
}

TEST_F(LostServerTest, WhoeverTriesAgainGetsInOnceTheGamesOwnServerCanStart)
{
    const std::filesystem::path obstacle = folder.Path() / "server/server.db-wal";
    // The directory takes the name of the database's write-ahead log, so that file cannot be
    // created until the directory is removed.
    std::filesystem::create_directories(obstacle); // nothing can be written, as on a full disk
    Load();
    const auto find = [this](const char* name) { return engine->GetScenes().Find(name) != nullptr; };
    player->WaitUntil([&] { return find("TryAgainButton"); }, 20, "the word that there is no way in");
    player->Wait(1);
    std::filesystem::remove(obstacle);
    player->Tap("TryAgainButton");
    player->WaitUntil([&] { return find("HireWorkerButton"); }, 20, "the building");
}

/// How often each kind of report is there, and the sum of its first numbers.
std::map<std::string, std::pair<int, double>> ReportsIn(const std::filesystem::path& database)
{
    std::map<std::string, std::pair<int, double>> reports;
    const auto add = [&reports](const std::string& name, double value) {
        ++reports[name].first;
        reports[name].second += value;
    };
    for (const auto& row : Backend::Database(database).Ask("SELECT kind, content FROM reports")) {
        if (row[0] != "events") {
            // A goal is filed under its own name, such as FLOOR_1, and other kinds under the kind
            // itself. They add 0 to the sum, so only their count tells something.
            add(row[0] == "goal" ? JsonObject::Parse(row[1]).Get<std::string>("goal") : row[0], 0);
            continue;
        }
        std::vector<GameEvents::BiGameEventModel> events;
        ReadJson(row[1], events);
        for (const GameEvents::BiGameEventModel& event : events) {
            const bool isOfMoney = event.IsResourceEvent();
            // Events of money get their second parameter added to the name. Two of them called
            // "earn" with TEST and the first values 10 and 30 become "earn TEST" with a count of 2
            // and a sum of 40.
            add(event.event_name + (isOfMoney ? ' ' + event.event_params.at(1).value() : ""),
                event.event_values.empty() ? 0 : event.event_values[0]);
        }
    }
    return reports;
}

TEST_F(LostServerTest, WhatThePlayerDidArrivesOnceHoweverTheServerFares)
{
    StartServer(0);
    const int port = server->Port();
    StartGame();
    player->Wait(5);
    double balances = 0;
    const auto earn = [&] {
        auto& currencies = Building().Get<Currencies::ICurrenciesSystem>();
        currencies.Add("money", 10, {.itemType = "", .itemId = "", .context = "TEST"});
        // Adds up the balance after each earning, since that is the first number in the report.
        // With balances of 10 and 20 the sum is 30, and a lost or doubled report would change it.
        balances += currencies.GetAmount("money");
    };
    earn();
    player->Wait(61);
    earn();
    // The second earning has only just happened, so its report must survive the loss of the
    // server, as must the third, which is made while there is none.
    server.reset();
    player->Wait(61);
    earn();
    StartServer(port);
    player->Wait(1);
    earn();
    player->Wait(61);
    Building().Get<Videos::IVideoSystem>().ShowVideo("TEST", {}, {});
    player->WaitUntil([&] { return engine->GetScenes().Find("RewardIsEarned") != nullptr; }, 60,
                      "a video's end");
    player->Tap("AdvertCloseButton");
    player->Pause(10);
    Building().Get<Levels::LevelsUseCases>().GoToNextLevel("OBSTACLE_0_18");
    player->WaitUntil(
        [&] {
            // The condition taps each time it is asked, because the level changes only after the
            // chest has been dealt with.
            player->Tap(Vec2{540, 960}); // through the chest
            return Building().Get<Levels::ILevelsSystem>().Model().CurrentLevel == 2;
        },
        30, "the second building");
    earn(); // on its way to the server when the game ends, or not
    // The ten seconds of the pause above do not count as played time.
    const double played = engine->GetClock().RealTime() - 10;
    Stop();

    // A second game on the same folder gets the chance to send what the first one left behind.
    StartGame();
    player->Wait(65);
    Stop();
    // The server ends before its database is opened, so that everything it received has been
    // written.
    server.reset();
    auto reports = ReportsIn(folder.Path() / "server" / "server.db");
    EXPECT_EQ(reports["FLOOR_1"].first, 1);
    EXPECT_EQ(reports["goal_reached"].first, 1);
    EXPECT_EQ(reports["session_start"].first, 1) << "the first session is known by its registration";
    EXPECT_EQ(reports["advert"].first, 1);
    EXPECT_EQ(reports["ad_rewarded"].first, 1);
    EXPECT_DOUBLE_EQ(reports["earn TEST"].second, balances);
    EXPECT_EQ(reports["playtime"].first, 1);
    EXPECT_NEAR(reports["playtime"].second, played, 0.1);
    EXPECT_EQ(reports["error"].first, 0);
}

} // namespace
} // namespace Velmora
