#pragma once

#include <optional>
#include <string>

#include "engine/drawing/TextLayout.h"
#include "engine/ui/Graphic.h"

namespace Velmora {

class Fonts;

/// A text in a menu, with the tags of `TextLayout`. It wraps at its rectangle's width.
class Label : public Graphic {
public:
    Label();

    const std::string& Text() const { return _text; }
    void SetText(std::string_view text);
    Color GetColor() const override { return _style.color; }
    void SetColor(Color color) override;
    const TextStyle& Style() const { return _style; }
    void SetStyle(const TextStyle& style);
    /// Shows only the first characters, each where it stands in the whole text; -1 shows all. Tags don't
    /// count.
    int VisibleCharacters() const { return _visibleCharacters; }
    void SetVisibleCharacters(int count) { _visibleCharacters = count; }
    int CharacterCount() const;

    /// As wide as the text without any wrapping, as high as it is with the width that it has.
    Vec2 PreferredSize() const override;
    void Describe(Fields& fields) override;
    void Inject(Container& container) override;

private:
    void Draw(Painter& painter, const Quad& place, float scale, float alpha) const override;
    /// Sets the text in lines unless that was done for the same box.
    const TextLayout& Lines() const;
    Vec2 NaturalSize() const;
    /// The height of all lines, as wide as the label is.
    float WrappedHeight() const;
    void Forget();

    std::string _text;
    TextStyle _style;
    int _visibleCharacters = -1;
    const Fonts* _fonts = nullptr;
    TextSprites _sprites;
    // Made when they are first asked for.
    mutable std::optional<TextLayout> _lines;
    mutable std::optional<Vec2> _naturalSize;
    mutable std::optional<Vec2> _wrapped; // the width, and the height that goes with it
};

} // namespace Velmora
