#pragma once

#include "kernel/tasks/Task.h"

namespace Velmora::Grid {
class CleanGridUseCases;
}

namespace Velmora::Levels {

/// Boot task: cleans the floors that nothing blocks any more, as the save left them.
class TaskRefreshLevelState : public Task {
public:
    void Inject(Container& container) override;

private:
    void DoStart() override;

    Grid::CleanGridUseCases* _cleanGridUseCases = nullptr;
};

} // namespace Velmora::Levels
