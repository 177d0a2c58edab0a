#pragma once

#include "engine/scene/Component.h"
#include "world/decorations/DecorationsPorts.h"

namespace Velmora::Decorations {

/// Furniture as it looks before and after its floor has been cleaned.
class DecorationView : public Component, public IDecorationView {
public:
    SceneObject& GetSceneObject() const override { return Object(); }
    void SetState(DecorationState state) override;
    void Describe(Fields& fields) override;

private:
    Ref<SceneObject> _dirtyVisual;
    Ref<SceneObject> _cleanedVisual;
};

} // namespace Velmora::Decorations
