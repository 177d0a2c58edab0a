/*
 * Binds the task managers' settings, taking the given object, else the asset at the usual path,
 * else defaults.
 */
#include "kernel/tasks/DITaskManagerInstaller.h"

#include "engine/base/Container.h"
#include "kernel/settings/ProjectWideSettings.h"

namespace Velmora {

void DITaskManagerInstaller::Describe(Fields& fields)
{
    fields("settings", settings);
}

void DITaskManagerInstaller::InstallBindings(Container& container)
{
    BindSettings(container, settings);
}

} // namespace Velmora
