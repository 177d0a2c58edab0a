#include "kernel/restart/RestartManager.h"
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

} // namespace
} // namespace Velmora
