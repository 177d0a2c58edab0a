/*
 * Keeps the device textures behind each render texture and fills them from recorded strokes. Begin
 * finds or makes the entry and hands out its strokes. End plays them into the target and, where
 * the target itself can't be shown, reads the pixels back, lets the material paint them and
 * uploads a second texture. Find then tells what to draw and how to blend it. End needs a Begin
 * before it, as _current links the two.
 */
#include <SDL.h>

#include <algorithm>
#include <stdexcept>
#include <string>
#include <utility>

#include "engine/drawing/DrawnTexturesInternal.h"
#include "engine/drawing/Material.h"
#include "engine/drawing/RenderTexture.h"

namespace Velmora {

// What is drawn over nothing leaves colours that are multiplied by alpha.
DrawnTextures::DrawnTextures(SDL_Renderer* renderer)
    : _renderer(renderer),
      _multiplied(SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA,
                                             SDL_BLENDOPERATION_ADD, SDL_BLENDFACTOR_ONE,
                                             SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD))
{}

void DrawnTextures::BeginFrame()
{
    // Drawn doesn't free its textures itself, so they must go before the list drops the entry.
    _all.remove_if([](Drawn& drawn) {
        const bool isGone = !drawn.owner.IsAlive();
        if (isGone) {
            Destroy(drawn);
        }
        return isGone;
    });
}

void DrawnTextures::Clear()
{
    std::for_each(_all.begin(), _all.end(), Destroy);
    _all.clear();
}

void DrawnTextures::Destroy(Drawn& drawn)
{
    // Both pointers may name the same texture, which must be destroyed once.
    if (drawn.shown && drawn.shown != drawn.target) {
        SDL_DestroyTexture(drawn.shown);
    }
    if (drawn.target) {
        SDL_DestroyTexture(drawn.target);
    }
    drawn.shown = drawn.target = nullptr;
}

void DrawnTextures::Make(Drawn& drawn) const
{
    Destroy(drawn);
    const Vec2Int size = drawn.size;
    const auto make = [&](int access) {
        SDL_Texture* texture = SDL_CreateTexture(_renderer, SDL_PIXELFORMAT_ARGB8888, access, size.x, size.y);
        if (!texture) {
            throw std::runtime_error(std::string("no room for a texture: ") + SDL_GetError());
        }
        SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
        return texture;
    };
    drawn.strokes.Forget();
    drawn.target = make(SDL_TEXTUREACCESS_TARGET);
    // The target can be shown if no material recolours it and the device accepts the blend mode;
    // otherwise End fills a static copy.
    const bool canBeShown = !drawn.material && SDL_SetTextureBlendMode(drawn.target, _multiplied) == 0;
    drawn.shown = canBeShown ? drawn.target : make(SDL_TEXTUREACCESS_STATIC);
}

DrawnTextures::Drawn& DrawnTextures::Take(const RenderTexture& texture)
{
    for (Drawn& drawn : _all) {
        // A gone owner reads as null, so a new texture at the same address doesn't inherit the old
        // entry.
        if (drawn.owner.Object() == &texture) {
            return drawn;
        }
    }
    Drawn& added = _all.emplace_back();
    added.owner = Life(&texture);
    return added;
}

Strokes& DrawnTextures::Begin(const RenderTexture& texture, Vec2Int size, const Material* material)
{
    _current = &Take(texture);
    if (!_current->target || !(_current->size == size) || !(_current->material == material)) {
        _current->size = size;
        _current->material = material;
        Make(*_current);
    }
    _current->strokes.Begin(size, {0, 0, 0, 0});
    return _current->strokes;
}

void DrawnTextures::End()
{
    Drawn& drawn = *std::exchange(_current, nullptr);
    SDL_SetRenderTarget(_renderer, drawn.target);
    // An empty result leaves the look number and the copy as they were.
    if (drawn.strokes.Draw(_renderer).empty()) {
        return;
    }
    // Counts down from 0, so each redrawing gets a fresh number: -1, -2 and so on.
    drawn.look = --_lastLook;
    if (drawn.shown != drawn.target) {
        Pixels& pixels = drawn.pixels;
        if (!(pixels.size == drawn.size)) {
            pixels = Pixels(drawn.size);
        }
        const int pitch = pixels.size.x * 4;
        SDL_RenderReadPixels(_renderer, nullptr, SDL_PIXELFORMAT_ARGB8888, pixels.data.data(), pitch);
        if (drawn.material) {
            drawn.material->Paint(pixels);
        }
        // SDL_BLENDMODE_BLEND multiplies by alpha itself; without the division that would happen
        // twice and darken soft edges.
        DivideByAlpha(pixels);
        SDL_UpdateTexture(drawn.shown, nullptr, pixels.data.data(), pitch);
    }
}

ShownTexture DrawnTextures::Find(const RenderTexture& texture) const
{
    for (const Drawn& drawn : _all) {
        if (drawn.owner.Object() == &texture) {
            const bool isMultiplied = drawn.shown == drawn.target;
            return {drawn.shown, drawn.look, isMultiplied ? _multiplied : SDL_BLENDMODE_BLEND, isMultiplied};
        }
    }
    return {};
}

} // namespace Velmora
