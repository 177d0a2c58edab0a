/*
 * Registers the flight of a single amount and the system that starts such flights with the given
 * Types.
 */
#include "economy/flyingicons/FlyingIconsInstaller.h"

#include "economy/flyingicons/ParticleAnimation.h"
#include "economy/flyingicons/ParticleAnimationsSystem.h"
#include "engine/scene/Types.h"

namespace Velmora::ParticleAnimations {

void AddFlyingIconsTypes(Types& types)
{
    types.Add<ParticleAnimation, ParticleAnimationsSystem>();
}

} // namespace Velmora::ParticleAnimations
