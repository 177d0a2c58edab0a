#pragma once

#include <string>
#include <vector>

namespace Velmora::Bonuses {

struct BonusesSystemPersistentModel;

/// How a reader adds a bonus up: as a sum from 0, or as a product from 1.
enum class eStatType { ADDITIVE = 0, MULTIPLICATIVE = 1 };

/// What one source grants, as players read it: "+2", "x2".
std::string ModifierText(float value, eStatType calculationType);

/// A bonus for everyone that ends by itself.
struct TimedBonusData {
    std::string bonusId;
    std::string sourceId;
    /// In seconds. A float would lose a part of each frame's time.
    double timeRemaining = 0;
};

/// Adds up what cards, checkpoints and boosts grant, for one owner or for everyone. A source counts once for
/// each bonus: the last value that it gave. A base value is one of a source without a name.
struct IBonusesSystem {
    virtual ~IBonusesSystem() = default;
    virtual const std::vector<TimedBonusData>& GlobalTimedBonuses() const = 0;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    virtual void Tick(float deltaTime) = 0;
    virtual float GetGlobalBonus(const std::string& bonusId, eStatType calculationType) = 0;
    virtual float GetLocalAndGlobalBonus(const std::string& ownerId, const std::string& bonusId,
                                         eStatType calculationType) = 0;
    virtual float GetLocalBonus(const std::string& ownerId, const std::string& bonusId,
                                eStatType calculationType) = 0;
    virtual void AddOrUpdateLocalBonus(const std::string& ownerId, const std::string& bonusId,
                                       const std::string& sourceId, float value) = 0;
    /// Without a duration it stays, also when it was to end so far.
    virtual void AddOrUpdateGlobalBonus(const std::string& bonusId, const std::string& sourceId, float value,
                                        double duration) = 0;
    virtual void RemoveBonus(const std::string& bonusId, const std::string& sourceId) = 0;
    virtual void RemoveLocalBonus(const std::string& ownerId, const std::string& bonusId,
                                  const std::string& sourceId) = 0;
    /// All that one owner has.
    virtual void Remove(const std::string& ownerId) = 0;
    virtual void ClearLocalBonuses() = 0;
    virtual BonusesSystemPersistentModel GeneratePersistentData() const = 0;
    virtual void LoadPersistentData(const BonusesSystemPersistentModel& data) = 0;
};

} // namespace Velmora::Bonuses
