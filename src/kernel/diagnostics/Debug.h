#pragma once

#include "engine/base/LogFile.h"

namespace Velmora {

/// The log of the game's features. It writes nothing, so that players' devices do no work for it; what must
/// be read somewhere goes to `Log`.
struct Debug {
    /// That of the whole process, not this one.
    static void EnableLogs() { SwitchLog(true); }
    static void DisableLogs() { SwitchLog(false); }

    template <class... T>
    static void Log(const T&...)
    {}
    template <class... T>
    static void LogWarning(const T&...)
    {}
    template <class... T>
    static void LogError(const T&...)
    {}
    template <class... T>
    static void LogException(const T&...)
    {}
    template <class... T>
    static void Assert(const T&...)
    {}
};

} // namespace Velmora
