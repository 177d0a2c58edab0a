#pragma once

namespace Velmora {
class Types;
} // namespace Velmora

namespace Velmora::ParticleAnimations {

/// The classes that content files name.
void AddFlyingIconsTypes(Types& types);

} // namespace Velmora::ParticleAnimations
