#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace Velmora {

class Glyphs;

/// The letters of every language that the game speaks.
class Fonts {
public:
    /// Finds its font files in the folder or below it. Throws without the one for Latin letters; without
    /// another, its letters show as boxes. The language, such as "JA", is asked for with each new text.
    explicit Fonts(const std::string& folder, std::function<std::string_view()> language = {});
    ~Fonts();

private:
    friend class TextLayout;
    std::unique_ptr<Glyphs> _glyphs;
    std::function<std::string_view()> _language;
};

} // namespace Velmora
