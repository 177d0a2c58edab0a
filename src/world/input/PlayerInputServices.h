#pragma once

#include <optional>

#include "world/input/PlayerInputPorts.h"

namespace Velmora {
class Container;
}
namespace Velmora::Generators {
struct IGeneratorController;
struct IGeneratorsSystem;
} // namespace Velmora::Generators
namespace Velmora::Obstacles {
struct IObstaclesSystem;
}
namespace Velmora::OstCamera {
struct IOstCameraSystem;
}
namespace Velmora::Overlay {
struct IGameElementsWidgetService;
}

namespace Velmora::PlayerInput {

class PointerLook;

/// What a finger on the building does: slides move the view, a long swipe goes to look at the nearest
/// apartment on that side, and the next one returns.
class PlayerInputEmitterService : public IPlayerInputEmitterService {
public:
    void Inject(Container& container);
    void OnSwipeUp() override {}
    void OnSwipeDown() override {}
    void OnSwipeLeft(Vec2 startPosition) override { ShowNearestGenerator(startPosition, 1); }
    void OnSwipeRight(Vec2 startPosition) override { ShowNearestGenerator(startPosition, -1); }
    void OnSlide(Vec2 delta) override;

private:
    /// Towards 1, the right side, or -1, the left one. The finger pulls the building along.
    void ShowNearestGenerator(Vec2 startPosition, int side);
    const Generators::IGeneratorController* FindNearestGenerator(Vec2Int start, int side) const;
    /// The root of whatever stands there.
    std::optional<Vec2Int> FindGridPosition(Vec2 screenPosition) const;

    Generators::IGeneratorsSystem* _generatorsSystem = nullptr;
    Obstacles::IObstaclesSystem* _obstaclesSystem = nullptr;
    OstCamera::IOstCameraSystem* _cameraSystem = nullptr;
    Overlay::IGameElementsWidgetService* _gameElementsWidgetService = nullptr;
    PointerLook* _pointerLook = nullptr;
};

/// Binds the player's input.
struct PlayerInputModuleInstaller {
    static void InstallBindings(Container& container);
};

} // namespace Velmora::PlayerInput
