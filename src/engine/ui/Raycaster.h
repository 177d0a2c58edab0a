#pragma once

#include <vector>

#include "engine/base/Math.h"

namespace Velmora {

class Canvas;
class SceneObject;

/// Something under the pointer.
struct PointerHit {
    SceneObject* object = nullptr;
    int layer = 0;
    /// The canvas that shows it; none in the world.
    const Canvas* canvas = nullptr;
};

/// Finds what lies under a pixel of the screen.
struct IRaycaster {
    virtual ~IRaycaster() = default;
    /// Appends its hits, the nearest to the viewer first.
    virtual void Cast(Vec2 pixel, std::vector<PointerHit>& hits) = 0;
};

} // namespace Velmora
