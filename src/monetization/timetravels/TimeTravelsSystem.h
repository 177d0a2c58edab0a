#pragma once

#include "engine/files/OrderedMap.h"
#include "monetization/timetravels/TimeTravelsPorts.h"

namespace Velmora {
class Container;
}
namespace Velmora::GameData {
class OstGameStaticModel;
}
namespace Velmora::Save {
struct ISaveService;
}

namespace Velmora::TimeTravels {

/// Counts the player's leaps through time. What one costs and what it brings are saved together.
class TimeTravelsSystem : public ITimeTravelsSystem {
public:
    void Inject(Container& container);
    void Initialize() override;
    void Dispose() override { _inventory.clear(); }
    void Add(const std::string& timeTravelId, int amount) override;
    bool CanUse(const std::string& timeTravelId) const override { return GetAmount(timeTravelId) > 0; }
    bool Use(const std::string& timeTravelId, SceneObject* origin) override;
    double GetAmountEarned(const std::string& timeTravelId) const override;
    int GetTimeAmount(const std::string& timeTravelId) const override;
    int GetAmount(const std::string& timeTravelId) const override;
    TimeTravelsSystemPersistentModel GeneratePersistentData() const override;
    void LoadPersistentData(const TimeTravelsSystemPersistentModel& data) override;

private:
    GameData::OstGameStaticModel* _gameStaticModel = nullptr;
    ITimeTravelUseService* _useService = nullptr;
    Save::ISaveService* _saveService = nullptr;
    /// Every leap that the table knows, also those that the player has none of.
    OrderedMap<int> _inventory;
};

} // namespace Velmora::TimeTravels
