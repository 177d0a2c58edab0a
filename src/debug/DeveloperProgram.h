#pragma once

#include "app/Game.h"

namespace Velmora {

/// The game with the scenes and tools of developers.
Program DeveloperProgram();

} // namespace Velmora
