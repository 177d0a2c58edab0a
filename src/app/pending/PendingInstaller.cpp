/*
 * Binds PendingOffers to the offers port, so that whoever asks for IOffersSystem gets it.
 */
#include "app/pending/PendingInstaller.h"

#include "app/pending/PendingFeatures.h"
#include "engine/base/Container.h"

namespace Velmora {

void PendingInstaller::InstallBindings(Container& container)
{
    container.Single<PendingOffers, Offers::IOffersSystem>();
}

} // namespace Velmora
