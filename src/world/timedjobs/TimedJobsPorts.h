#pragma once

namespace Velmora::TimedJobs {

/// Work that takes its time.
struct ITimedJobsSystem {
    virtual ~ITimedJobsSystem() = default;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    virtual void Tick(float deltaTime) = 0;
};

} // namespace Velmora::TimedJobs
