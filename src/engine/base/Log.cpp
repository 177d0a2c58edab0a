/*
 * Sends each line to the terminal and then to the listeners, of which `LogFile` is one that keeps
 * the lines on disk. The listeners are shared by the process and guarded by a lock, while the
 * switches are atomic, so any thread may write. `LogFile` has a lock of its own, for its file and
 * size.
 */
#include "engine/base/Log.h"

#include <fmt/chrono.h>

#include <atomic>
#include <cstdio>
#include <ctime>
#include <map>
#include <mutex>
#include <system_error>

#include "engine/base/LogFile.h"

namespace Velmora {
namespace {

struct Listeners {
    std::mutex lock;
    std::map<int, Log::Listener> byId;
    int lastId = 0;
};

Listeners& AllListeners()
{
    // Made on first use, so that it is there even for a line written while other globals are still
    // being set up.
    static Listeners listeners;
    return listeners;
}

// Aligned: mold 1.10 may set a smaller one on a page of its own that no program can load.
alignas(8) thread_local bool isTellingListeners = false;
std::atomic<bool> isTerminalQuiet = false;
std::atomic<bool> isLogOn = true;

// The size is checked before a line is written, so a file may pass this by one line: two files of
// about 2,450,000 bytes make 4.9 MB.
constexpr long longestFile = 2'400'000;
constexpr std::size_t longestLine = 50'000;

bool IsError(LogLevel level)
{
    return level != LogLevel::Log && level != LogLevel::Warning;
}

const char* Prefix(LogLevel level)
{
    switch (level) {
        case LogLevel::Error:
            return "ERROR ";
        case LogLevel::Assert:
            return "ASSERT ";
        case LogLevel::Warning:
            return "warning ";
        case LogLevel::Exception:
            return "EXCEPTION ";
        case LogLevel::Log:
            break;
    }
    return "";
}

} // namespace

void Log::Exception(std::string_view where, const std::exception& exception)
{
    Write(LogLevel::Exception, fmt::format("{}: {}", where, exception.what()));
}

void SwitchLog(bool isOn)
{
    isLogOn = isOn;
}

void Log::Write(LogLevel level, const std::string& message)
{
    if (!isLogOn) {
        return;
    }
    if (!isTerminalQuiet || IsError(level)) {
        std::fprintf(level == LogLevel::Log ? stdout : stderr, "%s%s\n", Prefix(level), message.c_str());
    }
    // Stops a listener that writes a line from calling itself without end. The line has reached
    // the terminal by then. The flag belongs to the thread, so others still tell their listeners.
    if (isTellingListeners) {
        return;
    }
    // Listeners are called from a copy, outside the lock, so that one may start or end a
    // `Listening` without a deadlock.
    std::map<int, Listener> listeners;
    {
        std::scoped_lock guard(AllListeners().lock);
        listeners = AllListeners().byId;
    }
    isTellingListeners = true;
    for (const auto& [id, listener] : listeners) {
        listener(level, message);
    }
    isTellingListeners = false;
}

Log::Listening::Listening(Listener listener)
{
    std::scoped_lock guard(AllListeners().lock);
    // Ids only grow, so the map calls listeners in the order in which they came.
    _id = ++AllListeners().lastId;
    AllListeners().byId.emplace(_id, std::move(listener));
}

Log::Listening::~Listening()
{
    std::scoped_lock guard(AllListeners().lock);
    AllListeners().byId.erase(_id);
}

LogFile::LogFile(const std::filesystem::path& folder)
    : _folder(folder),
      _listening([this](LogLevel level, const std::string& message) { Write(level, message); })
{
    // Lines may arrive from other threads as soon as `_listening` exists, before this body runs.
    // They find no file yet and are dropped.
    const std::scoped_lock guard(_lock);
    Open("a");
}

void LogFile::Open(const char* mode)
{
    _file.reset(std::fopen((_folder / "log.txt").c_str(), mode));
    if (_file) {
        // Where a file opened with "a" stands before its first write is up to the library, so the
        // end is sought before asking for the size.
        std::fseek(_file.get(), 0, SEEK_END);
        _size = std::ftell(_file.get());
    }
}

void LogFile::Write(LogLevel level, const std::string& message)
{
    const std::scoped_lock guard(_lock);
    if (_file && _size > longestFile) {
        std::error_code error; // then the new lines take the old ones' place
        std::filesystem::rename(_folder / "log.txt", _folder / "log.old.txt", error);
        Open("w");
    }
    if (_file) {
        const std::string line =
            fmt::format("{:%Y-%m-%d %H:%M:%S} {}{}\n", fmt::localtime(std::time(nullptr)), Prefix(level),
                        message.substr(0, longestLine));
        std::fputs(line.c_str(), _file.get());
        std::fflush(_file.get()); // the lines before a crash matter most
        _size += static_cast<long>(line.size());
    }
}

QuietTerminal::QuietTerminal()
{
    // One flag, not a count: the first `QuietTerminal` to go ends the quiet.
    isTerminalQuiet = true;
}

QuietTerminal::~QuietTerminal()
{
    isTerminalQuiet = false;
}

} // namespace Velmora
