/*
 * Sends echo calls through a `BadLine` between the client and the test's server, and checks what
 * the call's handlers and the message bus make of good, broken and lost answers. The fixture
 * starts the server, puts the line before it and points the client's address at the line. A test
 * first queues plans for the line, then sends calls, then compares what handlers and subscribers
 * have written down. Each request that reaches the line uses up one plan, repeated attempts
 * included, so the number and order of plans matter.
 */
#include <fmt/format.h>

#include <optional>

#include "engine/base/Clock.h"
#include "server/account/AccountCalls.h"
#include "server/calls/CallEcho.h"
#include "server/calls/CallEvents.h"
#include "server/calls/WebCallJsonEngine.h"
#include "support/BadLine.h"
#include "support/ServerTest.h"
#include "telemetry/recorder/ServiceRecorder.h"

namespace Velmora::Server {
namespace {

/// Writes down, in order, what a caller and the bus hear.
class WebCallJsonEngineTest : public AnyCipherTest {
protected:
    WebCallJsonEngineTest()
    {
        Start();
        // The line needs the port of a running server, so it can't be made before `Start`; that is
        // why it is optional.
        line.emplace(server->Port());
        The<CoreServerSettings>().SetAddress({line->Address()});
        auto& bus = The<IMessageBusGlobalSubscriber>();
        bus.Subscribe<CallStartedEvent>({this, &WebCallJsonEngineTest::OnStarted});
        bus.Subscribe<CallSuccessEvent>({this, &WebCallJsonEngineTest::OnSuccess});
        bus.Subscribe<CallServerErrorEvent>({this, &WebCallJsonEngineTest::OnServerError});
        bus.Subscribe<CallClientErrorEvent>({this, &WebCallJsonEngineTest::OnClientError});
        bus.Subscribe<CallProxyErrorEvent>({this, &WebCallJsonEngineTest::OnProxyError});
    }
    // The bus holds handlers that point to this fixture, so the engine ends while `heard` and
    // `starts` still exist.
    ~WebCallJsonEngineTest() override { CloseEngine(); }

    void OnStarted(const CallStartedEvent& event)
    {
        starts.emplace_back(event.Call.callParameters.Get<std::string>("voice"),
                            GetEngine().GetClock().GameTime());
    }
    void OnSuccess(const CallSuccessEvent&) { heard += "success "; }
    void OnServerError(const CallServerErrorEvent& event) { heard += "server" + event.ErrorId + ' '; }
    void OnClientError(const CallClientErrorEvent&) { heard += "client "; }
    void OnProxyError(const CallProxyErrorEvent& event)
    {
        heard += "proxy" + std::to_string(event.ErrorCode) + ' ';
    }

    std::string Echo(bool throws = false)
    {
        // Handlers and subscribers append to the same string, so its order is the order in which
        // they were called.
        heard.clear();
        const auto echo = Create<CallEcho>();
        echo->Call(
            [this, throws](CallEcho&) {
                heard += "ok ";
                if (throws) {
                    throw std::runtime_error("the handler fails");
                }
            },
            [this, throws](CallEcho& call) {
                heard += fmt::format("fail{}/{} ", call.result, call.errorCode);
                if (throws) {
                    throw std::runtime_error("and so does this one");
                }
            });
        AwaitAnswers();
        return heard;
    }

    /// An echo of another priority than usual.
    struct Prioritized : CallEcho {
        explicit Prioritized(ePriority priority) { _priority = priority; }
    };
    void Say(const char* voice, CallBase::ePriority priority)
    {
        const std::shared_ptr<Prioritized> echo = GetEngine().GetContainer().Make<Prioritized>(priority);
        echo->voice = voice;
        echo->Call();
    }

    std::optional<BadLine> line;
    std::string heard;
    /// What was sent, and when.
    std::vector<std::pair<std::string, float>> starts;
};

INSTANTIATE_TEST_SUITE_P(, WebCallJsonEngineTest, ::testing::Bool(), CipherName);

TEST_P(WebCallJsonEngineTest, EndsEachOutcomeInOneHandler)
{
    struct Case {
        const char* answer;
        int status;
        const char* heard;
    };
    // The body decides, not the status: readable JSON with status 500 is still a success. Code 200
    // fails the call but is a success on the bus, while code 11 is a server error there. For
    // bodies that can't be read the bus hears of the error before the failure handler runs. Each
    // case plans one answer, so a second attempt would reach the server and come back as
    // "fail2/11".
    const Case cases[]{{R"({"result":1})", 200, "ok success "},
                       {R"({"result":1})", 500, "ok success "},
                       {R"({"result":2,"errorCode":200})", 200, "fail2/200 success "},
                       {R"({"result":2,"errorCode":11})", 200, "fail2/11 server11 "},
                       {R"({"result":1,"errorCo)", 200, "client fail0/-1 "},
                       {"<html>Log in to the hotel's network</html>", 200, "proxy4 fail0/7 "},
                       {"Internal error", 500, "server4 fail0/4 "},
                       {"", 200, "server4 fail0/4 "}};
    for (const Case& outcome : cases) {
        line->Answer(outcome.answer, outcome.status);
        EXPECT_EQ(Echo(), outcome.heard) << outcome.answer;
    }
    line->Answer(R"({"result":1})");
    // The success handler throws after it wrote "ok", which turns the call into a client error and
    // runs the failure handler. That one throws too, and its message ends up in the log.
    EXPECT_EQ(Echo(true), "ok client fail0/-1 ");
    EXPECT_NE(TakeLog().find("and so does this one"), std::string::npos);
}

TEST_P(WebCallJsonEngineTest, TriesALostCallThreeTimes)
{
    // The two plans spoil the first two attempts. The third finds none, so the server's own answer
    // comes through.
    line->LoseAnswer();
    line->LoseAnswer();
    EXPECT_EQ(Echo(), "fail2/11 server11 ") << "the third answer came: no voice was given";
    const int before = line->Requests();
    for (int i = 0; i < 3; ++i) {
        line->LoseAnswer();
    }
    EXPECT_EQ(Echo(), "fail0/4 server4 ");
    // Exactly three more requests: after the third loss there is no fourth attempt.
    EXPECT_EQ(line->Requests(), before + 3);
}

TEST_P(WebCallJsonEngineTest, SendsOneQueuedCallAtATimeAndUrgentOnesFirst)
{
    // Plans go by the order of sending, not of the `Say` calls below: the first is for "now", the
    // second for "urgent".
    line->PassOn();     // what goes out at once
    line->LoseAnswer(); // the first urgent one then waits behind the other
    Say("first", CallBase::PRIORITY_NORMAL);
    Say("urgent", CallBase::PRIORITY_URGENT);
    Say("also urgent", CallBase::PRIORITY_URGENT);
    Say("now", CallBase::PRIORITY_NOW);
    // No frame has run yet, so just the call with `PRIORITY_NOW` has started; the other three are
    // queued.
    EXPECT_EQ(starts.size(), 1u);
    AwaitAnswers();
    std::string order;
    for (const auto& [voice, time] : starts) {
        order += voice + ", ";
    }
    // "urgent" stands here twice because its first answer was lost. Its second attempt goes behind
    // "also urgent" but still before the normal call.
    EXPECT_EQ(order, "now, urgent, also urgent, urgent, first, ");
    // Starts at 2 to compare queued calls with each other: the first queued one, at 1, may follow
    // "now" without a pause.
    for (std::size_t i = 2; i < starts.size(); ++i) {
        EXPECT_GE(starts[i].second, starts[i - 1].second + 0.1f);
    }
}

TEST_P(WebCallJsonEngineTest, TellsNoSecretsInReports)
{
    The<CoreServerSettings>().SetSession("5e551011");
    // The text ends in a comma without a closing brace, so it can't be read and gets reported. It
    // hides the session in a list and a token in JSON that is itself a string.
    line->Answer(
        R"({"id_user":"us3r","email":"ada@example.org","extra":"{\"token\":\"t0k3n\",\"id\":\"visible\"}",
                     "events":["5e551011"],"clanId":"CLAN_index0123456789abcdef0123456789abcdef_1",)");
    EXPECT_EQ(Echo(), "client fail0/-1 ");
    std::string told;
    for (const std::string& lineOfReport : The<Telemetry::ServiceRecorder>().Lines()) {
        told += lineOfReport;
    }
    // Shows that the answer did get into the report; without this the checks below would also pass
    // on an empty one.
    EXPECT_NE(told.find("visible"), std::string::npos);
    for (const char* secret : {"5e551011", "ada@", "t0k3n", "us3r", "89abcdef"}) {
        EXPECT_EQ(told.find(secret), std::string::npos) << secret;
    }
}

TEST_P(WebCallJsonEngineTest, AbandonsAllWhenStopped)
{
    const auto echo = Create<CallEcho>();
    echo->Call([this](CallEcho&) { heard += "ok"; }, [this](CallEcho&) { heard += "fail"; });
    Frames(1);
    The<IWebCallEngine>().Stop();
    EXPECT_TRUE(The<IWebCallEngine>().IsLazy());
    Frames(10);
    // Ten frames after the stop neither a handler nor a subscriber has been called. The echo below
    // shows that the engine still takes new calls.
    EXPECT_EQ(heard, "");
    EXPECT_EQ(Echo(), "fail2/11 server11 ");
}

} // namespace
} // namespace Velmora::Server
