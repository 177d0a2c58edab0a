/*
 * Passes each request on to the shared input module and keeps no lock state itself, so a lock
 * taken here is the one that other users of the module meet.
 */
#include "ui/shell/FilterInputService.h"

#include "engine/base/Container.h"
#include "ui/clickfilter/FilteredInputModule.h"
#include "ui/older/UISystemPorts.h"

namespace Velmora::UI {

void FilterInputService::Inject(Container& container)
{
    container.Fill(_filteredInputModule);
    container.FillOptional(_menusAbove);
}

void FilterInputService::Unlock()
{
    _filteredInputModule->Unlock();
}

void FilterInputService::Lock()
{
    _filteredInputModule->Lock();
}

bool FilterInputService::IsFilterEnabled() const
{
    return _filteredInputModule->isFilterEnabled();
}

std::string FilterInputService::GetClickableObject() const
{
    return _filteredInputModule->clickableObject;
}

bool FilterInputService::IsBackButtonAllowed() const
{
    // Without the optional older menus the module alone decides. UISystem::Tick asks the module
    // directly, so its own open menu doesn't keep the back key from it.
    return _filteredInputModule->IsBackButtonAllowed() && !(_menusAbove && _menusAbove->HasOpenMenu());
}

} // namespace Velmora::UI
