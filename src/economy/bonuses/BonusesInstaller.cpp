#include "economy/bonuses/BonusesInstaller.h"
#include "engine/base/Container.h"
#include "economy/bonuses/BonusesSystem.h"

namespace Velmora::Bonuses {

void BonusesModuleInstaller::InstallBindings(Container& container)
{
    container.Single<BonusesSystem, IBonusesSystem>();
}

} // namespace Velmora::Bonuses
