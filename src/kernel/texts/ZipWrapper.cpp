#include "kernel/texts/ZipWrapper.h"

#include "engine/base/Compression.h"
#include "engine/base/Crypto.h"

namespace Velmora {
namespace {

/// Far above any save; what unfolds to more was made to fill the memory.
constexpr std::size_t largestText = 64 << 20;

} // namespace

std::string ZipWrapper::CompressString(std::string_view text)
{
    return ToBase64(Deflate(text));
}

std::string ZipWrapper::DecompressToString(std::string_view text)
{
    const auto bytes = FromBase64(text);
    return (bytes ? Inflate(*bytes, largestText) : std::nullopt).value_or(std::string(text));
}

} // namespace Velmora
