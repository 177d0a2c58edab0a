/*
 * Works out how many pixels a texture, sized in units of a 1080 by 1920 design, gets on a given
 * screen.
 */
#include "engine/drawing/RenderTexture.h"

#include <algorithm>
#include <cmath>

#include "engine/files/Fields.h"

namespace Velmora {

void RenderTexture::Describe(Fields& fields)
{
    fields("size", size);
}

Vec2Int RenderTexture::PixelsOn(Vec2Int screen) const
{
    if (size == Vec2Int{}) {
        return screen;
    }
    constexpr Vec2 design{1080, 1920};
    // The tighter side decides: on 540 by 1200 the scale is 0.5, so 512 units become 256 pixels.
    const float scale =
        std::min(static_cast<float>(screen.x) / design.x, static_cast<float>(screen.y) / design.y);
    const auto pixels = [scale](int units) {
        return std::max(static_cast<int>(std::lround(static_cast<float>(units) * scale)), 1);
    };
    return {pixels(size.x), pixels(size.y)};
}

} // namespace Velmora
