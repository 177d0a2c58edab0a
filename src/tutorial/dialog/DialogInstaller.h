#pragma once

namespace Velmora {
class Container;
class Types;
namespace TextCommands {
class TxtCommandList;
}
} // namespace Velmora

namespace Velmora::Dialog {

/// Binds the dialog, whether or not the scene has one to show (`content/dialog/all.jsonc`).
struct DialogModuleInstaller {
    static void InstallBindings(Container& container);
};

/// The classes that content files name.
void AddDialogTypes(Types& types);

/// CHARACTER, SAY, DIALOG, BOX, BOX_OFFSET and IMAGE.
void AddDialogCommands(TextCommands::TxtCommandList& list);

} // namespace Velmora::Dialog
