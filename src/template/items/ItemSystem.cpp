/*
 * Carries out item deeds on the player's local data first and has the server confirm them
 * afterwards. Each deed asks Rules::ItemDeeds, returns its code at once and sends a call only if
 * that code is ItemsNone. The two Confirm overloads deal with the answers: one compares the
 * touched slots with what was foreseen, the other reports success or failure to the caller.
 * _lastDeeds and _deedCount keep an old answer from judging a slot changed since, and _isOutOfStep
 * lets only the first sync error out. Initialize and Dispose belong together, as they add and
 * remove the prize listener.
 */
#include "template/items/ItemSystem.h"

#include <fmt/format.h>

#include <algorithm>

#include "data/player/GameDynamicModel.h"
#include "data/tables/OstGameStaticModel.h"
#include "engine/scene/Installer.h"
#include "engine/scene/Types.h"
#include "kernel/messaging/IMessageBus.h"
#include "kernel/utils/Texts.h"
#include "server/calls/CallFactory.h"
#include "server/clock/ServerTimeController.h"
#include "server/profile/ProfilePorts.h"
#include "server/profile/UserModel.h"
#include "server/settings/ErrorCodes.h"
#include "template/gacha/PrizeCalls.h"
#include "template/items/Item.h"
#include "template/items/ItemCalls.h"

namespace Velmora {

void Server::Items::CallCraftItem::DescribeReply(Fields& reply)
{
    // The model in the reply is read straight into the player, so no separate copying step
    // follows.
    reply("model", Player())("message", message);
}

void Server::Items::CallImproveItem::DescribeReply(Fields& reply)
{
    reply("model", Player())("message", message);
}

namespace Items {

using namespace Server::Items;
using Server::CallBase;
using Server::ErrorCodes;
using Server::Chests::EventGachaCallSuccessful;

void ItemSystem::Inject(Container& container)
{
    GameData::OstGameStaticModel* tables = nullptr;
    container.Fill(_gameDynamicModel, tables, _player, _serverTime, _callFactory, _messageBus, _clock,
                   _random);
    _gameStaticModel = tables;
}

void ItemSystem::Initialize()
{
    _messageBus->SubscribeToGlobalBus<EventGachaCallSuccessful>({this, &ItemSystem::OnPrizesCame});
}

void ItemSystem::Dispose()
{
    // Names the same object and method as Initialize, so that this very subscription is the one
    // taken back.
    _messageBus->UnSubscribeFromGlobalBus<EventGachaCallSuccessful>({this, &ItemSystem::OnPrizesCame});
}

// Built for each use from the player's items, inventories and resources and the two tables of
// definitions, so this system holds no state of the rules.
Rules::ItemDeeds ItemSystem::Deeds() const
{
    return Rules::ItemDeeds({_gameDynamicModel->items, _gameDynamicModel->inventories, _player->resources,
                             _gameStaticModel->items, _gameStaticModel->inventories});
}

std::shared_ptr<GameData::ItemDynamicModel> ItemSystem::ShareItem(const std::string& id) const
{
    return _gameDynamicModel->items.Share(id);
}

// ---- deeds

std::int32_t ItemSystem::MoveOrSwap(const std::string& sourceInventoryId, std::int32_t sourceSlotId,
                                    const std::string& targetInventoryId, std::int32_t targetSlotId)
{
    // The local data has changed once this returns ItemsNone; any other code ends the deed before
    // the server hears of it.
    const std::int32_t code = Deeds().Move(sourceInventoryId, sourceSlotId, targetInventoryId, targetSlotId);
    if (code != ErrorCodes::ItemsNone) {
        return code;
    }
    // Generic because CallMove and CallSwap declare their slot parameters separately and share no
    // base that has them.
    const auto send = [&](const auto& call) {
        call->SourceInventoryId = sourceInventoryId;
        call->SoruceSlotID = fmt::format("{}", sourceSlotId);
        call->TargetSlotID = fmt::format("{}", targetSlotId);
        call->Time = _serverTime->GetServerTimestamp();
        // Both ends are watched, since a move or swap changes what lies in each.
        Confirm(*call, {{sourceInventoryId, sourceSlotId}, {targetInventoryId, targetSlotId}});
    };
    // Within one inventory a swap is sent even if the target slot was empty; a move is for
    // crossing into another inventory.
    if (sourceInventoryId == targetInventoryId) {
        send(_callFactory->Create<CallSwap>());
    } else {
        const auto call = _callFactory->Create<CallMove>();
        call->TargetInventoryId = targetInventoryId;
        send(call);
    }
    return code;
}

std::int32_t ItemSystem::Remove(const std::string& inventoryId, std::int32_t slotId, std::int32_t quantity)
{
    const GameData::InventoryDynamicModel* inventory = _gameDynamicModel->inventories.Find(inventoryId);
    const GameData::ItemDynamicModel* item =
        inventory ? Deeds().GetItemBySlotPosition(*inventory, slotId) : nullptr;
    // Copied before the deed, which may clear the slot or drop the stack, while the call still
    // needs the id.
    const std::string itemId = item ? item->id : "";
    const std::int32_t code = Deeds().Remove(inventoryId, slotId, quantity);
    if (code == ErrorCodes::ItemsNone) {
        const auto call = _callFactory->Create<CallRemove>();
        call->SourceInventoryId = inventoryId;
        call->ItemId = itemId;
        call->Quantity = quantity;
        call->Time = _serverTime->GetServerTimestamp();
        Confirm(*call, {{inventoryId, slotId}});
    }
    return code;
}

std::int32_t ItemSystem::ImproveItem(const std::string& itemId, const std::string& resourcesInventoryId,
                                     const Callback<void(bool)>& onFinish)
{
    const std::int32_t code = Deeds().ImproveItem(itemId, resourcesInventoryId);
    if (code == ErrorCodes::ItemsNone) {
        const auto call = _callFactory->Create<CallImproveItem>();
        call->DynamicItemId = itemId;
        call->SourceInventory = resourcesInventoryId;
        call->Time = _serverTime->GetServerTimestamp();
        // On failure the caller hears of it before the sync error goes out; crafting does it the
        // other way round.
        Confirm(*call, onFinish, FailureTo::CallerFirst);
    }
    return code;
}

std::int32_t ItemSystem::CraftItem(const std::string& templateId, const std::string& resourcesInventoryId,
                                   const Callback<void(bool)>& onFinish, std::int32_t quantity)
{
    std::string id;
    // Draws again until the id is free, because an id already in use would mix the new stack up
    // with another one.
    do {
        id = GenerateNewId(*_clock, *_random);
    } while (_gameDynamicModel->items.Has(id));
    return DoCraftItem(id, templateId, resourcesInventoryId, onFinish, quantity);
}

std::int32_t ItemSystem::CraftItem(const Item& item, const std::string& resourcesInventoryId,
                                   const Callback<void(bool)>& onFinish, std::int32_t quantity)
{
    // Keeps the id of the given stack instead of drawing a new one.
    return DoCraftItem(item.Id(), item.TemplateId(), resourcesInventoryId, onFinish, quantity);
}

std::int32_t ItemSystem::DoCraftItem(const std::string& itemId, const std::string& templateId,
                                     const std::string& resourcesInventoryId,
                                     const Callback<void(bool)>& onFinish, std::int32_t quantity)
{
    const std::int32_t code = Deeds().CraftItem(itemId, templateId, resourcesInventoryId);
    if (code == ErrorCodes::ItemsNone) {
        const auto call = _callFactory->Create<CallCraftItem>();
        call->DynamicItemId = itemId;
        call->StaticItemId = templateId;
        call->TargetInventory = resourcesInventoryId;
        call->Quantity = quantity;
        call->Time = _serverTime->GetServerTimestamp();
        // The sync error goes out first here, and onFinish gets false after it.
        Confirm(*call, onFinish, FailureTo::GameFirst);
    }
    return code;
}

// ---- the server's word

std::string ItemSystem::ContentOf(const Place& place) const
{
    const GameData::InventoryDynamicModel* inventory = _gameDynamicModel->inventories.Find(place.first);
    const GameData::ItemDynamicModel* item =
        inventory ? Deeds().GetItemBySlotPosition(*inventory, place.second) : nullptr;
    // Five pieces of stack a1 read as "5 a1", so a change of either amount or stack shows in a
    // plain comparison. An empty slot and an unknown inventory both read as an empty text.
    return item ? fmt::format("{} {}", item->quantity, item->id) : "";
}

// Expects the deed to be done locally already, as the present content of the places is noted as
// the foreseen one. Say deed 1 moves from A to B and deed 2 from B to C before any answer: the
// answer to deed 1 then checks only A, and that to deed 2 checks B and C.
void ItemSystem::Confirm(CallBase& call, const std::vector<Place>& places)
{
    // The count runs on when _lastDeeds is cleared, so a late answer can't match an entry made
    // after it.
    const int deed = ++_deedCount;
    std::map<Place, std::string> foreseen;
    for (const Place& place : places) {
        _lastDeeds[place] = deed;
        foreseen[place] = ContentOf(place);
    }
    call.Call({this,
               [this, deed, foreseen](CallBase& confirmed) {
                   for (const auto& [place, content] : foreseen) {
                       const auto last = _lastDeeds.find(place);
                       // A place without an entry, or with a later deed's number, is left out,
                       // since its content is no longer this deed's doing.
                       if (last != _lastDeeds.end() && last->second == deed && ContentOf(place) != content) {
                           SendSyncErrorEvent(confirmed.errorCode);
                           // One difference is enough; the other places needn't be looked at.
                           return;
                       }
                   }
               }},
              {this, [this](CallBase& failed) { SendSyncErrorEvent(failed.errorCode); }});
}

void ItemSystem::Confirm(CallBase& call, const Callback<void(bool)>& onFinish, FailureTo order)
{
    // With the entries gone, answers still on their way to earlier moves and removals skip their
    // comparisons.
    _lastDeeds.clear(); // materials came out of any of them
    call.Call({this, [onFinish](CallBase&) { onFinish(true); }},
              {this, [this, onFinish, order](CallBase& failed) {
                   if (order == FailureTo::CallerFirst) {
                       onFinish(false);
                   }
                   SendSyncErrorEvent(failed.errorCode);
                   if (order == FailureTo::GameFirst) {
                       onFinish(false);
                   }
               }});
}

// Runs after the prizes have been added to the records, and looks for stacks that got something
// but lie in no inventory.
void ItemSystem::OnPrizesCame(const EventGachaCallSuccessful& event)
{
    _lastDeeds.clear(); // they came to stacks whose deeds are still on their way
    for (const GameData::GachaPrizesModel& prize : event.prizes) {
        for (const std::string& id : prize.items_created) {
            if (!LiesSomewhere(id)) { // the player has used up the stack since the server added to it
                // No call has failed at this point, so the event carries the same code that the
                // deeds return on success.
                SendSyncErrorEvent(ErrorCodes::ItemsNone);
            }
        }
    }
}

// Searches every inventory of the player, because a stack's record may exist without any slot
// pointing to it.
bool ItemSystem::LiesSomewhere(const std::string& itemId) const
{
    return std::ranges::any_of(_gameDynamicModel->inventories, [&](const auto& entry) {
        return Deeds().GetItemById(*entry.second, itemId) != nullptr;
    });
}

void ItemSystem::SendSyncErrorEvent(std::int32_t errorCode)
{
    // The exchange sets the flag and returns its old value, so the first error passes and later
    // ones stop here.
    if (std::exchange(_isOutOfStep, true)) {
        return; // other deeds were on their way, too: the game restarts already
    }
    Server::SyncErrorEvent event;
    event.ErrorCode = errorCode;
    _messageBus->Notify(event);
}

namespace {

/// Binds the system and offers its calls.
class DIItemInstaller : public Installer {
public:
    void InstallBindings(Container& container) override
    {
        container.Single<ItemSystem>();
        // Holds each call type that the deeds above create; a new deed's call has to be added.
        container.SingleAtOnce<
            Server::CallCreators<CallCraftItem, CallImproveItem, CallMove, CallRemove, CallSwap>>();
    }
};

} // namespace

void AddItemsTypes(Types& types)
{
    types.Add<DIItemInstaller>();
}

} // namespace Items
} // namespace Velmora
