/*
 * Starts the real game without a window, on a temporary folder of its own, and brings it past the
 * lessons to where the hire button can be found, so that benchmarks can work in its building.
 */
#include "PlayedGame.h"

#include "app/ScriptedPlayer.h"
#include "engine/base/Container.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Scenes.h"
#include "support/LessonsDone.h"
#include "world/game/GameSystem.h"

namespace Velmora {
namespace {

std::shared_ptr<Engine> Start(const std::filesystem::path& folder, const std::string& scene,
                              const Program& program, unsigned seed)
{
    CommandLine line;
    line.isHeadless = true;
    line.size = {540, 960};
    line.seed = seed;
    line.data = folder;
    line.scene = scene;
    return MakeGame(line, program);
}

} // namespace

// The folder is declared before the engine, so it exists when Start needs its path.
PlayedGame::PlayedGame(const std::string& scene, const Program& program, unsigned seed)
    : engine(Start(folder.Path(), scene, program, seed))
{
    engine->SetDrawsFrames(false);
    SkipLessons(*engine, folder.Path());
    ScriptedPlayer(*engine).PositionOf("HireWorkerButton");
}

PlayedGame::~PlayedGame()
{
    engine->Quit();
}

Container& PlayedGame::Building() const
{
    return engine->GetScenes().FindAny<Game::GameSystem>()->Object().GetScene()->GetContainer();
}

} // namespace Velmora
