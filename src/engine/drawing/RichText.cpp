/*
 * Turns UTF-8 text with tags into a flat list of characters, each with the size, colour, boldness
 * and slant that hold where it stands. The reader tries a tag at each '<' and otherwise takes one
 * character. Opening tags push onto a stack of their own kind and closing tags pop it, so tags of
 * different kinds may overlap. What can't be read as a tag stays in the text as written.
 */
#include <algorithm>
#include <charconv>
#include <optional>

#include "engine/drawing/RichTextInternal.h"

namespace Velmora {
namespace {

constexpr char32_t unreadable = 0xFFFD;
constexpr char32_t picture = 0xFFFC;

/// Takes one character off the text. Broken UTF-8 reads as the replacement character.
char32_t TakeCharacter(std::string_view& text)
{
    // The text must not be empty. At least one byte is taken off, so a loop over it comes to an
    // end.
    const auto lead = static_cast<unsigned char>(text.front());
    const int length = lead < 0x80 ? 1 : lead >> 5 == 6 ? 2 : lead >> 4 == 14 ? 3 : lead >> 3 == 30 ? 4 : 0;
    text.remove_prefix(1);
    if (length < 2) {
        return length == 1 ? lead : unreadable;
    }
    // Keeps the bits of the lead byte that belong to the code. E2 82 AC has length 3 and grows
    // from 2 over 0x82 to 0x20AC.
    char32_t code = lead & (0x7F >> length);
    for (int i = 1; i < length; ++i) {
        // The byte that doesn't fit is left in the text, so a '<' after a broken character can
        // still open a tag.
        if (text.empty() || (text.front() & 0xC0) != 0x80) {
            return unreadable;
        }
        code = code << 6 | (text.front() & 0x3F);
        text.remove_prefix(1);
    }
    return code;
}

std::optional<Color> ReadColor(std::string_view text)
{
    constexpr std::pair<std::string_view, Color> names[] = {
        {"white", {1, 1, 1, 1}},         {"black", {0, 0, 0, 1}},
        {"red", {1, 0, 0, 1}},           {"green", {0, 0.5f, 0, 1}},
        {"blue", {0, 0, 1, 1}},          {"yellow", {1, 0.92f, 0.02f, 1}},
        {"orange", {1, 0.5f, 0, 1}},     {"purple", {0.63f, 0.13f, 0.94f, 1}},
        {"grey", {0.5f, 0.5f, 0.5f, 1}}, {"gray", {0.5f, 0.5f, 0.5f, 1}}};
    for (const auto& [name, color] : names) {
        if (text == name) {
            return color;
        }
    }
    if ((text.size() != 7 && text.size() != 9) || text[0] != '#') {
        return {};
    }
    unsigned value = 0;
    const auto read = std::from_chars(text.data() + 1, text.data() + text.size(), value, 16);
    // Reading stops without an error at the first character that is no digit, so the end has to be
    // checked too.
    if (read.ec != std::errc() || read.ptr != text.data() + text.size()) {
        return {};
    }
    // Six digits get full alpha: "#FF8000" becomes 0xFF8000FF.
    value = text.size() == 7 ? value << 8 | 255 : value;
    const auto channel = [&](int shift) { return static_cast<float>(value >> shift & 255) / 255; };
    return Color{channel(24), channel(16), channel(8), channel(0)};
}

// "150%" with a normal size of 40 gives 60; "60" gives 60 whatever the normal size is.
std::optional<float> ReadSize(std::string_view text, float normal)
{
    const bool isPart = text.ends_with('%');
    text.remove_suffix(isPart ? 1 : 0);
    float value = 0;
    const auto read = std::from_chars(text.data(), text.data() + text.size(), value);
    // Written as a negated range so that "nan", which from_chars accepts, is refused as well.
    if (read.ec != std::errc() || read.ptr != text.data() + text.size() || !(value > 0 && value < 10000)) {
        return {};
    }
    return isPart ? normal * value / 100 : value;
}

/// Walks through a text and remembers which tags are open.
class RichTextReader {
public:
    RichTextReader(const TextStyle& style, const TextSprites& sprites)
        : _sprites(sprites),
          _sizes{style.size},
          _colors{style.color},
          _bold{style.isBold},
          _italic{style.isItalic}
    {}

    std::vector<RichCharacter> Read(std::string_view text)
    {
        while (!text.empty()) {
            const std::size_t end = text.front() == '<' ? text.find('>') : std::string_view::npos;
            // When it is no tag, only the '<' is taken as a character and reading goes on right
            // behind it. In "<3 <b>" the first one is shown and the second still opens bold.
            if (end != std::string_view::npos && ReadTag(text.substr(1, end - 1))) {
                text.remove_prefix(end + 1);
            } else if (const char32_t code = TakeCharacter(text); code != '\r') {
                Add(code == '\t' ? ' ' : code, nullptr);
            }
        }
        // Gives the list away, so a reader serves for one text.
        return std::move(_characters);
    }

private:
    void Add(char32_t code, std::shared_ptr<const Sprite> sprite)
    {
        _characters.push_back(
            {code, _sizes.back(), _colors.back(), _bold.back(), _italic.back(), std::move(sprite)});
    }

    template <class T>
    static bool Open(std::vector<T>& values, const std::optional<T>& value)
    {
        // A value that can't be read opens nothing, and the tag is then shown as text.
        if (value) {
            values.push_back(*value);
        }
        return value.has_value();
    }
    template <class T>
    static bool Close(std::vector<T>& values)
    {
        // The style's own entry stays, so back() always has something to give. A closing tag too
        // many is swallowed without effect.
        if (values.size() > 1) {
            values.pop_back();
        }
        return true;
    }

    /// False for what is no tag.
    bool ReadTag(std::string_view tag)
    {
        const std::size_t equals = tag.find('=');
        const std::string_view key = tag.substr(0, equals);
        std::string_view value = equals == std::string_view::npos ? "" : tag.substr(equals + 1);
        if (value.size() >= 2 && value.front() == '"' && value.back() == '"') {
            value = value.substr(1, value.size() - 2);
        }
        // Percentages refer to the style's size, not to the enclosing tag, so nested ones don't
        // multiply.
        return key == "b"        ? Open(_bold, std::optional(true))
               : key == "i"      ? Open(_italic, std::optional(true))
               : key == "size"   ? Open(_sizes, ReadSize(value, _sizes.front()))
               : key == "color"  ? Open(_colors, ReadColor(value))
               : key == "/b"     ? Close(_bold)
               : key == "/i"     ? Close(_italic)
               : key == "/size"  ? Close(_sizes)
               : key == "/color" ? Close(_colors)
                                 : key == "sprite name" && AddSprite(value);
    }

    // A sprite stands in the text as one character with the size and colour in force. An unknown
    // name leaves the tag visible.
    bool AddSprite(std::string_view name)
    {
        std::shared_ptr<const Sprite> sprite = _sprites ? _sprites(name) : nullptr;
        if (!sprite) {
            return false;
        }
        Add(picture, std::move(sprite));
        return true;
    }

    // Only a reference: the function has to outlive the reader.
    const TextSprites& _sprites;
    std::vector<RichCharacter> _characters;
    // The innermost open tag is the last one; the first entry is the style's own.
    std::vector<float> _sizes;
    std::vector<Color> _colors;
    std::vector<bool> _bold, _italic;
};

} // namespace

std::vector<RichCharacter> ReadRichText(std::string_view text, const TextStyle& style,
                                        const TextSprites& sprites)
{
    return RichTextReader(style, sprites).Read(text);
}

} // namespace Velmora
