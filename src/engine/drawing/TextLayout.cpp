/*
 * Breaks a text into lines and gives each character its place in a box. The TextLayout constructor
 * does all the work: it reads the marked-up text and lets a Typesetter fill the TextContent, which
 * the other methods only read. The Typesetter breaks and measures the lines, shrinks or shortens
 * them if the style asks for it, evens them out when wrapping, and places them last. FillLines
 * replaces the lines and says whether a word was torn; Measure must follow it before Fits or
 * PlaceLines can rely on sizes.
 */
#include "engine/drawing/TextLayout.h"

#include <algorithm>

#include "engine/drawing/Fonts.h"
#include "engine/drawing/RichTextInternal.h"
#include "engine/drawing/Sprite.h"
#include "engine/drawing/TextContentInternal.h"
#include "engine/files/Fields.h"

namespace Velmora {
namespace {

// The line feed isn't among them, because it ends a line by itself and is handled apart.
bool IsSpace(char32_t code)
{
    return code == ' ' || code == 0x3000;
}

/// Scripts that are written without spaces: a line may end after any character.
bool IsEastAsian(char32_t code)
{
    // The first range also holds kana and their punctuation. Hangul syllables lie outside all of
    // them, so Korean breaks at its spaces.
    return (code >= 0x2E80 && code <= 0x9FFF) || (code >= 0xF900 && code <= 0xFAFF) ||
           (code >= 0xFF00 && code <= 0xFFEF) || (code >= 0x20000 && code <= 0x3FFFF);
}

// Closing marks, small kana and the long vowel mark stay with the character before them.
bool MayStartLine(char32_t code)
{
    constexpr std::u32string_view never =
        U"、。，．：；！？）」』】》〉〕］｝”’»…‥・ー々ゝゞぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮ％.,:;!?)]"
        U"}"
        U"%";
    return never.find(code) == never.npos;
}

/// Where a speaker would pause.
bool IsPause(char32_t code)
{
    constexpr std::u32string_view pauses = U"、。，．：；！？….,:;!?";
    return pauses.find(code) != pauses.npos;
}

bool IsHiragana(char32_t code)
{
    return code >= 0x3041 && code <= 0x309F;
}

bool IsKatakana(char32_t code)
{
    // The long vowel mark lies in this range, so a word such as コーヒー is not cut at it.
    return code >= 0x30A0 && code <= 0x30FF;
}

/// Japanese endings are written in hiragana, and few phrases begin with it; foreign words are katakana.
bool IsPhraseEnd(char32_t before, char32_t after)
{
    constexpr std::u32string_view joints = U"きぎしちびみり"; // as in 読み込む
    // In 本を読む the phrase ends between を and 読. The joints are left out because a verb's stem often
    // ends in them with another verb following.
    return !IsHiragana(after) && ((IsHiragana(before) && joints.find(before) == joints.npos) ||
                                  (IsKatakana(before) && !IsKatakana(after)));
}

// Opening brackets and currency signs belong to what follows them.
bool MayEndLine(char32_t code)
{
    constexpr std::u32string_view never = U"（「『【《〈〔［｛“‘([{$￥＄";
    return never.find(code) == never.npos;
}

/// Where lines may end, from the best places to all.
enum class Breaks { AfterPauses, BetweenPhrases, Anywhere };

/// Sets characters in lines.
class Typesetter {
public:
    Typesetter(TextContent& content, std::vector<RichCharacter> text, HanShapes han)
        : _content(content), _glyphs(*content.glyphs), _text(std::move(text))
    {
        FindLetters(han);
        // A single kana is enough to turn on the rules for phrases; Chinese text has none and may
        // break between any two characters.
        _isJapanese = std::any_of(_text.begin(), _text.end(), [](const RichCharacter& character) {
            return IsHiragana(character.code) || IsKatakana(character.code);
        });
    }

    void Set()
    {
        BreakLines();
        // A torn word counts as not fitting here, even if the box would hold its pieces.
        if (_content.style.overflow == TextOverflow::Shrink && (_isTorn || !Fits())) {
            Shrink();
        } else if (_content.style.overflow == TextOverflow::Ellipsis && !Fits()) {
            Shorten();
        }
        // Comes after the size is settled, for it keeps the number of lines found with that size.
        // Without a limit only line feeds end lines, and there is nothing to even out.
        if (Limit() > 0) {
            Balance();
        }
        PlaceLines();
    }

private:
    struct Letter {
        GlyphShape shape;
        // Kept apart from the scale, so that Shrink can try many sizes without asking for the
        // glyphs again.
        float advance = 0; // at the text's full size
    };

    void FindLetters(HanShapes han)
    {
        _letters.clear();
        for (const RichCharacter& character : _text) {
            Letter letter{_glyphs.Find(character.code, character.isBold, character.isItalic, han), 0};
            // Starts over for the whole text. The second round asks for Chinese shapes, so it
            // can't come here again.
            if (han == HanShapes::Japanese && Glyphs::IsOf(letter.shape, HanShapes::Chinese)) {
                // Such as the name of the Chinese language: no word has letters of two fonts.
                return FindLetters(HanShapes::Chinese);
            }
            if (character.sprite) {
                // As wide as its proportions ask for at the height that PlaceOfSprite gives it: at
                // size 20, a picture of 64 x 32 takes 20 * 1.15 * 2 = 46.
                const Vec2Int size = character.sprite->Size();
                letter.advance =
                    character.size * 1.15f * static_cast<float>(size.x) / static_cast<float>(size.y);
            } else if (character.code != '\n') {
                letter.advance = character.size * _glyphs.Advance(letter.shape);
            }
            // Line feeds get a letter too, with no advance, so that one index serves both lists.
            _letters.push_back(letter);
        }
    }

    float Size(const RichCharacter& character) const { return character.size * _scale; }
    float Advance(std::size_t index) const { return _letters[index].advance * _scale; }
    // Zero stands for no limit.
    float Limit() const { return _content.style.isWrapped ? _content.box.x : 0; }

    // The index must be at least 1, since the character before it is looked at.
    bool MayBreakBefore(std::size_t index, Breaks breaks) const
    {
        const char32_t before = _text[index - 1].code, after = _text[index].code;
        // Spaces stay at the end of the line they follow, so a line that was wrapped never begins
        // with one.
        if (IsSpace(after) || !MayStartLine(after)) {
            return false;
        }
        if (IsSpace(before)) {
            // After a space the pause is sought one character further back: in "Yes, no" the line
            // may end before "no" because of the comma.
            return breaks != Breaks::AfterPauses || (index > 1 && IsPause(_text[index - 2].code));
        }
        // One East Asian neighbour is enough for a break without a space; between two others it
        // would cut a word.
        if ((!IsEastAsian(before) && !IsEastAsian(after)) || !MayEndLine(before)) {
            return false;
        }
        return breaks == Breaks::Anywhere || IsPause(before) ||
               (breaks == Breaks::BetweenPhrases && (!_isJapanese || IsPhraseEnd(before, after)));
    }

    /// Sets the line's end and width; returns where the next one begins, or beyond the text after the last.
    std::size_t FillLine(TextLine& line, float limit, Breaks breaks)
    {
        // Zero can stand for "none yet", because a break always lies behind the line's first
        // character.
        std::size_t lastBreak = 0;
        float width = 0, widthAtBreak = 0;
        line.width = 0;
        for (line.end = line.first; line.end < _text.size(); ++line.end) {
            const char32_t code = _text[line.end].code;
            if (code == '\n') {
                return line.end + 1;
            }
            if (line.end > line.first && MayBreakBefore(line.end, breaks)) {
                lastBreak = line.end;
                // The line's width ends at its last visible character. With a limit of 100 and 15
                // for each character, "aa bb cc" overflows at the first c with 105; the line ends
                // before it and is 75 wide, without the space.
                widthAtBreak = line.width;
            }
            width += Advance(line.end);
            if (IsSpace(code)) {
                continue;
            }
            // The first character stays even if it is too wide by itself; otherwise the next line
            // would begin at the same place forever.
            if (limit > 0 && width > limit + 0.01f && line.end > line.first) {
                _isTorn |= !lastBreak;
                line.end = lastBreak ? lastBreak : line.end;
                line.width = lastBreak ? widthAtBreak : line.width;
                return line.end;
            }
            line.width = width;
        }
        // One beyond the size ends the loop in FillLines. A final line feed returns the size
        // itself, which still gives an empty line after it, and an empty text gets one line for
        // the same reason.
        return _text.size() + 1;
    }

    void FillLines(float limit, Breaks breaks)
    {
        _content.lines.clear();
        _isTorn = false;
        for (std::size_t next = 0; next <= _text.size();) {
            TextLine line;
            line.first = next;
            next = FillLine(line, limit, breaks);
            _content.lines.push_back(line);
        }
    }

    void BreakLines()
    {
        FillLines(Limit(), Breaks::Anywhere);
        Measure();
    }

    /// Whether the box holds the text in so many lines that tear no word.
    bool FitsInPhrases(std::size_t lines)
    {
        FillLines(Limit(), Breaks::BetweenPhrases);
        Measure();
        return !_isTorn && _content.lines.size() <= lines && Fits();
    }

    /// Makes lines about equally long. They end where the text pauses if that costs no further line.
    void Balance()
    {
        std::size_t count = _content.lines.size();
        // Each trial replaces the lines, so the last one made need not be the one to keep.
        const auto fits = [&](float width, Breaks breaks) {
            FillLines(width, breaks);
            return !_isTorn && _content.lines.size() <= count;
        };
        if (count < 2 || _isTorn) {
            return;
        }
        Breaks breaks = Breaks::AfterPauses;
        // Goes from the best breaks to all, until the full width needs no more lines than before.
        // Breaks anywhere need no trial, as the lines were first made that way.
        while (breaks != Breaks::Anywhere && !fits(Limit(), breaks)) {
            breaks = static_cast<Breaks>(static_cast<int>(breaks) + 1);
        }
        // Japanese that would have to break within phrases may take one more line instead, if the
        // box has room for it.
        if (breaks == Breaks::Anywhere && _isJapanese && FitsInPhrases(count + 1)) {
            breaks = Breaks::BetweenPhrases;
            ++count;
        }
        float tooNarrow = 0, wide = Limit();
        // Seeks the narrowest width that still does with as many lines; that makes them about
        // equal. Eight halvings bring a width of 400 to within 1.6.
        for (int i = 0; i < 8; ++i) {
            const float middle = (tooNarrow + wide) / 2;
            (fits(middle, breaks) ? wide : tooNarrow) = middle;
        }
        // The last trial may have been too narrow, so the lines are made once more with the width
        // that is known to do.
        FillLines(wide, breaks);
        Measure();
    }

    void Measure()
    {
        // Heights count from the text's upper edge, which is 0, so everything below is negative
        // until PlaceLines moves it.
        _content.size = {};
        float baseline = 0;
        for (TextLine& line : _content.lines) {
            // An empty line has no character to take its height from and uses the style's size.
            float size = line.first == line.end ? _content.style.size * _scale : 0;
            for (std::size_t i = line.first; i < line.end; ++i) {
                size = std::max(size, Size(_text[i]));
            }
            const bool isFirst = &line == &_content.lines.front();
            // The spacing stretches the way from the last line's descent to this baseline, not the
            // space above the first line. With size 20, ascent 0.8, descent 0.2 and spacing 1.5,
            // the baselines lie at -16 and -46, and the text is 50 high.
            const float step = isFirst
                                   ? size * _glyphs.Ascent()
                                   : (size * _glyphs.Ascent() + _lastDescent) * _content.style.lineSpacing;
            baseline -= step;
            _lastDescent = size * _glyphs.Descent();
            line.top = baseline + size * _glyphs.Ascent();
            line.bottom = baseline - _lastDescent;
            _content.size = {std::max(_content.size.x, line.width), -line.bottom};
        }
    }

    bool Fits() const
    {
        const Vec2 box = _content.box, size = _content.size;
        // A side of zero or less sets no limit, and the small addition forgives rounding.
        return (box.x <= 0 || size.x <= box.x + 0.01f) && (box.y <= 0 || size.y <= box.y + 0.01f);
    }

    void Shrink()
    {
        // Full size has already failed, so it is the upper end. Below 0.2 nothing is tried: a text
        // that is still too large then stays at that scale and overflows. Seven halvings leave an
        // error of about 0.006.
        float fitting = 0.2f, tooLarge = 1;
        for (int i = 0; i < 7; ++i) {
            _scale = (fitting + tooLarge) / 2;
            BreakLines();
            (!_isTorn && Fits() ? fitting : tooLarge) = _scale;
        }
        // The last scale tried may have been too large.
        _scale = fitting;
        BreakLines();
    }

    /// Keeps the lines that fit, at least one, and ends the last of them in an ellipsis.
    void Shorten()
    {
        if (_text.empty()) {
            return;
        }
        std::size_t count = 1;
        // A line's bottom, turned positive, is the height of the text down to that line.
        while (count < _content.lines.size() &&
               (_content.box.y <= 0 || -_content.lines[count].bottom <= _content.box.y + 0.01f)) {
            ++count;
        }
        // Without wrapping each line may be too long by itself; only the last kept one is shortened.
        const TextLine last = _content.lines[count - 1];
        // The dots look like the last character kept. The first line may be empty and end at 0,
        // hence the lower bound on the index.
        RichCharacter ellipsis = _text[std::max(last.end, std::size_t{1}) - 1];
        ellipsis.code = U'…';
        ellipsis.sprite = nullptr;
        const GlyphShape dots =
            _glyphs.Find(ellipsis.code, ellipsis.isBold, ellipsis.isItalic, HanShapes::Chinese);
        float width = Size(ellipsis) * _glyphs.Advance(dots);
        std::size_t end = last.first;
        // The room for the dots is taken first. With a box of 100, dots of 15 and letters of 20,
        // four letters stay, for a fifth would make 115.
        while (end < last.end && (_content.box.x <= 0 || width + Advance(end) <= _content.box.x)) {
            width += Advance(end++);
        }
        while (end > last.first && IsSpace(_text[end - 1].code)) {
            --end;
        }
        // Text and letters are cut and extended together, as they share their indices. The advance
        // is stored at full size, because Advance applies the scale.
        _text.resize(end);
        _text.push_back(ellipsis);
        _letters.resize(end);
        _letters.push_back({dots, ellipsis.size * _glyphs.Advance(dots)});
        BreakLines();
    }

    void PlaceLines()
    {
        const TextStyle& style = _content.style;
        const Vec2 size = _content.size;
        const Vec2 box{_content.box.x > 0 ? _content.box.x : size.x,
                       _content.box.y > 0 ? _content.box.y : size.y};
        // How high the text's upper edge lies above the box's lower one. A text 40 high in a box
        // of 100 gets 100 at the top, 70 in the middle and 40 at the bottom.
        const float top = style.vertical == VerticalAlignment::Top      ? box.y
                          : style.vertical == VerticalAlignment::Middle ? (box.y + size.y) / 2
                                                                        : size.y;
        // Only now, after the last line break: a side that was open takes the text's size here,
        // and Limit would take that for a bound.
        _content.box = box;
        _content.characters.resize(_text.size());
        for (TextLine& line : _content.lines) {
            // Negative when a line is wider than the box; a centred one then sticks out on both
            // sides.
            const float room = box.x - line.width;
            Vec2 pen{style.horizontal == HorizontalAlignment::Left     ? 0
                     : style.horizontal == HorizontalAlignment::Center ? room / 2
                                                                       : room,
                     0};
            line.top += top;
            line.bottom += top;
            const float height = line.top - line.bottom;
            // The line's height is its ascent and descent together, so this share of it is the
            // descent, which lifts the pen to the baseline.
            pen.y = line.bottom + height * _glyphs.Descent() / (_glyphs.Ascent() + _glyphs.Descent());
            // One further than the line's end, so that the line feed gets a place too. After a
            // wrapped line that is the next line's first character, which the next round places
            // again, correctly.
            for (std::size_t i = line.first; i < std::min(line.end + 1, _text.size()); ++i) {
                PlaceCharacter(i, pen);
                pen.x += _content.characters[i].advance;
            }
        }
    }

    void PlaceCharacter(std::size_t index, Vec2 pen)
    {
        const RichCharacter& character = _text[index];
        const bool isBlank = IsSpace(character.code) || character.code == '\n';
        _content.characters[index] = {_letters[index].shape, character.sprite, pen,    Advance(index),
                                      Size(character),       character.color,  isBlank};
    }

    TextContent& _content;
    Glyphs& _glyphs;
    std::vector<RichCharacter> _text;
    std::vector<Letter> _letters; // one for each character
    bool _isJapanese = false;
    bool _isTorn = false; // a word that is longer than a line goes on in the next one
    float _scale = 1;
    float _lastDescent = 0;
};

} // namespace

EnumNames NamesOf(HorizontalAlignment)
{
    // Static, so that the names outlive the call.
    static constexpr EnumName names[] = {{"left", 0}, {"center", 1}, {"right", 2}};
    return names;
}

EnumNames NamesOf(VerticalAlignment)
{
    static constexpr EnumName names[] = {{"bottom", 0}, {"middle", 1}, {"top", 2}};
    return names;
}

EnumNames NamesOf(TextOverflow)
{
    static constexpr EnumName names[] = {{"show", 0}, {"clip", 1}, {"ellipsis", 2}, {"shrink", 3}};
    return names;
}

void TextStyle::Describe(Fields& fields)
{
    fields("size", size)("color", color)("bold", isBold)("italic", isItalic);
    fields("horizontal", horizontal)("vertical", vertical)("wrap", isWrapped)("lineSpacing", lineSpacing);
    fields("overflow", overflow)("outlineColor", outlineColor)("outlineWidth", outlineWidth);
    fields("shadowColor", shadowColor)("shadowOffset", shadowOffset);
}

TextLayout::TextLayout(const Fonts& fonts, std::string_view text, const TextStyle& style, Vec2 box,
                       const TextSprites& sprites)
    : _content(std::make_unique<TextContent>())
{
    // Only pointed to, not owned. The Typesetter uses it at once, so it must not be null.
    _content->glyphs = fonts._glyphs.get();
    _content->style = style;
    _content->box = box;
    // Without a function that tells the language, Han characters take their Chinese shapes.
    const bool isJapanese = fonts._language && fonts._language() == "JA";
    Typesetter(*_content, ReadRichText(text, style, sprites),
               isJapanese ? HanShapes::Japanese : HanShapes::Chinese)
        .Set();
}

TextLayout::~TextLayout() = default;

Vec2 TextLayout::Size() const
{
    // Spaces at the ends of lines are not part of the width.
    return _content->size;
}

Vec2 TextLayout::Box() const
{
    // A side that was given as zero holds the text's own size by now.
    return _content->box;
}

int TextLayout::LineCount() const
{
    return static_cast<int>(_content->lines.size());
}

int TextLayout::CharacterCount() const
{
    // Spaces, line feeds and pictures count as well; of a shortened text, only what was kept and
    // the ellipsis.
    return static_cast<int>(_content->characters.size());
}

} // namespace Velmora
