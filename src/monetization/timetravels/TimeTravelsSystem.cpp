/*
 * Keeps a count for each leap in the table and spends them. Initialize has to run first, because
 * Add and LoadPersistentData accept only ids that already have an entry. Use takes one from the
 * count and leaves the payout to ITimeTravelUseService, while spans come straight from the table.
 */
#include "monetization/timetravels/TimeTravelsSystem.h"

#include <algorithm>
#include <limits>

#include "data/save/SavePorts.h"
#include "data/tables/OstGameStaticModel.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "monetization/timetravels/TimeTravelsPersistence.h"

namespace Velmora::TimeTravels {

void TimeTravelsSystem::Inject(Container& container)
{
    container.Fill(_gameStaticModel, _useService, _saveService);
}

// An entry that exists keeps its count, so a second call resets nothing.
void TimeTravelsSystem::Initialize()
{
    for (const auto& [id, timeTravel] : _gameStaticModel->timeTravels) {
        _inventory.try_emplace(id, 0);
    }
}

void TimeTravelsSystem::Add(const std::string& timeTravelId, int amount)
{
    if (amount <= 0) {
        Log::Warning("#TimeTravels# Trying to add non-positive amount");
        return;
    }
    if (!_inventory.contains(timeTravelId)) {
        Log::Error("#TimeTravels# Trying to add unknown time travel {}", timeTravelId);
        return;
    }
    // The count stops at the largest int instead of overflowing: with room for 2 more, adding 5
    // adds 2. Counts are never negative, so the subtraction can't overflow either.
    int& owned = _inventory[timeTravelId];
    owned += std::min(amount, std::numeric_limits<int>::max() - owned);
}

bool TimeTravelsSystem::Use(const std::string& timeTravelId, SceneObject* origin)
{
    const auto* timeTravel = _gameStaticModel->timeTravels.Find(timeTravelId);
    if (!timeTravel || !CanUse(timeTravelId)) {
        Log::Warning("#TimeTravels# Cannot use time travel {}. Not enough charges or unknown id.",
                     timeTravelId);
        return false;
    }
    const Save::SaveScope deed(*_saveService);
    // CanUse has just found a count above 0, so this can't go below it. The save scope opened
    // above lasts until the return and so spans both the cost and the payout.
    --_inventory[timeTravelId];
    _useService->Use(*timeTravel, origin);
    _saveService->Save(nullptr);
    return true;
}

double TimeTravelsSystem::GetAmountEarned(const std::string& timeTravelId) const
{
    return _useService->GetAmountEarned(timeTravelId);
}

int TimeTravelsSystem::GetTimeAmount(const std::string& timeTravelId) const
{
    const auto* timeTravel = _gameStaticModel->timeTravels.Find(timeTravelId);
    return timeTravel ? timeTravel->time_amount : 0;
}

int TimeTravelsSystem::GetAmount(const std::string& timeTravelId) const
{
    const auto owned = _inventory.find(timeTravelId);
    return owned == _inventory.end() ? 0 : owned->second;
}

TimeTravelsSystemPersistentModel TimeTravelsSystem::GeneratePersistentData() const
{
    TimeTravelsSystemPersistentModel data;
    for (const auto& [id, amount] : _inventory) {
        data.timeTravels.push_back({id, amount});
    }
    return data;
}

// Ids that the table no longer has are dropped, a negative count becomes 0, and leaps missing from
// the save keep the count they have.
void TimeTravelsSystem::LoadPersistentData(const TimeTravelsSystemPersistentModel& data)
{
    for (const TimeTravelPersistentModel& saved : data.timeTravels) {
        if (_inventory.contains(saved.id)) {
            _inventory[saved.id] = std::max(saved.amount, 0);
        }
    }
}

} // namespace Velmora::TimeTravels
