#include "app/GameInstaller.h"

#include "economy/currencies/CurrenciesSystem.h"
#include "economy/currencies/CurrencyRepository.h"
#include "engine/Container.h"
#include "engine/SceneObject.h"
#include "engine/world/Camera.h"
#include "kernel/pools/GlobalPoolSystem.h"
#include "ui/audio/AudioMixerUseCases.h"
#include "ui/haptics/HapticsInstaller.h"
#include "ui/shell/OstUIInstaller.h"
#include "world/checkpoints/CheckpointsUseCases.h"
#include "world/decorations/DecorationsInstaller.h"
#include "world/exterior/ExteriorInstaller.h"
#include "world/game/GameFeatures.h"
#include "world/game/GameSystem.h"
#include "world/grid/GridInstaller.h"
#include "world/input/PlayerInputServices.h"
#include "world/levels/LevelsInstaller.h"
#include "world/obstacles/ObstaclesInstaller.h"

namespace Velmora {

void GameInstaller::Describe(Fields& fields)
{
    fields.Required("_gameSystem", _gameSystem)
        .Required("_poolParent", _poolParent)
        .Required("_worldCamera", _worldCamera)
        .Required("_overlayCamera", _overlayCamera);
}

void GameInstaller::InstallBindings(Container& container)
{
    container.Instance(*_gameSystem);
    container.Instance(*_worldCamera, "World");
    container.Instance(*_overlayCamera, "Overlay");
    container.Instance(*_poolParent, "PoolParent");

    container.Single<GlobalPoolSystem, IGlobalPoolSystem>();
    container.Single<Music::AudioMixerUseCases>();
    Haptics::HapticsInstaller::InstallBindings(container);
    UI::OstUIServicesInstaller::InstallBindings(container);
    container.Single<Game::GameFeatures, Game::IGameFeatures>();
    container.Single<Currencies::CurrencyRepository, Currencies::ICurrencyRepository>();
    container.Single<Currencies::CurrenciesSystem, Currencies::ICurrenciesSystem>();
    Grid::GridModuleInstaller::InstallBindings(container);
    container.Single<Checkpoints::CheckpointsUseCases, Checkpoints::ICheckpointsProgress>();
    Decorations::DecorationsModuleInstaller::InstallBindings(container);
    Obstacles::ObstaclesModuleInstaller::InstallBindings(container);
    Levels::LevelsModuleInstaller::InstallBindings(container);
    PlayerInput::PlayerInputModuleInstaller::InstallBindings(container);
    Exterior::ExteriorInstaller::InstallBindings(container);
}

} // namespace Velmora
