#include "engine/ui/Image.h"

#include <algorithm>

#include "engine/RectTransform.h"
#include "engine/SceneObject.h"

namespace Velmora {
namespace {

Vec2 SizeOf(const Sprite& sprite)
{
    return {static_cast<float>(sprite.Size().x), static_cast<float>(sprite.Size().y)};
}

/// The largest part in the middle that has the sprite's shape.
Quad Fit(const Quad& place, Vec2 sprite)
{
    const float width = place.right.Length() / sprite.x, height = place.up.Length() / sprite.y;
    const Vec2 part = width > height ? Vec2{height / width, 1} : Vec2{1, height > 0 ? width / height : 1};
    return place.Part({(Vec2{1, 1} - part) * 0.5f, part});
}

} // namespace

void Image::Describe(Fields& fields)
{
    fields("sprite", _sprite)("color", _color)("takesHits", _takesHits)("mode", _mode);
    fields("keepShape", _keepsShape)("fillAmount", _fillAmount)("fillDirection", _fillDirection);
    fields("tiles", _tiles);
}

bool Image::IsSliced() const
{
    return _mode == DrawMode::Sliced ||
           (_mode == DrawMode::Simple && _sprite && !(_sprite->border == Insets{}));
}

Rect Image::Tiles() const
{
    if (_tiles.size == Vec2{} && _sprite) {
        return {_tiles.min, Object().Rect()->Size() / SizeOf(*_sprite)};
    }
    return _tiles;
}

Vec2 Image::PreferredSize() const
{
    return _sprite && !IsSliced() && _mode != DrawMode::Tiled ? SizeOf(*_sprite) : Vec2{};
}

void Image::Draw(Painter& painter, const Quad& place, float scale, float alpha) const
{
    if (!_sprite) {
        return;
    }
    SpritePaint paint{.tint = _color.WithAlpha(_color.a * alpha),
                      .mode = IsSliced() ? DrawMode::Sliced : _mode,
                      .borderScale = scale,
                      .amount = _fillAmount,
                      .direction = _fillDirection};
    if (_mode == DrawMode::Tiled) {
        paint.tiles = Tiles();
    }
    painter.DrawSprite(*_sprite, _keepsShape ? Fit(place, SizeOf(*_sprite)) : place, paint);
}

} // namespace Velmora
