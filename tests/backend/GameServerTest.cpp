/*
 * Runs a live GameServer and checks it from outside, through its own port. Ordinary requests go
 * through Ask, which sends them with Web and returns the finished answer; broken or unfinished
 * ones go through SlowClient, which writes raw text to a loopback socket. The fixture holds the
 * secrets, the keys read from them and the server, so a test can sign and decrypt with matching
 * keys. One test reads ServerContent directly, without a request.
 */
#include <fmt/format.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <deque>

#include "backend/GameServer.h"
#include "backend/ServerContent.h"
#include "engine/base/Crypto.h"
#include "engine/files/Files.h"
#include "engine/web/Web.h"
#include "server/settings/CryptUtils.h"
#include "support/ServerTest.h"

namespace Velmora::Backend {
namespace {

class GameServerTest : public ::testing::Test {
protected:
    GameServerTest() : server(SettingsOfServer(secrets)) {}

    WebAnswer Ask(const std::string& path, std::optional<WebForm> form = std::nullopt)
    {
        // The callback writes into this local, so the answer has to be waited for and delivered
        // before Ask returns. If nothing is delivered, the caller gets a default WebAnswer.
        WebAnswer answer;
        const Web::Answered keep([&answer](const WebAnswer& received) { answer = received; });
        const std::string address = server.Address() + path;
        form ? web.Post(address, *form, keep) : web.Get(address, keep);
        web.WaitForAnswers();
        web.Deliver();
        return answer;
    }

    // Stays above keys and server: members are built in the order of declaration, and both are
    // made from it.
    Secrets secrets{""};
    Server::ServerKeys keys = Server::ServerKeys::Read(secrets);
    GameServer server;
    Web web; // ends first: the server waits for it
};

TEST_F(GameServerTest, GivesAwayWhatIsOnItsListsAndNothingElse)
{
    EXPECT_EQ(Ask("index.php/geoip/country?q=" + keys.geoIp).body, R"({"country":"ES"})");
    const std::string tables = Ask("bucket/gamedata").body;
    EXPECT_TRUE(tables.starts_with(R"({"gameData":{)"));
    EXPECT_EQ(Server::CryptUtils::Decrypt(Ask("bucket/gamedata-v2").body, keys.cipherKey, keys.cipherVector),
              tables);
    struct Case {
        const char* path;
        int status;
    };
    // A wrong or absent q gives 403, the other paths 404. In them %2e%2e stands for two dots, %2F
    // for a slash and %20 for a space.
    const Case refused[]{{"index.php/geoip/country?q=guess", 403},
                         {"index.php/geoip/country", 403},
                         {"bucket/%2e%2e/server/server.db", 404},
                         {"bucket/%2Fetc%2Fpasswd", 404},
                         {"bucket/index/user_data/0/00/000/0000/index0000/Save", 404},
                         {"bucket/index/user_data/0/00/000/0000/'%20OR%201=1/Save", 404},
                         {"", 404}};
    for (const Case& address : refused) {
        EXPECT_EQ(Ask(address.path).status, address.status) << address.path;
    }
}

TEST_F(GameServerTest, ReadsEachFileFromTheFirstFolderThatHasIt)
{
    const TemporaryFolder own, data;
    const GameServerSettings settings = SettingsOfServer(secrets);
    // Reads the folders anew on each call, so a file written in between counts. While own is
    // empty, ES comes from settings.content.front(); then own wins as the earlier folder of the
    // list, and at last the data folder wins over the whole list.
    const auto country = [&] {
        return ServerContent::Read({own.Path(), settings.content.front()}, data.Path(), settings.gameData)
            .country;
    };
    EXPECT_EQ(country(), "ES");
    WriteFile(own.Path() / "country.json", R"({ "country": "PT" })");
    EXPECT_EQ(country(), "PT");
    WriteFile(data.Path() / "country.json", R"({ "country": "DE" })");
    EXPECT_EQ(country(), "DE");
}

TEST_F(GameServerTest, SharesItsPortWithNobody)
{
    GameServerSettings settings = SettingsOfServer(secrets);
    settings.port = server.Port();
    EXPECT_THROW(GameServer{settings}, std::runtime_error);
}

TEST_F(GameServerTest, HearsLongRequestsToTheirEndAndRefusesThem)
{
    // 3 << 20 makes 3,145,728 letters. The text is signed just like the short one below, so the
    // signature can't be the reason for code 11.
    const std::string json = R"({"voice":")" + std::string(3 << 20, 'a') + R"("})";
    const auto ask = [&](const std::string& text) {
        return Ask("index.php/echo", WebForm{{"data", text}, {"data2", Md5Hex(text + keys.signing)}}).body;
    };
    EXPECT_EQ(ask(json), R"({"result":2,"errorCode":11})");
    EXPECT_EQ(ask(R"({"voice":"hi"})"), R"({"result":1,"errorCode":99,"message":"hi"})");
}

/// Sends the beginning of a request and leaves the rest out.
class SlowClient {
public:
    SlowClient(int port, const std::string& text) : _socket(socket(AF_INET, SOCK_STREAM, 0))
    {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_port = htons(static_cast<std::uint16_t>(port));
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        connect(_socket, reinterpret_cast<const sockaddr*>(&address), sizeof(address));
        // With MSG_NOSIGNAL a connection that the server has closed gives an error here; without
        // it SIGPIPE would end the test program.
        send(_socket, text.data(), text.size(), MSG_NOSIGNAL);
    }
    ~SlowClient() { close(_socket); }
    // A copy would close the same descriptor a second time.
    SlowClient(const SlowClient&) = delete;
    // Waits for one piece of at most 64 bytes. The result is empty when the server has closed the
    // connection or recv fails, as -1 is raised to 0.
    std::string Hear()
    {
        char text[64] = {};
        return {text, static_cast<std::size_t>(std::max<ssize_t>(recv(_socket, text, sizeof(text), 0), 0))};
    }
    // Returns only when the connection ends, so a server that kept it open would hold the test
    // here.
    std::string HearAll()
    {
        std::string all;
        for (std::string piece = Hear(); !piece.empty(); piece = Hear()) {
            all += piece;
        }
        return all;
    }
    /// The server has neither answered nor given it up.
    bool IsListenedTo() const
    {
        char letter = 0;
        // Peeking leaves the bytes in place, and MSG_DONTWAIT gives -1 when there are none yet. A
        // closed connection would give 0, an answer 1.
        return recv(_socket, &letter, 1, MSG_PEEK | MSG_DONTWAIT) < 0;
    }

private:
    int _socket;
};

TEST_F(GameServerTest, NeitherSlowClientsNorUnwantedBodiesKeepItFromOthers)
{
    // A deque builds the clients in place and doesn't move them when it grows, which suits a class
    // that can't be copied.
    std::deque<SlowClient> slow;
    for (int i = 0; i < 20; ++i) {
        // Promises 100 bytes and sends 2, so the request stays unfinished while Ask is served.
        slow.emplace_back(server.Port(), "POST /index.php/echo HTTP/1.1\r\nContent-Length: 100\r\n\r\nda");
        EXPECT_EQ(Ask("bucket/gamedata").status, 200);
    }
    EXPECT_TRUE(std::ranges::all_of(slow, &SlowClient::IsListenedTo)) << "it did not wait for their end";
    struct Case {
        const char *request, *headers;
    };
    constexpr const char* length = "Content-Length: 60000000\r\n";
    for (const Case& c :
         {Case{"POST /elsewhere", length},
          {"PUT /index.php/echo", length},
          {"OPTIONS /index.php/echo", length},
          {"UNKNOWN /index.php/echo", length},
          {"GET /bucket/gamedata", length},
          {"HEAD /bucket/gamedata", "Transfer-Encoding: chunked\r\n"},
          {"POST /index.php/echo", ""},
          {"POST /index.php/echo", "Content-Length: some\r\n"},
          {"POST /index.php/echo", "Content-Length: 0\r\nContent-Length: 40\r\n"},
          {"POST /index.php/echo", "Content-Length: 60000000\r\nContent-Encoding: gzip\r\n"},
          {"POST /index.php/echo", "Content-Length: 60000000\r\nTransfer-Encoding: chunked\r\n"},
          {"POST /index.php/echo", "Content-Length: 60000000\r\nContent-Type: multipart/form-data\r\n"}}) {
        const std::string head = fmt::format("{} HTTP/1.1\r\n{}\r\n", c.request, c.headers);
        // The second request stands where the body of the first would be. Were it taken for a
        // request of its own, its 200 would show up in the answers.
        SlowClient client(server.Port(), head + "GET /bucket/gamedata HTTP/1.1\r\n\r\n");
        const std::string answers = client.HearAll();
        EXPECT_TRUE(answers.starts_with("HTTP/1.1 40")) << "without waiting for the rest: " << head;
        EXPECT_EQ(answers.find("HTTP/1.1 200"), answers.npos) << "a body is no request: " << head;
    }
}

TEST_F(GameServerTest, KeepsNoEndlessHeadOfARequest)
{
    const auto answer = [this](int headers) {
        std::string request = "GET /bucket/gamedata HTTP/1.1\r\n";
        for (int i = 0; i < headers; ++i) {
            request += "Some: thing\r\n";
        }
        // The first 12 characters are the version and the status. A header line has 13 bytes, so
        // 100 of them make 1,300 bytes and 10,000 make 130,000; for the latter a closed connection
        // passes as well as an error status.
        return SlowClient(server.Port(), request + "\r\n").Hear().substr(0, 12);
    };
    EXPECT_EQ(answer(100), "HTTP/1.1 200");
    EXPECT_NE(answer(10'000), "HTTP/1.1 200");
}

} // namespace
} // namespace Velmora::Backend
