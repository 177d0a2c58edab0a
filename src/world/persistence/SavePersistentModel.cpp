/*
 * Gives each stored member its key in the save, the building's progress nested under `levels` and
 * the base class's fields described first. A new member needs its line here too, and a changed key
 * no longer matches the saves already written.
 */
#include "world/persistence/SavePersistentModel.h"

namespace Velmora::Save {

void LevelsPersistenceModel::Describe(Fields& fields)
{
    fields("level", level)("lastSavedTimestamp", lastSavedTimestamp)("currencies", currencies);
    fields("obstacles", obstacles)("generators", generators)("pickups", pickups);
    fields("mysteryBoxes", mysteryBoxes)("wheelbarrows", wheelbarrows)("workers", workers);
    fields("openedChests", openedChests);
}

void SavePersistentModel::Describe(Fields& fields)
{
    GamePersistentModelBase::Describe(fields);
    fields("gameVersion", gameVersion)("levels", levels)("cards", cards)("bonuses", bonuses);
    fields("timeTravels", timeTravels)("offers", offers)("videos", videos)("spinningWheel", spinningWheel);
    fields("freeGachaChests", freeGachaChests)("tutorials", tutorials)("progressGoalData", progressGoalData);
    fields("purchases", purchases);
}

} // namespace Velmora::Save
