/*
 * Switches from one building to another: the load service takes the old one down and puts the new
 * one up, and the emitter hears of both steps.
 */
#include "world/levels/LevelsSystem.h"

#include <utility>

#include "engine/base/Container.h"
#include "engine/base/Errors.h"

namespace Velmora::Levels {

void LevelsSystem::Inject(Container& container)
{
    container.Fill(_loadService, _emitter);
}

void LevelsSystem::StartLevel(int levelIndex)
{
    if (levelIndex <= 0) {
        throw ArgumentRangeError("Levels count from 1.", "levelIndex");
    }
    if (_isLevelActive) {
        _loadService->UnloadLevel(_model.CurrentLevel);
        _emitter->OnUnloadLevel();
    }
    // Set before loading, so that a building whose load throws can still be unloaded later.
    _model.CurrentLevel = levelIndex;
    _isLevelActive = true;
    _model.MissingElements = _loadService->LoadLevel(levelIndex);
    _emitter->OnLevelStarted(levelIndex);
}

void LevelsSystem::EndLevel()
{
    if (std::exchange(_isLevelActive, false)) {
        _loadService->UnloadLevel(_model.CurrentLevel);
    }
}

bool LevelsSystem::ExistLevel(int levelIndex) const
{
    return _loadService->ExistLevel(levelIndex);
}

} // namespace Velmora::Levels
