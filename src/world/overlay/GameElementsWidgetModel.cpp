/*
 * Filters the elements held by the game's systems down to those that should have a bubble right
 * now. Choose does this for nearly all lists: a query hands it a member vector, a source list and
 * a test, and the vector is rebuilt on the spot. The returned reference is to that member, so the
 * next call of the same query changes what an earlier caller still holds. WheelbarrowsDamage
 * builds on Wheelbarrows and so renews that list too. Inject must run first, because the system
 * pointers start as null.
 */
#include "world/overlay/GameElementsWidgetModel.h"

#include "economy/generators/GeneratorsPorts.h"
#include "economy/pickups/PickupsPorts.h"
#include "economy/wheelbarrows/WheelbarrowsPorts.h"
#include "economy/workers/WorkersPorts.h"
#include "engine/base/Container.h"
#include "world/crane/CranePorts.h"
#include "world/crane/CranesUseCases.h"
#include "world/obstacles/ObstaclesPorts.h"

namespace Velmora::Overlay {
namespace {

/// Those that are seen and pass the test, in memory that was needed before.
template <class T, class Test>
const std::vector<const T*>& Choose(std::vector<const T*>& chosen, const std::vector<T*>& all,
                                    const Test& test)
{
    // Clearing keeps the capacity, so a list that is rebuilt again and again allocates only when
    // it outgrows its largest size so far.
    chosen.clear();
    for (const T* element : all) {
        // The view is checked before the test runs, so a test may dereference View() without a
        // check of its own, as the one in Wheelbarrows does.
        if (element->View() && test(*element)) {
            chosen.push_back(element);
        }
    }
    return chosen;
}

eObstacleType TypeOf(const Obstacles::IObstacleController& obstacle)
{
    return obstacle.Model().StaticModel->Type;
}

} // namespace

// The id is that of the obstacle, not of the wheelbarrow. It needs obstacle to be set, which holds
// for the strikes that WheelbarrowsDamage lists but not for a default one.
const std::string& Strike::Id() const
{
    return obstacle->Model().Id;
}

Obstacles::IObstacleView* Strike::View() const
{
    return obstacle->View();
}

void GameElementsWidgetModel::Inject(Container& container)
{
    container.Fill(_cranesUseCases, _cranesSystem, _generatorsSystem, _obstaclesSystem, _pickupsSystem,
                   _wheelbarrowsSystem, _workersSystem);
}

const GameElementsWidgetModel::Elements<Generators::IGeneratorController>&
GameElementsWidgetModel::Generators()
{
    // Read once for the whole pass. While paused, the test fails for each generator and the list
    // comes back empty.
    const bool isPaused = _generatorsSystem->IsPaused();
    return Choose(_generators, _generatorsSystem->Generators(), [&](const auto& generator) {
        return !isPaused && generator.Model().State() == Generators::GeneratorState::UNLOCKED;
    });
}

const GameElementsWidgetModel::Elements<Generators::IGeneratorController>&
GameElementsWidgetModel::Apartments()
{
    // Takes the same source as Generators() but ignores the pause, so an open apartment stays
    // listed here while that list is empty.
    return Choose(_apartments, _generatorsSystem->Generators(), [](const auto& generator) {
        return generator.Model().StaticModel->Type == eGeneratorType::APARTMENT &&
               generator.Model().State() == Generators::GeneratorState::UNLOCKED;
    });
}

const GameElementsWidgetModel::Elements<Obstacles::IObstacleController>& GameElementsWidgetModel::Obstacles()
{
    return Choose(_obstacles, _obstaclesSystem->Obstacles(),
                  [](const auto& obstacle) { return obstacle.Model().IsActive(); });
}

const GameElementsWidgetModel::Elements<Obstacles::IObstacleController>&
GameElementsWidgetModel::FinishedObstacles()
{
    // Finished obstacles are divided by type: END_LEVEL goes to EndLevel(), BASIC appears in
    // neither list, and the remaining types land here.
    return Choose(_finishedObstacles, _obstaclesSystem->Obstacles(), [](const auto& obstacle) {
        return obstacle.Model().State == Obstacles::ObstacleState::Finished &&
               TypeOf(obstacle) != eObstacleType::BASIC && TypeOf(obstacle) != eObstacleType::END_LEVEL;
    });
}

const GameElementsWidgetModel::Elements<Obstacles::IObstacleController>& GameElementsWidgetModel::EndLevel()
{
    return Choose(_endLevel, _obstaclesSystem->Obstacles(), [](const auto& obstacle) {
        return obstacle.Model().State == Obstacles::ObstacleState::Finished &&
               TypeOf(obstacle) == eObstacleType::END_LEVEL;
    });
}

const GameElementsWidgetModel::Elements<Workers::IWorkerController>& GameElementsWidgetModel::Workers()
{
    return Choose(_workers, _workersSystem->Workers(), [](const auto&) { return true; });
}

const GameElementsWidgetModel::Elements<Pickups::IPickupController>& GameElementsWidgetModel::Pickups()
{
    return Choose(_pickups, _pickupsSystem->Pickups(), [](const auto&) { return true; });
}

const GameElementsWidgetModel::Elements<Wheelbarrows::IWheelbarrowController>&
GameElementsWidgetModel::Wheelbarrows()
{
    return Choose(_wheelbarrows, _wheelbarrowsSystem->Wheelbarrows(), [](const auto& wheelbarrow) {
        return wheelbarrow.View()->IsVisible() && !wheelbarrow.Disabled();
    });
}

// Stops at the first picked wheelbarrow even if it points at nothing, so the list has one entry or
// none. The entry is the address of the member _strike: the next call overwrites it, and a copied
// model's list would still point into the model it was copied from.
const GameElementsWidgetModel::Elements<Strike>& GameElementsWidgetModel::WheelbarrowsDamage()
{
    _wheelbarrowsDamage.clear();
    for (const Wheelbarrows::IWheelbarrowController* wheelbarrow : Wheelbarrows()) {
        if (wheelbarrow->View()->IsPicked()) {
            _strike = {wheelbarrow, _obstaclesSystem->Find(wheelbarrow->View()->PointedObstacle())};
            // Without an obstacle or its view the list stays empty, though _strike has already
            // been overwritten.
            if (_strike.obstacle && _strike.obstacle->View()) {
                _wheelbarrowsDamage.push_back(&_strike);
            }
            break;
        }
    }
    return _wheelbarrowsDamage;
}

const Cranes::ICraneController* GameElementsWidgetModel::Crane() const
{
    const Cranes::ICraneController* crane = _cranesSystem->Crane();
    // The order matters: the use cases are asked only when there is a crane with a view.
    return crane && crane->View() && _cranesUseCases->IsAvailable() ? crane : nullptr;
}

} // namespace Velmora::Overlay
