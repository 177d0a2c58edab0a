#pragma once

#include <memory>
#include <vector>

#include "engine/drawing/GlyphsInternal.h"
#include "engine/drawing/KeptPicturesInternal.h"
#include "engine/drawing/TextLayout.h"

namespace Velmora {

/// A character at its place: the point on the line of writing where it begins, from the box's lower left
/// corner, y up.
struct SetCharacter {
    GlyphShape shape;
    std::shared_ptr<const Sprite> sprite;
    Vec2 place;
    float advance = 0;
    float size = 0;
    Color color;
    bool isBlank = false;
};

struct TextLine {
    std::size_t first = 0, end = 0;
    float width = 0;
    float bottom = 0, top = 0;
};

/// A picture in a text is a little taller than the letters and reaches as far below the line as above them.
inline Rect PlaceOfSprite(const SetCharacter& character)
{
    return {character.place - Vec2{0, character.size * 0.22f}, {character.advance, character.size * 1.15f}};
}

/// What a text layout consists of.
struct TextContent {
    Glyphs* glyphs = nullptr;
    TextStyle style;
    Vec2 size, box;
    std::vector<SetCharacter> characters;
    std::vector<TextLine> lines;

    /// Everything that may be drawn on, with outline, shadow and overhanging letters.
    Rect Ink() const;
};

/// A text as something to draw: the given area of its layout.
class TextPicture : public Picture {
public:
    TextPicture(const Tracked& layout, const TextContent& content, const Rect& area)
        : Picture(layout, {}), _content(content), _area(area)
    {}

    Pixels Render(Vec2Int size) const override;

private:
    /// From the layout to the pixels of a picture of it.
    Vec2 ToPicture(Vec2 place, float scale, Vec2Int size) const;
    Pixels Write(Vec2Int size, float scale) const;
    void WriteSilhouette(Pixels& pixels, float scale, Vec2 offset, Color color) const;
    void WriteSprite(Pixels& pixels, float scale, const SetCharacter& character) const;

    const TextContent& _content;
    Rect _area;
};

} // namespace Velmora
