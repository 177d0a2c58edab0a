#pragma once

#include "engine/base/Errors.h"
#include "ui/mvc/Controller.h"

namespace Velmora::Mvc {

/// Shows one model at a time, always in the same view.
template <class T, class R>
class MonoController : public Controller<T, R> {
public:
    using Controller<T, R>::Show;

    void Describe(Fields& fields) override
    {
        fields("ViewTemplate", ViewTemplate)("ViewParent", ViewParent)("InitialView", InitialView);
        fields("pooledPosition", pooledPosition);
    }

    void Initialize() override
    {
        if (InitialView) {
            _view = InitialView;
        }
    }
    void Dispose() override
    {
        if (_view) {
            _view->Object().Destroy();
        }
        _view = nullptr;
    }

    R* ProvideView() override
    {
        if (!_view && !ViewTemplate) {
            throw InvalidOperationError(this->Object().Name() + " has no template for its view");
        }
        if (!_view) {
            SceneObject& parent = ViewParent ? *ViewParent : this->Object();
            _view = &parent.AddCopy(*ViewTemplate);
            _view->Object().SetPosition(pooledPosition);
            _view->Object().SetActive(true);
        }
        return _view.Get();
    }
    R* Find(const std::function<bool(const T&)>&) override { return _view.Get(); }

    bool FreeView() { return FreeView(static_cast<IUpdatableView*>(_view.Get())); }
    /// Parks the view, which shows the next model again.
    bool FreeView(IUpdatableView* view) override
    {
        if (view) {
            SceneObject& object = view->GetSceneObject();
            view->Clean();
            object.SetParent(nullptr);
            object.SetActive(false);
            object.SetPosition(pooledPosition);
        }
        return true;
    }
    bool FreeView(IModel* model) override { return _view && _view->BaseModel() == model && FreeView(); }

private:
    Ref<R> ViewTemplate;
    /// Where a new view is placed: below the controller's own object, unless the scene names another.
    Ref<SceneObject> ViewParent;
    /// A view that the scene holds already.
    Ref<R> InitialView;
    Vec3 pooledPosition;
    Ref<R> _view;
};

} // namespace Velmora::Mvc
