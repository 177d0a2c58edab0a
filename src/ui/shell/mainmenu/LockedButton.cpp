#include "ui/shell/mainmenu/LockedButton.h"

#include "engine/SceneObject.h"
#include "engine/Tweens.h"
#include "ui/framework/UIAnimations.h"

namespace Velmora::UI {

void LockedButton::Describe(Fields& fields)
{
    BaseButton::Describe(fields);
    fields.Required("_lockIcon", _lockIcon).Required("_icon", _icon);
}

void LockedButton::OnPointerDown(PointerEvent& event)
{
    BaseButton::OnPointerDown(event);
    if (!Interactable()) {
        UIAnimations::Rattle(_rattle.Renew(GetTweens(), Previous::Kill), *_lockIcon);
    }
}

void LockedButton::OnInteractableSet()
{
    BaseButton::OnInteractableSet();
    _lockIcon->SetActive(!Interactable());
    _icon->SetActive(Interactable());
}

} // namespace Velmora::UI
