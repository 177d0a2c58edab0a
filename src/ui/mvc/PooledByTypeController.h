#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Container.h"
#include "engine/scene/Component.h"
#include "ui/mvc/GenericPooledController.h"

namespace Velmora::Mvc {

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
