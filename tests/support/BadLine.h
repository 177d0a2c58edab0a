#pragma once

#include <atomic>
#include <deque>
#include <mutex>
#include <string>
#include <thread>

namespace Velmora {

/// Stands between a client and a server on this machine. It hands everything on, unless the test has other
/// plans for the next requests.
class BadLine {
public:
    explicit BadLine(int serverPort);
    ~BadLine();
    BadLine(const BadLine&) = delete;

    /// Ends with "/".
    std::string Address() const;

    /// As without a plan, in a row of others.
    void PassOn() { Plan(""); }
    /// The server gets the request, but its answer is lost.
    void LoseAnswer() { Plan("lost"); }
    /// Something else answers with this body.
    void Answer(const std::string& body, int status = 200);
    /// From now on nothing reaches the server.
    void Cut() { _isCut = true; }
    int Requests() const { return _requests; }

private:
    void Plan(std::string plan);
    void Serve();
    void Handle(int client);

    const int _serverPort;
    int _listener;
    int _port = 0;
    std::atomic<int> _requests = 0;
    std::atomic<bool> _isCut = false;
    std::mutex _lock;
    std::deque<std::string> _plans;
    std::thread _thread;
};

} // namespace Velmora
