/*
 * Runs the wheel: counts daily and video turns, draws a weighted prize, grants it and saves.
 * Initialize sets up the default table and full video turns, and LoadPersistentData then lays the
 * saved state over it, so it has to come second. Tick gives video turns back as the clock runs,
 * while LaunchSpinningWheel uses one up, draws, claims and recalculates the amounts. Both work on
 * the same counter, timestamp and started flag, which together describe the wait.
 */
#include "monetization/wheel/SpinningWheelSystem.h"

#include <algorithm>

#include "data/save/SavePorts.h"
#include "data/tables/OstGameStaticModel.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "monetization/wheel/SpinningWheelPersistence.h"

namespace Velmora::SpinningWheel {

void SpinningWheelSystem::Inject(Container& container)
{
    container.Fill(_gameStaticModel, _dataProvider, _rewardsService, _emitter, _random, _saveService);
}

void SpinningWheelSystem::Initialize()
{
    // Clears state from an earlier run first, since SetTable returns early when the table is not
    // found.
    Dispose();
    SetTable(_dataProvider->GetSpinningWheelTableId());
    _availableAdSpins = MaxAdSpins();
}

void SpinningWheelSystem::Dispose()
{
    _rewards.clear();
    _unknownRewards.clear();
    _currentTable = nullptr;
    _tableId.clear();
    _adSpinGenerationStarted = false;
    _lastDailySpinTimestamp = -1;
    _lastAdSpinGenerationTimestamp = 0;
}

void SpinningWheelSystem::SetTable(const std::string& tableId)
{
    _rewards.clear();
    _currentTable = _gameStaticModel->spinningWheelTables.Find(tableId);
    if (!_currentTable) {
        return;
    }
    _tableId = tableId;
    for (const std::string& id : _currentTable->rewards) {
        // Ids without a static record are skipped, so every field in the list has a StaticModel
        // that can be dereferenced.
        if (const auto* reward = _gameStaticModel->spinningWheelRewards.Find(id)) {
            _rewards.push_back({reward, 0});
        }
    }
    UpdateAmounts();
}

void SpinningWheelSystem::UpdateAmounts()
{
    for (SpinningWheelRewardModel& reward : _rewards) {
        reward.Amount = _rewardsService->GetRewardAmount(*reward.StaticModel);
    }
}

void SpinningWheelSystem::PrepareRewards()
{
    // After the first turn the amounts stay as the last turn or the save left them, so reopening
    // the wheel does not change the prizes on show.
    if (_lastDailySpinTimestamp < 0) {
        UpdateAmounts();
    }
}

// ---- turns

std::int64_t SpinningWheelSystem::SecondsSince(std::int32_t timestamp) const
{
    // Widened before subtracting, so that two distant 32-bit timestamps cannot overflow.
    return std::int64_t{_dataProvider->Time()} - timestamp;
}

bool SpinningWheelSystem::HasDailyFreeSpin() const
{
    // The day runs from the last free turn, not from midnight. The negative check comes first
    // because -1 marks no turn yet and is not a time to count from.
    return _lastDailySpinTimestamp < 0 || SecondsSince(_lastDailySpinTimestamp) >= DAILY_SECONDS;
}

int SpinningWheelSystem::MaxAdSpins() const
{
    return _currentTable ? _currentTable->max_ad_spins : 0;
}

int SpinningWheelSystem::NextAdTimeElapsed() const
{
    const int cooldown = _currentTable ? _currentTable->ad_spin_cooldown : 0;
    // Goes below 0 once the cooldown has passed; GetSecondsUntilNextAdSpin cuts that off and also
    // answers 0 when nobody is waiting.
    return static_cast<int>(cooldown - SecondsSince(_lastAdSpinGenerationTimestamp));
}

int SpinningWheelSystem::GetSecondsUntilNextAdSpin() const
{
    return _adSpinGenerationStarted && _availableAdSpins < MaxAdSpins() ? std::max(0, NextAdTimeElapsed())
                                                                        : 0;
}

void SpinningWheelSystem::Tick(float)
{
    // Without a table MaxAdSpins() is 0 and the count is not below it, so this return also guards
    // the use of _currentTable further down.
    if (!_adSpinGenerationStarted || _availableAdSpins >= MaxAdSpins()) {
        return;
    }
    const int cooldown = _currentTable->ad_spin_cooldown;
    const std::int64_t elapsed = SecondsSince(_lastAdSpinGenerationTimestamp);
    // A cooldown of 0 or less gives no turns back, and leaving here keeps the division below from
    // dividing by zero.
    if (cooldown <= 0 || elapsed < cooldown) {
        return;
    }
    // A long absence pays out several turns at once, up to the maximum. With a cooldown of 100,
    // 250 seconds elapsed, 1 turn left and a maximum of 5, 2 turns are gained. The minimum is
    // taken in 64 bits before the cast.
    const auto gained =
        static_cast<int>(std::min<std::int64_t>(elapsed / cooldown, MaxAdSpins() - _availableAdSpins));
    _availableAdSpins += gained;
    _adSpinGenerationStarted = _availableAdSpins < MaxAdSpins();
    if (_adSpinGenerationStarted) {
        // Moves on by whole cooldowns rather than to the present, so the remainder counts towards
        // the next turn: in the example above, 50 seconds are already served.
        _lastAdSpinGenerationTimestamp += cooldown * gained;
    } else {
        _lastAdSpinGenerationTimestamp = _dataProvider->Time();
    }
    _emitter->OnSpinGenerated();
}

void SpinningWheelSystem::LaunchSpinningWheel(Callback<void(const SpinningWheelRewardModel&)> onComplete,
                                              Callback<void()> onError)
{
    if (!HasDailyFreeSpin() && _availableAdSpins <= 0) {
        Log::Warning("#SPINNING_WHEEL# Attempted to spin with no available spins.");
        onError();
    } else if (const std::optional<SpinningWheelRewardModel> prize = Spin()) {
        // The prize is a copy and Spin() has returned by now, so the callback runs after the save.
        onComplete(*prize);
    } else {
        onError();
    }
}

std::optional<SpinningWheelRewardModel> SpinningWheelSystem::Spin()
{
    const Save::SaveScope deed(*_saveService);
    // The turn is used up before the draw, and stays used even if no field can be drawn.
    ConsumeSpin();
    std::optional<SpinningWheelRewardModel> prize;
    if (const SpinningWheelRewardModel* drawn = Draw()) {
        // Copied before claiming, because UpdateAmounts rewrites the amounts in the list that
        // drawn points into. The caller must be told what was granted, not what the field offers
        // next.
        prize = *drawn;
        _rewardsService->ClaimReward(*prize);
        UpdateAmounts();
    } else {
        Log::Error("#SPINNING_WHEEL# Unable to roll reward.");
    }
    _saveService->Save(nullptr);
    return prize;
}

void SpinningWheelSystem::ConsumeSpin()
{
    // The free turn goes first and leaves the video turns and their wait untouched.
    if (HasDailyFreeSpin()) {
        _lastDailySpinTimestamp = _dataProvider->Time();
        return;
    }
    // Whoever waits already goes on waiting for the same one.
    if (!_adSpinGenerationStarted || _availableAdSpins >= MaxAdSpins()) {
        _lastAdSpinGenerationTimestamp = _dataProvider->Time();
    }
    _adSpinGenerationStarted = true;
    --_availableAdSpins;
}

const SpinningWheelRewardModel* SpinningWheelSystem::Draw() const
{
    const auto weightOf = [](const SpinningWheelRewardModel* reward) {
        return std::max(0, reward->StaticModel->weight);
    };
    std::vector<const SpinningWheelRewardModel*> candidates;
    int total = 0;
    for (const SpinningWheelRewardModel& reward : _rewards) {
        if (_dataProvider->CanClaimReward(*reward.StaticModel)) {
            candidates.push_back(&reward);
            total += weightOf(&reward);
        }
    }
    // When no candidate has a positive weight, each is picked by index with no regard to weight;
    // with no candidates at all the result is null.
    if (total <= 0) {
        const int any = _random->Range(0, static_cast<int>(candidates.size()));
        return candidates.empty() ? nullptr : candidates[static_cast<std::size_t>(any)];
    }
    int roll = _random->Range(0, total);
    // Walks the candidates and takes off each weight until the roll drops below 0. Weights 1, 0, 3
    // make a total of 4: a roll of 0 picks the first, while 1 to 3 pick the third. A weight of 0
    // cannot turn the roll negative, so it is never picked here. This needs a roll below the
    // total, or the search would run off the end.
    return *std::ranges::find_if(candidates, [&](const SpinningWheelRewardModel* reward) {
        roll -= weightOf(reward);
        return roll < 0;
    });
}

// ---- save

SpinningWheelPersistentModel SpinningWheelSystem::GeneratePersistentData() const
{
    SpinningWheelPersistentModel data{
        _lastDailySpinTimestamp,  _availableAdSpins, _lastAdSpinGenerationTimestamp,
        _adSpinGenerationStarted, _tableId,          {}};
    for (const SpinningWheelRewardModel& reward : _rewards) {
        data.rewards.push_back({reward.StaticModel->id, reward.Amount});
    }
    // Saved fields that the static data doesn't know go back to their old places. They were noted
    // in ascending order, so each insertion finds the earlier ones already in position: A and B
    // with X noted at place 1 become A, X, B.
    for (const auto& [place, reward] : _unknownRewards) {
        data.rewards.insert(data.rewards.begin() + static_cast<std::ptrdiff_t>(place), reward);
    }
    return data;
}

void SpinningWheelSystem::LoadPersistentData(const SpinningWheelPersistentModel& data)
{
    if (data.rewardTableId.empty()) {
        return;
    }
    // What lies ahead was noted while the clock stood wrong: nobody waits for it to come.
    const std::int32_t now = _dataProvider->Time();
    // A saved -1 stays -1 here, so a player who has not yet turned keeps the free turn.
    _lastDailySpinTimestamp = std::min(data.lastDailySpinTimestamp, now);
    _availableAdSpins = std::max(0, data.availableAdSpins);
    _lastAdSpinGenerationTimestamp = std::min(data.lastAdSpinGenerationTimestamp, now);
    _adSpinGenerationStarted = data.adSpinGenerationStarted;
    // Kept even when the table is not found, so the next save writes the same id again.
    _tableId = data.rewardTableId;
    // Without its table it is played as the one that new players get, which stands here already.
    if (const auto* table = _gameStaticModel->spinningWheelTables.Find(data.rewardTableId)) {
        _currentTable = table;
    }
    std::vector<SpinningWheelRewardModel> rewards;
    decltype(_unknownRewards) unknown;
    for (std::size_t place = 0; place < data.rewards.size(); ++place) {
        const SpinningWheelRewardPersistentModel& saved = data.rewards[place];
        if (const auto* reward = _gameStaticModel->spinningWheelRewards.Find(saved.rewardStaticId)) {
            // The saved amount is taken over, not recalculated, so the player finds the same
            // prizes as before.
            rewards.push_back({reward, saved.amount});
        } else {
            unknown.emplace_back(place, saved);
        }
    }
    if (!rewards.empty()) { // else it is another wheel now
        // Both lists are replaced together, because the noted places only fit the saved list they
        // came from.
        _rewards = std::move(rewards);
        _unknownRewards = std::move(unknown);
    }
}

} // namespace Velmora::SpinningWheel
