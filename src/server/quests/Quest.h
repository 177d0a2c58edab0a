/*
 * Joins what the tables say of a quest with the player's record of it, and gathers quests into
 * groups. A Quest owns neither side at first; it only points at both and reads them anew on each
 * question, so changes to the record show at once. Before the record is removed, KeepOwnRecord
 * moves the quest to a private copy. Groups name their quests by id, and QuestGroupsWarehouse
 * turns those ids into shared pointers by asking QuestsWarehouse.
 */
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "data/player/PlayerRecords.h"
#include "data/tables/ServerRecords.h"
#include "data/warehouses/DataWarehouse.h"

namespace Velmora {
class Container;
}

namespace Velmora::Server::Quests {

/// A quest of the player: its row of the tables and his record. Asked for a goal or a reward that it does not
/// have, it answers "none", 0 or an empty text.
class Quest {
public:
    enum class EContext { NONE, GLOBAL, LOCAL };

    // Keeps the addresses of both arguments, so the definition must outlive the quest, and the
    // record must too unless KeepOwnRecord is called before it goes.
    Quest(const GameData::QuestStaticModel& definition, GameData::QuestDynamicModel& record);

    /// Its record is about to go, but whoever shows the quest still holds it.
    void KeepOwnRecord()
    {
        // The copy is complete before _ownData lets go of an older one, so a second call is
        // harmless even though _data then points into it.
        _ownData = std::make_unique<GameData::QuestDynamicModel>(*_data);
        _data = _ownData.get();
    }

    const GameData::QuestStaticModel& Template() const { return *_template; }
    // Gives write access even through a const Quest; QuestsSystem::Claim marks the record as
    // claimed this way.
    GameData::QuestDynamicModel& Data() const { return *_data; }

    const std::string& Id() const { return _data->id; }
    std::string DefinitionKey() const { return _template->id + "_DEFINITION"; }
    int StartTime() const { return _data->start_time; }
    bool IsCompleted() const { return _data->is_completed.Get(); }
    bool IsClaimed() const { return _data->is_claimed.Get(); }
    bool IsCheckedInServer() const { return _template->resolved_at_server; }
    bool IsCheckedInClient() const { return !IsCheckedInServer(); }

    int RewardsCount() const { return static_cast<int>(_template->reward_resource.size()); }
    std::string GetResourceRewardId(int index) const { return At(_template->reward_resource, index, "none"); }
    int GetResourceRewardAmount(int index) const { return At(_template->reward_amount, index, 0); }
    const std::string& RewardGachaId() const { return _template->reward_gacha; }
    const std::string& RewardChestId() const { return _template->reward_chest; }
    // The tables can say "no gacha" in two ways, with an empty text or with "none".
    bool HasRewardGacha() const { return !RewardGachaId().empty() && RewardGachaId() != "none"; }

    int ChecksCount() const { return static_cast<int>(_template->goal_check.size()); }
    std::string GetCheckType(int index) const { return At(_template->goal_check, index, "none"); }
    // The contexts are a list apart from the checks, so a goal beyond its end has the context
    // NONE.
    EContext GetContext(int index) const { return At(_goalContext, index, EContext::NONE); }
    std::string GetParameter(int index) const { return At(_template->goal_parameter, index, ""); }
    int GetTargetValue(int index) const { return At(_template->goal_value, index, 0); }
    int GetInitialValue(int index) const { return At(_data->goal_start_amount, index, 0); }
    float GetProgress(int index) const { return At(_data->progress, index, 0.f); }
    std::string GetVisualProgress(int index) const { return At(_data->visual_progress, index, ""); }

private:
    // Guards each list on its own, as lists of the same quest may differ in length. With two
    // entries, indexes 0 and 1 are read, while -1 and 2 give the fallback. The result is a copy.
    template <class T, class Otherwise>
    static T At(const std::vector<T>& list, int index, Otherwise otherwise)
    {
        return index >= 0 && index < std::ssize(list) ? list[static_cast<std::size_t>(index)] : T(otherwise);
    }

    const GameData::QuestStaticModel* _template;
    GameData::QuestDynamicModel* _data;
    // Empty until KeepOwnRecord is called; from then on _data points here.
    std::unique_ptr<GameData::QuestDynamicModel> _ownData;
    std::vector<EContext> _goalContext;
};
EnumNames NamesOf(Quest::EContext);

/// Quests that the player has together.
struct QuestGroup {
    const std::string& Id() const { return Data->id; }

    // The group owns neither its template nor its record, but shares ownership of its quests.
    const GameData::QuestGroupStaticModel* Template;
    GameData::QuestGroupDynamicModel* Data;
    /// By their ids.
    OrderedMap<std::shared_ptr<Quest>> Quests;
};

class QuestsWarehouse : public GameData::DataWarehouse<Quest> {};

/// Gives each group its quests once all of them are there.
class QuestGroupsWarehouse : public GameData::DataWarehouse<QuestGroup> {
public:
    void Inject(Container& container);

private:
    // Returns false as long as a quest named by the record is not in the warehouse.
    bool Resolve(QuestGroup& group) override;

    QuestsWarehouse* _quests = nullptr;
};

} // namespace Velmora::Server::Quests
