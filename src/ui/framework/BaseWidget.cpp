/*
 * Runs the life of a widget together with the widgets it owns. Initialize walks the widget's field
 * list; a widget found there that is not yet initialized is recorded and initialized in turn, so a
 * whole tree starts from its root. Tick and Dispose go down the same recorded lists. The
 * _isInitialized flag settles ownership: the first to reach a widget keeps it until Dispose clears
 * the flag.
 */
#include "ui/framework/BaseWidget.h"

#include "engine/files/Fields.h"

namespace Velmora::UI {
namespace {

/// Finds the widgets that fields name, also in lists and records.
class NamedWidgets : public Fields {
public:
    explicit NamedWidgets(OwnedWidgets& owned) : _owned(owned) {}

protected:
    void Field(const char* name, void* value, const FieldType& type) override
    {
        if (type.reference) {
            if (auto* widget = dynamic_cast<BaseWidget*>(type.reference->get(value))) {
                _owned.Add(*widget);
            }
        } else if (type.describe) {
            // The record reports its own fields back to Field, so a widget is found however deep
            // it is nested.
            type.describe(value, *this);
        } else if (type.list) {
            for (std::size_t i = 0; i < type.list->size(value); ++i) {
                Field(name, type.list->at(value, i), *type.list->element);
            }
        }
    }

private:
    OwnedWidgets& _owned;
};

} // namespace

void OwnedWidgets::Add(BaseWidget& widget)
{
    if (!widget._isInitialized) {
        // Before it begins: one that fails halfway is disposed of, too.
        _widgets.push_back(&widget);
        widget.Initialize();
    }
}

void OwnedWidgets::AddFields(Component& owner)
{
    NamedWidgets widgets(*this);
    owner.Describe(widgets);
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
    // The list is emptied before the first Dispose, so a call that leads back here finds nothing
    // to dispose of twice.
    for (const Ref<BaseWidget>& widget : std::exchange(_widgets, {})) {
        if (widget) {
            widget->Dispose();
        }
    }
}

void BaseWidget::Initialize()
{
    // A repeated Initialize must release the old children first: with their flags still set, Add
    // would pass them over.
    _owned.Dispose();
    // Set before the fields are walked, so a child that names its owner does not initialize it
    // again.
    _isInitialized = true;
    _timeElapsed = 0;
    if (OwnsFields()) {
        _owned.AddFields(*this);
    }
    InitializeInternal();
    SubscribeToEvents();
}

void BaseWidget::Dispose()
{
    _isInitialized = false;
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
    // After Dispose this does nothing, so a late change can't revive the subscriptions.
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
