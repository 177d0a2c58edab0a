#include "app/pending/TaskLoadFirstLevel.h"

#include "engine/Assets.h"
#include "engine/Container.h"
#include "world/grid/LoadGridFromJsonUseCases.h"

namespace Velmora {

void TaskLoadFirstLevel::Inject(Container& container)
{
    Task::Inject(container);
    container.Fill(_loadGridUseCases);
}

void TaskLoadFirstLevel::DoStart()
{
    _loadGridUseCases->TryLoadFromJson(_loadGridUseCases->FindLevelAsset(1));
    Complete();
}

} // namespace Velmora
