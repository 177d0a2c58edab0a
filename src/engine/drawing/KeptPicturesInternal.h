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
    int number = 0; // no other picture has it
    Vec2Int size;
    bool isOpaque = false;
    int lastFrame = never; // in which it was asked for
    int firstFrame = 0;    // of those in a row in which it was asked for

    static constexpr int never = -1;
};

/// The pictures of the last frames, each in the looks in which it stood still, or to which it came back: a
/// swinging hammer has the same few every second. For any other look on the way the nearest kept one serves,
/// so that an animation never renders in every frame. What is returned is good until the next call, its
/// texture until the next frame.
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
    bool ComesBack(int lastFrame, Vec2 size);
    KeptPicture* Nearest(Looks& looks, const Look& look) const;
    void Upload(KeptPicture& kept, Pixels pixels);
    void RenderUpright(KeptPicture& kept, const Picture& picture);
    void RenderTurned(KeptPicture& kept, const Picture& picture, Vec2 right, Vec2 up);
    void Sweep(int framesUnused);
    void Drop(const KeptPicture& kept);
    void Drop(Looks& looks);
    void DestroyDropped();

    SDL_Renderer* _renderer;
    std::unordered_map<Key, Looks, KeyHash> _looks;
    int _frame = 0;
    Vec2Int _screen;
    int _lastResize = 0;
    int _lastNumber = 0;
    float _pixelsLeft = 0;              // that may still be rendered in this frame for what comes back
    std::vector<SDL_Texture*> _dropped; // the frame at hand may still show them
    std::size_t _droppedBytes = 0;      // that the heap has not given back yet
};

} // namespace Velmora
