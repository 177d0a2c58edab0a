/*
 * Declares the services behind four of the ports in GeneratorsPorts.h: bonuses, paying out, events
 * and the making of views. Each of them has an Inject that takes the container and has to come
 * before other calls, because the pointers to the neighbours start as null. The services do not
 * own what these raw pointers lead to.
 */
#pragma once

#include "economy/generators/GeneratorsPorts.h"
#include "kernel/elements/ViewFactory.h"

namespace Velmora {
// Pointers and references are all that this header needs of these types, so declaring them is
// enough and spares its includers their headers.
class Assets;
class Types;
} // namespace Velmora
namespace Velmora::Bonuses {
struct IBonusesSystem;
}
namespace Velmora::Currencies {
class CurrenciesParticleAnimationUseCases;
struct ICurrenciesSystem;
} // namespace Velmora::Currencies
namespace Velmora::Effects {
class PooledEffects;
}
namespace Velmora::Grid {
struct IGridSystem;
}
namespace Velmora::Levels {
struct ILevelTransition;
}
namespace Velmora::Obstacles {
struct IObstaclesSystem;
}
namespace Velmora::Overlay {
struct IGameElementsWidget;
}
namespace Velmora::Save {
struct ISaveService;
}
namespace Velmora::Tutorials {
struct ITutorialsSystem;
}
namespace Velmora::UI {
class InfoFXUseCases;
}

namespace Velmora::Generators {

class GeneratorsDataService : public IGeneratorsDataService {
public:
    void Inject(Container& container);
    /// Never lowers what is earned: a bonus below 1 counts as so much more.
    float GetProfitsBonusMultiplier(const IGeneratorController& generator) const override;
    // Takes an id and a duration instead of a generator, so it can be asked without a controller
    // at hand.
    float GetGenerationDurationWithBonuses(const std::string& generatorId, float baseDuration) const override;

private:
    Bonuses::IBonusesSystem* _bonusesSystem = nullptr;
};

class GeneratorsGenerationService : public IGeneratorsGenerationService {
public:
    void Inject(Container& container);
    bool GenerationPaused() const override;
    void Generate(IGeneratorController& generator, double amount, bool isAnimated) override;

private:
    // There are two ways to pay, with and without a show, and the isAnimated of Generate is there
    // to choose between them.
    Currencies::CurrenciesParticleAnimationUseCases* _animatedCurrencies = nullptr;
    Currencies::ICurrenciesSystem* _currenciesSystem = nullptr;
    Levels::ILevelTransition* _levelTransition = nullptr;
    Tutorials::ITutorialsSystem* _tutorialsSystem = nullptr;
};

class GeneratorsEventsEmitter : public IGeneratorsEventsEmitter {
public:
    void Inject(Container& container);
    void OnGeneratorCreated(IGeneratorController& generator) override;
    void OnGeneratorUnlocked(IGeneratorController& generator) override;
    // A GeneratorModel knows only one level, so the one before has to be passed to tell which
    // steps were crossed.
    void OnGeneratorLevelUp(IGeneratorController& generator, int previousLevel) override;
    void OnGeneratorAutomated(IGeneratorController& generator) override;
    void OnResourceGenerated(IGeneratorController& generator, double amount) override;
    void OnResourceStored(IGeneratorController& generator, double amount) override;

private:
    /// Blueprints for each step that was reached.
    void RewardSteps(const IGeneratorController& generator, int previousLevel);
    /// Shows by how much a step that was just reached multiplies the income.
    void ShowMultiplier(const IGeneratorController& generator);

    Currencies::CurrenciesParticleAnimationUseCases* _currencies = nullptr;
    Grid::IGridSystem* _gridSystem = nullptr;
    Obstacles::IObstaclesSystem* _obstaclesSystem = nullptr;
    Overlay::IGameElementsWidget* _gameElementsWidget = nullptr;
    Save::ISaveService* _saveService = nullptr;
    UI::InfoFXUseCases* _infoFxUseCases = nullptr;
    Effects::PooledEffects* _effects = nullptr;
};

class GeneratorViewService : public IGeneratorViewService {
public:
    void Inject(Container& container);
    // Returns a reference, so callers have no null to check for.
    IGeneratorView& CreateView(const GeneratorStaticModel& generator) override;

private:
    Assets* _assets = nullptr;
    // Held by value, which is why ViewFactory.h has to be included here while the neighbours are
    // only declared.
    ViewFactory _views{"GeneratorsRoot"};
};

/// Binds all of the generators.
struct GeneratorsModuleInstaller {
    static void InstallBindings(Container& container);
};

/// The classes that content files name.
void AddGeneratorsTypes(Types& types);

} // namespace Velmora::Generators
