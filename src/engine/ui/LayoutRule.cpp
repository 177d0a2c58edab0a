/*
 * Finds the size that an object asks of its layout, and hashes a layout's inputs so that one
 * comparison shows a change.
 */
#include "engine/ui/LayoutRule.h"

#include <bit>
#include <cstdint>

#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvases.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/LayoutGroup.h"

namespace Velmora {

LayoutItem::LayoutItem(SceneObject& laidOut)
    : object(&laidOut), element(laidOut.Get<LayoutElement>()), content(laidOut.Get<LayoutGroup>())
{
    // A panel is as large as what lies on it, not as its own picture.
    content = content ? content : laidOut.Get<Graphic>();
}

Vec2 LayoutItem::PreferredSize() const
{
    // Each side is overridden by itself: content of 120 by 30 with an element that says {200, 0}
    // gives 200 by 30.
    Vec2 size = content ? content->PreferredSize() : Vec2{};
    if (element && element->PreferredSize().x > 0) {
        size.x = element->PreferredSize().x;
    }
    if (element && element->PreferredSize().y > 0) {
        size.y = element->PreferredSize().y;
    }
    return size;
}

void LayoutInputs::Mix(unsigned long long value)
{
    _sum = (_sum ^ value) * 1099511628211ull;
    // Multiplying carries bits upwards only; folding the upper half down lets them reach the lower
    // bits too.
    _sum ^= _sum >> 32;
}

void LayoutInputs::Add(float value)
{
    Mix(std::bit_cast<std::uint32_t>(value));
}

void LayoutInputs::Add(const void* object)
{
    Mix(reinterpret_cast<std::uintptr_t>(object));
}

} // namespace Velmora
