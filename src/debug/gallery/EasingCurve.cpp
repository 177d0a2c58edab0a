#include "debug/gallery/EasingCurve.h"

#include "engine/drawing/Painter.h"

namespace Velmora::Gallery {
namespace {

constexpr int steps = 48;
// Some easings go beyond their target: the way from start to target takes the middle of the height.
constexpr float base = 0.15f, height = 0.7f;

} // namespace

void EasingCurve::Draw(Painter& painter, const Quad& place, float scale, float alpha) const
{
    const Easing easing(_easing);
    const auto at = [&](float time) { return place.At({time, base + height * easing.At(time)}); };
    const Color faint = Color{0.35f, 0.23f, 0.18f, 0.25f * alpha};
    painter.DrawLine(place.At({0, base}), place.At({1, base}), 2 * scale, faint);
    painter.DrawLine(place.At({0, base + height}), place.At({1, base + height}), 2 * scale, faint);
    for (int i = 0; i < steps; ++i) {
        painter.DrawLine(at(static_cast<float>(i) / steps), at(static_cast<float>(i + 1) / steps), 5 * scale,
                         _color.WithAlpha(_color.a * alpha));
    }
}

} // namespace Velmora::Gallery
