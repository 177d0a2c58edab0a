#pragma once

namespace Velmora {
class Types;
}

namespace Velmora::InputFilter {

/// The classes that content files name.
void AddInputFilterTypes(Types& types);
/// `SelectModuleInstaller`, for a scene in which the player selects what stands in the world.
void AddSelectionTypes(Types& types);

} // namespace Velmora::InputFilter
