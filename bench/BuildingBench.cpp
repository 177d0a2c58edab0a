/*
 * Measures what the game costs with a crowded building, with an ordinary one, and at its start.
 * FullBuilding fills a PlayedGame through the systems in its container, and the benchmarks then
 * run whole frames, draw only, or call a single system. Measure runs the loop where allocations
 * are of interest; other loops pause the timing around what an iteration has to prepare. Staging
 * comes before the loop, except where starting the game is itself the work.
 */
#include <benchmark/benchmark.h>

#include <string>

#include "Allocations.h"
#include "PlayedGame.h"
#include "app/ScriptedPlayer.h"
#include "data/tables/OstGameStaticModel.h"
#include "economy/generators/GeneratorsPorts.h"
#include "economy/pickups/PickupsPorts.h"
#include "economy/workers/WorkersPersistence.h"
#include "economy/workers/WorkersPorts.h"
#include "engine/Engine.h"
#include "engine/base/Container.h"
#include "engine/scene/Assets.h"
#include "engine/scene/Scenes.h"
#include "monetization/chests/ChestsPorts.h"
#include "monetization/timetravels/TimeTravelsPorts.h"
#include "monetization/wheel/SpinningWheelPersistence.h"
#include "monetization/wheel/SpinningWheelPorts.h"
#include "server/clock/ServerClockPorts.h"
#include "telemetry/gameevents/BiGameEventPorts.h"
#include "tutorial/textcommands/TextCommandPorts.h"
#include "tutorial/textcommands/TextProcessor.h"
#include "tutorial/textcommands/TxtCommandBase.h"
#include "tutorial/tutorials/TutorialController.h"
#include "tutorial/tutorials/TutorialsPorts.h"
#include "world/game/GameSystem.h"
#include "world/grid/GridPorts.h"
#include "world/obstacles/ObstaclesPersistence.h"
#include "world/obstacles/ObstaclesPorts.h"

namespace Velmora {
namespace {

/// 60 workers on 80 obstacles that never fall, 12 generators with rent to take, piles, and what waits for the
/// player: every kind of bubble shows.
class FullBuilding : public PlayedGame {
public:
    FullBuilding() : game(*engine->GetScenes().FindAny<Game::GameSystem>()), _container(Building())
    {
        // The order matters: AddWorkers sets its crew on the obstacles that AddObstacles has left.
        // The wait at the end lets the game run with all of it before anything is measured.
        AddObstacles();
        AddWorkers();
        AddGenerators();
        AddPickups();
        ScriptedPlayer(*engine).Wait(10);
    }

    Game::GameSystem& game;

private:
    /// Where the camera looks, whoever stands there already.
    void Place(SceneObject& object, std::size_t number)
    {
        // Six columns, and twelve rows from row 3 on, after which the places repeat. Number 66
        // lands in column 0, row 3 + 11 = 14; number 72 is back in column 0, row 3. The grid must
        // have these cells, as the result of Find is used unchecked.
        const int place = static_cast<int>(number);
        object.SetPosition(_container.Get<Grid::IGridSystem>()
                               .CurrentGrid()
                               ->Find({place % 6, 3 + place / 6 % 12})
                               ->GetPosition());
    }
    void AddObstacles()
    {
        auto& obstacles = _container.Get<Obstacles::IObstaclesSystem>();
        // The building's own make room for the workers, also above the barrier. Homes and the lift wait to be
        // claimed.
        for (Obstacles::IObstacleController* obstacle : std::vector(obstacles.Obstacles())) {
            const eObstacleType type = obstacle->Model().StaticModel->Type;
            if (type == eObstacleType::APARTMENT || type == eObstacleType::END_LEVEL) {
                obstacle->ApplyDamage(1e12);
            } else {
                obstacle->MarkAsDestroyed();
            }
        }
        // The bricks below take columns 0 to 79 of row 100, so column 80 keeps the checkpoint
        // apart from them.
        auto& checkpoint = obstacles.CreateObstacleController("checkpoint", 1, {80, 100});
        Place(checkpoint.View()->GetSceneObject(), 66);
        checkpoint.ApplyDamage(1e12);
        for (std::size_t i = 0; i < 80; ++i) {
            // Model and picture part ways here: the model gets a grid position of its own in row
            // 100, while Place moves only the scene object to where the camera looks. Several
            // bricks can thus share a place on the screen.
            auto& added = obstacles.CreateObstacleController("brick", 1, {static_cast<int>(i), 100});
            Place(added.View()->GetSceneObject(), i);
        }
        // Health is raised by way of the save: take the data, change it, and load it again. Only
        // active obstacles are changed, so the ones felled above, and the checkpoint with them,
        // are not given health again. With 1e12 the workers' blows do not bring a brick down while
        // the benchmark runs.
        Obstacles::ObstaclesSystemPersistentData worn = obstacles.GeneratePersistentData();
        for (Obstacles::ObstacleSaveModel& obstacle : worn.models) {
            if (obstacle.state == Obstacles::ObstacleState::Active) {
                obstacle.currentHealth = 1e12;
            }
        }
        obstacles.LoadPersistentData(worn);
    }
    void AddWorkers()
    {
        auto& workers = _container.Get<Workers::IWorkersSystem>();
        const auto& obstacles = _container.Get<Obstacles::IObstaclesSystem>().Obstacles();
        Workers::WorkersSystemPersistentData crew;
        for (int i = 0; i < 60; ++i) {
            // The numbers spread the crew out: worker 0 gets 1, 0 and 3, and worker 59 gets 10, 5
            // and 12.
            crew.models.push_back({"worker-" + std::to_string(i), 1 + i % 10, i % 6, 3 + i / 6, {}});
        }
        workers.LoadPersistentData(crew);
        // One obstacle for each worker, from the back of the list. The iterator is not checked
        // against the end, so there must be at least as many obstacles as workers; the 80 bricks
        // are enough for the crew of 60.
        auto obstacle = obstacles.rbegin();
        for (Workers::IWorkerController* worker : workers.Workers()) {
            worker->SetWorkingOn((*obstacle++)->Model().Id);
        }
    }
    void AddGenerators()
    {
        auto& generators = _container.Get<Generators::IGeneratorsSystem>();
        // Only what is missing up to 12 is added, and a building that has as many already gets
        // none. Steps of five spread the pictures: number 11 goes to place 55, which is column 1,
        // row 12.
        for (std::size_t i = generators.Generators().size(); i < 12; ++i) {
            auto* added = generators.CreateGeneratorController("APARTMENT_1", {static_cast<int>(i), 100});
            Place(added->View()->GetSceneObject(), i * 5);
        }
        for (Generators::IGeneratorController* generator : generators.Generators()) {
            // Generators that have a level already keep it.
            if (generator->Model().Level == 0) {
                generator->LevelUp(1);
            }
        }
    }

    void AddPickups()
    {
        auto& pickups = _container.Get<Pickups::IPickupsSystem>();
        for (int i = 0; i < 12; ++i) {
            // Two rows of six: piles 0 to 5 lie in row 4 and piles 6 to 11 in row 7. The amounts
            // run from 250 to 261.
            pickups.CreatePickup(ePickup::RESOURCE, "money", 250 + i, {i % 6, 4 + i / 6 * 3}, "");
        }
    }

    Container& _container;
};

/// Budget: 0.5 milliseconds, and no allocation in an ordinary frame. The average is about one, for it counts
/// what happens each second (payments, and whether something new is there) and the minute's save.
void FrameOfAFullBuilding(benchmark::State& state)
{
    const FullBuilding building;
    Measure(state, [&] { building.engine->RunFrame(); });
}
BENCHMARK(FrameOfAFullBuilding)->Unit(benchmark::kMicrosecond);

// Times Engine::Draw alone. Drawing within frames is switched off after the warm-up, so that
// RunFrame moves things on without drawing them, and the one picture of each iteration is made by
// the timed call.
void MeasureDrawing(benchmark::State& state, Engine& engine)
{
    // What comes back every few seconds is kept from then on.
    engine.SetDrawsFrames(true);
    ScriptedPlayer(engine).Wait(5);
    engine.SetDrawsFrames(false);
    for (auto _ : state) {
        state.PauseTiming();
        engine.RunFrame(); // all that moves is drawn anew
        state.ResumeTiming();
        engine.Draw();
    }
}

/// Budget: 4 milliseconds.
void DrawingAFullBuilding(benchmark::State& state)
{
    const FullBuilding building;
    MeasureDrawing(state, *building.engine);
}
BENCHMARK(DrawingAFullBuilding)->Unit(benchmark::kMillisecond);

/// The lower floors are homes, and four workers clear the next one. Budget: 0.8 milliseconds.
void DrawingAnOrdinaryBuilding(benchmark::State& state)
{
    const PlayedGame game;
    auto& workers = game.Building().Get<Workers::IWorkersSystem>();
    auto& obstacles = game.Building().Get<Obstacles::IObstaclesSystem>();
    int level = 0;
    // Felling and hiring happen during this walk, hence the copy of the list.
    for (Obstacles::IObstacleController* obstacle : std::vector(obstacles.Obstacles())) {
        // Everything below row 5 is felled. Of the rest, the first four obstacles in the list get
        // a worker each, with levels 1 to 4, and the others are left alone.
        if (obstacle->Model().GridPosition.y < 5) {
            obstacle->ApplyDamage(1e12);
        } else if (level < 4) {
            workers.CreateWorkerWithLevel(++level, {level, 5})->SetWorkingOn(obstacle->Model().Id);
        }
    }
    ScriptedPlayer(*game.engine).Wait(10);
    MeasureDrawing(state, *game.engine);
}
BENCHMARK(DrawingAnOrdinaryBuilding)->Unit(benchmark::kMillisecond);

/// Budget: 1 millisecond.
void OneTickOfADay(benchmark::State& state)
{
    const FullBuilding building;
    for (auto _ : state) {
        // 86,400 seconds are 24 hours. The same building is used throughout, so each iteration
        // goes on from the day before.
        building.game.Tick(86'400);
    }
}
BENCHMARK(OneTickOfADay)->Unit(benchmark::kMicrosecond);

/// Three workers fell what they stand at. Budget: 4 milliseconds.
void LeapOfADay(benchmark::State& state)
{
    const PlayedGame game;
    Container& building = game.Building();
    // The row is made before Initialize is called and before any leap is added under its name.
    building.Get<GameData::OstGameStaticModel>().timeTravels.Make("DAY").time_amount = 86'400;
    auto& leaps = building.Get<TimeTravels::ITimeTravelsSystem>();
    leaps.Initialize();
    auto& workers = building.Get<Workers::IWorkersSystem>();
    auto& obstacles = building.Get<Obstacles::IObstaclesSystem>();
    for (int x = 0; x < 3; ++x) {
        workers.CreateWorkerWithLevel(1, {x, 3});
    }
    const std::vector<Workers::IWorkerController*> crew = workers.Workers();
    int column = 0; // an obstacle is known by its place
    for (auto _ : state) {
        state.PauseTiming();
        // An iteration uses up one leap and may fell three bricks, so both are supplied anew,
        // outside the timing. The column is never reset: the first iteration takes 1, 2 and 3, the
        // second 4, 5 and 6, and no brick is given the place of an earlier one.
        leaps.Add("DAY", 1);
        for (Workers::IWorkerController* worker : crew) {
            worker->SetWorkingOn(obstacles.CreateObstacleController("brick", 1, {++column, 100}).Model().Id);
        }
        state.ResumeTiming();
        leaps.Use("DAY", nullptr);
    }
}
BENCHMARK(LeapOfADay)->Unit(benchmark::kMicrosecond);

/// While the next one is on its way. Budget: 2 microseconds, and no allocation.
void FreeChestsInAFrame(benchmark::State& state)
{
    const PlayedGame game;
    auto& chests = game.Building().Get<GachaChests::IFreeGachaChestsSystem>();
    // The step is tiny on purpose: a million ticks add up to one second, so the wait for the next
    // chest hardly gets shorter during the run.
    Measure(state, [&] { chests.Tick(1e-6f); });
}
BENCHMARK(FreeChestsInAFrame)->Unit(benchmark::kMicrosecond);
/// While turns for videos come back. Budget: 5 microseconds together with the free chests, and no allocation.
void WheelInAFrame(benchmark::State& state)
{
    const PlayedGame game;
    auto& wheel = game.Building().Get<SpinningWheel::ISpinningWheelSystem>();
    // The state starts from the server's present time, so that the wait has only just begun.
    const std::int32_t now = game.Building().Get<Server::ITimeProvider>().Time();
    wheel.LoadPersistentData({now, 0, now, true, "DEFAULT", {}});
    Measure(state, [&] { wheel.Tick(1.0f / 60); });
}
BENCHMARK(WheelInAFrame)->Unit(benchmark::kMicrosecond);

/// What a lesson adds to a frame while its hand waits for the player. Budget: 20 microseconds, and no
/// allocation.
void WaitingLesson(benchmark::State& state)
{
    const PlayedGame game;
    game.Building().Get<TextCommands::ITxtCommandEngine>().Launch(
        "CLICK HireWorkerButton UI/BUTTON/HireWorkerButton", {});
    // The script needs frames to get as far as showing its hand. The parts are collected only
    // after that, so that they include what it has made.
    ScriptedPlayer(*game.engine).Wait(2);
    std::vector<Component*> parts;
    for (const char* name : {"Tutorials", "Pointers", "Dialog"}) {
        const auto found = game.engine->GetScenes().Find(name)->GetAllBelow<Component>();
        parts.insert(parts.end(), found.begin(), found.end());
    }
    Measure(state, [&] {
        // The parts are updated by hand, without a frame of the engine, so that the figure holds
        // the lesson's share alone.
        for (Component* part : parts) {
            part->OnUpdate(1.0f / 60);
            part->OnLateUpdate(1.0f / 60);
        }
    });
}
BENCHMARK(WaitingLesson)->Unit(benchmark::kMicrosecond);

/// Every blow and every generator asks. Budget: no allocation.
void IsALessonDone(benchmark::State& state)
{
    const PlayedGame game;
    const auto& lessons = game.Building().Get<Tutorials::ITutorialsSystem>();
    Measure(state, [&] { benchmark::DoNotOptimize(lessons.IsTutorialCompleted("TUTORIAL_PICKUP")); });
}
BENCHMARK(IsALessonDone);

/// Nobody has learned anything yet. Budget: 200 microseconds.
void TryingAllLessonsInAFullBuilding(benchmark::State& state)
{
    const FullBuilding building;
    // The search through the scene is done once, ahead of the loop, and is not part of the figure.
    const auto lessons =
        building.engine->GetScenes().Find("Tutorials")->GetAllBelow<Tutorials::TutorialController>();
    Measure(state, [&] {
        for (const Tutorials::TutorialController* lesson : lessons) {
            // ShouldStart is asked only if the lesson need not be completed, so a completed one
            // costs a single question.
            benchmark::DoNotOptimize(lesson->ShouldBeCompleted() || lesson->ShouldStart());
        }
    });
}
BENCHMARK(TryingAllLessonsInAFullBuilding)->Unit(benchmark::kMicrosecond);

/// Budget: 1 millisecond.
void ReadingTheLongestScript(benchmark::State& state)
{
    // Takes the reader's complaints and drops them, so that reporting adds nothing to the time.
    struct NoErrors : TextCommands::IScriptErrors {
        void OnBadLine(int, const std::string&, const std::string&) override {}
        void OnUnreadable(int, const std::string&) override {}
    } errors;
    const PlayedGame game;
    Assets& content = game.engine->GetAssets();
    const auto macros = content.Load<TextAsset>("scripts/macros");
    std::string longest;
    for (const std::string& path : content.FilePathsBelow("scripts")) {
        const std::string text = content.ReadText(path);
        // The macros are left out of the choice, because they are joined to the chosen script
        // anyway. Of two texts with the same length the first one stays.
        longest = text.size() > longest.size() && !path.ends_with("macros.txt") ? text : longest;
    }
    TextCommands::TextProcessor reader(game.Building().Get<TextCommands::TxtCommandList>(), &game.Building());
    Measure(state, [&] {
        // Joining the macros to the script is part of the measured work, while loading both from
        // files is not.
        const auto lines = TextCommands::TextProcessor::Join(macros.get(), longest);
        benchmark::DoNotOptimize(reader.ProcessLines(lines, errors));
    });
}
BENCHMARK(ReadingTheLongestScript)->Unit(benchmark::kMicrosecond);
/// With 50 others waiting for the next call. Budget: 20 microseconds.
void NotingWhatThePlayerEarned(benchmark::State& state)
{
    const FullBuilding building;
    auto& player = building.engine->GetContainer().Get<GameEvents::IBiGameEvents>();
    const auto earn = [&player](int context) {
        player.EnqueueResourceEvent(GameEvents::eResourceEventType::EARN, 1, "money",
                                    {std::to_string(context)});
    };
    for (int i = 0; i < 50; ++i) {
        earn(i);
    }
    for (auto _ : state) {
        // Context 49 is among those queued above, so the loop repeats an event that is already
        // known instead of bringing new contexts.
        earn(49);
    }
}
BENCHMARK(NotingWhatThePlayerEarned)->Unit(benchmark::kMicrosecond);

/// Budget: 1 second, of which the splash's own animations are not drawn here.
void FromTheStartToTheFirstTouch(benchmark::State& state)
{
    for (auto _ : state) {
        // The game lives for one iteration, so taking it down is in the time as well.
        const PlayedGame game;
        benchmark::DoNotOptimize(game.engine);
    }
}
BENCHMARK(FromTheStartToTheFirstTouch)->Unit(benchmark::kMillisecond)->Iterations(5);

} // namespace
} // namespace Velmora
