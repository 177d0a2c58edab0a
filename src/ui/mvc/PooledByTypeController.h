#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Container.h"
#include "engine/scene/Component.h"
#include "ui/mvc/ViewPorts.h"

namespace Velmora {
class ObjectPool;
}

namespace Velmora::Mvc {

/// Shows any number of models in views from the pool of its own object, whatever kind they are.
class GenericPooledController : public Component,
                                public IInitializable,
                                public IDisposable,
                                public IController {
public:
    void Initialize() override;
    void Dispose() override;

    IUpdatableView* Show(IModel* model) override;
    bool FreeView(IModel* model) override;
    bool FreeView(IUpdatableView* view) override;
    void FreeAll();
    /// Among the views in use.
    SceneObject* Find(const std::function<bool(const SceneObject&)>& criteria);

private:
    ObjectPool& GetPool();

    Ref<ObjectPool> _pool;
};

/// A controller for the views of one type name.
struct PoolByTypeNode {
    void Describe(Fields& fields);

    std::string Type;
    Ref<GenericPooledController> Pool;
};

/// Shows models in views that are asked for by the name of their type.
class PooledByTypeController : public Component, public IInitializable, public IDisposable {
public:
    void Describe(Fields& fields) override;
    void Initialize() override;
    void Dispose() override;

    /// None for unknown types.
    IUpdatableView* Show(std::string_view type, IModel* model);
    bool FreeView(std::string_view type, IUpdatableView* view);
    bool FreeView(std::string_view type, IModel* model);
    /// Asks every type in turn.
    bool FreeView(IUpdatableView* view);
    bool FreeView(IModel* model);
    void FreeAll();
    GenericPooledController* FindPool(std::string_view type) const;

private:
    std::vector<PoolByTypeNode> Pools;
};

} // namespace Velmora::Mvc
