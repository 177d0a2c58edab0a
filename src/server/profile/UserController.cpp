#include "server/profile/UserController.h"

#include <algorithm>
#include <limits>

#include "engine/Container.h"

namespace Velmora::Server {

void UserController::Inject(Container& container)
{
    container.Fill(_player);
}

std::int32_t UserController::GetResourceAmount(const std::string& resourceName) const
{
    auto held = _player->resources.find(resourceName);
    return held == _player->resources.end() ? 0 : held->second.Get();
}

std::int32_t UserController::AddResourceAmount(const std::string& resourceName, std::int64_t amount)
{
    using Limits = std::numeric_limits<std::int32_t>;
    auto held = _player->resources.find(resourceName);
    if (held == _player->resources.end()) {
        return 0;
    }
    const std::int64_t sum =
        std::clamp<std::int64_t>(amount, -0xffffffffLL, 0xffffffffLL) + held->second.Get();
    held.value().Set(static_cast<std::int32_t>(std::clamp<std::int64_t>(sum, Limits::min(), Limits::max())));
    return GetResourceAmount(resourceName);
}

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
