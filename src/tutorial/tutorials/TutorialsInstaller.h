#pragma once

#include <functional>
#include <string>

namespace Velmora {
class Assets;
class Container;
class Fonts;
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

/// Reports every mistake of the lessons: in their scripts, and in what their conditions promise to these.
void CheckTutorials(Assets& assets, const Fonts& letters, const TextCommands::TxtCommandList& commands,
                    const std::function<void(const std::string& problem)>& report);

/// The source text of a header with a constant for the name of each tutorial.
std::string TutorialIdsHeader(Assets& assets);

} // namespace Velmora::Tutorials
