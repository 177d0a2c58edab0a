#pragma once

namespace Velmora {

class Types;

/// The classes of the world that content files name.
void AddWorldTypes(Types& types);

} // namespace Velmora
