/*
 * Carries out what the player does with generators: levelling up, claiming, automating and
 * unlocking, plus placing the workers' shed on the grid. GeneratorsUseCases keeps nothing but its
 * injected pointers and looks generators up afresh on each call; LevelUpGenerator and Automate run
 * the matching check before they act. WorkersShedUseCases does keep state, the last place where
 * the shed was put, and changes it only through PutAt.
 */
#include "economy/generators/GeneratorsUseCases.h"

#include <fmt/format.h>

#include <algorithm>

#include "data/globals/GlobalsPorts.h"
#include "data/save/SavePorts.h"
#include "economy/cards/CardsPorts.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "monetization/chests/ChestsPorts.h"
#include "tutorial/hint/PointerHintPorts.h"
#include "world/grid/GridPorts.h"
#include "world/levels/LevelsPorts.h"

namespace Velmora::Generators {

// Walks the steps until one lies above the level. With steps 10 and 25, level 12 gives 2 done of
// 15, and level 10 already counts as 0 of 15. Past the last step its size comes back as full, so
// level 30 gives 15 of 15; without any steps the result is the default, 0 of 1.
StepProgress GetCurrentMultiplierStepProgress(const GeneratorModel& generator)
{
    int previous = 0, size = 0;
    for (const int step : generator.StaticModel->MultiplierSteps) {
        // Zero, repeated or descending entries are skipped, which keeps every size positive.
        if (step <= previous) {
            continue;
        }
        size = step - previous;
        if (generator.Level < step) {
            return {size, generator.Level - previous};
        }
        previous = step;
    }
    return size > 0 ? StepProgress{size, size} : StepProgress{};
}

// The maximum level cuts the way short: with 13 levels to the next step but only 8 left to the
// maximum, the answer is 8.
int GetLevelsUntilNextStep(const GeneratorModel& generator)
{
    const StepProgress progress = GetCurrentMultiplierStepProgress(generator);
    const int room = generator.StaticModel->MaxLevel - generator.Level;
    return std::max(0, std::min(progress.stepSize - progress.levelsDone, room));
}

void GeneratorsUseCases::Inject(Container& container)
{
    container.Fill(_cardsSystem, _currenciesSystem, _gachaChests, _generatorsSystem, _pointerHintSystem,
                   _globalsSystem, _levelsSystem, _saveService);
}

// Counts the levels that the money covers, up to the next step or, past the last one, up to the
// maximum. With 3 levels allowed at 10, 12 and 15 and 25 money, it stops after two: 22 fits, 37
// does not. If not even one is affordable it still returns one level and its price, so callers
// must compare the cost themselves, as CanLevelUp does.
LevelsToUp GeneratorsUseCases::GetLevelsToUpForGenerator(const std::string& id) const
{
    const IGeneratorController* generator = _generatorsSystem->Find(id);
    if (!generator) {
        return {};
    }
    const GeneratorModel& model = generator->Model();
    const int untilStep = GetLevelsUntilNextStep(model);
    const int allowed = untilStep > 0 ? untilStep : model.StaticModel->MaxLevel - model.Level;
    if (allowed < 1) {
        return {0, model.GetLevelUpCost(model.Level)};
    }
    const double money = _currenciesSystem->GetAmount("money");
    LevelsToUp affordable;
    while (affordable.levels < allowed) {
        const double cost = affordable.cost + model.GetLevelUpCost(model.Level + affordable.levels);
        if (cost > money) {
            break;
        }
        affordable = {affordable.levels + 1, cost};
    }
    return affordable.levels > 0 ? affordable : LevelsToUp{1, model.GetLevelUpCost(model.Level)};
}

bool GeneratorsUseCases::CanLevelUp(const std::string& generatorId) const
{
    const LevelsToUp next = GetLevelsToUpForGenerator(generatorId);
    return next.levels > 0 && _currenciesSystem->HasEnough("money", next.cost);
}

void GeneratorsUseCases::LevelUpGenerator(const std::string& generatorId)
{
    if (!CanLevelUp(generatorId)) {
        return;
    }
    const LevelsToUp next = GetLevelsToUpForGenerator(generatorId);
    const eGeneratorType type = _generatorsSystem->Find(generatorId)->Model().StaticModel->Type;
    // The count is fixed before the money is spent; worked out again in the callback, it would be
    // based on what is left. The generator is looked up by id there, so no pointer has to last
    // until then.
    const Callback<void()> onSuccess([this, generatorId, levels = next.levels] {
        _pointerHintSystem->CheckCurrentHintAvailabilty();
        _generatorsSystem->Find(generatorId)->LevelUp(levels);
    });
    _currenciesSystem->Spend("money", next.cost, {EnumText(type), generatorId, "GENERATOR_LEVEL_UP"},
                             onSuccess);
    _pointerHintSystem->OnActionPerformed(PointerHint::eContextualPointerHintActionId::UpgradeGenerator);
}

void GeneratorsUseCases::ClaimGenerator(const std::string& generatorId)
{
    if (IGeneratorController* generator = _generatorsSystem->Find(generatorId)) {
        generator->ClaimGeneration();
    }
}

const Cards::CardModel* GeneratorsUseCases::FindPrimaryCard(const IGeneratorController* generator) const
{
    const Cards::ICardController* card =
        generator ? _cardsSystem->Find(generator->Model().StaticModel->PrimaryCard) : nullptr;
    return card ? &card->Model() : nullptr;
}

bool GeneratorsUseCases::CanAutomate(const std::string& generatorId) const
{
    const IGeneratorController* generator = _generatorsSystem->Find(generatorId);
    const Cards::CardModel* card = FindPrimaryCard(generator);
    return card && card->Level >= generator->Model().StaticModel->AutomationLevel;
}

bool GeneratorsUseCases::CouldAutomate(const std::string& generatorId) const
{
    const IGeneratorController* generator = _generatorsSystem->Find(generatorId);
    const Cards::CardModel* card = FindPrimaryCard(generator);
    if (!card) {
        return false;
    }
    int fragments = 0;
    double blueprints = 0;
    // Sums the levels still missing: a card at 2 that needs 4 has to cover 3 and 4. When the card
    // is high enough already, the loop doesn't run and both sums stay 0.
    for (int level = card->Level + 1; level <= generator->Model().StaticModel->AutomationLevel; ++level) {
        fragments += card->GetFragmentsToLevelUp(level);
        blueprints += card->GetBlueprintToLevelUp(level);
    }
    return card->Fragments >= fragments && _currenciesSystem->HasEnough("blueprints", blueprints);
}

void GeneratorsUseCases::Automate(const std::string& generatorId)
{
    if (CanAutomate(generatorId)) {
        ClaimGenerator(generatorId); // from now on nobody collects what lies there
        _generatorsSystem->Find(generatorId)->Automate();
    }
}

// Each generator adds its yield divided by its duration, both with bonuses, so 30 every 2 seconds
// counts as 15; those at level 0 or not automated add nothing.
float GeneratorsUseCases::GetGeneratorsProfitsPerSecond() const
{
    float profits = 0;
    for (const IGeneratorController* generator : _generatorsSystem->Generators()) {
        if (generator->Model().Level > 0 && generator->Model().IsAutomated) {
            profits += static_cast<float>(generator->GetGenerationWithBonuses()) /
                       generator->GetGenerationDurationWithBonuses();
        }
    }
    return profits;
}

void GeneratorsUseCases::UnlockGeneratorAtPosition(Vec2Int coordinates, Callback<void()> onComplete)
{
    const IGeneratorController* generator = _generatorsSystem->Find(coordinates);
    if (!generator) {
        return;
    }
    const std::string& id = generator->Model().Id;
    // The lambda holds its own copy of the id and looks the generator up again, so it copes with a
    // controller that is gone by the time the chest is opened.
    const Callback<void()> onOpened([this, id, onComplete] {
        // Saved half way, the apartment would be open for good and never earn.
        const Save::SaveScope scope(*_saveService);
        onComplete();
        if (IGeneratorController* unlocked = _generatorsSystem->Find(id)) {
            unlocked->LevelUp(1);
        }
    });
    _gachaChests->LaunchGachaChest({GetGeneratorGachaChest(generator->Model().StaticModel->Id),
                                    Rewards::eRewardsMenuType::CHEST_BACKGROUND, id},
                                   onOpened);
}

// A key for this building wins over the general one: in level 3 the shed would look for
// GACHA_CHEST_LEVEL_3_WORKERS_SHED first.
std::string GeneratorsUseCases::GetGeneratorGachaChest(const std::string& generatorStaticId) const
{
    const std::string key =
        fmt::format("GACHA_CHEST_LEVEL_{}_{}", _levelsSystem->Model().CurrentLevel, generatorStaticId);
    return _globalsSystem->GetString(_globalsSystem->HasKey(key) ? key : "GENERATOR_UNLOCK_CHEST_REWARD");
}

void WorkersShedUseCases::Inject(Container& container)
{
    container.Fill(_generatorsSystem, _gridSystem);
}

void WorkersShedUseCases::CreateWorkersShed()
{
    if (_gridSystem->CanAssignElement(basePosition, shedSize)) {
        PutAt(*_generatorsSystem->CreateGeneratorController("WORKERS_SHED", basePosition), basePosition);
    }
}

IGeneratorController* WorkersShedUseCases::WorkersShed() const
{
    const auto& generators = _generatorsSystem->Generators();
    const auto shed = std::ranges::find_if(generators, [](const IGeneratorController* generator) {
        return generator->Model().StaticModel->Type == eGeneratorType::WORKERS_SHED;
    });
    return shed == generators.end() ? nullptr : *shed;
}

void WorkersShedUseCases::MoveWorkerShed(int rows)
{
    IGeneratorController* shed = WorkersShed();
    if (!shed) {
        return;
    }
    // Counted from the first place and not from the current one: 2 rows give (1, 3), however often
    // it is asked.
    const Vec2Int wanted = basePosition + Vec2Int{0, rows};
    // Its own cells have to be free first: moved by one row, the 2 by 2 shed overlaps the place it
    // leaves.
    _gridSystem->ReleaseElement(shed->Model().Id, false);
    if (!PutAt(*shed, wanted)) {
        Log::Warning("The workers' shed can't move to ({}, {}): something stands there", wanted.x, wanted.y);
        PutAt(*shed, _position);
    }
}

// Returns before touching _position when the cells are taken, so MoveWorkerShed can still put the
// shed back there.
bool WorkersShedUseCases::PutAt(IGeneratorController& shed, Vec2Int coordinates)
{
    if (_gridSystem->AssignElement(shed.Model().Id, coordinates, shedSize).empty()) {
        return false;
    }
    _position = coordinates;
    shed.View()->GetSceneObject().SetPosition(_gridSystem->CurrentGrid()->Find(coordinates)->GetPosition());
    return true;
}

} // namespace Velmora::Generators
