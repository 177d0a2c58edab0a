/*
 * Binds the scene's `UISystem` to its class and to `IUISystem`; binding dereferences the field, so
 * it is required.
 */
#include "ui/older/DIUIInstaller.h"

#include "engine/base/Container.h"
#include "ui/older/UISystem.h"

namespace Velmora::Older {

void DIUIInstaller::Describe(Fields& fields)
{
    fields.Required("uiSystem", uiSystem);
}

void DIUIInstaller::InstallBindings(Container& container)
{
    container.Instance<UISystem, IUISystem>(*uiSystem);
}

} // namespace Velmora::Older
