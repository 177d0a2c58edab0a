/*
 * Caches rendered pictures as textures, grouped by owner and part, with an entry for each look:
 * its two side vectors in 1/16 pixel and its tint. Upright and Turned find the entry and judge by
 * the frame in which it was last asked for whether rendering pays; if not, Upright serves a
 * similar entry and Turned may return none. Rendering runs through picture.Render, Mirror or Turn,
 * and Upload. BeginFrame must open each frame: it advances the frame count that these decisions
 * rest on, refills the pixel budget, sweeps unused entries and destroys dropped textures.
 */
#include <SDL.h>
#include <malloc.h>

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "engine/drawing/KeptPicturesInternal.h"

namespace Velmora {
namespace {

constexpr int unit = 16;
constexpr int framesBetweenSweeps = 64;
constexpr int longestUnused = 300;
/// On a screen of a new size hardly any look fits. Until its own are made, those of the last frame serve.
constexpr int framesToSettle = 4;
constexpr int longestUnusedMeanwhile = 2;
constexpr std::size_t muchMemory = 32 << 20;
/// So long a slowly fading picture may look the same.
constexpr int framesOfASlowFade = 8;
constexpr int largestSide = 4096;
/// What moves on its own is back at a look within so many frames.
constexpr int longestRound = 150;
// A budget that the whole frame shares: two pictures of 100 by 100 use it up and a third waits.
// Looks that stand still are rendered without drawing on it.
constexpr float pixelsPerFrame = 20'000;

bool IsUpright(const Look& look)
{
    return look.right.y == 0 && look.up.x == 0;
}

Vec2Int InUnits(Vec2 vector)
{
    return {static_cast<int>(std::lround(vector.x * unit)), static_cast<int>(std::lround(vector.y * unit))};
}

/// Half a pixel more or less: only so does what swings ever return to the same look.
int Roughly(int units)
{
    // Steps of 8 units: 19 becomes 16 and 21 becomes 24.
    constexpr int step = unit / 2;
    return static_cast<int>(std::lround(static_cast<float>(units) / step)) * step;
}

Look Roughly(const Look& look)
{
    return {
        {Roughly(look.right.x), Roughly(look.right.y)}, {Roughly(look.up.x), Roughly(look.up.y)}, look.tint};
}

Vec2 InPixels(Vec2Int units)
{
    return Vec2{static_cast<float>(units.x), static_cast<float>(units.y)} * (1.0f / unit);
}

int Sign(int value)
{
    return value < 0 ? -1 : 1;
}

} // namespace

std::size_t KeptPictures::KeyHash::operator()(const Key& key) const
{
    const std::size_t part =
        (static_cast<std::size_t>(key.part.x) << 16 ^ static_cast<std::size_t>(key.part.y)) +
        (static_cast<std::size_t>(key.part.width) << 40);
    return (std::hash<const void*>()(key.owner) ^ part) * 0x9E3779B97F4A7C15u >> 7;
}

void KeptPictures::BeginFrame(Vec2Int screen)
{
    ++_frame;
    _pixelsLeft = pixelsPerFrame;
    if (!(std::exchange(_screen, screen) == screen)) {
        _lastResize = _frame;
    }
    // In the frame of a resize and the three after it, looks of the old size are swept strictly
    // and every time; otherwise each 64th frame does.
    if (_frame - _lastResize < framesToSettle) {
        Sweep(longestUnusedMeanwhile);
    } else if (_frame % framesBetweenSweeps == 0) {
        Sweep(longestUnused);
    }
    DestroyDropped();
}

void KeptPictures::Sweep(int framesUnused)
{
    for (auto entry = _looks.begin(); entry != _looks.end();) {
        Looks& looks = entry->second;
        std::erase_if(looks.all, [&](const KeptPicture& kept) {
            const bool isUnused = !looks.owner.IsAlive() || _frame - kept.lastFrame > framesUnused;
            if (isUnused) {
                Drop(kept);
            }
            return isUnused;
        });
        entry = looks.all.empty() ? _looks.erase(entry) : std::next(entry);
    }
}

void KeptPictures::Drop(const KeptPicture& kept)
{
    // Destruction waits for DestroyDropped, so a texture handed out earlier in this frame stays
    // valid. The entry keeps its pointer, so the caller must remove it.
    if (kept.texture) {
        _dropped.push_back(kept.texture);
        _droppedBytes += static_cast<std::size_t>(kept.size.x) * static_cast<std::size_t>(kept.size.y) * 4;
    }
}

void KeptPictures::DestroyDropped()
{
    std::for_each(_dropped.begin(), _dropped.end(), SDL_DestroyTexture);
    _dropped.clear();
    // At 4 bytes a pixel, this takes more than eight pictures of 1024 by 1024 dropped since the
    // last trim.
    if (_droppedBytes > muchMemory) {
        _droppedBytes = 0;
        malloc_trim(0); // the heap keeps what is freed between things that stay
    }
}

void KeptPictures::Clear()
{
    for (auto& [key, looks] : _looks) {
        Drop(looks);
    }
    _looks.clear();
    DestroyDropped();
}

void KeptPictures::Drop(Looks& looks)
{
    for (const KeptPicture& kept : looks.all) {
        Drop(kept);
    }
    looks.all.clear();
}

KeptPictures::Looks& KeptPictures::LooksOf(const Picture& picture)
{
    Looks& looks = _looks[{picture.owner, picture.part}];
    if (!looks.owner.IsAlive()) {
        // New, or another owner that was made at the place of one that is gone.
        Drop(looks);
        looks.owner = Life(picture.owner);
    }
    return looks;
}

KeptPicture& KeptPictures::Find(Looks& looks, const Look& look) const
{
    KeptPicture* stale = nullptr;
    for (KeptPicture& kept : looks.all) {
        if (kept.look == look) {
            return kept;
        }
        // An entry without a texture still remembers when its look was asked for. On the coarse
        // grid it is kept for 150 frames, so that a swing is recognised when it returns; elsewhere
        // one frame is enough to see that a look stands still. Later its place is reused.
        const int longestWait = kept.look == Roughly(kept.look) ? longestRound : 1;
        if (!kept.texture && kept.lastFrame < _frame - longestWait) {
            stale = &kept;
        }
    }
    KeptPicture& added = stale ? *stale : looks.all.emplace_back();
    added = {};
    added.look = look;
    return added;
}

/// Whether a look that was last asked for in that frame had better be rendered.
bool KeptPictures::ComesBack(int lastFrame, Vec2 size)
{
    const float pixels = std::abs(size.x * size.y);
    // Refuses a look that is new or was already asked for in this frame, and one larger than what
    // is left of the budget.
    if (lastFrame == KeptPicture::never || lastFrame >= _frame || pixels > _pixelsLeft) {
        return false;
    }
    // A yes spends budget, so ask only when rendering would follow.
    _pixelsLeft -= pixels;
    return true;
}

KeptPicture* KeptPictures::Nearest(Looks& looks, const Look& look) const
{
    KeptPicture* nearest = nullptr;
    float best = 1;
    for (KeptPicture& kept : looks.all) {
        const Look& other = kept.look;
        if (!kept.texture || !IsUpright(other) || (other.tint != look.tint && other.tint != Look::white) ||
            Sign(other.right.x) != Sign(look.right.x) || Sign(other.up.y) != Sign(look.up.y)) {
            continue;
        }
        // Too small would blur, too large would flicker.
        const float x = static_cast<float>(other.right.x) / static_cast<float>(look.right.x);
        const float y = static_cast<float>(other.up.y) / static_cast<float>(look.up.y);
        const float difference = std::max(std::abs(std::log2(x)), std::abs(std::log2(y)));
        // Both sides must exceed 0.7 of the wanted size and stay below double: for 100 wanted, 160
        // serves, as log2 of 1.6 is 0.68, but 60 doesn't. The 0.01 puts the right tint ahead of
        // white at equal size.
        if (std::min(x, y) > 0.7f && difference + (other.tint != look.tint ? 0.01f : 0) < best) {
            best = difference;
            nearest = &kept;
        }
    }
    return nearest;
}

const KeptPicture& KeptPictures::Upright(const Picture& picture, Vec2Int size, std::uint32_t tint)
{
    // A negative size means mirrored, so the limit holds for both signs.
    size = {std::clamp(size.x, -largestSide, largestSide), std::clamp(size.y, -largestSide, largestSide)};
    Looks& looks = LooksOf(picture);
    Look look{{size.x * unit, 0}, {0, size.y * unit}, tint};
    KeptPicture* kept = &Find(looks, look);
    if (!kept->texture) {
        // Asked for in the previous frame as well, the look stands still. firstFrame marks where
        // such an unbroken run began, and any gap starts it anew.
        const int lastFrame = std::exchange(kept->lastFrame, _frame);
        const bool standsStill = lastFrame == _frame - 1;
        kept->firstFrame = standsStill || lastFrame == _frame ? kept->firstFrame : _frame;
        // Applies to the first 8 frames of a run. The call goes one level deep, since tint |
        // Look::opaque is never below Look::opaque.
        if (tint < Look::opaque && _frame - kept->firstFrame < framesOfASlowFade) {
            // One opaque picture serves all the way.
            return Upright(picture, size, tint | Look::opaque);
        }
        KeptPicture* nearest = standsStill ? nullptr : Nearest(looks, look);
        const bool isOfThisSize = nearest && nearest->look.right == look.right && nearest->look.up == look.up;
        // A picture of this very size serves at once, whatever the budget; one of another size
        // serves unless rendering pays. The order matters, because ComesBack spends budget.
        if (nearest && (isOfThisSize || !ComesBack(lastFrame, InPixels({look.right.x, look.up.y})))) {
            kept = nearest;
        } else {
            // While the tint keeps changing, a white picture is made instead, which Nearest
            // accepts for any later tint.
            const bool changesColor = !standsStill && looks.all.size() > 1 && tint != Look::white;
            if (changesColor) {
                look.tint = Look::white;
                kept = &Find(looks, look);
            }
            RenderUpright(*kept, picture);
        }
    }
    // The entry served may not be the one asked for; unmarked, it would be swept while in use.
    kept->lastFrame = _frame;
    return *kept;
}

const KeptPicture* KeptPictures::Turned(const Picture& picture, Vec2 right, Vec2 up, std::uint32_t tint)
{
    if (std::max(right.Length(), up.Length()) > largestSide) {
        return nullptr;
    }
    Looks& looks = LooksOf(picture);
    const Look look{InUnits(right), InUnits(up), tint}, rough = Roughly(look);
    KeptPicture* kept = &Find(looks, look);
    int lastFrame = std::exchange(kept->lastFrame, _frame);
    // The same look in two frames running is rendered exactly, whatever the budget.
    if (!kept->texture && lastFrame == _frame - 1) {
        RenderTurned(*kept, picture, right, up);
    } else if (!kept->texture) {
        // A moving picture falls back on the look rounded to half pixels, which is likelier to
        // recur. That one is rendered once it was asked for in an earlier frame and fits the
        // budget; until then the result is null.
        if (!(rough == look)) {
            kept = &Find(looks, rough);
            lastFrame = std::exchange(kept->lastFrame, _frame);
        }
        // The box around the turned picture: right (80, 60) and up (-30, 40) give 110 by 100, so
        // 11,000 pixels are charged.
        const Vec2 reach{std::abs(right.x) + std::abs(up.x), std::abs(right.y) + std::abs(up.y)};
        if (!kept->texture && ComesBack(lastFrame, reach)) {
            RenderTurned(*kept, picture, InPixels(rough.right), InPixels(rough.up));
        }
    }
    return kept->texture ? kept : nullptr;
}

void KeptPictures::RenderUpright(KeptPicture& kept, const Picture& picture)
{
    // Divides without a remainder, since Upright builds its looks from whole pixels.
    const Vec2Int size{kept.look.right.x / unit, kept.look.up.y / unit};
    Pixels pixels = picture.Render({std::abs(size.x), std::abs(size.y)});
    Mirror(pixels, size.x < 0, size.y < 0);
    Upload(kept, std::move(pixels));
}

void KeptPictures::RenderTurned(KeptPicture& kept, const Picture& picture, Vec2 right, Vec2 up)
{
    // Rendered upright at the rounded-up side lengths and turned afterwards; a side of length 0
    // still gets one pixel.
    const Vec2Int size{std::max(static_cast<int>(std::ceil(right.Length())), 1),
                       std::max(static_cast<int>(std::ceil(up.Length())), 1)};
    Upload(kept, Turn(picture.Render(size), right, up));
}

void KeptPictures::Upload(KeptPicture& kept, Pixels pixels)
{
    // The tint can lower alpha, so it has to come before the opacity is judged.
    if (kept.look.tint != Look::white) {
        Tint(pixels, kept.look.tint);
    }
    kept.number = ++_lastNumber;
    kept.size = pixels.size;
    kept.isOpaque = IsOpaque(pixels);
    DivideByAlpha(pixels);
    kept.texture = SDL_CreateTexture(_renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC,
                                     pixels.size.x, pixels.size.y);
    if (!kept.texture) {
        throw std::runtime_error(std::string("no room for a picture: ") + SDL_GetError());
    }
    SDL_UpdateTexture(kept.texture, nullptr, pixels.data.data(), pixels.size.x * 4);
    SDL_SetTextureScaleMode(kept.texture, SDL_ScaleModeLinear);
}

} // namespace Velmora
