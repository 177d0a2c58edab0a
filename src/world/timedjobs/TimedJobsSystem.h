#pragma once

#include <map>
#include <memory>

#include "engine/base/Tracked.h"
#include "engine/files/Fields.h"
#include "world/timedjobs/TimedJobsPorts.h"

namespace Velmora {
class Container;
}

namespace Velmora::TimedJobs {

/// What the owner of a job may store.
struct TimedJobSaveModel {
    float duration = 0;
    float timeElapsed = 0;
    float speedFactor = 1;

    void Describe(Fields& fields)
    {
        fields("duration", duration)("timeElapsed", timeElapsed)("speedFactor", speedFactor);
    }
};

struct TimedJobModel {
    int id = 0;
    float duration = 0;
    std::vector<ITimedJobEffect*> effects;
    float timeElapsed = 0;
    /// Only stored: the service says how fast the job goes on.
    float speedFactor = 1;
};

/// One job: idle until it is started, then it goes on by itself.
class TimedJobController {
public:
    TimedJobController(TimedJobModel model, const ITimedJobSpeedFactorService& speedFactorService,
                       ITimedJobEventsListener& listener, ITimedJobViewsPool& viewsPool);

    const TimedJobModel& Model() const { return _model; }
    bool IsWorking() const { return _isWorking; }
    bool IsFinished() const { return _isFinished; }
    /// From 0 to 1.
    float Progress() const;
    void Start();
    void Tick(float deltaTime);
    /// A finished one only if it is forced.
    void Cancel(bool force);

    void BindView(ITimedJobView& view);
    void UnbindView() { _view = nullptr; }
    ITimedJobView& SpawnInWorld();
    void DespawnFromWorld();

    TimedJobSaveModel Save() const;
    /// Goes on from there.
    void Load(const TimedJobSaveModel& saved);

private:
    void Finish();

    TimedJobModel _model;
    const ITimedJobSpeedFactorService& _speedFactorService;
    ITimedJobEventsListener& _listener;
    ITimedJobViewsPool& _viewsPool;
    Ref<ITimedJobView> _view;
    bool _isWorking = false;
    bool _isFinished = false;
};

/// Keeps the jobs that go on, and lets them.
class TimedJobsSystem : public ITimedJobsSystem {
public:
    void Inject(Container& container);

    void Initialize() override {}
    void Dispose() override { _jobs.clear(); }
    std::vector<TimedJobController*> CurrentJobs() const override;
    void Tick(float deltaTime) override;
    TimedJobController& Create(float duration, const std::vector<ITimedJobEffect*>& effects,
                               ITimedJobEventsListener& listener) override;
    TimedJobController& CreateWithSpeedFactor(float duration, const std::vector<ITimedJobEffect*>& effects,
                                              const ITimedJobSpeedFactorService& speedFactorService,
                                              ITimedJobEventsListener& listener) override;
    /// Without a word to its owner.
    void Remove(int id) { _jobs.erase(id); }
    TimedJobController* Find(int id) const override;
    std::vector<TimedJobController*> Find(
        const std::function<bool(const TimedJobController&)>& filter) const override;

private:
    /// Shared with the walk of a tick, in which any job may end them all.
    std::map<int, std::shared_ptr<TimedJobController>> _jobs;
    int _lastGeneratedId = 0;
    ITimedJobViewsPool* _viewsPool = nullptr;
};

} // namespace Velmora::TimedJobs
