#pragma once

#include <memory>
#include <utility>

#include "ui/framework/MenuView.h"

namespace Velmora::UI {

/// A menu's view that shows a model and reports to a listener, its controller. Both are there from the first
/// `Refresh` that the controller asks for; others may ask earlier.
template <class MODEL, class LISTENER>
class OstMenuView : public MenuView {
public:
    MODEL* Model() const { return _model.get(); }
    void SetModel(std::unique_ptr<MODEL> model)
    {
        // Widgets show the old one until they are handed the new.
        const std::unique_ptr<MODEL> old = std::exchange(_model, std::move(model));
        SetModelInternal(_model.get());
    }
    void SetListener(LISTENER* listener)
    {
        _listener = listener;
        SetListenerInternal(listener);
    }
    void RemoveListener(const LISTENER* listener) { _listener = _listener == listener ? nullptr : _listener; }

protected:
    virtual void SetModelInternal(MODEL*) {}
    virtual void SetListenerInternal(LISTENER*) {}

    std::unique_ptr<MODEL> _model;
    LISTENER* _listener = nullptr;
};

} // namespace Velmora::UI
