#pragma once

#include <functional>
#include <vector>

#include "engine/base/Math.h"

namespace Velmora::TimedJobs {

class TimedJobController;

/// What a job does to the game while it goes on.
struct ITimedJobEffect {
    virtual ~ITimedJobEffect() = default;
    virtual void Start() = 0;
    /// From 0 to 1. The end is told by `Finish` alone.
    virtual void Apply(float progress) = 0;
    virtual void Finish() = 0;
};

/// The owner of a job. A job that is cancelled says nothing.
struct ITimedJobEventsListener {
    virtual ~ITimedJobEventsListener() = default;
    virtual void OnJobStarted(TimedJobController& job) = 0;
    virtual void OnJobProgress(TimedJobController& job) = 0;
    virtual void OnJobFinished(TimedJobController& job) = 0;
};

/// How much faster than the clock a job goes on.
struct ITimedJobSpeedFactorService {
    virtual ~ITimedJobSpeedFactorService() = default;
    virtual float GetSpeedFactor() const = 0;
};

/// Shows the progress of a job in the world.
struct ITimedJobView {
    virtual ~ITimedJobView() = default;
    virtual Vec3 Position() const = 0;
    virtual void SetPosition(Vec3 position) = 0;
    virtual void ShowStart() = 0;
    virtual void ShowProgress(float progress) = 0;
    virtual void ShowFinish() = 0;
};

struct ITimedJobViewsPool {
    virtual ~ITimedJobViewsPool() = default;
    virtual ITimedJobView& Spawn() = 0;
    virtual void Despawn(ITimedJobView& view) = 0;
};

/// Work that takes its time. Effects, listener and speed belong to the job's owner and must outlive the job.
struct ITimedJobsSystem {
    virtual ~ITimedJobsSystem() = default;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    virtual std::vector<TimedJobController*> CurrentJobs() const = 0;
    virtual void Tick(float deltaTime) = 0;
    /// Its owner starts it. It is gone after the tick that finds it finished or cancelled.
    virtual TimedJobController& Create(float duration, const std::vector<ITimedJobEffect*>& effects,
                                       ITimedJobEventsListener& listener) = 0;
    virtual TimedJobController& CreateWithSpeedFactor(float duration,
                                                      const std::vector<ITimedJobEffect*>& effects,
                                                      const ITimedJobSpeedFactorService& speedFactorService,
                                                      ITimedJobEventsListener& listener) = 0;
    virtual TimedJobController* Find(int id) const = 0;
    virtual std::vector<TimedJobController*> Find(
        const std::function<bool(const TimedJobController&)>& filter) const = 0;
};

} // namespace Velmora::TimedJobs
