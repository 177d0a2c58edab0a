/*
 * Keeps the player's quests in step with the server's replies and answers whether they are
 * available, completed or claimed. After a successful call the records in the dynamic model are
 * watched for completion and, unless a setting forbids it, joined with their templates in the two
 * warehouses. A claim is foreseen locally: rewards are added and the quest removed before the
 * answer. Goals are judged from the model, the profile and the statistics through CurrentValue.
 * Handlers may claim a quest while replies are still being worked through, which explains much of
 * the care with copies and order.
 */
#include "server/quests/QuestsSystem.h"

#include <algorithm>

#include "data/player/GameDynamicModel.h"
#include "data/tables/OstGameStaticModel.h"
#include "engine/base/InvariantText.h"
#include "engine/base/Log.h"
#include "engine/scene/Installer.h"
#include "engine/scene/Types.h"
#include "kernel/settings/GameSettings.h"
#include "server/calls/CallEvents.h"
#include "server/calls/CallFactory.h"
#include "server/clock/ServerClockPorts.h"
#include "server/profile/UserController.h"
#include "server/quests/QuestCalls.h"
#include "server/quests/StatisticsSystem.h"
#include "telemetry/analytics/AnalyticsPorts.h"

namespace Velmora::Server::Quests {

EnumNames NamesOf(Quest::EContext)
{
    // The numbers must follow the order of EContext. The array is static so that it outlives the
    // call.
    static constexpr EnumName names[]{{"NONE", 0}, {"GLOBAL", 1}, {"LOCAL", 2}};
    return names;
}

Quest::Quest(const GameData::QuestStaticModel& definition, GameData::QuestDynamicModel& record)
    : _template(&definition), _data(&record)
{
    // Adds one entry for each text, even an unknown one, which becomes NONE; skipping it would
    // shift the contexts of the goals after it.
    for (const std::string& context : definition.goal_context) {
        _goalContext.push_back(ParseEnum(context, LetterCase::Ignore, EContext::NONE));
    }
}

void QuestGroupsWarehouse::Inject(Container& container)
{
    container.Fill(_quests);
}

// Quests that are found are entered even when others are missing, and entering one again under its
// id changes nothing, so this can be repeated.
bool QuestGroupsWarehouse::Resolve(QuestGroup& group)
{
    bool areAllThere = true;
    for (const std::string& id : group.Data->quests) {
        if (const std::shared_ptr<Quest> quest = _quests->Find(id)) {
            group.Quests[quest->Id()] = quest;
        } else {
            areAllThere = false;
        }
    }
    return areAllThere;
}

void QuestsSystem::Inject(Container& container)
{
    container.Fill(_gameDynamicModel, _gameStaticModel, _gameSettings, _questsWarehouse,
                   _questsGroupWarehouse, _time, _userController, _statistics, _callFactory, _messageBus,
                   _analyticsProvider);
}

void QuestsSystem::Initialize()
{
    _messageBus->Subscribe<OnCallBaseOk>({this, &QuestsSystem::OnCallSuccess});
    AddNewQuestsToWarehouses(); // those of the login
}

void QuestsSystem::Dispose()
{
    _messageBus->UnSubscribe<OnCallBaseOk>({this, &QuestsSystem::OnCallSuccess});
    // Goes by iterator because value() gives the entry for change, which Dispose needs.
    for (auto watched = _watched.begin(); watched != _watched.end(); ++watched) {
        watched.value().Dispose();
    }
    _watched.clear();
}

void QuestsSystem::OnCallSuccess(const OnCallBaseOk&)
{
    // Lets go of the records that DeleteClaimedQuest has held since the last successful call.
    _claimed.clear();
    // The ids are copied first, since a claim removes its record from the map and would upset a
    // loop over the map itself.
    std::vector<std::string> ids;
    for (const auto& [id, record] : _gameDynamicModel->quests) {
        ids.push_back(id);
    }
    for (const std::string& id : ids) { // whoever hears of a completion may claim any of them
        // Nothing comes back for a quest claimed earlier in this loop. Otherwise the shared handle
        // keeps the record alive while it is being watched, even if a handler claims it.
        if (const auto record = _gameDynamicModel->quests.Share(id)) {
            WatchCompletion(id, *record);
        }
    }
    // With this setting on, the warehouses are filled only by Initialize, though completions are
    // still watched.
    if (!_gameSettings->DISABLE_REBUILD_WAREHOUSES_IN_QUESTS) {
        AddNewQuestsToWarehouses();
    }
}

void QuestsSystem::WatchCompletion(const std::string& id, GameData::QuestDynamicModel& record)
{
    if (_watched.contains(id)) {
        return;
    }
    // Enters an empty subscription as a mark, so a nested pass returns at the check above and does
    // not subscribe a second time.
    _watched[id]; // whoever hears of it may make a call, which leads here again
    const auto announce = [this, id](const bool& isCompleted) {
        if (isCompleted) {
            _messageBus->Notify(EventQuestCompleted(id));
        }
    };
    const Subscription watching = record.is_completed.Subscribe({this, announce});
    // A claim during Subscribe has erased the mark. Storing the subscription regardless would
    // bring the entry back, and a later quest of the same id would then never be watched.
    if (_watched.contains(id)) { // or it was claimed at once
        _watched[id] = watching;
    }
}

void QuestsSystem::AddNewQuestsToWarehouses()
{
    for (const auto& [id, record] : _gameDynamicModel->quests) {
        ConsolidateQuestInWarehouses(id);
    }
    for (const auto& [id, record] : _gameDynamicModel->questGroups) {
        ConsolidateQuestGroupInWarehouses(id);
    }
    // Both loops come first, because a group finds its quests only once they are registered.
    _questsWarehouse->ResolveAllReferences();
    _questsGroupWarehouse->ResolveAllReferences();
}

std::shared_ptr<Quest> QuestsSystem::ConsolidateQuestInWarehouses(const std::string& id)
{
    GameData::QuestDynamicModel* record = _gameDynamicModel->quests.Find(id);
    if (!record) {
        Log::Error("No quest data found in game dynamic model with id {}", id);
        return nullptr;
    }
    const GameData::QuestStaticModel* definition = _gameStaticModel->quests.Find(record->template_id);
    if (!definition) {
        Log::Error("No template with id {} found for quest {}", record->template_id, id);
        return nullptr;
    }
    std::shared_ptr<Quest> quest = _questsWarehouse->Find(id);
    // A quest that is already registered stays the same object, so whoever shows it need not fetch
    // it again. Only a new id gets a new Quest.
    if (!quest) {
        quest = std::make_shared<Quest>(*definition, *record);
        _questsWarehouse->Register(id, quest);
    }
    return quest;
}

std::shared_ptr<QuestGroup> QuestsSystem::ConsolidateQuestGroupInWarehouses(const std::string& id)
{
    GameData::QuestGroupDynamicModel* record = _gameDynamicModel->questGroups.Find(id);
    if (!record) {
        Log::Error("No quest group data found in game dynamic model with id {}", id);
        return nullptr;
    }
    const GameData::QuestGroupStaticModel* definition =
        _gameStaticModel->questGroups.Find(record->template_id);
    if (!definition) {
        Log::Error("No template with id {} found for quest group {}", record->template_id, id);
        return nullptr;
    }
    std::shared_ptr<QuestGroup> group = _questsGroupWarehouse->Find(id);
    // A known group stays the same object too, but is emptied and registered anew; Resolve then
    // fills it from the ids that its record names.
    if (group) {
        group->Quests.clear(); // its record may name others now
        _questsGroupWarehouse->Unregister(id);
    } else {
        group = std::make_shared<QuestGroup>(QuestGroup{definition, record, {}});
    }
    _questsGroupWarehouse->Register(id, group);
    return group;
}

void QuestsSystem::Claim(QuestGroup& group, Quest& quest, CallHandler onOk, CallHandler onFail)
{
    // A copy, because Id() refers into the record, and that is removed before the last use of id.
    const std::string id = quest.Id();
    if (quest.IsClaimed()) {
        Log::Warning("The quest {} was claimed already", id);
        return;
    }
    // Set ahead of the call and the rewards, so another claim of the quest stops at the check
    // above, where neither handler is called.
    quest.Data().is_claimed.Set(true);
    const GameData::QuestStaticModel& definition = quest.Template();
    for (int i = 0; i < quest.RewardsCount(); ++i) {
        // Adds the rewards without waiting for the answer. A resource that the profile does not
        // hold is passed over by AddResourceAmount.
        _userController->AddResourceAmount(quest.GetResourceRewardId(i), quest.GetResourceRewardAmount(i));
    }
    const auto call = _callFactory->Create<CallQuestsClaim>();
    call->QuestGroup = group.Id();
    call->QuestId = id;
    // Refers to the definition and not to the quest, which may be gone when the answer comes. The
    // claim is reported once and then each resource, with 0 where the amounts run short: gold and
    // wood with the single amount 50 give 50 and 0. The caller's handler comes last.
    const auto report = [this, &definition, onOk](CallBase& answered) {
        using Analytics::ResourceEvent;
        _analyticsProvider->SendEvent(Analytics::DesignEvent(definition.id, {}, {"Quests", "Claimed"}, 0.f));
        for (std::size_t i = 0; i < definition.reward_resource.size(); ++i) {
            const int amount = i < definition.reward_amount.size() ? definition.reward_amount[i] : 0;
            _analyticsProvider->SendEvent(ResourceEvent(ResourceEvent::EType::Addition, "Quest",
                                                        definition.id, static_cast<float>(amount),
                                                        definition.reward_resource[i]));
        }
        onOk(answered);
    };
    call->Call({this, report}, onFail);
    // Must come before the deletion: whoever still holds the quest goes on reading the copy, not a
    // record that has left the model.
    quest.KeepOwnRecord();
    DeleteClaimedQuest(group, id);
}

// The group and the warehouse may be the last owners of the quest, so it must not be used after
// this, and id must not refer into it.
void QuestsSystem::DeleteClaimedQuest(QuestGroup& group, const std::string& id)
{
    group.Quests.erase(id);
    _questsWarehouse->Unregister(id);
    // Shared before Remove, so that the record lives on until the next successful call; after
    // Remove it could no longer be found by its id.
    _claimed.push_back(_gameDynamicModel->quests.Share(id));
    _gameDynamicModel->quests.Remove(id);
    _watched.erase(id); // tomorrow there may be another of this id
}

void QuestsSystem::Refresh(CallHandler onOk, CallHandler onFail)
{
    _callFactory->Create<CallQuestsRefresh>()->Call(onOk, onFail);
}

bool QuestsSystem::CheckQuestCompletion(const Quest& quest) const
{
    // For these quests the server's flag decides, and the goals are not looked at here. For the
    // others every goal must be reached, so a quest without goals counts as completed.
    if (quest.IsCheckedInServer()) {
        return quest.IsCompleted();
    }
    for (int i = 0; i < quest.ChecksCount(); ++i) {
        if (!IsGoalReached(quest, i)) {
            return false;
        }
    }
    return true;
}

bool QuestsSystem::IsGoalReached(const Quest& quest, int index) const
{
    const std::string check = quest.GetCheckType(index);
    if (check == "CHECK_QUEST_COMPLETED") {
        const std::shared_ptr<Quest> other = _questsWarehouse->Find(quest.GetParameter(index));
        return other && other->IsCompleted();
    }
    // Only these types are compared. CurrentValue gives 0 for an unknown type, and 0 would reach a
    // target of 0, so without this list a misspelt check would pass.
    constexpr std::string_view counted[]{"CHECK_RESOURCE_AMOUNT", "CHECK_RESOURCE_COLLECTION_AMOUNT",
                                         "CHECK_PROGRESS_AMOUNT", "CHECK_ARENA_LEVEL",
                                         "CHECK_BUILDING_LEVEL",  "CHECK_CHARACTER_LEVEL",
                                         "CHECK_ITEM_QUANTITY",   "CHECK_STATISTIC"};
    // A local goal counts from its start on both sides, so the start makes no difference.
    return std::ranges::find(counted, check) != std::end(counted) &&
           CurrentValue(check, quest.GetParameter(index)) >= quest.GetTargetValue(index);
}

// A quest already marked completed stays so even if its counters have fallen since, for instance
// after a resource was spent. An empty group counts as completed.
bool QuestsSystem::CheckQuestsCompletion(const QuestGroup& group) const
{
    return std::ranges::all_of(group.Quests, [this](const auto& entry) {
        return entry.second->IsCompleted() || CheckQuestCompletion(*entry.second);
    });
}

bool QuestsSystem::CheckQuestsCompletion() const
{
    return std::ranges::all_of(*_questsGroupWarehouse, [this](const auto& entry) {
        // Groups outside their dates are passed over, so they cannot hold back the whole.
        return !IsGroupAvailable(*entry.second) || CheckQuestsCompletion(*entry.second);
    });
}

bool QuestsSystem::IsGroupAvailable(const QuestGroup& group) const
{
    // Both ends belong to the period: a group is still available at end_date itself.
    return group.Template->start_date <= _time->Time() && _time->Time() <= group.Template->end_date;
}

bool QuestsSystem::IsQuestAvailable(const QuestGroup& group, const Quest& quest) const
{
    return IsGroupAvailable(group) && _time->Time() >= quest.StartTime() && !quest.IsClaimed();
}

int QuestsSystem::GetCurrentProgress(const std::string& checkType, Quest::EContext context,
                                     const std::string& parameter, int initialValue) const
{
    using Limits = std::numeric_limits<int>;
    // Only a LOCAL goal counts from its start: with 45 now and 30 at the start it shows 15, while
    // a GLOBAL one shows 45. If the value has dropped to 10, the local progress is -20.
    const std::int64_t start = context == Quest::EContext::LOCAL ? initialValue : 0;
    // The difference is taken in 64 bits and then clamped, as a large value minus a negative start
    // may not fit into an int.
    return static_cast<int>(
        std::clamp<std::int64_t>(CurrentValue(checkType, parameter) - start, Limits::min(), Limits::max()));
}

// Gives the present value for a kind of check, without regard to when the quest began. What cannot
// be found counts as 0, be it a counter, a template or the kind itself.
std::int64_t QuestsSystem::CurrentValue(const std::string& checkType, const std::string& parameter) const
{
    const GameData::GameDynamicModel& player = *_gameDynamicModel;
    const auto counter = [&player](const std::string& id) {
        const GameData::ProgressDynamicModel* found = player.progress.Find(id);
        return found ? found->currentLevel : 0;
    };
    // Stored levels count from 0, so 1 is added to tell a building of level 0 from none at all.
    // Two buildings of the template with levels 0 and 2 give 3; no match gives 0.
    const auto highest = [&parameter](const auto& table, const auto& levelOf) {
        int level = 0;
        for (const auto& [id, record] : table) {
            if (record->templateId == parameter) {
                level = std::max(level, levelOf(*record) + 1);
            }
        }
        return level;
    };
    if (checkType == "CHECK_RESOURCE_AMOUNT") {
        return _userController->GetResourceAmount(parameter);
    }
    if (checkType == "CHECK_RESOURCE_COLLECTION_AMOUNT") {
        return counter(parameter + "_COLLECTED");
    }
    if (checkType == "CHECK_PROGRESS_AMOUNT") {
        return counter(parameter);
    }
    if (checkType == "CHECK_ARENA_LEVEL") {
        return ArenaLevel();
    }
    if (checkType == "CHECK_BUILDING_LEVEL") {
        return highest(player.buildings, [](const auto& building) { return building.level; });
    }
    if (checkType == "CHECK_CHARACTER_LEVEL") {
        return highest(player.characters, [](const auto& character) { return character.level.Get(); });
    }
    if (checkType == "CHECK_ITEM_QUANTITY") {
        // Counts the entries with this template, one for each, whatever else an entry holds.
        return std::ranges::count_if(
            player.items, [&parameter](const auto& entry) { return entry.second->templateId == parameter; });
    }
    return checkType == "CHECK_STATISTIC" ? _statistics->GetProgressValue(parameter, 0) : 0;
}

// The level is the arena's place in the table, counted from 0. The upper bound is exclusive: with
// arenas from 0 to 100 and from 100 to 200, an elo of 100 gives 1. An elo outside all of them
// gives 0, and where ranges overlap the last match wins.
int QuestsSystem::ArenaLevel() const
{
    const int elo = _userController->GetElo();
    int level = 0;
    int index = 0;
    for (const auto& [id, arena] : _gameStaticModel->arenas) {
        if (arena->min_elo <= elo && elo < arena->max_elo) {
            level = index;
        }
        ++index;
    }
    return level;
}

namespace {

/// Gives a scene the player's quests.
class DIQuestsSystemInstaller : public Installer {
public:
    void InstallBindings(Container& container) override
    {
        container.Single<QuestsWarehouse>();
        container.Single<QuestGroupsWarehouse>();
        container.SingleAtOnce<QuestsSystem>();
        // The two types that Claim and Refresh ask the factory to create.
        container.SingleAtOnce<CallCreators<CallQuestsClaim, CallQuestsRefresh>>();
    }
};

/// Gives a scene what the server counts.
class DIStatisticsSystemInstaller : public Installer {
public:
    void InstallBindings(Container& container) override
    {
        // Bound apart from the quests: QuestsSystem also asks the container for statistics, which
        // the installer above does not bind itself.
        container.Single<StatisticsSystem, IStatisticsProvider>();
    }
};

} // namespace

void AddQuestsTypes(Types& types)
{
    types.Add<DIQuestsSystemInstaller, DIStatisticsSystemInstaller>();
}

} // namespace Velmora::Server::Quests
