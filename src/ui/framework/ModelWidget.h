#pragma once

#include <type_traits>
#include <utility>

#include "ui/framework/BaseWidget.h"

namespace Velmora::UI {

/// A widget that shows something: a number, a small record, or a pointer to a model that its owner keeps
/// alive while it is shown.
template <class MODEL>
class ModelWidget : public BaseWidget {
public:
    const MODEL& Model() const { return _model; }
    /// Does not refresh: the owner does, also whenever the model has changed.
    void SetData(MODEL model)
    {
        _model = std::move(model);
        SetDataInternal(_model);
    }
    /// Shows the model again; nothing without one.
    void Refresh()
    {
        if constexpr (std::is_pointer_v<MODEL>) {
            if (!_model) {
                return;
            }
        }
        RefreshInternal();
    }

protected:
    virtual void SetDataInternal(const MODEL&) {}
    virtual void RefreshInternal() {}

    MODEL _model{};
};

/// A widget that also tells its owner what the player does with it:
///
///     on(_button, &BaseButton::onClick, {_listener, &IShelfListener::OnTaken});
template <class MODEL, class LISTENER>
class ListenedWidget : public ModelWidget<MODEL> {
public:
    void SetListener(LISTENER* listener)
    {
        _listener = listener;
        this->RenewSubscriptions();
        SetListenerInternal(listener);
    }

protected:
    virtual void SetListenerInternal(LISTENER*) {}

    LISTENER* _listener = nullptr;
};

} // namespace Velmora::UI
