#include "ui/framework/BaseWidget.h"

namespace Velmora::UI {

void OwnedWidgets::Add(BaseWidget* widget)
{
    if (widget) {
        widget->Initialize();
        _widgets.push_back(widget);
    }
}

void OwnedWidgets::Tick(float deltaTime) const
{
    for (const Ref<BaseWidget>& widget : _widgets) {
        if (widget) {
            widget->Tick(deltaTime);
        }
    }
}

void OwnedWidgets::Dispose()
{
    for (const Ref<BaseWidget>& widget : std::exchange(_widgets, {})) {
        if (widget) {
            widget->Dispose();
        }
    }
}

void BaseWidget::Initialize()
{
    _owned.Dispose();
    _timeElapsed = 0;
    InitializeInternal();
    SubscribeToEvents();
}

void BaseWidget::Dispose()
{
    UnSubscribeToEvents();
    DisposeInternal();
    _owned.Dispose();
}

void BaseWidget::SubscribeToEvents()
{
    UnSubscribeToEvents();
    SubscribeToEventsInternal(_subscriptions);
    _isSubscribedToEvents = true;
}

void BaseWidget::UnSubscribeToEvents()
{
    _subscriptions.Clear();
    _isSubscribedToEvents = false;
}

void BaseWidget::RenewSubscriptions()
{
    if (_isSubscribedToEvents) {
        SubscribeToEvents();
    }
}

void BaseWidget::Tick(float deltaTime)
{
    _timeElapsed += deltaTime;
    TickInternal(deltaTime);
    _owned.Tick(deltaTime);
}

} // namespace Velmora::UI
