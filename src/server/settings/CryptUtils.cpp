/*
 * Turns text into AES cipher written as Base64 and back, with key and vector supplied by the
 * caller on each call.
 */
#include "server/settings/CryptUtils.h"

#include <stdexcept>

#include "engine/base/Crypto.h"

namespace Velmora::Server {

std::string CryptUtils::Encrypt(std::string_view plainText, std::string_view key, std::string_view iv)
{
    return ToBase64(EncryptAes(plainText, key, iv));
}

std::string CryptUtils::Decrypt(const std::string& cipherText, std::string_view key, std::string_view iv)
{
    const std::optional<std::string> cipher = FromBase64(cipherText);
    // Text that is not Base64, or decodes to nothing, comes back unchanged instead of raising an
    // error.
    if (!cipher || cipher->empty()) {
        return cipherText;
    }
    std::optional<std::string> plain = DecryptAes(*cipher, key, iv);
    if (!plain) {
        throw std::runtime_error("the text is damaged or was enciphered with another key");
    }
    return std::move(*plain);
}

} // namespace Velmora::Server
