/*
 * Binds the assertion system and its settings, which come from one asset that the content names.
 */
#include "kernel/diagnostics/DiAssertionSystemInstaller.h"

#include "kernel/diagnostics/AssertionSystem.h"
#include "kernel/settings/ProjectWideSettings.h"

namespace Velmora {

void DiAssertionSystemInstaller::Describe(Fields& fields)
{
    fields("settings", settings);
}

void DiAssertionSystemInstaller::InstallBindings(Container& container)
{
    BindSettings(container, settings);
    // Bound separately, because AssertionSystem asks for this nested group by its own type.
    container.Instance(settings->AssertionSystem);
    container.Single<AssertionSystem, IAssertionSystem>();
}

} // namespace Velmora
