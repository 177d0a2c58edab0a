#pragma once

#include "engine/base/Event.h"
#include "engine/tweens/Sequence.h"
#include "ui/framework/BaseWidget.h"

namespace Velmora {
class Canvas;
class CanvasGroup;
} // namespace Velmora

namespace Velmora::UI {

class BaseButton;
class UIVisibilityAnimationBase;

/// What is seen of a menu: comes in, takes touches while nothing lies above it, goes out. It stands on one
/// object with its `MenuController`, a `Canvas` and a `CanvasGroup`. Menus that show data derive from
/// `OstMenuView`.
class MenuView : public Component {
public:
    static constexpr bool isFlat = true;

    void Initialize();
    void Dispose();

    /// The state changes when the returned sequence plays, except that it counts as transitioning from now
    /// on. Wrong requests are ignored with a warning.
    Sequence Show();
    Sequence Hide();
    /// At once, in any state. A running animation goes on.
    void ShowInstantly();
    void HideInstantly();
    bool IsVisible() const { return _isVisible; }
    bool IsTransitioning() const { return _isTransitioning; }
    bool IsShowing() const { return _isTransitioning && !_isVisible; }
    bool IsHiding() const { return _isTransitioning && _isVisible; }
    /// Seconds since it was last fully shown, ticks under other menus left out.
    float VisibleElapsedTime() const { return _visibleElapsedTime; }

    /// Buttons of the menu answer only between these two.
    void GainFocus();
    void LoseFocus();
    bool HasFocus() const { return _hasFocus; }

    void Tick(float deltaTime);
    int SortingOrder() const;
    /// Canvases below it keep their distance to it.
    void ChangeSortOrder(int order);
    /// Shows again whatever may have changed. Called whenever the menu comes to lie on top, and by others who
    /// changed something.
    virtual void Refresh() {}

    Event<> onCloseButtonClicked;

    void Describe(Fields& fields) override;

protected:
    // For concrete menus.
    /// The widgets that the fields name are ready by now.
    virtual void InitializeInternal() {}
    virtual void DisposeInternal() {}
    /// What is subscribed here ends when the menu loses focus.
    virtual void SubscribeToEventsInternal(Subscriptions&) {}
    virtual void GainFocusInternal() {}
    virtual void LoseFocusInternal() {}
    virtual void TickInternal(float) {}
    virtual void PreShow() {}
    virtual void PostShow() {}
    virtual void PreHide() {}
    virtual void PostHide() {}

    /// The widgets of the menu. Only those that no field names need to be added. They tick while it lies on
    /// top.
    OwnedWidgets _owned;

private:
    void StartShow();
    void EndShow();
    void StartHide();
    void EndHide();
    void OnCloseClicked() { onCloseButtonClicked(); }

    /// The one on the same object, unless the scene names another. Without any the menu fades.
    Ref<UIVisibilityAnimationBase> _visibilityAnimation;
    /// The first "BackButton" below, unless the scene names another; a menu may have none.
    Ref<BaseButton> _closeButton;
    Canvas* _canvas = nullptr;
    CanvasGroup* _canvasGroup = nullptr;
    Subscriptions _subscriptions;
    float _visibleElapsedTime = 0;
    bool _isInitialized = false;
    bool _isVisible = false;
    bool _isTransitioning = false;
    bool _hasFocus = false;
};

} // namespace Velmora::UI
