/*
 * Reads a table of named colours from fields and searches it from the front for each request.
 */
#include "kernel/utils/ColorLibrary.h"

#include <algorithm>

#include "engine/files/Fields.h"

namespace Velmora {

void ColorLibraryNode::Describe(Fields& fields)
{
    fields("key", key)("color", color);
}

void ColorLibrary::Describe(Fields& fields)
{
    fields("defaultColor", defaultColor)("colors", colors);
}

Color ColorLibrary::GetAssociatedColor(std::string_view key) const
{
    // The first match wins when a key appears twice; capitals and small letters count as
    // different.
    const auto node = std::find_if(colors.begin(), colors.end(),
                                   [key](const ColorLibraryNode& candidate) { return candidate.key == key; });
    return node == colors.end() ? defaultColor : node->color;
}

} // namespace Velmora
