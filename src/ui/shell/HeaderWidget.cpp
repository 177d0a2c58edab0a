#include "ui/shell/HeaderWidget.h"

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
namespace {

constexpr float headerFadeDuration = 0.2f;

} // namespace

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
    const MenuController* menu = _uiSystem->MainMenu();
    return menu ? menu->View().SortingOrder() + 1 : _canvas->Order();
}

void HeaderWidget::ChangeSortingOrder(int sortingOrder)
{
    _canvas->SetHasOwnOrder(true);
    _canvas->SetOrder(sortingOrder < 0 ? DeafaultSortingOrder() : sortingOrder);
}

void HeaderWidget::SetVisible(bool isVisible)
{
    _isVisible = isVisible;
    Object().SetActive(isVisible);
}

Sequence HeaderWidget::Show(int sortingOrder)
{
    ChangeSortingOrder(sortingOrder);
    if (_isVisible) {
        return GetTweens().Create();
    }
    const Sequence sequence = _sequence.Renew(GetTweens(), Previous::Complete);
    _canvasGroup->SetAlpha(0);
    return sequence.AppendCallback({this, [this] { SetVisible(true); }})
        .Append(TweenTo(*_canvasGroup, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, 1, headerFadeDuration));
}

Sequence HeaderWidget::Hide()
{
    if (!_isVisible) {
        return GetTweens().Create();
    }
    const Sequence sequence = _sequence.Renew(GetTweens(), Previous::Complete);
    _canvasGroup->SetAlpha(1);
    return sequence
        .Append(TweenTo(*_canvasGroup, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, 0, headerFadeDuration))
        .AppendCallback({this, [this] { SetVisible(false); }});
}

} // namespace Velmora::UI
