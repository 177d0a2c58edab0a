#pragma once

#include "engine/scene/Component.h"
#include "kernel/tasks/TaskManager.h"

namespace Velmora {

class Clock;
class IMessageBusGlobalSubscriber;
class StoredSettings;

namespace Analytics {
struct IAnalyticsProvider;
}
namespace Server {
struct SyncErrorEvent;
}

/// Restarts the game through a task graph of its own, when asked to or when the server no longer agrees with
/// what the game has done. Who shows something over the game (an advert, a store's sheet) disables the checks
/// that would restart it meanwhile.
class RestartManager : public Component {
public:
    void Describe(Fields& fields) override;
    void Inject(Container& container) override;
    void OnCreated() override;
    void OnFirstUpdate() override;
    void OnDestroyed() override;

    void Restart();
    void EnableRestart();
    void DisableRestart();

    /// Whether a long time in the background restarts the game.
    bool IsMinimizedCheckDisabled() const { return _isMinimizedCheckDisabled; }
    void SetMinimizedCheckDisabled(bool isDisabled) { _isMinimizedCheckDisabled = isDisabled; }
    bool IsInactivityCheckDisabled() const { return _isInactivityCheckDisabled; }
    /// Enabling the check also counts as a touch.
    void SetInactivityCheckDisabled(bool isDisabled);
    /// In game time.
    float LastTouchTime() const { return _lastTouchTime; }

protected:
    virtual void OnSyncError(const Server::SyncErrorEvent& event);

private:
    Routine ReportEachDay();
    void ReportAwake();

    /// The restart graph: the task manager of the same object, unless the scene names another.
    Ref<TaskManager> restartTasks;
    IMessageBusGlobalSubscriber* _messageBus = nullptr;
    Analytics::IAnalyticsProvider* _analyticsProvider = nullptr;
    StoredSettings* _storedSettings = nullptr;
    Clock* _clock = nullptr;
    bool _isMinimizedCheckDisabled = false;
    bool _isInactivityCheckDisabled = true;
    float _lastTouchTime = 0;
};

} // namespace Velmora
