#pragma once

#include "kernel/tasks/Task.h"

namespace Velmora::Server {
struct ICallGeoIp;
}

namespace Velmora::Analytics {

struct IAnalyticsProvider;

/// Starts the analytics with the player's country, and tells them of each return from the background.
class TaskInitAnalytics : public Task {
public:
    void Inject(Container& container) override;
    void OnPause(bool isPaused) override;

protected:
    void DoStart() override;

private:
    IAnalyticsProvider* _analyticsController = nullptr;
    Server::ICallGeoIp* _callGeoIp = nullptr;
};

} // namespace Velmora::Analytics
