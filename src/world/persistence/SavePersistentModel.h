/*
 * Holds a player's whole progress as plain data, split in two: what belongs to the building being
 * played, and what stays with the player across buildings. Each system's part is a member of its
 * own, which `SavedParts` fills from that system and hands back to it on loading. `SavedParts`
 * also keeps a full copy to carry records that no system took.
 */
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "data/save/SavePorts.h"
#include "economy/bonuses/BonusesPersistence.h"
#include "economy/cards/CardsPersistence.h"
#include "economy/currencies/CurrenciesPersistence.h"
#include "economy/generators/GeneratorsPersistence.h"
#include "economy/pickups/PickupsPersistence.h"
#include "economy/wheelbarrows/WheelbarrowsPersistence.h"
#include "economy/workers/WorkersPersistence.h"
#include "monetization/chests/ChestsPersistence.h"
#include "monetization/mysteryboxes/MysteryBoxesPersistence.h"
#include "monetization/offers/OffersPersistence.h"
#include "monetization/purchases/PurchasesPersistence.h"
#include "monetization/timetravels/TimeTravelsPersistence.h"
#include "monetization/videos/VideosPersistence.h"
#include "monetization/wheel/SpinningWheelPersistence.h"
#include "telemetry/goals/ProgressGoalsPersistence.h"
#include "tutorial/tutorials/TutorialsPersistence.h"
#include "world/obstacles/ObstaclesPersistence.h"

namespace Velmora::Save {

/// What belongs to the building that is played.
struct LevelsPersistenceModel {
    // Counts from 1. The boot tasks raise anything lower, so a save with 0 plays level 1.
    int level = 1;
    /// Server time.
    std::int32_t lastSavedTimestamp = 0;
    Currencies::CurrenciesSystemPersistentData currencies;
    Obstacles::ObstaclesSystemPersistentData obstacles;
    Generators::GeneratorsSystemPersistentData generators;
    Pickups::PickupsSystemPersistentData pickups;
    MysteryBoxes::MysteryBoxesSystemPersistentData mysteryBoxes;
    Wheelbarrows::WheelbarrowsSystemPersistentData wheelbarrows;
    Workers::WorkersSystemPersistentData workers;
    /// By the obstacle or generator that each belonged to.
    std::vector<std::string> openedChests;

    void Describe(Fields& fields);
};

/// All that a player has reached.
class SavePersistentModel : public GamePersistentModelBase {
public:
    void Describe(Fields& fields) override;

    // The game that wrote the save. If loading fails, it is compared with the running version to
    // tell whether a newer game is needed.
    std::string gameVersion;
    LevelsPersistenceModel levels;
    Cards::CardsSystemPersistentData cards;
    Bonuses::BonusesSystemPersistentModel bonuses;
    TimeTravels::TimeTravelsSystemPersistentModel timeTravels;
    Offers::OffersSystemPersistentData offers;
    Videos::VideoPersistentModel videos;
    SpinningWheel::SpinningWheelPersistentModel spinningWheel;
    // May be absent; leftover chests are compared and merged when both saves have this part.
    std::optional<GachaChests::FreeGachaChestsPersistentModel> freeGachaChests;
    Tutorials::TutorialsPersistentData tutorials;
    ProgressGoals::OstProgressGoalExtraDataModel progressGoalData;
    Purchases::PurchasesPersistentModel purchases;
};

} // namespace Velmora::Save
