#pragma once

namespace Velmora {
class Types;
}

namespace Velmora::UI {

/// The classes that content files name.
void AddFrameworkTypes(Types& types);

} // namespace Velmora::UI
