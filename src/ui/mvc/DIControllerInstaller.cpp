/*
 * Puts the PooledByTypeController that the installer's field refers to into the container, and
 * registers the component types of this module.
 */
#include "ui/mvc/DIControllerInstaller.h"

#include <stdexcept>

#include "engine/scene/Types.h"

namespace Velmora::Mvc {

void DIControllerInstaller::Describe(Fields& fields)
{
    fields("pooledByTypeController", pooledByTypeController);
}

void DIControllerInstaller::InstallBindings(Container& container)
{
    // Fails with a readable message before the empty reference is dereferenced below.
    if (!pooledByTypeController) {
        throw std::logic_error("DIControllerInstaller needs its pooledByTypeController");
    }
    container.Instance(*pooledByTypeController);
}

void AddMvcTypes(Types& types)
{
    types.Add<DIControllerInstaller, GenericPooledController, PooledByTypeController>();
}

} // namespace Velmora::Mvc
