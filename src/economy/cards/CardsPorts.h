#pragma once

#include <string>
#include <vector>

#include "kernel/utils/Levels.h"

namespace Velmora::Cards {

struct CardsSystemPersistentData;

/// One kind of card. The lists hold what each level costs, from level 1 on.
struct CardStaticModel {
    std::vector<int> FragmentsToLevelUp;
    std::vector<double> BlueprintsToLevelUp;
};

/// One card as it is.
struct CardModel {
    const CardStaticModel* StaticModel = nullptr;
    /// 0 until it is found.
    int Level = 0;
    /// Towards the next level.
    int Fragments = 0;

    int GetFragmentsToLevelUp(int level) const { return GetByLevel(StaticModel->FragmentsToLevelUp, level); }
    double GetBlueprintToLevelUp(int level) const
    {
        return GetByLevel(StaticModel->BlueprintsToLevelUp, level);
    }
};

struct ICardController {
    virtual ~ICardController() = default;
    virtual const CardModel& Model() const = 0;
};

/// The player's collection of cards, which make generators better.
struct ICardsSystem {
    virtual ~ICardsSystem() = default;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    /// Also one that the player hasn't found yet; none for an unknown id.
    virtual const ICardController* Find(const std::string& cardId) const = 0;
    /// Grants the bonuses of all cards again, as a new level needs it.
    virtual void RefreshBonuses() = 0;
    virtual CardsSystemPersistentData GeneratePersistentData() const = 0;
    virtual void LoadPersistentData(const CardsSystemPersistentData& data) = 0;
};

/// What the player can do with the cards now.
struct ICardsUseCases {
    virtual ~ICardsUseCases() = default;
    virtual int GetCardsAmountThatCanLevelUp() const = 0;
};

} // namespace Velmora::Cards
