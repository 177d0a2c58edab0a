#pragma once

#include <SDL.h>

#include <array>
#include <cstdint>
#include <span>
#include <vector>

#include "engine/base/Math.h"

namespace Velmora {

/// One picture, a part of one, or a plain colour that is laid on what was drawn before.
struct Stroke {
    SDL_Texture* texture = nullptr; // none: the tint alone
    /// Stands for what the texture shows: others may be made at its address, or something else be drawn on
    /// it.
    int look = 0;
    SDL_Color tint{255, 255, 255, 255};
    /// Without a blend mode it hides whatever lies below.
    SDL_BlendMode blend = SDL_BLENDMODE_BLEND;
    SDL_Rect target{};
    SDL_Rect source{}; // empty: the whole texture
};

/// What is drawn on one texture, frame after frame. Little changes from one frame to the next, so only that
/// is drawn. The texture is cut into tiles. First the strokes are looked through from the last one, which
/// lies on top: what is hidden drops out, and each tile gets a number made of all strokes that are seen in
/// it. Then, where that is not the last frame's number, they are drawn from the first one on. Nobody has to
/// say what changed, but whatever changes the look of a stroke must be part of it.
class Strokes {
public:
    /// The ground is laid first, and hides the last frame.
    void Begin(Vec2Int size, SDL_Color ground);
    /// For the strokes from now on.
    void SetClip(const SDL_Rect& clip) { _clip = clip; }
    void Add(const Stroke& stroke);
    /// A shape whose every corner is seen from the first one, instead of the target.
    void Add(const Stroke& stroke, std::span<const SDL_Vertex> corners);

    /// Onto the renderer's target, which must still hold what was last drawn. Answers where it has changed.
    std::span<const SDL_Rect> Draw(SDL_Renderer* renderer);
    /// The target is gone: the next frame is drawn whole.
    void Forget() { _tiles.clear(); }

private:
    static constexpr int side = 32; // of a tile, in pixels

    struct Placed {
        Stroke stroke;
        std::uint64_t number = 0;
        SDL_Rect clip, seen; // at first all that the clip leaves, then what no later stroke hides
        std::size_t firstCorner = 0, corners = 0;
    };
    struct Tile {
        std::uint64_t number = 0, drawn = 0;
        std::size_t lowest = 0;               // stroke that is seen
        std::array<std::uint32_t, side> open; // in each row a bit for each pixel that nothing hides yet
        bool isAnyOpen;

        bool HasChanged() const { return number != drawn; }
        void Open();
        /// A part in the tile's own pixels.
        bool IsOpen(const SDL_Rect& part) const;
        void Close(const SDL_Rect& part);
    };

    void Place(Placed placed);
    void FindSeen(std::size_t stroke);
    Tile& At(int column, int row) { return _tiles[static_cast<std::size_t>(row * _columns + column)]; }
    void DrawChanges(SDL_Renderer* renderer);
    void DrawTiles(SDL_Renderer* renderer, const SDL_Rect& tiles);
    void Draw(SDL_Renderer* renderer, const Placed& placed) const;

    SDL_Rect _ground{}, _clip{};
    int _columns = 0, _rows = 0;
    std::vector<Tile> _tiles;
    std::vector<Placed> _strokes;
    std::vector<SDL_Vertex> _corners;
    std::vector<SDL_Rect> _changes;
};

} // namespace Velmora
