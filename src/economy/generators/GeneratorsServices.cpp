/*
 * Connects the generators with the rest of the game. The repository merges table rows into a
 * static model, the view service builds a view from it, the data service applies bonuses to income
 * and cycle time, and the generation service pays out. The events emitter answers what happens to
 * a generator with rewards, effects, tutorials and saves. Each class gets its neighbours through
 * Inject, which has to run before its other methods, since the pointers start as null. The
 * installer at the end ties the classes to their ports.
 */
#include <fmt/format.h>

#include <algorithm>
#include <map>

#include "data/looks/VisualSettings.h"
#include "data/save/SavePorts.h"
#include "data/tables/OstGameStaticModel.h"
#include "economy/bonuses/BonusesPorts.h"
#include "economy/currencies/CurrenciesParticleAnimationUseCases.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "economy/generators/GeneratorView.h"
#include "economy/generators/GeneratorsInstaller.h"
#include "economy/generators/GeneratorsPorts.h"
#include "economy/generators/GeneratorsUseCases.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/scene/Assets.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "kernel/elements/ViewFactory.h"
#include "kernel/utils/Levels.h"
#include "tutorial/tutorials/TutorialsPorts.h"
#include "ui/shell/InfoFXUseCases.h"
#include "world/effects/PooledEffects.h"
#include "world/grid/GridPorts.h"
#include "world/levels/LevelsPorts.h"
#include "world/levels/LevelsUseCases.h"
#include "world/obstacles/ObstaclesPorts.h"
#include "world/overlay/OverlayPorts.h"

namespace Velmora::Generators {
namespace {

const std::string apartmentProfits = "APARTMENT_PROFITS"; // asked for in every frame

// Keeps no results of its own: each call asks the bonus system again, so there is nothing to
// refresh when a bonus changes.
class GeneratorsDataService : public IGeneratorsDataService {
public:
    void Inject(Container& container);
    /// Never lowers what is earned: a bonus below 1 counts as so much more.
    float GetProfitsBonusMultiplier(const IGeneratorController& generator) const override;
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
    // Pays with a show that starts at the view; the currencies system below pays without one.
    Currencies::CurrenciesParticleAnimationUseCases* _animatedCurrencies = nullptr;
    Currencies::ICurrenciesSystem* _currenciesSystem = nullptr;
    Levels::LevelsUseCases* _levelTransition = nullptr;
    Tutorials::ITutorialsSystem* _tutorialsSystem = nullptr;
};

class GeneratorsEventsEmitter : public IGeneratorsEventsEmitter {
public:
    void Inject(Container& container);
    void OnGeneratorCreated(IGeneratorController& generator) override;
    void OnGeneratorUnlocked(IGeneratorController& generator) override;
    // The model already holds the new level by then, so the old one has to come along.
    void OnGeneratorLevelUp(IGeneratorController& generator, int previousLevel) override;
    void OnGeneratorAutomated(IGeneratorController& generator) override;
    void OnResourceGenerated(IGeneratorController& generator, double amount) override;
    void OnResourceStored(IGeneratorController& generator, double amount) override;

private:
    /// Blueprints for each step that was reached.
    void RewardSteps(const IGeneratorController& generator, int previousLevel);
    /// How much more it earns now: "X2" at a step, else the difference.
    void ShowIncrease(const IGeneratorController& generator, int previousLevel);

    Currencies::CurrenciesParticleAnimationUseCases* _currencies = nullptr;
    Grid::IGridSystem* _gridSystem = nullptr;
    Obstacles::IObstaclesSystem* _obstaclesSystem = nullptr;
    Overlay::IGameElementsWidget* _gameElementsWidget = nullptr;
    Save::ISaveService* _saveService = nullptr;
    Tutorials::ITutorialsSystem* _tutorialsSystem = nullptr;
    UI::InfoFXUseCases* _infoFxUseCases = nullptr;
    Effects::PooledEffects* _effects = nullptr;
};

class GeneratorViewService : public IGeneratorViewService {
public:
    void Inject(Container& container);
    IGeneratorView& CreateView(const GeneratorStaticModel& generator) override;

private:
    Assets* _assets = nullptr;
    ViewFactory _views{"GeneratorsRoot"};
};

/// Puts a generator's row together with that of its level.
class GeneratorsRepository : public IGeneratorsRepository {
public:
    void Inject(Container& container);
    const GeneratorStaticModel* GetGeneratorStaticModel(const std::string& id) override;

private:
    // Adding to a map does not move its other elements, so pointers that were handed out stay
    // valid as long as the repository lives.
    std::map<std::string, GeneratorStaticModel> _staticModels; // by the id of the level's row
    GameData::OstGameStaticModel* _gameData = nullptr;
    Levels::ILevelsSystem* _levelsSystem = nullptr;
};

} // namespace

void GeneratorsRepository::Inject(Container& container)
{
    container.Fill(_gameData, _levelsSystem);
}

// Needs the generator's own row and the one for the level. If either is missing, it logs the id it
// looked for and returns null before anything enters the cache, so a later call looks again.
const GeneratorStaticModel* GeneratorsRepository::GetGeneratorStaticModel(const std::string& id)
{
    const auto* row = _gameData->generators.Find(id);
    if (!row) {
        Log::Error("#Generators# Unable to find generator static model with id {}", id);
        return nullptr;
    }
    // A shed uses its plain id in every level. Any other id gets the current level in front: in
    // level 3, the id A becomes LVL_3_A.
    const bool isShed = id.find("WORKERS_SHED") != id.npos;
    const std::string levelId =
        isShed ? id : fmt::format("LVL_{}_{}", _levelsSystem->Model().CurrentLevel, id);
    const auto* levelRow = _gameData->generatorsLevels.Find(levelId);
    if (!levelRow) {
        Log::Error("#Generators# Unable to find generator level static model with id {}", levelId);
        return nullptr;
    }
    // An entry is filled once and then returned as it is, so later changes in the tables do not
    // reach it. The same generator in another level has another key and gets an entry of its own.
    const auto [staticModel, isNew] = _staticModels.try_emplace(levelId);
    if (isNew) {
        // The values go in by position. Visual type and resource, for one, are neighbours and both
        // strings, so swapping them would compile and go unnoticed.
        staticModel->second = {row->id,
                               row->type,
                               row->visual_type,
                               row->resource,
                               row->amount,
                               row->duration,
                               row->max_level,
                               levelRow->automation_level,
                               row->level_up_base_cost,
                               row->level_up_cost_growth,
                               row->multiplier_steps,
                               row->multiplier_per_step,
                               row->blueprints_reward,
                               levelRow->card_id,
                               row->cards,
                               row->tag,
                               row->initial_level,
                               row->automated};
    }
    return &staticModel->second;
}

void GeneratorsDataService::Inject(Container& container)
{
    container.Fill(_bonusesSystem);
}

float GeneratorsDataService::GetProfitsBonusMultiplier(const IGeneratorController& generator) const
{
    constexpr auto type = Bonuses::eStatType::MULTIPLICATIVE;
    float profits = _bonusesSystem->GetLocalAndGlobalBonus(generator.Model().Id, "PROFITS", type);
    if (generator.Model().StaticModel->Type == eGeneratorType::APARTMENT) {
        profits *= _bonusesSystem->GetGlobalBonus(apartmentProfits, type);
    }
    return profits < 1 ? profits + 1 : profits;
}

// The bonus is the share of the cycle that is saved: 0.25 turns 8 seconds into 6. From a bonus of
// 1 on, the product would be zero or negative, so the result is held at 0.01 seconds or more.
float GeneratorsDataService::GetGenerationDurationWithBonuses(const std::string& generatorId,
                                                              float baseDuration) const
{
    const float speed =
        _bonusesSystem->GetLocalAndGlobalBonus(generatorId, "GENERATOR_SPEED", Bonuses::eStatType::ADDITIVE);
    return std::max(0.01f, (1 - speed) * baseDuration);
}

void GeneratorsGenerationService::Inject(Container& container)
{
    container.Fill(_animatedCurrencies, _currenciesSystem, _levelTransition, _tutorialsSystem);
}

// True until the pickup tutorial is completed, and again while the game moves on to the next
// level; either reason is enough.
bool GeneratorsGenerationService::GenerationPaused() const
{
    return !_tutorialsSystem->IsTutorialCompleted("TUTORIAL_PICKUP") ||
           _levelTransition->IsTransitioningToNextLevel();
}

void GeneratorsGenerationService::Generate(IGeneratorController& generator, double amount, bool isAnimated)
{
    const std::string& resource = generator.Model().StaticModel->Resource;
    const Currencies::Transaction transaction{"GENERATOR", generator.Model().Id, "GENERATOR_GENERATE"};
    // The animated way needs a place to start from. When the view is gone, the amount is still
    // paid, just without the show.
    if (isAnimated && generator.View()) {
        _animatedCurrencies->AddCurrency(
            resource, amount, transaction,
            {.source = generator.View()->InfoUITransform(), .showsAmount = true});
    } else {
        _currenciesSystem->Add(resource, amount, transaction);
    }
}

void GeneratorsEventsEmitter::Inject(Container& container)
{
    container.Fill(_currencies, _gridSystem, _infoFxUseCases, _obstaclesSystem, _gameElementsWidget,
                   _saveService, _tutorialsSystem, _effects);
}

void GeneratorsEventsEmitter::OnGeneratorCreated(IGeneratorController&)
{
    _gameElementsWidget->Refresh();
}

// The generator takes over the cells of the obstacle at its position, whose size only the
// obstacle's model knows. That obstacle must therefore still be in the list when this is called.
// The first match ends the search, and without one the grid stays as it is.
void GeneratorsEventsEmitter::OnGeneratorUnlocked(IGeneratorController& generator)
{
    const GeneratorModel& model = generator.Model();
    for (const Obstacles::IObstacleController* obstacle : _obstaclesSystem->Obstacles()) {
        if (obstacle->Model().GridPosition == model.GridPosition) {
            _gridSystem->AssignElement(model.Id, model.GridPosition, obstacle->Model().StaticModel->Size);
            return;
        }
    }
}

// The generator must still have its view: the effect and both helpers take their places from it
// without a check.
void GeneratorsEventsEmitter::OnGeneratorLevelUp(IGeneratorController& generator, int previousLevel)
{
    _effects->Play(&GeneralSettings::apartmentFinishedFx, "generator_level_up_" + generator.Model().Id,
                   generator.View()->GetSceneObject().Position() + Vec3{0.5f, 0, 0.5f});
    // The reward has to come before ShowIncrease, which asks whether something is shown under the
    // generator's id, the very label that RewardSteps gives to its blueprints. The save comes
    // last, when the reward has been handed on.
    RewardSteps(generator, previousLevel);
    ShowIncrease(generator, previousLevel);
    _gameElementsWidget->Refresh();
    _saveService->Save(nullptr);
}

// Counts steps above the old level and up to the new one. With steps at 10, 25 and 50, going from
// 10 to 30 rewards only 25, as 10 was rewarded on arrival. If one purchase passes several steps,
// their blueprints are added up and shown as one amount.
void GeneratorsEventsEmitter::RewardSteps(const IGeneratorController& generator, int previousLevel)
{
    const GeneratorModel& model = generator.Model();
    const GeneratorStaticModel& staticModel = *model.StaticModel;
    int reward = 0;
    for (std::size_t i = 0; i < staticModel.MultiplierSteps.size(); ++i) {
        const int step = staticModel.MultiplierSteps[i];
        if (step > previousLevel && step <= model.Level) {
            // A step and its reward share the same index in their two lists.
            reward += SafeGet(staticModel.BlueprintsRewards, static_cast<int>(i));
        }
    }
    if (reward > 0) {
        SceneObject& place = *generator.View()->InfoFxUITransform();
        _currencies->AddCurrency("blueprints", reward, {"", "", "GENERATOR_STEP_UP"}, {.source = &place});
        _infoFxUseCases->ShowAmount(model.Id, "blueprints", reward, place.Position());
    }
}

// Shows the multiplier only if the new level is exactly a step; going from 9 to 11 past a step at
// 10 shows the gain instead. A generator that has just opened had no income to compare with, so
// outside a step it shows nothing.
void GeneratorsEventsEmitter::ShowIncrease(const IGeneratorController& generator, int previousLevel)
{
    const GeneratorModel& model = generator.Model();
    const Vec3 place = generator.View()->InfoFxUITransform()->Position();
    // The level is part of the label, as in "GENERATOR_3_7+5" for level 5. The next purchase has
    // that level as its previous one and can so name the label that it has to end.
    const auto labelOf = [&](int level) { return fmt::format("{}+{}", model.Id, level); };
    _infoFxUseCases->End(labelOf(previousLevel)); // quick fingers buy faster than it rises
    const std::vector<int>& steps = model.StaticModel->MultiplierSteps;
    if (const auto step = std::find(steps.begin(), steps.end(), model.Level); step != steps.end()) {
        const float multiplier =
            SafeGet(model.StaticModel->MultiplierPerStep, static_cast<int>(step - steps.begin()));
        _infoFxUseCases->ShowInfoFx(model.Id, "", fmt::format("X{}", multiplier), place, true);
    } else if (previousLevel > 0 && !_infoFxUseCases->IsShown(model.Id)) { // blueprints rise there alone
        // A copy set back to the old level gives the old amount and leaves the generator
        // untouched. If a cycle grows from 100 to 125, the part is 1 - 100 / 125 = 0.2; when
        // bonuses raise the 125 to 250, the label shows 50. Bonuses are thus included without
        // asking for them at the old level.
        GeneratorModel before = model;
        before.Level = previousLevel;
        const double part = 1 - before.AmountToGenerate() / model.AmountToGenerate();
        _infoFxUseCases->ShowAmount(labelOf(model.Level), model.StaticModel->Resource,
                                    generator.GetGenerationWithBonuses() * part, place);
    }
}

void GeneratorsEventsEmitter::OnGeneratorAutomated(IGeneratorController&)
{
    _gameElementsWidget->Refresh();
    _saveService->Save(nullptr);
}

// Asks for the shed tutorial at every payment until it is completed, so a start that fails once is
// tried again with the next payment.
void GeneratorsEventsEmitter::OnResourceGenerated(IGeneratorController&, double)
{
    _gameElementsWidget->Refresh();
    // Rent pays for what this lesson teaches: later the player has found it out alone.
    if (!_tutorialsSystem->IsTutorialCompleted("TUTORIAL_SHED")) {
        _tutorialsSystem->TryStartTutorial("TUTORIAL_SHED");
    }
}

// Neither storing nor paying out saves the game here; only a new level and automation do.
void GeneratorsEventsEmitter::OnResourceStored(IGeneratorController&, double)
{
    _gameElementsWidget->Refresh();
}

void GeneratorViewService::Inject(Container& container)
{
    container.Fill(_assets);
    // The factory is a member and not a pointer that Fill could set, so it gets the container
    // itself.
    _views.Inject(container);
}

// Every type but the apartment gets the shed's view. The rooms come from the settings by visual
// type; if there are no settings or no such visual, the view is returned without rooms and its
// list of animators stays empty.
IGeneratorView& GeneratorViewService::CreateView(const GeneratorStaticModel& generator)
{
    const bool isApartment = generator.Type == eGeneratorType::APARTMENT;
    auto& view =
        _views.Create<GeneratorView>(isApartment ? "Generators/ApartmentView" : "Generators/WorkersShedView");
    const auto settings = GeneratorsSettings::GetSettings(*_assets);
    if (const Ref<SceneObject> visual = settings ? settings->GetVisual(generator.VisualType) : nullptr) {
        view.SetVisualData(*visual);
    }
    return view;
}

// The system has an installer of its own. The services are bound under their ports, as their
// classes are visible only in here; the use cases have no port and are bound as themselves.
void GeneratorsModuleInstaller::InstallBindings(Container& container)
{
    GeneratorsSystemInstaller::InstallBindings(container);
    container.Single<GeneratorsRepository, IGeneratorsRepository>();
    container.Single<GeneratorsDataService, IGeneratorsDataService>();
    container.Single<GeneratorsEventsEmitter, IGeneratorsEventsEmitter>();
    container.Single<GeneratorsGenerationService, IGeneratorsGenerationService>();
    container.Single<GeneratorViewService, IGeneratorViewService>();
    container.Single<GeneratorsUseCases>();
    container.Single<WorkersShedUseCases>();
}

void AddGeneratorsTypes(Types& types)
{
    // The view is the one class here that content names; the services are reached through the
    // container.
    types.Add<GeneratorView>();
}

} // namespace Velmora::Generators
