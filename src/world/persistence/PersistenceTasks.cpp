#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>
#include <vector>

#include "data/save/SavePorts.h"
#include "engine/Device.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/base/StackTrace.h"
#include "engine/scene/Types.h"
#include "kernel/tasks/Task.h"
#include "kernel/utils/Versions.h"
#include "telemetry/goals/ProgressGoalsPorts.h"
#include "world/levels/LevelsPorts.h"
#include "world/persistence/PersistenceInstaller.h"
#include "world/persistence/SavedParts.h"

namespace Velmora::Save {
namespace {

/// A boot task that works with the player's progress.
class PersistenceTask : public Task {
public:
    void Inject(Container& container) override;

protected:
    SavePersistentModel& Model() const;
    /// Does it and completes. If it fails, the player is told, and the game does not begin: nothing of it
    /// could be saved.
    void Attempt(const std::function<void()>& deed);

    ISaveService* _saveService = nullptr;
    Levels::ILevelsSystem* _levelsSystem = nullptr;

private:
    IMessageBus* _messageBus = nullptr;
    Device* _device = nullptr;
};

/// Reads the save. Until all of it has been handed over, nothing may be saved over it. Never completes when
/// there is progress that did not arrive.
class TaskLoadData : public PersistenceTask, public ISaveDataEventListener {
    void DoStart() override;
    void OnSaveDataLoadFinished(GamePersistentModelBase&) override { Complete(); }
    void OnSaveDataLoadFailed() override { Complete(); }
    void OnSaveDataSaveFinished() override {}
    void OnSaveDataSaveFailed() override {}
};

/// Builds the level that the save names.
class TaskLoadLevel : public PersistenceTask {
    void DoStart() override;
};

/// Hands every system its part. Saving begins once the time away is paid as well.
class TaskLoadPersistence : public PersistenceTask {
public:
    void Inject(Container& container) override;

private:
    void DoStart() override;
    void LoadAll();

    ProgressGoals::IOstProgressGoalsSystem* _progressGoalsSystem = nullptr;
    SavedParts* _savedParts = nullptr;
};

} // namespace

void PersistenceTask::Inject(Container& container)
{
    container.Fill(_saveService, _levelsSystem, _messageBus, _device);
}

SavePersistentModel& PersistenceTask::Model() const
{
    return dynamic_cast<SavePersistentModel&>(*_saveService->GetPersistentModel());
}

void PersistenceTask::Attempt(const std::function<void()>& deed)
{
    try {
        deed();
        Complete();
    } catch (const std::exception& exception) {
        Log::Error("#Load# Error while loading persistent data: {}\nStack Trace: {}", exception.what(),
                   StackTrace());
        ProgressNotLoadedEvent event;
        event.needsNewerGame = IsNewerVersion(Model().gameVersion, _device->Facts().version);
        _messageBus->Notify(event);
    }
}

void TaskLoadData::DoStart()
{
    _saveService->DisableSave();
    _saveService->Load(this);
}

void TaskLoadLevel::DoStart()
{
    Attempt([this] {
        const int level = std::max(1, Model().levels.level);
        _levelsSystem->StartLevel(_levelsSystem->ExistLevel(level) ? level : 1);
    });
}

void TaskLoadPersistence::Inject(Container& container)
{
    PersistenceTask::Inject(container);
    container.Fill(_progressGoalsSystem, _savedParts);
}

void TaskLoadPersistence::DoStart()
{
    Attempt([this] { LoadAll(); });
}

void TaskLoadPersistence::LoadAll()
{
    SavePersistentModel& model = Model();
    const int level = std::max(1, model.levels.level);
    if (level != _levelsSystem->Model().CurrentLevel) {
        throw std::runtime_error("there is no level " + std::to_string(level));
    }
    if (!_levelsSystem->Model().MissingElements.empty()) {
        // What was achieved with them would be missing from the next save.
        throw std::runtime_error(
            fmt::format("the game's data lacks {}", fmt::join(_levelsSystem->Model().MissingElements, ", ")));
    }
    const bool isNewPlayer = model.timestamp == 0;
    _savedParts->Load(model);
    _progressGoalsSystem->AddSession();
    if (isNewPlayer) {
        _progressGoalsSystem->SendStartEvent();
    }
}

void PersistenceModuleInstaller::InstallBindings(Container& container)
{
    container.Single<SavedParts, IPersistentModelGeneratorService>();
}

void AddPersistenceTypes(Types& types)
{
    types.Add<TaskLoadData, TaskLoadLevel, TaskLoadPersistence>();
}

} // namespace Velmora::Save
