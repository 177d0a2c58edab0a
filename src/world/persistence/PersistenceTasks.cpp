#include "world/persistence/PersistenceTasks.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstdlib>
#include <sstream>
#include <stdexcept>
#include <vector>

#include "engine/Device.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/base/StackTrace.h"
#include "telemetry/goals/ProgressGoalsPorts.h"
#include "world/levels/LevelsPorts.h"
#include "world/persistence/SavedParts.h"

namespace Velmora::Save {
namespace {

/// By numbers: "0.10" comes after "0.9".
bool IsNewer(const std::string& version, const std::string& other)
{
    const auto numbersOf = [](const std::string& text) {
        std::istringstream rest(text);
        std::vector<int> numbers;
        for (std::string number; std::getline(rest, number, '.');) {
            numbers.push_back(std::atoi(number.c_str()));
        }
        return numbers;
    };
    return numbersOf(version) > numbersOf(other);
}

} // namespace

void PersistenceTask::Inject(Container& container)
{
    Task::Inject(container);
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
        event.needsNewerGame = IsNewer(Model().gameVersion, _device->Facts().version);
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
    Attempt([this] {
        LoadAll();
        _saveService->EnableSave();
    });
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

} // namespace Velmora::Save
