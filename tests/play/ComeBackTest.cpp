/*
 * Checks that progress outlives restarts, saves the game cannot take, game data with gaps, and
 * leaving at awkward moments. HireAndBuild() makes a varied state; Progress() turns all that would
 * be saved into JSON, and Belongings() turns a selection into ten numbers, so that before and
 * after are compared as a whole. Misspell() lays altered tables into the server's folder and
 * MendTables() takes them away, both while no game is running. Where a test has to watch the
 * loading itself, it calls Load() and runs the frames on its own.
 */
#include <fmt/format.h>

#include "economy/cards/CardsPorts.h"
#include "economy/currencies/CurrenciesPersistence.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "economy/generators/GeneratorsPorts.h"
#include "economy/pickups/PickupsPorts.h"
#include "economy/pickups/PickupsUseCases.h"
#include "economy/workers/WorkersPorts.h"
#include "engine/files/Files.h"
#include "engine/files/Json.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/world/Camera.h"
#include "monetization/timetravels/TimeTravelsPorts.h"
#include "monetization/wheel/SpinningWheelPorts.h"
#include "support/GameTest.h"
#include "support/ServerTest.h"
#include "world/game/GameSystem.h"
#include "world/levels/LevelsPorts.h"
#include "world/obstacles/ObstaclesPorts.h"
#include "world/persistence/SavedParts.h"

namespace Velmora::Save {
namespace {

/// Something that is given over several frames, up to the end of the scene.
class LongDeed : public Component {
public:
    // As long as this holds a value the deed is unfinished, and a save asked for meanwhile must
    // not bring half of it into the next start.
    std::optional<SaveScope> scope;
    // Lets go with the end of the scene; without a scope reset() does nothing.
    void OnDestroyed() override { scope.reset(); }
};

class ComeBackTest : public GameTest {
protected:
    void HireAndBuild()
    {
        auto& workers = Get<Workers::IWorkersSystem>();
        // One worker at an obstacle and four idle ones of levels 2 to 5: the five that later tests
        // count.
        workers.CreateWorkerWithLevel(1, {2, 5})->SetWorkingOn("OBSTACLE_2_6");
        for (int i = 1; i < 5; ++i) {
            workers.CreateWorkerWithLevel(1 + i, {i, 3});
        }
        Get<Currencies::ICurrenciesSystem>().Add("blueprints", 7, {});
        // The fraction is on purpose a part of the state: it has to come back as 12.5.
        Get<Pickups::IPickupsSystem>().CreatePickup(ePickup::RESOURCE, "money", 12.5, {3, 5}, "");
        Get<Generators::IGeneratorsSystem>().Generators()[0]->LevelUp(11);
        auto& obstacles = Get<Obstacles::IObstaclesSystem>();
        obstacles.Find("OBSTACLE_5_3")->ApplyDamage(1e9);
        obstacles.Find("OBSTACLE_0_6")->ApplyDamage(1e9); // an apartment, to be opened
        // Just a scratch, so that there is also an obstacle with part of its health.
        obstacles.Find("OBSTACLE_2_6")->ApplyDamage(3);
    }
    /// Lets the server hand out tables in which each of these words is misspelt.
    void Misspell(std::initializer_list<std::string_view> words)
    {
        Secrets secrets("");
        // The shipped tables are only read; the altered copy goes into the test's own folder.
        const std::filesystem::path shipped = SettingsOfServer(secrets).gameData;
        std::string tables = *ReadFile(shipped / ListFiles(shipped).at(0));
        for (const std::string_view word : words) {
            for (std::size_t at = 0; (at = tables.find(word, at)) != tables.npos; ++at) {
                // Replaces the last letter but one, leaving quotes and length as they are, so the
                // JSON can still be read. In "TEACHER": with its quotes the last letter is at 7,
                // so 6 becomes an underscore: TEACH_R. Of a key and its value, the value is hit.
                tables[at + word.find_last_not_of("\":{") - 1] = '_';
            }
        }
        WriteFile(folder.Path() / "server/gamedata.json", tables);
    }
    void MendTables() { RemoveFile(folder.Path() / "server/gamedata.json"); }
    /// One of each kind of thing that the tables and levels define.
    std::vector<double> Belongings()
    {
        // Card and generator may be missing when the tables or the level lack them; both then
        // count as 0.
        const auto* teacher = Get<Cards::ICardsSystem>().Find("TEACHER");
        const auto* home = Get<Generators::IGeneratorsSystem>().Find(Vec2Int{0, 6});
        const auto& wheel = Get<SpinningWheel::ISpinningWheelSystem>();
        // Level and fragments share one number: level 1 with 2 fragments is 1.2. The sixth number
        // is 1 once the free turn is used, and the last two tell whether the pickups still lie
        // there.
        return {Get<Currencies::ICurrenciesSystem>().GetAmount("blueprints"),
                Get<Currencies::ICurrenciesSystem>().GetAmount("gems"),
                teacher ? teacher->Model().Level + 0.1 * teacher->Model().Fragments : 0,
                static_cast<double>(Get<TimeTravels::ITimeTravelsSystem>().GetAmount("TIME_TRAVEL_1H")),
                home ? static_cast<double>(home->Model().Level) : 0,
                wheel.HasDailyFreeSpin() ? 0.0 : 1.0,
                static_cast<double>(wheel.AvailableAdSpins()),
                static_cast<double>(wheel.Rewards().size()),
                Get<Pickups::IPickupsSystem>().Find(Vec2Int{4, 5}) ? 1.0 : 0.0,
                Get<Pickups::IPickupsSystem>().Find(Vec2Int{5, 5}) ? 1.0 : 0.0};
    }
    /// All that would be saved now, but for its time.
    std::string Progress()
    {
        const auto model = Get<SavedParts>().GeneratePersistentModel();
        auto& progress = dynamic_cast<SavePersistentModel&>(*model);
        // Two saves of the same progress differ in their times, so these are levelled out before
        // the comparison.
        progress.timestamp = progress.levels.lastSavedTimestamp = 0;
        progress.progressGoalData = {}; // each start counts as a session
        return WriteJson(progress, JsonStyle::Indented);
    }
};

TEST_F(ComeBackTest, EveryPartOfTheProgressComesBackAsItWas)
{
    Start();
    HireAndBuild();
    player->Wait(2);
    const std::string before = Progress();
    // No frame runs between taking the state and this call. The loop then stops at the first frame
    // that has a GameSystem, which is paused before it can earn anything.
    Load();
    Game::GameSystem* game = nullptr;
    while (!(game = engine->GetScenes().FindAny<Game::GameSystem>())) {
        engine->RunFrame();
    }
    game->Pause(); // so that nothing is earned meanwhile
    player->Wait(2);
    EXPECT_EQ(Progress(), before);
}

TEST_F(ComeBackTest, WhatIsLeftToDoIsInSight)
{
    const std::string lastBricks = "OBSTACLE_0_22";
    Start();
    Get<Levels::ILevelsSystem>().StartLevel(3);
    auto& obstacles = Get<Obstacles::IObstaclesSystem>();
    // Goes through a copy of the list, so that marking an obstacle may change the list itself.
    for (Obstacles::IObstacleController* obstacle : std::vector(obstacles.Obstacles())) {
        const Obstacles::ObstacleModel& model = obstacle->Model();
        if (model.StaticModel->Type != eObstacleType::END_LEVEL && model.Id != lastBricks) {
            obstacle->MarkAsDestroyed();
        }
    }
    // Leaves exactly 1 health, so that the worker brings the bricks down in the time skipped
    // between Stop() and Start().
    obstacles.Find(lastBricks)->ApplyDamage(obstacles.Find(lastBricks)->Model().CurrentHealth - 1);
    Get<Workers::IWorkersSystem>().CreateWorkerWithLevel(1, {1, 22})->SetWorkingOn(lastBricks);
    Stop();
    timeOfStart += 30'000; // they fall before anybody looks
    Start();
    player->Wait(1);
    Camera* camera = nullptr;
    Building().FillNamed("World", camera);
    for (const Obstacles::IObstacleController* obstacle : Get<Obstacles::IObstaclesSystem>().Obstacles()) {
        if (!obstacle->Model().IsDestroyed()) {
            const float height = camera->WorldToScreen(obstacle->View()->CenterPosition()).y;
            EXPECT_GT(height, 960) << obstacle->Model().Id;
            EXPECT_LT(height, 1700) << obstacle->Model().Id; // the counters begin there
        }
    }
}

/// Without focus the window shows ten frames a second.
TEST_F(ComeBackTest, FewFramesEarnToTheCoinWhatManyDo)
{
    std::vector<long> earned;
    for (const int rate : {60, 10}) {
        Stop();
        std::filesystem::remove_all(folder.Path()); // the server would give the progress back
        std::filesystem::create_directories(folder.Path());
        Start();
        HireAndBuild();
        auto& game = *engine->GetScenes().FindAny<Game::GameSystem>();
        game.Pause();
        // Both rates cover 600 s: 36000 ticks of 1/60 s and 6000 of 1/10 s. The game is paused, so
        // these ticks alone earn, and rounding to whole coins hides the small errors of adding
        // floats.
        for (int tick = 0; tick < 600 * rate; ++tick) {
            game.Tick(1.0f / static_cast<float>(rate));
        }
        earned.push_back(std::lround(Get<Currencies::ICurrenciesSystem>().GetAmount("money")));
    }
    EXPECT_GT(earned[0], 1000);
    EXPECT_EQ(earned[1], earned[0]);
}

TEST_F(ComeBackTest, ASaveThatTheGameCannotTakeStaysAsItIsAndThePlayerReadsWhy)
{
    isNewcomer = true; // nobody may write to the save
    const auto file = folder.Path() / "Save/LocalSave.json";
    for (const auto& [version, popup] :
         {std::pair("0.0.9", "ProgressNotLoadedPopup"), {"0.10", "NewVersionPopup"}}) {
        const std::string save =
            fmt::format(R"({{"timestamp":5,"gameVersion":"{}","levels":{{"level":99}}}})", version);
        WriteFile(file, save);
        Load();
        const std::string_view name = popup;
        player->WaitUntil([&] { return engine->GetScenes().Find(name) != nullptr; }, 10, name);
        // Ending the game is one of the moments at which it might save, so the file is compared
        // only after that.
        Stop();
        EXPECT_EQ(ReadFile(file), save);
    }
}

TEST_F(ComeBackTest, GameDataThatLacksSomethingCostsNoProgress)
{
    Start();
    HireAndBuild();
    Stop();
    const auto file = folder.Path() / "Save/LocalSave.json";
    const auto saved = ReadFile(file);
    for (const char* row : {"\"BASIC_OBSTACLE\":", "\"WORKERS_SHED\":"}) {
        Misspell({row});
        Load();
        player->WaitUntil([&] { return engine->GetScenes().Find("ProgressNotLoadedPopup") != nullptr; }, 10,
                          row);
        // A minute passes in one tick while the popup is open. Nothing of it may reach the file,
        // neither now nor at Stop().
        engine->GetScenes().FindAny<Game::GameSystem>()->Tick(60); // the player reads it for so long
        Stop();
        EXPECT_EQ(ReadFile(file), saved) << row;
    }
    MendTables();
    Start();
    EXPECT_EQ(Get<Workers::IWorkersSystem>().Workers().size(), 5u);
}

/// Tables reach players without a new game, and a new level may reach an old game.
TEST_F(ComeBackTest, WhatIsPaidForACardWaitsUntilTheGameDataHasIt)
{
    Start();
    Get<Currencies::IPremiumAccounts>().Purchase(
        "gems", 5, {.cardId = "TEACHER", .cardFragments = {{"TEACHER", 1}}, .resources = {}}, {});
    Stop(); // before the server has answered
    Misspell({"\"TEACHER\":"});
    Start();
    // Time for the server to answer while the tables have no such card. The fragment must be kept
    // and not dropped, for the start with mended tables to give it.
    player->Wait(3);
    Stop();
    MendTables();
    Start();
    player->Wait(3);
    EXPECT_EQ(Get<Cards::ICardsSystem>().Find("TEACHER")->Model().Level, 1);
}

TEST_F(ComeBackTest, WhatTheGameDataLacksForOneStartIsThereAgainAfterIt)
{
    Start();
    HireAndBuild();
    auto& home = *Get<Generators::IGeneratorsSystem>().Find(Vec2Int{0, 6});
    home.LevelUp(4);
    Get<Cards::ICardsSystem>().AddFragments("TEACHER", 3);
    Get<Cards::ICardsSystem>().TryLevelUp("TEACHER");
    Get<TimeTravels::ITimeTravelsSystem>().Add("TIME_TRAVEL_1H", 3);
    Get<SpinningWheel::ISpinningWheelSystem>().LaunchSpinningWheel({}, {});
    Get<Pickups::IPickupsSystem>().CreatePickup(ePickup::RESOURCE, "BLUEPRINTS", 2, {4, 5}, "");
    Get<Pickups::IPickupsSystem>().CreatePickup(ePickup::CHEST, "TOOLBOX", 1, {5, 5}, "");
    Get<Currencies::ICurrenciesSystem>().Add("gems", 5, {}); // the server has yet to hear of them
    const std::vector<double> before = Belongings();
    Stop();

    Misspell({"\"blueprints\":", "\"gems\":", "\"TEACHER\":", "\"TIME_TRAVEL_1H\":", "\"DEFAULT\":",
              "\"GEMS_25\":", "\"TOOLBOX\":"});
    const TemporaryFolder newContent;
    std::string level = *ReadFile(VELMORA_CONTENT "/Levels/level_01.json");
    // The first "apartment", 11 characters with its quotes, becomes something else, so the saved
    // home finds no generator at its place.
    level.replace(level.find("\"apartment\""), 11, "\"greenhouse\"");
    WriteFile(newContent.Path() / "Levels/level_01.json", level);
    program.content = newContent.Path();
    Start();
    // Neither of the two can be given with these tables, so trying must leave both where they lie.
    Get<Pickups::PickupsUseCases>().TryCollectPickupAtPosition({4, 5});
    Get<Pickups::PickupsUseCases>().TryCollectPickupAtPosition({5, 5});
    // Five zeros for what the data lacks, then the used free turn, three turns for videos, seven
    // of the eight wheel fields, as GEMS_25 is gone, and both pickups. The zeros must not be saved
    // as the new state, which the last comparison proves.
    EXPECT_EQ(Belongings(), (std::vector<double>{0, 0, 0, 0, 0, 1, 3, 7, 1, 1}));
    Stop();

    MendTables();
    program = {};
    Start();
    EXPECT_EQ(Belongings(), before);
}

TEST_F(ComeBackTest, RubbleWithoutARewardThatCanBeGivenFallsAllTheSame)
{
    // Both types of reward get a name that the game does not know, wherever they stand in the
    // tables.
    Misspell({"\"type\":\"RESOURCES\"", "\"type\":\"CHEST\""});
    Start();
    auto& rubble = *Get<Obstacles::IObstaclesSystem>().Find("OBSTACLE_2_6");
    auto& home = *Get<Obstacles::IObstaclesSystem>().Find("OBSTACLE_0_6");
    rubble.ApplyDamage(1e9);
    home.ApplyDamage(1e9);
    EXPECT_TRUE(rubble.Model().IsDestroyed());
    EXPECT_FALSE(home.Model().IsDestroyed()) << "it waits for the player";
    EXPECT_FALSE(Get<Pickups::IPickupsSystem>().Find(rubble.Model().GridPosition));
}

TEST_F(ComeBackTest, WhoeverLeavesDuringTheStartFindsTheSaveUntouched)
{
    Start();
    HireAndBuild();
    Stop();
    const auto file = folder.Path() / "Save/LocalSave.json";
    const auto saved = ReadFile(file);
    Load();
    int frames = 0;
    // Leaves and returns after each frame until the file changes for the first time. By then all
    // five workers must be there, or a half-loaded game would have overwritten the save. The limit
    // of 600 ends the loop if nothing is ever saved.
    while (ReadFile(file) == saved && frames < 600) {
        ++frames;
        engine->RunFrame();
        engine->Pause(); // saves as leaving does
        engine->Resume();
    }
    EXPECT_EQ(Get<Workers::IWorkersSystem>().Workers().size(), 5u) << "saved only once all was there";
    // Makes sure that several frames of loading were really tried.
    EXPECT_GT(frames, 3);
}

TEST_F(ComeBackTest, WhoeverLeavesInTheMiddleOfADeedFindsNothingOfIt)
{
    Start();
    auto& saving = Get<ISaveService>();
    engine->GetScenes().FindAny<Game::GameSystem>()->Object().Add<LongDeed>().scope.emplace(saving);
    Get<Currencies::ICurrenciesSystem>().Add("blueprints", 7, {});
    // The blueprints are already added, but the scope is still open, so the next start has to find
    // none of them.
    saving.Save(nullptr);
    Start();
    EXPECT_EQ(Get<Currencies::ICurrenciesSystem>().GetAmount("blueprints"), 0);
}

TEST_F(ComeBackTest, APaidBoxWaitsUntilThereIsRoomForItsWorker)
{
    Start();
    auto& workers = Get<Workers::IWorkersSystem>();
    for (int i = 0; i < workers.MaxWorkers(); ++i) {
        // Six in a row from y = 3 upwards: number 7 stands at {1, 4}.
        workers.CreateWorkerWithLevel(1, {i % 6, 3 + i / 6});
    }
    workers.SetPendingWorkersCount(1); // as if the tables had allowed more
    auto& pickups = Get<Pickups::IPickupsSystem>();
    // A copy of the id, because the pickup it belongs to goes away once it is collected.
    const std::string box = pickups.CreatePickup(ePickup::WORKER, "", 1, {5, 5}, "").Model().Id;
    // With the house full this must change nothing: the box can still be collected afterwards.
    Get<Pickups::PickupsUseCases>().CollectPickup(box);
    EXPECT_TRUE(Get<Pickups::PickupsUseCases>().CanCollectPickup(box));
    // The id is copied for the call, as its owner is the very worker being removed.
    workers.RemoveWorkerController(std::string(workers.Workers()[0]->Model().Id));
    Get<Pickups::PickupsUseCases>().CollectPickup(box);
    EXPECT_FALSE(Get<Pickups::PickupsUseCases>().CanCollectPickup(box));
    // The free place is taken again, and by no more than one.
    EXPECT_EQ(static_cast<int>(workers.Workers().size()), workers.MaxWorkers());
}

} // namespace
} // namespace Velmora::Save
