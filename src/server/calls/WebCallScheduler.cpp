/*
 * Keeps the waiting calls in one queue for each priority and hands out the front of the first
 * queue, so urgency counts before age.
 */
#include "server/calls/WebCallScheduler.h"

namespace Velmora::Server {

void WebCallDefaultScheduler::AddRequest(std::shared_ptr<CallBase> callToEnqueue)
{
    // Read before the move below, which leaves callToEnqueue empty.
    const CallBase::ePriority priority = callToEnqueue->Priority();
    queue[priority].push_back(std::move(callToEnqueue));
}

std::shared_ptr<CallBase> WebCallDefaultScheduler::GetNextCallToProcess()
{
    if (queue.empty()) {
        return nullptr;
    }
    const auto first = queue.begin();
    std::shared_ptr<CallBase> call = std::move(first->second.front());
    first->second.pop_front();
    // An emptied queue has to go: front() on it would be undefined, and IsEmpty would still answer
    // false.
    if (first->second.empty()) {
        queue.erase(first);
    }
    return call;
}

} // namespace Velmora::Server
