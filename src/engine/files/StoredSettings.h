#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <variant>

namespace Velmora {

/// What the device remembers between two starts: single values under names. Changes reach the disk together,
/// a second or so after the first, without holding up a frame.
class StoredSettings {
public:
    /// Without a folder the values live as long as this object.
    explicit StoredSettings(std::filesystem::path folder = {});
    ~StoredSettings();
    StoredSettings(const StoredSettings&) = delete;
    StoredSettings& operator=(const StoredSettings&) = delete;

    /// The fallback also stands in for a value of another kind.
    int GetInt(std::string_view key, int fallback = 0) const;
    float GetFloat(std::string_view key, float fallback = 0) const;
    std::string GetText(std::string_view key, std::string_view fallback = {}) const;
    void SetInt(std::string_view key, int value) { Set(key, value); }
    void SetFloat(std::string_view key, float value) { Set(key, value); }
    void SetText(std::string_view key, std::string value) { Set(key, std::move(value)); }

    /// Also true for an empty text.
    bool Has(std::string_view key) const { return _values.contains(key); }
    void Delete(std::string_view key);
    void DeleteAll();

    /// For what must not be lost, and for leaving the game: afterwards all is on the disk.
    void Flush();
    /// Once per frame.
    void Tick(float deltaTime);

private:
    using Content = std::variant<int, float, std::string>;
    struct Value {
        Content content;
        std::string file; // of a large text that is on the disk already
    };
    using Values = std::map<std::string, Value, std::less<>>;

    struct Snapshot;
    struct Writing;

    template <class T>
    const T* Find(std::string_view key) const;
    void Set(std::string_view key, Content content);
    Values Read(const std::string& document) const;
    Snapshot TakeSnapshot();
    void FinishWriting(const std::string& error);

    std::filesystem::path _folder;
    Values _values;
    std::set<std::string> _textFiles;    // named by the document on the disk
    std::set<std::string> _newTextFiles; // named by the one that replaces it
    std::unique_ptr<Writing> _writing;
    bool _isChanged = false;
    bool _hasFailed = false;
    float _secondsToWrite;
};

} // namespace Velmora
