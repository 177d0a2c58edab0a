#pragma once

#include <vector>

#include "engine/scene/Component.h"
#include "ui/framework/Subscriptions.h"

namespace Velmora::UI {

class BaseWidget;

/// The widgets that a menu or a larger widget drives: they live, tick and end with it.
class OwnedWidgets {
public:
    /// Initializes the widgets; nothing where the scene has none.
    template <class... Widgets>
    void Add(const Ref<Widgets>&... widgets)
    {
        (Add(widgets.Get()), ...);
    }
    void Add(BaseWidget* widget);
    void Tick(float deltaTime) const;
    void Dispose();

private:
    std::vector<Ref<BaseWidget>> _widgets;
};

/// A piece of a menu: a counter, a button, a card, a list. It does nothing by itself: its owner initializes,
/// ticks and disposes it, as often as it likes.
class BaseWidget : public Component {
public:
    static constexpr bool isFlat = true;

    void Initialize();
    void Dispose();
    void SubscribeToEvents();
    void UnSubscribeToEvents();
    void Tick(float deltaTime);
    /// Seconds of ticks since it was last initialized.
    float TimeElapsed() const { return _timeElapsed; }

protected:
    // For concrete widgets.
    virtual void InitializeInternal() {}
    virtual void DisposeInternal() {}
    /// What is subscribed here ends by itself.
    virtual void SubscribeToEventsInternal(Subscriptions&) {}
    virtual void TickInternal(float) {}

    /// When that depends on something that has changed.
    void RenewSubscriptions();

    /// For the widgets that it is made of.
    OwnedWidgets _owned;

private:
    Subscriptions _subscriptions;
    bool _isSubscribedToEvents = false;
    float _timeElapsed = 0;
};

} // namespace Velmora::UI
