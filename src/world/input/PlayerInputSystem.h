/*
 * Declares an input system that tracks one finger between ticks and reports swipes and slides to
 * an emitter service. Swipes and pans have a switch each, and the drag flag chooses between
 * following the finger and scrolling at the edges.
 */
#pragma once

#include "world/input/PlayerInputPorts.h"

namespace Velmora {
class Container;
class Input;
class PointerEvents;
class Screen;
} // namespace Velmora

namespace Velmora::PlayerInput {

class PlayerInputSystem : public IPlayerInputSystem {
public:
    void Inject(Container& container);

    bool IsPlayerPanning() const override { return _isPlayerPanning; }
    void Initialize() override;
    void Dispose() override;
    void Tick(float deltaTime) override;
    void SetPlayerIsDraging(bool isDraging) override;
    void EnablePlayerController() override { _isPlayerControllerEnabled = true; }
    void DisablePlayerController() override { _isPlayerControllerEnabled = false; }
    void EnableCameraController() override { _isCameraControllerEnabled = true; }
    void DisableCameraController() override { _isCameraControllerEnabled = false; }
    bool IsInputOutsideUI() const override;

private:
    // In pixels; a way has to be longer than this to count.
    static constexpr float MIN_SWIPE_DISTANCE = 400;
    static constexpr float PAN_SPEED = 0.4f;
    // Per second, while something is held at an edge.
    static constexpr float AUTO_MOVE_SPEED = 300;

    void HandleSwipe();
    void DetectSwipe(Vec2 end);
    void PanCamera();
    /// Something carried to the upper or lower edge takes the view along.
    void PanAtEdges(float deltaTime);

    Input* _input = nullptr;
    PointerEvents* _pointerEvents = nullptr;
    Screen* _screen = nullptr;
    IPlayerInputEmitterService* _emitterService = nullptr;
    // Set on the press, read on the release.
    Vec2 _startTouchPosition;
    Vec2 _lastFrameMousePosition;
    // Heights in pixels, computed in Initialize from the screen's size; PanAtEdges compares the
    // pointer with them.
    float _screenBottomThreshold = 0;
    float _screenTopThreshold = 0;
    bool _isPlayerDraging = false;
    /// The finger that lets something go has not swiped.
    bool _swipeBlocked = false;
    bool _isPlayerPanning = false;
    // Independent of each other: pans go on while swipes are off, and the reverse.
    bool _isPlayerControllerEnabled = true;
    bool _isCameraControllerEnabled = true;
};

} // namespace Velmora::PlayerInput
