/*
 * Stores bonus values by bonus id and then by source, and folds them into one number when a reader
 * asks. The calculation type comes with the question, not with the value, so the stored numbers
 * carry no type of their own. A global bonus may also have a timer in a separate list, which Tick
 * counts down and which is what gets saved. Granting again from the same source overwrites the
 * former value, so repeated calls don't pile up.
 */
#include "economy/bonuses/BonusesSystem.h"

#include <fmt/format.h>

#include <algorithm>

#include "economy/bonuses/BonusesPersistence.h"
#include "engine/base/Log.h"

namespace Velmora::Bonuses {

// An additive 1.5 gives "+1.5" and -1.5 gives "-1.5", since the number brings its own minus; zero
// gets no sign. A multiplicative 1.5 gives "x1.5".
std::string ModifierText(float value, eStatType calculationType)
{
    const bool isProduct = calculationType == eStatType::MULTIPLICATIVE;
    return fmt::format("{}{}", isProduct ? "x" : value > 0 ? "+" : "", value);
}

void BonusesSystem::Dispose()
{
    _localBonuses.clear();
    _globalTimedBonuses.clear();
}

void BonusesSystem::Tick(float deltaTime)
{
    for (TimedBonusData& timed : _globalTimedBonuses) {
        timed.timeRemaining -= deltaTime;
        if (timed.timeRemaining <= 0) {
            // This takes away the value but leaves the timer list alone, so the loop can run on
            // over it. The ended timers go in one sweep afterwards, by the same test.
            RemoveBonus(timed.bonusId, timed.sourceId);
        }
    }
    std::erase_if(_globalTimedBonuses, [](const TimedBonusData& timed) { return timed.timeRemaining <= 0; });
}

// Starts from 1 for a product and 0 for a sum, so a bonus that nobody grants changes nothing.
// Sources of 2 and 1.5 give 3 as a product and 3.5 as a sum.
float BonusesSystem::Total(const Bonuses& bonuses, const std::string& bonusId, eStatType calculationType)
{
    const bool isProduct = calculationType == eStatType::MULTIPLICATIVE;
    float total = isProduct ? 1 : 0;
    const auto found = bonuses.find(bonusId);
    if (found != bonuses.end()) {
        for (const auto& [source, value] : found->second) {
            total = isProduct ? total * value : total + value;
        }
    }
    return total;
}

float BonusesSystem::GetGlobalBonus(const std::string& bonusId, eStatType calculationType)
{
    return Total(_globalBonuses, bonusId, calculationType);
}

float BonusesSystem::GetLocalAndGlobalBonus(const std::string& ownerId, const std::string& bonusId,
                                            eStatType calculationType)
{
    const float global = GetGlobalBonus(bonusId, calculationType);
    const float local = GetLocalBonus(ownerId, bonusId, calculationType);
    return calculationType == eStatType::MULTIPLICATIVE ? global * local : global + local;
}

float BonusesSystem::GetLocalBonus(const std::string& ownerId, const std::string& bonusId,
                                   eStatType calculationType)
{
    const auto owner = _localBonuses.find(ownerId);
    // Read for an owner without bonuses, so that a mere question doesn't add an empty owner to the
    // map, as operator[] would.
    static const Bonuses none;
    return Total(owner == _localBonuses.end() ? none : owner->second, bonusId, calculationType);
}

void BonusesSystem::AddOrUpdateLocalBonus(const std::string& ownerId, const std::string& bonusId,
                                          const std::string& sourceId, float value)
{
    Log::Info("#BONUSES# Updating local bonus: ownerId = {}, bonusId = {}, sourceId = {}, value = {}",
              ownerId, bonusId, sourceId, value);
    _localBonuses[ownerId][bonusId][sourceId] = value;
}

void BonusesSystem::AddOrUpdateGlobalBonus(const std::string& bonusId, const std::string& sourceId,
                                           float value, double duration)
{
    Log::Info("#BONUSES# Updating global bonus: bonusId = {}, sourceId = {}, value = {}", bonusId, sourceId,
              value);
    _globalBonuses[bonusId][sourceId] = value;
    const auto isOfSource = [&](const TimedBonusData& timed) {
        return timed.bonusId == bonusId && timed.sourceId == sourceId;
    };
    if (duration <= 0) {
        // What is granted for good must not end with what was granted for a while.
        std::erase_if(_globalTimedBonuses, isOfSource);
        return;
    }
    const auto running = std::ranges::find_if(_globalTimedBonuses, isOfSource);
    if (running == _globalTimedBonuses.end()) {
        _globalTimedBonuses.push_back({bonusId, sourceId, duration});
    } else {
        // A second grant from the same source prolongs the first: with 10 left and a duration of
        // 30, 40 remain. The value was already replaced above, whatever time was left.
        running->timeRemaining += duration;
    }
}

void BonusesSystem::RemoveBonus(const std::string& bonusId, const std::string& sourceId)
{
    Remove(_globalBonuses, bonusId, sourceId);
}

void BonusesSystem::RemoveLocalBonus(const std::string& ownerId, const std::string& bonusId,
                                     const std::string& sourceId)
{
    const auto owner = _localBonuses.find(ownerId);
    if (owner != _localBonuses.end()) {
        Remove(owner->second, bonusId, sourceId);
    }
}

void BonusesSystem::Remove(Bonuses& bonuses, const std::string& bonusId, const std::string& sourceId)
{
    const auto found = bonuses.find(bonusId);
    if (found != bonuses.end()) {
        // Erasing an absent source does nothing. The id may keep an empty map, which Total reads
        // like a missing one.
        found->second.erase(sourceId);
    }
}

BonusesSystemPersistentModel BonusesSystem::GeneratePersistentData() const
{
    BonusesSystemPersistentModel data;
    for (const TimedBonusData& timed : _globalTimedBonuses) {
        data.timedBonuses.push_back({timed.bonusId, timed.sourceId, static_cast<float>(timed.timeRemaining)});
    }
    return data;
}

// Goes through AddOrUpdateGlobalBonus, so that value and timer are set together. A timer that
// already runs for the same source is prolonged, not replaced.
void BonusesSystem::LoadPersistentData(const BonusesSystemPersistentModel& data)
{
    for (const TimedBonusPersistentModel& timed : data.timedBonuses) {
        if (timed.timeRemaining > 0) { // without a duration it would stay for ever
            // Saves hold no values; the only bonus that runs out doubles the profits.
            AddOrUpdateGlobalBonus(timed.bonusId, timed.sourceId, 2, timed.timeRemaining);
        }
    }
}

} // namespace Velmora::Bonuses
