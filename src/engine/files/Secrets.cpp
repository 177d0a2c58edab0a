#include "engine/files/Secrets.h"

#include <cstdlib>

#include "engine/base/Crypto.h"
#include "engine/files/Files.h"
#include "engine/files/JsonInternal.h"

namespace Velmora {
namespace {

std::string VariableFor(const std::string& name)
{
    std::string variable = "VELMORA_SECRET_";
    for (const char letter : name) {
        variable += letter >= 'a' && letter <= 'z' ? static_cast<char>(letter - 'a' + 'A') : letter;
    }
    return variable;
}

std::string MakeSecret(std::size_t length)
{
    constexpr std::string_view letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789";
    constexpr std::size_t evenShare = 256 / letters.size() * letters.size();
    std::string secret;
    while (secret.size() < length) {
        for (const char byte : UnguessableBytes(length - secret.size())) {
            const auto number = static_cast<unsigned char>(byte);
            if (number < evenShare) { // the rest would make the first letters likelier
                secret += letters[number % letters.size()];
            }
        }
    }
    return secret;
}

} // namespace

Secrets::Secrets(const std::filesystem::path& dataFolder)
{
    if (!dataFolder.empty()) {
        _file = dataFolder / "private" / "secrets.json";
    }
}

std::string Secrets::Get(const std::string& name, std::size_t length)
{
    const char* given = std::getenv(VariableFor(name).c_str());
    if (given && *given) {
        return given;
    }
    const auto known = _values.find(name);
    if (known != _values.end()) {
        return known->second;
    }
    if (_file.empty()) {
        return _values[name] = MakeSecret(length);
    }
    // Another process may make secrets at the same time.
    const FolderLock lock(_file.parent_path(), FolderLock::WhenTaken::Wait);
    Read();
    Values values = _values;
    if (!values.contains(name)) {
        values[name] = MakeSecret(length);
    }
    // The file is also gone when only the previous one could be read.
    if (values != _values || !std::filesystem::exists(_file)) {
        Write(values);
    }
    _values = std::move(values);
    return _values[name];
}

void Secrets::Read()
{
    using std::filesystem::perms;
    std::error_code ignored; // the file may be missing
    std::filesystem::permissions(_file.parent_path(), perms::owner_all, ignored);
    std::filesystem::permissions(_file, perms::owner_read | perms::owner_write, ignored);
    ReadLastGood(_file, [this](const std::string& text) {
        _values = ParseJson(text).get<Values>();
        return true;
    });
}

void Secrets::Write(const Values& values) const
{
    const std::string text = JsonNode(values).dump(1);
    // Twice, so that the previous file knows the new secret, too: losing one can lose the player's progress.
    WriteFile(_file, text, OldFile::Keep);
    WriteFile(_file, text, OldFile::Keep);
}

} // namespace Velmora
