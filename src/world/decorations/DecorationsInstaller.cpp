/*
 * Binds the decoration system, repository and view service as singles under their interfaces,
 * through which the system's Inject gets the other two, and adds the view class to the types.
 */
#include "world/decorations/DecorationsInstaller.h"

#include "engine/base/Container.h"
#include "engine/scene/Types.h"
#include "world/decorations/DecorationView.h"
#include "world/decorations/DecorationsServices.h"
#include "world/decorations/DecorationsSystem.h"

namespace Velmora::Decorations {

void DecorationsModuleInstaller::InstallBindings(Container& container)
{
    container.Single<DecorationSystem, IDecorationSystem>();
    container.Single<DecorationsRepository, IDecorationsRepository>();
    container.Single<DecorationViewService, IDecorationViewService>();
}

void AddDecorationsTypes(Types& types)
{
    types.Add<DecorationView>();
}

} // namespace Velmora::Decorations
