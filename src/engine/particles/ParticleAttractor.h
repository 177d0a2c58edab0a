#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/SceneEvent.h"

namespace Velmora {

class ParticleSystem;

/// Draws the particles of a system to its own object, which may move, and reports each one that arrives.
///
/// Whoever waits for the reports gets as many as there were particles: they also come when the particles are
/// cleared or their object is switched off, where they fly on unseen. Only the attractor's own switch calls
/// them off.
class ParticleAttractor : public Component {
public:
    SceneEvent onArrival;

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;

private:
    Ref<ParticleSystem> _particles; // without one, that of its object or the nearest above
};

} // namespace Velmora
