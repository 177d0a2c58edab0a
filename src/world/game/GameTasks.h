#pragma once

#include "kernel/tasks/Task.h"

namespace Velmora::Game {

class GameSystem;

/// A boot task that does one thing to the game system and is done.
class GameTask : public Task {
public:
    void Inject(Container& container) override;

protected:
    GameSystem* _gameplaySystem = nullptr;
};

/// Starts every feature system; the save is loaded into them afterwards.
class TaskInitializeGame : public GameTask {
    void DoStart() override;
};
class TaskPauseGame : public GameTask {
    void DoStart() override;
};
class TaskResumeGame : public GameTask {
    void DoStart() override;
};
class TaskDisposeGame : public GameTask {
    void DoStart() override;
};

} // namespace Velmora::Game
