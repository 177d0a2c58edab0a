#pragma once

#include <vector>

#include "engine/scene/Component.h"
#include "ui/framework/Subscriptions.h"

namespace Velmora::UI {

class BaseWidget;

/// The widgets that a menu or a larger widget drives: they live, tick and end with it. One that several name
/// belongs to the first.
class OwnedWidgets {
public:
    /// Initializes the widget, unless somebody has done so already.
    void Add(BaseWidget& widget);
    /// All that the field list names, in its order. Fields may be empty.
    void AddFields(Component& owner);
    void Tick(float deltaTime) const;
    void Dispose();

private:
    std::vector<Ref<BaseWidget>> _widgets;
};

/// A piece of a menu: a counter, a button, a card, a list. It does nothing by itself: its owner initializes,
/// ticks and disposes it, as often as it likes. It owns the widgets that its own fields name.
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
    /// The widgets that the fields name are ready by now.
    virtual void InitializeInternal() {}
    virtual void DisposeInternal() {}
    /// What is subscribed here ends by itself.
    virtual void SubscribeToEventsInternal(Subscriptions&) {}
    virtual void TickInternal(float) {}
    /// False when the fields name originals to copy.
    virtual bool OwnsFields() const { return true; }

    /// When that depends on something that has changed.
    void RenewSubscriptions();

    /// The widgets that it is made of. Only those that no field names need to be added.
    OwnedWidgets _owned;

private:
    friend class OwnedWidgets;

    Subscriptions _subscriptions;
    bool _isInitialized = false;
    bool _isSubscribedToEvents = false;
    float _timeElapsed = 0;
};

} // namespace Velmora::UI
