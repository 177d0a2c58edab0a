/*
 * Packs and unpacks raw deflate data in memory through zlib and computes CRC-32 checksums. Both
 * directions wrap their input in a Stream, whose destructor releases zlib's state on every way
 * out, exceptions included.
 */
#include "engine/base/Compression.h"

#include <zlib.h>

#include <algorithm>
#include <array>
#include <limits>
#include <stdexcept>

namespace Velmora {
namespace {

constexpr int rawStream = -MAX_WBITS; // negative means: neither header nor checksum

/// A zlib stream that cleans up after itself.
struct Stream : z_stream {
    using Cleaner = int (*)(z_stream*);
    // Value-initializing z_stream leaves its allocators null, so zlib uses its own, and its state
    // null, so the cleaner may run even after a failed init.
    Stream(std::string_view input, Cleaner itsCleaner) : z_stream(), cleaner(itsCleaner)
    {
        // Half the range leaves room for deflateBound, which can exceed the input's size and must
        // still fit avail_out.
        if (input.size() > std::numeric_limits<uInt>::max() / 2) {
            throw std::length_error("More bytes than can be compressed at once");
        }
        next_in = reinterpret_cast<Bytef*>(const_cast<char*>(input.data()));
        avail_in = static_cast<uInt>(input.size());
    }
    ~Stream() { cleaner(this); }
    Stream(const Stream&) = delete;
    Stream& operator=(const Stream&) = delete;

    Cleaner cleaner;
};

} // namespace

std::string Deflate(std::string_view bytes)
{
    Stream stream(bytes, deflateEnd);
    if (deflateInit2(&stream, Z_BEST_COMPRESSION, Z_DEFLATED, rawStream, MAX_MEM_LEVEL, Z_DEFAULT_STRATEGY) !=
        Z_OK) {
        throw std::runtime_error("zlib refuses to compress");
    }
    std::string output(deflateBound(&stream, bytes.size()), '\0');
    stream.next_out = reinterpret_cast<Bytef*>(output.data());
    stream.avail_out = static_cast<uInt>(output.size());
    if (deflate(&stream, Z_FINISH) != Z_STREAM_END) {
        throw std::runtime_error("zlib fails to compress");
    }
    output.resize(stream.total_out);
    return output;
}

std::optional<std::string> Inflate(std::string_view bytes, std::size_t limit)
{
    Stream stream(bytes, inflateEnd);
    if (inflateInit2(&stream, rawStream) != Z_OK) {
        throw std::runtime_error("zlib refuses to decompress");
    }
    std::string output;
    std::array<char, 16384> part;
    int state = Z_OK;
    // Input that breaks off ends the loop too: inflate can't progress, returns Z_BUF_ERROR, and
    // the result is none.
    while (state == Z_OK) {
        stream.next_out = reinterpret_cast<Bytef*>(part.data());
        stream.avail_out = part.size();
        state = inflate(&stream, Z_NO_FLUSH);
        const std::size_t size = part.size() - stream.avail_out;
        // The output never exceeds the limit, so the subtraction can't wrap. With a limit of
        // 20000, a first part of 16384 leaves 3616, and a second full one is refused.
        if (size > limit - output.size()) {
            return std::nullopt;
        }
        output.append(part.data(), size);
    }
    return state == Z_STREAM_END ? std::optional(std::move(output)) : std::nullopt;
}

std::uint32_t Crc32(std::string_view bytes)
{
    return static_cast<std::uint32_t>(crc32_z(0, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size()));
}

} // namespace Velmora
