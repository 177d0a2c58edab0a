#include "economy/generators/GeneratorsServices.h"

#include <fmt/format.h>

#include <algorithm>

#include "data/looks/VisualSettings.h"
#include "data/save/SavePorts.h"
#include "economy/bonuses/BonusesPorts.h"
#include "economy/currencies/CurrenciesParticleAnimationUseCases.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "economy/generators/GeneratorView.h"
#include "economy/generators/GeneratorsRepository.h"
#include "economy/generators/GeneratorsSystem.h"
#include "economy/generators/GeneratorsUseCases.h"
#include "engine/base/Container.h"
#include "engine/scene/Assets.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "kernel/utils/Levels.h"
#include "tutorial/tutorials/TutorialsPorts.h"
#include "ui/shell/InfoFXUseCases.h"
#include "world/effects/PooledEffects.h"
#include "world/grid/GridPorts.h"
#include "world/levels/LevelsPorts.h"
#include "world/obstacles/ObstaclesPorts.h"
#include "world/overlay/OverlayPorts.h"

namespace Velmora::Generators {
namespace {

const std::string apartmentProfits = "APARTMENT_PROFITS"; // asked for in every frame

} // namespace

void GeneratorsDataService::Inject(Container& container)
{
    container.Fill(_bonusesSystem);
}

float GeneratorsDataService::GetProfitsBonusMultiplier(const IGeneratorController& generator) const
{
    constexpr auto type = Bonuses::eStatType::MULTIPLICATIVE;
    float profits = _bonusesSystem->GetLocalAndGlobalBonus(generator.Model().Id, "PROFITS", type);
    if (generator.Model().StaticModel->Type == "APARTMENT") {
        profits *= _bonusesSystem->GetGlobalBonus(apartmentProfits, type);
    }
    return profits < 1 ? profits + 1 : profits;
}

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

bool GeneratorsGenerationService::GenerationPaused() const
{
    return !_tutorialsSystem->IsTutorialCompleted("TUTORIAL_PICKUP") ||
           _levelTransition->IsTransitioningToNextLevel();
}

void GeneratorsGenerationService::Generate(IGeneratorController& generator, double amount, bool isAnimated)
{
    const std::string& resource = generator.Model().StaticModel->Resource;
    const Currencies::Transaction transaction{"GENERATOR", generator.Model().Id, "GENERATOR_GENERATE"};
    if (isAnimated && generator.View()) {
        _animatedCurrencies->AddCurrency(resource, amount, transaction,
                                         *generator.View()->GenerationUITransform());
    } else {
        _currenciesSystem->Add(resource, amount, transaction);
    }
}

void GeneratorsEventsEmitter::Inject(Container& container)
{
    container.Fill(_currencies, _gridSystem, _infoFxUseCases, _obstaclesSystem, _gameElementsWidget,
                   _saveService, _effects);
}

void GeneratorsEventsEmitter::OnGeneratorCreated(IGeneratorController&)
{
    _gameElementsWidget->Refresh();
}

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

void GeneratorsEventsEmitter::OnGeneratorLevelUp(IGeneratorController& generator, int previousLevel)
{
    _effects->Play(&GeneralSettings::apartmentFinishedFx, "generator_level_up_" + generator.Model().Id,
                   generator.View()->GetSceneObject().Position() + Vec3{0.5f, 0, 0.5f});
    RewardSteps(generator, previousLevel);
    ShowMultiplier(generator);
    _gameElementsWidget->Refresh();
    _saveService->Save(nullptr);
}

void GeneratorsEventsEmitter::RewardSteps(const IGeneratorController& generator, int previousLevel)
{
    const GeneratorModel& model = generator.Model();
    const GeneratorStaticModel& staticModel = *model.StaticModel;
    int reward = 0;
    for (std::size_t i = 0; i < staticModel.MultiplierSteps.size(); ++i) {
        const int step = staticModel.MultiplierSteps[i];
        if (step > previousLevel && step <= model.Level) {
            reward += SafeGet(staticModel.BlueprintsRewards, static_cast<int>(i));
        }
    }
    if (reward > 0) {
        SceneObject& place = *generator.View()->InfoFxUITransform();
        _currencies->AddCurrency("blueprints", reward, {"", "", "GENERATOR_STEP_UP"}, place);
        _infoFxUseCases->ShowAmount(model.Id, "blueprints", reward, place.Position());
    }
}

void GeneratorsEventsEmitter::ShowMultiplier(const IGeneratorController& generator)
{
    const GeneratorModel& model = generator.Model();
    const std::vector<int>& steps = model.StaticModel->MultiplierSteps;
    if (const auto step = std::find(steps.begin(), steps.end(), model.Level); step != steps.end()) {
        const float multiplier =
            SafeGet(model.StaticModel->MultiplierPerStep, static_cast<int>(step - steps.begin()));
        _infoFxUseCases->ShowInfoFx(model.Id, "", fmt::format("X{}", multiplier),
                                    generator.View()->InfoFxUITransform()->Position(), true);
    }
}

void GeneratorsEventsEmitter::OnGeneratorAutomated(IGeneratorController&)
{
    _gameElementsWidget->Refresh();
    _saveService->Save(nullptr);
}

void GeneratorsEventsEmitter::OnResourceGenerated(IGeneratorController&, double)
{
    _gameElementsWidget->Refresh();
}

void GeneratorsEventsEmitter::OnResourceStored(IGeneratorController&, double)
{
    _gameElementsWidget->Refresh();
}

void GeneratorViewService::Inject(Container& container)
{
    container.Fill(_assets);
    _views.Inject(container);
}

IGeneratorView& GeneratorViewService::CreateView(const GeneratorStaticModel& generator)
{
    const bool isApartment = generator.Type == "APARTMENT";
    auto& view =
        _views.Create<GeneratorView>(isApartment ? "Generators/ApartmentView" : "Generators/WorkersShedView");
    const auto settings = GeneratorsSettings::GetSettings(*_assets);
    if (const Ref<SceneObject> visual = settings ? settings->GetVisual(generator.VisualType) : nullptr) {
        view.SetVisualData(*visual);
    }
    return view;
}

void GeneratorsModuleInstaller::InstallBindings(Container& container)
{
    container.Single<GeneratorsSystem, IGeneratorsSystem>();
    container.Single<GeneratorsRepository, IGeneratorsRepository>();
    container.Single<GeneratorsDataService, IGeneratorsDataService>();
    container.Single<GeneratorsEventsEmitter, IGeneratorsEventsEmitter>();
    container.Single<GeneratorsGenerationService, IGeneratorsGenerationService>();
    container.Single<GeneratorViewService, IGeneratorViewService>();
    container.Single<GeneratorsUseCases, IGeneratorsUpgrades>();
    container.Single<WorkersShedUseCases>();
}

void AddGeneratorsTypes(Types& types)
{
    types.Add<GeneratorView>();
}

} // namespace Velmora::Generators
