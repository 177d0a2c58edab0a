/*
 * Reads atlases from content through `Describe` and searches their entries one by one in the order
 * of the content.
 */
#include "data/assets/Atlas.h"

#include <algorithm>

#include "engine/files/Fields.h"

namespace Velmora {

void Atlas::SpriteData::Describe(Fields& fields)
{
    fields("name", name)("sprite", sprite);
}

void Atlas::Describe(Fields& fields)
{
    fields("spritesData", spritesData);
}

std::shared_ptr<Sprite> Atlas::GetSprite(std::string_view spriteName) const
{
    const auto found = std::ranges::find(spritesData, spriteName, &SpriteData::name);
    // An entry whose picture is missing also gives null, just like an unknown name.
    return found == spritesData.end() ? nullptr : found->sprite;
}

void CustomAtlasSettings::Describe(Fields& fields)
{
    fields("BuildAtlases", BuildAtlases);
}

} // namespace Velmora
