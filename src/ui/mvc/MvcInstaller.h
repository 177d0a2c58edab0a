#pragma once

namespace Velmora {
class Types;
}

namespace Velmora::Mvc {

/// The classes that content files name.
void AddMvcTypes(Types& types);

} // namespace Velmora::Mvc
