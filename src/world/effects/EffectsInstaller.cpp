/*
 * Binds PooledEffects in the container and adds Shaking to the scene types, in two separate calls.
 */
#include "world/effects/EffectsInstaller.h"

#include "engine/base/Container.h"
#include "engine/scene/Types.h"
#include "world/effects/PooledEffects.h"
#include "world/effects/Shaking.h"

namespace Velmora::Effects {

void EffectsInstaller::InstallBindings(Container& container)
{
    container.Single<PooledEffects>();
}

void AddEffectsTypes(Types& types)
{
    types.Add<Shaking>();
}

} // namespace Velmora::Effects
