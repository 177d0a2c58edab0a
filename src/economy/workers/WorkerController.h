#pragma once

#include "economy/workers/WorkersPorts.h"
#include "engine/base/Tracked.h"

namespace Velmora::Workers {

/// What a worker needs of the game around it.
struct WorkerNeighbours {
    IWorkerDamageService* damageService = nullptr;
    IWorkersBonusesService* bonusesService = nullptr;
    IWorkersEventsEmitter* eventsEmitter = nullptr;
};

/// A worker: rests, or works on one obstacle until it falls.
class WorkerController : public IWorkerController {
public:
    WorkerController(WorkerModel model, const WorkerNeighbours& neighbours)
        : _model(std::move(model)), _neighbours(neighbours)
    {}

    const WorkerModel& Model() const override { return _model; }
    IWorkerView* View() const override { return _view.Get(); }
    void BindView(IWorkerView& view);
    void SetGridPosition(Vec2Int position) override { _model.GridPosition = position; }
    void SetWorkingOn(const std::string& elementId) override;
    void StopWorking() override;
    void RefreshState() override;
    void LevelUp() override;
    /// Works for so long, on one obstacle after the other.
    void OnSecondElapsed(int seconds);
    /// Takes the view along.
    void Dispose();

private:
    /// Seconds that it needed, or all of them when the obstacle still stands.
    int WorkOn(const std::string& elementId, int seconds);

    WorkerModel _model;
    const WorkerNeighbours& _neighbours;
    Ref<IWorkerView> _view;
};

} // namespace Velmora::Workers
