#pragma once

#include "engine/scene/Installer.h"
#include "ui/mvc/PooledByTypeController.h"

namespace Velmora {
class Types;
}

namespace Velmora::Mvc {

/// Binds the scene's controller of views by type.
class DIControllerInstaller : public Installer {
public:
    void Describe(Fields& fields) override;
    void InstallBindings(Container& container) override;

private:
    Ref<PooledByTypeController> pooledByTypeController;
};

void AddMvcTypes(Types& types);

} // namespace Velmora::Mvc
