/*
 * Sets its object's rectangle to the size its content prefers. Collect creates the item that Apply
 * measures, so it has to run first.
 */
#include "engine/ui/SizeFitter.h"

#include <cmath>

#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"

namespace Velmora {

void SizeFitter::Collect()
{
    _self.emplace(Object());
}

bool SizeFitter::Apply()
{
    RectTransform& rect = *Object().Rect();
    const Vec2 old = rect.Size(), preferred = _self->PreferredSize();
    // Where the anchors lie apart, the size depends on the parent, so that side keeps its old
    // value.
    const bool fitsWidth = _fitsWidth && rect.AnchorMin().x == rect.AnchorMax().x;
    const bool fitsHeight = _fitsHeight && rect.AnchorMin().y == rect.AnchorMax().y;
    const Vec2 size{fitsWidth ? preferred.x : old.x, fitsHeight ? preferred.y : old.y};
    // Tiny differences don't count as a change, so rounding alone never makes this return true.
    if (std::abs(size.x - old.x) + std::abs(size.y - old.y) < 0.01f) {
        return false;
    }
    rect.SetSize(size);
    return true;
}

} // namespace Velmora
