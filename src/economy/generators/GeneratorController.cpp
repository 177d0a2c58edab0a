/*
 * Runs one generator, turning time into whole cycles of production. Tick pays an automated
 * generator's yield out at once, while a manual one stores a single yield until ClaimGeneration
 * collects it. GeneratorModel works out the plain yield and the level costs, and the data service
 * adds the bonuses to yield and duration. A level of 0 or less means locked, and LevelUp opens it.
 * News goes to the events emitter and, until Dispose drops it, to the view.
 */
#include "economy/generators/GeneratorController.h"

#include <fmt/format.h>

#include <cmath>
#include <utility>

#include "engine/scene/SceneObject.h"
#include "kernel/utils/Levels.h"

namespace Velmora::Generators {

std::string GeneratorModel::IdAt(Vec2Int coordinates)
{
    return fmt::format("GENERATOR_{}_{}", coordinates.x, coordinates.y);
}

double GeneratorModel::AmountToGenerate() const
{
    float multiplier = 1;
    int completed = 0;
    // The steps must ascend, as the loop stops at the first one above Level. With Amount 2, Level
    // 30, steps 10, 25 and 50 and multipliers 2 and 3, two steps are reached and the yield is 2 *
    // 30 * 2 * 3 = 360.
    for (const int step : StaticModel->MultiplierSteps) {
        if (step > Level) {
            break;
        }
        if (step > 0 && !StaticModel->MultiplierPerStep.empty()) {
            multiplier *= SafeGet(StaticModel->MultiplierPerStep, completed++);
        }
    }
    return StaticModel->Amount * Level * multiplier;
}

double GeneratorModel::GetLevelUpCost(int level) const
{
    // Level 1 costs the base itself. With a base of 10 and a growth of 1.5, level 3 costs 10 * 1.5
    // * 1.5 = 22.5.
    return StaticModel->LevelUpBaseCost *
           std::pow(static_cast<double>(StaticModel->LevelUpCostGrowth), level - 1);
}

GeneratorController::GeneratorController(GeneratorModel model, const GeneratorNeighbours& neighbours,
                                         IGeneratorView& view)
    : _model(std::move(model)), _neighbours(neighbours), _view(&view)
{
    view.SetState(_model.State());
    view.Initialize(_model.Id);
}

double GeneratorController::GetGenerationWithBonuses() const
{
    return _model.AmountToGenerate() * _neighbours.dataService->GetProfitsBonusMultiplier(*this);
}

float GeneratorController::GetGenerationDurationWithBonuses() const
{
    return _neighbours.dataService->GetGenerationDurationWithBonuses(
        _model.Id, static_cast<float>(_model.StaticModel->Duration));
}

void GeneratorController::Tick(float deltaTime)
{
    // A full one waits until it is claimed.
    if (_model.Level <= 0 || (!_model.IsAutomated && _model.AmountStored > 0)) {
        return;
    }
    // SimulateTick returns 0 both when no cycle ended and when a manual generator filled up, and
    // only a changed AmountStored tells the two apart.
    const double stored = _model.AmountStored;
    const double amount = SimulateTick(deltaTime);
    if (amount > 0) {
        _neighbours.generationService->Generate(*this, amount, false);
        Celebrate(GeneratorMoment::Paid);
        _neighbours.eventsEmitter->OnResourceGenerated(*this, amount);
    } else if (_model.AmountStored != stored) {
        _neighbours.eventsEmitter->OnResourceStored(*this, _model.AmountStored);
    }
}

double GeneratorController::SimulateTick(float deltaTime)
{
    const double cycles = _model.Level > 0 ? TakeWholeCycles(deltaTime) : 0;
    // However many cycles have passed, a manual generator stores one yield and loses the time left
    // over.
    if (cycles > 0 && !_model.IsAutomated) {
        _model.AmountStored = GetGenerationWithBonuses();
        _model.TimeElapsed = 0;
        return 0;
    }
    return cycles * GetGenerationWithBonuses();
}

double GeneratorController::TakeWholeCycles(float deltaTime)
{
    const double duration = GetGenerationDurationWithBonuses();
    const double elapsed = static_cast<double>(_model.TimeElapsed) + deltaTime;
    const double cycles = std::floor(elapsed / duration);
    // The remainder carries over into the next tick: 3 seconds elapsed plus 6 at a duration of 4
    // makes 2 cycles and leaves 1 second.
    _model.TimeElapsed = static_cast<float>(elapsed - cycles * duration);
    return cycles;
}

void GeneratorController::ClaimGeneration()
{
    // Emptied before anything is called, so a second claim from within Generate would find nothing
    // left to pay.
    const double amount = std::exchange(_model.AmountStored, 0);
    if (amount > 0) {
        _model.TimeElapsed = 0;
        _neighbours.generationService->Generate(*this, amount, true);
        _neighbours.eventsEmitter->OnResourceGenerated(*this, amount);
    }
}

void GeneratorController::LevelUp(int levels)
{
    const int previousLevel = _model.Level;
    _model.Level += levels;
    if (previousLevel <= 0) {
        if (_view) {
            _view->SetState(_model.State());
        }
        Celebrate(GeneratorMoment::Opened);
        _neighbours.eventsEmitter->OnGeneratorUnlocked(*this);
    } else {
        Celebrate(GeneratorMoment::LeveledUp);
    }
    // Raised for the first level too, after OnGeneratorUnlocked, with the new level already in the
    // model.
    _neighbours.eventsEmitter->OnGeneratorLevelUp(*this, previousLevel);
}

void GeneratorController::Celebrate(GeneratorMoment moment)
{
    if (_view) {
        _view->Celebrate(moment);
    }
}

void GeneratorController::Automate()
{
    // An amount stored earlier stays until it is claimed, because automated cycles are paid out
    // without touching AmountStored.
    _model.IsAutomated = true;
    _neighbours.eventsEmitter->OnGeneratorAutomated(*this);
}

void GeneratorController::Load(int level, double amountStored, float timeElapsed, bool isAutomated)
{
    // Restores the state without celebrating or reporting a level-up; just a stored amount is
    // announced.
    _model.Level = level;
    _model.AmountStored = amountStored;
    _model.TimeElapsed = timeElapsed;
    _model.IsAutomated = isAutomated;
    if (_view) {
        _view->SetState(_model.State());
    }
    if (amountStored > 0) {
        _neighbours.eventsEmitter->OnResourceStored(*this, amountStored);
    }
}

void GeneratorController::Dispose()
{
    if (_view) {
        _view->GetSceneObject().Destroy();
        // With the pointer null, a second Dispose does nothing and later calls skip the view.
        _view = nullptr;
    }
}

} // namespace Velmora::Generators
