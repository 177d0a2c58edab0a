#pragma once

#include <cstdint>
#include <unordered_map>
#include <vector>

#include "engine/base/Tracked.h"
#include "engine/drawing/PixelsInternal.h"

struct SDL_Renderer;
struct SDL_Texture;

namespace Velmora {

/// Something that can be drawn at any size: a sprite, a piece of one, a text.
class Picture {
public:
    Picture(const Tracked& pictureOwner, const PixelRect& ownersPart) : owner(&pictureOwner), part(ownersPart)
    {}
    virtual ~Picture() = default;
    virtual Pixels Render(Vec2Int size) const = 0;

    const Tracked* owner;
    PixelRect part;
};

/// How a picture stands on the screen: its two sides in sixteenths of a pixel, and its colour (0xAARRGGBB).
struct Look {
    static constexpr std::uint32_t white = 0xFFFFFFFF, opaque = 0xFF000000;

    Vec2Int right, up;
    std::uint32_t tint = white;

    bool operator==(const Look&) const = default;
};

struct KeptPicture {
    Look look;
    SDL_Texture* texture = nullptr;
    Vec2Int size;
    bool isOpaque = false;
    int lastFrame = 0;
    int firstFrame = 0; // of those in a row in which it was asked for
};

/// The pictures of the last frames, each in the looks in which it stood still. While a picture moves through
/// sizes or colours, the nearest kept look serves, so that an animation never renders in every frame. What is
/// returned is good until the next call.
class KeptPictures {
public:
    explicit KeptPictures(SDL_Renderer* renderer) : _renderer(renderer) {}
    ~KeptPictures() { Clear(); }
    KeptPictures(const KeptPictures&) = delete;
    KeptPictures& operator=(const KeptPictures&) = delete;

    void BeginFrame(Vec2Int screen);
    void Clear();

    /// A negative width or height is a mirrored one. The result may be of another size, and white or opaque.
    const KeptPicture& Upright(const Picture& picture, Vec2Int size, std::uint32_t tint);
    /// None while the picture still turns.
    const KeptPicture* Turned(const Picture& picture, Vec2 right, Vec2 up, std::uint32_t tint);

private:
    struct Key {
        const Tracked* owner;
        PixelRect part;
        bool operator==(const Key&) const = default;
    };
    struct KeyHash {
        std::size_t operator()(const Key& key) const;
    };
    struct Looks {
        Life owner;
        std::vector<KeptPicture> all;
    };

    Looks& LooksOf(const Picture& picture);
    KeptPicture& Find(Looks& looks, const Look& look) const;
    KeptPicture* Nearest(Looks& looks, const Look& look) const;
    void Upload(KeptPicture& kept, Pixels pixels) const;
    void RenderUpright(KeptPicture& kept, const Picture& picture) const;
    void Sweep(int framesUnused);
    void Drop(const KeptPicture& kept);
    void Drop(Looks& looks);

    SDL_Renderer* _renderer;
    std::unordered_map<Key, Looks, KeyHash> _looks;
    int _frame = 0;
    Vec2Int _screen;
    int _lastResize = 0;
    std::size_t _dropped = 0; // bytes that the heap has not given back yet
};

} // namespace Velmora
