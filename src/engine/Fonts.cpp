/*
 * Creates and destroys the glyphs here, where their type is complete.
 */
#include "engine/Fonts.h"

#include "engine/GlyphsInternal.h"

namespace Velmora {

Fonts::Fonts(const std::string& folder) : _glyphs(std::make_unique<Glyphs>(folder)) {}

Fonts::~Fonts() = default;

} // namespace Velmora
