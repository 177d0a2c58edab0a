#pragma once

#include <memory>

#include "app/CommandLine.h"

namespace Velmora {

class Engine;

/// The engine with the game's content in it, for whoever does not play.
std::unique_ptr<Engine> MakeEngine(const CommandLine& line);

/// The same and a server to play with, before its first scene.
std::shared_ptr<Engine> MakeGame(const CommandLine& line);

/// Reads every content file and prints each mistake with its file and place. The exit status: 0 without any.
int CheckContent(const CommandLine& line);

/// Plays until the end. The exit status: 0 when nothing went wrong, 1 after an error line in the log.
int RunGame(const CommandLine& line);

} // namespace Velmora
