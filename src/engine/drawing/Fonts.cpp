#include "engine/drawing/Fonts.h"

#include "engine/drawing/GlyphsInternal.h"

namespace Velmora {

Fonts::Fonts(const std::string& folder) : _glyphs(std::make_unique<Glyphs>(folder)) {}

Fonts::~Fonts() = default;

} // namespace Velmora
