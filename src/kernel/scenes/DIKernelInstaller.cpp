/*
 * Fills the first scene's container in which the kernel and its helpers are looked up. The two
 * settings may be left unset, as BindSettings falls back to an asset or to defaults, but a kernel
 * or restart manager that can't be found stops the installation with an exception.
 */
#include "kernel/scenes/DIKernelInstaller.h"

#include <fmt/format.h>

#include <stdexcept>

#include "engine/base/Container.h"
#include "engine/scene/SceneObject.h"
#include "kernel/restart/RestartManager.h"
#include "kernel/scenes/InjectionSystem.h"
#include "kernel/scenes/Kernel.h"
#include "kernel/settings/ProjectWideSettings.h"
#include "kernel/texts/BindTexts.h"

namespace Velmora {
namespace {

template <class T>
void BindComponent(Container& container, Ref<T> component, const SceneObject& object)
{
    // A component named by the scene wins. The search includes inactive objects, so a disabled one
    // is bound too.
    if (!component) {
        component = object.GetBelow<T>(Include::Inactive);
    }
    if (!component) {
        throw std::logic_error(fmt::format("there is no {} below {}", TypeName<T>(), object.Name()));
    }
    container.Instance(*component);
}

} // namespace

void DIKernelInstaller::Describe(Fields& fields)
{
    fields("settings", settings)("kernel", kernel)("restartManager", restartManager);
    fields("gameSettings", gameSettings);
}

void DIKernelInstaller::InstallBindings(Container& container)
{
    // The container binds itself under a name, so that others can ask for this very one.
    container.Instance(container, "MainContainer");
    container.Single<InjectionSystem>();
    BindTexts(container);
    BindSettings(container, settings);
    BindSettings(container, gameSettings);
    BindComponent(container, kernel, Object());
    BindComponent(container, restartManager, Object());
}

} // namespace Velmora
