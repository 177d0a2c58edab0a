#include "ui/shell/UIAvailabilityUseCases.h"

#include "engine/base/Container.h"
#include "tutorial/tutorials/TutorialsPorts.h"

namespace Velmora::UI {

void UIAvailabilityUseCases::Inject(Container& container)
{
    container.Fill(_tutorialsSystem);
}

bool UIAvailabilityUseCases::IsCardsMenuAvailable() const
{
    return _tutorialsSystem->IsTutorialCompleted("TUTORIAL_APARTMENT");
}

bool UIAvailabilityUseCases::IsShopMenuAvailable() const
{
    return _tutorialsSystem->IsTutorialCompleted("TUTORIAL_SHOP") ||
           _tutorialsSystem->IsTutorialRunning("TUTORIAL_SHOP");
}

} // namespace Velmora::UI
