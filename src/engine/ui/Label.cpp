/*
 * Draws a menu's text and tells layouts how much room it wants. Three results are kept between
 * calls: the lines set for the current box, the size without wrapping, and the wrapped height of a
 * shrinking text. SetText and SetStyle drop them together; a resized rectangle is noticed when
 * lines or height are next asked for. Inject has to come before measuring or drawing, since both
 * need the fonts that it fetches.
 */
#include "engine/ui/Label.h"

#include <cmath>

#include "engine/base/Container.h"
#include "engine/drawing/Fonts.h"
#include "engine/drawing/Painter.h"
#include "engine/drawing/Sprite.h"
#include "engine/scene/Assets.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"

namespace Velmora {

Label::Label() : Graphic(false)
{
    _style.size = 40;
    _style.horizontal = HorizontalAlignment::Center;
    _style.vertical = VerticalAlignment::Middle;
}

void Label::Describe(Fields& fields)
{
    fields("text", _text)("takesHits", _takesHits)("visibleCharacters", _visibleCharacters);
    _style.Describe(fields);
}

void Label::Inject(Container& container)
{
    Graphic::Inject(container);
    Assets* assets = nullptr;
    Fonts* fonts = nullptr;
    container.Fill(fonts, assets);
    _fonts = fonts;
    _sprites = [assets](std::string_view name) { return assets->Load<Sprite>(name); };
}

void Label::Forget()
{
    _lines.reset();
    _naturalSize.reset();
    _wrapped.reset();
}

void Label::SetText(std::string_view text)
{
    if (_text != text) {
        _text = text;
        Forget();
    }
}

void Label::SetStyle(const TextStyle& style)
{
    if (!(_style == style)) {
        _style = style;
        Forget();
    }
}

void Label::SetColor(Color color)
{
    // Fading needs no new lines: the whole text is drawn with the colour's alpha.
    if (!(color.WithAlpha(1) == _style.color.WithAlpha(1))) {
        // Going from {1, 0, 0, 1} to {1, 0, 0, 0.5} keeps the lines, going to {0, 1, 0, 1} drops
        // them. The measured sizes stay, as colour doesn't change them.
        _lines.reset();
    }
    _style.color = color;
}

const TextLayout& Label::Lines() const
{
    const Vec2 box = Object().Rect()->Size();
    if (!_lines || !(_lines->Box() == box)) {
        TextStyle style = _style;
        // The lines are set opaque and Draw multiplies the alpha in; with it in both places a fade
        // would count twice.
        style.color.a = 1;
        _lines.emplace(*_fonts, _text, style, box, _sprites);
    }
    return *_lines;
}

int Label::CharacterCount() const
{
    return Lines().CharacterCount();
}

Vec2 Label::NaturalSize() const
{
    if (!_naturalSize) {
        TextStyle style = _style;
        style.isWrapped = false;
        const Vec2 size = TextLayout(*_fonts, _text, style, {}, _sprites).Size();
        // Whole units, so that a label of this size has room for its text in spite of all rounding.
        _naturalSize = Vec2{std::ceil(size.x), std::ceil(size.y)};
    }
    return *_naturalSize;
}

float Label::WrappedHeight() const
{
    const float width = Object().Rect()->Size().x;
    if (_style.overflow != TextOverflow::Shrink) {
        return std::ceil(Lines().Size().y);
    }
    // Kept by width alone, so a layout that changes the height causes no new measurement.
    if (!_wrapped || _wrapped->x != width) {
        // What shrinks to the room that it has would ask for ever less.
        TextStyle style = _style;
        style.overflow = TextOverflow::Show;
        _wrapped = Vec2{width, std::ceil(TextLayout(*_fonts, _text, style, {width, 0}, _sprites).Size().y)};
    }
    return _wrapped->y;
}

Vec2 Label::PreferredSize() const
{
    const Vec2 natural = NaturalSize();
    // With a natural width of 300, a label 320 wide asks for its natural height, one 200 wide for
    // the height of its wrapped lines.
    const bool isOneBlock = !_style.isWrapped || Object().Rect()->Size().x >= natural.x;
    return {natural.x, isOneBlock ? natural.y : WrappedHeight()};
}

void Label::Draw(Painter& painter, const Quad& place, float, float alpha) const
{
    const Vec2 size = Object().Rect()->Size();
    if (_text.empty() || size.x <= 0 || size.y <= 0) {
        return;
    }
    // One unit of the text's box along each side: a right side of {400, 0} over a width of 200
    // gives {2, 0}. The check above keeps zero out of the division.
    const Quad unit{place.origin, place.right / size.x, place.up / size.y};
    painter.DrawText(Lines(), unit, {1, 1, 1, alpha * _style.color.a}, _visibleCharacters);
}

} // namespace Velmora
