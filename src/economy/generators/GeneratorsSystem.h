/*
 * Declares the system that creates, ticks, saves and restores the generators of one level, with
 * lookups by id and by position passed on to its registry.
 */
#pragma once

#include "economy/generators/GeneratorController.h"
#include "kernel/elements/ControllerRegistry.h"

namespace Velmora {
class Container;
}

namespace Velmora::Generators {

/// Keeps the shed and the apartments of the level that is played, and lets them earn.
class GeneratorsSystem : public IGeneratorsSystem {
public:
    void Inject(Container& container);

    const std::vector<IGeneratorController*>& Generators() const override { return _generators.All(); }
    // Asked anew each time and kept nowhere here, so a pause takes effect on the next Tick.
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
    // Owns the controllers: Add takes each one over, so the pointers that Find and Generators hand
    // out are borrowed.
    ControllerRegistry<IGeneratorController, GeneratorController> _generators;
    GeneratorNeighbours _neighbours;
    IGeneratorsRepository* _repository = nullptr;
    IGeneratorViewService* _viewService = nullptr;
};

} // namespace Velmora::Generators
