/*
 * Runs the login task against a test server and checks what it leaves behind: the player, the
 * game's tables, the error codes heard on the message bus and the number of requests. Prepare
 * starts the engine, subscribes and opens a scene with the task; Login runs that task and may be
 * called again in the same scene. Where the line has to break, a BadLine is put between game and
 * server and told beforehand how to treat the next requests.
 */
#include <optional>

#include "data/player/GameDynamicModel.h"
#include "data/tables/OstGameStaticModel.h"
#include "economy/currencies/PremiumCalls.h"
#include "engine/Device.h"
#include "engine/files/StoredSettings.h"
#include "kernel/tasks/TaskManager.h"
#include "server/account/AccountCalls.h"
#include "server/account/LoginCalls.h"
#include "server/calls/WebCallPorts.h"
#include "server/profile/ProfilePorts.h"
#include "server/profile/UserModel.h"
#include "support/BadLine.h"
#include "support/ServerTest.h"

namespace Velmora::Server {
namespace {

class LoginTest : public AnyCipherTest {
protected:
    // Closes the engine while errors and line still exist: the bus holds this object as a
    // subscriber, and the members die right after this body.
    ~LoginTest() override { CloseEngine(); }

    void Prepare()
    {
        Start();
        The<IMessageBusGlobalSubscriber>().Subscribe<LoginErrorEvent>({this, &LoginTest::OnError});
        Open(R"({ "TaskManager": {}, "name": "Login", "children": [ { "TaskLoginOrRegister": {} } ] })");
    }
    void Login()
    {
        GetEngine().GetScenes().Find("Login")->Get<TaskManager>()->StartTasks();
        Frames(60);
    }
    void OnError(const LoginErrorEvent& event) { errors.push_back(event.errorCode); }
    UserModel& Player() { return The<UserModel>(); }
    std::size_t Resources() { return The<GameData::OstGameStaticModel>().resources.Size(); }

    // Never emptied between logins, so a test compares the codes of its whole run.
    std::vector<int> errors;
    std::optional<BadLine> line;
};

INSTANTIATE_TEST_SUITE_P(, LoginTest, ::testing::Bool(), CipherName);

TEST_P(LoginTest, RegistersANewPlayerAndKnowsHimAgain)
{
    Prepare();
    Login();
    const std::string id = Player().id_user;
    EXPECT_EQ(id.size(), 37u);
    EXPECT_EQ(Player().resources["gems"].Get(), 50);
    EXPECT_GT(Resources(), 0u);
    EXPECT_EQ(The<GameData::GameDynamicModel>().GetVariableLong("min_interstitial_time", 0), 45);

    Login();
    EXPECT_EQ(Player().id_user, id);
    // Registration and one further login make 1, not 2.
    EXPECT_EQ(The<GameData::GameDynamicModel>().statistics.Find("NUM_SESSIONS")->int_value, 1);
    EXPECT_TRUE(errors.empty());
}

TEST_P(LoginTest, ADeviceWithoutAnAdvertisingIdTellsItsModel)
{
    struct Watcher : IServerCallEventsListener {
        void OnServerCallStart(CallBase& call) override
        {
            if (call.callParameters.Has("IDFA")) {
                told = call.callParameters.Get<std::string>("IDFA");
            }
        }
        void OnServerCallFinished(CallBase&, bool) override {}
        std::string told;
    } watcher;
    GetEngine().GetContainer().Instance<Watcher, IServerCallEventsListener>(watcher);
    Prepare();
    Login();
    EXPECT_EQ(watcher.told, The<Device>().Facts().model);
}

TEST_P(LoginTest, TellsWhenNobodyAnswers)
{
    Prepare();
    // Only after Prepare, so that the engine has started with a server and the login finds none.
    server.reset();
    Login();
    EXPECT_EQ(errors, std::vector{4});
    TakeLog();
}

TEST_P(LoginTest, NeverEndsWithoutTheGamesData)
{
    Prepare();
    line.emplace(server->Port());
    The<CoreServerSettings>().SetAddress({line->Address()});
    The<StoredSettings>().SetText("geoip_data", R"({"country":"ES"})");
    Login();
    ASSERT_GT(Resources(), 0u);
    const int before = line->Requests();
    Login();
    EXPECT_EQ(line->Requests() - before, 2) << "country and login: nothing else is fetched again";

    // A damaged document: the server tells the data itself.
    const auto forget = [this] {
        // Without both steps the next login would have nothing to fetch, as the count above shows.
        The<StoredSettings>().Delete("gdc");
        The<GameData::OstGameStaticModel>().resources.Clear();
    };
    forget();
    const auto passOn = [this](int requests) {
        for (int i = 0; i < requests; ++i) {
            line->PassOn();
        }
    };
    passOn(2); // country and login
    // The third request is for the document. Its JSON breaks off, and the login gets the tables by
    // one more request, without an error.
    line->Answer(R"({"gameData":{"resou)");
    Login();
    EXPECT_GT(Resources(), 0u);
    EXPECT_TRUE(errors.empty());

    forget();
    passOn(2);
    line->Answer(R"({"code":"NoSuchKey"})", 404);
    // The fourth request is the way out used above. With that refused as well, the login ends with
    // the single error 5.
    line->Answer("", 500);
    Login();
    EXPECT_EQ(errors, std::vector{5});
    TakeLog();
}

TEST_P(LoginTest, SpendsGemsOnceHoweverOftenTheLineBreaks)
{
    Prepare();
    Login();
    line.emplace(server->Port());
    The<CoreServerSettings>().SetAddress({line->Address()});
    Container& container = GetEngine().GetContainer();
    container.Build([&] { container.SingleAtOnce<CallCreators<Currencies::CallUsePremiumName>>(); });
    int successes = 0;
    line->LoseAnswer();
    line->LoseAnswer();
    // Both calls start before the test waits. Two answers get lost, yet each call succeeds once
    // and the gems go from 50 to 50 - 2 * 20 = 10; a repeat counted as a new purchase would leave
    // less.
    for (int i = 0; i < 2; ++i) {
        const auto spend = Create<Currencies::CallUsePremiumName>();
        spend->currency = "gems";
        spend->amount = 20;
        spend->Call([&](Currencies::CallUsePremiumName&) { ++successes; },
                    [](Currencies::CallUsePremiumName&) { FAIL(); });
    }
    AwaitAnswers();
    EXPECT_EQ(successes, 2);
    EXPECT_EQ(Player().resources["gems"].Get(), 10);
}

TEST_P(LoginTest, TellsThePlayerEachTimeThatAnotherDevicePlays)
{
    Prepare();
    Login();
    const std::string session = The<CoreServerSettings>().Session();
    const auto elsewhere = Create<CallUserLogin>();
    elsewhere->lang = "EN";
    elsewhere->IDFA = "";
    elsewhere->IDFV = "another device";
    elsewhere->Call();
    Frames(30);
    // Back to the session from before the other login, which the server now refuses with 101.
    // Neither callback may run; the event is the only sign.
    The<CoreServerSettings>().SetSession(session);
    for (int i = 0; i < 2; ++i) {
        const auto call = Create<CallChangeAvatar>();
        call->Avatar = "cat";
        call->Call([](CallChangeAvatar&) { FAIL(); }, [](CallChangeAvatar&) { FAIL(); });
        Frames(20);
    }
    EXPECT_EQ(errors, (std::vector{101, 101}));
    TakeLog();
}

} // namespace
} // namespace Velmora::Server
