/*
 * Binds a single BonusesSystem to IBonusesSystem, so that its users depend on the interface alone.
 */
#include "economy/bonuses/BonusesInstaller.h"

#include "economy/bonuses/BonusesSystem.h"
#include "engine/base/Container.h"

namespace Velmora::Bonuses {

void BonusesModuleInstaller::InstallBindings(Container& container)
{
    container.Single<BonusesSystem, IBonusesSystem>();
}

} // namespace Velmora::Bonuses
