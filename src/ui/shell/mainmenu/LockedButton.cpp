#include "ui/shell/mainmenu/LockedButton.h"

#include "engine/SceneObject.h"
#include "engine/Tweens.h"

namespace Velmora::UI {

void LockedButton::Describe(Fields& fields)
{
    BaseButton::Describe(fields);
    fields.Required("_lockIcon", _lockIcon).Required("_icon", _icon);
}

void LockedButton::OnPointerDown(PointerEvent& event)
{
    BaseButton::OnPointerDown(event);
    if (Interactable()) {
        return;
    }
    const Sequence rattle = _rattle.Renew(GetTweens(), Previous::Kill);
    for (const float angle : {16.0f, -14.0f, 10.0f, -6.0f, 0.0f}) {
        rattle.Append(TweenTo(*_lockIcon, &SceneObject::LocalAngles, &SceneObject::SetLocalAngles,
                              Vec3{0, 0, angle}, 0.06f));
    }
}

void LockedButton::OnInteractableSet()
{
    BaseButton::OnInteractableSet();
    _lockIcon->SetActive(!Interactable());
    _icon->SetActive(Interactable());
}

} // namespace Velmora::UI
