#pragma once

#include "economy/generators/GeneratorsPorts.h"
#include "engine/base/Tracked.h"

namespace Velmora::Generators {

/// What a generator needs of the game around it.
struct GeneratorNeighbours {
    IGeneratorsDataService* dataService = nullptr;
    IGeneratorsEventsEmitter* eventsEmitter = nullptr;
    IGeneratorsGenerationService* generationService = nullptr;
};

/// A generator: earns in cycles, by itself or one at a time.
class GeneratorController : public IGeneratorController {
public:
    GeneratorController(GeneratorModel model, const GeneratorNeighbours& neighbours, IGeneratorView& view);

    const GeneratorModel& Model() const override { return _model; }
    IGeneratorView* View() const override { return _view.Get(); }
    void LevelUp(int levels) override;
    void ClaimGeneration() override;
    double GetGenerationWithBonuses() const override;
    float GetGenerationDurationWithBonuses() const override;
    void Automate() override;

    void Tick(float deltaTime);
    /// What it earned; the caller pays it out.
    double SimulateTick(float deltaTime);
    void Load(int level, double amountStored, float timeElapsed, bool isAutomated);
    /// Takes the view along.
    void Dispose();

private:
    /// All cycles of that time at once, however many.
    double TakeWholeCycles(float deltaTime);
    void Celebrate(GeneratorMoment moment);

    GeneratorModel _model;
    const GeneratorNeighbours& _neighbours;
    Ref<IGeneratorView> _view;
};

} // namespace Velmora::Generators
