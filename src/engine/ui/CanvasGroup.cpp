/*
 * Walks from an object up through its parents: one active group that is switched off, on the
 * object itself or above it, is enough to refuse; without groups the answer is yes.
 */
#include "engine/ui/CanvasGroup.h"

#include "engine/scene/SceneObject.h"

namespace Velmora {

bool CanvasGroup::IsInteractable(const SceneObject& object)
{
    for (const SceneObject* member = &object; member; member = member->Parent()) {
        const auto* group = member->Get<CanvasGroup>();
        if (group && group->IsActive() && !group->IsInteractable()) {
            return false;
        }
    }
    return true;
}

} // namespace Velmora
