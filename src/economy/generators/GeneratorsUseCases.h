#pragma once

#include "economy/generators/GeneratorsPorts.h"
#include "engine/base/Callback.h"

namespace Velmora {
class Container;
}
namespace Velmora::Cards {
struct CardModel;
struct ICardsSystem;
} // namespace Velmora::Cards
namespace Velmora::Currencies {
struct ICurrenciesSystem;
}
namespace Velmora::GachaChests {
struct IGachaChestsOpening;
}
namespace Velmora::Globals {
struct IGlobalsSystem;
}
namespace Velmora::Grid {
struct IGridSystem;
}
namespace Velmora::Levels {
struct ILevelsSystem;
}
namespace Velmora::PointerHint {
struct IContextualPointerHintSystem;
}

namespace Velmora::Save {
struct ISaveService;
}

namespace Velmora::Generators {

/// How far a generator is on its way to the next multiplier.
struct StepProgress {
    int stepSize = 1;
    int levelsDone = 0;
};
StepProgress GetCurrentMultiplierStepProgress(const GeneratorModel& generator);
/// 0 after the last one.
int GetLevelsUntilNextStep(const GeneratorModel& generator);

/// What the player can do with generators.
class GeneratorsUseCases {
public:
    void Inject(Container& container);
    /// Never across a multiplier step.
    LevelsToUp GetLevelsToUpForGenerator(const std::string& id) const;
    bool CanLevelUp(const std::string& generatorId) const;
    void LevelUpGenerator(const std::string& generatorId);
    void ClaimGenerator(const std::string& generatorId);
    /// Money that the automated ones earn each second.
    float GetGeneratorsProfitsPerSecond() const;
    /// Whether its primary card is high enough for it to work by itself.
    bool CanAutomate(const std::string& generatorId) const;
    /// The same, or the player could afford the levels that the card still lacks.
    bool CouldAutomate(const std::string& generatorId) const;
    void Automate(const std::string& generatorId);
    /// The chest that comes with it in this building.
    std::string GetGeneratorGachaChest(const std::string& generatorStaticId) const;
    /// First its chest is opened, then the callback comes, then it earns.
    void UnlockGeneratorAtPosition(Vec2Int coordinates, Callback<void()> onComplete);

private:
    const Cards::CardModel* FindPrimaryCard(const IGeneratorController* generator) const;

    Cards::ICardsSystem* _cardsSystem = nullptr;
    Currencies::ICurrenciesSystem* _currenciesSystem = nullptr;
    GachaChests::IGachaChestsOpening* _gachaChests = nullptr;
    IGeneratorsSystem* _generatorsSystem = nullptr;
    PointerHint::IContextualPointerHintSystem* _pointerHintSystem = nullptr;
    Globals::IGlobalsSystem* _globalsSystem = nullptr;
    Levels::ILevelsSystem* _levelsSystem = nullptr;
    Save::ISaveService* _saveService = nullptr;
};

/// Where the workers' shed stands.
class WorkersShedUseCases {
public:
    void Inject(Container& container);
    void CreateWorkersShed();
    /// None in a building without.
    IGeneratorController* WorkersShed() const;
    /// So many floors above its first place. It stays where it is when that place is taken.
    void MoveWorkerShed(int rows);

private:
    static constexpr Vec2Int basePosition{1, 1};
    static constexpr Vec2Int shedSize{2, 2};

    bool PutAt(IGeneratorController& shed, Vec2Int coordinates);

    IGeneratorsSystem* _generatorsSystem = nullptr;
    Grid::IGridSystem* _gridSystem = nullptr;
    Vec2Int _position;
};

} // namespace Velmora::Generators
