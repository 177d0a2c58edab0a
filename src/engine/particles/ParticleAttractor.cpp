/*
 * Makes itself known to a particle system, which from then on can reach its attractor.
 */
#include "engine/particles/ParticleAttractor.h"

#include "engine/base/Log.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/scene/SceneObject.h"

namespace Velmora {

void ParticleAttractor::Describe(Fields& fields)
{
    fields("particles", _particles)("onArrival", onArrival);
}

void ParticleAttractor::Inject(Container&)
{
    // A system given by the fields goes first.
    if (!_particles) {
        _particles = Object().GetUpwards<ParticleSystem>();
    }
    if (_particles) {
        // A system has one attractor: the last one injected.
        _particles->_attractor = this;
    } else {
        Log::Warning("{} has no particles to attract", Object().Name());
    }
}

} // namespace Velmora
