/*
 * Starts, stops and restarts the whole game over one data folder, so that a test can come back to
 * what it saved. `Load` builds the engine and the player's hand, `Start` also runs it until the
 * building is there, and `Stop` takes both down. Each start sets the clock to the same moment.
 */
#include "support/GameTest.h"

#include <cstdlib>

#include "engine/base/Clock.h"
#include "engine/files/StoredSettings.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Scenes.h"
#include "kernel/scenes/KernelSettings.h"
#include "support/LessonsDone.h"
#include "support/WatchVideo.h"
#include "world/game/GameSystem.h"

namespace Velmora {

namespace {

/// A busy machine loses calls to the server. They are made again, and the start takes longer than otherwise.
Game::GameSystem& AwaitGame(Engine& engine, ScriptedPlayer& player)
{
    const auto isThere = [&engine] { return engine.GetScenes().FindAny<Game::GameSystem>() != nullptr; };
    if (!isThere()) {
        // Waits up to 60 seconds for the building, and two more for it to settle, but just if it
        // wasn't there yet.
        player.WaitUntil(isThere, 60, "the building");
        player.Wait(2);
    }
    return *engine.GetScenes().FindAny<Game::GameSystem>();
}

} // namespace

GameTest::GameTest()
{
    line.isHeadless = true;
    line.size = {1080, 1920};
    line.data = folder.Path();
    line.seed = 1;
}

void GameTest::Load()
{
    // Ends a running game first, so that two engines don't work on the same folder.
    Stop();
    engine = MakeGame(line, program);
    engine->SetDrawsFrames(false);
    Clock& clock = engine->GetClock();
    timeOfStart = timeOfStart ? timeOfStart : clock.UtcMilliseconds();
    clock.SetUtc(timeOfStart, clock.UtcOffset());
    if (!isNewcomer) {
        SkipLessons(*engine, folder.Path());
    }
    if (hasSeenOffer) {
        // Whole division cuts the time down to midnight UTC: 1'700'000'000 becomes 1'699'920'000.
        const std::int32_t today = clock.UtcSeconds() / 86400 * 86400;
        engine->GetContainer().Get<StoredSettings>().SetInt("offer_menu_last_shown_day", today);
    }
    player.emplace(*engine);
}

void GameTest::Start()
{
    Load();
    player->Wait(2);
    // A test that has chosen another scene doesn't wait for the building.
    if (line.scene == CommandLine().scene) {
        AwaitGame(*engine, *player);
    }
}

void GameTest::Stop()
{
    if (engine) {
        engine->Quit();
        // The scripted player was made with a reference to the engine, so it has to go first.
        player.reset();
        engine.reset();
    }
}

void GameTest::WatchVideo()
{
    Velmora::WatchVideo(*engine, *player);
}

double GameTest::LongPause()
{
    return engine->GetContainer().Get<KernelSettings>().maxMinimizedDuration + 1;
}

int GameTest::NumberFrom(const char* variable, int fallback)
{
    const char* text = std::getenv(variable);
    // An unset variable gives the fallback, but text that is no number gives 0.
    return text ? std::atoi(text) : fallback;
}

void GameTest::OpenChest()
{
    player->Wait(0.5);
    while (engine->GetScenes().Find("GoOnButton")) {
        player->Tap("GoOnButton");
        player->Wait(0.3);
    }
}

Container& GameTest::Building()
{
    return AwaitGame(*engine, *player).Object().GetScene()->GetContainer();
}

} // namespace Velmora
