/*
 * Makes the attractor and the particle system known to the types in one call.
 */
#include "engine/particles/ParticleTypes.h"

#include "engine/particles/ParticleAttractor.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/scene/Types.h"

namespace Velmora {

void AddParticleTypes(Types& types)
{
    types.Add<ParticleAttractor, ParticleSystem>();
}

} // namespace Velmora
