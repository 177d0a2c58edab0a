#include "backend/BaseGameCommands.h"

#include <algorithm>

#include "backend/ServerContent.h"
#include "data/player/GameDynamicModel.h"
#include "kernel/utils/Bounded.h"
#include "template/rules/BuildingsController.h"

namespace Velmora::Backend {
namespace {

using Server::ErrorCodes;

/// When the player did it. His clock may be a little ahead, and a call that is sent again comes late; but
/// nobody does anything before what he did last, or in the future.
std::int32_t TimeOf(Work& work, const char* parameter)
{
    constexpr std::int32_t ahead = 5;
    const std::int64_t told = std::stoll(work.parameters.Get<std::string>(parameter));
    std::int32_t& last = work.account.deedTime;
    last = static_cast<std::int32_t>(
        std::max<std::int64_t>(last, std::min<std::int64_t>(told, work.now + ahead)));
    return last;
}

/// Of the answer only this counts: the game may have gone on since it asked.
void ReplyAmounts(Work& work, const std::vector<std::string>& resources)
{
    OrderedMap<std::int32_t> amounts;
    for (const std::string& resource : resources) {
        const auto held = work.account.player.resources.find(resource);
        if (held != work.account.player.resources.end()) {
            amounts[resource] = held->second.Get();
        }
    }
    JsonObject player;
    player.Set("resources", amounts);
    work.reply.SetJson("player", player.Text());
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

void Convert(Work& work, const std::string& resource, std::int32_t amount)
{
    auto& held = work.account.player.resources;
    const Rules::BuildingsController rules = RulesFor(work);
    const std::string premium = rules.resources.GetPremiumId();
    const std::int32_t cost = rules.resources.CalculateConversionToPremium(resource, amount);
    if (!held.contains(resource) || !held.contains(premium) || cost < 0 || amount < 0) {
        throw Refusal{ErrorCodes::UserUnknownResource, "the resource has no price"};
    }
    if (cost >= held[premium].Get()) { // as the game has it
        throw Refusal{ErrorCodes::InGameInsufficientResources, "the player has too few"};
    }
    work.account.AddPremium(premium, -std::int64_t(cost));
    held[resource].Set(Bounded(std::int64_t(held[resource].Get()) + amount));
    ReplyAmounts(work, {premium, resource});
}

} // namespace

void ConvertResource(Work& work)
{
    Convert(work, work.parameters.Get<std::string>("resource"), work.parameters.Get<std::int32_t>("amount"));
}

void FillWarehouse(Work& work)
{
    const std::string resource = work.parameters.Get<std::string>("resource");
    const double part = std::clamp<double>(work.parameters.Get<float>("percentage"), 0, 100) / 100;
    const std::int32_t wanted = Bounded(part * Rules::GetMaxCapacity(RulesFor(work), resource));
    const auto held = work.account.player.resources.find(resource);
    const std::int32_t has = held == work.account.player.resources.end() ? 0 : held->second.Get();
    Convert(work, resource, Bounded(std::max<std::int64_t>(std::int64_t(wanted) - has, 0)));
}

void DoBuilding(Work& work, Rules::EBuildingDeed deed)
{
    Account& account = work.account;
    Rules::BuildingsController rules = RulesFor(work);
    rules.UpdateTime(TimeOf(work, "Time"));

    const auto textOr = [&](const char* parameter, const std::string& missing) {
        return work.parameters.Has(parameter) ? work.parameters.Get<std::string>(parameter) : missing;
    };
    Rules::BuildingOrder order;
    order.id = textOr("Id", rules.main_building_id);
    order.templateId = textOr("templateId", rules.main_building_id);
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
        work.reply.Set("productionValue", rules.lastOperation->amounts.front());
    }
    ReplyAmounts(work, rules.lastOperation->resources);
}

} // namespace Velmora::Backend
