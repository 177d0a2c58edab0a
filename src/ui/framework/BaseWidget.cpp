#include "ui/framework/BaseWidget.h"

namespace Velmora::UI {

void BaseWidget::Initialize()
{
    _timeElapsed = 0;
    InitializeInternal();
    SubscribeToEvents();
}

void BaseWidget::Dispose()
{
    UnSubscribeToEvents();
    DisposeInternal();
}

void BaseWidget::SubscribeToEvents()
{
    UnSubscribeToEvents();
    SubscribeToEventsInternal();
    _isSubscribedToEvents = true;
}

void BaseWidget::UnSubscribeToEvents()
{
    if (_isSubscribedToEvents) {
        UnSubscribeToEventsInternal();
        _isSubscribedToEvents = false;
    }
}

void BaseWidget::Tick(float deltaTime)
{
    _timeElapsed += deltaTime;
    TickInternal(deltaTime);
}

} // namespace Velmora::UI
