#pragma once

#include "engine/base/Tracked.h"
#include "engine/scene/Scene.h"

namespace Velmora {

/// Knows the container of the scene that is played, for the few who must look things up while the game runs.
class InjectionSystem {
public:
    void UpdateContext(Scene* scene) { _scene = scene; }
    /// None before a scene has announced itself, and once that scene is gone.
    Container* CurrentContainer() const { return _scene ? &_scene->GetContainer() : nullptr; }

private:
    Ref<Scene> _scene;
};

} // namespace Velmora
