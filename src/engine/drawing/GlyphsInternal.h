#pragma once

#include <cstdint>
#include <string>
#include <unordered_map>
#include <vector>

struct FT_FaceRec_;
struct FT_LibraryRec_;

namespace Velmora {

/// A letter of a certain font, as it is drawn.
struct GlyphShape {
    int face = 0;
    std::uint32_t index = 0;
    int thickening = 0; // by how many steps, where the font itself is thinner than the text around
    bool isSlanted = false;

    bool operator==(const GlyphShape&) const = default;
};

/// How much of each pixel a glyph covers, and where it lies around the point at which it was set.
struct GlyphMask {
    int left = 0, top = 0;
    int width = 0, height = 0;
    std::vector<std::uint8_t> coverage;
};

/// Whose shapes of the characters that Chinese and Japanese share.
enum class HanShapes { Chinese, Japanese };

/// Reads the font files and keeps the glyphs that were drawn. A font size of 1 is meant where none is given.
class Glyphs {
public:
    explicit Glyphs(const std::string& folder);
    ~Glyphs();
    Glyphs(const Glyphs&) = delete;
    Glyphs& operator=(const Glyphs&) = delete;

    /// From the first font that has the character.
    GlyphShape Find(char32_t character, bool isBold, bool isItalic, HanShapes han) const;
    static bool IsOf(const GlyphShape& shape, HanShapes han);
    float Advance(const GlyphShape& shape);
    float Ascent() const { return _ascent; }
    float Descent() const { return _descent; }

    /// Set `shift` quarters of a pixel to the right. With an outline, the mask is that of the outline alone.
    /// Good until the next call.
    const GlyphMask& Mask(const GlyphShape& shape, float size, int shift, float outline);

private:
    struct MaskKey {
        GlyphShape shape;
        int size, shift, outline;
        bool operator==(const MaskKey&) const = default;
    };
    struct MaskHash {
        std::size_t operator()(const MaskKey& key) const;
    };

    GlyphMask Draw(const MaskKey& key) const;

    FT_LibraryRec_* _library = nullptr;
    std::vector<FT_FaceRec_*> _faces; // none where the file is missing
    float _ascent = 1, _descent = 0.3f;
    std::unordered_map<std::uint64_t, float> _advances;
    std::unordered_map<MaskKey, GlyphMask, MaskHash> _masks;
};

} // namespace Velmora
