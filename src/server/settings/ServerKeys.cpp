/*
 * Gathers the keys from the secrets, each under its own fixed name; another name would ask for
 * another secret.
 */
#include "server/settings/ServerKeys.h"

#include "engine/files/Secrets.h"

namespace Velmora::Server {

ServerKeys ServerKeys::Read(Secrets& secrets)
{
    return {.signing = secrets.Get("call_signature", 32),
            .cipherKey = secrets.Get("call_cipher_key", 32),
            .cipherVector = secrets.Get("call_cipher_vector", 16),
            .geoIp = secrets.Get("geo_ip_key", 20)};
}

} // namespace Velmora::Server
