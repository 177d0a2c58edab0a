/*
 * Keeps a tab's selected flag and its interactability opposite to each other, then returns the
 * concrete tab's sequence for the change of looks.
 */
#include "ui/framework/TabButton.h"

#include "engine/tweens/Tweens.h"

namespace Velmora::UI {

Sequence TabButton::Select()
{
    if (_isSelected) {
        return GetTweens().Create();
    }
    _isSelected = true;
    SetInteractable(false);
    return SelectInternal();
}

Sequence TabButton::Unselect()
{
    _isSelected = false;
    SetInteractable(true);
    return UnselectInternal();
}

void TabButton::OnClickInvoke()
{
    BaseButton::OnClickInvoke();
    onSelected(*this);
}

} // namespace Velmora::UI
