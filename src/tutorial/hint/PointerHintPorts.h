#pragma once

namespace Velmora {
class SceneObject;
}

namespace Velmora::PointerHint {

/// What the hint can point at, the most urgent first.
enum class eContextualPointerHintActionId {
    EndLevelReady,
    ActivateAutomation,
    OpenWorkerBox,
    PurchaseWorker,
    UpgradeGenerator
};

// ---- what the hint offers

/// Points at the next thing to do when the player has been idle for a while.
struct IContextualPointerHintSystem {
    virtual ~IContextualPointerHintSystem() = default;
    virtual bool IsHintVisible() const = 0;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    virtual void Tick(float deltaTime) = 0;
    virtual void OnActionPerformed(eContextualPointerHintActionId actionId) = 0;
    /// Hides the hint when its action can't be done any more.
    virtual void CheckCurrentHintAvailabilty() = 0;
};

// ---- what it needs

struct IContextualPointerHintTargetsService {
    virtual ~IContextualPointerHintTargetsService() = default;
    virtual bool IsActionAvailable(eContextualPointerHintActionId actionId) const = 0;
    /// What the player would touch; none while it can't be seen.
    virtual SceneObject* GetTarget(eContextualPointerHintActionId actionId) const = 0;
    /// Something in the building that the player sees is worth more: a home to open, or somebody who sleeps
    /// beside rubble. It has a hand of its own.
    virtual bool IsOutweighed(eContextualPointerHintActionId actionId) const = 0;
};

struct IUIContextualPointerHintService {
    virtual ~IUIContextualPointerHintService() = default;
    /// And nothing lies over it.
    virtual bool IsMainMenuVisible() const = 0;
};

struct IContextualPointerLevelService {
    virtual ~IContextualPointerLevelService() = default;
    /// Later players know what to do.
    virtual bool IsWithinLevelRange() const = 0;
};

struct IContextualPointerTutorialService {
    virtual ~IContextualPointerTutorialService() = default;
    virtual bool IsTutorialRunning() const = 0;
};

} // namespace Velmora::PointerHint
