/*
 * Registers the kernel's classes and holds the installers that bind its services. All installers
 * but the one for the message bus take their data through `Describe` and pass it to the container
 * in `InstallBindings`, so the fields have to be filled before that call. The installers are local
 * to this file: one that is missing from `AddKernelTypes` can't be named from elsewhere. A new
 * installer therefore needs both its class and its entry there.
 */
#include "kernel/KernelTypes.h"

#include <fmt/format.h>

#include <stdexcept>

#include "engine/base/Container.h"
#include "engine/scene/Installer.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "kernel/components/SceneComponents.h"
#include "kernel/diagnostics/AssertionSystem.h"
#include "kernel/diagnostics/DebugSettings.h"
#include "kernel/enums/GridElement.h"
#include "kernel/messaging/MessageBusController.h"
#include "kernel/pools/ObjectPool.h"
#include "kernel/restart/RestartManager.h"
#include "kernel/scenes/InjectionSystem.h"
#include "kernel/scenes/Kernel.h"
#include "kernel/scenes/KernelSettings.h"
#include "kernel/scenes/SceneController.h"
#include "kernel/settings/GameSettings.h"
#include "kernel/tasks/KernelTasks.h"
#include "kernel/tasks/TaskInitLocale.h"
#include "kernel/tasks/TaskManagerSettings.h"
#include "kernel/texts/BindTexts.h"
#include "kernel/utils/ColorLibrary.h"

namespace Velmora {
namespace {

/// Binds the message bus and, for those who publish to or hear the global bus, its controller.
class DIMessageBusInstaller : public Installer {
public:
    void InstallBindings(Container& container) override
    {
        container.SingleAtOnce<MessageBus, IMessageBus>();
        // The controller needs a bus in its constructor, so a function builds it with the one that
        // the container has bound as `IMessageBus`.
        container.SingleAtOnce<MessageBusController, IMessageBusGlobalSubscriber>([](Container& bound) {
            return std::make_unique<MessageBusController>(bound.Get<IMessageBus>());
        });
    }
};

/// Binds the settings of all task managers.
class DITaskManagerInstaller : public Installer {
public:
    void Describe(Fields& fields) override { fields("settings", settings); }
    void InstallBindings(Container& container) override { BindSettings(container, settings); }

private:
    std::shared_ptr<TaskManagerSettings> settings;
};

// Binds a component that already exists in the scene. A reference set by the scene wins; without
// one the objects below are searched, inactive ones included, since the component may not be
// switched on yet when bindings are made. If that finds nothing either, it throws, so a badly
// built scene stops here and not at the first use. The reference comes by value: what the search
// finds goes to the container, while the installer's own field stays empty.
template <class T>
void BindComponent(Container& container, Ref<T> component, const SceneObject& object)
{
    if (!component) {
        component = object.GetBelow<T>(Include::Inactive);
    }
    if (!component) {
        throw std::logic_error(fmt::format("there is no {} below {}", TypeName<T>(), object.Name()));
    }
    container.Instance(*component);
}

/// Binds the kernel, what restarts it, and the application's container as "MainContainer". Belongs to the
/// first scene.
class DIKernelInstaller : public Installer {
public:
    void Describe(Fields& fields) override
    {
        fields("settings", settings)("kernel", kernel)("restartManager", restartManager);
        fields("gameSettings", gameSettings);
    }
    void InstallBindings(Container& container) override
    {
        // The container binds itself under a name, so that others can ask for this very one.
        container.Instance(container, "MainContainer");
        container.Single<InjectionSystem>();
        BindTexts(container);
        BindSettings(container, settings);
        BindSettings(container, gameSettings);
        // Both searches start at the installer's own object, so kernel and restart manager must
        // lie below it unless the scene names them.
        BindComponent(container, kernel, Object());
        BindComponent(container, restartManager, Object());
    }

private:
    std::shared_ptr<KernelSettings> settings;
    std::shared_ptr<GameSettings> gameSettings;
    /// The ones below this object, unless the scene names others.
    Ref<Kernel> kernel;
    Ref<RestartManager> restartManager;
};

/// Binds the checks of the running game and their settings.
class DiAssertionSystemInstaller : public Installer {
public:
    void Describe(Fields& fields) override { fields("settings", settings); }
    void InstallBindings(Container& container) override
    {
        BindSettings(container, settings);
        // Here `AssertionSystem` is a member of the debug settings, in the next line it is the
        // class of that name. The settings are dereferenced, so they must be set in the content.
        container.Instance(settings->AssertionSystem);
        container.Single<AssertionSystem, IAssertionSystem>();
    }

private:
    std::shared_ptr<DebugSettings> settings;
};

/// Binds the game's colour table.
class DIColorLibraryInstaller : public Installer {
public:
    void Describe(Fields& fields) override { fields("colorLibrary", colorLibrary); }
    void InstallBindings(Container& container) override
    {
        // Names the interface beside the class, so that users can depend on `IColorLibrary` alone.
        BindSettings<ColorLibrary, IColorLibrary>(container, colorLibrary);
    }

private:
    std::shared_ptr<ColorLibrary> colorLibrary;
};

} // namespace

// The calls are grouped by topic. Settings classes are listed beside the installers that refer to
// them, because content has to name both: the installer as a component and the settings it points
// to.
void AddKernelTypes(Types& types)
{
    AddSceneComponents(types);
    types.Add<GridElement, ObstacleGridElement>();
    types.Add<ColorLibrary, DIColorLibraryInstaller, ObjectPool>();
    types.Add<DebugSettings, DiAssertionSystemInstaller>();
    types.Add<DIMessageBusInstaller>();
    types.Add<DITaskManagerInstaller, Task, TaskManager, TaskManagerSettings>();
    types.Add<DIKernelInstaller, GameSettings, Kernel, KernelSettings, RestartManager, SceneController>();
    types.Add<TaskEnableInactivityCheck, TaskEnterInitialScene, TaskEnterScene, TaskInitLocale, TaskRestart,
              TaskSetSceneContext, TaskStartKernel, TaskStopKernel, TaskStopWebCallEngine, TaskUnloadScene,
              TaskWait>();
}

} // namespace Velmora
