/*
 * Shows models in views borrowed from the ObjectPool on its own object, which is looked up at
 * first use and kept in _pool. Show takes an object out and gives its view the model; FreeView
 * cleans the view and puts the object back. Both go through GetPool, which throws when there is no
 * pool.
 */
#include "ui/mvc/GenericPooledController.h"

#include <stdexcept>

#include "kernel/pools/ObjectPool.h"

namespace Velmora::Mvc {

ObjectPool& GenericPooledController::GetPool()
{
    if (!_pool) {
        _pool = Object().Get<ObjectPool>();
    }
    if (!_pool) {
        throw std::logic_error(Object().Name() + " has no pool for its views");
    }
    _pool->Initialize();
    return *_pool;
}

void GenericPooledController::Initialize()
{
    GetPool();
}

void GenericPooledController::Dispose()
{
    // Uses _pool directly, because GetPool would search for a pool and throw if none exists.
    if (_pool) {
        _pool->Dispose();
    }
}

IUpdatableView* GenericPooledController::Show(IModel* model)
{
    IUpdatableView* view = GetPool().Provide().Get<IUpdatableView>();
    view->UpdateView(model);
    return view;
}

bool GenericPooledController::FreeView(IUpdatableView* view)
{
    if (!view) {
        return true;
    }
    view->Clean();
    return GetPool().Free(view->GetSceneObject());
}

bool GenericPooledController::FreeView(IModel* model)
{
    if (!model) {
        return true;
    }
    // Matches by address among the objects in use; one without an IUpdatableView is passed over.
    SceneObject* object = Find([model](const SceneObject& candidate) {
        const IUpdatableView* view = candidate.Get<IUpdatableView>();
        return view && view->BaseModel() == model;
    });
    return object && FreeView(object->Get<IUpdatableView>());
}

void GenericPooledController::FreeAll()
{
    for (const Ref<SceneObject>& object : GetPool().Entries().Used()) {
        if (object) {
            FreeView(object->Get<IUpdatableView>());
        }
    }
}

SceneObject* GenericPooledController::Find(const std::function<bool(const SceneObject&)>& criteria)
{
    for (const Ref<SceneObject>& object : GetPool().Entries().Used()) {
        if (criteria(*object)) {
            return object.Get();
        }
    }
    return nullptr;
}

} // namespace Velmora::Mvc
