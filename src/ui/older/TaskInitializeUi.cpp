/*
 * Initializes the older menus' UISystem as a start task and completes as soon as that call
 * returns.
 */
#include "ui/older/TaskInitializeUi.h"

#include "ui/older/UISystem.h"

namespace Velmora::Older {

void TaskInitializeUi::Describe(Fields& fields)
{
    Task::Describe(fields);
    fields.Required("_uiSystem", _uiSystem);
}

void TaskInitializeUi::DoStart()
{
    _uiSystem->Initialize();
    Complete();
}

} // namespace Velmora::Older
