/*
 * Declares the function that takes the type registry, forward-declared here.
 */
#pragma once

namespace Velmora {
class Types;
}

namespace Velmora::City {

void AddDeedsCornerTypes(Types& types);

} // namespace Velmora::City
