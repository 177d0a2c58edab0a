/*
 * Declares the store behind IBonusesSystem: one map of global bonuses, one such map for each
 * owner, and the timers of those global bonuses that run out. Global and local maps have the same
 * shape, so the private static helpers serve both. Timers refer to global values by bonus id and
 * source id, and local bonuses have no timers.
 */
#pragma once

#include <map>

#include "economy/bonuses/BonusesPorts.h"

namespace Velmora::Bonuses {

/// Keeps what each source grants, and adds it up the way that the reader asks for.
class BonusesSystem : public IBonusesSystem {
public:
    // Hands out the live list, not a copy: Tick, a new grant or a load can change it, so iterators
    // into it shouldn't be kept across those calls.
    const std::vector<TimedBonusData>& GlobalTimedBonuses() const override { return _globalTimedBonuses; }
    void Initialize() override { _globalTimedBonuses.clear(); }
    void Dispose() override;
    void Tick(float deltaTime) override;
    float GetGlobalBonus(const std::string& bonusId, eStatType calculationType) override;
    float GetLocalAndGlobalBonus(const std::string& ownerId, const std::string& bonusId,
                                 eStatType calculationType) override;
    float GetLocalBonus(const std::string& ownerId, const std::string& bonusId,
                        eStatType calculationType) override;
    void AddOrUpdateLocalBonus(const std::string& ownerId, const std::string& bonusId,
                               const std::string& sourceId, float value) override;
    void AddOrUpdateGlobalBonus(const std::string& bonusId, const std::string& sourceId, float value,
                                double duration) override;
    void RemoveBonus(const std::string& bonusId, const std::string& sourceId) override;
    void RemoveLocalBonus(const std::string& ownerId, const std::string& bonusId,
                          const std::string& sourceId) override;
    // Drops whatever was granted to one owner, unlike the private overload, which takes a single
    // source out of one map.
    void Remove(const std::string& ownerId) override { _localBonuses.erase(ownerId); }
    void ClearLocalBonuses() override { _localBonuses.clear(); }
    BonusesSystemPersistentModel GeneratePersistentData() const override;
    void LoadPersistentData(const BonusesSystemPersistentModel& data) override;

private:
    using ValuesBySource = std::map<std::string, float>;
    using Bonuses = std::map<std::string, ValuesBySource>; // by id

    static void Remove(Bonuses& bonuses, const std::string& bonusId, const std::string& sourceId);
    static float Total(const Bonuses& bonuses, const std::string& bonusId, eStatType calculationType);

    Bonuses _globalBonuses;
    std::map<std::string, Bonuses> _localBonuses; // by owner
    // Holds at most one entry for a pair of bonus and source, since a repeated grant prolongs the
    // one it finds.
    std::vector<TimedBonusData> _globalTimedBonuses;
};

} // namespace Velmora::Bonuses
