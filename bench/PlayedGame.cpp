#include "PlayedGame.h"

#include "app/Game.h"
#include "app/ScriptedPlayer.h"
#include "engine/base/Container.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Scenes.h"
#include "world/game/GameSystem.h"

namespace Velmora {
namespace {

std::shared_ptr<Engine> Start(const std::filesystem::path& folder)
{
    CommandLine line;
    line.isHeadless = true;
    line.size = {540, 960};
    line.seed = 1;
    line.data = folder;
    return MakeGame(line);
}

} // namespace

PlayedGame::PlayedGame(const std::string& scene) : engine(Start(folder.Path()))
{
    engine->SetDrawsFrames(false);
    engine->GetScenes().Load(scene, LoadMode::Replace);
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
