/*
 * Keeps a queue of the next free chests and, apart from it, the number that may be opened now.
 * Time raises that number in Tick up to a limit from the globals, and SkipCooldown raises it at
 * once. DequeueFreeGachaChest lowers it, takes the front chest and generates a successor, so menus
 * can show what comes next during the wait. Initialize sets up a new player's state, which
 * LoadPersistentData then replaces if there is a saved one.
 */
#include "monetization/chests/FreeGachaChestsSystem.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "data/globals/GlobalsPorts.h"
#include "data/tables/OstGameStaticModel.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "monetization/chests/ChestsPersistence.h"

namespace Velmora::GachaChests {
namespace {

// Asked for in every frame: made once.
const std::string maxStack = "FREE_CHEST_MAX_STACK";
const std::string cooldown = "FREE_CHEST_COOLDOWN";

} // namespace

void FreeGachaChestsSystem::Inject(Container& container)
{
    container.Fill(_gameStaticModel, _globalsSystem, _eventsEmitter);
}

int FreeGachaChestsSystem::MaxDequeueStack() const
{
    return _globalsSystem->GetInt(maxStack);
}

double FreeGachaChestsSystem::DequeueCooldownSeconds() const
{
    return _globalsSystem->GetInt(cooldown);
}

void FreeGachaChestsSystem::Initialize()
{
    _chests.clear();
    _canBeSkipped = true;
    _availableDequeues = 1;
    GenerateChest();
}

// Adds every chest whose cycle divides the turn, or the ordinary one if none does. With cycles 4
// and 6, turn 4 adds the first, turn 5 the ordinary one and turn 12 both, so the queue can grow
// longer than the number that may be opened.
void FreeGachaChestsSystem::GenerateChest()
{
    ++_chestsCounter;
    const std::size_t before = _chests.size();
    const std::string* ordinary = nullptr;
    for (const auto& [id, chest] : _gameStaticModel->gachaChests) {
        if (chest->free_cycle >= 1 && _chestsCounter % chest->free_cycle == 0) {
            _chests.push_back(id);
        } else if (chest->free_cycle == 0 && !ordinary) {
            ordinary = &id;
        }
    }
    if (_chests.size() == before) {
        if (ordinary) {
            _chests.push_back(*ordinary);
        } else {
            Log::Error("#GACHA CHEST# No chest has free_cycle 0: there is no free one");
        }
    }
    _eventsEmitter->OnFreeGachaChestsUpdated();
}

void FreeGachaChestsSystem::Tick(float deltaTime)
{
    if (IsFull()) {
        return;
    }
    _timeElapsed += deltaTime;
    // A long frame can end several waits: with a cooldown of 100 and 250 seconds elapsed, two
    // chests are released and 50 seconds stay, if the limit leaves room.
    while (DequeueCooldownSeconds() <= _timeElapsed && !IsFull()) {
        _canBeSkipped = true;
        ++_availableDequeues;
        _timeElapsed -= DequeueCooldownSeconds();
        _eventsEmitter->OnFreeGachaChestsUpdated();
    }
    // Time left over at the limit is dropped, so the next wait starts from zero once a chest is
    // opened.
    if (IsFull()) {
        _timeElapsed = 0;
    }
}

std::optional<std::string> FreeGachaChestsSystem::DequeueFreeGachaChest()
{
    if (!HasAvailableFreeGachaChests()) {
        return {};
    }
    std::string chest = std::move(_chests.front());
    _chests.pop_front();
    // Lowered before GenerateChest, which tells the listeners: they must already see the new
    // number.
    --_availableDequeues;
    GenerateChest();
    return chest;
}

void FreeGachaChestsSystem::SkipCooldown()
{
    ++_availableDequeues;
    // A wait that follows a skip can't be skipped again until Tick has released a chest.
    _canBeSkipped = false;
    _timeElapsed = 0;
    _eventsEmitter->OnFreeGachaChestsUpdated();
}

std::optional<FreeGachaChestsPersistentModel> FreeGachaChestsSystem::GeneratePersistentData() const
{
    return FreeGachaChestsPersistentModel{.chestsCounter = _chestsCounter,
                                          .availableDequeues = _availableDequeues,
                                          .timeElapsed = TimeElapsed(),
                                          .canBeSkipped = _canBeSkipped,
                                          .availableFreeGachaChests = {_chests.begin(), _chests.end()}};
}

void FreeGachaChestsSystem::LoadPersistentData(const std::optional<FreeGachaChestsPersistentModel>& data)
{
    if (!data) {
        return;
    }
    _chestsCounter = data->chestsCounter;
    // Set before the next line, as IsFull compares it with the limit.
    _availableDequeues = std::max(data->availableDequeues, 0);
    _timeElapsed = IsFull() ? 0 : std::max(data->timeElapsed, 0.0f);
    _canBeSkipped = data->canBeSkipped;
    _chests.clear();
    // Saved ids that the tables don't have are dropped, since nothing could be drawn from them.
    std::ranges::copy_if(data->availableFreeGachaChests, std::back_inserter(_chests),
                         [this](const std::string& id) { return _gameStaticModel->gachaChests.Has(id); });
    if (_chests.empty()) { // nobody could ever claim one
        GenerateChest();
    }
}

} // namespace Velmora::GachaChests
