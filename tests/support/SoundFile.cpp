/*
 * Writes just enough for a reader to work out the length: the sample rate in the first page and
 * the count of samples in the last.
 */
#include "support/SoundFile.h"

#include <cmath>
#include <cstdint>

namespace Velmora {

std::string SoundFile(double seconds)
{
    const auto number = [](std::uint64_t value, int size) {
        std::string bytes;
        for (int i = 0; i < size; ++i) {
            // Lowest byte first: 44100 in four bytes is 44 AC 00 00.
            bytes += static_cast<char>(value >> 8 * i & 255);
        }
        return bytes;
    };
    const auto page = [&](std::uint64_t samples) {
        return "OggS" + number(0, 2) + number(samples, 8) + std::string(14, '\0');
    };
    const std::string head = page(0) + "\1vorbis" + number(0, 4) + number(2, 1) + number(44100, 4);
    // 1.5 seconds give 66150 samples.
    return head + std::string(14, '\0') + page(static_cast<std::uint64_t>(std::lround(seconds * 44100)));
}

} // namespace Velmora
