#pragma once

#include <deque>
#include <map>
#include <memory>

#include "server/calls/CallBase.h"

namespace Velmora::Server {

/// Decides which of the waiting calls goes next.
struct IWebCallScheduler {
    virtual ~IWebCallScheduler() = default;
    virtual void AddRequest(std::shared_ptr<CallBase> callToEnqueue) = 0;
    /// None when none waits.
    virtual std::shared_ptr<CallBase> GetNextCallToProcess() = 0;
    virtual void Clear() = 0;
    virtual bool IsEmpty() const = 0;
};

/// Urgent calls first, and among equals the one that has waited longest.
class WebCallDefaultScheduler : public IWebCallScheduler {
public:
    void AddRequest(std::shared_ptr<CallBase> callToEnqueue) override;
    std::shared_ptr<CallBase> GetNextCallToProcess() override;
    void Clear() override { queue.clear(); }
    bool IsEmpty() const override { return queue.empty(); }

private:
    /// Holds no empty queue.
    std::map<CallBase::ePriority, std::deque<std::shared_ptr<CallBase>>, std::greater<>> queue;
};

} // namespace Velmora::Server
