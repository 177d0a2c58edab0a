#include "data/player/GameDynamicModel.h"
#include "data/tables/OstGameStaticModel.h"
#include "kernel/tasks/TaskManager.h"
#include "server/profile/ProfilePorts.h"
#include "server/profile/UserModel.h"
#include "support/ServerTest.h"

namespace Velmora::Server {
namespace {

class LoginTest : public ServerTest {
protected:
    void Login()
    {
        The<IMessageBusGlobalSubscriber>().Subscribe<LoginErrorEvent>({this, &LoginTest::OnError});
        Open(R"({ "TaskManager": {}, "name": "Login", "children": [ { "TaskLoginOrRegister": {} } ] })");
        GetEngine().GetScenes().Find("Login")->Get<TaskManager>()->StartTasks();
        for (int i = 0; i < 60; ++i) {
            Frames(1);
        }
    }
    void OnError(const LoginErrorEvent& event) { error = event.errorCode; }
    int error = 0;
};

TEST_F(LoginTest, RegistersANewPlayerAndKnowsHimAgain)
{
    Start();
    Login();
    const std::string id = The<UserModel>().id_user;
    EXPECT_EQ(id.size(), 37u);
    EXPECT_EQ(The<UserModel>().resources["gems"].Get(), 50);
    EXPECT_GT(The<GameData::OstGameStaticModel>().resources.Size(), 0u);
    EXPECT_EQ(The<GameData::GameDynamicModel>().GetVariableLong("min_interstitial_time", 0), 45);

    GetEngine().GetScenes().Find("Login")->Get<TaskManager>()->StartTasks();
    Frames(30);
    EXPECT_EQ(The<UserModel>().id_user, id);
    EXPECT_EQ(The<GameData::GameDynamicModel>().statistics.Find("NUM_SESSIONS")->int_value, 1);
}

TEST_F(LoginTest, TellsWhenNobodyAnswers)
{
    Start();
    server.reset();
    Login();
    EXPECT_EQ(error, 4);
    TakeLog();
}

} // namespace
} // namespace Velmora::Server
