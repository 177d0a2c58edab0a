/*
 * Spreads the children evenly over an arc around the middle of the group and turns each so that
 * its upper side points outwards.
 */
#include "engine/ui/RadialLayout.h"

#include <cmath>
#include <numbers>

#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"

namespace Velmora {

void RadialLayout::Describe(Fields& fields)
{
    fields("_distance", _distance)("_startAngle", _startAngle)("_minAngle", _minAngle);
    fields("_maxAngle", _maxAngle);
}

void RadialLayout::Arrange()
{
    const std::size_t count = Items().size();
    // Both ends of the span are occupied, so five children over 0 to 360 stand 360 / 4 = 90
    // degrees apart. A single child gets step 0 instead of a division by zero.
    const float step = count > 1 ? (_maxAngle - _minAngle) / static_cast<float>(count - 1) : 0;
    float angle = _startAngle;
    for (const LayoutItem& item : Items()) {
        RectTransform& rect = *item.object->Rect();
        const Vec2 size = rect.Size(), middle{0.5f, 0.5f};
        rect.SetAnchors(middle, middle);
        rect.SetPivot(middle);
        rect.SetSize(size);
        const float radians = angle * std::numbers::pi_v<float> / 180;
        rect.SetAnchoredPosition(Vec2{std::cos(radians), std::sin(radians)} * _distance);
        // At 90 degrees, straight above the middle, a child stays upright; at 0 it is turned by
        // -90.
        item.object->SetLocalAngles({0, 0, angle - 90});
        angle += step;
    }
}

} // namespace Velmora
