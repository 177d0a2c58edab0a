#pragma once

#include "data/save/SavePorts.h"
#include "kernel/tasks/Task.h"

namespace Velmora {
class Device;
}
namespace Velmora::Levels {
struct ILevelsSystem;
}
namespace Velmora::ProgressGoals {
struct IOstProgressGoalsSystem;
}

namespace Velmora::Save {

class SavedParts;
class SavePersistentModel;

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

/// Hands every system its part.
class TaskLoadPersistence : public PersistenceTask {
public:
    void Inject(Container& container) override;

private:
    void DoStart() override;
    void LoadAll();

    ProgressGoals::IOstProgressGoalsSystem* _progressGoalsSystem = nullptr;
    SavedParts* _savedParts = nullptr;
};

} // namespace Velmora::Save
