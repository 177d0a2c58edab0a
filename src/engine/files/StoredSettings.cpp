/*
 * Holds the settings in memory and writes them as one document, with large texts in files beside
 * it. Setters only mark a change. Tick counts down, takes a snapshot on the calling thread and
 * lets another thread write it; a later Tick passes the result to FinishWriting. Flush takes the
 * same steps at once and waits for them. One write runs at a time, and it works on the snapshot
 * alone, so the live values need no lock.
 */
#include "engine/files/StoredSettings.h"

#include <chrono>
#include <future>
#include <utility>
#include <vector>

#include "engine/base/Crypto.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/JsonInternal.h"

namespace Velmora {
namespace {

constexpr float writeDelay = 1;
// A failed write leaves the settings marked as changed, so this wait alone keeps the next try from
// coming a second later.
constexpr float delayAfterFailure = 30;
/// Larger texts get files of their own, so that a changed counter doesn't write a megabyte again.
constexpr std::size_t largeText = 16 * 1024;
// A large text stands in the document as {"file": name}, a small one as a plain string.
constexpr const char* fileKey = "file";

std::filesystem::path DocumentIn(const std::filesystem::path& folder)
{
    return folder / "settings.json";
}

std::filesystem::path TextsIn(const std::filesystem::path& folder)
{
    return folder / "texts";
}

/// None when it is lost: the other settings are still good.
std::optional<std::string> ReadText(const std::filesystem::path& folder, const std::string& name)
{
    try {
        // The name comes out of the document and may be anything, so there may be no path for it.
        const std::optional<std::filesystem::path> file = PathIn(folder, name);
        return file ? ReadFile(*file) : std::nullopt;
    } catch (const FileError& error) {
        Log::Warning("A stored text is lost. {}", error.what());
        return std::nullopt;
    }
}

} // namespace

/// All that one write takes, so that another thread can do it.
struct StoredSettings::Snapshot {
    std::filesystem::path folder;
    std::string document;
    std::vector<std::pair<std::string, std::string>> newTexts; // by the names of their files
    std::set<std::string> neededTexts;

    /// Returns what went wrong.
    std::string Write() const
    {
        // An exception ends here as a text, and an empty text means success. FinishWriting tells
        // the two apart by that.
        try {
            // Texts first: the document never names a file that isn't there.
            for (const auto& [name, text] : newTexts) {
                WriteFile(TextsIn(folder) / name, text);
            }
            WriteFile(DocumentIn(folder), document, OldFile::Keep);
            // Only once the new document is stored: a failure before this point leaves all older
            // texts in place.
            for (const std::string& name : ListFiles(TextsIn(folder))) {
                if (!neededTexts.contains(name)) {
                    std::error_code ignored; // the next write tries again
                    std::filesystem::remove(TextsIn(folder) / name, ignored);
                }
            }
            return {};
        } catch (const std::exception& error) {
            return error.what();
        }
    }
};

struct StoredSettings::Writing {
    std::future<std::string> error;
};

StoredSettings::StoredSettings(std::filesystem::path folder)
    : _folder(std::move(folder)), _secondsToWrite(writeDelay)
{
    if (_folder.empty()) {
        return;
    }
    try {
        ReadLastGood(DocumentIn(_folder), [this](const std::string& document) {
            _values = Read(document);
            return true;
        });
    } catch (const FileError& error) {
        Log::Error("Settings are not stored this time. {}", error.what());
        // Without a folder neither Tick nor Flush writes, so a document that couldn't be read
        // isn't replaced by an almost empty one.
        _folder.clear();
    }
    // The first snapshot needs these names to spare the texts of the document that is on the disk
    // now.
    for (const auto& [key, value] : _values) {
        _textFiles.insert(value.file);
    }
}

StoredSettings::~StoredSettings()
{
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
    _isChanged = _isChanged || !_values.empty();
    _values.clear();
}

void StoredSettings::Flush()
{
    // Waits for the running write first, as two at once would meet in the same files. Its snapshot
    // may also be older than the last change. If it failed, FinishWriting marks the settings as
    // changed and they are written again right below.
    if (_writing) {
        FinishWriting(_writing->error.get());
    }
    if (_isChanged && !_folder.empty()) {
        FinishWriting(TakeSnapshot().Write());
    }
}

void StoredSettings::Tick(float deltaTime)
{
    if (_writing) {
        if (_writing->error.wait_for(std::chrono::seconds(0)) == std::future_status::ready) {
            FinishWriting(_writing->error.get());
        }
    } else if (_isChanged && !_folder.empty()) {
        // Runs only while something is changed and no write is under way, and further changes
        // don't restart it: with a deltaTime of 0.25 the fourth Tick writes.
        _secondsToWrite -= deltaTime;
        if (_secondsToWrite <= 0) {
            _writing = std::make_unique<Writing>();
            // The snapshot is taken here, before the thread starts, and is handed over whole.
            _writing->error = std::async(std::launch::async, &Snapshot::Write, TakeSnapshot());
        }
    }
}

template <class T>
const T* StoredSettings::Find(std::string_view key) const
{
    const auto value = _values.find(key);
    // Null for a missing key and for a value of another kind alike: what SetInt stored is not
    // found as a float.
    return value == _values.end() ? nullptr : std::get_if<T>(&value->second.content);
}

void StoredSettings::Set(std::string_view key, Content content)
{
    const auto value = _values.find(key);
    if (value == _values.end()) {
        _values.emplace(key, Value{std::move(content), {}});
    } else if (value->second.content != content) {
        // The new content drops the file name, so a large text gets a new file with the next
        // snapshot. Setting an equal value changes nothing and causes no write.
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
        // Must come before is_number, which is true for whole numbers, too. A float 3 is stored as
        // 3.0 and so stays a float.
        if (node.is_number_integer()) {
            values[key].content = node.get<int>();
        } else if (node.is_number()) {
            values[key].content = node.get<float>();
        } else if (node.is_string()) {
            values[key].content = node.get<std::string>();
        } else if (node.is_object() && node.contains(fileKey)) {
            const auto name = node[fileKey].get<std::string>();
            if (std::optional<std::string> text = ReadText(TextsIn(_folder), name)) {
                // Keeps the name, so that an unchanged text isn't written again. A lost text
                // leaves its key out, and the getters give their fallback.
                values[key] = {*std::move(text), name};
            }
        }
    }
    return values;
}

StoredSettings::Snapshot StoredSettings::TakeSnapshot()
{
    Snapshot snapshot{.folder = _folder, .document = {}, .newTexts = {}, .neededTexts = {}};
    JsonNode root = JsonNode::object();
    _newTextFiles.clear();
    for (auto& [key, value] : _values) {
        const auto* text = std::get_if<std::string>(&value.content);
        if (text && text->size() > largeText) {
            if (value.file.empty()) {
                // Named by its content: a changed text never overwrites the file that the previous
                // document names, and equal texts share one.
                value.file = Sha256Hex(*text);
                snapshot.newTexts.emplace_back(value.file, *text);
            }
            _newTextFiles.insert(value.file);
            root[key] = {{fileKey, value.file}};
        } else {
            std::visit([&, name = &key](const auto& content) { root[*name] = content; }, value.content);
        }
    }
    snapshot.document = root.dump(1, ' ', false, JsonNode::error_handler_t::replace);
    // The document before this one may be needed again, and with it its texts.
    snapshot.neededTexts = _textFiles;
    // If the old document names A and this one B, both stay. After a success only B is remembered,
    // so the write after that removes A.
    snapshot.neededTexts.insert(_newTextFiles.begin(), _newTextFiles.end());
    // A change made while the snapshot is being written sets it again and gets a write of its own.
    _isChanged = false;
    return snapshot;
}

void StoredSettings::FinishWriting(const std::string& error)
{
    _writing.reset();
    _secondsToWrite = error.empty() ? writeDelay : delayAfterFailure;
    if (error.empty()) {
        _textFiles = std::move(_newTextFiles);
    } else {
        _isChanged = true;
        for (auto& [key, value] : _values) {
            value.file.clear(); // it may be missing
        }
        // Only the first of several failures in a row is logged; a success in between makes the
        // next one count as first again.
        if (!_hasFailed) {
            Log::Error("Settings could not be stored. {}", error);
        }
    }
    _hasFailed = !error.empty();
}

} // namespace Velmora
