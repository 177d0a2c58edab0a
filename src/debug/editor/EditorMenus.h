#pragma once

namespace Velmora {
class Types;
}

namespace Velmora::Tools {

/// Lets content files name the editor and its parts.
void AddEditorTypes(Types& types);
/// Those that bind and register its menus.
void AddMenuTypes(Types& types);

} // namespace Velmora::Tools
