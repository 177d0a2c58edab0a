#pragma once

#include "economy/generators/GeneratorsPorts.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "engine/world/Colliders.h"

namespace Velmora {
class Animator;
}
namespace Velmora::PlayerInput {
class PointerLook;
}

namespace Velmora::Generators {

class GeneratorsUseCases;

/// A shed or an apartment, and the places around it where bubbles, effects and the camera belong. A tap takes
/// what it has stored. Its animators show "opens", "upgraded" and "pays" if they have such states.
class GeneratorView : public Component, public IGeneratorView, public IColliderPressHandler {
public:
    SceneObject& GetSceneObject() const override { return Object(); }
    SceneObject* GenerationUITransform() const override { return OrSelf(_generationUITransform); }
    SceneObject* InfoUITransform() const override { return OrSelf(_infoUITransform); }
    SceneObject* CameraPosition() const override { return OrSelf(_cameraPosition); }
    SceneObject* TenantsUITransform() const override { return OrSelf(_tenantsUITransform); }
    SceneObject* InfoFxUITransform() const override { return OrSelf(_infoFxUITransform); }
    void Initialize(const std::string& id) override { _id = id; }
    void Reverse() override;
    /// Its rooms, below the part that shows when it is open.
    void SetVisualData(const SceneObject& visual);
    void SetState(GeneratorState state) override;
    void Celebrate(GeneratorMoment moment) override;

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;
    void OnColliderReleased() override;

private:
    SceneObject* OrSelf(const Ref<SceneObject>& anchor) const { return anchor ? anchor.Get() : &Object(); }

    Ref<SceneObject> _lockedVisual;
    Ref<SceneObject> _unlockedVisual;
    Ref<SceneObject> _generationUITransform;
    Ref<SceneObject> _infoUITransform;
    Ref<SceneObject> _cameraPosition;
    Ref<SceneObject> _tenantsUITransform;
    Ref<SceneObject> _infoFxUITransform;
    std::vector<Ref<Animator>> _animators;
    std::string _id;
    GeneratorsUseCases* _generatorsUseCases = nullptr;
    PlayerInput::PointerLook* _pointerLook = nullptr;
};

} // namespace Velmora::Generators
