#pragma once

#include <string>

namespace Velmora {
class Secrets;
}

namespace Velmora::Server {

/// What game and server must both know and nobody else: each makes or reads it in the data folder's secrets.
struct ServerKeys {
    static ServerKeys Read(Secrets& secrets);

    /// Follows each text that is signed.
    std::string signing;
    std::string cipherKey;
    std::string cipherVector;
    /// Lets the game ask for its country.
    std::string geoIp;
};

} // namespace Velmora::Server
