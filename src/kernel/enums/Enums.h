#pragma once

#include <string>
#include <string_view>

#include "engine/base/Enum.h"

namespace Velmora {

// What tables, level files, saves and menus call by name. The values are part of the saves.

enum class eResource { NONE = -1, GEMS, MONEY, BLUEPRINTS };
enum class eReward { NONE = -1, CARD, RESOURCE, TIME_TRAVEL, NO_ADS, CHEST, WORKER };
enum class ePickup { NONE = -1, RESOURCE, WORKER, CHEST, MYSTERY_BOX };
enum class eCardRarity { NONE = -1, COMMON, UNCOMMON, RARE, EPIC, LEGENDARY };
enum class eObstacleType { NONE = -1, BASIC, CHECKPOINT, END_LEVEL, APARTMENT };
enum class eObstacleReward { NONE = -1, RANDOM, RESOURCES, CHEST, GENERATOR, CHECKPOINT, END_LEVEL };
enum class eMysteryBoxReward { NONE = -1, MONEY, BLUEPRINTS, WORKER, WHEELBARROW };
enum class eGeneratorType { WORKERS_SHED, APARTMENT };
enum class eGridElementType { NONE, ITEMS, DECORATION, OBSTACLE };
/// What cards and checkpoints make better.
enum class eBonus {
    NONE,
    PROFITS, // of the home that the card belongs to
    GLOBAL_PROFITS,
    PROFITS_BY_CHECKPOINT,
    APARTMENT_PROFITS,
    BOX_PROFITS,
    OBSTACLE_PROFITS,
    GENERATOR_SPEED,
    WHEELBARROW_PROBABILITY,
    MAX_WORKERS,
    WORKER_DPS,
    WORKER_PRICE,
    WORKER_PRICE_BY_CHECKPOINT,
    WORKER_SPAWN_TIME
};
/// An offer comes once; again and again from a date on; always.
enum class eOfferType { ONE_SHOT, FREQUENT, PERMANENT };
/// Offers are paid with real money or with a currency of the game.
enum class eOfferPurchaseType { NONE, IN_APP, IN_GAME };

EnumNames NamesOf(eResource);
EnumNames NamesOf(eReward);
EnumNames NamesOf(ePickup);
EnumNames NamesOf(eCardRarity);
EnumNames NamesOf(eObstacleType);
EnumNames NamesOf(eObstacleReward);
EnumNames NamesOf(eMysteryBoxReward);
EnumNames NamesOf(eGeneratorType);
EnumNames NamesOf(eGridElementType);
EnumNames NamesOf(eBonus);
EnumNames NamesOf(eOfferType);
EnumNames NamesOf(eOfferPurchaseType);

/// The currency's id in the tables ("money"), "UNKNOWN" for none.
std::string ToStaticId(eResource resource);
/// The resource of that name, however it is written; NONE for everything else, also for digits.
eResource ToResource(std::string_view text);
/// Whether the text names a member; so does the text "none".
bool IsResource(std::string_view text);

/// For people: "Decoration"; empty for none.
std::string ToDisplayName(eGridElementType type);

} // namespace Velmora
