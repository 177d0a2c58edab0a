/*
 * Checks web requests against a small server on the same machine, which answers one connection
 * with given bytes from a thread of its own. A test starts the server, sends a request to its
 * address, lets WaitForAnswers pass the time and then calls Deliver, where the handlers run. A
 * test with a Web of its own declares it after the servers, so that it is destroyed before them: a
 * server's end waits until its client has gone.
 */
#include <arpa/inet.h>
#include <fmt/format.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include <optional>
#include <thread>

#include "engine/web/Web.h"
#include "support/EngineTest.h"

namespace Velmora {
namespace {

/// Takes one request on this machine and sends back the bytes it was given, whatever they are.
class OneAnswerServer {
public:
    // Close ends the sending side after the answer, so the client sees the stream end; Hold leaves
    // it open until the client goes away by itself.
    enum class Then { Close, Hold };

    explicit OneAnswerServer(std::string answer, Then then = Then::Close)
        : _answer(std::move(answer)), _then(then)
    {
        sockaddr_in place{};
        place.sin_family = AF_INET;
        place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof(place);
        // The port is still 0, so the system picks a free one and getsockname reads it back.
        // Listening begins before the thread does, so a client may connect at once.
        bind(_listener, reinterpret_cast<sockaddr*>(&place), size);
        listen(_listener, 1);
        getsockname(_listener, reinterpret_cast<sockaddr*>(&place), &size);
        _port = ntohs(place.sin_port);
        _thread = std::thread([this] { Serve(); });
    }
    ~OneAnswerServer() { Stop(); }

    std::string Address() const { return fmt::format("http://127.0.0.1:{}/", _port); }
    /// Waits until the client has gone.
    std::string Request()
    {
        // After the join no other thread writes the request. A thread can be joined only once, so
        // call this once and before Stop.
        _thread.join();
        return _request;
    }
    void Stop()
    {
        // Wakes an accept that no client has come for; otherwise the join would wait for ever.
        shutdown(_listener, SHUT_RDWR);
        if (_thread.joinable()) {
            _thread.join();
        }
        if (_listener >= 0) {
            close(std::exchange(_listener, -1));
        }
    }

private:
    void Serve()
    {
        const int client = accept(_listener, nullptr, nullptr);
        if (client < 0) {
            return;
        }
        char bytes[4096];
        while (!IsWhole()) {
            const ssize_t size = recv(client, bytes, sizeof(bytes), 0);
            if (size <= 0) {
                break;
            }
            _request.append(bytes, static_cast<std::size_t>(size));
        }
        // Without MSG_NOSIGNAL, a client that has already left could end the whole test run with a
        // SIGPIPE.
        send(client, _answer.data(), _answer.size(), MSG_NOSIGNAL);
        if (_then == Then::Close) {
            shutdown(client, SHUT_WR);
        }
        // Reading on until the client closes is what keeps the connection open for Hold.
        while (recv(client, bytes, sizeof(bytes), 0) > 0) {
        }
        close(client);
    }
    bool IsWhole() const
    {
        // The blank line after the header takes 4 bytes, and "Content-Length: " is 16 long. With
        // the header ending at 60 and a length of 5, the request is whole at 60 + 4 + 5 = 69
        // bytes. Without a length in the header the body counts as empty.
        const std::size_t end = _request.find("\r\n\r\n");
        const std::size_t length = _request.find("Content-Length: ");
        const std::size_t body = length < end ? std::stoul(_request.substr(length + 16)) : 0;
        return end != _request.npos && _request.size() >= end + 4 + body;
    }

    std::string _answer;
    Then _then;
    int _listener = socket(AF_INET, SOCK_STREAM, 0);
    int _port = 0;
    std::string _request;
    std::thread _thread;
};

std::string Answer(std::string_view status, std::string_view body)
{
    return fmt::format("HTTP/1.1 {}\r\nContent-Length: {}\r\nConnection: close\r\n\r\n{}", status,
                       body.size(), body);
}

WebAnswer Ask(Web& web, const std::string& address)
{
    std::optional<WebAnswer> received;
    web.Get(address, Web::Answered([&](const WebAnswer& answer) { received = answer; }));
    EXPECT_TRUE(web.IsBusy());
    web.WaitForAnswers();
    EXPECT_FALSE(received) << "answers belong to the start of a frame";
    web.Deliver();
    EXPECT_FALSE(web.IsBusy());
    return received.value_or(WebAnswer());
}

TEST(WebTest, PostsFormsAndHandsOverTheBytesOfTheAnswer)
{
    const std::string body("{\"name\":\"ñ\"}\0\xff", 14);
    OneAnswerServer server(Answer("200 OK", body));
    Web web;
    WebAnswer received;
    web.Post(server.Address() + "User/Login", {{"data", "{\"a\": 1&2+ñ}"}, {"data2", "0f"}},
             Web::Answered([&](const WebAnswer& answer) { received = answer; }));
    web.WaitForAnswers();
    web.Deliver();
    EXPECT_TRUE(received.IsGood()) << received.error;
    EXPECT_EQ(received.status, 200);
    EXPECT_EQ(received.body, body);
    const std::string request = server.Request();
    EXPECT_TRUE(request.starts_with("POST /User/Login HTTP/1.1\r\n")) << request;
    EXPECT_NE(request.find("application/x-www-form-urlencoded"), request.npos);
    // In a form & separates fields and + stands for a space, so both must be escaped inside a
    // value; ñ goes out as its two UTF-8 bytes.
    EXPECT_TRUE(request.ends_with("\r\n\r\ndata=%7B%22a%22%3A%201%262%2B%C3%B1%7D&data2=0f")) << request;
}

TEST(WebTest, LeavesItToTheCallerWhatAnErrorStatusMeans)
{
    OneAnswerServer server(Answer("404 Not Found", "<html>"));
    Web web;
    const WebAnswer answer = Ask(web, server.Address());
    EXPECT_TRUE(answer.wasReached);
    EXPECT_FALSE(answer.IsGood());
    EXPECT_EQ(answer.status, 404);
    EXPECT_EQ(answer.body, "<html>");
    EXPECT_EQ(answer.error, "the server answered with status 404");
}

TEST(WebTest, CountsWhateverIsNoWholeAnswerAsNotReached)
{
    using Then = OneAnswerServer::Then;
    // The status is the one that came in before the failure: a cut body keeps the 200 of its
    // header and the redirect its 302, while the body is dropped in each case.
    const struct {
        const char* what;
        std::string answer;
        Then then;
        int status;
    } cases[] = {
        {"silence", "", Then::Hold, 0},
        {"a cut body", "HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\n1234", Then::Close, 200},
        {"nothing", "", Then::Close, 0},
        {"no HTTP", "hello\r\n\r\n", Then::Close, 0},
        {"a body over the limit", Answer("200 OK", std::string(101, 'x')), Then::Close, 200},
        {"a way out of the web", "HTTP/1.1 302 Found\r\nLocation: file:///etc/hostname\r\n\r\n", Then::Close,
         302},
    };
    for (const auto& [what, bytes, then, status] : cases) {
        OneAnswerServer server(bytes, then);
        WebLimits limits;
        // The silent server has to run out of time; the others get ten seconds, so that a slow
        // machine does not fail them.
        limits.patience = std::chrono::milliseconds(then == Then::Hold ? 20 : 10'000);
        limits.largestBody = 100;
        Web web(limits);
        const WebAnswer answer = Ask(web, server.Address());
        EXPECT_FALSE(answer.wasReached) << what;
        EXPECT_EQ(answer.status, status) << what;
        EXPECT_EQ(answer.body, "") << what;
        EXPECT_NE(answer.error, "") << what;
    }
}

TEST(WebTest, WaitsForNoPostForEver)
{
    OneAnswerServer server("HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\n1234", OneAnswerServer::Then::Hold);
    WebLimits limits;
    limits.longestPost = std::chrono::milliseconds(20);
    Web web(limits);
    WebAnswer answer;
    // Starts as true, so that the false at the end proves the handler was called.
    answer.wasReached = true;
    web.Post(server.Address(), {{"data", ""}},
             Web::Answered([&](const WebAnswer& received) { answer = received; }));
    web.WaitForAnswers();
    web.Deliver();
    EXPECT_FALSE(answer.wasReached);
}

TEST(WebTest, KnowsHowMuchHasComeIn)
{
    OneAnswerServer server("HTTP/1.1 200 OK\r\nContent-Length: 8\r\n\r\n1234", OneAnswerServer::Then::Hold);
    Web web;
    EXPECT_EQ(web.Progress(server.Address()), 0);
    const auto request = web.Get(server.Address(), {});
    while (web.Progress(server.Address()) != 0.5f) {
        std::this_thread::yield();
    }
    web.Cancel(request);
}

TEST(WebTest, ReportsARefusedConnectionAndAnAddressThatIsNone)
{
    OneAnswerServer server("");
    const std::string address = server.Address();
    server.Stop();
    Web web;
    EXPECT_FALSE(Ask(web, address).wasReached);
    // Ask expects Web to be busy after Get and the answer to come from Deliver, so a hopeless
    // address too must fail by way of an answer and not inside Get.
    EXPECT_FALSE(Ask(web, "file:///etc/hostname").wasReached);
    EXPECT_FALSE(Ask(web, "").wasReached);
}

class Player : public Tracked {};

TEST(WebTest, ForgetsRequestsThatNobodyWaitsFor)
{
    OneAnswerServer cancelled("", OneAnswerServer::Then::Hold);
    OneAnswerServer orphaned("", OneAnswerServer::Then::Hold);
    Web web;
    int answers = 0;
    const auto count = [&](const WebAnswer&) { ++answers; };
    auto owner = std::make_unique<Player>();
    const auto request = web.Get(cancelled.Address(), Web::Answered(count));
    web.Get(orphaned.Address(), Web::Answered(owner.get(), count));
    web.Cancel(request);
    web.Cancel(request);
    EXPECT_TRUE(web.IsBusy());
    // This handler is tied to its owner, whose end drops the request just as Cancel does. The
    // deliveries that follow would bring to light an answer that still came.
    owner.reset();
    EXPECT_FALSE(web.IsBusy());
    web.Deliver();
    web.WaitForAnswers();
    web.Deliver();
    EXPECT_EQ(answers, 0);
}

// The address is taken by value because the routine goes on after the caller's temporary string is
// gone. Web and body are references and must outlive the routine.
RoutineOf<void> Download(Web& web, std::string address, std::string& body)
{
    const WebAnswer answer = co_await web.Get(address);
    body = answer.body;
}

TEST(WebTest, AnswersRoutinesAndStopsWithThem)
{
    OneAnswerServer server(Answer("200 OK", "level"));
    OneAnswerServer slow("", OneAnswerServer::Then::Hold);
    Web web;
    Routines routines;
    const Player player;
    std::string body;
    routines.Start(player, Download(web, server.Address(), body));
    web.WaitForAnswers();
    web.Deliver();
    routines.BeginFrame(0.1, 0.1);
    routines.Update();
    EXPECT_EQ(body, "level");

    routines.Start(player, Download(web, slow.Address(), body));
    EXPECT_TRUE(web.IsBusy());
    routines.StopAll(player);
    EXPECT_FALSE(web.IsBusy());
}

TEST(WebTest, GoesOnWhenWhatFollowsAnAnswerFails)
{
    OneAnswerServer first(Answer("200 OK", ""));
    OneAnswerServer second(Answer("200 OK", ""));
    Web web;
    int answers = 0;
    const auto fail = [&](const WebAnswer&) {
        ++answers;
        throw std::runtime_error("on purpose");
    };
    web.Get(first.Address(), Web::Answered(fail));
    web.Get(second.Address(), Web::Answered(fail));
    web.WaitForAnswers();
    // An exception from one handler must stay inside Deliver and not keep the other from its
    // answer.
    web.Deliver();
    EXPECT_EQ(answers, 2);
}

using WebFrameTest = EngineTest;

TEST_F(WebFrameTest, TimeStandsStillWhileARequestIsOpen)
{
    OneAnswerServer server(Answer("200 OK", "level"));
    std::string body;
    GetEngine().GetWeb().Get(server.Address(),
                             Web::Answered([&](const WebAnswer& answer) { body = answer.body; }));
    // Nothing here calls WaitForAnswers or Deliver: the one frame has to see to both, however slow
    // the answer is.
    Frames(1);
    EXPECT_EQ(body, "level");
}

} // namespace
} // namespace Velmora
