#pragma once

#include <string>
#include <string_view>

#include "engine/base/Crypto.h"

namespace Velmora::Server {

inline constexpr std::string_view USER_ID_PREFIX = "index";
inline constexpr std::size_t USER_ID_SIZE = USER_ID_PREFIX.size() + 32;

/// Whether the server can have given this `id_user`: its prefix and 32 hexadecimal digits.
inline bool IsUserId(std::string_view id)
{
    return id.starts_with(USER_ID_PREFIX) && id.size() == USER_ID_SIZE &&
           id.find_first_not_of("0123456789abcdef", USER_ID_PREFIX.size()) == id.npos;
}

/// What others may know a player by. His `id_user` is all that a login needs, so nobody else learns it: no
/// player, no outside service and no log.
inline std::string PublicId(const std::string& idUser)
{
    return idUser.empty() ? "" : "player" + Sha256Hex(idUser).substr(0, 32);
}

} // namespace Velmora::Server
