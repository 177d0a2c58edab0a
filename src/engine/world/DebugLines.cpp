/*
 * Keeps lines in world space with the game time at which they end, and paints them in screen
 * pixels. Adding also clears out expired ones; drawing changes nothing, so it checks the end time
 * itself.
 */
#include "engine/world/DebugLines.h"

#include "engine/base/Clock.h"
#include "engine/drawing/Painter.h"
#include "engine/world/Camera.h"

namespace Velmora {

void DebugLines::Add(Vec3 from, Vec3 to, Color color, float duration)
{
    if (_isShown) {
        const float now = _clock.GameTime();
        std::erase_if(_lines, [now](const Line& line) { return line.end < now; });
        _lines.push_back({from, to, color, now + duration});
    }
}

void DebugLines::Draw(Painter& painter, const Camera& camera) const
{
    constexpr float width = 2;
    for (const Line& line : _lines) {
        const Vec3 from = camera.WorldToScreen(line.from), to = camera.WorldToScreen(line.to);
        const bool isInFront = from.z > 0 && to.z > 0;
        // A line with one end behind the camera is left out whole, not clipped. With a duration of
        // 0 the end equals the time of adding, and `>=` still shows it while the clock reads that
        // time.
        if (isInFront && line.end >= _clock.GameTime()) {
            painter.DrawLine({from.x, from.y}, {to.x, to.y}, width, line.color);
        }
    }
}

} // namespace Velmora
