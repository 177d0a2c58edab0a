/*
 * Gives players their groups of quests, measures progress against the counters of the account, and
 * pays out what is claimed. GiveQuests opens, renews or drops each group of the content and then
 * judges the quests of the account. A quest lives in two places: its state in the account's
 * quests, and its id in the list of its group while it takes up a place there. Claiming frees the
 * place, and Fill puts the next quest into it. Ids are made of group and quest, as "group-quest",
 * and the code relies on that form to find the quests of a group.
 */
#include <fmt/format.h>

#include <algorithm>

#include "backend/ServerContent.h"
#include "backend/SocialCommands.h"

namespace Velmora::Backend {
namespace {

using GameData::QuestDynamicModel;
using GameData::QuestGroupDynamicModel;
using GameData::QuestGroupStaticModel;
using GameData::QuestStaticModel;
using Server::ErrorCodes;

// The lists of a quest's goals run in parallel, but some may be shorter. What is missing reads as
// a default value: with three checks and goal values of {5}, the wanted amounts are 5, 0 and 0.
template <class T>
T At(const std::vector<T>& list, std::size_t index)
{
    return index < list.size() ? list[index] : T();
}

/// 0 for what the server does not count.
std::int64_t Counted(const Account& account, const std::string& check, const std::string& parameter)
{
    const auto valueIn = [](const auto& counters, const std::string& id, auto member) -> std::int64_t {
        const auto found = counters.find(id);
        return found == counters.end() ? 0 : found->second.*member;
    };
    if (check == "CHECK_STATISTIC") {
        return valueIn(account.statistics, parameter, &GameData::StatisticsDynamicModel::int_value);
    }
    if (check == "CHECK_PROGRESS_AMOUNT") {
        return valueIn(account.progress, parameter, &GameData::ProgressDynamicModel::currentLevel);
    }
    if (check == "CHECK_RESOURCE_COLLECTION_AMOUNT") {
        // Collected amounts are kept as progress under a name of their own: "WOOD" is looked up as
        // "WOOD_COLLECTED". Spending the resource does not lower them as it lowers the amount
        // held.
        return valueIn(account.progress, parameter + "_COLLECTED",
                       &GameData::ProgressDynamicModel::currentLevel);
    }
    const auto held = account.player.resources.find(parameter);
    return check == "CHECK_RESOURCE_AMOUNT" && held != account.player.resources.end() ? held->second.Get()
                                                                                      : 0;
}

const QuestStaticModel* FindQuest(const Work& work, const std::string& id)
{
    const auto found = work.content.quests.find(id);
    return found == work.content.quests.end() ? nullptr : &found->second;
}

/// A quest as it begins now.
QuestDynamicModel Begin(const Work& work, const std::string& id, const std::string& quest)
{
    // The quest must exist in the content, as its rules are used without a check; Fill makes sure
    // of that before it calls.
    QuestDynamicModel begun;
    begun.id = id;
    begun.template_id = quest;
    begun.start_time = work.now;
    const QuestStaticModel& rules = *FindQuest(work, quest);
    for (std::size_t i = 0; i < rules.goal_check.size(); ++i) {
        // A LOCAL goal counts from now on, so what the player has already is noted to be
        // subtracted later. Other goals start at 0 and take in what was done before.
        const std::int64_t value =
            At(rules.goal_context, i) == "LOCAL"
                ? Counted(work.account, rules.goal_check[i], At(rules.goal_parameter, i))
                : 0;
        begun.goal_start_amount.push_back(static_cast<int>(value));
    }
    return begun;
}

/// What was reached once stays so.
void Judge(const Work& work, QuestDynamicModel& quest)
{
    const QuestStaticModel* rules = FindQuest(work, quest.template_id);
    // Quests that the server does not resolve keep their state untouched, and so do completed
    // ones: a resource spent later can't undo them.
    if (!rules || !rules->resolved_at_server || quest.is_completed.Get()) {
        return;
    }
    quest.progress.clear();
    quest.visual_progress.clear();
    quest.goal_completed.clear();
    for (std::size_t i = 0; i < rules->goal_check.size(); ++i) {
        const std::int64_t wanted = At(rules->goal_value, i);
        // With 40 noted at the start and 10 wanted, a counter of 47 gives "7/10", and one of 55
        // gives 15, cut to 10. A counter that fell below its start gives 0. The upper bound is
        // never negative, because std::clamp needs it to be no less than the lower one.
        const std::int64_t reached = std::clamp<std::int64_t>(
            Counted(work.account, rules->goal_check[i], At(rules->goal_parameter, i)) -
                At(quest.goal_start_amount, i),
            0, std::max<std::int64_t>(wanted, 0));
        quest.progress.push_back(static_cast<float>(reached));
        quest.visual_progress.push_back(fmt::format("{}/{}", reached, wanted));
        quest.goal_completed.push_back(reached >= wanted);
    }
    // A quest without goals has no false entry and is complete at once.
    quest.is_completed.Set(std::ranges::find(quest.goal_completed, false) == quest.goal_completed.end());
}

/// Brings up quests of the group until as many run as may.
void Fill(Work& work, const QuestGroupStaticModel& rules, QuestGroupDynamicModel& group)
{
    // An active_quests of 0 or less means no limit.
    const std::size_t most =
        rules.active_quests > 0 ? static_cast<std::size_t>(rules.active_quests) : SIZE_MAX;
    for (const std::string& quest : rules.quests) {
        const std::string id = group.id + '-' + quest;
        // A claimed quest stays in the account and so is not begun a second time until Drop clears
        // the group. With quests a, b, c and two places, a and b begin; once a is claimed, only c
        // can follow.
        if (group.quests.size() < most && !work.account.quests.contains(id) && FindQuest(work, quest)) {
            work.account.quests[id] = Begin(work, id, quest);
            group.quests.push_back(id);
        }
    }
}

void Drop(Account& account, const std::string& group)
{
    for (auto quest = account.quests.begin(); quest != account.quests.end();) {
        // Erasing gives the next position, so the loop steps forward by itself only past quests
        // that stay.
        quest = quest->first.starts_with(group + '-') ? account.quests.erase(quest) : std::next(quest);
    }
    account.questGroups.erase(group);
}

// Decides on one group: drops it outside its dates, leaves it alone while it runs, and otherwise
// starts it afresh. A daily group whose day is over is renewed at any call, but a group that the
// player does not have yet begins only at login or if it is active on registration.
void Give(Work& work, const QuestGroupStaticModel& rules, bool isLogin)
{
    Account& account = work.account;
    const bool isDaily = rules.manager == "DAILY";
    const auto known = account.questGroups.find(rules.id);
    const bool isKnown = known != account.questGroups.end();
    if (work.now < rules.start_date || work.now > rules.end_date) {
        Drop(account, rules.id);
        return;
    }
    if (isKnown && (!isDaily || work.now <= known->second.end_date)) {
        return;
    }
    if (!isKnown && !isLogin && !rules.active_on_register) {
        return;
    }
    // The old quests must go first, since Fill skips ids that the account still holds, and
    // yesterday's quests would block today's.
    Drop(account, rules.id);
    QuestGroupDynamicModel& group = account.questGroups[rules.id];
    group.id = group.template_id = rules.id;
    // Days begin at midnight UTC. With secondsOfDay at 86400, a now of 100000 gives a start of
    // 86400 and an end of 172799, or the end of the group's own dates if that is earlier.
    const std::int32_t midnight = work.now - work.now % secondsOfDay;
    group.start_date = isDaily ? midnight : work.now;
    group.end_date = isDaily ? std::min(midnight + secondsOfDay - 1, rules.end_date) : rules.end_date;
    Fill(work, rules, group);
}

} // namespace

void GiveQuests(Work& work, bool isLogin)
{
    for (const auto& [id, rules] : work.content.questGroups) {
        Give(work, rules, isLogin);
    }
    // Judging comes after giving, so that quests begun just now also have their progress filled
    // in.
    for (auto quest = work.account.quests.begin(); quest != work.account.quests.end(); ++quest) {
        Judge(work, quest.value());
    }
}

OrderedMap<QuestDynamicModel> QuestsOf(const Work& work)
{
    OrderedMap<QuestDynamicModel> running;
    for (const auto& [id, quest] : work.account.quests) {
        if (!quest.is_claimed.Get()) { // the game has deleted those, and would get them back
            running[id] = quest;
        }
    }
    return running;
}

void RefreshQuests(Work& work)
{
    GiveQuests(work, false);
    work.ReplyPlayer();
    work.ReplyDynamicData({Work::Part::Quests});
}

void ClaimQuest(Work& work)
{
    const std::string id = work.parameters.Get<std::string>("quest_id");
    auto group = work.account.questGroups.find(work.parameters.Get<std::string>("quest_group"));
    auto quest = work.account.quests.find(id);
    const QuestStaticModel* rules =
        quest == work.account.quests.end() ? nullptr : FindQuest(work, quest->second.template_id);
    // The last test ties the quest to the group that was named; otherwise the dates and places of
    // another group would be used.
    if (!rules || group == work.account.questGroups.end() || !id.starts_with(group->first + '-')) {
        throw Refusal{ErrorCodes::QuestsNotFound, "the player has no such quest"};
    }
    if (quest->second.is_claimed.Get()) {
        throw Refusal{ErrorCodes::QuestsAlreadyClaimed, "the quest was claimed before"};
    }
    if (work.now > group->second.end_date) {
        throw Refusal{ErrorCodes::QuestsUnableToClaimUnknown, "the quest is over"};
    }
    // The counters may have moved since the last judging, so progress is brought up to date before
    // completion is asked for. That test applies only to quests that the server resolves.
    Judge(work, quest.value());
    if (rules->resolved_at_server && !quest->second.is_completed.Get()) {
        throw Refusal{ErrorCodes::QuestsNotComplete, "the quest is not complete"};
    }
    for (std::size_t i = 0; i < rules->reward_resource.size(); ++i) {
        const GameData::ResourceStaticModel* resource = work.content.FindResource(rules->reward_resource[i]);
        if (resource && resource->premium) { // the game keeps the others itself
            work.account.AddPremium(rules->reward_resource[i], At(rules->reward_amount, i));
        }
    }
    // The mark, the freed place and the refill belong in this order: Fill counts the ids left in
    // the group, and would find no room if the claimed one were still listed.
    quest.value().is_claimed.Set(true);
    std::erase(group.value().quests, id);
    // The content may no longer have a group that the account still holds; its quest can be
    // claimed, but no new one follows.
    if (const auto known = work.content.questGroups.find(group->first);
        known != work.content.questGroups.end()) {
        Fill(work, known->second, group.value());
    }
    work.ReplyPlayer();
    work.ReplyDynamicData({Work::Part::Quests, Work::Part::Statistics});
    work.reply.SetJson("questGachaReward", R"({"gacha":[]})");
}

} // namespace Velmora::Backend
