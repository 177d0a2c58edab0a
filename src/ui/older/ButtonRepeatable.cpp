/*
 * Clicks again and again while the button is held: `StartClick` starts the repeat clock, and
 * `OnUpdate` asks it whether the next click is due.
 */
#include "ui/older/ButtonRepeatable.h"

namespace Velmora::Older {

void ButtonRepeatable::Describe(Fields& fields)
{
    ButtonBase::Describe(fields);
    _clicks.Describe(fields);
    fields("_clickFxMinDelay", _clickFxMinDelay);
}

void ButtonRepeatable::StartClick()
{
    _clicks.Start();
    _timeLastClickFx = 0;
    ButtonBase::StartClick();
}

void ButtonRepeatable::OnUpdate(float)
{
    if (!IsPressedDown()) {
        return;
    }
    if (!Interactable()) {
        Cancel();
    } else if (IsPointerInside() && _clicks.IsDue(Now(), TimeLastClick())) {
        OnClickDetected();
    }
}

void ButtonRepeatable::ShowClickAnimation()
{
    ScaleTo(0.95f, {EasingKind::Flash, 2}, _clicks.ClickDelay());
    // Effects may skip clicks: with clicks at 1.00, 1.03, 1.06 and 1.09, they play at 1.00 and
    // 1.09.
    if (Now() >= _timeLastClickFx + _clickFxMinDelay) {
        _timeLastClickFx = Now();
        PlayClickFx();
    }
}

} // namespace Velmora::Older
