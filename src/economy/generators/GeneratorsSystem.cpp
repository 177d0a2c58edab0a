/*
 * Owns the generators of one level: it creates them from static models, lets them earn, and writes
 * and restores their progress. A controller enters the registry through CreateGeneratorController,
 * and Initialize and Dispose both empty it. Saved progress is laid over generators that exist
 * already, so the order is Inject, Initialize, creation of the level's generators, then
 * LoadPersistentData.
 */
#include <fmt/format.h>

#include "economy/generators/GeneratorController.h"
#include "economy/generators/GeneratorsInstaller.h"
#include "economy/generators/GeneratorsPersistence.h"
#include "economy/generators/GeneratorsPorts.h"
#include "engine/base/Container.h"
#include "engine/base/Errors.h"
#include "kernel/elements/ControllerRegistry.h"

namespace Velmora::Generators {
namespace {

/// Keeps the shed and the apartments of the level that is played, and lets them earn.
class GeneratorsSystem : public IGeneratorsSystem {
public:
    void Inject(Container& container);

    const std::vector<IGeneratorController*>& Generators() const override { return _generators.All(); }
    bool IsPaused() const override { return _neighbours.generationService->GenerationPaused(); }
    void Initialize() override { _generators.Clear(); }
    void Dispose() override { _generators.Clear(); }
    void Tick(float deltaTime) override;
    double SimulateTick(float deltaTime) override;
    IGeneratorController* Find(const std::string& id) const override { return _generators.Find(id); }
    IGeneratorController* Find(Vec2Int gridPosition) const override;
    IGeneratorController* CreateGeneratorController(const std::string& generatorId,
                                                    Vec2Int gridPosition) override;
    GeneratorsSystemPersistentData GeneratePersistentData() const override;
    void LoadPersistentData(const GeneratorsSystemPersistentData& data) override;

private:
    ControllerRegistry<IGeneratorController, GeneratorController> _generators;
    GeneratorNeighbours _neighbours;
    IGeneratorsRepository* _repository = nullptr;
    IGeneratorViewService* _viewService = nullptr;
};

void GeneratorsSystem::Inject(Container& container)
{
    container.Fill(_neighbours.dataService, _neighbours.eventsEmitter, _neighbours.generationService,
                   _repository, _viewService);
}

// Tidy runs during a pause too; only the generators' own ticks stop.
void GeneratorsSystem::Tick(float deltaTime)
{
    _generators.Tidy();
    if (!IsPaused()) {
        _generators.ForEach([&](GeneratorController& generator) { generator.Tick(deltaTime); });
    }
}

// Passes the time to each generator whatever IsPaused says, and returns the sum: if two of them
// report 30 and 12, the caller gets 42.
double GeneratorsSystem::SimulateTick(float deltaTime)
{
    double amount = 0;
    _generators.ForEach([&](GeneratorController& generator) { amount += generator.SimulateTick(deltaTime); });
    return amount;
}

// Compares with the one position in the model, so a generator that covers several cells is found
// only by that cell.
IGeneratorController* GeneratorsSystem::Find(Vec2Int gridPosition) const
{
    return _generators.FindIf(
        [&](const GeneratorController& generator) { return generator.Model().GridPosition == gridPosition; });
}

IGeneratorController* GeneratorsSystem::CreateGeneratorController(const std::string& generatorId,
                                                                  Vec2Int gridPosition)
{
    // Both checks throw before a view exists, so a refused call leaves nothing behind.
    if (generatorId.empty()) {
        throw ArgumentError("Generator identifier cannot be null or empty.", "generatorId");
    }
    const GeneratorStaticModel* staticModel = _repository->GetGeneratorStaticModel(generatorId);
    if (!staticModel) {
        throw InvalidOperationError(
            fmt::format("Generator static model not found for id '{}'.", generatorId));
    }
    // The id is derived from the position, which lets a save find the generator again after the
    // level is rebuilt. The static model is kept as a pointer and has to outlive the controller.
    GeneratorModel model{GeneratorModel::IdAt(gridPosition),
                         staticModel,
                         gridPosition,
                         staticModel->InitialLevel,
                         0,
                         0,
                         staticModel->Automated};
    IGeneratorView& view = _viewService->CreateView(*staticModel);
    GeneratorController& generator =
        _generators.Add(std::make_unique<GeneratorController>(std::move(model), _neighbours, view));
    // Sent after Add, so a listener that asks the system for the new generator finds it.
    _neighbours.eventsEmitter->OnGeneratorCreated(generator);
    return &generator;
}

// Writes what changes in play; the position and the static model are left out, because creation
// supplies them again.
GeneratorsSystemPersistentData GeneratorsSystem::GeneratePersistentData() const
{
    GeneratorsSystemPersistentData data;
    for (const IGeneratorController* generator : _generators.All()) {
        const GeneratorModel& model = generator->Model();
        data.models.push_back(
            {model.Id, model.Level, model.AmountStored, model.TimeElapsed, model.IsAutomated});
    }
    return data;
}

// Records whose id matches no generator are skipped, and generators without a record keep the
// state they were created with.
void GeneratorsSystem::LoadPersistentData(const GeneratorsSystemPersistentData& data)
{
    for (const GeneratorSaveModel& saved : data.models) {
        if (GeneratorController* generator = _generators.Find(saved.id)) {
            generator->Load(saved.level, saved.amountStored, saved.timeElapsed, saved.automated);
        }
    }
}

} // namespace

void GeneratorsSystemInstaller::InstallBindings(Container& container)
{
    container.Single<GeneratorsSystem, IGeneratorsSystem>();
}

} // namespace Velmora::Generators
