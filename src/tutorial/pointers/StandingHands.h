#pragma once

namespace Velmora {
class Container;
class Types;
} // namespace Velmora

namespace Velmora::Pointers {

/// Binds `IStandingHands`.
void BindStandingHands(Container& container);
/// The hands that content files place in the building.
void AddStandingHandsTypes(Types& types);

} // namespace Velmora::Pointers
