#pragma once

#include "engine/base/Container.h"
#include "kernel/messaging/IMessageBus.h"
#include "server/calls/CallHandler.h"
#include "server/quests/Quest.h"

namespace Velmora {
class GameSettings;
class Types;
namespace Analytics {
struct IAnalyticsProvider;
}
namespace GameData {
class GameDynamicModel;
class OstGameStaticModel;
} // namespace GameData
} // namespace Velmora

namespace Velmora::Server {

class CallFactory;
class UserController;
struct IStatisticsProvider;
struct ITimeProvider;
struct OnCallBaseOk;

namespace Quests {

struct EventQuestCompleted : IMessageBusEvent {
    explicit EventQuestCompleted(std::string id) : IdQuestCompleted(std::move(id)) {}
    std::string IdQuestCompleted;
};

/// Keeps the player's quests as the server's answers leave them, judges those that the server does not, and
/// claims rewards, which count at once.
class QuestsSystem : public IInitializable, public IDisposable, public Tracked {
public:
    void Inject(Container& container);
    void Initialize() override;
    void Dispose() override;

    /// The quest is gone afterwards, whatever the server says.
    void Claim(QuestGroup& group, Quest& quest, CallHandler onOk = {}, CallHandler onFail = {});
    void Refresh(CallHandler onOk = {}, CallHandler onFail = {});

    /// None, and an error, where the record or its row of the tables is missing.
    std::shared_ptr<Quest> ConsolidateQuestInWarehouses(const std::string& id);
    std::shared_ptr<QuestGroup> ConsolidateQuestGroupInWarehouses(const std::string& id);

    bool CheckQuestCompletion(const Quest& quest) const;
    bool CheckQuestsCompletion(const QuestGroup& group) const;
    /// Of all groups whose time it is.
    bool CheckQuestsCompletion() const;
    static bool IsQuestCompleted(const Quest& quest) { return quest.IsCompleted(); }
    bool IsGroupAvailable(const QuestGroup& group) const;
    bool IsQuestAvailable(const QuestGroup& group, const Quest& quest) const;
    /// For a local goal, what has come since its start.
    int GetCurrentProgress(const std::string& checkType, Quest::EContext context,
                           const std::string& parameter, int initialValue) const;

private:
    void OnCallSuccess(const OnCallBaseOk& event);
    void AddNewQuestsToWarehouses();
    void WatchCompletion(const std::string& id, GameData::QuestDynamicModel& record);
    void DeleteClaimedQuest(QuestGroup& group, const std::string& id);
    bool IsGoalReached(const Quest& quest, int index) const;
    std::int64_t CurrentValue(const std::string& checkType, const std::string& parameter) const;
    int ArenaLevel() const;

    GameData::GameDynamicModel* _gameDynamicModel = nullptr;
    GameData::OstGameStaticModel* _gameStaticModel = nullptr;
    GameSettings* _gameSettings = nullptr;
    QuestsWarehouse* _questsWarehouse = nullptr;
    QuestGroupsWarehouse* _questsGroupWarehouse = nullptr;
    ITimeProvider* _time = nullptr;
    UserController* _userController = nullptr;
    IStatisticsProvider* _statistics = nullptr;
    CallFactory* _callFactory = nullptr;
    IMessageBusGlobalSubscriber* _messageBus = nullptr;
    Analytics::IAnalyticsProvider* _analyticsProvider = nullptr;
    /// Of the quests whose end is awaited.
    OrderedMap<Subscription> _watched;
    /// Until the next answer: the one that completed them may still be read into them.
    std::vector<std::shared_ptr<GameData::QuestDynamicModel>> _claimed;
};

/// `DIQuestsSystemInstaller` and `DIStatisticsSystemInstaller`, for scenes with quests.
void AddQuestsTypes(Types& types);

} // namespace Quests
} // namespace Velmora::Server
