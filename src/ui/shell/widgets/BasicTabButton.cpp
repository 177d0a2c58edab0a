/*
 * Swaps a tab's two sets of objects on selection and lets the button appear or disappear with its
 * section.
 */
#include "ui/shell/widgets/BasicTabButton.h"

#include "engine/scene/SceneObject.h"
#include "engine/tweens/Tweens.h"
#include "ui/framework/ElementVisibilityComponent.h"

namespace Velmora::UI {

void BasicTabButton::Describe(Fields& fields)
{
    TabButton::Describe(fields);
    fields("_selectedElements", _selectedElements)("_unselectedElements", _unselectedElements);
}

void BasicTabButton::RefreshVisibility()
{
    // The button hides only if the section has the component and it reports not visible; with no
    // section or no component it stays shown.
    const auto* visibility = _section ? _section->Get<ElementVisibilityComponent>() : nullptr;
    Object().SetActive(!visibility || visibility->IsVisible());
}

Sequence BasicTabButton::ShowAsSelected(bool isSelected)
{
    // The swap runs when the sequence reaches the callback, not during this call, so isSelected is
    // captured by value.
    return GetTweens().Create().AppendCallback(
        {this, [this, isSelected] {
             for (const Ref<SceneObject>& element : _selectedElements) {
                 element->SetActive(isSelected);
             }
             for (const Ref<SceneObject>& element : _unselectedElements) {
                 element->SetActive(!isSelected);
             }
         }});
}

} // namespace Velmora::UI
