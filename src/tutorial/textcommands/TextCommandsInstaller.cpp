#include "tutorial/textcommands/TextCommandsInstaller.h"

#include "engine/base/Container.h"
#include "engine/scene/Installer.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "kernel/tasks/Task.h"
#include "tutorial/textcommands/TxtCommandEngine.h"
#include "tutorial/textcommands/TxtCommandServices.h"
#include "tutorial/textcommands/TxtEventService.h"

namespace Velmora::TextCommands {
namespace {

/// Binds the scene's script engine and what its commands need.
class TxtCommandsModuleInstaller : public Installer {
public:
    void Describe(Fields& fields) override { fields.Required("_txtCommandEngine", _txtCommandEngine); }
    void InstallBindings(Container& container) override
    {
        container.Instance<TxtCommandEngine, ITxtCommandEngine>(*_txtCommandEngine);
        container.Single<TargetableService, ITargetableService>();
        container.Single<TxtEventService, ITxtEventService>();
        container.Single<TxtCommandsSelectService, ITxtCommandsSelectService>();
        container.Single<TxtCommandsCameraService, ITxtCommandsCameraService>();
    }

private:
    Ref<TxtCommandEngine> _txtCommandEngine;
};

/// Every object of the scene has registered its key by itself when this runs: whatever enters a scene is
/// filled at once.
class TaskInjectTargetables : public Task {};

} // namespace

void AddTextCommandsTypes(Types& types)
{
    types.Add<ComponentFindable, Targetable, TaskInjectTargetables, TxtCommandEngine,
              TxtCommandsModuleInstaller>();
}

} // namespace Velmora::TextCommands
