/*
 * Puts a bubble at the screen point that belongs to a world position and fills its bar, price,
 * amount and button. The point is worked out once in each Show, so whoever moves the element or
 * the view has to call Show again. A click passes the id kept by the last Show to the listener.
 */
#include "world/overlay/ElementBubble.h"

#include "engine/base/Container.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "ui/framework/BaseButton.h"
#include "ui/framework/NumberFormatPorts.h"
#include "ui/shell/ShellPorts.h"

namespace Velmora::Overlay {

void ElementBubble::Describe(Fields& fields)
{
    fields("_bar", _bar)("_label", _label)("_amountBadge", _amountBadge)("_amountLabel", _amountLabel);
    fields("_button", _button);
}

void ElementBubble::Inject(Container& container)
{
    container.Fill(_numberFormat, _worldToUIService);
}

void ElementBubble::SubscribeToEventsInternal(UI::Subscriptions& on)
{
    on(_button, &UI::BaseButton::onClick, {this, &ElementBubble::OnButtonClicked});
}

void ElementBubble::Show(const std::string& elementId, Vec3 worldPosition)
{
    _elementId = elementId;
    const Vec2 pixel = _worldToUIService->ConvertToScreenSpaceUiPosition(worldPosition);
    Object().SetPosition({pixel.x, pixel.y, 0});
    Object().SetActive(true);
}

void ElementBubble::Hide()
{
    _elementId.clear();
    Object().SetActive(false);
}

void ElementBubble::SetProgress(float progress)
{
    _bar->SetNormalizedValue(progress);
}

void ElementBubble::SetPrice(double money)
{
    // Most frames change nothing, and a text costs more than all the rest here.
    if (money != _shownPrice) {
        // The remembered price starts at -1, so a first price of 0 is still written.
        _shownPrice = money;
        _label->SetText(_numberFormat->ToResourceValue(money, "money"));
    }
}

void ElementBubble::SetAmount(int amount)
{
    // An amount of 2 shows the badge with "+2"; 1 and less hide it.
    _amountBadge->SetActive(amount > 1);
    _amountLabel->SetText("+" + std::to_string(amount));
}

void ElementBubble::SetInteractable(bool isInteractable)
{
    if (_button->Interactable() != isInteractable) {
        _button->SetInteractable(isInteractable);
    }
}

} // namespace Velmora::Overlay
