#pragma once

#include "engine/base/Math.h"

namespace Velmora::PlayerInput {

// ---- what the player's input offers

/// Turns the finger on the building into pans and swipes.
struct IPlayerInputSystem {
    virtual ~IPlayerInputSystem() = default;
    /// Stays true until the finger is lifted: a tap must not follow a pan.
    virtual bool IsPlayerPanning() const = 0;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    virtual void Tick(float deltaTime) = 0;
    /// While something is carried, the view moves only near the edges of the screen.
    virtual void SetPlayerIsDraging(bool isDraging) = 0;
    /// It has something else to do, and moves no view until it leaves.
    virtual void KeepFinger() = 0;
    /// Swipes.
    virtual void EnablePlayerController() = 0;
    virtual void DisablePlayerController() = 0;
    /// Pans.
    virtual void EnableCameraController() = 0;
    virtual void DisableCameraController() = 0;
    virtual bool IsInputOutsideUI() const = 0;
};

// ---- what the player's input needs

struct IPlayerInputEmitterService {
    virtual ~IPlayerInputEmitterService() = default;
    virtual void OnSwipeUp() = 0;
    virtual void OnSwipeDown() = 0;
    /// Where on the screen it began.
    virtual void OnSwipeLeft(Vec2 startPosition) = 0;
    virtual void OnSwipeRight(Vec2 startPosition) = 0;
    virtual void OnSlide(Vec2 delta) = 0;
};

} // namespace Velmora::PlayerInput
