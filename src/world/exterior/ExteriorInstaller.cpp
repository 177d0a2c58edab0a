/*
 * Makes GridExteriorUseCases available through the container and adds the component classes of the
 * exterior to the type registry, so that content files can name them.
 */
#include "world/exterior/ExteriorInstaller.h"

#include "engine/base/Container.h"
#include "engine/scene/Types.h"
#include "world/exterior/CloudsView.h"
#include "world/exterior/EndLevelAnimationController.h"
#include "world/exterior/ExteriorView.h"
#include "world/exterior/GridExteriorUseCases.h"

namespace Velmora::Exterior {

void ExteriorInstaller::InstallBindings(Container& container)
{
    container.Single<GridExteriorUseCases>();
}

void AddExteriorTypes(Types& types)
{
    types.Add<CloudsView, EndLevelAnimationController, ExteriorView>();
}

} // namespace Velmora::Exterior
