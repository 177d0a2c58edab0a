#include "data/tables/OstGameStaticModel.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "engine/files/Files.h"
#include "engine/scene/Scenes.h"
#include "kernel/restart/RestartManager.h"
#include "monetization/chests/ChestsPorts.h"
#include "monetization/rewards/RewardsUseCases.h"
#include "server/account/AccountCalls.h"
#include "server/profile/UserModel.h"
#include "support/GameTest.h"
#include "support/ServerTest.h"

namespace Velmora {
namespace {

/// The whole game with a server that runs beside it and may go away.
class LostServerTest : public GameTest {
protected:
    ~LostServerTest() override
    {
        Stop(); // the server waits for its client
    }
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
        line.server = server->Address();
        Load();
        AwaitSession("");
    }
    template <class T>
    T& Get()
    {
        return engine->GetContainer().Get<T>();
    }
    /// Lets the game log in.
    void AwaitSession(const std::string& earlier)
    {
        const auto& settings = Get<Server::CoreServerSettings>();
        player->WaitUntil([&] { return settings.Session() != earlier; }, 10, "the login");
    }
    /// The code of the server's answer to a call.
    int Ask()
    {
        const auto call = Get<Server::CallFactory>().Create<Server::CallChangeAvatar>();
        call->Avatar = "cat";
        std::optional<int> code;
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
    AwaitSession(session);
    EXPECT_EQ(Get<Server::UserModel>().id_user, user);
}

/// In the building from which on there is a wheel.
TEST_F(LostServerTest, ChestsAndWheelWaitForNoServerAndTheirGemsReachItLater)
{
    WriteFile(folder.Path() / "Save/LocalSave.json", R"({ "timestamp": 5, "levels": { "level": 2 } })");
    StartServer(0);
    const int port = server->Port();
    StartGame();
    player->Wait(3);
    server.reset();
    Container& building = Building();
    const auto gems = [&] { return building.Get<Currencies::ICurrenciesSystem>().GetAmount("gems"); };
    for (const auto& [id, field] : building.Get<GameData::OstGameStaticModel>().spinningWheelRewards) {
        field->weight = id == "GEMS_100";
    }
    player->Tap("SpinningWheelButton");
    player->Wait(1);
    player->Tap("TurnWheelButton");
    player->Wait(1);
    EXPECT_FALSE(engine->GetScenes().Find("TurnWheelButton")) << "it turns";
    EXPECT_EQ(gems(), 150);
    player->Wait(6);
    player->Back();
    player->Wait(0.5);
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
    player->WaitUntil([&] { return account.Get() == 157; }, 200, "the gems on the server's account");
    EXPECT_EQ(gems(), 157);
}

} // namespace
} // namespace Velmora
