/*
 * Loads font files with FreeType and turns characters into coverage masks. Find falls through the
 * fonts in a fixed order and returns a face and glyph index; Advance and Mask take that shape and
 * cache what they compute, Mask by way of Draw. All sizes share the faces, so Draw sets the size
 * each time, while Advance, ascent and descent divide unscaled font units by the em and so hold
 * for size 1.
 */
#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

#include <cmath>
#include <filesystem>
#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/drawing/GlyphsInternal.h"

namespace Velmora {
namespace {

// The round letters of the game come first; the others have what these lack.
enum Face : int { round, roundBold, plain, plainBold, japanese, chinese };
// In the order of Face, whose values index _faces. The first file must exist, as the ascent, the
// descent and the glyph for unknown characters come from it.
constexpr const char* fileNames[] = {"Nunito_700Bold.ttf", "Nunito_900Black.ttf", "NotoSans-Regular.ttf",
                                     "NotoSans-Bold.ttf",  "MTLmr3m.ttf",         "wqy-microhei.ttc"};
constexpr std::size_t mostMasks = 5000;

// FreeType counts in 1/64 pixel: 12.5 pixels become 800.
int InUnits(float pixels)
{
    return static_cast<int>(std::lround(pixels * 64));
}

std::string FindFile(const std::string& folder, const char* fileName)
{
    std::error_code error;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder, error)) {
        if (entry.path().filename() == fileName) {
            return entry.path().string();
        }
    }
    return {};
}

} // namespace

Glyphs::Glyphs(const std::string& folder)
{
    if (FT_Init_FreeType(&_library) != 0) {
        throw std::runtime_error("no fonts can be drawn");
    }
    for (const char* fileName : fileNames) {
        FT_Face face = nullptr;
        if (FT_New_Face(_library, FindFile(folder, fileName).c_str(), 0, &face) != 0) {
            if (_faces.empty()) {
                // The destructor doesn't run when the constructor throws, so the library is
                // released here.
                FT_Done_FreeType(_library);
                throw std::runtime_error(std::string("no font ") + fileName + " in " + folder);
            }
            Log::Error("The font {} is missing in {}", fileName, folder);
            // The null is stored too, which keeps the later faces at their Face index.
            face = nullptr;
        }
        _faces.push_back(face);
    }
    const FT_Face face = _faces[round];
    _ascent = static_cast<float>(face->ascender) / static_cast<float>(face->units_per_EM);
    _descent = static_cast<float>(-face->descender) / static_cast<float>(face->units_per_EM);
}

Glyphs::~Glyphs()
{
    // Takes the faces along.
    FT_Done_FreeType(_library);
}

GlyphShape Glyphs::Find(char32_t character, bool isBold, bool isItalic, HanShapes han) const
{
    const bool isJapanese = han == HanShapes::Japanese;
    // Bold text tries roundBold, plainBold, plain, then both Han fonts, the one for the wanted
    // shapes first. Index 0 means that the font lacks the character.
    for (const int face : {isBold ? roundBold : round, isBold ? plainBold : plain, plain,
                           isJapanese ? japanese : chinese, isJapanese ? chinese : japanese}) {
        const FT_Face font = _faces[static_cast<std::size_t>(face)];
        if (const FT_UInt index = font ? FT_Get_Char_Index(font, character) : 0) {
            // A bold character found in japanese gets 2 steps, a regular one 1, and one from
            // plainBold none.
            const bool isThin = face == plain || face == japanese || face == chinese;
            return {face, index, isThin + (isThin && isBold), isItalic};
        }
    }
    return {round, 0, 0, isItalic};
}

bool Glyphs::IsOf(const GlyphShape& shape, HanShapes han)
{
    return shape.face == (han == HanShapes::Japanese ? japanese : chinese);
}

float Glyphs::Advance(const GlyphShape& shape)
{
    const std::uint64_t key = static_cast<std::uint64_t>(shape.face) << 32 | shape.index;
    // A glyph that fails to load keeps the 0 and is not tried again.
    const auto [entry, isNew] = _advances.try_emplace(key, 0.0f);
    if (isNew) {
        const FT_Face face = _faces[static_cast<std::size_t>(shape.face)];
        if (FT_Load_Glyph(face, shape.index, FT_LOAD_NO_SCALE) == 0) {
            entry->second =
                static_cast<float>(face->glyph->advance.x) / static_cast<float>(face->units_per_EM);
        }
    }
    return entry->second;
}

std::size_t Glyphs::MaskHash::operator()(const MaskKey& key) const
{
    std::size_t hash = key.shape.index;
    // Thickening is at most 2, so with the slant it reaches 2 * 2 + 1 = 5 and stays clear of the
    // face, which counts in eights.
    for (const int part : {key.shape.face * 8 + key.shape.thickening * 2 + key.shape.isSlanted, key.size,
                           key.shift, key.outline}) {
        hash = hash * 0x100000001B3u + static_cast<std::size_t>(part);
    }
    return hash;
}

const GlyphMask& Glyphs::Mask(const GlyphShape& shape, float size, int shift, float outline)
{
    const MaskKey key{shape, InUnits(size), shift, InUnits(outline)};
    if (const auto found = _masks.find(key); found != _masks.end()) {
        return found->second;
    }
    // Emptying the whole cache ends every reference handed out before, so callers can't hold a
    // mask across calls.
    if (_masks.size() >= mostMasks) {
        _masks.clear();
    }
    return _masks.emplace(key, Draw(key)).first->second;
}

GlyphMask Glyphs::Draw(const MaskKey& key) const
{
    const FT_Face face = _faces[static_cast<std::size_t>(key.shape.face)];
    FT_Glyph glyph = nullptr;
    // At 72 dpi a point is a pixel, and width 0 means the same as the height.
    FT_Set_Char_Size(face, 0, std::max(key.size, 1), 72, 72);
    // Light hinting sharpens the horizontal strokes and leaves all widths alone.
    const int hinting = key.shape.isSlanted ? FT_LOAD_NO_HINTING : FT_LOAD_TARGET_LIGHT;
    if (FT_Load_Glyph(face, key.shape.index, hinting | FT_LOAD_NO_BITMAP) != 0 ||
        face->glyph->format != FT_GLYPH_FORMAT_OUTLINE) {
        return {};
    }
    FT_Outline& outline = face->glyph->outline;
    if (key.shape.thickening) {
        // At 24 pixels the size is 1536, so one step adds 32 units, half a pixel, and two add a
        // whole one.
        FT_Outline_Embolden(&outline, key.size * key.shape.thickening / 48);
    }
    if (key.shape.isSlanted) {
        // In 16.16 fixed point 0x3333 is about 0.2: a point 10 pixels up moves 2 to the right.
        const FT_Matrix slant{0x10000, 0x3333, 0, 0x10000};
        FT_Outline_Transform(&outline, &slant);
    }
    // A quarter of a pixel is 16 of 64 units, so a shift of 3 moves by 48.
    FT_Outline_Translate(&outline, key.shift * 16, 0);
    // The next load overwrites the face's slot; this copy is separate and needs FT_Done_Glyph.
    if (FT_Get_Glyph(face->glyph, &glyph) != 0) {
        return {};
    }
    if (key.outline > 0) {
        FT_Stroker stroker = nullptr;
        FT_Stroker_New(_library, &stroker);
        FT_Stroker_Set(stroker, key.outline, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        FT_Glyph_Stroke(&glyph, stroker, 1);
        FT_Stroker_Done(stroker);
    }
    GlyphMask mask;
    // On success the bitmap takes the place of the outline glyph, which is freed; on failure the
    // glyph stays and the mask is empty. Either way one glyph is left to free below.
    if (FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, 1) == 0) {
        const auto* drawn = reinterpret_cast<FT_BitmapGlyph>(glyph);
        mask.left = drawn->left;
        mask.top = drawn->top;
        mask.width = static_cast<int>(drawn->bitmap.width);
        mask.height = static_cast<int>(drawn->bitmap.rows);
        for (int y = 0; y < mask.height; ++y) {
            // Bitmap rows may be padded, so they are stepped by pitch, while the mask is packed at
            // width bytes a row.
            const std::uint8_t* row = drawn->bitmap.buffer + y * drawn->bitmap.pitch;
            mask.coverage.insert(mask.coverage.end(), row, row + mask.width);
        }
    }
    FT_Done_Glyph(glyph);
    return mask;
}

} // namespace Velmora
