#pragma once

namespace Velmora {
class Container;
class Types;
} // namespace Velmora

namespace Velmora::DragAndDrop {

/// Binds all of drag and drop.
struct DragAndDropModuleInstaller {
    static void InstallBindings(Container& container);
};

/// The classes that content files name.
void AddDragAndDropTypes(Types& types);

} // namespace Velmora::DragAndDrop
