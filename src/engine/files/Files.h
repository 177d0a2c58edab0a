#pragma once

#include <filesystem>
#include <functional>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace Velmora {

/// The device refuses to read or write: no room, no right, a broken disk. A missing file is no error.
class FileError : public std::runtime_error {
public:
    explicit FileError(const std::string& text, bool hasNoRoom = false)
        : std::runtime_error(text), _hasNoRoom(hasNoRoom)
    {}
    /// Whether the player can help by making room on the device.
    bool HasNoRoom() const { return _hasNoRoom; }

private:
    bool _hasNoRoom;
};

/// None when there is no such file. Throws FileError when it can't be read.
std::optional<std::string> ReadFile(const std::filesystem::path& file);

/// Whether the file that is replaced stays beside the new one, as what `ReadLastGood` falls back on.
enum class OldFile { Drop, Keep };
/// Whether the bytes are on the disk when the call returns, or only safe from the end of the process. Waiting
/// for a disk takes longer than a frame.
enum class Flush { Now, Later };
/// Replaces the whole file or, whenever power or process end, nothing. Makes missing folders. Only the owner
/// may read the file. One writer at a time. Throws FileError, and then the old file stands.
void WriteFile(const std::filesystem::path& file, std::string_view bytes, OldFile oldFile = OldFile::Drop,
               Flush flush = Flush::Now);
/// Waits until what was written to the file is on the disk. Does nothing without such a file.
void FlushFile(const std::filesystem::path& file);

/// Returns false, or throws, when the bytes make no sense. Called again for an older file, it starts anew.
using Understand = std::function<bool(const std::string& bytes)>;
/// The file, or else the one before it. What can't be read or understood is set aside with a line in the log,
/// so that no later write destroys it. None when nothing good is left.
std::optional<std::string> ReadLastGood(const std::filesystem::path& file, const Understand& understand);

/// Gives the file another name, which is returned, for somebody to look into. Throws FileError.
std::filesystem::path SetAside(const std::filesystem::path& file);
/// Removes the file and the one kept from before it. Throws FileError.
void RemoveFile(const std::filesystem::path& file);
/// Names of the files in the folder, sorted; none when there is no folder.
std::vector<std::string> ListFiles(const std::filesystem::path& folder);
void MakeFolder(const std::filesystem::path& folder);

/// Keeps a folder, which is made when it is missing, from others who lock it.
class FolderLock {
public:
    enum class WhenTaken { Wait, GiveUp };
    FolderLock(const std::filesystem::path& folder, WhenTaken whenTaken);
    ~FolderLock();
    FolderLock(const FolderLock&) = delete;
    FolderLock& operator=(const FolderLock&) = delete;
    /// False when another had it.
    bool IsHeld() const { return _isHeld; }

private:
    int _file;
    bool _isHeld;
};

/// The only way from a name that a server, a document or a player gives to a path: none for names that would
/// lead out of the folder.
std::optional<std::filesystem::path> PathIn(const std::filesystem::path& folder, std::string_view name);

} // namespace Velmora
