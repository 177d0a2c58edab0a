/*
 * Measures and places the children of a row or a column. Sizes are turned so that x runs along the
 * axis and y across it, and turned back before they leave. PreferredSize, Grow and Arrange all
 * build on WantedSize, so what is measured agrees with what is placed.
 */
#include "engine/ui/LinearLayout.h"

#include <algorithm>

#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/LayoutElement.h"

namespace Velmora {
namespace {

/// The size that the item wants; its own along the sides that it doesn't leave to the layout.
Vec2 WantedSize(const LayoutItem& item)
{
    const RectTransform& rect = *item.object->Rect();
    const Vec2 own = rect.Size(), preferred = item.PreferredSize();
    const Vec2 told = item.element ? item.element->PreferredSize() : Vec2{};
    // With equal anchors, a rectangle of 80 by 20 and an element that says {120, 0}, the result is
    // 120 by 20.
    return {rect.AnchorMin().x != rect.AnchorMax().x || told.x > 0 ? preferred.x : own.x,
            rect.AnchorMin().y != rect.AnchorMax().y || told.y > 0 ? preferred.y : own.y};
}

/// A row seen as a column the other way round, so that the rules are written once.
Vec2 Turn(Vec2 size, bool isTurned)
{
    return isTurned ? Vec2{size.y, size.x} : size;
}

} // namespace

void LinearLayout::Describe(Fields& fields)
{
    LayoutGroup::Describe(fields);
    fields("spacing", _spacing);
}

Vec2 LinearLayout::PreferredSize() const
{
    const bool isColumn = _axis == Axis::Y;
    // Three items have two gaps. The check for none matters because the count is unsigned and
    // would wrap below zero.
    Vec2 total{Items().empty() ? 0 : _spacing * static_cast<float>(Items().size() - 1), 0};
    for (const LayoutItem& item : Items()) {
        const Vec2 size = Turn(WantedSize(item), isColumn);
        total = {total.x + size.x, std::max(total.y, size.y)};
    }
    return Turn(total, isColumn) + PaddingSize();
}

float LinearLayout::Grow(const LayoutItem& item) const
{
    if (item.element && item.element->Grow() > 0) {
        return item.element->Grow();
    }
    const Vec2 wanted = WantedSize(item);
    // An item of no length takes one share of the rest, so an empty child works as a spacer.
    return (_axis == Axis::X ? wanted.x : wanted.y) > 0 ? 0 : 1;
}

void LinearLayout::Arrange()
{
    const bool isColumn = _axis == Axis::Y;
    const Vec2 inner = Turn(InnerSize(), isColumn);
    // Falls below zero when the children want more than there is.
    const float rest = inner.x - Turn(PreferredSize() - PaddingSize(), isColumn).x;
    float allGrow = 0;
    for (const LayoutItem& item : Items()) {
        allGrow += Grow(item);
    }
    // The alignment, counted from 0 to 2, becomes 0, 0.5 or 1 of the rest. A column turns it round
    // because its places count from the top.
    const float along =
        static_cast<float>(isColumn ? 2 - static_cast<int>(_vertical) : static_cast<int>(_horizontal)) / 2;
    const float across =
        static_cast<float>(isColumn ? static_cast<int>(_horizontal) : static_cast<int>(_vertical)) / 2;
    // If children grow, they use up the rest and the first one starts at the edge. Otherwise the
    // block is shifted: a rest of -40, centred, starts at -20 and sticks out by 20 at both ends.
    float place = allGrow > 0 && rest > 0 ? 0 : rest * along;
    for (const LayoutItem& item : Items()) {
        const RectTransform& rect = *item.object->Rect();
        const Vec2 span = Turn(rect.AnchorMax() - rect.AnchorMin(), isColumn);
        const Vec2 wanted = Turn(WantedSize(item), isColumn);
        // A rest of 90 shared by items that grow by 1 and 2 adds 30 and 60.
        const float length = wanted.x + (allGrow > 0 && rest > 0 ? rest * Grow(item) / allGrow : 0);
        const bool isToldWidth = item.element && Turn(item.element->PreferredSize(), isColumn).y > 0;
        const float width = span.y != 0 && !isToldWidth ? inner.y : wanted.y;
        const float side = (inner.y - width) * across;
        // Place wants the lower left corner: in a column 300 high, a first child 50 high gets y
        // 250.
        Place(item, isColumn ? Vec2{side, inner.x - place - length} : Vec2{place, side},
              Turn({length, width}, isColumn));
        place += length + _spacing;
    }
}

} // namespace Velmora
