/*
 * Relays HTTP between a client and a server on loopback, on a thread of its own. That thread takes
 * one connection at a time, reads one request, picks the next plan and then sends a made-up
 * answer, the server's answer or nothing. Plans are plain strings, shared with the test's thread
 * under `_lock`; the counter and the cut are atomic instead.
 */
#include "support/BadLine.h"

#include <arpa/inet.h>
#include <fmt/format.h>
#include <sys/socket.h>
#include <unistd.h>

namespace Velmora {
namespace {

sockaddr_in Place(int port)
{
    sockaddr_in place{};
    place.sin_family = AF_INET;
    place.sin_port = htons(static_cast<std::uint16_t>(port));
    place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    return place;
}

/// One HTTP message, as long as its header says.
std::string Receive(int from)
{
    std::string message;
    char bytes[4096];
    while (true) {
        const std::size_t head = message.find("\r\n\r\n");
        if (head != message.npos) {
            const std::size_t length = message.find("Content-Length: ");
            // The name with its colon and space has 16 characters, so the number begins right
            // after them. If it is missing, `length` is `npos`, which is not below `head`, and the
            // body counts as empty.
            const std::size_t size = length < head ? std::stoul(message.substr(length + 16)) : 0;
            if (message.size() >= head + 4 + size) {
                return message;
            }
        }
        const ssize_t size = recv(from, bytes, sizeof(bytes), 0);
        // The other side has closed or failed; what has come so far is returned, perhaps nothing.
        if (size <= 0) {
            return message;
        }
        message.append(bytes, static_cast<std::size_t>(size));
    }
}

std::string AskServer(int port, const std::string& request)
{
    const int server = socket(AF_INET, SOCK_STREAM, 0);
    const sockaddr_in place = Place(port);
    std::string answer;
    if (connect(server, reinterpret_cast<const sockaddr*>(&place), sizeof(place)) == 0) {
        // Without `MSG_NOSIGNAL` a peer that has already closed would end the whole test process
        // by a signal.
        send(server, request.data(), request.size(), MSG_NOSIGNAL);
        answer = Receive(server);
    }
    close(server);
    return answer;
}

} // namespace

BadLine::BadLine(int serverPort) : _serverPort(serverPort), _listener(socket(AF_INET, SOCK_STREAM, 0))
{
    // Port 0 lets the system choose a free one, which `getsockname` reads back after binding.
    sockaddr_in place = Place(0);
    socklen_t size = sizeof(place);
    bind(_listener, reinterpret_cast<sockaddr*>(&place), size);
    listen(_listener, 8);
    getsockname(_listener, reinterpret_cast<sockaddr*>(&place), &size);
    _port = ntohs(place.sin_port);
    _thread = std::thread([this] { Serve(); });
}

BadLine::~BadLine()
{
    // On Linux this wakes the waiting `accept`, which then fails and ends the loop. The descriptor
    // is closed after the join, so the thread can't use a number that has been given away again.
    shutdown(_listener, SHUT_RDWR);
    _thread.join();
    close(_listener);
}

std::string BadLine::Address() const
{
    return fmt::format("http://127.0.0.1:{}/", _port);
}

void BadLine::Answer(const std::string& body, int status)
{
    Plan(fmt::format("HTTP/1.1 {} X\r\nContent-Length: {}\r\n\r\n{}", status, body.size(), body));
}

void BadLine::Plan(std::string plan)
{
    const std::scoped_lock guard(_lock);
    _plans.push_back(std::move(plan));
}

void BadLine::Serve()
{
    // The client is closed after each `Handle`, answered or not; a close without an answer is how
    // a loss looks to it.
    for (int client = 0; (client = accept(_listener, nullptr, nullptr)) >= 0; close(client)) {
        Handle(client);
    }
}

void BadLine::Handle(int client)
{
    const std::string request = Receive(client);
    if (request.empty() || _isCut) {
        return;
    }
    ++_requests;
    std::string plan;
    {
        // Held just while a plan is taken, so the test can add more while the server is being
        // asked.
        const std::scoped_lock guard(_lock);
        if (!_plans.empty()) {
            plan = std::move(_plans.front());
            _plans.pop_front();
        }
    }
    const std::string answer = plan.starts_with("HTTP") ? plan : AskServer(_serverPort, request);
    if (plan != "lost") {
        send(client, answer.data(), answer.size(), MSG_NOSIGNAL);
    }
}

} // namespace Velmora
