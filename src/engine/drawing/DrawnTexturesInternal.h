#pragma once

#include <list>

#include "engine/base/Math.h"
#include "engine/base/Tracked.h"
#include "engine/drawing/PixelsInternal.h"
#include "engine/drawing/StrokesInternal.h"

namespace Velmora {

class Material;
class RenderTexture;

struct ShownTexture {
    SDL_Texture* texture = nullptr;
    int look = 0; // another one whenever something else is on it
    SDL_BlendMode blend = SDL_BLENDMODE_BLEND;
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

    /// For what shall be on it, in the material's colours if there is one.
    Strokes& Begin(const RenderTexture& texture, Vec2Int size, const Material* material);
    void End();
    /// None for one that nothing was drawn into.
    ShownTexture Find(const RenderTexture& texture) const;

private:
    struct Drawn {
        Life owner;
        Ref<const Material> material;
        Vec2Int size;
        SDL_Texture* target = nullptr;
        SDL_Texture* shown = nullptr; // the target itself where the device can show it
        Pixels pixels;
        Strokes strokes;
        int look = 0;
    };

    static void Destroy(Drawn& drawn);
    Drawn& Take(const RenderTexture& texture);
    void Make(Drawn& drawn) const;

    SDL_Renderer* _renderer;
    SDL_BlendMode _multiplied; // for such colours
    std::list<Drawn> _all;
    Drawn* _current = nullptr;
    int _lastLook = 0; // these are negative, those of pictures positive
};

} // namespace Velmora
