#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace Velmora::Save {

enum class eSaveEncodeType { PLAIN, AESEncryption };

/// Turns the save's text into the bytes of its file and back.
struct ISaveDataEncoder {
    virtual ~ISaveDataEncoder() = default;
    virtual std::string EncodeData(std::string_view text) const = 0;
    /// None when the bytes were not made by such an encoder.
    virtual std::optional<std::string> DecodeData(std::string_view bytes) const = 0;
};

struct PlainDataEncoder : ISaveDataEncoder {
    std::string EncodeData(std::string_view text) const override { return std::string(text); }
    std::optional<std::string> DecodeData(std::string_view bytes) const override
    {
        return std::string(bytes);
    }
};

/// AES-256 over the text. Key and initialisation vector both come from password and salt, and are the same
/// for every write: that is the file's format. Deriving them takes a while, so an encoder is made once.
class AESDataEncoder : public ISaveDataEncoder {
public:
    AESDataEncoder(std::string_view password, std::string_view salt);

    std::string EncodeData(std::string_view text) const override;
    std::optional<std::string> DecodeData(std::string_view bytes) const override;

private:
    std::string _key;
    std::string _initialisationVector;
};

/// Plain text for all but AESEncryption.
std::unique_ptr<ISaveDataEncoder> GetEncoder(eSaveEncodeType type, std::string_view password,
                                             std::string_view salt);

} // namespace Velmora::Save
