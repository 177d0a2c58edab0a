#pragma once

#include "kernel/tasks/Task.h"

namespace Velmora {

namespace Grid {
class LoadGridFromJsonUseCases;
}

/// Shows the grid of the first level, until levels can be started and left.
class TaskLoadFirstLevel : public Task {
public:
    void Inject(Container& container) override;

protected:
    void DoStart() override;

private:
    Grid::LoadGridFromJsonUseCases* _loadGridUseCases = nullptr;
};

} // namespace Velmora
