/*
 * Decides when a lesson may begin and when it is over without being played, by asking the game's
 * systems about levels, obstacles, workers, money and menus. Each question is a small component on
 * the lesson's object or below it, with its limits read through Describe. OstTutorialConditions
 * gathers them and wants a yes from all; ReadConditions uses some of the same components the other
 * way round, to tell what state of the game a lesson expects. Conditions remember no answers, so
 * each call looks at the game as it is now.
 */
#include "tutorial/tutorials/TutorialConditions.h"

#include <algorithm>

#include "economy/currencies/CurrenciesPorts.h"
#include "economy/generators/GeneratorsUseCases.h"
#include "economy/pickups/PickupsPorts.h"
#include "economy/wheelbarrows/WheelbarrowsPorts.h"
#include "economy/workers/WorkersPorts.h"
#include "economy/workers/WorkersUseCases.h"
#include "engine/base/Container.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "kernel/enums/Enums.h"
#include "monetization/chests/ChestsPorts.h"
#include "tutorial/tutorials/TutorialController.h"
#include "tutorial/tutorials/TutorialsPorts.h"
#include "ui/framework/MenuController.h"
#include "ui/framework/MenuView.h"
#include "ui/shell/OstUISystem.h"
#include "world/checkpoints/CheckpointsUseCases.h"
#include "world/levels/LevelsPorts.h"
#include "world/obstacles/ObstaclesPorts.h"

namespace Velmora::Tutorials {
namespace {

using Generators::GeneratorState;
using Obstacles::ObstacleState;

/// What conditions ask about.
class Asking : public Component {
public:
    // Every condition gets all the systems, whichever it uses, so a new one needs no injection of
    // its own. One that overrides this has to call it, or its pointers stay null.
    void Inject(Container& container) override
    {
        container.Fill(_levelsSystem, _obstaclesSystem, _generatorsSystem, _workersSystem, _pickupsSystem,
                       _wheelbarrowsSystem, _currenciesSystem, _tutorialsSystem, _uiSystem,
                       _generatorsUseCases, _workersShedUseCases, _checkpointsUseCases, _workersUseCases,
                       _freeChestsSystem);
    }

protected:
    int Level() const { return _levelsSystem->Model().CurrentLevel; }
    // Only the topmost menu counts: one that lies open beneath another gives false, and so does
    // having none open.
    bool IsOnTop(const std::string& menuId) const
    {
        const UI::MenuController* top = _uiSystem->TopMostMenu();
        return top && top->Id() == menuId;
    }
    // The type is compared first, so the test sees only models of that type. One match is enough,
    // and a level without such obstacles gives false.
    template <class Test>
    bool IsAnyObstacle(eObstacleType type, const Test& test) const
    {
        const auto& obstacles = _obstaclesSystem->Obstacles();
        return std::any_of(obstacles.begin(), obstacles.end(), [&](const auto* obstacle) {
            return obstacle->Model().StaticModel->Type == type && test(obstacle->Model());
        });
    }
    // Counts apartments in exactly this state; other generators and other states don't add to it.
    int CountApartments(GeneratorState state) const
    {
        const auto& generators = _generatorsSystem->Generators();
        return static_cast<int>(
            std::count_if(generators.begin(), generators.end(), [&](const auto* generator) {
                return generator->Model().StaticModel->Type == eGeneratorType::APARTMENT &&
                       generator->Model().State() == state;
            }));
    }

    Levels::ILevelsSystem* _levelsSystem = nullptr;
    Obstacles::IObstaclesSystem* _obstaclesSystem = nullptr;
    Generators::IGeneratorsSystem* _generatorsSystem = nullptr;
    Workers::IWorkersSystem* _workersSystem = nullptr;
    Pickups::IPickupsSystem* _pickupsSystem = nullptr;
    Wheelbarrows::IWheelbarrowsSystem* _wheelbarrowsSystem = nullptr;
    Currencies::ICurrenciesSystem* _currenciesSystem = nullptr;
    ITutorialsSystem* _tutorialsSystem = nullptr;
    UI::OstUISystem* _uiSystem = nullptr;
    Generators::GeneratorsUseCases* _generatorsUseCases = nullptr;
    Generators::WorkersShedUseCases* _workersShedUseCases = nullptr;
    Checkpoints::CheckpointsUseCases* _checkpointsUseCases = nullptr;
    Workers::WorkersUseCases* _workersUseCases = nullptr;
    GachaChests::IFreeGachaChestsSystem* _freeChestsSystem = nullptr;
};

// A base of its own, apart from that for completing, so that the search below a lesson can gather
// each kind by type.
class BaseOstTutorialStartCondition : public Asking {
public:
    virtual bool ShouldStart() = 0;
};

class BaseOstTutorialAutoCompleteCondition : public Asking {
public:
    virtual bool ShouldAutoComplete() = 0;
};

// ---- when a lesson begins

class ApartmentActiveStartCondition : public BaseOstTutorialStartCondition {
    // Asks the obstacle, not the generator: it holds as soon as one obstacle of the apartment type
    // is destroyed.
    bool ShouldStart() override
    {
        return IsAnyObstacle(eObstacleType::APARTMENT,
                             [](const auto& apartment) { return apartment.IsDestroyed(); });
    }
};

class ApartmentAmountActivatedStartCondition : public BaseOstTutorialStartCondition {
    void Describe(Fields& fields) override
    {
        fields("_apartmentsAmountActivated", _apartmentsAmountActivated);
    }
    bool ShouldStart() override
    {
        // At least one is needed even if the field is left at 0, as any count would satisfy a
        // limit of 0. With 3 it takes three unlocked apartments.
        return CountApartments(GeneratorState::UNLOCKED) >= std::max(1, _apartmentsAmountActivated);
    }
    int _apartmentsAmountActivated = 0;
};

class AllApartmentActivatedStartCondition : public BaseOstTutorialStartCondition {
    // Counts what is still locked instead of comparing with a total, so it also holds where there
    // are no apartments.
    bool ShouldStart() override { return CountApartments(GeneratorState::LOCKED) == 0; }
};

/// Whoever waits long enough has the house full of free workers, and no button to hire more.
class CanHireWorkerStartCondition : public BaseOstTutorialStartCondition {
    bool ShouldStart() override { return _workersUseCases->CanPurchaseWorker(); }
};

class CanLevelUpWorkbenchStartCondition : public BaseOstTutorialStartCondition {
    bool ShouldStart() override
    {
        const Generators::IGeneratorController* shed = _workersShedUseCases->WorkersShed();
        // Without a shed the answer is no, and its model isn't touched.
        return shed && _generatorsUseCases->CanLevelUp(shed->Model().Id);
    }
};

class CanMergerWorkersStartCondition : public BaseOstTutorialStartCondition {
    void Describe(Fields& fields) override { fields("_workerLevel", _workerLevel); }
    bool ShouldStart() override
    {
        const auto& workers = _workersSystem->Workers();
        // Two of exactly this level are needed, not two at or above it. For level 1, a crew of
        // levels 1, 1 and 2 will do, while 1, 2 and 3 won't.
        return std::count_if(workers.begin(), workers.end(), [this](const auto* worker) {
                   return worker->Model().Level == _workerLevel;
               }) >= 2;
    }
    int _workerLevel = 0;
};

class CheckpointActivatedStartCondition : public BaseOstTutorialStartCondition {
    // One destroyed checkpoint is enough, whatever state the others are in.
    bool ShouldStart() override
    {
        return IsAnyObstacle(eObstacleType::CHECKPOINT,
                             [](const auto& checkpoint) { return checkpoint.IsDestroyed(); });
    }
};

class CurrencyAmountTutorialStartCondition : public BaseOstTutorialStartCondition {
public:
    // The amount counts as money only if the condition asks for that resource; for another it
    // gives 0, so ReadConditions doesn't take it for money.
    double Money() const { return _currencyId == eResource::MONEY ? _amount : 0; }

private:
    void Describe(Fields& fields) override { fields("_currencyId", _currencyId)("_amount", _amount); }
    bool ShouldStart() override { return _currenciesSystem->HasEnough(ToStaticId(_currencyId), _amount); }
    eResource _currencyId = eResource::MONEY;
    float _amount = 0;
};

class CurrentLevelStartCondition : public BaseOstTutorialStartCondition {
public:
    int RequiredLevel() const { return _level; }

private:
    void Describe(Fields& fields) override { fields("_level", _level); }
    // Equal, not at least: a lesson for level 2 doesn't begin on level 3 if it was missed.
    bool ShouldStart() override { return Level() == _level; }
    int _level = 0;
};

class HasPickupStartCondition : public BaseOstTutorialStartCondition {
    void Describe(Fields& fields) override { fields("_pickupType", _pickupType); }
    bool ShouldStart() override
    {
        const auto& pickups = _pickupsSystem->Pickups();
        // One pickup of the type is enough; how many there are doesn't matter.
        return std::any_of(pickups.begin(), pickups.end(),
                           [this](const auto* pickup) { return pickup->Model().Type == _pickupType; });
    }
    ePickup _pickupType = ePickup::NONE;
};

/// Whoever was lost in the lesson before may have none yet.
class HasWheelbarrowStartCondition : public BaseOstTutorialStartCondition {
    bool ShouldStart() override { return !_wheelbarrowsSystem->Wheelbarrows().empty(); }
};

class LevelCompletedStartCondition : public BaseOstTutorialStartCondition {
    bool ShouldStart() override
    {
        // Looks for the finished state here, where the apartment and checkpoint conditions ask
        // whether the obstacle is destroyed.
        return IsAnyObstacle(eObstacleType::END_LEVEL,
                             [](const auto& lift) { return lift.State == ObstacleState::Finished; });
    }
};

class ObstacleStandsStartCondition : public BaseOstTutorialStartCondition {
public:
    const std::string& Obstacle() const { return _obstacleId; }

private:
    void Describe(Fields& fields) override { fields("_obstacleId", _obstacleId); }
    bool ShouldStart() override
    {
        // Finds one obstacle by its own id. An unknown id gives no, so the lesson waits rather
        // than fails.
        const Obstacles::IObstacleController* obstacle = _obstaclesSystem->Find(_obstacleId);
        return obstacle && obstacle->Model().IsActive();
    }
    std::string _obstacleId;
};

class ObstacleStateStartCondition : public BaseOstTutorialStartCondition {
    void Describe(Fields& fields) override
    {
        fields("_obstacleStaticId", _obstacleStaticId)("_targetState", _targetState);
    }
    bool ShouldStart() override
    {
        const auto& obstacles = _obstaclesSystem->Obstacles();
        return std::any_of(obstacles.begin(), obstacles.end(), [this](const auto* obstacle) {
            // Compares the id of the static model, which several obstacles may share; one of them
            // in the wanted state is enough. The state has to match exactly.
            return obstacle->Model().StaticModel->Id == _obstacleStaticId &&
                   obstacle->Model().State == _targetState;
        });
    }
    std::string _obstacleStaticId;
    ObstacleState _targetState = ObstacleState::Active;
};

class SpecificMenuTutorialStartCondition : public BaseOstTutorialStartCondition {
public:
    const std::string& Menu() const { return _menuId; }

private:
    void Describe(Fields& fields) override { fields("_menuId", _menuId); }
    // The menu has to be on top, and OstTutorialConditions asks only once that menu has stopped
    // moving.
    bool ShouldStart() override { return IsOnTop(_menuId); }
    std::string _menuId;
};

class TutorialCompletedStartCondition : public BaseOstTutorialStartCondition {
public:
    const std::string& Lesson() const { return _tutorialId; }

private:
    void Describe(Fields& fields) override { fields("_tutorialId", _tutorialId); }
    // Chains lessons: this one can't begin until the named one is completed.
    bool ShouldStart() override { return _tutorialsSystem->IsTutorialCompleted(_tutorialId); }
    std::string _tutorialId;
};

class WorkersWorkingAtCheckpointStartCondition : public BaseOstTutorialStartCondition {
    // Told from the damage, not from the workers: a checkpoint with 90 of 100 health counts, even
    // if nobody works there at the moment.
    bool ShouldStart() override
    {
        return IsAnyObstacle(eObstacleType::CHECKPOINT, [](const auto& checkpoint) {
            return checkpoint.CurrentHealth < checkpoint.Health();
        });
    }
};

// ---- when it is over by itself

class LevelCompletedAutoCompleteCondition : public BaseOstTutorialAutoCompleteCondition {
public:
    const std::string& Menu() const { return _menuId; }
    // Either is enough. With _level 2 it holds from level 3 on, and before that only while the
    // menu is on top.
    bool ShouldAutoComplete() override { return Level() > _level || IsOnTop(_menuId); }

private:
    // The two conditions derived from this one don't override it, so they read the same two
    // fields.
    void Describe(Fields& fields) override { fields("_level", _level)("_menuId", _menuId); }
    int _level = 0;
    /// Which the lesson would show: whoever has found it alone needs none.
    std::string _menuId;
};

/// Or some tenant has the keys of his home.
class ApartmentAutomatedAutoCompleteCondition : public LevelCompletedAutoCompleteCondition {
    bool ShouldAutoComplete() override
    {
        // The inherited answer comes first; the generators are searched only if level and menu say
        // no.
        return LevelCompletedAutoCompleteCondition::ShouldAutoComplete() ||
               std::ranges::any_of(_generatorsSystem->Generators(), [](const auto* generator) {
                   return generator->Model().StaticModel->Type == eGeneratorType::APARTMENT &&
                          generator->Model().IsAutomated;
               });
    }
};

/// Or the player has opened the free chest that waits for him from the start.
class FreeChestOpenedAutoCompleteCondition : public LevelCompletedAutoCompleteCondition {
    bool ShouldAutoComplete() override
    {
        // Adds a third way to be over, besides the level and the menu.
        return LevelCompletedAutoCompleteCondition::ShouldAutoComplete() || _freeChestsSystem->WasAnyOpened();
    }
};

class ShedRaisedAutoCompleteCondition : public BaseOstTutorialAutoCompleteCondition {
    bool ShouldAutoComplete() override
    {
        const Generators::IGeneratorController* shed = _workersShedUseCases->WorkersShed();
        // Holds from level 2 up. Without a shed the lesson isn't over.
        return shed && shed->Model().Level > 1;
    }
};

class NumWorkersCondition : public BaseOstTutorialAutoCompleteCondition {
public:
    int Workers() const { return numWorkers; }

private:
    void Describe(Fields& fields) override { fields("numWorkers", numWorkers); }
    bool ShouldAutoComplete() override
    {
        // At least so many, so a crew that has outgrown the number still counts. ReadConditions
        // relies on this limit when it works out the crew a lesson begins with.
        return static_cast<int>(_workersSystem->Workers().size()) >= numWorkers;
    }
    int numWorkers = 0;
};

class WorkerHiredAutoCompleteCondition : public BaseOstTutorialAutoCompleteCondition {
    // Asks the running index, not the size of the crew as NumWorkersCondition does.
    bool ShouldAutoComplete() override { return _workersSystem->CurrentWorkerIndex() > 0; }
};

class TutorialSecondWorkerAutoCompleteCondition : public BaseOstTutorialAutoCompleteCondition {
    bool ShouldAutoComplete() override
    {
        // The pickup lesson is needed in both cases. On level 1 there must also be a pickup at
        // hand; from level 2 on the completed lesson is enough.
        return _tutorialsSystem->IsTutorialCompleted("TUTORIAL_PICKUP") &&
               (Level() > 1 || !_pickupsSystem->Pickups().empty());
    }
};

class TutorialWheelbarrowsAutoCompleteCondition : public BaseOstTutorialAutoCompleteCondition {
    void Describe(Fields& fields) override { fields("level", level)("numWheelbarrows", numWheelbarrows); }
    bool ShouldAutoComplete() override
    {
        const auto count = static_cast<int>(_wheelbarrowsSystem->Wheelbarrows().size());
        // Being past the level is enough by itself; otherwise both the checkpoint and the number
        // are needed. With level 1 and two wheelbarrows wanted, a player on level 1 who has two
        // but no unlocked checkpoint isn't done, while one on level 2 is done even with none.
        return Level() > level ||
               (_checkpointsUseCases->CheckpointsUnlocked() > 0 && count >= numWheelbarrows);
    }
    int level = 0;
    int numWheelbarrows = 0;
};

// ---- all of them together

class DefaultTutorialCondition : public TutorialConditions {
    bool ShouldStart() override { return true; }
    bool ShouldBeCompleted() override { return false; }
};

/// A lesson begins when all conditions on its object and below hold, and nothing is in motion.
class OstTutorialConditions : public TutorialConditions {
public:
    void Inject(Container& container) override { container.Fill(_uiSystem, _levelsSystem); }
    bool ShouldStart() override
    {
        const UI::MenuController* top = _uiSystem->TopMostMenu();
        // Checked before the conditions, so they aren't asked while a menu moves or no level is
        // active. Having no menu open is no hindrance.
        if (_uiSystem->IsTransitioning() || (top && top->View().IsTransitioning()) ||
            !_levelsSystem->IsLevelActive()) {
            return false;
        }
        const auto conditions = Object().GetAllBelow<BaseOstTutorialStartCondition>();
        // For an empty list this is true, so a lesson without start conditions begins as soon as
        // all is still.
        return std::all_of(conditions.begin(), conditions.end(),
                           [](auto* condition) { return condition->ShouldStart(); });
    }
    bool ShouldBeCompleted() override
    {
        const auto conditions = Object().GetAllBelow<BaseOstTutorialAutoCompleteCondition>();
        // The check for an empty list is needed here: all_of gives true for one, and a lesson
        // without such conditions would be over before it began. Unlike the start, this doesn't
        // wait for menus to come to rest.
        return !conditions.empty() && std::all_of(conditions.begin(), conditions.end(), [](auto* condition) {
            return condition->ShouldAutoComplete();
        });
    }

private:
    UI::OstUISystem* _uiSystem = nullptr;
    Levels::ILevelsSystem* _levelsSystem = nullptr;
};

} // namespace

// Reads what the conditions demand without asking whether it holds, so no system is needed and
// nothing has to be injected. Level, money and crew come from one condition each, while menus,
// lessons and obstacles are gathered from all that are found. What no condition names keeps the
// default of LessonState. Inactive objects are included throughout, so a lesson can be read while
// it is switched off.
LessonState ReadConditions(const SceneObject& lesson)
{
    LessonState state;
    if (const auto* level = lesson.GetBelow<CurrentLevelStartCondition>(Include::Inactive)) {
        state.level = level->RequiredLevel();
    }
    if (const auto* money = lesson.GetBelow<CurrencyAmountTutorialStartCondition>(Include::Inactive)) {
        state.money = money->Money();
    }
    if (const auto* crew = lesson.GetBelow<NumWorkersCondition>(Include::Inactive)) {
        // With numWorkers 3 this gives 2, the largest crew for which NumWorkersCondition still
        // says no.
        state.workers = crew->Workers() - 1; // one more, and the lesson is over
    }
    for (const auto* menu : lesson.GetAllBelow<SpecificMenuTutorialStartCondition>(Include::Inactive)) {
        state.menus.push_back(menu->Menu());
    }
    // Finds the conditions for apartments and free chests as well, since they derive from this
    // type. Their menus join those of the start conditions in one list.
    for (const auto* over : lesson.GetAllBelow<LevelCompletedAutoCompleteCondition>(Include::Inactive)) {
        // A condition may go by the level alone and name no menu; then there is nothing to add.
        if (!over->Menu().empty()) {
            state.menus.push_back(over->Menu());
        }
    }
    for (const auto* before : lesson.GetAllBelow<TutorialCompletedStartCondition>(Include::Inactive)) {
        state.lessons.push_back(before->Lesson());
    }
    // Takes only the conditions that name one obstacle by its own id; those that go by a static id
    // and a state are not read here.
    for (const auto* standing : lesson.GetAllBelow<ObstacleStandsStartCondition>(Include::Inactive)) {
        state.obstacles.push_back(standing->Obstacle());
    }
    return state;
}

// The classes live in an unnamed namespace, so this is the only way for the outside to get at
// them, and a new condition has to be added here. The bases with pure virtual methods are left
// out, as no object can be made of them.
void AddConditionsTypes(Types& types)
{
    types.Add<DefaultTutorialCondition, OstTutorialConditions>();
    types.Add<AllApartmentActivatedStartCondition, ApartmentActiveStartCondition,
              ApartmentAmountActivatedStartCondition, CanHireWorkerStartCondition,
              CanLevelUpWorkbenchStartCondition, CanMergerWorkersStartCondition,
              CheckpointActivatedStartCondition, CurrencyAmountTutorialStartCondition,
              CurrentLevelStartCondition, HasPickupStartCondition, HasWheelbarrowStartCondition,
              LevelCompletedStartCondition, ObstacleStandsStartCondition, ObstacleStateStartCondition,
              SpecificMenuTutorialStartCondition, TutorialCompletedStartCondition,
              WorkersWorkingAtCheckpointStartCondition>();
    types.Add<ApartmentAutomatedAutoCompleteCondition, FreeChestOpenedAutoCompleteCondition,
              LevelCompletedAutoCompleteCondition, NumWorkersCondition, ShedRaisedAutoCompleteCondition,
              TutorialSecondWorkerAutoCompleteCondition, TutorialWheelbarrowsAutoCompleteCondition,
              WorkerHiredAutoCompleteCondition>();
}

} // namespace Velmora::Tutorials
