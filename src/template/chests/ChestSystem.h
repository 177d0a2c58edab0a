#pragma once

#include <chrono>
#include <string>

#include "template/chests/ChestModel.h"
#include "template/gacha/GachaSpinSystem.h"

namespace Velmora::GameData {
template <class T>
class DataWarehouse;
class GameDynamicModel;
} // namespace Velmora::GameData
namespace Velmora::Rules {
class BuildingsController;
enum class EChestDeed;
} // namespace Velmora::Rules

namespace Velmora::Chests {

using Gacha::OnError;
using Gacha::OnPrizes;

/// Opens chests, in their time or at once. `chestInventoryIndex` is the key of the player's chest among his
/// others.
class ChestSystem : public Tracked {
public:
    void Inject(Container& container);

    void StartOpen(const std::string& chestId, const Callback<void()>& onSuccess, const OnError& onError);
    void OpenInstantly(const std::string& chestId, const std::string& chestInventoryIndex,
                       const OnPrizes& onSuccess, const OnError& onError);
    void FinishOpen(const std::string& chestId, const std::string& chestInventoryIndex,
                    const OnPrizes& onSuccess, const OnError& onError);
    void FinishOpenFree(const std::string& chestId, const OnPrizes& onSuccess, const OnError& onError);
    void FinishOpenInstantly(const std::string& chestId, const std::string& chestInventoryIndex,
                             const OnPrizes& onSuccess, const OnError& onError);

    /// Below 0 once it is ready.
    std::chrono::seconds GetOpenTimeLeft(const ChestModel& chest) const;
    /// -1 for what can't be had at once.
    std::int32_t GetOpenInstantlyPriceQuantity(const ChestModel& chest) const;
    // The same of a record alone. It knows of an opening only: before one, ask with the definition.
    std::chrono::seconds GetOpenTimeLeft(const GameData::ChestDynamicModel& chest) const;
    std::int32_t GetOpenInstantlyPriceQuantity(const GameData::ChestDynamicModel& chest) const;
    std::string GetOpenInstantlyPriceResource() const;

private:
    /// A free chest goes by its key alone. Without a record there is none.
    ChestModel GetChest(const std::string& chestId, bool& isFreeChest) const;
    std::int32_t Check(Rules::EChestDeed deed, const ChestModel& chest) const;
    template <class Call>
    void Open(Rules::EChestDeed deed, const std::string& chestId, const std::string& chestInventoryIndex,
              const OnPrizes& onSuccess, const OnError& onError);
    void RemoveChest(const std::string& chestId, const std::string& chestInventoryIndex, bool isFreeChest);

    const GameData::OstGameStaticModel* _gameStaticModel = nullptr;
    GameData::GameDynamicModel* _gameDynamicModel = nullptr;
    Server::ServerTimeController* _serverTime = nullptr;
    Server::UserController* _userController = nullptr;
    Rules::BuildingsController* _buildingsController = nullptr;
    Server::CallFactory* _callFactory = nullptr;
    GameData::DataWarehouse<ChestModel>* _chestWarehouse = nullptr;
};

/// `DIChestInstaller`, for a scene with chests.
void AddChestsTypes(Types& types);

} // namespace Velmora::Chests
