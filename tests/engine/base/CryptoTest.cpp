/*
 * Checks hashes, signatures, encryption, Base64 and compression against known results and by
 * undoing what was done. Damaged or foreign input is answered with an empty optional, while a key
 * or vector of the wrong size throws. Binary values are written as hex digits and turned into
 * bytes by FromHex.
 */
#include <gtest/gtest.h>

#include "engine/base/Compression.h"
#include "engine/base/Crypto.h"

namespace Velmora {
namespace {

std::string FromHex(std::string_view digits)
{
    std::string bytes;
    // Two digits make one byte: "ea6c" gives 0xea and 0x6c. An odd digit at the end would become a
    // byte of its own.
    for (std::size_t i = 0; i < digits.size(); i += 2) {
        bytes += static_cast<char>(std::stoi(std::string(digits.substr(i, 2)), nullptr, 16));
    }
    return bytes;
}

TEST(Crypto, DigestsAndKeysMatchThePublishedVectors)
{
    EXPECT_EQ(Md5Hex(""), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(Md5Hex("message digest"), "f96b697d7cb7938d525a2f31aaf161d0");
    EXPECT_EQ(Sha256Hex("abc"), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
    EXPECT_EQ(Sha256("abc"), FromHex(Sha256Hex("abc")));
    EXPECT_EQ(DeriveKey("password", "salt", 2, 20), FromHex("ea600e44311f192490414fa62d3027f05da0c066"));
    EXPECT_EQ(DeriveKey("passwordPASSWORDpassword", "saltSALTsaltSALTsaltSALTsaltSALTsalt", 4096, 25),
              FromHex("3d2eec4fe41c849b80c8d83662c0e44a8b291a964cf2f07038"));
}

TEST(Crypto, SignaturesMatchThePublishedVectorsAndAreComparedWhole)
{
    const std::string signature = HmacSha256Hex("what do ya want for nothing?", "Jefe");
    EXPECT_EQ(signature, "5bdcc146bf60754e6a042426089575c75a003f089d2739839dec58b964ec3843");
    EXPECT_TRUE(AreSameSecretly(signature, std::string(signature)));
    EXPECT_FALSE(AreSameSecretly(signature, signature.substr(0, 63)));
    // Differs in the last digit alone, 4 instead of 3, so a comparison that stops early would miss
    // it.
    EXPECT_FALSE(AreSameSecretly(signature, signature.substr(0, 63) + '4'));
}

TEST(Crypto, AesMatchesThePublishedVectorsAndReadsBackEveryLength)
{
    const std::string vector = FromHex("000102030405060708090a0b0c0d0e0f");
    const std::string plain = FromHex("6bc1bee22e409f96e93d7e117393172a");
    const std::pair<const char*, const char*> cases[] = {
        {"2b7e151628aed2a6abf7158809cf4f3c", "7649abac8119b246cee98e9b12e9197d"},
        {"8e73b0f7da0e6452c810f32b809079e562f8ead2522c6b7b", "4f021db243bc633d7178183a9fa071e8"},
        {"603deb1015ca71be2b73aef0857d77811f352c073b6108d72d9810a30914dff4",
         "f58c4c04d6e5f1ba779eabfb5f7bfbd6"}};
    for (const auto& [key, cipher] : cases) {
        // The plain text fills one block of 16 bytes and is followed by a block of padding, so
        // only the first block is compared.
        EXPECT_EQ(EncryptAes(plain, FromHex(key), vector).substr(0, 16), FromHex(cipher));
        for (std::size_t length = 0; length < 34; ++length) {
            const std::string text(length, 'x');
            const std::string secret = EncryptAes(text, FromHex(key), vector);
            // Padding is added even to full blocks: 0 and 15 bytes give 16, 16 bytes give 32 and
            // 33 give 48.
            EXPECT_EQ(secret.size(), length / 16 * 16 + 16);
            EXPECT_EQ(DecryptAes(secret, FromHex(key), vector), text);
        }
    }
}

TEST(Crypto, WrongKeysAndDamagedTextsAreAnAnswer)
{
    const std::string key(32, 'k');
    const std::string vector(16, 'v');
    const std::string secret = EncryptAes("some text", key, vector);
    EXPECT_EQ(DecryptAes(secret, std::string(32, 'w'), vector), std::nullopt);
    // The cut text has 15 bytes and the document below 21, neither a multiple of 16, and the empty
    // text has no block that could hold the padding.
    EXPECT_EQ(DecryptAes(secret.substr(1), key, vector), std::nullopt);
    EXPECT_EQ(DecryptAes("", key, vector), std::nullopt);
    EXPECT_EQ(DecryptAes("{\"plain\": \"document\"}", key, vector), std::nullopt);
    EXPECT_THROW(EncryptAes("text", "short", vector), std::invalid_argument);
    EXPECT_THROW(DecryptAes(secret, key, "short"), std::invalid_argument);
}

TEST(Base64, WritesTheStandardFormAndReadsNothingElse)
{
    const std::pair<std::string, std::string> cases[] = {
        {"", ""},        {"f", "Zg=="},        {"fo", "Zm8="},
        {"foo", "Zm9v"}, {"foob", "Zm9vYg=="}, {std::string("\xfb\xff\0", 3), "+/8A"}};
    for (const auto& [bytes, text] : cases) {
        EXPECT_EQ(ToBase64(bytes), text);
        EXPECT_EQ(FromBase64(text), bytes);
    }
    // Padding has to be complete and at the end, and nothing may stand around the text. "Zh==" is
    // refused because its spare bits are not zero; otherwise it would read as "f", just like
    // "Zg==". The HTML is 16 characters long, so its length alone does not give it away.
    for (const char* text : {"Zg", "Zg=", "Zg==\n", " Zm9v", "Zm9v    ", "Zh==", "Z===", "====", "Zg==Zg==",
                             "Z=9v", "-_8A", "{\"a\":1}", "<html></html>..."}) {
        EXPECT_EQ(FromBase64(text), std::nullopt) << text;
    }
}

TEST(Compression, ReadsBackWithinTheLimitAndRefusesDamage)
{
    for (const std::string& text : {std::string(), std::string("ñandú"), std::string(100000, 'x')}) {
        const std::string small = Deflate(text);
        EXPECT_FALSE(small.empty());
        EXPECT_EQ(Inflate(small, text.size()), text);
        EXPECT_EQ(Inflate(small.substr(0, small.size() - 1), 1000000), std::nullopt);
        // For an empty text the limit would wrap around to the largest size instead of being one
        // too small.
        if (!text.empty()) {
            EXPECT_EQ(Inflate(small, text.size() - 1), std::nullopt);
        }
    }
    EXPECT_EQ(Inflate("", 100), std::nullopt);
    EXPECT_EQ(Inflate("\xff\xff\xff", 100), std::nullopt);
}

} // namespace
} // namespace Velmora
