#pragma once

namespace Velmora {

class Types;

/// Particles, for content files.
void AddParticleTypes(Types& types);

} // namespace Velmora
