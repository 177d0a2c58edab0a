#pragma once

#include <cstdio>
#include <filesystem>
#include <memory>
#include <mutex>

#include "engine/base/Log.h"

namespace Velmora {

/// Writes the log down where it can be looked up later: in `log.txt`, and what was before in `log.old.txt`.
/// Together they stay below 5 MB.
class LogFile {
public:
    /// A folder that can't be written to costs the file, not the game.
    explicit LogFile(const std::filesystem::path& folder);

private:
    void Open(const char* mode);
    void Write(LogLevel level, const std::string& message);

    struct Closer {
        void operator()(std::FILE* file) const { std::fclose(file); }
    };

    std::filesystem::path _folder;
    std::mutex _lock;
    std::unique_ptr<std::FILE, Closer> _file;
    long _size = 0;
    Log::Listening _listening; // last, for its lines come from any thread
};

/// Off, nothing is written and nobody hears anything.
void SwitchLog(bool isOn);

/// While it lives the terminal shows errors alone: it belongs to the player.
class QuietTerminal {
public:
    QuietTerminal();
    ~QuietTerminal();
    QuietTerminal(const QuietTerminal&) = delete;
    QuietTerminal& operator=(const QuietTerminal&) = delete;
};

} // namespace Velmora
