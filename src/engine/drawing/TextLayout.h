#pragma once

#include <functional>
#include <memory>
#include <string_view>

#include "engine/base/Enum.h"
#include "engine/base/Math.h"
#include "engine/base/Tracked.h"

namespace Velmora {

class Fields;
class Fonts;
class Sprite;
struct TextContent;

enum class HorizontalAlignment { Left, Center, Right };
enum class VerticalAlignment { Bottom, Middle, Top };
/// What happens to a text that is larger than its box.
enum class TextOverflow { Show, Clip, Ellipsis, Shrink };
EnumNames NamesOf(HorizontalAlignment);
EnumNames NamesOf(VerticalAlignment);
EnumNames NamesOf(TextOverflow);

/// How a text looks, as far as its tags don't say otherwise. Lengths are in the layout's own pixels.
struct TextStyle {
    float size = 32;
    Color color{};
    bool isBold = false;
    bool isItalic = false;
    HorizontalAlignment horizontal = HorizontalAlignment::Left;
    VerticalAlignment vertical = VerticalAlignment::Top;
    bool isWrapped = true;
    float lineSpacing = 1;
    TextOverflow overflow = TextOverflow::Show;
    Color outlineColor{0, 0, 0, 1};
    float outlineWidth = 0;
    Color shadowColor{0, 0, 0, 0};
    Vec2 shadowOffset{0, -2};

    void Describe(Fields& fields);
    bool operator==(const TextStyle&) const = default;
};

/// The sprite of a name, for pictures within a text; none when there is no such sprite.
using TextSprites = std::function<std::shared_ptr<const Sprite>(std::string_view name)>;

/// A text set in lines: made once whenever text, style or box change, drawn often. Knows the tags `<b>`,
/// `<i>`,
/// `<size=75%>`, `<size=40>`, `<color=#RRGGBB>`, `<color=#RRGGBBAA>`, `<color=red>`, their closing tags, and
/// `<sprite name=icon_gem>`. Anything else in angle brackets is text.
class TextLayout : public Tracked {
public:
    /// Lines wrap at the box's width. A width or height of 0 is as large as the text needs. The fonts must
    /// live longer.
    TextLayout(const Fonts& fonts, std::string_view text, const TextStyle& style, Vec2 box = {},
               const TextSprites& sprites = {});
    ~TextLayout() override;

    /// What the lines take, whatever the box; the preferred size of a label.
    Vec2 Size() const;
    Vec2 Box() const;
    int LineCount() const;
    /// Everything but tags; the limit of visible characters counts the same way.
    int CharacterCount() const;

private:
    friend class Painter;
    std::unique_ptr<TextContent> _content;
};

} // namespace Velmora
