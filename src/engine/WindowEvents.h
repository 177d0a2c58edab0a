#pragma once

namespace Velmora {

class Engine;

/// Runs frames at the wanted rate until the game or the player quits, and hands on what the window reports:
/// fingers, mouse, keys, focus, and when the player leaves for a while.
void RunInWindow(Engine& engine);

} // namespace Velmora
