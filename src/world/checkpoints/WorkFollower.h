#pragma once

#include "engine/base/Container.h"

namespace Velmora {
class Input;
}
namespace Velmora::Obstacles {
struct IObstacleController;
struct IObstaclesSystem;
} // namespace Velmora::Obstacles
namespace Velmora::Overlay {
struct IGameElementsWidgetService;
}
namespace Velmora::Pointers {
struct IStandingHands;
}
namespace Velmora::Tutorials {
struct ITutorialsSystem;
}
namespace Velmora::UI {
class OstUISystem;
}

namespace Velmora::Checkpoints {

class CheckpointsUseCases;

/// Leads the view on when the last thing to do in sight is done, and to the lift as soon as it is repaired.
class WorkFollower : public ITickable {
public:
    void Inject(Container& container);
    /// Something has been cleared away. Where the player doesn't look, it changes nothing for him.
    void OnCleared(const Obstacles::IObstacleController& obstacle);
    void OnLiftRepaired() { _isLiftDue = true; }
    void Tick(float deltaTime) override;

private:
    /// With nothing but the building before him, and no finger on it.
    bool IsPlayerFree() const;
    bool IsWorkInView() const;

    bool _isDue = false;
    bool _isLiftDue = false;
    CheckpointsUseCases* _checkpointsUseCases = nullptr;
    Input* _input = nullptr;
    Obstacles::IObstaclesSystem* _obstaclesSystem = nullptr;
    Overlay::IGameElementsWidgetService* _gameElementsWidgetService = nullptr;
    Pointers::IStandingHands* _standingHands = nullptr;
    Tutorials::ITutorialsSystem* _tutorialsSystem = nullptr;
    UI::OstUISystem* _uiSystem = nullptr;
};

} // namespace Velmora::Checkpoints
