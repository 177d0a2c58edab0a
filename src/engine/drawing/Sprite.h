#pragma once

#include <cstdint>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "engine/files/Asset.h"

namespace Velmora {

struct Pixels;

/// A picture to draw. Its size is known at once; its pixels are read when they are first needed, or ahead of
/// that.
class Sprite : public Asset {
public:
    /// From a PNG file. Throws when there is none.
    explicit Sprite(const std::string& file);
    /// From the bytes of a picture file (PNG, JPEG ...), such as a downloaded one. Throws when they are none.
    explicit Sprite(const std::vector<std::uint8_t>& bytes);
    /// A copy with other pixels, as many as before.
    Sprite(const Sprite& original, Pixels pixels);
    ~Sprite() override;

    Vec2Int Size() const { return _size; }
    /// Reads them if need be. A file that broke since is logged once and shows as a loud magenta.
    const Pixels& GetPixels() const;

    /// The part along each side that keeps its shape when the picture is drawn sliced, in pixels.
    Insets border;
    /// The point that lies on the object's position, from 0, 0 (lower left) to 1, 1.
    Vec2 pivot{0.5f, 0.5f};
    /// How many pixels make one unit of the world.
    float pixelsPerUnit = 100;

private:
    std::string _file;
    Vec2Int _size;
    /// Pixels are also read ahead, on another thread: whoever needs them meanwhile waits.
    mutable std::once_flag _reading;
    mutable std::unique_ptr<Pixels> _pixels;
};

} // namespace Velmora
