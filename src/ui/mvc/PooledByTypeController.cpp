#include "ui/mvc/PooledByTypeController.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"

namespace Velmora::Mvc {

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
    std::erase_if(Pools, [](const PoolByTypeNode& node) { return !node.Pool; });
    for (const PoolByTypeNode& node : Pools) {
        node.Pool->Initialize();
    }
}

void PooledByTypeController::Dispose()
{
    for (const PoolByTypeNode& node : Pools) {
        if (node.Pool) {
            node.Pool->Dispose();
        }
    }
}

GenericPooledController* PooledByTypeController::FindPool(std::string_view type) const
{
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
    return pool && pool->FreeView(view);
}

bool PooledByTypeController::FreeView(std::string_view type, IModel* model)
{
    GenericPooledController* pool = FindPool(type);
    return pool && pool->FreeView(model);
}

bool PooledByTypeController::FreeView(IUpdatableView* view)
{
    return std::any_of(Pools.begin(), Pools.end(),
                       [view](const PoolByTypeNode& node) { return node.Pool->FreeView(view); });
}

bool PooledByTypeController::FreeView(IModel* model)
{
    return std::any_of(Pools.begin(), Pools.end(),
                       [model](const PoolByTypeNode& node) { return node.Pool->FreeView(model); });
}

void PooledByTypeController::FreeAll()
{
    for (const PoolByTypeNode& node : Pools) {
        node.Pool->FreeAll();
    }
}

} // namespace Velmora::Mvc
