#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "app/CommandLine.h"

namespace Velmora {

class Assets;
class Engine;
class Types;

/// What a program has beside the game: nothing for players, scenes and tools for developers.
struct Program {
    /// The classes that only its own content files name.
    void (*addTypes)(Types&) = [](Types&) {};
    /// A folder that goes before the game's content: of two files with one path, the one in here counts.
    std::filesystem::path content;
    /// What the device says of it: developers play with other servers and settings.
    bool isDebugBuild = false;
    /// Reports mistakes in its own content that the classes there can't find.
    void (*checkContent)(Assets& assets, const std::function<void(const std::string&)>& report) =
        [](Assets&, const std::function<void(const std::string&)>&) {};
};

/// The engine with the game's content in it, for whoever does not play.
std::unique_ptr<Engine> MakeEngine(const CommandLine& line, const Program& program = {});

/// The same and a server to play with, in its first scene.
std::shared_ptr<Engine> MakeGame(const CommandLine& line, const Program& program = {});

/// All that `main` does: plays until the end, or reads every content file and prints each mistake with its
/// file and place. The exit status: 0 when nothing went wrong, 1 after a mistake or an error line in the log,
/// 2 when it had to break off.
int Run(const std::vector<std::string>& arguments, const Program& program = {});

} // namespace Velmora
