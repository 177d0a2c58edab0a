#pragma once

namespace Velmora::PointerHint {

/// What the hint can point at, the most urgent first.
enum class eContextualPointerHintActionId {
    EndLevelReady,
    ActivateAutomation,
    OpenWorkerBox,
    PurchaseWorker,
    UpgradeGenerator
};

/// Points at the next thing to do when the player has been idle for a while.
struct IContextualPointerHintSystem {
    virtual ~IContextualPointerHintSystem() = default;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    virtual void Tick(float deltaTime) = 0;
    virtual void OnActionPerformed(eContextualPointerHintActionId actionId) = 0;
    /// Hides the hint when its action can't be done any more.
    virtual void CheckCurrentHintAvailabilty() = 0;
};

} // namespace Velmora::PointerHint
