/*
 * Fades the header in and out and leads currency ids to their counters. _isVisible changes at the
 * call, ahead of the fade, and both directions share one sequence slot, so the latest request wins
 * and a repeated one doesn't start the fade anew.
 */
#include "ui/shell/HeaderWidget.h"

#include <utility>

#include "engine/base/Container.h"
#include "engine/scene/SceneObject.h"
#include "engine/tweens/Tweens.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "ui/framework/MenuController.h"
#include "ui/framework/MenuView.h"
#include "ui/shell/CurrencyWidget.h"
#include "ui/shell/OstUISystem.h"

namespace Velmora::UI {

void HeaderWidget::Describe(Fields& fields)
{
    fields.Required("_canvas", _canvas)
        .Required("_canvasGroup", _canvasGroup)
        .Required("_currencyWidgets", _currencyWidgets);
}

void HeaderWidget::Inject(Container& container)
{
    container.Fill(_uiSystem);
}

// ---- counters

void HeaderWidget::Refresh()
{
    for (const Ref<CurrencyWidget>& widget : _currencyWidgets) {
        widget->Refresh();
    }
}

CurrencyWidget* HeaderWidget::Find(std::string_view currencyType) const
{
    // The first counter of a currency wins; a second one with the same id would be reached only by
    // Refresh.
    for (const Ref<CurrencyWidget>& widget : _currencyWidgets) {
        if (widget->CurrencyType() == currencyType) {
            return widget.Get();
        }
    }
    return nullptr;
}

void HeaderWidget::RefreshCurrency(std::string_view currencyType)
{
    if (CurrencyWidget* widget = Find(currencyType)) {
        widget->RefreshAmountLabel();
    }
}

SceneObject* HeaderWidget::GetTargetForParticle(std::string_view currencyType) const
{
    const CurrencyWidget* widget = Find(currencyType);
    return widget ? widget->ParticleTarget() : nullptr;
}

// ---- seen or not

int HeaderWidget::DeafaultSortingOrder() const
{
    // Asked anew at each call, as the main menu's order may change. Without a main menu the canvas
    // keeps its present order.
    const MenuController* menu = _uiSystem->MainMenu();
    return menu ? menu->View().SortingOrder() + 1 : _canvas->Order();
}

void HeaderWidget::ChangeSortingOrder(int sortingOrder)
{
    _canvas->SetHasOwnOrder(true);
    // With the main menu at 10, -1 gives 11, while 0 is taken as it stands.
    _canvas->SetOrder(sortingOrder < 0 ? DeafaultSortingOrder() : sortingOrder);
}

Sequence HeaderWidget::Show(int sortingOrder)
{
    ChangeSortingOrder(sortingOrder);
    // The exchange sets the flag and tells what it was. The empty sequence lets a caller chain or
    // wait in the same way when there is nothing to fade.
    if (std::exchange(_isVisible, true)) {
        return GetTweens().Create();
    }
    Object().SetActive(true);
    return FadeTo(1);
}

Sequence HeaderWidget::Hide()
{
    if (!std::exchange(_isVisible, false)) {
        return GetTweens().Create();
    }
    // The callback is part of the fade that Show kills, so a header called back halfway isn't
    // switched off afterwards.
    return FadeTo(0).AppendCallback({this, [this] { Object().SetActive(false); }});
}

/// From where it is: it may be called back on its way out.
Sequence HeaderWidget::FadeTo(float alpha)
{
    constexpr float duration = 0.2f;
    // The duration is fixed, whatever the distance: from an alpha of 0.5 back to 1 also takes 0.2
    // seconds.
    return _sequence.Renew(GetTweens(), Previous::Kill)
        .Append(TweenTo(*_canvasGroup, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, alpha, duration));
}

} // namespace Velmora::UI
