#pragma once

#include "engine/scene/Component.h"
#include "world/crane/CranePorts.h"

namespace Velmora {
class Animator;
}

namespace Velmora::Cranes {

/// The crane, and the arm that brings boxes to their cells.
class CraneView : public Component, public ICraneView {
public:
    SceneObject& GetSceneObject() const override { return Object(); }
    SceneObject* UIPosition() const override { return _uiPosition.Get(); }
    void PlayAnimation(Vec3 worldPosition, bool isMystery, Callback<void()> onDrop) override;

    void Describe(Fields& fields) override;
    /// The arm lets go.
    void DropBox();

private:
    /// Moves the arm to the cell.
    Ref<Animator> _animator;
    Ref<SceneObject> _uiPosition;
    Ref<SceneObject> _regularBox;
    Ref<SceneObject> _mysteryBox;
    Callback<void()> _onDrop;
};

/// Beside the animator of the arm: hears the moment of its clip at which the box drops.
class CraneAnimationEventsListener : public Component {
public:
    void Offer(Operations& operations) override;

private:
    void DropBox();
};

} // namespace Velmora::Cranes
