/*
 * Switches an object on unless a condition beside it fails; without conditions it shows. The check
 * stops at the first failure, so conditions must not count on being asked.
 */
#include "ui/framework/ElementVisibilityComponent.h"

#include <algorithm>

#include "engine/scene/SceneObject.h"

namespace Velmora::UI {

bool ElementVisibilityComponent::RefreshVisibility()
{
    const auto& components = Object().Components();
    _isVisible = std::all_of(components.begin(), components.end(), [](const auto& component) {
        const auto* condition = dynamic_cast<const IElementVisibilityCondition*>(component.get());
        return !condition || condition->MeetsCondition();
    });
    Object().SetActive(_isVisible);
    return _isVisible;
}

} // namespace Velmora::UI
