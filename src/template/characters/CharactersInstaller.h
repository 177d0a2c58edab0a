#pragma once

namespace Velmora {
class Types;
}

namespace Velmora::Characters {

/// `DICharacterInstaller`, `DICharacterServiceInstaller` and `DIPlayerInstaller`, for a scene with
/// characters.
void AddCharactersTypes(Types& types);

} // namespace Velmora::Characters
