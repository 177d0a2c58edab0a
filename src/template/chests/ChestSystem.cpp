/*
 * Opens the player's chests by checking the rules locally and then asking the server. Each request
 * looks the chest up, gets a refusal code from Check and hands both code and call to Gacha::Ask,
 * which sends the call only when the code is zero. Calls that yield prizes go through the Open
 * template, which drops the chest from the player's data once the server agrees and then passes
 * the prizes on. The remaining methods work out the time left and the price of opening at once,
 * measured against the server's clock.
 */
#include "template/chests/ChestSystem.h"

#include "data/player/GameDynamicModel.h"
#include "data/tables/OstGameStaticModel.h"
#include "data/warehouses/DataWarehouse.h"
#include "engine/base/Container.h"
#include "engine/scene/Installer.h"
#include "engine/scene/Types.h"
#include "server/calls/CallFactory.h"
#include "server/clock/ServerTimeController.h"
#include "server/profile/UserController.h"
#include "template/chests/ChestCalls.h"
#include "template/rules/BuildingsController.h"
#include "template/rules/PrizeDeeds.h"

namespace Velmora::Chests {

using namespace Server::Chests;
using Rules::EChestDeed;

void ChestSystem::Inject(Container& container)
{
    // Filled through a plain pointer because the member points to const; the tables are then kept
    // for reading only.
    GameData::OstGameStaticModel* tables = nullptr;
    container.Fill(tables, _gameDynamicModel, _serverTime, _userController, _buildingsController);
    container.Fill(_callFactory, _chestWarehouse);
    _gameStaticModel = tables;
}

// Looks among the free chests first and in the warehouse second, and sets isFreeChest on both
// paths. An unknown id yields a model whose two pointers are null.
ChestModel ChestSystem::GetChest(const std::string& chestId, bool& isFreeChest) const
{
    if (auto chest = _gameDynamicModel->freeChests.Share(chestId)) {
        isFreeChest = true;
        // Braces evaluate from left to right, so templateId is read before chest is moved from.
        return {_gameStaticModel->chests.Share(chest->templateId), std::move(chest)};
    }
    isFreeChest = false;
    const std::shared_ptr<ChestModel> chest = _chestWarehouse->Find(chestId);
    return chest ? *chest : ChestModel();
}

// Returns zero when the deed is allowed and a refusal code otherwise. Null record and definition
// pointers are passed on as they are, and the amount held of the premium resource goes along
// whatever the deed.
std::int32_t ChestSystem::Check(EChestDeed deed, const ChestModel& chest) const
{
    return Rules::CheckChest(deed, chest.data.get(), chest.definition.get(), _serverTime->GetServerTime(),
                             _buildingsController->resources,
                             _userController->GetResourceAmount(GetOpenInstantlyPriceResource()));
}

void ChestSystem::StartOpen(const std::string& chestId, const Callback<void()>& onSuccess,
                            const OnError& onError)
{
    bool isFreeChest = false;
    const ChestModel chest = GetChest(chestId, isFreeChest);
    const auto call = _callFactory->Create<CallStartOpen>();
    // The call is filled in before the check has spoken; on a refusal Ask simply doesn't send it.
    call->Id = chestId;
    call->Time = _serverTime->GetServerTimestamp();
    Gacha::Ask<CallStartOpen>(
        this, Check(EChestDeed::StartOpen, chest), call, [onSuccess](CallStartOpen&) { onSuccess(); },
        onError);
}

// Shared path of the four ways to get at a chest's prizes. Call picks the server's endpoint and
// deed picks the local rule, so the two must be chosen to match.
template <class Call>
void ChestSystem::Open(EChestDeed deed, const std::string& chestId, const std::string& chestInventoryIndex,
                       const OnPrizes& onSuccess, const OnError& onError)
{
    bool isFreeChest = false;
    const ChestModel chest = GetChest(chestId, isFreeChest);
    const auto call = _callFactory->Create<Call>();
    call->Id = chestId;
    call->Time = _serverTime->GetServerTimestamp();
    // The ids are captured by value, since the caller's strings may be gone when the reply
    // arrives.
    Gacha::Ask<Call>(
        this, Check(deed, chest), call,
        [this, chestId, chestInventoryIndex, isFreeChest, onSuccess](Call& opened) {
            // The chest goes before the caller is told, so a callback that redraws the chests no
            // longer finds it.
            RemoveChest(chestId, chestInventoryIndex, isFreeChest);
            onSuccess(opened.prizes);
        },
        onError);
}

void ChestSystem::OpenInstantly(const std::string& chestId, const std::string& chestInventoryIndex,
                                const OnPrizes& onSuccess, const OnError& onError)
{
    Open<CallOpenInstantly>(EChestDeed::OpenInstantly, chestId, chestInventoryIndex, onSuccess, onError);
}

void ChestSystem::FinishOpen(const std::string& chestId, const std::string& chestInventoryIndex,
                             const OnPrizes& onSuccess, const OnError& onError)
{
    Open<CallFinishOpen>(EChestDeed::FinishOpen, chestId, chestInventoryIndex, onSuccess, onError);
}

void ChestSystem::FinishOpenFree(const std::string& chestId, const OnPrizes& onSuccess,
                                 const OnError& onError)
{
    // Free chests are keyed by their id, so it serves as the inventory index too.
    Open<CallFinishOpenFree>(EChestDeed::FinishOpen, chestId, chestId, onSuccess, onError);
}

void ChestSystem::FinishOpenInstantly(const std::string& chestId, const std::string& chestInventoryIndex,
                                      const OnPrizes& onSuccess, const OnError& onError)
{
    Open<CallFinishOpenInstantly>(EChestDeed::FinishOpenInstantly, chestId, chestInventoryIndex, onSuccess,
                                  onError);
}

// The record and the warehouse entry have different keys: the first goes by inventory index, the
// second by chest id. Both must go, or GetChest could still find the chest.
void ChestSystem::RemoveChest(const std::string& chestId, const std::string& chestInventoryIndex,
                              bool isFreeChest)
{
    (isFreeChest ? _gameDynamicModel->freeChests : _gameDynamicModel->playerChests)
        .Remove(chestInventoryIndex);
    _chestWarehouse->Unregister(chestId);
}

std::chrono::seconds ChestSystem::GetOpenTimeLeft(const ChestModel& chest) const
{
    // Both pointers are dereferenced, so the model must be complete; the empty one from GetChest
    // won't do.
    return Rules::GetOpenTimeLeft(*chest.data, *chest.definition, _serverTime->GetServerTime());
}

std::int32_t ChestSystem::GetOpenInstantlyPriceQuantity(const ChestModel& chest) const
{
    return Rules::GetInstantPrice(GetOpenTimeLeft(chest), _buildingsController->resources);
}

std::chrono::seconds ChestSystem::GetOpenTimeLeft(const GameData::ChestDynamicModel& chest) const
{
    // With a finish at second 100, this gives 60 at second 40 and -30 at second 130.
    return chest.finishOpenTime - _serverTime->GetServerTime();
}

std::int32_t ChestSystem::GetOpenInstantlyPriceQuantity(const GameData::ChestDynamicModel& chest) const
{
    return Rules::GetInstantPrice(GetOpenTimeLeft(chest), _buildingsController->resources);
}

std::string ChestSystem::GetOpenInstantlyPriceResource() const
{
    return _buildingsController->resources.GetPremiumId();
}

namespace {

/// Binds the system and offers its calls.
class DIChestInstaller : public Installer {
public:
    void InstallBindings(Container& container) override
    {
        container.Single<ChestSystem>();
        // Holds each call type that the methods above create; a new one belongs here too.
        container.SingleAtOnce<Server::CallCreators<CallStartOpen, CallOpenInstantly, CallFinishOpen,
                                                    CallFinishOpenInstantly, CallFinishOpenFree>>();
    }
};

} // namespace

void AddChestsTypes(Types& types)
{
    types.Add<DIChestInstaller>();
}

} // namespace Velmora::Chests
