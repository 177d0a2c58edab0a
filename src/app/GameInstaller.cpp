#include "app/GameInstaller.h"

#include "data/save/SaveService.h"
#include "economy/bonuses/BonusesSystem.h"
#include "economy/currencies/CurrenciesServices.h"
#include "economy/flyingicons/ParticleAnimationsSystem.h"
#include "economy/generators/GeneratorsServices.h"
#include "economy/pickups/PickupsServices.h"
#include "economy/workers/WorkersInstaller.h"
#include "engine/base/Container.h"
#include "engine/scene/SceneObject.h"
#include "engine/world/Camera.h"
#include "kernel/pools/GlobalPoolSystem.h"
#include "ui/audio/AudioMixerUseCases.h"
#include "ui/haptics/HapticsInstaller.h"
#include "ui/shell/OstUIInstaller.h"
#include "world/checkpoints/CheckpointsRepository.h"
#include "world/checkpoints/CheckpointsUseCases.h"
#include "world/crane/CranesUseCases.h"
#include "world/decorations/DecorationsInstaller.h"
#include "world/drag/DragAndDropServices.h"
#include "world/effects/PooledEffects.h"
#include "world/exterior/ExteriorInstaller.h"
#include "world/game/GameFeatures.h"
#include "world/game/GameSystem.h"
#include "world/grid/GridInstaller.h"
#include "world/input/PlayerInputServices.h"
#include "world/levels/LevelsInstaller.h"
#include "world/obstacles/ObstaclesInstaller.h"
#include "world/overlay/GameElementsWidget.h"
#include "world/overlay/GameElementsWidgetService.h"
#include "world/persistence/SavedParts.h"

namespace Velmora {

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
}

} // namespace Velmora
