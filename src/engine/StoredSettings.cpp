/*
 * Keeps settings in memory and writes them to one JSON document some time after a change, with
 * large texts in files beside it. Set and the deletions only mark a change; Tick counts down and
 * calls Flush, which writes texts, then the document, and then removes files no longer needed. A
 * failed write leaves the change marked, so it is tried again. With an empty folder everything
 * stays in memory.
 */
#include "engine/StoredSettings.h"

#include "engine/Crypto.h"
#include "engine/Files.h"
#include "engine/JsonInternal.h"
#include "engine/Log.h"

namespace Velmora {
namespace {

// In seconds, counted from the first change on: later ones don't start it anew, so steady changes
// can't put off the write.
constexpr float writeDelay = 1;
constexpr float delayAfterFailure = 30;
/// Larger texts get files of their own, so that a changed counter doesn't write a megabyte again.
constexpr std::size_t largeText = 16 * 1024;
// A text with its own file stands in the document as an object with this one key.
constexpr const char* fileKey = "file";

/// None when it is lost: the other settings are still good.
std::optional<std::string> ReadText(const std::filesystem::path& folder, const std::string& name)
{
    try {
        const std::optional<std::filesystem::path> file = PathIn(folder, name);
        return file ? ReadFile(*file) : std::nullopt;
    } catch (const FileError& error) {
        Log::Warning("A stored text is lost. {}", error.what());
        return std::nullopt;
    }
}

} // namespace

StoredSettings::StoredSettings(std::filesystem::path folder)
    : _folder(std::move(folder)), _secondsToWrite(writeDelay)
{
    if (_folder.empty()) {
        return;
    }
    try {
        ReadLastGood(File(), [this](const std::string& document) {
            // Assigned once the whole document is read, so one that throws halfway leaves no
            // half-filled values.
            _values = Read(document);
            return true;
        });
    } catch (const FileError& error) {
        Log::Error("Settings are not stored this time. {}", error.what());
        // From now on Flush does nothing, so files that could not be read are not overwritten.
        _folder.clear();
    }
    for (const auto& [key, value] : _values) {
        _textFiles.insert(value.file);
    }
}

StoredSettings::~StoredSettings()
{
    // Writes what Tick was still holding back.
    Flush();
}

int StoredSettings::GetInt(std::string_view key, int fallback) const
{
    const int* value = Find<int>(key);
    return value ? *value : fallback;
}

float StoredSettings::GetFloat(std::string_view key, float fallback) const
{
    const float* value = Find<float>(key);
    return value ? *value : fallback;
}

std::string StoredSettings::GetText(std::string_view key, std::string_view fallback) const
{
    const std::string* value = Find<std::string>(key);
    return value ? *value : std::string(fallback);
}

void StoredSettings::Delete(std::string_view key)
{
    const auto value = _values.find(key);
    if (value != _values.end()) {
        _values.erase(value);
        _isChanged = true;
    }
}

void StoredSettings::DeleteAll()
{
    // Deleting from empty settings causes no write, but an earlier change stays marked.
    _isChanged = _isChanged || !_values.empty();
    _values.clear();
}

void StoredSettings::Flush()
{
    if (!_isChanged || _folder.empty()) {
        return;
    }
    try {
        // Texts first: the document never names a file that isn't there.
        WriteLargeTexts();
        WriteFile(File(), Write(), Previous::Keep);
        RemoveOldTexts();
        _isChanged = false;
        _hasFailed = false;
        _secondsToWrite = writeDelay;
    } catch (const FileError& error) {
        // Reported once per row of failures; a success in between lets the next one be reported
        // again.
        if (!_hasFailed) {
            Log::Error("Settings could not be stored. {}", error.what());
        }
        _hasFailed = true;
        _secondsToWrite = delayAfterFailure;
    }
}

void StoredSettings::Tick(float deltaTime)
{
    if (_isChanged) {
        _secondsToWrite -= deltaTime;
        if (_secondsToWrite <= 0) {
            Flush();
        }
    }
}

template <class T>
const T* StoredSettings::Find(std::string_view key) const
{
    const auto value = _values.find(key);
    // A value of another type counts as missing: GetFloat on a stored int gives the fallback.
    return value == _values.end() ? nullptr : std::get_if<T>(&value->second.content);
}

void StoredSettings::Set(std::string_view key, Content content)
{
    const auto value = _values.find(key);
    if (value == _values.end()) {
        _values.emplace(key, Value{std::move(content), {}});
    } else if (value->second.content != content) {
        // The file name is emptied along with the change, which makes WriteLargeTexts store the
        // new text.
        value->second = {std::move(content), {}};
    } else {
        return;
    }
    _isChanged = true;
}

StoredSettings::Values StoredSettings::Read(const std::string& document) const
{
    Values values;
    const JsonNode root = ParseJson(document);
    if (!root.is_object()) {
        throw JsonError("Settings are no record");
    }
    for (const auto& [key, node] : root.items()) {
        if (node.is_number_integer()) {
            values[key].content = node.get<int>();
        } else if (node.is_number()) {
            // A float of 3 is written as 3.0, so it comes back here and not as an int.
            values[key].content = node.get<float>();
        } else if (node.is_string()) {
            values[key].content = node.get<std::string>();
        } else if (node.is_object() && node.contains(fileKey)) {
            const auto name = node[fileKey].get<std::string>();
            if (std::optional<std::string> text = ReadText(TextFolder(), name)) {
                // The name is kept, so that an unchanged text isn't written again.
                values[key] = {*std::move(text), name};
            }
        }
    }
    return values;
}

std::string StoredSettings::Write() const
{
    JsonNode root = JsonNode::object();
    for (const auto& [key, value] : _values) {
        if (value.file.empty()) {
            std::visit([&, name = &key](const auto& content) { root[*name] = content; }, value.content);
        } else {
            root[key] = {{fileKey, value.file}};
        }
    }
    // Broken UTF-8 in a text is replaced; by default dump would throw and nothing would be stored.
    return root.dump(1, ' ', false, JsonNode::error_handler_t::replace);
}

void StoredSettings::WriteLargeTexts()
{
    for (auto& [key, value] : _values) {
        const auto* text = std::get_if<std::string>(&value.content);
        if (text && text->size() > largeText && value.file.empty()) {
            // Named after its content, so a changed text gets a new file and the one that the
            // previous document names stays whole. A text of 16384 bytes still goes into the
            // document, one of 16385 doesn't.
            const std::string name = Sha256Hex(*text);
            WriteFile(TextFolder() / name, *text);
            value.file = name;
        }
    }
}

void StoredSettings::RemoveOldTexts()
{
    std::set<std::string> files;
    for (const auto& [key, value] : _values) {
        files.insert(value.file);
    }
    // If the last document named A and B and this one names B and C, A stays for now. It goes with
    // the next write that names other files again, unless that one needs it.
    if (files != _textFiles) {
        for (const std::string& name : ListFiles(TextFolder())) {
            // The document before this one may be needed again, and with it its texts.
            if (!files.contains(name) && !_textFiles.contains(name)) {
                RemoveFile(TextFolder() / name);
            }
        }
        _textFiles = std::move(files);
    }
}

} // namespace Velmora
