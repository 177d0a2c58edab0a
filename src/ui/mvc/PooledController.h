/*
 * Shows models in pooled views, with the pool's list of used objects as the only record of which
 * view shows what. ProvideView takes an object out, the inherited Show gives its view the model,
 * and FreeView cleans the view and returns the object.
 */
#pragma once

#include "kernel/pools/ObjectPool.h"
#include "ui/mvc/Controller.h"

namespace Velmora::Mvc {

/// Shows any number of models, each in a view from a pool.
template <class T, class R>
class PooledController : public Controller<T, R> {
public:
    using Controller<T, R>::Show;

    void Describe(Fields& fields) override { fields("Pool", Pool); }

    void Initialize() override { GetPool().Initialize(); }
    void Dispose() override {}

    R* ProvideView() override { return GetPool().Provide().template Get<R>(); }
    R* Find(const std::function<bool(const T&)>& criteria) override
    {
        for (const Ref<SceneObject>& object : GetPool().Entries().Used()) {
            R* view = object->Get<R>();
            // A view from ProvideView has no model until UpdateView runs; it is skipped, since
            // criteria needs a reference to one.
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
        // Compares addresses, so an equal but separate model is not found and gives false, whereas
        // null gives true.
        R* view = model ? Find([model](const T& shown) { return &shown == model; }) : nullptr;
        return !model || (view && FreeView(static_cast<IUpdatableView*>(view)));
    }
    void FreeAll() { GetPool().FreeAll(); }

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
