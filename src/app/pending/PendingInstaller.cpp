#include "app/pending/PendingInstaller.h"

#include "app/pending/PendingFeatures.h"
#include "engine/base/Container.h"

namespace Velmora {

void PendingInstaller::InstallBindings(Container& container)
{
    container.Single<PendingFreeChests, GachaChests::IFreeGachaChestsSystem>();
    container.Single<PendingGameEvents, GameEvents::IBiGameEvents>();
    container.Single<PendingOffers, Offers::IOffersSystem>();
    container.Single<PendingPointerHint, PointerHint::IContextualPointerHintSystem>();
    container.Single<PendingProgressGoals, ProgressGoals::IOstProgressGoalsSystem,
                     ProgressGoals::IProgressGoalsSystem>();
    container.Single<PendingSpinningWheel, SpinningWheel::ISpinningWheelSystem,
                     SpinningWheel::ISpinningWheelUseCases>();
    container.Single<PendingTutorialProgress, Tutorials::ITutorialProgressService>();
    container.Single<PendingTutorials, Tutorials::ITutorialsSystem>();
    container.Single<PendingTxtEvents, TextCommands::ITxtEventService>();
    container.Single<PendingVideos, Videos::IVideoSystem>();
}

} // namespace Velmora
