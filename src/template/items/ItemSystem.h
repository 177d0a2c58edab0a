#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/base/Container.h"
#include "engine/base/Tracked.h"
#include "template/rules/ItemDeeds.h"

namespace Velmora {
class Clock;
class IMessageBusGlobalSubscriber;
class Random;
class Types;
namespace GameData {
class GameDynamicModel;
class OstGameStaticModel;
} // namespace GameData
namespace Server {
class CallBase;
class CallFactory;
namespace Chests {
struct EventGachaCallSuccessful;
}
class ServerTimeController;
class UserModel;
} // namespace Server
} // namespace Velmora

namespace Velmora::Items {

class Item;

/// What the player does with his items. Deeds change his records at once and answer a code: `ItemsNone` when
/// they are done and the server is told. Positions are places in an inventory.
class ItemSystem : public Tracked, public IInitializable, public IDisposable {
public:
    void Inject(Container& container);
    void Initialize() override;
    void Dispose() override;

    /// Within an inventory or from one to another; what lies in the target comes back.
    std::int32_t MoveOrSwap(const std::string& sourceInventoryId, std::int32_t sourceSlotId,
                            const std::string& targetInventoryId, std::int32_t targetSlotId);
    std::int32_t Remove(const std::string& inventoryId, std::int32_t slotId, std::int32_t quantity);
    /// Both take their materials from the inventory. The callback says whether the server agrees.
    std::int32_t ImproveItem(const std::string& itemId, const std::string& resourcesInventoryId,
                             const Callback<void(bool)>& onFinish);
    std::int32_t CraftItem(const std::string& templateId, const std::string& resourcesInventoryId,
                           const Callback<void(bool)>& onFinish, std::int32_t quantity);
    /// One more of the very item, wherever it lies.
    std::int32_t CraftItem(const Item& item, const std::string& resourcesInventoryId,
                           const Callback<void(bool)>& onFinish, std::int32_t quantity);

    /// For whoever shows it: it may be thrown away meanwhile.
    std::shared_ptr<GameData::ItemDynamicModel> ShareItem(const std::string& id) const;
    /// Questions about what lies where.
    Rules::ItemDeeds Deeds() const;

private:
    using Place = std::pair<std::string, std::int32_t>;

    std::int32_t DoCraftItem(const std::string& itemId, const std::string& templateId,
                             const std::string& resourcesInventoryId, const Callback<void(bool)>& onFinish,
                             std::int32_t quantity);
    /// Sends the call; afterwards the places must hold what they hold now, unless a later deed has touched
    /// them.
    void Confirm(Server::CallBase& call, const std::vector<Place>& places);
    /// The same without places: there is nothing that an answer could have changed.
    enum class FailureTo { CallerFirst, GameFirst };
    void Confirm(Server::CallBase& call, const Callback<void(bool)>& onFinish, FailureTo order);
    /// The item and how much there is of it.
    std::string ContentOf(const Place& place) const;
    void OnPrizesCame(const Server::Chests::EventGachaCallSuccessful& event);
    bool LiesSomewhere(const std::string& itemId) const;
    /// The game restarts with what the server knows.
    void SendSyncErrorEvent(std::int32_t errorCode);

    GameData::GameDynamicModel* _gameDynamicModel = nullptr;
    const GameData::OstGameStaticModel* _gameStaticModel = nullptr;
    Server::UserModel* _player = nullptr;
    Server::ServerTimeController* _serverTime = nullptr;
    Server::CallFactory* _callFactory = nullptr;
    IMessageBusGlobalSubscriber* _messageBus = nullptr;
    Clock* _clock = nullptr;
    Random* _random = nullptr;
    /// The number of the last deed that touched a place.
    std::map<Place, int> _lastDeeds;
    int _deedCount = 0;
    bool _isOutOfStep = false;
};

/// `DIItemInstaller`, for a scene with items.
void AddItemsTypes(Types& types);

} // namespace Velmora::Items
