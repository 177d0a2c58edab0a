#pragma once

#include "engine/scene/Installer.h"

namespace Velmora {

class Camera;
class Types;
namespace Game {
class GameSystem;
}
namespace Overlay {
class GameElementsWidget;
}
namespace ParticleAnimations {
class ParticleAnimationsSystem;
}
namespace TextCommands {
class TxtCommandList;
}

/// Binds the game scene's own objects and every feature of the game, in a fixed order.
class GameInstaller : public Installer {
public:
    void Describe(Fields& fields) override;
    void InstallBindings(Container& container) override;

private:
    Ref<Game::GameSystem> _gameSystem;
    Ref<SceneObject> _poolParent;
    Ref<Camera> _worldCamera;
    Ref<Camera> _overlayCamera;
    Ref<Overlay::GameElementsWidget> _gameElementsWidget;
    Ref<ParticleAnimations::ParticleAnimationsSystem> _flyingIcons;
};

/// Every class that the game's content files may name.
void AddGameTypes(Types& types);

/// Every word that the scripts of lessons may begin a line with.
void AddScriptCommands(TextCommands::TxtCommandList& list);

} // namespace Velmora
