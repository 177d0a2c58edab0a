/*
 * Shows the end-of-level object and tells the caller when its animation is done. Play stores the
 * callback and activates the object; of the two operations offered by name, one runs the callback
 * and the other hides the object.
 */
#include "world/exterior/EndLevelAnimationController.h"

#include <utility>

#include "engine/scene/Operations.h"
#include "engine/scene/SceneObject.h"

namespace Velmora::Exterior {

void EndLevelAnimationController::Play(Callback<void()> onComplete)
{
    _onComplete = std::move(onComplete);
    Object().SetActive(true);
}

void EndLevelAnimationController::Offer(Operations& operations)
{
    operations("OnEndLevelAnimationCompleted", this,
               &EndLevelAnimationController::OnEndLevelAnimationCompleted);
    operations("OnEndLevelAnimationFinished", this,
               &EndLevelAnimationController::OnEndLevelAnimationFinished);
}

void EndLevelAnimationController::OnEndLevelAnimationCompleted()
{
    // Empties the member before the call, so a callback that calls Play again does not lose the
    // new one.
    std::exchange(_onComplete, {})();
}

void EndLevelAnimationController::OnEndLevelAnimationFinished()
{
    Object().SetActive(false);
}

} // namespace Velmora::Exterior
