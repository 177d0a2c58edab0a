#pragma once

#include <string_view>
#include <vector>

#include "engine/tweens/Sequence.h"
#include "ui/framework/BaseWidget.h"

namespace Velmora {
class Canvas;
class CanvasGroup;
} // namespace Velmora

namespace Velmora::UI {

class CurrencyWidget;
class OstUISystem;

/// The counters at the top of the screen. Every amount that is granted flies to one of them.
class HeaderWidget : public BaseWidget {
public:
    /// False as soon as it begins to go.
    bool IsVisible() const { return _isVisible; }
    /// Only takes its new place when it is there already.
    Sequence Show(int sortingOrder);
    Sequence Hide();
    /// Negative: the default.
    void ChangeSortingOrder(int sortingOrder);
    /// Just above the main menu.
    int DeafaultSortingOrder() const;

    void Refresh();
    void RefreshCurrency(std::string_view currencyType);
    /// Where icons of the currency fly to; none when no counter shows it.
    SceneObject* GetTargetForParticle(std::string_view currencyType) const;

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;

protected:
    void InitializeInternal() override { Refresh(); }

private:
    CurrencyWidget* Find(std::string_view currencyType) const;
    Sequence FadeTo(float alpha);

    OstUISystem* _uiSystem = nullptr;
    Ref<Canvas> _canvas;
    Ref<CanvasGroup> _canvasGroup;
    std::vector<Ref<CurrencyWidget>> _currencyWidgets;
    SequenceSlot _sequence;
    bool _isVisible = false;
};

} // namespace Velmora::UI
