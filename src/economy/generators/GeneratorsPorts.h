#pragma once

#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "kernel/enums/Enums.h"

namespace Velmora {
class SceneObject;
}

namespace Velmora::Generators {

struct GeneratorsSystemPersistentData;

enum class GeneratorState { LOCKED, UNLOCKED };

/// One kind of generator.
struct GeneratorStaticModel {
    std::string Id;
    eGeneratorType Type = eGeneratorType::APARTMENT;
    std::string VisualType;
    /// The id of the currency that it earns.
    std::string Resource;
    /// What one cycle earns at level 1.
    double Amount = 0;
    /// Seconds of one cycle.
    int Duration = 1;
    int MaxLevel = 1;
    /// The level of its primary card from which it works by itself.
    int AutomationLevel = 0;
    double LevelUpBaseCost = 0;
    float LevelUpCostGrowth = 1;
    /// Levels at which a step is complete, ascending; then what each multiplies, and the blueprints it
    /// brings.
    std::vector<int> MultiplierSteps;
    std::vector<float> MultiplierPerStep;
    std::vector<int> BlueprintsRewards;
    std::string PrimaryCard;
    std::vector<std::string> Cards;
    std::string Tag;
    int InitialLevel = 0;
    bool Automated = false;
};

// ---- what the generators offer

/// One generator as it is: the workers' shed or an apartment.
struct GeneratorModel {
    /// Names the column first, then the row: "GENERATOR_3_7".
    std::string Id;
    const GeneratorStaticModel* StaticModel = nullptr;
    Vec2Int GridPosition;
    /// Locked at 0.
    int Level = 0;
    /// Waits to be claimed, unless it is automated.
    double AmountStored = 0;
    float TimeElapsed = 0;
    bool IsAutomated = false;

    GeneratorState State() const { return Level > 0 ? GeneratorState::UNLOCKED : GeneratorState::LOCKED; }
    /// Whoever sells levels asks for their price, too.
    bool CanLevelUp(int levels = 1) const { return levels <= StaticModel->MaxLevel - Level; }
    bool IsAtMaxLevel() const { return !CanLevelUp(); }
    /// What one cycle earns at its level.
    double AmountToGenerate() const;
    /// The price of the level after the given one.
    double GetLevelUpCost(int level) const;

    static std::string IdAt(Vec2Int coordinates);
};

/// What has just happened to a generator, for those who watch.
enum class GeneratorMoment { Opened, LeveledUp, Paid };

/// What shows a generator in the world, and the places around it where others put theirs.
struct IGeneratorView {
    virtual ~IGeneratorView() = default;
    virtual SceneObject& GetSceneObject() const = 0;
    virtual SceneObject* GenerationUITransform() const = 0;
    virtual SceneObject* InfoUITransform() const = 0;
    virtual SceneObject* CameraPosition() const = 0;
    virtual SceneObject* TenantsUITransform() const = 0;
    virtual SceneObject* InfoFxUITransform() const = 0;
    virtual void Initialize(const std::string& id) = 0;
    /// Mirrors the building.
    virtual void Reverse() = 0;
    virtual void SetState(GeneratorState state) = 0;
    /// Only a show: nobody waits for its end.
    virtual void Celebrate(GeneratorMoment moment) = 0;
};

struct IGeneratorController {
    virtual ~IGeneratorController() = default;
    virtual const GeneratorModel& Model() const = 0;
    /// None once it is gone.
    virtual IGeneratorView* View() const = 0;
    virtual void LevelUp(int levels) = 0;
    virtual void ClaimGeneration() = 0;
    virtual double GetGenerationWithBonuses() const = 0;
    virtual float GetGenerationDurationWithBonuses() const = 0;
    virtual void Automate() = 0;
};

/// Keeps the generators of the level that is played and lets them earn.
struct IGeneratorsSystem {
    virtual ~IGeneratorsSystem() = default;
    /// In the order of their creation.
    virtual const std::vector<IGeneratorController*>& Generators() const = 0;
    virtual bool IsPaused() const = 0;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    virtual void Tick(float deltaTime) = 0;
    /// What the automated ones would earn in that time, without paying it out.
    virtual double SimulateTick(float deltaTime) = 0;
    virtual IGeneratorController* Find(const std::string& id) const = 0;
    virtual IGeneratorController* Find(Vec2Int gridPosition) const = 0;
    /// Throws when nobody knows a generator of that kind.
    virtual IGeneratorController* CreateGeneratorController(const std::string& generatorId,
                                                            Vec2Int gridPosition) = 0;
    virtual GeneratorsSystemPersistentData GeneratePersistentData() const = 0;
    /// Applies what was saved to the generators that the level has built.
    virtual void LoadPersistentData(const GeneratorsSystemPersistentData& data) = 0;
};

/// How many levels the player can buy at once, and for how much.
struct LevelsToUp {
    int levels = 0;
    double cost = 0;
};

// ---- what the generators need

struct IGeneratorsDataService {
    virtual ~IGeneratorsDataService() = default;
    virtual float GetProfitsBonusMultiplier(const IGeneratorController& generator) const = 0;
    virtual float GetGenerationDurationWithBonuses(const std::string& generatorId,
                                                   float baseDuration) const = 0;
};

struct IGeneratorsEventsEmitter {
    virtual ~IGeneratorsEventsEmitter() = default;
    virtual void OnGeneratorCreated(IGeneratorController& generator) = 0;
    virtual void OnGeneratorUnlocked(IGeneratorController& generator) = 0;
    virtual void OnGeneratorLevelUp(IGeneratorController& generator, int previousLevel) = 0;
    virtual void OnGeneratorAutomated(IGeneratorController& generator) = 0;
    virtual void OnResourceGenerated(IGeneratorController& generator, double amount) = 0;
    virtual void OnResourceStored(IGeneratorController& generator, double amount) = 0;
};

struct IGeneratorsGenerationService {
    virtual ~IGeneratorsGenerationService() = default;
    virtual bool GenerationPaused() const = 0;
    /// Pays out.
    virtual void Generate(IGeneratorController& generator, double amount, bool isAnimated) = 0;
};

struct IGeneratorsRepository {
    virtual ~IGeneratorsRepository() = default;
    virtual const GeneratorStaticModel* GetGeneratorStaticModel(const std::string& id) = 0;
};

struct IGeneratorViewService {
    virtual ~IGeneratorViewService() = default;
    virtual IGeneratorView& CreateView(const GeneratorStaticModel& generator) = 0;
};

} // namespace Velmora::Generators
