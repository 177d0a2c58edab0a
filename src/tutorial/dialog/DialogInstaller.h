#pragma once

namespace Velmora {
class Container;
class Scene;
class Types;
namespace TextCommands {
class TxtCommandList;
}
} // namespace Velmora

namespace Velmora::Dialog {

/// Binds the dialog of a scene, which may lack one.
struct DialogModuleInstaller {
    static void InstallBindings(Container& container, const Scene& scene);
};

/// The classes that content files name.
void AddDialogTypes(Types& types);

/// CHARACTER, SAY, DIALOG, BOX, BOX_OFFSET and IMAGE.
void AddDialogCommands(TextCommands::TxtCommandList& list);

} // namespace Velmora::Dialog
