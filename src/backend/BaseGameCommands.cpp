/*
 * Carries out on the server what a player does in his base: chests, spins, items, sales,
 * conversions and buildings. The handlers set the rules of the game over the account's tables and
 * the content's definitions, and turn a code of failure into a Refusal. What chests and spins cost
 * and yield goes through GivePrizes, and what is bought with the premium resource goes through
 * Convert. For chests and buildings the time that the game tells is taken only through TimeOf,
 * which also moves the account's deedTime forward.
 */
#include "backend/BaseGameCommands.h"

#include <algorithm>
#include <random>

#include "backend/Ids.h"
#include "backend/ServerContent.h"
#include "data/player/GameDynamicModel.h"
#include "engine/base/Random.h"
#include "kernel/utils/Bounded.h"
#include "template/rules/BuildingsController.h"
#include "template/rules/GachaController.h"
#include "template/rules/ItemDeeds.h"

namespace Velmora::Backend {
namespace {

using Server::ErrorCodes;

/// When the player did it. His clock may be a little ahead, and a call that is sent again comes late; but
/// nobody does anything before what he did last, or in the future.
std::int32_t TimeOf(Work& work, const char* parameter)
{
    constexpr std::int32_t ahead = 5;
    // Read as 64 bits, so that a time beyond 32 bits is brought down by the limits below and
    // doesn't wrap around.
    const std::int64_t told = std::stoll(work.parameters.Get<std::string>(parameter));
    std::int32_t& last = work.account.deedTime;
    // With the last deed at 990 and the server at 1000, a told 1003 stays, 2000 becomes 1005 and
    // 900 becomes 990. The result is kept as the new lower limit for the next deed.
    last = static_cast<std::int32_t>(
        std::max<std::int64_t>(last, std::min<std::int64_t>(told, work.now + ahead)));
    return last;
}

// The handlers write nothing back after a deed, so the rules must get the account's own tables
// here and not copies of them.
Rules::ItemDeeds ItemsOf(Work& work)
{
    Account& account = work.account;
    return Rules::ItemDeeds({account.items, account.inventories, account.player.resources, work.content.items,
                             work.content.inventories});
}

// ItemsNone is the code for a deed that went well. Any other one is passed on to the game as it
// is.
void NeedItemsNone(std::int32_t code)
{
    if (code != ErrorCodes::ItemsNone) {
        throw Refusal{code, "the rules of items forbid it"};
    }
}

/// Where the player keeps what he doesn't wear.
GameData::InventoryDynamicModel& BaseInventory(Work& work)
{
    for (const auto& [id, inventory] : work.account.inventories) {
        if (inventory->templateId == "PLAYERBASE") {
            return *inventory;
        }
    }
    throw Refusal{ErrorCodes::InventoryInvalidTemplateId, "the player has nowhere to put anything"};
}

/// The rules over what the player has.
Rules::BuildingsController RulesFor(const Work& work)
{
    Rules::BuildingsController rules;
    rules.SetTemplates(work.content.buildings);
    rules.resources.InitWithArray(work.content.resources);
    rules.SetData(work.account.buildings);
    return rules;
}

// Pays with the premium resource for an amount of another one and replies with both new balances.
// The callers differ only in the code they want when the player has too few.
void Convert(Work& work, const std::string& resource, std::int32_t amount, std::int32_t codeOfTooFew)
{
    auto& held = work.account.player.resources;
    const Rules::BuildingsController rules = RulesFor(work);
    const std::string premium = rules.resources.GetPremiumId();
    const std::int32_t cost = rules.resources.CalculateConversionToPremium(resource, amount);
    // Has to come before the lookups with brackets below, which would add a missing resource to
    // the account instead of refusing it.
    if (!held.contains(resource) || !held.contains(premium) || cost < 0 || amount < 0) {
        throw Refusal{ErrorCodes::UserUnknownResource, "the resource has no price"};
    }
    // The player must have more than the cost: with 10 held, a cost of 9 leaves 1, while a cost of
    // 10 is refused.
    if (cost >= held[premium].Get()) { // as the game has it
        throw Refusal{codeOfTooFew, "the player has too few"};
    }
    work.account.AddPremium(premium, -std::int64_t(cost));
    // Not through AddPremium, so what is converted doesn't count as earned. Only the premium side
    // is counted, as spent.
    held[resource].Set(Bounded(std::int64_t(held[resource].Get()) + amount));
    JsonObject player;
    player.Set("resources",
               OrderedMap<std::int32_t>{{premium, held[premium].Get()}, {resource, held[resource].Get()}});
    work.reply.SetJson("player", player.Text());
}

std::int32_t AmountOf(const Work& work, const std::string& resource)
{
    // Uses find, so that asking for a resource doesn't add it to the account. One that is missing
    // counts as 0.
    const auto held = work.account.player.resources.find(resource);
    return held == work.account.player.resources.end() ? 0 : held->second.Get();
}

/// Stacks that a draw has made, as yet empty, and where they lie.
struct NewStacks {
    GameData::Table<GameData::ItemDynamicModel> items;
    OrderedMap<std::vector<GameData::Slot>> placed;
};

/// The stack that the player has, or one in the first free place. When all are taken it lies beyond the
/// inventory's size and comes to light when that grows.
GameData::ItemDynamicModel& StackOf(Work& work, const std::string& item, NewStacks& made)
{
    const Rules::ItemDeeds deeds = ItemsOf(work);
    GameData::InventoryDynamicModel& inventory = BaseInventory(work);
    if (GameData::ItemDynamicModel* present = deeds.GetitemByTemplate(inventory, item)) {
        return *present;
    }
    GameData::ItemDynamicModel& stack = work.account.items.Make("ITEM-" + NewSecretId());
    // The template and the inventory are filled in first, because the search for a place is asked
    // with this very stack.
    stack.templateId = item;
    stack.inventory = inventory.id;
    std::int32_t place = deeds.FindFreeValidSlotForItem(inventory, stack);
    if (place < 0) {
        place = 0;
        // Takes the place after the highest one in use: slots at 0, 1 and 4 give 5, and an
        // inventory without slots gives 0.
        for (const GameData::Slot& slot : inventory.slots) {
            place = std::max(place, slot.position + 1);
        }
    }
    Rules::ItemDeeds::SetOrRemoveSlot(inventory, place, stack.id);
    // Copied while the stack is still empty. The quantity is added later to the account's stack
    // alone, and the reply tells it through the prizes.
    made.items.Make(stack.id) = stack;
    // Relies on SetOrRemoveSlot putting a new slot at the end of the list.
    made.placed[inventory.id].push_back(inventory.slots.back());
    return stack;
}

/// Takes the price, draws, gives what was drawn, and tells all of it. Of resources it tells what came and
/// went: the game has gone on since it asked, and knows better how much there is.
void GivePrizes(Work& work, const std::string& gacha, const std::string& resource, std::int64_t price)
{
    Random random(std::random_device{}());
    Rules::GachaController controller(random);
    controller.SetDefinition(work.content.gachas); // anew: a draw uses it up
    // The draw comes before the price is taken, so that nobody pays for a gacha that has no
    // definition.
    const auto drawn = controller.Launch(gacha);
    if (!drawn) {
        throw Refusal{ErrorCodes::GachaNotFound, "nothing says what is in there"};
    }
    OrderedMap<std::int32_t> changes;
    const auto change = [&](const std::string& changed, std::int64_t amount) {
        const std::int32_t before = AmountOf(work, changed);
        work.account.AddPremium(changed, amount);
        // Tells the real difference and not the asked amount, because AddPremium stops at the
        // bounds: a balance 5 below the upper one grows by 5 even if the prize is 20. Changes to
        // the same resource add up, so a price of 10 and a prize of 25 are told as 15.
        changes[changed] += AmountOf(work, changed) - before;
    };
    if (price > 0) {
        change(resource, -price);
    }
    std::vector<GameData::GachaPrizesModel> prizes;
    NewStacks made;
    for (const Rules::PrizeResult& result : *drawn) {
        GameData::GachaPrizesModel& prize = prizes.emplace_back();
        prize.type = result.type;
        prize.json = result.json;
        prize.value = result.value;
        prize.highlight = result.highlight;
        // Only resources and items change the account here. A prize of another type is just told
        // in the reply.
        if (prize.Type() == GameData::GachaType::RESOURCES) {
            change(prize.json, prize.value);
        } else if (prize.Type() == GameData::GachaType::ITEMS) {
            // When the same item is drawn twice, the second prize finds the stack that the first
            // one made, so both go into one.
            GameData::ItemDynamicModel& stack = StackOf(work, prize.json, made);
            stack.quantity = Bounded(std::int64_t(stack.quantity) + prize.value);
            // Lists the stack that received the prize, also when the player had it before.
            prize.items_created.push_back(stack.id);
        }
    }
    if (made.items.Size()) {
        JsonObject data;
        data.Set("items", made.items);
        work.reply.SetJson("dynamicData", data.Text());
        work.reply.Set("placed", made.placed);
    }
    work.reply.Set("prizes", prizes);
    work.reply.Set("changes", changes);
}

} // namespace

void DoChest(Work& work, Rules::EChestDeed deed)
{
    Account& account = work.account;
    const std::string id = work.parameters.Get<std::string>("id");
    auto* chests = &account.freeChests;
    std::string key = id;
    // Free chests are found by their id as the key. For the others the loop looks for the chest's
    // own id and takes its place as the key, which the later steps need to remove it or to tell of
    // it.
    if (!chests->Has(id)) { // others go by the place where they stand
        chests = &account.playerChests;
        for (const auto& [place, chest] : *chests) {
            key = chest->id == id ? place : key;
        }
    }
    const std::shared_ptr<GameData::ChestDynamicModel> chest = chests->Share(key);
    // The chest and its definition may both be null here. The code after CheckChest uses them
    // without asking, so that check has to refuse whatever is missing.
    const GameData::ChestStaticModel* definition =
        chest ? work.content.chests.Find(chest->templateId) : nullptr;
    const std::chrono::sys_seconds now{std::chrono::seconds(TimeOf(work, "time"))};
    const Rules::BuildingsController rules = RulesFor(work);
    const std::string premium = rules.resources.GetPremiumId();
    if (const std::int32_t refusal =
            Rules::CheckChest(deed, chest.get(), definition, now, rules.resources, AmountOf(work, premium))) {
        throw Refusal{refusal, "the rules of chests forbid it"};
    }
    // Starting only sets the clock: with time_to_open at 3600, a chest begun at 1000 is finished
    // at 4600. It stays in its table, and nothing is paid or drawn yet.
    if (deed == Rules::EChestDeed::StartOpen) {
        chest->isOpening = true;
        chest->startOpenTime = now;
        chest->finishOpenTime = now + std::chrono::seconds(definition->time_to_open);
        GameData::Table<GameData::ChestDynamicModel> started;
        started.Put(key, chest);
        JsonObject data;
        data.Set(chests == &account.freeChests ? "freeChests" : "playerChests", started);
        work.reply.SetJson("dynamicData", data.Text());
        return;
    }
    // Finishing costs nothing, as the time has been waited out. The other deed that gets here pays
    // for the time that is left, so the price must be known before the chest is removed.
    const std::int32_t price =
        deed == Rules::EChestDeed::FinishOpen
            ? 0
            : Rules::GetInstantPrice(Rules::GetOpenTimeLeft(*chest, *definition, now), rules.resources);
    chests->Remove(key);
    GivePrizes(work, definition->gacha, premium, price);
}

void LaunchSpin(Work& work)
{
    const GameData::GachaSpinStaticModel* spin =
        work.content.spins.Find(work.parameters.Get<std::string>("spin"));
    // The server's own time counts here, not one that the game tells as it does for chests.
    const std::chrono::sys_seconds now{std::chrono::seconds(work.now)};
    const auto last = spin ? work.account.freeSpins.find(spin->id) : work.account.freeSpins.end();
    // A spin with free_every_minutes at 30 that was last free at 1000 is free again from 2800 on,
    // and one never launched for free is free at once. The product is made in 64 bits, so that
    // long pauses don't overflow.
    const bool isFree = spin && spin->free_every_minutes > 0 &&
                        (last == work.account.freeSpins.end() ||
                         work.now >= last->second + std::int64_t(spin->free_every_minutes) * 60);
    // For a free launch the price itself is given as what the player owns, so that the check for
    // enough can't fail. An unknown spin gives 0 and is left to CheckSpin.
    const std::int32_t owned = isFree ? spin->amount : spin ? AmountOf(work, spin->resource) : 0;
    if (const std::int32_t refusal = Rules::CheckSpin(spin, now, owned)) {
        throw Refusal{refusal, "the rules of spins forbid it"};
    }
    // Only a free launch moves this time, so a paid one doesn't put off the next free one.
    if (isFree) {
        work.account.freeSpins[spin->id] = work.now;
    }
    GivePrizes(work, spin->gacha, spin->resource, isFree ? 0 : spin->amount);
}

void MoveItem(Work& work)
{
    const auto number = [&](const char* parameter) {
        return Bounded(std::int64_t(std::stoll(work.parameters.Get<std::string>(parameter))));
    };
    const Rules::ItemDeeds deeds = ItemsOf(work);
    const std::string source = work.parameters.Get<std::string>("dynamicInventoryId");
    // A call without a target means a move inside the same inventory.
    const std::string target = work.parameters.Get<std::string>("targetInventoryId", source);
    const std::int32_t from = number("sourceSlotId");
    const std::int32_t to = number("targetSlotId");
    const GameData::InventoryDynamicModel* sourceInventory = work.account.inventories.Find(source);
    const GameData::InventoryDynamicModel* targetInventory = work.account.inventories.Find(target);
    const GameData::ItemDynamicModel* item =
        sourceInventory ? deeds.GetItemBySlotPosition(*sourceInventory, from) : nullptr;
    const GameData::ItemDynamicModel* replaced =
        targetInventory ? deeds.GetItemBySlotPosition(*targetInventory, to) : nullptr;
    // A move onto a taken slot swaps the two items, so each must fit where the other was. An item
    // or inventory that isn't there passes this check and is left to Move, which has the code for
    // it. Where there is an item, the source inventory is known to exist.
    if (item && targetInventory &&
        (!deeds.TakesItem(*targetInventory, to, *item) ||
         (replaced && !deeds.TakesItem(*sourceInventory, from, *replaced)))) {
        throw Refusal{ErrorCodes::InventoryInvalidSlot, "the item does not fit in there"};
    }
    NeedItemsNone(deeds.Move(source, from, target, to));
}

void RemoveItem(Work& work)
{
    const std::string id = work.parameters.Get<std::string>("dynamicInventoryId");
    const std::string item = work.parameters.Get<std::string>("dynamicItemId");
    const GameData::InventoryDynamicModel* inventory = work.account.inventories.Find(id);
    // An unknown inventory gives the place -1 and is not refused here: Remove gets it and answers
    // with its own code.
    const std::int32_t place = inventory ? Rules::ItemDeeds::GetSlotPostion(*inventory, item) : -1;
    const std::int64_t quantity = std::stoll(work.parameters.Get<std::string>("quantity"));
    NeedItemsNone(ItemsOf(work).Remove(id, place, Bounded(quantity)));
}

void CraftItem(Work& work)
{
    const std::string id = work.parameters.Get<std::string>("dynamic_id");
    // Whatever is crafted may join another stack, and its own record goes.
    const GameData::ItemDynamicModel* present = work.account.items.Find(id);
    // The account's record decides what the item is. The parameter counts only when that record is
    // gone.
    const std::string item = present ? present->templateId : work.parameters.Get<std::string>("item");
    NeedItemsNone(ItemsOf(work).CraftItem(id, item, work.parameters.Get<std::string>("craft_inventory")));
}

void ImproveItem(Work& work)
{
    // Asked with Has and not through a default value, because BaseInventory throws for a player
    // without such an inventory and would do so even when the call names another.
    const std::string materials = work.parameters.Has("craft_inventory")
                                      ? work.parameters.Get<std::string>("craft_inventory")
                                      : BaseInventory(work).id;
    NeedItemsNone(ItemsOf(work).ImproveItem(work.parameters.Get<std::string>("Id"), materials));
}

void RefreshSales(Work& work)
{
    auto& sales = work.account.sales;
    // The ids are gathered first and removed afterwards, since removing while walking through the
    // table would upset the loop. A sale that ends exactly now is over.
    std::vector<std::string> over;
    for (const auto& [id, sale] : sales) {
        if (sale->end_time <= work.now) {
            over.push_back(id);
        }
    }
    for (const std::string& id : over) {
        sales.Remove(id);
    }
    JsonObject data;
    data.Set("sales", sales);
    work.reply.SetJson("dynamicData", data.Text());
    work.reply.Set("noSales", sales.Size() == 0);
}

void ConvertResource(Work& work)
{
    Convert(work, work.parameters.Get<std::string>("resource"), work.parameters.Get<std::int32_t>("amount"),
            ErrorCodes::InGameInsufficientResources);
}

void FillWarehouse(Work& work)
{
    const std::string resource = work.parameters.Get<std::string>("resource");
    // The game names no share and means all of it.
    const double part = std::clamp<double>(work.parameters.Get<float>("percentage", 100), 0, 100) / 100;
    // Of a capacity of 2000, a share of 50 percent wants 1000. A player who holds 400 then pays
    // for the missing 600.
    const std::int32_t wanted = Bounded(part * Rules::GetMaxCapacity(RulesFor(work), resource));
    const std::int64_t missing = std::int64_t(wanted) - AmountOf(work, resource);
    // A resource that the account doesn't have is not called full, even with a capacity of 0. It
    // goes on to Convert with an amount of at least 0 and is refused there as unknown.
    if (missing <= 0 && work.account.player.resources.contains(resource)) {
        throw Refusal{ErrorCodes::UserFillAlreadyMax, "the warehouse is full"};
    }
    Convert(work, resource, Bounded(std::max<std::int64_t>(missing, 0)),
            ErrorCodes::UserFillWarehouseInsufficientPremium);
}

void DoBuilding(Work& work, Rules::EBuildingDeed deed)
{
    Account& account = work.account;
    Rules::BuildingsController rules = RulesFor(work);
    // The rules have to know the time before the deed is done, as nothing sets it later.
    rules.UpdateTime(TimeOf(work, "Time"));

    const auto textOr = [&](const char* parameter, const std::string& missing) {
        return work.parameters.Has(parameter) ? work.parameters.Get<std::string>(parameter) : missing;
    };
    Rules::BuildingOrder order;
    // A call that names no building means the main one, for the id as well as for the template.
    order.id = textOr("Id", rules.main_building_id);
    order.templateId = textOr("templateId", rules.main_building_id);
    order.spendResources = work.parameters.Get<bool>("spendResources", true);
    // The game may ask for a building without its price, but the content's limits decide whether
    // that is granted.
    if (!order.spendResources && !work.content.limits.freeBuildings) {
        throw Refusal{ErrorCodes::BadParameters, "buildings have their price"};
    }
    // The level comes from the account and not from the call. A building that isn't there yet
    // keeps the order's default.
    if (const GameData::BuildingDynamicModel* building = account.buildings.Find(order.id)) {
        order.level = building->level;
    }
    const std::int32_t code = Rules::Do(deed, order, rules,
                                        {account.player.resources, account.buildings,
                                         account.characters.Find(GameData::GameDynamicModel::MAIN_PLAYER)});
    if (code != ErrorCodes::BuildingsNone) {
        throw Refusal{code, rules.lastOperation->message};
    }
    work.reply.Set("buildingId", order.id);
    if (deed == Rules::EBuildingDeed::Collect) {
        // Relies on a collection that went well leaving at least one amount, of which the first is
        // told.
        work.reply.Set("productionValue", rules.lastOperation->amounts.front());
    }
}

} // namespace Velmora::Backend
