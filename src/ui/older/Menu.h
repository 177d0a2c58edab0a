#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/tweens/Sequence.h"
#include "ui/framework/Subscriptions.h"

namespace Velmora {
class Button;
class Canvas;
class CanvasGroup;
class Device;
} // namespace Velmora
namespace Velmora::GameData {
class GameDynamicModel;
}

namespace Velmora::Older {

/// Something that covers the screen, or a part of it, while the game's own menus are not there. Whoever owns
/// it initializes it and gives it focus: from then on its buttons answer. Its state changes while the
/// sequences of `Show` and `Hide` play, not when they are called.
class Menu : public Component {
public:
    static constexpr bool isFlat = true;
    using MenuEvent = Event<Menu&>;

    MenuEvent onShow;
    MenuEvent onHide;
    MenuEvent onCloseButtonClicked;

    /// Once; after `Dispose`, again.
    void Initialize();
    virtual void Dispose();
    void SubscribeToEvents();
    void UnSubscribeToEvents();
    void GainFocus();
    void LoseFocus();
    void Tick(float deltaTime);

    /// Ignored with a warning in the wrong state.
    Sequence Show();
    Sequence Hide();
    /// These cut short what is under way.
    void ShowInstantly();
    void HideInstantly();

    bool IsInitialized() const { return _isInitialized; }
    bool IsSubscribedToEvents() const { return _isSubscribedToEvents; }
    bool IsVisible() const { return _isVisible; }
    bool IsTransitioning() const { return _isTransitioning; }
    bool HasFocus() const { return _hasFocus; }
    /// Seconds since it was last fully shown.
    float VisibleElapsedTime() const { return _visibleElapsedTime; }

    int SortingOrder() const;
    /// Canvases and particles below it keep their distance to it.
    void ChangeSortOrder(int order);

    /// As if the player had pressed the close button.
    virtual void OnAndroidBackButtonClicked();
    void OnCloseButtonClicked() { onCloseButtonClicked(*this); }

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;

protected:
    // For concrete menus.
    virtual void InitializeInternal() {}
    virtual void DisposeInternal() {}
    /// What is subscribed here ends by itself.
    virtual void SubscribeToEventsInternal(UI::Subscriptions&) {}
    /// For whatever else a menu does only while it is in use.
    virtual void UnSubscribeToEventsInternal() {}
    /// These build only: whatever they change belongs into a step.
    virtual Sequence ShowInternal() = 0;
    virtual Sequence HideInternal() = 0;
    virtual void ShowInstantlyInternal() {}
    virtual void HideInstantlyInternal() {}
    virtual void PreShow() {}
    virtual void PostShow() {}
    virtual void PreHide() {}
    virtual void PostHide() {}
    virtual void TickInternal(float) {}
    virtual void GainFocusInternal() {}
    virtual void LoseFocusInternal() {}

    /// Fades everything that belongs to the menu; there from `Initialize` on.
    CanvasGroup& Group() const { return *_canvasGroup; }

private:
    void CutTransitionShort();
    void StartShow();
    void EndShow();
    void StartHide();
    void EndHide();

    /// A menu may have none.
    Ref<Button> closeButton;
    /// With the server's wishes for the looks of menus.
    GameData::GameDynamicModel* _gameDynamicModel = nullptr;
    Device* _device = nullptr;
    Canvas* _canvas = nullptr;
    CanvasGroup* _canvasGroup = nullptr;
    UI::Subscriptions _subscriptions;
    Sequence _transition;
    float _visibleElapsedTime = 0;
    bool _isInitialized = false;
    bool _isSubscribedToEvents = false;
    bool _isVisible = false;
    bool _isTransitioning = false;
    bool _hasFocus = false;
};

} // namespace Velmora::Older
