#pragma once

#include <memory>
#include <string>

namespace Velmora {

class Glyphs;

/// The letters of every language that the game speaks.
class Fonts {
public:
    /// Finds its font files in the folder or below it. Throws without the one for Latin letters; without
    /// another, its letters show as boxes.
    explicit Fonts(const std::string& folder);
    ~Fonts();

private:
    friend class TextLayout;
    std::unique_ptr<Glyphs> _glyphs;
};

} // namespace Velmora
