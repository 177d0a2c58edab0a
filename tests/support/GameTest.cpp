#include "support/GameTest.h"

#include "app/Game.h"
#include "app/ScriptedPlayer.h"
#include "engine/Scene.h"
#include "engine/Scenes.h"
#include "world/game/GameSystem.h"

namespace Velmora {

void GameTest::Load(const std::string& server)
{
    Stop();
    CommandLine line;
    line.isHeadless = true;
    line.size = {1080, 1920};
    line.data = folder.Path();
    line.seed = 1;
    line.server = server;
    engine = MakeGame(line);
    engine->SetDrawsFrames(false);
    engine->GetScenes().Load(line.scene, LoadMode::Replace);
}

void GameTest::Start()
{
    Load();
    ScriptedPlayer(*engine).Wait(2);
}

void GameTest::Stop()
{
    if (engine) {
        engine->Quit();
        engine = nullptr;
    }
}

Container& GameTest::Building()
{
    return engine->GetScenes().FindAny<Game::GameSystem>()->Object().GetScene()->GetContainer();
}

} // namespace Velmora
