#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "engine/drawing/TextLayout.h"

namespace Velmora {

/// One character of a text, with what the tags around it say.
struct RichCharacter {
    char32_t code = 0;
    float size = 0;
    Color color;
    bool isBold = false;
    bool isItalic = false;
    std::shared_ptr<const Sprite> sprite;
};

std::vector<RichCharacter> ReadRichText(std::string_view text, const TextStyle& style,
                                        const TextSprites& sprites);

} // namespace Velmora
