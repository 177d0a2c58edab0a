#pragma once

#include "engine/base/LogFile.h"
#include "engine/world/DebugLines.h"

namespace Velmora {

/// The log of the game's features. It writes nothing, so that players' devices do no work for it; what must
/// be read somewhere goes to `Log`.
struct Debug {
    /// That of the whole process, not this one.
    static void EnableLogs() { SwitchLog(true); }
    static void DisableLogs() { SwitchLog(false); }

    /// In the world, where developers see it; for so many seconds, or for one frame.
    static void DrawLine(DebugLines& lines, Vec3 start, Vec3 end, Color color = {1, 1, 1, 1},
                         float duration = 0)
    {
        lines.Add(start, end, color, duration);
    }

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
