#pragma once

#include <curl/curl.h>

#include <condition_variable>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <set>
#include <string>
#include <thread>
#include <utility>
#include <vector>

#include "engine/web/Web.h"

namespace Velmora {

/// Moves the bytes of all requests on a thread of its own, which knows nothing of the game.
class WebWorker {
public:
    using RequestId = Web::RequestId;

    explicit WebWorker(const WebLimits& limits);
    /// Breaks off what is still open.
    ~WebWorker();

    /// Posts the body; gets when there is none.
    void Start(RequestId id, const std::string& address, std::optional<std::string> body);
    void Cancel(RequestId id);
    std::vector<std::pair<RequestId, WebAnswer>> TakeAnswers();
    void WaitForAnswers();
    float Progress(const std::string& address);

private:
    struct Transfer;

    void Run();
    /// False when the thread shall end.
    bool TakeOrders();
    void FinishEnded();
    void EndSilent(std::chrono::steady_clock::duration elapsed);
    void TellProgress();
    void Finish(Transfer& transfer, CURLcode result);

    const WebLimits _limits;
    CURLM* _multi;

    // What both threads touch, behind the lock.
    std::mutex _lock;
    std::condition_variable _hasFinished;
    std::vector<std::unique_ptr<Transfer>> _ordered;
    std::set<RequestId> _open;
    std::vector<std::pair<RequestId, WebAnswer>> _answers;
    std::map<std::string, float> _progress; // by address
    bool _isEnding = false;

    std::vector<std::unique_ptr<Transfer>> _transfers; // the thread's own
    std::thread _thread;
};

} // namespace Velmora
