#pragma once

namespace Velmora {
class Types;
}

namespace Velmora::Pointers {

/// The classes that content files name; one of them binds both pointers.
void AddPointersTypes(Types& types);

} // namespace Velmora::Pointers
