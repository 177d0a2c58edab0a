/*
 * Hands the colour table named in the installer's fields to the container, for use through
 * IColorLibrary.
 */
#include "kernel/utils/DIColorLibraryInstaller.h"

#include "kernel/settings/ProjectWideSettings.h"

namespace Velmora {

void DIColorLibraryInstaller::Describe(Fields& fields)
{
    fields("colorLibrary", colorLibrary);
}

void DIColorLibraryInstaller::InstallBindings(Container& container)
{
    BindSettings<ColorLibrary, IColorLibrary>(container, colorLibrary);
}

} // namespace Velmora
