#pragma once

namespace Velmora {

/// A graph of tasks that can be run as a whole, any number of times.
struct ITaskManager {
    virtual ~ITaskManager() = default;
    /// Whether no boot task of the last start is still at work.
    virtual bool BootCompleted() const = 0;
    virtual void StartTasks() = 0;
    virtual void StopTasks() = 0;
    /// 0 to 1.
    virtual float GetBootProgress() const = 0;
};

} // namespace Velmora
