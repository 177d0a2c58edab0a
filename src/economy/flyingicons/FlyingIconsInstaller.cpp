#include "economy/flyingicons/FlyingIconsInstaller.h"
#include "engine/scene/Types.h"
#include "economy/flyingicons/ParticleAnimation.h"
#include "economy/flyingicons/ParticleAnimationsSystem.h"

namespace Velmora::ParticleAnimations {

void AddFlyingIconsTypes(Types& types)
{
    types.Add<ParticleAnimation, ParticleAnimationsSystem>();
}

} // namespace Velmora::ParticleAnimations
