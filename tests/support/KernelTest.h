#pragma once

#include <map>
#include <string>
#include <vector>

#include "kernel/messaging/IMessageBus.h"
#include "kernel/restart/RestartManager.h"
#include "kernel/scenes/Kernel.h"
#include "kernel/scenes/KernelSettings.h"
#include "server/calls/WebCallPorts.h"
#include "support/EngineTest.h"
#include "support/FakeAnalytics.h"
#include "support/TestTask.h"
#include "telemetry/analytics/AnalyticsPorts.h"

namespace Velmora {

/// The game's boot in small: a first scene with the kernel, and the scenes that the test writes.
class KernelTest : public EngineTest {
protected:
    KernelTest();

    /// A scene of the game with its enter and exit tasks.
    void WriteScene(const std::string& name, const std::string& enterTasks, const std::string& exitTasks = "",
                    const std::string& objects = "{}");
    /// Opens the first scene. Its kernel boots with the next frame.
    void Boot(const std::string& enterTasks = R"({ "TaskEnterScene": { "sceneName": "Game" } })",
              const std::string& restartTasks = "{}");
    Kernel& GetKernel() { return GetEngine().GetContainer().Get<Kernel>(); }
    RestartManager& GetRestartManager() { return GetEngine().GetContainer().Get<RestartManager>(); }
    SceneModel& Record(const char* name)
    {
        return *GetEngine().GetContainer().Get<KernelSettings>().GetSceneByName(name);
    }
    bool IsLoaded(const char* name) { return GetEngine().GetScenes().IsLoaded(name); }
    std::string Current() { return GetKernel().CurrentScene()->sceneName; }

    struct Analytics : FakeAnalytics {
        bool SendEvent(const Velmora::Analytics::IEvent& event) override;
        std::vector<std::string> sent;
    };
    struct Calls : Server::IWebCallEngine {
        void AddNewCall(std::shared_ptr<Server::CallBase>) override {}
        void Stop() override { isStopped = true; }
        bool IsLazy() const override { return isLazy; }
        bool isLazy = true;
        bool isStopped = false;
    };
    Analytics analytics;
    Calls calls;
};

} // namespace Velmora
