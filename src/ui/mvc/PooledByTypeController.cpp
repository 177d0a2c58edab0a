/*
 * Routes models to pools by a type name. PooledByTypeController looks the name up in Pools and
 * hands the model to that node's GenericPooledController, which takes an object from the
 * ObjectPool beside it and lets its IUpdatableView show the model. On the way back the view is
 * cleaned and its object returned to the pool. Initialize drops nodes without a controller, and
 * the calls that ask all of Pools rely on that.
 */
#include "ui/mvc/PooledByTypeController.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/scene/Installer.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "kernel/pools/ObjectPool.h"
#include "ui/mvc/MvcInstaller.h"

namespace Velmora::Mvc {
namespace {

/// Binds the scene's controller of views by type.
class DIControllerInstaller : public Installer {
public:
    void Describe(Fields& fields) override { fields("pooledByTypeController", pooledByTypeController); }
    void InstallBindings(Container& container) override
    {
        // Stops the installation before an empty reference is dereferenced for the container.
        if (!pooledByTypeController) {
            throw std::logic_error("DIControllerInstaller needs its pooledByTypeController");
        }
        container.Instance(*pooledByTypeController);
    }

private:
    Ref<PooledByTypeController> pooledByTypeController;
};

} // namespace

ObjectPool& GenericPooledController::GetPool()
{
    if (!_pool) {
        _pool = Object().Get<ObjectPool>();
    }
    if (!_pool) {
        throw std::logic_error(Object().Name() + " has no pool for its views");
    }
    // Runs on each access, so Show does not depend on Initialize having been called.
    _pool->Initialize();
    return *_pool;
}

void GenericPooledController::Initialize()
{
    GetPool();
}

void GenericPooledController::Dispose()
{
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
    // Null counts as freed already.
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
    // Compares addresses, not contents, so an equal copy of the model finds nothing. If two views
    // show the same model, one call frees only the first.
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

// ---- by the name of their type

void PoolByTypeNode::Describe(Fields& fields)
{
    fields("Type", Type)("Pool", Pool);
}

void PooledByTypeController::Describe(Fields& fields)
{
    fields("Pools", Pools);
}

void PooledByTypeController::Initialize()
{
    // Nodes with no Pool are erased for good, so that Show, FreeView and FreeAll can use it
    // unchecked: of three nodes with one empty, two remain.
    std::erase_if(Pools, [](const PoolByTypeNode& node) { return !node.Pool; });
    for (const PoolByTypeNode& node : Pools) {
        node.Pool->Initialize();
    }
}

void PooledByTypeController::Dispose()
{
    for (const PoolByTypeNode& node : Pools) {
        // Checked here because Dispose may run without Initialize having removed the empty nodes.
        if (node.Pool) {
            node.Pool->Dispose();
        }
    }
}

GenericPooledController* PooledByTypeController::FindPool(std::string_view type) const
{
    // The first node with the name wins; a second one of the same type is reached only by the
    // calls that ask every pool.
    const auto node = std::find_if(Pools.begin(), Pools.end(), [type](const PoolByTypeNode& candidate) {
        return candidate.Type == type;
    });
    if (node == Pools.end()) {
        Log::Warning("Controller {} does not support the type {}", Object().Name(), type);
        return nullptr;
    }
    return node->Pool.Get();
}

IUpdatableView* PooledByTypeController::Show(std::string_view type, IModel* model)
{
    GenericPooledController* pool = FindPool(type);
    return pool ? pool->Show(model) : nullptr;
}

bool PooledByTypeController::FreeView(std::string_view type, IUpdatableView* view)
{
    GenericPooledController* pool = FindPool(type);
    // An unknown type gives false even for a null view, while a known type answers true for null.
    return pool && pool->FreeView(view);
}

bool PooledByTypeController::FreeView(std::string_view type, IModel* model)
{
    GenericPooledController* pool = FindPool(type);
    return pool && pool->FreeView(model);
}

bool PooledByTypeController::FreeView(IUpdatableView* view)
{
    // Stops at the first controller that returns true. A null view is thus settled by the first
    // one, and with no pools the result is false.
    return std::any_of(Pools.begin(), Pools.end(),
                       [view](const PoolByTypeNode& node) { return node.Pool->FreeView(view); });
}

bool PooledByTypeController::FreeView(IModel* model)
{
    // Each controller searches its own used views, and the search ends with the first success:
    // views of later types that show the same model stay in use.
    return std::any_of(Pools.begin(), Pools.end(),
                       [model](const PoolByTypeNode& node) { return node.Pool->FreeView(model); });
}

void PooledByTypeController::FreeAll()
{
    for (const PoolByTypeNode& node : Pools) {
        node.Pool->FreeAll();
    }
}

void AddMvcTypes(Types& types)
{
    types.Add<DIControllerInstaller, GenericPooledController, PooledByTypeController>();
}

} // namespace Velmora::Mvc
