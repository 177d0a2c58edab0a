/*
 * Hands the folder to Glyphs and keeps the language callback; the destructor stands here because
 * unique_ptr needs the complete Glyphs.
 */
#include "engine/drawing/Fonts.h"

#include "engine/drawing/GlyphsInternal.h"

namespace Velmora {

Fonts::Fonts(const std::string& folder, std::function<std::string_view()> language)
    : _glyphs(std::make_unique<Glyphs>(folder)), _language(std::move(language))
{}

Fonts::~Fonts() = default;

} // namespace Velmora
