#pragma once

#include <functional>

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

} // namespace Velmora::Mvc
