#pragma once

namespace Velmora {

class Types;

/// Lets content files name the classes of this folder.
void AddKernelTypes(Types& types);

} // namespace Velmora
