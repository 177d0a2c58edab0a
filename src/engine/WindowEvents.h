#pragma once

#include "engine/base/Math.h"

namespace Velmora {

class Engine;
class Screen;

/// Whether a press counts. In the black beside the picture it would reach what lies there unseen: the
/// building, behind any menu. A release counts wherever it is, or what hangs at the finger would stay there.
bool IsOnPicture(const Screen& screen, Vec2 position);

/// Runs frames at the wanted rate until the game or the player quits, and hands on what the window reports:
/// fingers, mouse, keys, focus, and when the player leaves for a while.
void RunInWindow(Engine& engine);

} // namespace Velmora
