/*
 * Gives the rest of the game access to the one UserModel, changing amounts in place so that their
 * subscribers can follow. Conversion from the premium resource runs ahead of the server: the call
 * goes out, the amounts change locally, and a failed call is announced as a SyncErrorEvent instead
 * of being undone here. Subscriptions handed out are also kept in localSubscriptions, so that they
 * can be ended together.
 */
#include "server/profile/UserController.h"

#include <algorithm>

#include "data/player/GameDynamicModel.h"
#include "data/tables/OstGameStaticModel.h"
#include "data/tables/PremiumWorth.h"
#include "engine/base/Container.h"
#include "kernel/messaging/IMessageBus.h"
#include "kernel/utils/Bounded.h"
#include "server/calls/CallFactory.h"
#include "server/catalogue/PurchaseCalls.h"
#include "server/profile/ProfilePorts.h"

namespace Velmora::Server {

void UserController::Inject(Container& container)
{
    container.Fill(_player, _callFactory, _dynamicModel, _messageBus, _staticModel);
}

std::int32_t UserController::GetResourceAmount(const std::string& resourceName) const
{
    auto held = _player->resources.find(resourceName);
    return held == _player->resources.end() ? 0 : held->second.Get();
}

std::int32_t UserController::AddResourceAmount(const std::string& resourceName, std::int64_t amount)
{
    auto held = _player->resources.find(resourceName);
    if (held == _player->resources.end()) {
        return 0;
    }
    // The clamp keeps the 64-bit sum from overflowing, yet is as wide as the whole 32-bit range:
    // -2147483648 plus 0xffffffff (4294967295) still reaches 2147483647.
    const std::int64_t sum =
        std::clamp<std::int64_t>(amount, -0xffffffffLL, 0xffffffffLL) + held->second.Get();
    held.value().Set(Bounded(sum));
    // Read again and not taken from sum, which may lie outside 32 bits.
    return GetResourceAmount(resourceName);
}

bool UserController::ConvertResourcesFromPremium(const std::string& premiumResource,
                                                 const std::string& resourceName, std::int32_t amount)
{
    const auto& held = _player->resources;
    if (!held.contains(premiumResource) || !held.contains(resourceName)) {
        return false;
    }
    const std::int32_t cost = GameData::PremiumWorth(_staticModel->resources.Find(resourceName), amount);
    // The cost must be below what is held, not equal to it: with 10 held, a cost of 9 passes and
    // 10 is refused. A negative cost is refused too, as spending it would add to the premium
    // resource.
    if (cost < 0 || cost >= GetResourceAmount(premiumResource)) {
        return false;
    }
    const auto call = _callFactory->Create<Purchases::CallUserConvertResource>();
    call->amount = amount;
    call->resource = resourceName;
    // Success needs no handler, because both amounts are changed right below.
    call->Call({}, [this](CallBase&) { _messageBus->Notify(SyncErrorEvent()); });
    SpendResource(premiumResource, cost);
    AddResourceAmount(resourceName, amount);
    return true;
}

std::int32_t UserController::GetUserCurrentLevel() const
{
    const std::string id = "MAIN_PLAYER-" + _player->id_user;
    for (const auto& [key, character] : _dynamicModel->characters) {
        if (character->id == id) {
            return character->level.Get();
        }
    }
    return -1;
}

// Drops the subscriptions that have ended before adding the new one, so the list does not grow
// with each that comes and goes. The caller gets a copy of the stored entry.
Subscription UserController::Keep(Subscription subscription)
{
    std::erase_if(localSubscriptions, [](const Subscription& kept) { return !kept; });
    return localSubscriptions.emplace_back(std::move(subscription));
}

Subscription UserController::SubscribeElo(OnAmount lambda)
{
    return Keep(_player->elo.Subscribe(std::move(lambda)));
}

Subscription UserController::SubscribeLocal(const std::string& resourceName, OnAmount lambda)
{
    auto held = _player->resources.find(resourceName);
    return held == _player->resources.end() ? Subscription()
                                            : Keep(held.value().Subscribe(std::move(lambda)));
}

void UserController::UnSubscribeLocal(Subscription subscription)
{
    subscription.Dispose();
}

void UserController::UnSubscribeLocalAll()
{
    // The exchange empties the member before the first Dispose, so a subscription added meanwhile
    // lands in the new list and does not disturb this loop.
    for (Subscription& subscription : std::exchange(localSubscriptions, {})) {
        subscription.Dispose();
    }
}

const UserModel::SocialNetworkData* UserController::GetSocialNetworkDataByName(
    const std::string& socialNetwork) const
{
    const auto found = _player->social_network_data.find(socialNetwork);
    return found == _player->social_network_data.end() ? nullptr : &found->second;
}

} // namespace Velmora::Server
