#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <string_view>

namespace Velmora {

/// Keys and passwords, made by chance on each device and kept in one file that its owner alone can read. An
/// environment variable goes before the file: VELMORA_SECRET_SAVE_KEY for "save_key". Never log one.
class Secrets {
public:
    /// Without a folder they live as long as this object.
    explicit Secrets(const std::filesystem::path& dataFolder = {});

    /// Letters and digits, made when first asked for and the same ever after, also for other processes on the
    /// folder. Throws FileError when a new one can't be kept: what it locks could never be opened again.
    std::string Get(const std::string& name, std::size_t length = 32);

private:
    using Values = std::map<std::string, std::string>;

    void Read();
    void Write(const Values& values) const;

    std::filesystem::path _file;
    Values _values;
};

} // namespace Velmora
