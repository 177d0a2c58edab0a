#pragma once

#include "kernel/tasks/Task.h"

namespace Velmora::Away {

struct IAwayService;

/// Boot task: plays the time forward in which the game was closed.
class TaskSimulateAway : public Task {
public:
    void Inject(Container& container) override;

private:
    void DoStart() override;

    IAwayService* _awayService = nullptr;
};

} // namespace Velmora::Away
