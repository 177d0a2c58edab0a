#pragma once

#include <vector>

#include "engine/base/Tracked.h"
#include "engine/scene/SceneObject.h"
#include "tutorial/hint/PointerHintPorts.h"

namespace Velmora {
class Container;
}
namespace Velmora::Pointers {
struct IScreenPointerService;
}

namespace Velmora::PointerHint {

/// Offers one action, once the player could have done it for a whole window of time.
class ContextualPointerHintActionEvaluator {
public:
    ContextualPointerHintActionEvaluator(eContextualPointerHintActionId actionId,
                                         const IContextualPointerHintTargetsService& targetsService)
        : _actionId(actionId), _targetsService(targetsService)
    {}

    eContextualPointerHintActionId ActionId() const { return _actionId; }
    bool InactivityTimerStarted() const { return _inactivityTimerStarted; }
    SceneObject* GetTarget() const { return _targetsService.GetTarget(_actionId); }
    /// A yes also ends the window.
    bool IsAvailable();
    void CheckInactivity();
    void Tick(float deltaTime);
    void ResetInactivity();
    void StopInactivity();

private:
    static constexpr float InactivityWindowSeconds = 10;

    eContextualPointerHintActionId _actionId;
    const IContextualPointerHintTargetsService& _targetsService;
    float _inactivityTimer = 0;
    bool _inactivityTimerStarted = false;
};

/// Counts the quiet seconds, and lends the hand on the screen to the most urgent action.
class ContextualPointerHintSystem : public IContextualPointerHintSystem {
public:
    void Inject(Container& container);

    bool IsHintVisible() const override { return _activeHint; }
    void Initialize() override;
    void Dispose() override;
    void Tick(float deltaTime) override;
    void OnActionPerformed(eContextualPointerHintActionId actionId) override;
    void CheckCurrentHintAvailabilty() override;

private:
    using Evaluator = ContextualPointerHintActionEvaluator;
    static constexpr float CooldownSeconds = 10;

    void ResetCooldown();
    void ShowHint(Evaluator& evaluator);
    void HideHint();

    std::vector<Evaluator> _evaluators; // the most urgent first
    Evaluator* _activeHint = nullptr;
    Ref<SceneObject> _currentTarget;
    /// The hand may have gone to somebody else meanwhile.
    int _ownShow = 0;
    float _cooldownTimer = 0;

    Pointers::IScreenPointerService* _screenPointerService = nullptr;
    IContextualPointerHintTargetsService* _targetsService = nullptr;
    IUIContextualPointerHintService* _uiService = nullptr;
    IContextualPointerLevelService* _levelService = nullptr;
    IContextualPointerTutorialService* _tutorialService = nullptr;
};

} // namespace Velmora::PointerHint
