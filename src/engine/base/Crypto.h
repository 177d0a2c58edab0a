#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace Velmora {

/// Digests as lower-case hexadecimal text.
std::string Md5Hex(std::string_view bytes);
std::string Sha256Hex(std::string_view bytes);
/// The 32 bytes themselves.
std::string Sha256(std::string_view bytes);

/// Proves to whoever knows the key that the bytes come from somebody who knows it, too.
std::string HmacSha256Hex(std::string_view bytes, std::string_view key);
/// Takes as long for texts that are nearly the same as for any others, so that nobody can feel his way to a
/// signature.
bool AreSameSecretly(std::string_view a, std::string_view b);

/// PBKDF2 with HMAC-SHA1: as many bytes as asked for, to serve as a key.
std::string DeriveKey(std::string_view password, std::string_view salt, int iterations, std::size_t size);

/// AES in CBC mode with PKCS#7 padding. Keys have 16, 24 or 32 bytes, initialisation vectors 16; others throw
/// std::invalid_argument.
std::string EncryptAes(std::string_view plain, std::string_view key, std::string_view initialisationVector);
/// None when the bytes are damaged or were made with another key.
std::optional<std::string> DecryptAes(std::string_view cipher, std::string_view key,
                                      std::string_view initialisationVector);

/// Two lower-case digits a byte.
std::string ToHex(std::string_view bytes);
/// Standard alphabet, padded, on one line.
std::string ToBase64(std::string_view bytes);
/// None for everything that `ToBase64` would not write.
std::optional<std::string> FromBase64(std::string_view text);

/// Bytes that nobody can guess. For chance in the game there is `Random`.
std::string UnguessableBytes(std::size_t count);

} // namespace Velmora
