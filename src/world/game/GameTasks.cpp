/*
 * Each task makes one call on the injected game system and completes in the same DoStart, so
 * completion is reported only after that call has returned.
 */
#include "world/game/GameTasks.h"

#include "engine/base/Container.h"
#include "world/game/GameSystem.h"

namespace Velmora::Game {

void GameTask::Inject(Container& container)
{
    container.Fill(_gameplaySystem);
}

void TaskInitializeGame::DoStart()
{
    _gameplaySystem->Initialize();
    Complete();
}

void TaskPauseGame::DoStart()
{
    _gameplaySystem->Pause();
    Complete();
}

void TaskResumeGame::DoStart()
{
    _gameplaySystem->Resume();
    Complete();
}

void TaskDisposeGame::DoStart()
{
    _gameplaySystem->Dispose();
    Complete();
}

} // namespace Velmora::Game
