#include "engine/files/Files.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <memory>
#include <system_error>
#include <thread>
#include <utility>

#include "engine/base/Log.h"
#include "engine/files/FilesInternal.h"

namespace Velmora {
namespace {

using Path = std::filesystem::path;

constexpr std::string_view unfinishedEnding = ".new";

Path WithEnding(Path file, std::string_view ending)
{
    return file += ending;
}

Path PreviousOf(const Path& file)
{
    return WithEnding(file, ".previous");
}

[[noreturn]] void Fail(const char* deed, const Path& file, int error)
{
    throw FileError(
        fmt::format("Can't {} {}: {}", deed, file.string(), std::generic_category().message(error)),
        error == ENOSPC || error == EDQUOT);
}

/// An open file that closes itself.
class Descriptor {
public:
    Descriptor(const Path& file, int flags) : _number(open(file.c_str(), flags | O_CLOEXEC, 0600)) {}
    ~Descriptor()
    {
        if (_number >= 0) {
            close(_number);
        }
    }
    Descriptor(const Descriptor&) = delete;
    Descriptor& operator=(const Descriptor&) = delete;
    int Number() const { return _number; }

private:
    int _number;
};

bool WriteAll(int descriptor, std::string_view bytes)
{
    while (!bytes.empty()) {
        const ssize_t count = write(descriptor, bytes.data(), bytes.size());
        if (count > 0) {
            bytes.remove_prefix(static_cast<std::size_t>(count));
        } else if (count == 0 || errno != EINTR) {
            return false;
        }
    }
    return true;
}

void WriteToDisk(const Path& file, std::string_view bytes, Flush flush)
{
    const Descriptor descriptor(file, O_WRONLY | O_CREAT | O_TRUNC);
    if (descriptor.Number() < 0) {
        Fail("write", file, errno);
    }
    // Without the flush a power failure may leave the new name with an empty file behind it.
    if (!WriteAll(descriptor.Number(), bytes) || (flush == Flush::Now && fsync(descriptor.Number()) != 0)) {
        const int error = errno;
        unlink(file.c_str());
        Fail("write", file, error);
    }
}

/// Closes a file on a thread of its own. Freeing the room of one that has lost its name waits for the disk,
/// often longer than a frame lasts.
void CloseElsewhere(std::unique_ptr<Descriptor> file)
{
    try {
        std::thread([closed = std::move(file)] {}).detach();
    } catch (const std::system_error&) {
        // No thread to be had: it was closed here.
    }
}

/// The file stays where it is: its second name is made first, then moved over the older copy.
void KeepPrevious(const Path& file)
{
    const Path previous = PreviousOf(file);
    const Path secondName = WithEnding(previous, unfinishedEnding);
    unlink(secondName.c_str());
    const bool isLinked = link(file.c_str(), secondName.c_str()) == 0;
    if (!isLinked && errno == ENOENT) {
        return;
    }
    // Some phones know no second names. There the file is gone until the new one takes its place, and whoever
    // reads in between finds the previous one.
    const Path& source = isLinked ? secondName : file;
    auto oldest = std::make_unique<Descriptor>(previous, O_RDONLY);
    if (rename(source.c_str(), previous.c_str()) != 0) {
        Fail("keep", file, errno);
    }
    CloseElsewhere(std::move(oldest));
    // Renaming does nothing when both names mean the same file, as after a crash right behind this function.
    unlink(secondName.c_str());
}

void FlushFolder(const Path& folder)
{
    const Descriptor descriptor(folder.empty() ? Path(".") : folder, O_RDONLY | O_DIRECTORY);
    if (descriptor.Number() >= 0) {
        fsync(descriptor.Number()); // not every file system can, and the file itself is safe
    }
}

bool IsUnderstood(const Understand& understand, const std::string& bytes)
{
    try {
        return understand(bytes);
    } catch (const std::exception&) {
        return false; // the reason may quote the file, which may hold secrets
    }
}

std::optional<std::string> ReadOrSetAside(const Path& file, const Understand& understand)
{
    std::string reason = "makes no sense";
    try {
        std::optional<std::string> bytes = ReadFile(file);
        if (!bytes || IsUnderstood(understand, *bytes)) {
            return bytes;
        }
    } catch (const FileError& error) {
        reason = error.what();
    }
    const Path newName = SetAside(file);
    Log::Warning("{} was set aside as {}: {}", file.string(), newName.filename().string(), reason);
    return std::nullopt;
}

} // namespace

std::optional<std::string> ReadFile(const Path& file)
{
    const Descriptor descriptor(file, O_RDONLY);
    if (descriptor.Number() < 0) {
        if (errno == ENOENT) {
            return std::nullopt;
        }
        Fail("read", file, errno);
    }
    struct stat facts = {};
    fstat(descriptor.Number(), &facts);
    std::string bytes(static_cast<std::size_t>(facts.st_size) + 1, '\0'); // one more, to meet the end at once
    std::size_t size = 0;
    while (true) {
        const ssize_t count = read(descriptor.Number(), bytes.data() + size, bytes.size() - size);
        if (count == 0) {
            bytes.resize(size);
            return bytes;
        }
        if (count > 0) {
            size += static_cast<std::size_t>(count);
            bytes.resize(std::max(bytes.size(), size + 1));
        } else if (errno != EINTR) {
            Fail("read", file, errno);
        }
    }
}

void WriteFileInSteps(const Path& file, std::string_view bytes, OldFile oldFile, Flush flush,
                      const std::function<void(WriteStep)>& onStep)
{
    if (file.has_parent_path()) {
        MakeFolder(file.parent_path());
    }
    const Path unfinished = WithEnding(file, unfinishedEnding);
    WriteToDisk(unfinished, bytes, flush);
    onStep(WriteStep::Written);
    if (oldFile == OldFile::Keep) {
        KeepPrevious(file);
        onStep(WriteStep::PreviousKept);
    }
    if (rename(unfinished.c_str(), file.c_str()) != 0) {
        const int error = errno;
        unlink(unfinished.c_str());
        Fail("replace", file, error);
    }
    onStep(WriteStep::Replaced);
    if (flush == Flush::Now) {
        FlushFolder(file.parent_path());
    }
}

void WriteFile(const Path& file, std::string_view bytes, OldFile oldFile, Flush flush)
{
    WriteFileInSteps(file, bytes, oldFile, flush, [](WriteStep) {});
}

void FlushFile(const Path& file)
{
    const Descriptor descriptor(file, O_RDONLY);
    if (descriptor.Number() >= 0) {
        fsync(descriptor.Number());
        FlushFolder(file.parent_path());
    }
}

std::optional<std::string> ReadLastGood(const Path& file, const Understand& understand)
{
    std::optional<std::string> bytes = ReadOrSetAside(file, understand);
    return bytes ? bytes : ReadOrSetAside(PreviousOf(file), understand);
}

Path SetAside(const Path& file)
{
    for (int number = 1;; ++number) {
        const Path newName = WithEnding(file, fmt::format(".unreadable-{}", number));
        std::error_code error;
        if (std::filesystem::exists(std::filesystem::symlink_status(newName, error))) {
            continue;
        }
        if (rename(file.c_str(), newName.c_str()) != 0) {
            Fail("set aside", file, errno);
        }
        return newName;
    }
}

void RemoveFile(const Path& file)
{
    // The older one first: a crash in between must not bring it back.
    for (const Path& name : {PreviousOf(file), file}) {
        if (unlink(name.c_str()) != 0 && errno != ENOENT) {
            Fail("remove", name, errno);
        }
    }
}

std::vector<std::string> ListFiles(const Path& folder)
{
    std::vector<std::string> names;
    std::error_code error;
    for (std::filesystem::directory_iterator entry(folder, error), end; !error && entry != end;
         entry.increment(error)) {
        std::error_code unknown;
        if (entry->is_regular_file(unknown) && entry->path().extension() != unfinishedEnding) {
            names.push_back(entry->path().filename().string());
        }
    }
    std::sort(names.begin(), names.end());
    return names;
}

void MakeFolder(const Path& folder)
{
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    if (error) {
        Fail("make the folder", folder, error.value());
    }
}

FolderLock::FolderLock(const Path& folder, WhenTaken whenTaken)
{
    MakeFolder(folder);
    // The folder itself: where nothing can be written, the game still starts and says why it can't save.
    _file = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (_file < 0) {
        Fail("lock", folder, errno);
    }
    const int operation = whenTaken == WhenTaken::Wait ? LOCK_EX : LOCK_EX | LOCK_NB;
    do {
        _isHeld = flock(_file, operation) == 0;
    } while (!_isHeld && errno == EINTR);
}

FolderLock::~FolderLock()
{
    close(_file);
}

std::optional<Path> PathIn(const Path& folder, std::string_view name)
{
    constexpr std::size_t longest = 200; // file systems take 255, and endings are added
    const bool isPlain = std::none_of(name.begin(), name.end(), [](char letter) {
        return letter == '/' || letter == '\\' || static_cast<unsigned char>(letter) < ' ';
    });
    if (name.empty() || name == "." || name.size() > longest || name.find("..") != name.npos || !isPlain) {
        return std::nullopt;
    }
    return folder / name;
}

} // namespace Velmora
