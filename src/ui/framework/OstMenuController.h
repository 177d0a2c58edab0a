#pragma once

#include <memory>

#include "ui/framework/MenuController.h"

namespace Velmora::UI {

/// A menu with a model, made anew whenever it opens, and with a view that reports to it:
///
///     class ShopController : public OstMenuController<ShopView, IShopModel, IShopListener>
///
/// It implements the listener's interface itself.
template <class VIEW, class MODEL, class VIEW_LISTENER>
class OstMenuController : public MenuController, public VIEW_LISTENER {
public:
    VIEW& CastedView() const { return static_cast<VIEW&>(View()); }

protected:
    virtual std::unique_ptr<MODEL> CreateModel() = 0;

private:
    void ConnectView() final
    {
        CastedView().SetListener(this);
        CastedView().SetModel(CreateModel());
    }
    void DisconnectView() final { CastedView().RemoveListener(this); }
};

} // namespace Velmora::UI
