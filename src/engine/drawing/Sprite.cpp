#include "engine/drawing/Sprite.h"

#include <array>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/drawing/PixelsInternal.h"

namespace Velmora {
namespace {

/// Width and height stand at a fixed place of every PNG file, so that thousands of sprites can be listed
/// without decoding one.
Vec2Int ReadPngSize(const std::string& file)
{
    std::array<unsigned char, 24> head{};
    std::ifstream stream(file, std::ios::binary);
    stream.read(reinterpret_cast<char*>(head.data()), head.size());
    // The upper two bytes of both numbers are zero in any picture that can be shown.
    const Vec2Int size{head[18] << 8 | head[19], head[22] << 8 | head[23]};
    if (!stream || std::string(head.begin() + 1, head.begin() + 4) != "PNG" || !size.x || !size.y) {
        throw std::runtime_error("no PNG picture: " + file);
    }
    return size;
}

std::vector<std::uint8_t> ReadPicture(const std::string& file)
{
    std::ifstream stream(file, std::ios::binary);
    return {std::istreambuf_iterator<char>(stream), {}};
}

} // namespace

Sprite::Sprite(const std::string& file) : _file(file), _size(ReadPngSize(file))
{
    name = std::filesystem::path(file).stem().string();
}

Sprite::Sprite(const std::vector<std::uint8_t>& bytes)
{
    _pixels = std::make_unique<Pixels>(DecodePixels(bytes));
    _size = _pixels->size;
}

Sprite::Sprite(const Sprite& original, Pixels pixels)
    : border(original.border),
      pivot(original.pivot),
      pixelsPerUnit(original.pixelsPerUnit),
      _size(original._size),
      _pixels(std::make_unique<Pixels>(std::move(pixels)))
{
    name = original.name;
}

Sprite::~Sprite() = default;

const Pixels& Sprite::GetPixels() const
{
    std::call_once(_reading, [this] {
        if (_pixels) {
            return; // they came with the bytes
        }
        try {
            _pixels = std::make_unique<Pixels>(DecodePixels(ReadPicture(_file)));
            if (!(_pixels->size == _size)) {
                throw std::runtime_error("its size has changed");
            }
        } catch (const std::exception& exception) {
            Log::Exception("Sprite " + name, exception);
            _pixels = std::make_unique<Pixels>(_size);
            std::fill(_pixels->data.begin(), _pixels->data.end(), 0xFFFF00FF);
        }
    });
    return *_pixels;
}

} // namespace Velmora
