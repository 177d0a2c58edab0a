#include "app/Game.h"

#include <cstdio>
#include <fstream>

#include "app/GameInstaller.h"
#include "app/ScriptedPlayer.h"
#include "app/pending/PendingInstaller.h"
#include "data/DIGameDataInstaller.h"
#include "data/tables/TablesCheck.h"
#include "debug/gallery/GalleryTypes.h"
#include "debug/menus/MenuStageInstaller.h"
#include "economy/away/TaskSimulateAway.h"
#include "economy/flyingicons/ParticleAnimation.h"
#include "economy/flyingicons/ParticleAnimationsSystem.h"
#include "economy/generators/GeneratorsServices.h"
#include "economy/pickups/PickupView.h"
#include "economy/workers/WorkersInstaller.h"
#include "engine/Application.h"
#include "engine/Engine.h"
#include "engine/WindowEvents.h"
#include "engine/animation/AnimationTypes.h"
#include "engine/base/Log.h"
#include "engine/particles/ParticleTypes.h"
#include "engine/scene/Assets.h"
#include "engine/scene/Localization.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Types.h"
#include "engine/sound/AudioSource.h"
#include "engine/ui/UiTypes.h"
#include "engine/world/WorldTypes.h"
#include "kernel/KernelTypes.h"
#include "server/DICoreServerInstaller.h"
#include "telemetry/analytics/DIAnalyticsInstaller.h"
#include "ui/audio/AudioInstaller.h"
#include "ui/mvc/DIControllerInstaller.h"
#include "ui/older/OlderTypes.h"
#include "ui/shell/MenuChecks.h"
#include "ui/shell/OstUIInstaller.h"
#include "ui/splash/SplashTypes.h"
#include "world/camera/OstGameCameraInstaller.h"
#include "world/crane/CraneView.h"
#include "world/decorations/DecorationsInstaller.h"
#include "world/drag/DraggableSensorBehaviour.h"
#include "world/exterior/ExteriorInstaller.h"
#include "world/game/GameSystem.h"
#include "world/game/GameTasks.h"
#include "world/grid/GridInstaller.h"
#include "world/input/DIEventSystemInstaller.h"
#include "world/levels/LevelsCheck.h"
#include "world/levels/TaskRefreshLevelState.h"
#include "world/obstacles/ObstaclesInstaller.h"
#include "world/overlay/GameElementsWidget.h"
#include "world/persistence/PersistenceTasks.h"

namespace Velmora {

void AddGameTypes(Types& types)
{
    for (const char* layer : {"UI", "Characters", "Gameplay", "WorldUI", "Ignore"}) {
        types.GetLayers().Of(layer);
    }
    types.Add<AudioSource>();
    AddWorldTypes(types);
    AddUiTypes(types);
    AddAnimationTypes(types);
    AddParticleTypes(types);
    AddKernelTypes(types);
    AddDataTypes(types);
    Analytics::AddAnalyticsTypes(types);
    Server::AddServerTypes(types);
    AddAudioTypes(types);
    Mvc::AddMvcTypes(types);
    Older::AddOlderTypes(types);
    UI::AddShellTypes(types);
    Splash::AddSplashTypes(types);
    Grid::AddGridTypes(types);
    Decorations::AddDecorationsTypes(types);
    Exterior::AddExteriorTypes(types);
    Obstacles::AddObstaclesTypes(types);
    Generators::AddGeneratorsTypes(types);
    types.Add<DragAndDrop::DraggableSensorBehaviour>();
    Workers::AddWorkersTypes(types);
    types.Add<Cranes::CraneAnimationEventsListener, Cranes::CraneView, Pickups::PickupView>();
    types.Add<OstCamera::OstGameCameraInstaller, Overlay::ElementBubble, Overlay::GameElementsWidget>();
    types.Add<ParticleAnimations::ParticleAnimation, ParticleAnimations::ParticleAnimationsSystem>();
    Gallery::AddGalleryTypes(types);
    MenuStage::AddMenuStageTypes(types);
    InputFilter::AddInputFilterTypes(types);
    types.Add<GameInstaller, Game::GameSystem, Game::TaskDisposeGame, Game::TaskInitializeGame,
              Game::TaskPauseGame, Game::TaskResumeGame>();
    types.Add<Save::TaskLoadData, Save::TaskLoadLevel, Save::TaskLoadPersistence>();
    types.Add<Levels::TaskRefreshLevelState, Away::TaskSimulateAway>();
    types.Add<PendingInstaller>();
}

int CheckContent(const CommandLine& line)
{
    int problems = 0;
    const std::unique_ptr<Engine> engine = MakeEngine(line);
    const auto report = [&](const std::string& problem) {
        ++problems;
        std::puts(problem.c_str());
    };
    engine->GetAssets().SetReport(report);
    engine->GetAssets().Check();
    GameData::CheckTables(engine->GetAssets(), report);
    Levels::CheckLevels(engine->GetAssets(), report);
    Localization::Check(engine->GetAssets(), report);
    UI::CheckMenus(engine->GetAssets(), engine->GetContainer().Get<Localization>(), report);
    std::printf("The content has %d mistakes\n", problems);
    return problems == 0 ? 0 : 1;
}

int RunGame(const CommandLine& line)
{
    bool hasFailed = false;
    const Log::Listening listening([&](LogLevel level, const std::string&) {
        hasFailed = hasFailed || level == LogLevel::Error || level == LogLevel::Exception;
    });
    const std::shared_ptr<Engine> engine = MakeGame(line);
    engine->GetScenes().Load(line.scene, LoadMode::Replace);
    if (!line.script.empty()) {
        std::ifstream script(line.script);
        if (!script) {
            throw std::runtime_error("there is no script " + line.script.string());
        }
        engine->SetDrawsFrames(!line.isHeadless);
        ScriptedPlayer(*engine).Play(script);
    }
    if (!line.isHeadless) {
        RunInWindow(*engine);
    }
    engine->Quit();
    return hasFailed ? 1 : 0;
}

} // namespace Velmora
