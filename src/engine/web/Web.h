#pragma once

#include <chrono>
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/scene/Routine.h"

namespace Velmora {

/// What became of a request.
struct WebAnswer {
    /// False when no whole answer came: no network, nobody there, too slow, too large.
    bool wasReached = false;
    /// 0 when not even the status came.
    int status = 0;
    std::string body;
    /// Says why, in words for the log. Statuses from 400 on count as errors here, too.
    std::string error;

    /// Whether the server sent what was asked for.
    bool IsGood() const { return wasReached && status < 400; }
};

/// The fields of a form, in their order.
using WebForm = std::vector<std::pair<std::string, std::string>>;

struct WebLimits {
    /// Silence that ends a request. An answer that keeps coming in may take longer.
    std::chrono::milliseconds patience{15'000};
    /// Ends a request that posts something, whatever still comes in: others may wait for it.
    std::chrono::milliseconds longestPost{60'000};
    std::size_t largestBody = 64 << 20;
};

/// Asks servers over HTTP without holding up a frame. It reports what came; whether an error status is an
/// answer or a failure is for the caller to judge.
class Web {
public:
    explicit Web(const WebLimits& limits = {});
    ~Web();

    /// For routines: `const WebAnswer answer = co_await web.Get(address);`. Asks when it is awaited; a
    /// routine that ends meanwhile takes the request back.
    [[nodiscard]] RoutineOf<WebAnswer> Get(std::string address);
    [[nodiscard]] RoutineOf<WebAnswer> Post(std::string address, WebForm form);

    using Answered = Callback<void(const WebAnswer&)>;
    using RequestId = std::uint64_t;
    /// Asks at once and calls back once, at the start of a later frame, unless the request was cancelled or
    /// the callback's owner is gone. Without a callback the request is sent all the same.
    RequestId Get(const std::string& address, Answered answered);
    RequestId Post(const std::string& address, const WebForm& form, Answered answered);
    /// Does nothing when the answer has been handed over already.
    void Cancel(RequestId request);
    /// How much of the answer has come in from an address, 0 to 1. 0 without a request to it, and as long as
    /// nobody knows how long the answer will be.
    float Progress(const std::string& address) const;

    /// Whether anybody still waits for an answer.
    bool IsBusy() const;
    /// Hands over the answers that have come in. Belongs to the start of a frame.
    void Deliver();
    /// Lets the requests that are under way come to their end, but waits no longer than this.
    void Finish(std::chrono::milliseconds patience);
    /// Sleeps until there is something to deliver for every request, for runs in which time stands still
    /// while a request is open.
    void WaitForAnswers();

private:
    /// Posts the body; gets when there is none.
    RequestId Send(const std::string& address, std::optional<std::string> body, Answered answered);
    RoutineOf<WebAnswer> Ask(std::string address, std::optional<std::string> body);
    void DropOrphans();

    WebLimits _limits;
    RequestId _lastRequest = 0;
    std::map<RequestId, Answered> _waiting;
    std::unique_ptr<class WebWorker> _worker;
};

} // namespace Velmora
