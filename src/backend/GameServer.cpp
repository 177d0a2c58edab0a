#include "backend/GameServer.h"

#include <fmt/format.h>
#include <httplib.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <chrono>
#include <condition_variable>
#include <mutex>
#include <optional>
#include <thread>

#include "backend/CallGate.h"
#include "backend/Database.h"
#include "backend/ServerContent.h"
#include "engine/base/Log.h"
#include "server/settings/CoreServerSettings.h"
#include "server/settings/CryptUtils.h"

namespace Velmora::Backend {
namespace {

constexpr const char* host = "127.0.0.1";
constexpr std::string_view calls = "/index.php/";
/// For a whole request, however it trickles in, and for the next piece of it.
constexpr std::chrono::seconds longestRequest{20};
constexpr std::chrono::seconds longestSilence{2};
// The library compresses every text and what is called "application/json" alone, which would take longer than
// everything else that a call needs.
constexpr const char* json = "application/json; charset=utf-8";
constexpr const char* packed = "application/octet-stream";
/// Beyond it the server doesn't even listen to the end.
constexpr std::size_t largestBody = 64 << 20;
/// The same for the lines before the body.
constexpr std::size_t largestHead = 64 << 10;

/// The library would let two servers share a port, each of which then gets every second call.
void ReuseAddress(int socket)
{
    const int yes = 1;
    setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof(yes));
}

void NotFound(httplib::Response& response)
{
    response.status = 404;
}

/// What a client says and hears. The library's own would go on with a request's head however long that is.
class Connection : public httplib::Stream {
public:
    explicit Connection(int socket) : _socket(socket) {}
    ~Connection() override
    {
        shutdown(_socket, SHUT_RDWR);
        close(_socket);
    }
    Connection(const Connection&) = delete;

    /// False when none comes.
    bool AwaitRequest(std::chrono::seconds patience)
    {
        _headLeft = largestHead;
        return _next < _end || IsReady(POLLIN, patience);
    }
    void EndHead() { _headLeft.reset(); }
    /// Never of one that is too long or makes no sense: nobody knows where the next request begins.
    bool HasHeadEnded() const { return !_headLeft; }

    bool is_readable() const override { return IsReady(POLLIN, longestSilence); }
    bool is_writable() const override { return IsReady(POLLOUT, longestSilence); }
    ssize_t read(char* target, std::size_t size) override
    {
        if (_next == _end) {
            const ssize_t heard = is_readable() ? recv(_socket, _heard.data(), _heard.size(), 0) : -1;
            if (heard <= 0) {
                return heard;
            }
            _next = 0;
            _end = static_cast<std::size_t>(heard);
        }
        size = std::min(size, _end - _next);
        if (_headLeft) {
            size = std::min(size, *_headLeft);
            *_headLeft -= size;
        }
        std::copy_n(_heard.data() + _next, size, target);
        _next += size;
        return size > 0 ? static_cast<ssize_t>(size) : -1;
    }
    ssize_t write(const char* text, std::size_t size) override
    {
        return is_writable() ? send(_socket, text, size, MSG_NOSIGNAL) : -1;
    }
    void get_remote_ip_and_port(std::string&, int&) const override {}
    void get_local_ip_and_port(std::string&, int&) const override {}
    int socket() const override { return _socket; }

private:
    bool IsReady(short event, std::chrono::milliseconds patience) const
    {
        pollfd socket{_socket, event, 0};
        return poll(&socket, 1, static_cast<int>(patience.count())) > 0;
    }

    const int _socket;
    std::array<char, 4096> _heard;
    std::size_t _next = 0, _end = 0;
    /// None behind the head.
    std::optional<std::size_t> _headLeft;
};

/// A call is a POST that names its length. Of whatever else has a body the library would keep all before it
/// says that nobody wants it, unpack it, or take it for the next request. Of a body in chunks it keeps each
/// line that names a size, however long.
bool HasUnwantedBody(const httplib::Request& request)
{
    const std::string length = request.get_header_value("Content-Length");
    const std::size_t lengths = request.get_header_value_count("Content-Length");
    const bool isInChunks = request.has_header("Transfer-Encoding");
    if (request.method == "GET" || request.method == "HEAD") {
        return lengths > 1 || !(length.empty() || length == "0") || isInChunks;
    }
    const bool hasLength =
        lengths == 1 && !length.empty() && length.find_first_not_of("0123456789") == length.npos;
    const bool isCall = request.method == "POST" && request.path.starts_with(calls) && hasLength;
    return !isCall || isInChunks || request.has_header("Content-Encoding") ||
           request.is_multipart_form_data();
}

class HttpServer : public httplib::Server {
private:
    bool process_and_close_socket(int socket) override
    {
        Connection connection(socket);
        bool isClosed = false;
        const auto endHead = [&](const httplib::Request& request) {
            connection.EndHead();
            isClosed = isClosed || HasUnwantedBody(request); // which would be taken for the next request
        };
        std::size_t left = keep_alive_max_count_;
        while (left-- > 0 && !isClosed && is_running() &&
               connection.AwaitRequest(std::chrono::seconds(keep_alive_timeout_sec_)) &&
               process_request(connection, left == 0, isClosed, endHead) && connection.HasHeadEnded()) {
        }
        return true;
    }
};

/// Each connection has a thread of its own: however many clients are slow, the next one is heard.
class OwnThreads : public httplib::TaskQueue {
public:
    void enqueue(std::function<void()> serve) override
    {
        const std::scoped_lock guard(_lock);
        ++_running;
        std::thread([this, serve = std::move(serve)] {
            serve();
            const std::scoped_lock end(_lock);
            --_running;
            _ended.notify_all();
        }).detach();
    }
    void shutdown() override
    {
        std::unique_lock guard(_lock);
        _ended.wait(guard, [this] { return _running == 0; });
    }

private:
    std::mutex _lock;
    std::condition_variable _ended;
    int _running = 0;
};

httplib::Server::HandlerResponse RefuseUnread(const httplib::Request& request, httplib::Response& response)
{
    if (!HasUnwantedBody(request)) {
        return httplib::Server::HandlerResponse::Unhandled;
    }
    NotFound(response);
    response.set_header("Connection", "close");
    return httplib::Server::HandlerResponse::Handled;
}

} // namespace

struct GameServer::Parts {
    explicit Parts(GameServerSettings given)
        : settings(std::move(given)),
          folder(settings.folder.empty() ? "" : settings.folder / "server"),
          content(ServerContent::Read(settings.content, folder, settings.gameData)),
          database(folder.empty() ? "" : folder / "server.db"),
          gate(database, content, settings.keys, settings.hasPlayer, settings.storeKey)
    {
        http.set_socket_options(&ReuseAddress);
        http.set_tcp_nodelay(true);     // small calls would take 40 ms otherwise
        http.set_keep_alive_timeout(1); // the end waits for silent clients so long
        http.set_payload_max_length(largestBody);
        http.new_task_queue = [] { return new OwnThreads; };
        http.set_pre_routing_handler(&RefuseUnread);
        // Any name: the library would keep what is sent to one that nobody takes.
        http.Post(R"(/index\.php/([\s\S]*))",
                  [this](const httplib::Request& request, httplib::Response& response,
                         const httplib::ContentReader& read) {
                      response.set_content(Answer(request, read), json);
                  });
        http.Get("/index.php/geoip/country",
                 [this](const auto& request, auto& response) { TellCountry(request, response); });
        http.Get("/bucket/index/(?:test_)?user_data/\\w+/\\w+/\\w+/\\w+/(\\w+)/([\\w-]+)",
                 [this](const auto& request, auto& response) {
                     SendSave(request.matches[1], request.matches[2], response);
                 });
        http.Get("/bucket/(.+)",
                 [this](const auto& request, auto& response) { SendFile(request.matches[1], response); });
        port = settings.port ? settings.port : http.bind_to_any_port(host);
        if (port <= 0 || (settings.port && !http.bind_to_port(host, port))) {
            throw std::runtime_error(fmt::format("the server can't listen on port {}", settings.port));
        }
        thread = std::thread([this] { http.listen_after_bind(); });
        while (!http.is_running()) {
            std::this_thread::yield();
        }
    }
    ~Parts()
    {
        http.stop();
        thread.join();
        try {
            database.Flush();
        } catch (const std::exception& exception) {
            Log::Exception("The end of the server", exception);
        }
    }
    Parts(const Parts&) = delete;

    std::string Answer(const httplib::Request& request, const httplib::ContentReader& read)
    {
        // The library refuses forms above 8 KB, unless a handler reads them itself. What is too long is read
        // to its end all the same, so that the client hears the answer.
        std::string form;
        const std::size_t most = static_cast<std::size_t>(content.limits.requestBytes) + 1;
        const auto end = std::chrono::steady_clock::now() + longestRequest;
        read([&](const char* data, std::size_t size) {
            form.append(data, std::min(size, most - form.size()));
            return std::chrono::steady_clock::now() < end;
        });
        const std::scoped_lock guard(lock);
        return gate.Answer(request.matches[1].str(), form, settings.now());
    }

    void TellCountry(const httplib::Request& request, httplib::Response& response) const
    {
        if (request.get_param_value("q") == settings.keys.geoIp) {
            JsonObject answer;
            answer.Set("country", content.country);
            response.set_content(answer.Text(), json);
        } else {
            response.status = 403;
        }
    }

    void SendSave(const std::string& user, const std::string& name, httplib::Response& response)
    {
        const std::scoped_lock guard(lock);
        const auto rows = database.Ask("SELECT body FROM saves WHERE user = ? AND name = ?", {user, name});
        rows.empty() ? NotFound(response) : response.set_content(rows[0][0], packed);
    }

    /// Looked up by name, never on the disk.
    void SendFile(const std::string& name, httplib::Response& response) const
    {
        const auto picture = content.pictures.find(name);
        if (name == content.gameDataName) {
            response.set_content(content.gameData, json);
        } else if (name == content.gameDataName + Server::CoreServerSettings::ENCRYPTED_BUNDLE_URL_SUFFIX) {
            response.set_content(Server::CryptUtils::Encrypt(content.gameData, settings.keys.cipherKey,
                                                             settings.keys.cipherVector),
                                 packed);
        } else if (picture != content.pictures.end()) {
            response.set_content(picture->second, "image/png");
        } else {
            NotFound(response);
        }
    }

    const GameServerSettings settings;
    const std::filesystem::path folder;
    const ServerContent content;
    /// Calls are worked off one after the other.
    std::mutex lock;
    Database database;
    CallGate gate;
    HttpServer http;
    int port = 0;
    std::thread thread;
};

GameServer::GameServer(GameServerSettings settings) : _parts(std::make_unique<Parts>(std::move(settings))) {}

GameServer::~GameServer() = default;

int GameServer::Port() const
{
    return _parts->port;
}

std::string GameServer::Address() const
{
    return fmt::format("http://{}:{}/", host, Port());
}

} // namespace Velmora::Backend
