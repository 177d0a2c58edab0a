/*
 * Swaps the icon for a lock whenever the button's interactable state is set, so exactly one of the
 * two shows.
 */
#include "ui/shell/mainmenu/LockedButton.h"

#include "engine/scene/SceneObject.h"

namespace Velmora::UI {

void LockedButton::Describe(Fields& fields)
{
    BaseButton::Describe(fields);
    fields.Required("_lockIcon", _lockIcon).Required("_icon", _icon);
}

void LockedButton::OnInteractableSet()
{
    BaseButton::OnInteractableSet();
    _lockIcon->SetActive(!Interactable());
    _icon->SetActive(Interactable());
}

} // namespace Velmora::UI
