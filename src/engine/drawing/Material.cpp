/*
 * Recolours a sprite's pixels by saturation, colour and added colour, and remembers each result
 * beside a Life of its original, so that asking again for the same sprite is only a search.
 */
#include "engine/drawing/Material.h"

#include <algorithm>

#include "engine/drawing/PixelsInternal.h"
#include "engine/drawing/Sprite.h"
#include "engine/files/Fields.h"

namespace Velmora {

Material::Material() = default;
Material::~Material() = default;

void Material::Describe(Fields& fields)
{
    fields("saturation", _saturation)("color", _color)("added", _added);
}

const Sprite& Material::Paint(const Sprite& sprite) const
{
    for (const Painted& painted : _painted) {
        if (painted.original.Object() == &sprite) {
            return *painted.sprite;
        }
    }
    // Done only when a new one is made: entries whose original has died make room first.
    std::erase_if(_painted, [](const Painted& painted) { return !painted.original.IsAlive(); });
    Pixels pixels = sprite.GetPixels();
    Paint(pixels);
    _painted.push_back({Life(&sprite), std::make_unique<Sprite>(sprite, std::move(pixels))});
    return *_painted.back().sprite;
}

void Material::Paint(Pixels& picture) const
{
    Recolor(picture, _saturation, _color, _added);
}

} // namespace Velmora
