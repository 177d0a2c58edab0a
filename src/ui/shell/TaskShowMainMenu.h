#pragma once

#include "kernel/tasks/Task.h"

namespace Velmora::UI {

class OstUISystem;

/// Boot task: gives the player the main menu and the counters, and is done when both are there.
class TaskShowMainMenu : public Task {
public:
    void Inject(Container& container) override;

private:
    void DoStart() override;

    OstUISystem* _uiSystem = nullptr;
};

} // namespace Velmora::UI
