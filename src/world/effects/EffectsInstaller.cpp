#include "world/effects/EffectsInstaller.h"
#include "engine/base/Container.h"
#include "world/effects/PooledEffects.h"

namespace Velmora::Effects {

void EffectsInstaller::InstallBindings(Container& container)
{
    container.Single<PooledEffects>();
}

} // namespace Velmora::Effects
