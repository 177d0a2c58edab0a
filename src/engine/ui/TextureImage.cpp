/*
 * Draws a render texture over its whole place, tinted by a colour; without a texture it draws
 * nothing and asks for no room.
 */
#include "engine/ui/TextureImage.h"

#include "engine/drawing/Painter.h"

namespace Velmora {

Vec2 TextureImage::PreferredSize() const
{
    return _texture ? Vec2{static_cast<float>(_texture->size.x), static_cast<float>(_texture->size.y)}
                    : Vec2{};
}

void TextureImage::Describe(Fields& fields)
{
    fields("texture", _texture)("color", _color)("takesHits", _takesHits);
}

void TextureImage::Draw(Painter& painter, const Quad& place, float, float alpha) const
{
    if (_texture) {
        // Both opacities multiply: 0.5 within 0.5 gives 0.25.
        painter.DrawTexture(*_texture, place, _color.WithAlpha(_color.a * alpha));
    }
}

} // namespace Velmora
