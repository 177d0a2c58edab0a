#pragma once

#include <functional>

#include "engine/base/Container.h"
#include "engine/base/Errors.h"
#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "kernel/pools/ObjectPool.h"
#include "ui/mvc/ViewPorts.h"

namespace Velmora::Mvc {

/// Shows one model of kind T. A concrete view says in `Show` what it draws. The model must live until the
/// view is cleaned or shows another one.
template <class T>
class View : public Component, public IUpdatableView {
public:
    T* Model() const { return _model; }
    /// Also switches the view on.
    void UpdateView(T* model)
    {
        Object().SetActive(true);
        _model = model;
        Show(model);
    }

    SceneObject& GetSceneObject() const override { return Object(); }
    IModel* BaseModel() const override { return _model; }
    void UpdateView(IModel* model) override { UpdateView(dynamic_cast<T*>(model)); }
    void Clean() override { _model = nullptr; }

    Event<View&> OnDestroy;

protected:
    void OnDestroyed() override { OnDestroy(*this); }
    /// None clears what is shown.
    virtual void Show(T* model) = 0;

private:
    T* _model = nullptr;
};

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

protected:
    /// From now on the controller hears when others destroy the view.
    virtual void RegisterView(R& view) { view.OnDestroy.Add({this, &Controller::OnViewDestroyed}); }
    virtual void UnregisterView(R& view) { view.OnDestroy.Remove({this, &Controller::OnViewDestroyed}); }
    virtual void OnViewDestroyed(View<T>& view) { UnregisterView(static_cast<R&>(view)); }
};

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

/// Shows any number of models, each in a view from a pool.
template <class T, class R>
class PooledController : public Controller<T, R> {
public:
    using Controller<T, R>::Show;

    void Describe(Fields& fields) override { fields("Pool", Pool); }

    void Initialize() override { GetPool().Initialize(); }
    void Dispose() override {}

    R* ProvideView() override
    {
        R* view = GetPool().Provide().template Get<R>();
        this->UnregisterView(*view);
        this->RegisterView(*view);
        return view;
    }
    R* Find(const std::function<bool(const T&)>& criteria) override
    {
        for (const Ref<SceneObject>& object : GetPool().Entries().Used()) {
            R* view = object->Get<R>();
            if (view && view->Model() && criteria(*view->Model())) {
                return view;
            }
        }
        return nullptr;
    }

    bool FreeView(IUpdatableView* view) override
    {
        if (!view) {
            return true;
        }
        view->Clean();
        return GetPool().Free(view->GetSceneObject());
    }
    bool FreeView(IModel* model) override
    {
        R* view = model ? Find([model](const T& shown) { return &shown == model; }) : nullptr;
        return !model || (view && FreeView(static_cast<IUpdatableView*>(view)));
    }
    void FreeAll() { GetPool().FreeAll(); }

protected:
    void OnViewDestroyed(View<T>& view) override
    {
        Controller<T, R>::OnViewDestroyed(view);
        if (Pool) {
            Pool->Unregister(view.Object());
        }
    }

private:
    ObjectPool& GetPool()
    {
        if (!Pool) {
            Pool = this->Object().template Get<ObjectPool>();
        }
        Pool->Initialize();
        return *Pool;
    }

    /// The pool of the same object, unless the scene names another.
    Ref<ObjectPool> Pool;
};

} // namespace Velmora::Mvc
