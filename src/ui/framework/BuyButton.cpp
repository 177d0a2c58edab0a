/*
 * Ties a button's look, sound and click to whether its costs can be paid. SetData stores the costs
 * and refreshes the look once, while a click asks the currencies again, so the outcome follows the
 * balance at that moment and not the colours on show. The repeatable button feeds the same click
 * path from OnUpdate while it is held, and thins out effects and sounds with timers of its own.
 * Inject must come before SetData with any costs, since the check goes through the currencies
 * system.
 */
#include "ui/framework/BuyButton.h"

#include <algorithm>

#include "economy/currencies/CurrenciesPorts.h"
#include "engine/base/Container.h"
#include "engine/scene/SceneObject.h"
#include "engine/tweens/Tweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Velmora::UI {

void BuyButton::Describe(Fields& fields)
{
    BaseButton::Describe(fields);
    fields("_resourceWidgets", _resourceWidgets)("_hasNoEnoughResourcesEvent", _hasNoEnoughResourcesEvent);
    fields("_changeBackground", _changeBackground);
    fields("_enoughBackgroundSprite", _enoughBackgroundSprite);
    fields("_notEnoughBackgroundSprite", _notEnoughBackgroundSprite);
    fields("_enoughBackgroundColor", _enoughBackgroundColor);
    fields("_notEnoughBackgroundColor", _notEnoughBackgroundColor);
    fields("_enoughBackgroundMaterial", _enoughBackgroundMaterial);
    fields("_notEnoughBackgroundMaterial", _notEnoughBackgroundMaterial);
    fields("_infoLabel", _infoLabel)("_changeInfo", _changeInfo);
    fields("_enoughInfoLabelColor", _enoughInfoLabelColor);
    fields("_notEnoughInfoLabelColor", _notEnoughInfoLabelColor);
}

void BuyButton::Inject(Container& container)
{
    BaseButton::Inject(container);
    container.Fill(_currenciesSystem);
}

bool BuyButton::HasEnoughResources() const
{
    // Without costs the answer is true, and the currencies system is not touched.
    return std::all_of(_costs.begin(), _costs.end(), [this](const ResourceCost& cost) {
        return _currenciesSystem->HasEnough(cost.id, cost.amount);
    });
}

bool BuyButton::IsFree() const
{
    // An empty list sums to 0 and counts as free.
    double sum = 0;
    for (const ResourceCost& cost : _costs) {
        sum += cost.amount;
    }
    return sum <= 0;
}

void BuyButton::SetData(std::vector<ResourceCost> costs)
{
    _costs = std::move(costs);
    const bool hasEnough = HasEnoughResources();
    // With the event on, the button stays pressable without funds, since onClickNoResources could
    // not fire otherwise.
    SetInteractable(_hasNoEnoughResourcesEvent || hasEnough);
    if (_background && _changeBackground) {
        RefreshBackground(hasEnough);
    }
    if (_infoLabel && _changeInfo) {
        _infoLabel->SetColor(hasEnough ? _enoughInfoLabelColor : _notEnoughInfoLabelColor);
    }
    RefreshResources();
}

void BuyButton::RefreshBackground(bool hasEnough)
{
    // A button may differ in its colour alone.
    if (const auto& sprite = hasEnough ? _enoughBackgroundSprite : _notEnoughBackgroundSprite) {
        _background->SetSprite(sprite);
    }
    // Unlike the sprite, the material is set even when it is empty, so one state's material does
    // not linger in the other.
    _background->SetMaterial(hasEnough ? _enoughBackgroundMaterial : _notEnoughBackgroundMaterial);
    SetColorBackground(hasEnough ? _enoughBackgroundColor : _notEnoughBackgroundColor);
}

void BuyButton::RefreshResources()
{
    // Widgets beyond the costs are switched off: with three widgets and two costs the third
    // disappears. Costs beyond the widgets are not shown but still have to be paid.
    for (std::size_t i = 0; i < _resourceWidgets.size(); ++i) {
        ResourceWidget& widget = *_resourceWidgets[i];
        widget.Object().SetActive(i < _costs.size());
        if (i < _costs.size()) {
            widget.SetData(_costs[i]);
            widget.Refresh();
        }
    }
}

void BuyButton::ShowClickFxFeedback()
{
    if (HasEnoughResources()) {
        BaseButton::ShowClickFxFeedback();
    }
}

void BuyButton::PlaySound()
{
    if (HasEnoughResources()) {
        BaseButton::PlaySound();
    } else {
        PlayDefaultClick();
    }
}

void BuyButton::OnClickInvoke()
{
    if (HasEnoughResources()) {
        onClick();
    } else {
        onClickNoResources();
    }
}

// ---- while it is held

void BuyButtonRepeatable::Describe(Fields& fields)
{
    BuyButton::Describe(fields);
    // The clock adds its fields straight to the button's own list, not as a nested record.
    _clicks.Describe(fields);
    fields("_clickFxMinDelay", _clickFxMinDelay)("_clickSoundMinDelay", _clickSoundMinDelay);
}

void BuyButtonRepeatable::StartClick()
{
    // Clock and timers are reset before the base starts the press, so whatever it triggers at once
    // already counts from the new press.
    _clicks.Start();
    _timeLastClickFx = _timeLastClickSound = 0;
    BuyButton::StartClick();
}

void BuyButtonRepeatable::OnUpdate(float deltaTime)
{
    BuyButton::OnUpdate(deltaTime);
    if (!IsPressedDown()) {
        return;
    }
    // SetData can switch the button off in the middle of a press, when the money runs out and the
    // event is off; the press must end then.
    if (!Interactable()) {
        CancelPress();
    } else if (IsPointerInside() && !IsDragging() && _clicks.IsDue(Now(), TimeLastClick())) {
        DetectClick();
        // The previous pulse is completed first, so a new one does not start from a half-changed
        // look.
        ShowClickDownAnimation(_clickSequence.Renew(GetTweens(), Previous::Complete));
    }
}

bool BuyButtonRepeatable::IsDue(float& last, float minDelay) const
{
    // A refused call leaves the last time alone, or fast clicks would put off the next one
    // forever. With a delay of 0.07 and a last time of 1.00, a call at 1.05 is refused and one at
    // 1.08 passes and becomes the new last time.
    const bool isDue = Now() >= last + minDelay;
    last = isDue ? Now() : last;
    return isDue;
}

void BuyButtonRepeatable::ShowClickFxFeedback()
{
    // The funds are asked first, so a click that can't be paid does not use up the delay.
    if (HasEnoughResources() && IsDue(_timeLastClickFx, _clickFxMinDelay)) {
        BuyButton::ShowClickFxFeedback();
    }
}

void BuyButtonRepeatable::PlaySound()
{
    if (IsDue(_timeLastClickSound, _clickSoundMinDelay)) {
        BuyButton::PlaySound();
    }
}

void BuyButtonRepeatable::ShowClickDownAnimation(const Sequence& sequence)
{
    // There and back: one pulse for each click.
    Pulse(sequence, _clicks.ClickDelay());
}

} // namespace Velmora::UI
