#pragma once

#include <algorithm>
#include <concepts>
#include <iterator>
#include <memory>
#include <ranges>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "kernel/pools/InternalPool.h"
#include "ui/framework/WidgetWithStates.h"

namespace Velmora::UI {

/// Shows a widget for each model of a list, all copies of one template. They tick with the pool; whoever owns
/// it refreshes them. A widget must not add or remove others of its pool while that happens.
template <class WIDGET, class MODEL = int, class LISTENER = NoListener>
class WidgetPool : public BaseWidget {
public:
    /// In the order in which they were added.
    const std::vector<WIDGET*>& Widgets() const { return _widgets; }
    /// Widgets spawned before keep the listener that they have.
    void SetListener(LISTENER* listener) { _listener = listener; }

    template <class Models>
    void SpawnWidgets(const Models& models)
    {
        for (const auto& model : models) {
            SpawnWidget(model);
        }
        SpawnWidgetsInternal();
    }
    /// For widgets that only know their place: the models are 0, 1, 2 …
    void SpawnWidgets(int widgetsAmount) requires std::same_as<MODEL, int>
    {
        if (widgetsAmount < 0) {
            throw std::invalid_argument("A pool can't show " + std::to_string(widgetsAmount) + " widgets");
        }
        SpawnWidgets(std::views::iota(0, widgetsAmount));
    }
    WIDGET& SpawnWidget(MODEL model)
    {
        WIDGET& widget = _pool->Spawn();
        widget.Initialize();
        widget.SetData(std::move(model));
        if constexpr (!std::is_same_v<LISTENER, NoListener>) {
            widget.SetListener(_listener);
        }
        _widgets.push_back(&widget);
        SpawnWidgetInternal(widget);
        return widget;
    }
    void DespawnWidget(WIDGET& widget)
    {
        widget.Dispose();
        _pool->Despawn(widget);
        std::erase(_widgets, &widget);
    }
    void DespawnWidgets()
    {
        while (!_widgets.empty()) {
            DespawnWidget(*_widgets.back());
        }
        DespawnWidgetsInternal();
    }
    /// Makes the widgets those of the list: new ones for what is new, none for what is gone, and all show
    /// their models anew. A widget says by `Shows(model)` whether the model is its own, in whatever state by
    /// now.
    template <class Models>
    void Sync(const Models& models)
    {
        std::ptrdiff_t count = 0;
        for (const auto& model : models) {
            const auto place = _widgets.begin() + count++;
            // Mostly nothing has come or gone, and the first one is right.
            const auto found = std::find_if(place, _widgets.end(),
                                            [&](const WIDGET* widget) { return widget->Shows(model); });
            if (found != _widgets.end()) {
                (*found)->SetData(model);
                std::rotate(place, found, found + 1);
            } else {
                SpawnWidget(model);
                std::rotate(_widgets.begin() + count - 1, _widgets.end() - 1, _widgets.end());
            }
        }
        while (std::ssize(_widgets) > count) {
            DespawnWidget(*_widgets.back());
        }
        RefreshWidgets();
    }
    void RefreshWidgets()
    {
        for (WIDGET* widget : _widgets) {
            widget->Refresh();
        }
    }

    void Describe(Fields& fields) override
    {
        fields.Required("_template", _template)("_container", _container)("_initialSize", _initialSize);
    }

protected:
    /// After all of a list are there.
    virtual void SpawnWidgetsInternal() {}
    virtual void DespawnWidgetsInternal() {}
    /// After each one, which has its model and listener by then.
    virtual void SpawnWidgetInternal(WIDGET&) {}

    void InitializeInternal() override
    {
        SceneObject& container = _container ? *_container : this->Object();
        _widgets.clear();
        _pool = std::make_unique<InternalPool<WIDGET>>(*_template, container, _initialSize);
    }
    void DisposeInternal() override
    {
        if (_pool) {
            DespawnWidgets();
            _pool->Dispose();
        }
    }
    bool OwnsFields() const override { return false; }
    void TickInternal(float deltaTime) override
    {
        for (WIDGET* widget : _widgets) {
            widget->Tick(deltaTime);
        }
    }

private:
    Ref<WIDGET> _template;
    /// What the widgets lie in: the pool's own object, unless the scene names another.
    Ref<SceneObject> _container;
    int _initialSize = 3;
    std::unique_ptr<InternalPool<WIDGET>> _pool;
    std::vector<WIDGET*> _widgets;
    LISTENER* _listener = nullptr;
};

} // namespace Velmora::UI
