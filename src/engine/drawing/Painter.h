#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/base/Math.h"

struct SDL_Rect;

namespace Velmora {

class DrawnTextures;
class KeptPictures;
struct KeptPicture;
class Material;
class Picture;
class RenderTexture;
class Screen;
class Sprite;
struct Stroke;
class Strokes;
class TextLayout;

/// Where a picture goes: its lower left corner and the two sides from there. Sides may be turned, mirrored
/// and of any length.
struct Quad {
    Vec2 origin, right, up;

    static Quad Of(const Rect& rect) { return {rect.min, {rect.size.x, 0}, {0, rect.size.y}}; }
    /// From the quad's own space, 0 to 1 along both sides.
    Vec2 At(Vec2 part) const { return origin + right * part.x + up * part.y; }
    /// The upright rectangle around it.
    Rect Around() const
    {
        const Vec2 size{std::abs(right.x) + std::abs(up.x), std::abs(right.y) + std::abs(up.y)};
        return {At({0.5f, 0.5f}) - size * 0.5f, size};
    }
    Quad Part(const Rect& part) const { return {At(part.min), right * part.size.x, up * part.size.y}; }
};

enum class DrawMode { Simple, Sliced, Tiled, Filled };
enum class FillDirection { Right, Left, Up, Down, Clockwise, CounterClockwise };
EnumNames NamesOf(DrawMode);
EnumNames NamesOf(FillDirection);

/// How a sprite fills its quad.
struct SpritePaint {
    Color tint{};
    DrawMode mode = DrawMode::Simple;
    /// Sliced: screen pixels for each pixel of the sprite's border.
    float borderScale = 1;
    /// Tiled: the piece of an endless wall of pictures that is seen; one picture is 1 wide and 1 high.
    Rect tiles{{0, 0}, {1, 1}};
    /// Filled: how much of the picture is there, 0 to 1. Around the clock it starts at the top.
    float amount = 1;
    FillDirection direction = FillDirection::Right;
};

/// Draws the frames of a screen, in its pixels, y up. Every picture is kept at the size and colour in which
/// it stands still, so that showing it again is a plain copy; and only what differs from the last frame is
/// drawn.
class Painter {
public:
    explicit Painter(Screen& screen);
    ~Painter();

    void Begin(Color background);
    /// Shows the frame.
    void End();

    void DrawSprite(const Sprite& sprite, const Quad& quad, const SpritePaint& paint = {});
    /// For the many small ones that never stand still: keeps nothing for their sizes, turns and colours.
    void DrawFleeting(const Sprite& sprite, const Quad& quad, Color tint);

    /// The quad's origin is the lower left corner of the text's box; its sides are those of one layout pixel,
    /// so {1, 0} and {0, 1} show the text at its own size. With a limit only the first characters are seen,
    /// each where it stands in the whole text.
    void DrawText(const TextLayout& text, const Quad& pixel, Color tint = {}, int visibleCharacters = -1);

    /// Until the matching end everything is drawn into the texture, in its own pixels. It is empty at first.
    /// A material recolours the whole.
    void BeginTexture(const RenderTexture& texture, const Material* material = nullptr);
    void EndTexture();
    /// What was last drawn into it.
    void DrawTexture(const RenderTexture& texture, const Quad& quad, Color tint = {});

    void FillRect(const Rect& rect, Color color);
    /// Corners in order; every corner must be seen from the first one.
    void FillPolygon(std::span<const Vec2> corners, Color color);
    void DrawLine(Vec2 from, Vec2 to, float width, Color color);

    /// Nothing is drawn outside until the matching pop. Within another clip, only what both leave is left.
    void PushClip(const Rect& rect);
    void PopClip();

private:
    void DrawSliced(const Sprite& sprite, const Quad& quad, const SpritePaint& paint);
    void DrawTiled(const Sprite& sprite, const Quad& quad, const SpritePaint& paint);
    void DrawFilled(const Sprite& sprite, const Quad& quad, const SpritePaint& paint);
    void DrawPicture(const Picture& picture, const Quad& quad, Color tint, const Rect& part);
    void DrawUpright(const Picture& picture, const Quad& quad, Color tint, const Rect& part);
    void DrawShape(const Picture& picture, const Quad& quad, Color tint, std::span<const Vec2> corners);
    void DrawKept(const KeptPicture& kept, const Quad& quad, Color tint, std::span<const Vec2> corners);
    void DrawCorners(const Stroke& stroke, const Quad& quad, std::span<const Vec2> corners);
    bool IsVisible(const Quad& quad) const;
    SDL_Rect InPixels(const Rect& rect) const;
    void ApplyClip();

    Screen& _screen;
    std::unique_ptr<KeptPictures> _pictures;
    std::unique_ptr<DrawnTextures> _textures;
    std::unique_ptr<Strokes> _frame;
    Strokes* _strokes = nullptr; // of the frame, or of a texture
    Vec2Int _size;               // of what is drawn on
    std::vector<Rect> _clips;
    std::vector<Rect> _screenClips; // while a texture is drawn on
};

} // namespace Velmora
