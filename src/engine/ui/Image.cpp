/*
 * Turns a sprite and its settings into one call of the painter. `Draw` settles material, mode and
 * tiles first, then either fills the whole place or keeps the picture's shape, clipping what
 * sticks out when it covers. Without a sprite nothing is drawn and the preferred size is zero.
 */
#include "engine/ui/Image.h"

#include <algorithm>

#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"

namespace Velmora {
namespace {

Vec2 SizeOf(const Sprite& sprite)
{
    return {static_cast<float>(sprite.Size().x), static_cast<float>(sprite.Size().y)};
}

/// The place that a picture takes in the middle of another one without losing its shape.
Quad Fit(const Quad& place, Vec2 sprite, bool isCovering)
{
    // A place of 200 x 100 and a sprite of 100 x 100 give 2 and 1. Fitted whole, the scale is 1:
    // half the width, starting at 0.25. Covering, it is 2: twice the height, starting at -0.5.
    const float width = place.right.Length() / sprite.x, height = place.up.Length() / sprite.y;
    const float scale = isCovering ? std::max(width, height) : std::min(width, height);
    // An empty side would give 0 / 0; it keeps its full share instead.
    const Vec2 part{width > 0 ? scale / width : 1, height > 0 ? scale / height : 1};
    return place.Part({(Vec2{1, 1} - part) * 0.5f, part});
}

} // namespace

EnumNames NamesOf(PictureFit)
{
    static constexpr EnumName names[] = {{"stretch", static_cast<int>(PictureFit::Stretch)},
                                         {"whole", static_cast<int>(PictureFit::Whole)},
                                         {"cover", static_cast<int>(PictureFit::Cover)}};
    return names;
}

void Image::Describe(Fields& fields)
{
    fields("sprite", _sprite)("material", _material)("color", _color)("takesHits", _takesHits)("mode", _mode);
    fields("fit", _fit)("fillAmount", _fillAmount)("fillDirection", _fillDirection);
    fields("tiles", _tiles);
}

bool Image::IsSliced() const
{
    // A simple picture whose sprite has a border counts as sliced, so its corners aren't
    // stretched.
    return _mode == DrawMode::Sliced ||
           (_mode == DrawMode::Simple && _sprite && !(_sprite->border == Insets{}));
}

Rect Image::Tiles() const
{
    // Without a size of their own there are as many tiles as fit at the sprite's size: 4 x 2 for
    // 50 x 50 in 200 x 100.
    if (_tiles.size == Vec2{} && _sprite) {
        return {_tiles.min, Object().Rect()->Size() / SizeOf(*_sprite)};
    }
    return _tiles;
}

Vec2 Image::PreferredSize() const
{
    // Sliced and tiled pictures adapt to their rectangle, so they ask for no size.
    return _sprite && !IsSliced() && _mode != DrawMode::Tiled ? SizeOf(*_sprite) : Vec2{};
}

void Image::Draw(Painter& painter, const Quad& place, float scale, float alpha) const
{
    if (!_sprite) {
        return;
    }
    const Sprite& sprite = _material ? _material->Paint(*_sprite) : *_sprite;
    SpritePaint paint{.tint = _color.WithAlpha(_color.a * alpha),
                      .mode = IsSliced() ? DrawMode::Sliced : _mode,
                      .borderScale = scale,
                      .amount = _fillAmount,
                      .direction = _fillDirection};
    if (_mode == DrawMode::Tiled) {
        paint.tiles = Tiles();
    }
    if (_fit == PictureFit::Stretch) {
        painter.DrawSprite(sprite, place, paint);
        return;
    }
    const bool isCovering = _fit == PictureFit::Cover;
    if (isCovering) {
        painter.PushClip(place.Around());
    }
    painter.DrawSprite(sprite, Fit(place, SizeOf(sprite), isCovering), paint);
    if (isCovering) {
        painter.PopClip();
    }
}

} // namespace Velmora
