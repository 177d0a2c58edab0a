#pragma once

#include "kernel/tasks/Task.h"

namespace Velmora::Overlay {
struct IGameElementsWidget;
}

namespace Velmora::UI {

class OstUISystem;

/// Boot task: gives the player the main menu and the counters, then the bubbles over the building.
class TaskShowMainMenu : public Task {
public:
    void Inject(Container& container) override;

private:
    void DoStart() override;

    OstUISystem* _uiSystem = nullptr;
    Overlay::IGameElementsWidget* _gameElementsWidget = nullptr;
};

} // namespace Velmora::UI
