/*
 * Encodes and decodes the save's text with AES, or passes it to a plain encoder, as GetEncoder
 * decides.
 */
#include "data/save/SaveDataEncoder.h"

#include "engine/base/Crypto.h"

namespace Velmora::Save {
namespace {

constexpr int iterations = 1000;
constexpr std::size_t keySize = 32;
constexpr std::size_t vectorSize = 16;

} // namespace

AESDataEncoder::AESDataEncoder(std::string_view password, std::string_view salt)
{
    // One run yields 48 bytes: the first 32 are the key, the last 16 the vector. Changing the
    // password, salt or iterations makes existing saves undecodable.
    const std::string derived = DeriveKey(Sha256(password), salt, iterations, keySize + vectorSize);
    _key = derived.substr(0, keySize);
    _initialisationVector = derived.substr(keySize);
}

std::string AESDataEncoder::EncodeData(std::string_view text) const
{
    return EncryptAes(text, _key, _initialisationVector);
}

std::optional<std::string> AESDataEncoder::DecodeData(std::string_view bytes) const
{
    return DecryptAes(bytes, _key, _initialisationVector);
}

std::unique_ptr<ISaveDataEncoder> GetEncoder(eSaveEncodeType type, std::string_view password,
                                             std::string_view salt)
{
    if (type == eSaveEncodeType::AESEncryption) {
        return std::make_unique<AESDataEncoder>(password, salt);
    }
    // Every type other than AESEncryption ends here, and password and salt go unused.
    return std::make_unique<PlainDataEncoder>();
}

} // namespace Velmora::Save
