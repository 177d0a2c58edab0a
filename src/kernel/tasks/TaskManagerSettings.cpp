/*
 * Ties both settings to the names under which their values are described.
 */
#include "kernel/tasks/TaskManagerSettings.h"

#include "engine/files/Fields.h"

namespace Velmora {

void TaskManagerSettings::Describe(Fields& fields)
{
    fields("checkCompletedTaskInterval", checkCompletedTaskInterval)("enableTaskLogs", enableTaskLogs);
}

} // namespace Velmora
