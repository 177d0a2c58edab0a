/*
 * Declares the services through which workers reach the rest of the game. WorkersSystem and its
 * controllers know them only by their ports. The links form a ring: the automatic service points
 * to WorkersUseCases, which points to the workers system, which points back to the automatic
 * service. That is why the pointers start as null and Inject fills them once the objects exist; it
 * has to run before the other methods.
 */
#pragma once

#include "economy/workers/WorkersPorts.h"
#include "kernel/elements/ViewFactory.h"

namespace Velmora::Bonuses {
struct IBonusesSystem;
}
namespace Velmora::Cranes {
class CranesUseCases;
}
namespace Velmora::Globals {
struct IGlobalsSystem;
}
namespace Velmora::Grid {
class GridUseCases;
}
namespace Velmora::Obstacles {
struct IObstaclesSystem;
}
namespace Velmora::Overlay {
struct IGameElementsWidget;
}
namespace Velmora::TextCommands {
struct ITxtEventService;
}
namespace Velmora::Tutorials {
struct ITutorialsSystem;
}
namespace Velmora::Music {
struct ISoundService;
}
namespace Velmora::UI {
class InfoFXUseCases;
class OstUISystem;
} // namespace Velmora::UI

namespace Velmora::Workers {

class WorkersUseCases;

class WorkerDamageService : public IWorkerDamageService {
public:
    void Inject(Container& container);
    /// The first tutorial has its own pace: until it is over, every blow counts the same.
    void ApplyDamage(double damage, const std::string& elementId) override;
    double GetElementHealth(const std::string& elementId) const override;
    bool IsDestroyed(const std::string& elementId) const override;

private:
    Globals::IGlobalsSystem* _globalsSystem = nullptr;
    Obstacles::IObstaclesSystem* _obstaclesSystem = nullptr;
    Tutorials::ITutorialsSystem* _tutorialsSystem = nullptr;
};

/// Free workers come by the crane.
class WorkersAutomaticService : public IWorkersAutomaticService {
public:
    void Inject(Container& container);
    bool CanSpawn() const override;
    bool IsAvailable() const override;
    // Leaves the count of pending workers to WorkersSystem, which raises it by one after the call.
    void SpawnFreeWorker(int level) override;

private:
    WorkersUseCases* _workersUseCases = nullptr;
    Cranes::CranesUseCases* _cranesUseCases = nullptr;
};

class WorkersBonusesService : public IWorkersBonusesService {
public:
    void Inject(Container& container);
    int GetExtraMaxWorkers() const override;
    // TickFreeWorkers lowers its clock by this result for each box, so it has to stay above zero:
    // at 0 a single tick would send boxes until there is no room left.
    int GetFreeWorkerSpawnTime(int baseSpawnTime) const override;
    // A divisor, not a share: 1 leaves the price as it is, 1.25 turns 100 into 80, and 0 is not
    // allowed.
    float GetPriceDiscount() const override;
    float GetDpsBonus() const override;

private:
    Bonuses::IBonusesSystem* _bonusesSystem = nullptr;
};

class WorkersEventsEmitter : public IWorkersEventsEmitter {
public:
    void Inject(Container& container);
    void OnWorkerCreated(IWorkerController& worker) override;
    void OnWorkerLevelUp(IWorkerController& worker) override;
    void OnWorkerStartedWorking(IWorkerController& worker, const std::string& elementId) override;
    void OnWorkerStopWorking(IWorkerController& worker) override;
    void OnWorkerFinishedWorking(IWorkerController& worker) override;

private:
    WorkersUseCases* _workersUseCases = nullptr;
    Overlay::IGameElementsWidget* _gameElementsWidget = nullptr;
    TextCommands::ITxtEventService* _txtEventService = nullptr;
    Music::ISoundService* _soundService = nullptr;
    UI::InfoFXUseCases* _infoFxUseCases = nullptr;
    UI::OstUISystem* _uiSystem = nullptr;
};

/// Puts new workers on their cells.
class WorkersViewService : public IWorkersViewService {
public:
    void Inject(Container& container);
    // The model is lent for the call only: WorkersSystem moves it into the controller afterwards,
    // so keep no reference to it.
    IWorkerView& CreateView(WorkerModel& model) override;

private:
    Grid::GridUseCases* _gridUseCases = nullptr;
    IWorkersSystem* _workersSystem = nullptr;
    ViewFactory _views{"WorkersRoot"};
};

} // namespace Velmora::Workers
