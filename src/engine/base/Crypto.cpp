/*
 * Wraps OpenSSL's digests, HMAC, key derivation, AES-CBC, Base64 and random bytes in functions
 * that take and return strings of raw bytes. Each result is written by OpenSSL into a string sized
 * beforehand, which is then cut to the length reported where that can differ. Refusals by the
 * library go through `Check` and become exceptions, while input that cannot be decrypted or
 * decoded gives an empty optional. No state is kept between calls.
 */
#include "engine/base/Crypto.h"

#include <fmt/format.h>
#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <openssl/rand.h>

#include <algorithm>
#include <limits>
#include <memory>
#include <stdexcept>

namespace Velmora {
namespace {

// For writing: the string must already have its full size, since OpenSSL writes through the
// pointer and cannot grow it.
unsigned char* Bytes(std::string& text)
{
    return reinterpret_cast<unsigned char*>(text.data());
}

const unsigned char* Bytes(std::string_view text)
{
    return reinterpret_cast<const unsigned char*>(text.data());
}

/// OpenSSL counts in int; what it writes is up to a third longer than what it reads.
int Length(std::string_view text)
{
    // Half the range of int leaves room for Base64's 4 characters per 3 bytes and for the extra
    // block of a cipher, so OpenSSL's own int counts cannot overflow either.
    if (text.size() > std::numeric_limits<int>::max() / 2) {
        throw std::length_error("More bytes than can be ciphered or encoded at once");
    }
    return static_cast<int>(text.size());
}

// Compares with 1 rather than testing for non-zero, because some OpenSSL functions report failure
// with a negative number. A bool works, too: true becomes 1.
void Check(int success, const char* what)
{
    if (success != 1) {
        throw std::runtime_error(fmt::format("OpenSSL refuses {}", what));
    }
}

std::string Digest(std::string_view bytes, const EVP_MD* kind)
{
    // The largest digest OpenSSL knows fits in here; the resize below cuts it to the real size, 16
    // bytes for MD5 and 32 for SHA-256.
    std::string digest(EVP_MAX_MD_SIZE, '\0');
    unsigned size = 0;
    Check(EVP_Digest(bytes.data(), bytes.size(), Bytes(digest), &size, kind, nullptr), "a digest");
    digest.resize(size);
    return digest;
}

// Must run before the key and vector reach OpenSSL: that gets bare pointers and reads as many
// bytes as the cipher demands, so a shorter string would be read past its end.
const EVP_CIPHER* AesFor(std::string_view key, std::string_view initialisationVector)
{
    if (initialisationVector.size() != 16) {
        throw std::invalid_argument("An initialisation vector of AES has 16 bytes");
    }
    switch (key.size()) {
        case 16:
            return EVP_aes_128_cbc();
        case 24:
            return EVP_aes_192_cbc();
        case 32:
            return EVP_aes_256_cbc();
        default:
            throw std::invalid_argument("A key of AES has 16, 24 or 32 bytes");
    }
}

// The values are those that EVP_CipherInit_ex expects in its last argument, so they must not be
// renumbered.
enum class Direction { Decrypt = 0, Encrypt = 1 };

// Throws for wrong sizes and when the cipher cannot be set up, but returns none when the data
// itself fails, so that each caller decides what that means.
std::optional<std::string> RunAes(Direction direction, std::string_view input, std::string_view key,
                                  std::string_view initialisationVector)
{
    const EVP_CIPHER* kind = AesFor(key, initialisationVector);
    const std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> context(EVP_CIPHER_CTX_new(),
                                                                             EVP_CIPHER_CTX_free);
    Check(EVP_CipherInit_ex(context.get(), kind, nullptr, Bytes(key), Bytes(initialisationVector),
                            static_cast<int>(direction)),
          "a cipher");
    // Padding can make the output longer than the input: 20 plain bytes become 32, of which the
    // update writes 16 and the final call 16.
    std::string output(input.size() + EVP_MAX_BLOCK_LENGTH, '\0');
    int size = 0;
    int lastSize = 0;
    // The final call appends behind what the update wrote, hence the shift by `size`. When
    // decrypting, it also checks and removes the padding, which is where a wrong key usually
    // shows.
    if (EVP_CipherUpdate(context.get(), Bytes(output), &size, Bytes(input), Length(input)) != 1 ||
        EVP_CipherFinal_ex(context.get(), Bytes(output) + size, &lastSize) != 1) {
        return std::nullopt;
    }
    output.resize(static_cast<std::size_t>(size + lastSize));
    return output;
}

} // namespace

std::string ToHex(std::string_view bytes)
{
    constexpr const char* digits = "0123456789abcdef";
    std::string text;
    text.reserve(bytes.size() * 2);
    for (const char byte : bytes) {
        // The mask makes this right for a signed char as well: the byte 0xA7 is -89, shifted -6,
        // masked 10, which gives 'a'; the low half gives '7'.
        text += digits[byte >> 4 & 15];
        text += digits[byte & 15];
    }
    return text;
}

std::string Md5Hex(std::string_view bytes)
{
    return ToHex(Digest(bytes, EVP_md5()));
}

std::string Sha256Hex(std::string_view bytes)
{
    return ToHex(Sha256(bytes));
}

std::string Sha256(std::string_view bytes)
{
    return Digest(bytes, EVP_sha256());
}

std::string HmacSha256Hex(std::string_view bytes, std::string_view key)
{
    std::string digest(EVP_MAX_MD_SIZE, '\0');
    unsigned size = 0;
    const auto* made =
        HMAC(EVP_sha256(), key.data(), Length(key), Bytes(bytes), bytes.size(), Bytes(digest), &size);
    Check(made != nullptr, "a signature");
    digest.resize(size);
    return ToHex(digest);
}

bool AreSameSecretly(std::string_view a, std::string_view b)
{
    // Differences are only ever added with OR and the loop has no early exit, so the time depends
    // on the shorter length and not on where the texts differ. Unequal lengths set the first bit
    // at once, so a mere prefix does not pass.
    int difference = a.size() != b.size();
    for (std::size_t i = 0; i < std::min(a.size(), b.size()); ++i) {
        difference |= a[i] ^ b[i];
    }
    return difference == 0;
}

std::string DeriveKey(std::string_view password, std::string_view salt, int iterations, std::size_t size)
{
    std::string key(size, '\0');
    // The size of `key` tells OpenSSL how many bytes to derive, so the string has to be allocated
    // in full first.
    Check(PKCS5_PBKDF2_HMAC_SHA1(password.data(), Length(password), Bytes(salt), Length(salt), iterations,
                                 Length(key), Bytes(key)),
          "to derive a key");
    return key;
}

std::string EncryptAes(std::string_view plain, std::string_view key, std::string_view initialisationVector)
{
    std::optional<std::string> cipher = RunAes(Direction::Encrypt, plain, key, initialisationVector);
    // Sizes were checked in `RunAes`, so none here means that OpenSSL itself failed, which is
    // thrown rather than handed on.
    Check(cipher.has_value(), "to encrypt");
    return *std::move(cipher);
}

std::optional<std::string> DecryptAes(std::string_view cipher, std::string_view key,
                                      std::string_view initialisationVector)
{
    return RunAes(Direction::Decrypt, cipher, key, initialisationVector);
}

std::string ToBase64(std::string_view bytes)
{
    // Every begun group of 3 bytes takes 4 characters: 4 bytes give 6 / 3 * 4 + 1 = 9, and the
    // resize drops the closing zero to leave 8.
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0'); // OpenSSL ends it with a zero
    text.resize(static_cast<std::size_t>(EVP_EncodeBlock(Bytes(text), Bytes(bytes), Length(bytes))));
    return text;
}

std::optional<std::string> FromBase64(std::string_view text)
{
    std::string bytes(text.size() / 4 * 3, '\0');
    if (text.size() % 4 != 0 || EVP_DecodeBlock(Bytes(bytes), Bytes(text), Length(text)) < 0) {
        return std::nullopt;
    }
    const std::size_t lastDigit = text.find_last_not_of('=');
    // OpenSSL counts padding as decoded zero bytes, so they are cut off here: "TQ==" decodes to 3
    // bytes, has padding 2 and keeps 1. A text of nothing but '=' counts wholly as padding.
    const std::size_t padding = text.size() - (lastDigit == text.npos ? 0 : lastDigit + 1);
    // Also keeps the subtraction below from wrapping: "====" would take 4 from 3 bytes.
    if (padding > 2) {
        return std::nullopt;
    }
    bytes.resize(bytes.size() - padding);
    // OpenSSL overlooks spaces, misplaced padding and stray bits at the end.
    return ToBase64(bytes) == text ? std::optional(std::move(bytes)) : std::nullopt;
}

std::string UnguessableBytes(std::size_t count)
{
    std::string bytes(count, '\0');
    // A failing generator throws, so the zeros the string was filled with are not returned as if
    // they were random.
    Check(RAND_bytes(Bytes(bytes), Length(bytes)), "random bytes");
    return bytes;
}

} // namespace Velmora
