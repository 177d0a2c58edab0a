#pragma once

#include <list>

#include "engine/base/Math.h"
#include "engine/base/Tracked.h"
#include "engine/drawing/PixelsInternal.h"

struct SDL_Renderer;
struct SDL_Texture;

namespace Velmora {

class RenderTexture;

struct ShownTexture {
    SDL_Texture* texture = nullptr;
    /// Its colours are multiplied by alpha already.
    bool isMultiplied = false;
};

/// What the render textures hold on this device. Gone with the device, they come back with the next frame
/// that draws them.
class DrawnTextures {
public:
    explicit DrawnTextures(SDL_Renderer* renderer);
    ~DrawnTextures() { Clear(); }
    DrawnTextures(const DrawnTextures&) = delete;
    DrawnTextures& operator=(const DrawnTextures&) = delete;

    /// Lets go of those whose owners are gone.
    void BeginFrame();
    void Clear();

    /// Makes drawing go to it; it is empty then.
    void Begin(const RenderTexture& texture, Vec2Int size);
    /// Drawing must go elsewhere by itself afterwards.
    void End();
    /// None for one that nothing was drawn into.
    ShownTexture Find(const RenderTexture& texture) const;

private:
    struct Drawn {
        Life owner;
        Vec2Int size;
        SDL_Texture* target = nullptr;
        SDL_Texture* shown = nullptr; // the target itself where the device can show it
        Pixels pixels;
    };

    static void Destroy(Drawn& drawn);
    Drawn& Take(const RenderTexture& texture);
    void Make(Drawn& drawn, Vec2Int size) const;

    SDL_Renderer* _renderer;
    unsigned _multiplied; // the blend mode for such colours
    std::list<Drawn> _all;
    Drawn* _current = nullptr;
};

} // namespace Velmora
