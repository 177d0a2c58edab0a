#pragma once

#include <vector>

#include "engine/base/Math.h"

namespace Velmora {

class Camera;
class Clock;
class Painter;

/// Lines over the world that show developers what they can't see: a way, a limit, a ray. Players see none.
class DebugLines {
public:
    DebugLines(const Clock& clock, bool isShown) : _clock(clock), _isShown(isShown) {}

    /// For the given seconds of the game, but for one frame at least.
    void Add(Vec3 from, Vec3 to, Color color, float duration);
    void Draw(Painter& painter, const Camera& camera) const;

private:
    struct Line {
        Vec3 from, to;
        Color color;
        float end;
    };

    const Clock& _clock;
    bool _isShown;
    std::vector<Line> _lines;
};

} // namespace Velmora
