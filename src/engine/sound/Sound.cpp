#include "engine/sound/Sound.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstdint>
#include <filesystem>
#include <fstream>
#include <stdexcept>

namespace Velmora {
namespace {

/// In seconds. A hammer strikes once a second, and is to vary.
constexpr double shortestRest = 1.2;

/// No page of an Ogg file is longer.
constexpr std::streamoff longestPage = 65307;

std::uint64_t ReadNumber(const std::string& bytes, std::size_t at, int size)
{
    std::uint64_t number = 0;
    for (int i = size; i-- > 0;) {
        number = number << 8 | static_cast<unsigned char>(bytes[at + static_cast<std::size_t>(i)]);
    }
    return number;
}

std::string ReadBytes(std::ifstream& stream, std::streamoff from, std::streamoff size)
{
    std::string bytes(static_cast<std::size_t>(size), '\0');
    stream.seekg(from);
    stream.read(bytes.data(), size);
    return bytes;
}

/// The first page names the samples per second, the last one counts all samples: no device and no decoding
/// is needed to know a sound's length.
float ReadLength(const std::string& file)
{
    std::ifstream stream(file, std::ios::binary | std::ios::ate);
    const std::streamoff size = stream ? static_cast<std::streamoff>(stream.tellg()) : 0;
    if (size >= 58) {
        const std::string head = ReadBytes(stream, 0, 58);
        const std::streamoff tailSize = std::min(size, longestPage);
        const std::string tail = ReadBytes(stream, size - tailSize, tailSize);
        const std::size_t lastPage = tail.rfind("OggS");
        const std::uint64_t rate = ReadNumber(head, 40, 4);
        if (stream && head.compare(28, 7, "\1vorbis") == 0 && rate > 0 && lastPage != tail.npos &&
            lastPage + 14 <= tail.size()) {
            return static_cast<float>(static_cast<double>(ReadNumber(tail, lastPage + 6, 8)) /
                                      static_cast<double>(rate));
        }
    }
    throw std::runtime_error("no Ogg Vorbis sound: " + file);
}

} // namespace

Sound::Sound(const std::string& file) : _file(file), _length(ReadLength(file))
{
    std::filesystem::path path = file;
    name = path.stem().string();
    while (
        std::filesystem::exists(path.replace_filename(fmt::format("{}.{}.ogg", name, _notes.size() + 1)))) {
        _notes.push_back(std::make_shared<Sound>(path.string()));
    }
    _turn = _notes.size();
}

Sound::~Sound() = default;

std::shared_ptr<Sound> Sound::TakeNote(double time)
{
    // Whatever starts at the same moment is the same note, and heard once.
    if (time != _lastTime) {
        // Even with long rests the first note is never heard twice in a row.
        const bool goesOn = time - _lastTime < shortestRest || _turn == 0;
        _turn = goesOn ? (_turn + 1) % (_notes.size() + 1) : 0;
        _lastTime = time;
    }
    return _turn == 0 ? nullptr : _notes[_turn - 1];
}

} // namespace Velmora
