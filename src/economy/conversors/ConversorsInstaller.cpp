/*
 * Binds the price service to its interface, and the use cases to the interface through which
 * bought goods are delivered.
 */
#include "economy/conversors/ConversorsInstaller.h"

#include "economy/conversors/ConversorsService.h"
#include "economy/conversors/ConversorsUseCases.h"
#include "engine/base/Container.h"

namespace Velmora::Conversors {

void ConversorsModuleInstaller::InstallBindings(Container& container)
{
    container.Single<ConversorsService, IConversorsService>();
    container.Single<ConversorsUseCases, Currencies::IPurchasesDelivery>();
}

} // namespace Velmora::Conversors
