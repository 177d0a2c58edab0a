#pragma once

#include <functional>
#include <string>

namespace Velmora {
class Assets;
class Container;
class Localization;
class Types;
} // namespace Velmora
namespace Velmora::TextCommands {
class TxtCommandList;
}

namespace Velmora::Tutorials {

/// Binds the tutorials. The scene itself binds the object below which they stand.
struct TutorialModuleInstaller {
    static void InstallBindings(Container& container);
};

/// The classes that content files name.
void AddTutorialsTypes(Types& types);

} // namespace Velmora::Tutorials
