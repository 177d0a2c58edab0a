/*
 * Ties the diagnostics settings to their names in content files, with the assertion group nested
 * inside the asset.
 */
#include "kernel/diagnostics/DebugSettings.h"

#include "engine/files/Fields.h"

namespace Velmora {

void AssertionSystemSettings::Describe(Fields& fields)
{
    fields("SendAnalyticOnError", SendAnalyticOnError);
}

void DebugSettings::Describe(Fields& fields)
{
    fields("AssertionSystem", AssertionSystem);
}

} // namespace Velmora
