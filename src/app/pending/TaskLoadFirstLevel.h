#pragma once

#include "kernel/tasks/Task.h"

namespace Velmora {

namespace Levels {
struct ILevelsSystem;
}

/// Starts the first level, until a save says which one it is.
class TaskLoadFirstLevel : public Task {
public:
    void Inject(Container& container) override;

protected:
    void DoStart() override;

private:
    Levels::ILevelsSystem* _levelsSystem = nullptr;
};

} // namespace Velmora
