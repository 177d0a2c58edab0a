#pragma once

namespace Velmora {

class Types;

/// Lets content files name the parts of menus.
void AddUiTypes(Types& types);

} // namespace Velmora
