#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace Velmora {

/// One raw deflate stream, as small as it gets: no header, no checksum.
std::string Deflate(std::string_view bytes);
/// None when the bytes are no whole stream, or hold more than the limit: a few bytes can unfold to gigabytes.
std::optional<std::string> Inflate(std::string_view bytes, std::size_t limit);
/// The checksum that archives have: it finds damage, no intent.
std::uint32_t Crc32(std::string_view bytes);

} // namespace Velmora
