#pragma once

#include "engine/animation/Animator.h"
#include "engine/scene/SceneObject.h"
#include "engine/tweens/Sequence.h"
#include "tutorial/pointers/PointersPorts.h"

namespace Velmora::Pointers {

/// The hand that stands in the building, before a point or a thing that moves.
class WorldPointer : public Component {
public:
    void Show(Vec3 worldPoint, Callback<void()> onFinished);
    void Follow(SceneObject& worldObject, Vec3 offset, Callback<void()> onFinished);
    void Hide(Callback<void()> onFinished);

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;
    void OnLateUpdate(float deltaTime) override;

private:
    /// Towards the camera, before everything that stands there.
    static constexpr float distance = 15;

    void MoveToPosition(Vec3 worldPoint);
    float CalculateScale() const;
    /// Ends whatever it did and, a second later, calls back.
    void Begin(bool isVisible, Callback<void()> onFinished);

    Ref<Animator> _animator;
    float _scaleOnMinZoom = 1;
    float _scaleOnMaxZoom = 1;
    IPointersCameraService* _cameraService = nullptr;
    SequenceSlot _sequence;
    Ref<SceneObject> _followingObject;
    /// Taken away from where the object is.
    Vec3 _offset;
};

/// Switches it on for as long as it is needed.
class WorldPointerService : public IWorldPointerService {
public:
    void Inject(Container& container);
    void OnInjected();

    void ShowWorldPointer(Vec3 worldPoint, Callback<void()> onFinished) override;
    void ShowWorldPointer(SceneObject& worldObject, Vec3 offset, Callback<void()> onFinished) override;
    void HideWorldPointer(Callback<void()> onFinished) override;

private:
    WorldPointer* _pointer = nullptr;
};

} // namespace Velmora::Pointers
