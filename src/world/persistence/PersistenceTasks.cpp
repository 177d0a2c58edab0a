#include "world/persistence/PersistenceTasks.h"

#include <algorithm>
#include <stdexcept>

#include "engine/Container.h"
#include "engine/Log.h"
#include "engine/StackTrace.h"
#include "telemetry/goals/ProgressGoalsPorts.h"
#include "world/levels/LevelsPorts.h"
#include "world/persistence/SavedParts.h"

namespace Velmora::Save {

void PersistenceTask::Inject(Container& container)
{
    Task::Inject(container);
    container.Fill(_saveService, _levelsSystem);
}

SavePersistentModel& PersistenceTask::Model() const
{
    return dynamic_cast<SavePersistentModel&>(*_saveService->GetPersistentModel());
}

void TaskLoadData::DoStart()
{
    _saveService->DisableSave();
    _saveService->Load(this);
}

void TaskLoadLevel::DoStart()
{
    const int level = std::max(1, Model().levels.level);
    _levelsSystem->StartLevel(_levelsSystem->ExistLevel(level) ? level : 1);
    Complete();
}

void TaskLoadPersistence::Inject(Container& container)
{
    PersistenceTask::Inject(container);
    container.Fill(_messageBus, _progressGoalsSystem, _savedParts);
}

void TaskLoadPersistence::DoStart()
{
    try {
        LoadAll();
        _saveService->EnableSave();
        Complete();
    } catch (const std::exception& exception) {
        Log::Error("#Load# Error while loading persistent data: {}\nStack Trace: {}", exception.what(),
                   StackTrace());
        _messageBus->Notify(ProgressNotLoadedEvent());
    }
}

void TaskLoadPersistence::LoadAll()
{
    SavePersistentModel& model = Model();
    const int level = std::max(1, model.levels.level);
    if (level != _levelsSystem->Model().CurrentLevel) {
        throw std::runtime_error("there is no level " + std::to_string(level));
    }
    const bool isNewPlayer = model.timestamp == 0;
    _savedParts->Load(model);
    _progressGoalsSystem->AddSession();
    if (isNewPlayer) {
        _progressGoalsSystem->SendStartEvent();
    }
}

} // namespace Velmora::Save
