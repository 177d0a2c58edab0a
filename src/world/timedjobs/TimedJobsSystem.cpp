/*
 * Moves timed jobs forward: each tick adds the time passed, multiplied by a speed factor, to the
 * working jobs and tells their effects, the bound view and the listener, in that order. A job is
 * idle after Create, begins with Start or Load, and leaves the map at the end of a system tick
 * that finds it finished. Callers get plain references and pointers, which are good only while the
 * map or a running tick still holds the job. Inject has to come before the first Create, which
 * dereferences the pool.
 */
#include "world/timedjobs/TimedJobsSystem.h"

#include <algorithm>
#include <utility>

#include "engine/base/Container.h"

namespace Velmora::TimedJobs {
namespace {

struct TimedJobSpeedFactorDefaultService : ITimedJobSpeedFactorService {
    float GetSpeedFactor() const override { return 1; }
};
// Jobs keep only a reference to their speed service, so the one for plain jobs has to outlive
// them.
const TimedJobSpeedFactorDefaultService ordinarySpeed;

} // namespace

TimedJobController::TimedJobController(TimedJobModel model,
                                       const ITimedJobSpeedFactorService& speedFactorService,
                                       ITimedJobEventsListener& listener, ITimedJobViewsPool& viewsPool)
    : _model(std::move(model)),
      _speedFactorService(speedFactorService),
      _listener(listener),
      _viewsPool(viewsPool)
{}

float TimedJobController::Progress() const
{
    // Comparing first spares a division: 3 of 12 gives 0.25, while 0 of 0 is complete at once and
    // gives 1.
    return _model.timeElapsed < _model.duration ? std::max(0.0f, _model.timeElapsed / _model.duration) : 1;
}

void TimedJobController::Start()
{
    _isWorking = true;
    _isFinished = false;
    _model.timeElapsed = 0;
    for (ITimedJobEffect* effect : _model.effects) {
        effect->Start();
    }
    if (_view) {
        _view->ShowStart();
    }
    _listener.OnJobStarted(*this);
}

void TimedJobController::Tick(float deltaTime)
{
    if (!_isWorking || _isFinished) {
        return;
    }
    _model.timeElapsed += _speedFactorService.GetSpeedFactor() * deltaTime;
    // The last step goes to Finish alone: at 9 of 10 a step of 2 gives 11, and the effects hear no
    // Apply(1) before it.
    if (_model.timeElapsed >= _model.duration) {
        Finish();
        return;
    }
    for (ITimedJobEffect* effect : _model.effects) {
        effect->Apply(Progress());
    }
    if (_view) {
        _view->ShowProgress(Progress());
    }
    _listener.OnJobProgress(*this);
}

void TimedJobController::Finish()
{
    _isWorking = false;
    _isFinished = true;
    for (ITimedJobEffect* effect : _model.effects) {
        effect->Finish();
    }
    if (_view) {
        _view->ShowFinish();
    }
    _listener.OnJobFinished(*this);
}

// Neither the effects nor the listener hear of this, only the view. The job counts as finished, so
// the system's next tick drops it.
void TimedJobController::Cancel(bool force)
{
    if (_isFinished && !force) {
        return;
    }
    _isWorking = false;
    _isFinished = true;
    if (_view) {
        _view->ShowFinish();
    }
}

void TimedJobController::BindView(ITimedJobView& view)
{
    _view = &view;
    // A view that comes late has missed the start; its progress follows with the next tick.
    if (_isWorking) {
        view.ShowStart();
    }
}

ITimedJobView& TimedJobController::SpawnInWorld()
{
    ITimedJobView& view = _viewsPool.Spawn();
    BindView(view);
    return view;
}

void TimedJobController::DespawnFromWorld()
{
    if (_view) {
        _viewsPool.Despawn(*_view);
        UnbindView();
    }
}

TimedJobSaveModel TimedJobController::Save() const
{
    return {_model.duration, _model.timeElapsed, _model.speedFactor};
}

void TimedJobController::Load(const TimedJobSaveModel& saved)
{
    _model.timeElapsed = saved.timeElapsed;
    _model.speedFactor = saved.speedFactor;
    if (_model.timeElapsed < _model.duration) {
        _isWorking = true;
        _listener.OnJobStarted(*this);
        _listener.OnJobProgress(*this);
    } else {
        _listener.OnJobFinished(*this);
    }
}

void TimedJobsSystem::Inject(Container& container)
{
    container.Fill(_viewsPool);
}

std::vector<TimedJobController*> TimedJobsSystem::CurrentJobs() const
{
    return Find([](const TimedJobController&) { return true; });
}

void TimedJobsSystem::Tick(float deltaTime)
{
    if (_jobs.empty()) {
        return;
    }
    // Callbacks may remove or create jobs meanwhile. The copy keeps the walk valid and its jobs
    // alive; the check below skips those already removed, and new ones wait for the next tick.
    const auto walked = _jobs;
    for (const auto& [id, job] : walked) {
        if (_jobs.contains(id)) {
            job->Tick(deltaTime);
        }
    }
    for (const auto& [id, job] : walked) {
        if (job->IsFinished()) {
            _jobs.erase(id);
        }
    }
}

TimedJobController& TimedJobsSystem::Create(float duration, const std::vector<ITimedJobEffect*>& effects,
                                            ITimedJobEventsListener& listener)
{
    return CreateWithSpeedFactor(duration, effects, ordinarySpeed, listener);
}

TimedJobController& TimedJobsSystem::CreateWithSpeedFactor(
    float duration, const std::vector<ITimedJobEffect*>& effects,
    const ITimedJobSpeedFactorService& speedFactorService, ITimedJobEventsListener& listener)
{
    const int id = ++_lastGeneratedId;
    const auto job = std::make_shared<TimedJobController>(TimedJobModel{id, duration, effects},
                                                          speedFactorService, listener, *_viewsPool);
    return *_jobs.emplace(id, job).first->second;
}

TimedJobController* TimedJobsSystem::Find(int id) const
{
    const auto found = _jobs.find(id);
    return found == _jobs.end() ? nullptr : found->second.get();
}

std::vector<TimedJobController*> TimedJobsSystem::Find(
    const std::function<bool(const TimedJobController&)>& filter) const
{
    std::vector<TimedJobController*> found;
    for (const auto& [id, job] : _jobs) {
        if (filter(*job)) {
            found.push_back(job.get());
        }
    }
    return found;
}

} // namespace Velmora::TimedJobs
