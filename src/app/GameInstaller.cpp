#include "app/GameInstaller.h"

#include "engine/Container.h"
#include "engine/SceneObject.h"
#include "engine/world/Camera.h"
#include "ui/audio/AudioMixerUseCases.h"
#include "ui/haptics/HapticsInstaller.h"
#include "world/game/GameSystem.h"
#include "world/grid/GridInstaller.h"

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

    container.Single<Music::AudioMixerUseCases>();
    Grid::GridModuleInstaller::InstallBindings(container);
    Haptics::HapticsInstaller::InstallBindings(container);
}

} // namespace Velmora
