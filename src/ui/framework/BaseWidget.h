#pragma once

#include "engine/Component.h"

namespace Velmora::UI {

/// A piece of a menu: a counter, a button, a card, a list. It does nothing by itself: its owner initializes,
/// ticks and disposes it, as often as it likes.
class BaseWidget : public Component {
public:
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
    virtual void SubscribeToEventsInternal() {}
    virtual void UnSubscribeToEventsInternal() {}
    virtual void TickInternal(float) {}

private:
    float _timeElapsed = 0;
    bool _isSubscribedToEvents = false;
};

} // namespace Velmora::UI
