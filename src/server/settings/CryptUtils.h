#pragma once

#include <string>
#include <string_view>

namespace Velmora::Server {

/// The cipher of calls and game data, which game and server share: AES in CBC mode, written as Base64.
struct CryptUtils {
    static std::string Encrypt(std::string_view plainText, std::string_view key, std::string_view iv);
    /// Gives back what is no Base64, such as a plain answer. Throws where the cipher is damaged or was made
    /// with another key.
    static std::string Decrypt(const std::string& cipherText, std::string_view key, std::string_view iv);
};

} // namespace Velmora::Server
