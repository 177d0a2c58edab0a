/*
 * Anchors a rectangle to the part of the screen that is safe to draw on. FitToSafeArea takes the
 * area from SafeArea, evens out its ends and applies the offset if asked to, then turns pixels
 * into anchors. OnUpdate repeats this when the screen size or the area differs from the last fit.
 */
#include "ui/older/SafeAreaFitter.h"

#include <algorithm>

#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/drawing/Screen.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"

namespace Velmora::Older {
namespace {

Vec2 SizeOf(const Screen& screen)
{
    return {static_cast<float>(screen.Size().x), static_cast<float>(screen.Size().y)};
}

Vec2 Clamp01(Vec2 value)
{
    return {std::clamp(value.x, 0.0f, 1.0f), std::clamp(value.y, 0.0f, 1.0f)};
}

std::string ToText(const Rect& rect)
{
    return fmt::format("({}, {}, {}, {})", rect.min.x, rect.min.y, rect.size.x, rect.size.y);
}

} // namespace

void SafeAreaFitter::Describe(Fields& fields)
{
    fields("_safeArea", _safeArea)("_ensureNotchSymmetry", _ensureNotchSymmetry);
    fields("_ignoreVerticalSafeArea", _ignoreVerticalSafeArea)("_ignoreTopSafeArea", _ignoreTopSafeArea);
    fields("_ignoreBottomSafeArea", _ignoreBottomSafeArea);
    fields("_applyOffset", _applyOffset)("_offset", _offset);
}

void SafeAreaFitter::Inject(Container& container)
{
    container.Fill(_screen);
}

Rect SafeAreaFitter::SafeArea() const
{
    const Rect area = _screen->SafeArea();
    if (!_ignoreVerticalSafeArea) {
        return area;
    }
    // On a screen 2000 high with an area from 50 to 1900, ignoring only the top gives 50 to 2000.
    // Left and right insets stay.
    const float bottom = _ignoreBottomSafeArea ? 0 : area.min.y;
    const float top = _ignoreTopSafeArea ? SizeOf(*_screen).y : area.Max().y;
    return {{area.min.x, bottom}, {area.size.x, top - bottom}};
}

void SafeAreaFitter::EnsureSymmetry(Vec2& min, Vec2& max, Vec2 screen) const
{
    // The notch lies at one end of the longer side; which one depends on how the phone is held.
    float Vec2::*const along = screen.y >= screen.x ? &Vec2::y : &Vec2::x;
    // The larger inset counts for both ends: 50 below and 2000 - 1900 = 100 above give 100 to
    // 1900.
    const float gap = std::max(min.*along, screen.*along - max.*along);
    min.*along = gap;
    max.*along = screen.*along - gap;
}

void SafeAreaFitter::FitToSafeArea()
{
    const Vec2 screen = SizeOf(*_screen);
    const Rect area = SafeArea();
    Log::Info("#SAFE AREA# Full screen rect is {}\nSafe area rect is {}", ToText({{}, screen}), ToText(area));
    Vec2 min = area.min, max = area.Max();
    if (_ensureNotchSymmetry) {
        EnsureSymmetry(min, max, screen);
    }
    Log::Info("#ANCHORS# min: ({}, {}) max: ({}, {})", min.x, min.y, max.x, max.y);
    if (_applyOffset) {
        min += _offset;
        max -= _offset;
    }
    const Ref<SceneObject> fitted = _safeArea ? _safeArea : Ref<SceneObject>(&Object());
    // Anchors are fractions: 100 to 1900 of 2000 becomes 0.05 to 0.95. A negative offset could
    // lead past the edges, hence the clamp.
    fitted->Rect()->SetAnchors(Clamp01(min / screen), Clamp01(max / screen));
    _lastScreenResolution = _screen->Size();
    // Kept without symmetry and offset, because OnUpdate compares it with a fresh SafeArea.
    // Adjusted values would cause a new fit on every update.
    _lastSafeArea = area;
}

void SafeAreaFitter::OnUpdate(float)
{
    if (!(_lastScreenResolution == _screen->Size() && _lastSafeArea == SafeArea())) {
        Log::Info("#SAFE AREA# Safe area changed");
        FitToSafeArea();
    }
}

} // namespace Velmora::Older
