#pragma once

#include <functional>

#include "engine/base/Container.h"
#include "ui/mvc/View.h"

namespace Velmora::Mvc {

/// Base of the controllers that show models of kind T in views of kind R.
template <class T, class R>
class Controller : public Component, public IInitializable, public IDisposable, public IController {
public:
    using IController::FreeView;

    virtual R* Show(T* model)
    {
        R* view = ProvideView();
        view->UpdateView(model);
        return view;
    }
    R* Show(T* model, SceneObject& parent)
    {
        R* view = Show(model);
        SceneObject& object = view->Object();
        object.SetParent(&parent, Keep::LocalPlace);
        object.SetLocalPosition({});
        Vec3 upright, scale; // whichever way the parent is turned
        parent.ToWorld().Inverse().TakeApart(upright, scale);
        object.SetLocalAngles(upright);
        object.SetLocalScale({1, 1, 1});
        return view;
    }
    IUpdatableView* Show(IModel* model) override { return Show(dynamic_cast<T*>(model)); }

    virtual R* ProvideView() = 0;
    /// None when no view shows such a model.
    virtual R* Find(const std::function<bool(const T&)>& criteria) = 0;
};

} // namespace Velmora::Mvc
