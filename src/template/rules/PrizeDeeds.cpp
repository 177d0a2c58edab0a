/*
 * Decides whether a chest or a spin may be acted on at a given moment, reading the records without
 * changing them. CheckChest asks for presence, state, time and price in that order, so the first
 * obstacle gives the code. Its price is the time left from GetOpenTimeLeft, turned into premium by
 * GetInstantPrice.
 */
#include "template/rules/PrizeDeeds.h"

#include "data/player/PlayerRecords.h"
#include "data/tables/ServerRecords.h"
#include "kernel/utils/Bounded.h"
#include "server/settings/ErrorCodes.h"
#include "template/rules/ResourcesWarehouse.h"

namespace Velmora::Rules {

using Server::ErrorCodes;

std::chrono::seconds GetOpenTimeLeft(const GameData::ChestDynamicModel& chest,
                                     const GameData::ChestStaticModel& definition,
                                     std::chrono::sys_seconds now)
{
    return chest.isOpening ? chest.finishOpenTime - now : std::chrono::seconds(definition.time_to_open);
}

std::int32_t GetInstantPrice(std::chrono::seconds timeLeft, const ResourcesWarehouse& prices)
{
    return prices.CalculateConversionToPremium("time", Bounded(std::int64_t(timeLeft.count())));
}

std::int32_t CheckChest(EChestDeed deed, const GameData::ChestDynamicModel* chest,
                        const GameData::ChestStaticModel* definition, std::chrono::sys_seconds now,
                        const ResourcesWarehouse& prices, std::int32_t ownedPremium)
{
    if (!chest || !definition) {
        return ErrorCodes::ChestsInvalidInstanceId;
    }
    const bool mustBeOpening = deed == EChestDeed::FinishOpen || deed == EChestDeed::FinishOpenInstantly;
    if (chest->isOpening != mustBeOpening) {
        return ErrorCodes::ChestsInvalidState;
    }
    // A chest counts as ready from the very second of finishOpenTime. From then on only FinishOpen
    // passes, so nobody pays to skip a wait that is over.
    const bool isReady = chest->finishOpenTime <= now;
    if ((deed == EChestDeed::FinishOpen && !isReady) ||
        (deed == EChestDeed::FinishOpenInstantly && (isReady || now < chest->startOpenTime))) {
        return ErrorCodes::ChestsInvalidTime;
    }
    if (deed == EChestDeed::OpenInstantly || deed == EChestDeed::FinishOpenInstantly) {
        const std::int32_t price = GetInstantPrice(GetOpenTimeLeft(*chest, *definition, now), prices);
        // The price is -1 when time has no price. Without the first test that would pass for any
        // player, since even 0 owned is not less than -1.
        if (price < 0 || ownedPremium < price) {
            return ErrorCodes::ChestsNotEnoughResources;
        }
    }
    return 0;
}

std::int32_t CheckSpin(const GameData::GachaSpinStaticModel* spin, std::chrono::sys_seconds now,
                       std::int32_t ownedResource)
{
    if (!spin) {
        return ErrorCodes::SpinNotFound;
    }
    if (!spin->active) {
        return ErrorCodes::SpinNotActive;
    }
    // The end is exclusive: with dates 100 and 200, a spin is open at 100 and at 199, but not at
    // 200.
    if (now < spin->start_date || now >= spin->end_date) {
        return ErrorCodes::SpinInvalidDate;
    }
    return ownedResource < spin->amount ? ErrorCodes::SpinNotEnoughResources : 0;
}

} // namespace Velmora::Rules
