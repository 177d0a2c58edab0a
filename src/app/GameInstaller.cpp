#include "app/GameInstaller.h"

#include "app/pending/PendingInstaller.h"
#include "data/DIGameDataInstaller.h"
#include "data/save/SaveService.h"
#include "economy/away/TaskSimulateAway.h"
#include "economy/bonuses/BonusesSystem.h"
#include "economy/currencies/CurrenciesServices.h"
#include "economy/flyingicons/ParticleAnimation.h"
#include "economy/flyingicons/ParticleAnimationsSystem.h"
#include "economy/generators/GeneratorsServices.h"
#include "economy/pickups/PickupView.h"
#include "economy/pickups/PickupsServices.h"
#include "economy/workers/WorkersInstaller.h"
#include "engine/Application.h"
#include "engine/animation/AnimationTypes.h"
#include "engine/base/Container.h"
#include "engine/particles/ParticleTypes.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "engine/sound/AudioSource.h"
#include "engine/ui/UiTypes.h"
#include "engine/world/Camera.h"
#include "engine/world/WorldTypes.h"
#include "kernel/KernelTypes.h"
#include "kernel/pools/GlobalPoolSystem.h"
#include "server/DICoreServerInstaller.h"
#include "telemetry/analytics/DIAnalyticsInstaller.h"
#include "ui/audio/AudioInstaller.h"
#include "ui/audio/AudioMixerUseCases.h"
#include "ui/clickfilter/DIEventSystemInstaller.h"
#include "ui/haptics/HapticsInstaller.h"
#include "ui/mvc/DIControllerInstaller.h"
#include "ui/older/OlderTypes.h"
#include "ui/shell/OstUIInstaller.h"
#include "ui/splash/SplashTypes.h"
#include "world/camera/OstGameCameraInstaller.h"
#include "world/checkpoints/CheckpointsRepository.h"
#include "world/checkpoints/CheckpointsUseCases.h"
#include "world/crane/CraneView.h"
#include "world/crane/CranesUseCases.h"
#include "world/decorations/DecorationsInstaller.h"
#include "world/drag/DragAndDropServices.h"
#include "world/drag/DraggableSensorBehaviour.h"
#include "world/effects/PooledEffects.h"
#include "world/elementmenus/ElementMenusInstaller.h"
#include "world/exterior/ExteriorInstaller.h"
#include "world/game/GameFeatures.h"
#include "world/game/GameSystem.h"
#include "world/game/GameTasks.h"
#include "world/grid/GridInstaller.h"
#include "world/input/PlayerInputServices.h"
#include "world/levels/LevelsInstaller.h"
#include "world/levels/TaskRefreshLevelState.h"
#include "world/obstacles/ObstaclesInstaller.h"
#include "world/overlay/GameElementsWidget.h"
#include "world/overlay/GameElementsWidgetService.h"
#include "world/persistence/PersistenceTasks.h"
#include "world/persistence/SavedParts.h"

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
    ElementMenus::AddElementMenusTypes(types);
    Obstacles::AddObstaclesTypes(types);
    Generators::AddGeneratorsTypes(types);
    types.Add<DragAndDrop::DraggableSensorBehaviour>();
    Workers::AddWorkersTypes(types);
    types.Add<Cranes::CraneAnimationEventsListener, Cranes::CraneView, Pickups::PickupView>();
    types.Add<OstCamera::OstGameCameraInstaller, Overlay::ElementBubble, Overlay::GameElementsWidget>();
    types.Add<ParticleAnimations::ParticleAnimation, ParticleAnimations::ParticleAnimationsSystem>();
    InputFilter::AddInputFilterTypes(types);
    types.Add<GameInstaller, Game::GameSystem, Game::TaskDisposeGame, Game::TaskInitializeGame,
              Game::TaskPauseGame, Game::TaskResumeGame>();
    types.Add<Save::TaskLoadData, Save::TaskLoadLevel, Save::TaskLoadPersistence>();
    types.Add<Levels::TaskRefreshLevelState, Away::TaskSimulateAway>();
    types.Add<PendingInstaller>();
}

void GameInstaller::Describe(Fields& fields)
{
    fields.Required("_gameSystem", _gameSystem)
        .Required("_poolParent", _poolParent)
        .Required("_worldCamera", _worldCamera)
        .Required("_overlayCamera", _overlayCamera)
        .Required("_gameElementsWidget", _gameElementsWidget)
        .Required("_flyingIcons", _flyingIcons);
}

void GameInstaller::InstallBindings(Container& container)
{
    container.Instance(*_gameSystem);
    container.Instance(*_worldCamera, "World");
    container.Instance(*_overlayCamera, "Overlay");
    container.Instance(*_poolParent, "PoolParent");
    container.Instance<Overlay::GameElementsWidget, Overlay::IGameElementsWidget>(*_gameElementsWidget);
    container.Single<Overlay::GameElementsWidgetService, Overlay::IGameElementsWidgetService>();
    container.Instance<ParticleAnimations::ParticleAnimationsSystem,
                       ParticleAnimations::IParticleAnimationsSystem>(*_flyingIcons);

    container.Single<GlobalPoolSystem, IGlobalPoolSystem>();
    container.Single<Music::AudioMixerUseCases>();
    Haptics::HapticsInstaller::InstallBindings(container);
    UI::OstUIServicesInstaller::InstallBindings(container);
    container.Single<Save::SaveService, Save::ISaveService>();
    container.Single<Save::SavedParts, Save::IPersistentModelGeneratorService>();
    container.Single<Game::GameFeatures, Game::IGameFeatures>();
    Currencies::CurrenciesModuleInstaller::InstallBindings(container);
    Grid::GridModuleInstaller::InstallBindings(container);
    container.Single<Checkpoints::CheckpointsUseCases, Checkpoints::ICheckpointsProgress,
                     Checkpoints::ICheckpointsClaim>();
    container.Single<Checkpoints::CheckpointsRepository, Checkpoints::ICheckpointsRepository>();
    Decorations::DecorationsModuleInstaller::InstallBindings(container);
    DragAndDrop::DragAndDropModuleInstaller::InstallBindings(container);
    Generators::GeneratorsModuleInstaller::InstallBindings(container);
    Pickups::PickupsModuleInstaller::InstallBindings(container);
    Cranes::CranesModuleInstaller::InstallBindings(container);
    container.Single<Effects::PooledEffects>();
    Workers::WorkersModuleInstaller::InstallBindings(container);
    container.Single<Bonuses::BonusesSystem, Bonuses::IBonusesSystem>();
    Obstacles::ObstaclesModuleInstaller::InstallBindings(container);
    Levels::LevelsModuleInstaller::InstallBindings(container);
    PlayerInput::PlayerInputModuleInstaller::InstallBindings(container);
    Exterior::ExteriorInstaller::InstallBindings(container);
    ElementMenus::ElementMenusInstaller::InstallBindings(container);
}

} // namespace Velmora
