#pragma once

#include <string>

#include "ui/framework/BaseWidget.h"

namespace Velmora {
class Label;
class Slider;
} // namespace Velmora
namespace Velmora::UI {
class BaseButton;
struct INumberFormatService;
struct IWorldToUIService;
} // namespace Velmora::UI

namespace Velmora::Overlay {

/// Hangs over one element of the building: a bar, a picture or a button.
class ElementBubble : public UI::BaseWidget {
public:
    using OnClicked = Delegate<void(const std::string& elementId)>;

    void SetListener(const OnClicked& onClicked) { _onClicked = onClicked; }
    void Show(const std::string& elementId, Vec3 worldPosition);
    void Hide();
    /// Empty while it is hidden.
    const std::string& ElementId() const { return _elementId; }
    /// From 0 to 1.
    void SetProgress(float progress);
    void SetPrice(double money);
    /// "+3" beside the text; one alone goes without saying.
    void SetAmount(int amount);
    void SetInteractable(bool isInteractable);

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;

protected:
    void SubscribeToEventsInternal(UI::Subscriptions& on) override;

private:
    void OnButtonClicked() { _onClicked(_elementId); }

    Ref<Slider> _bar;
    Ref<Label> _label;
    Ref<SceneObject> _amountBadge;
    Ref<Label> _amountLabel;
    Ref<UI::BaseButton> _button;
    OnClicked _onClicked;
    std::string _elementId;
    double _shownPrice = -1;
    UI::INumberFormatService* _numberFormat = nullptr;
    UI::IWorldToUIService* _worldToUIService = nullptr;
};

} // namespace Velmora::Overlay
