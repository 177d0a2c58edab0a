#pragma once

#include <string>

#include "engine/base/Crypto.h"

namespace Velmora::Server {

/// What others may know a player by. His `id_user` is all that a login needs, so nobody else learns it: no
/// player, no outside service and no log.
inline std::string PublicId(const std::string& idUser)
{
    return idUser.empty() ? "" : "player" + Sha256Hex(idUser).substr(0, 32);
}

} // namespace Velmora::Server
