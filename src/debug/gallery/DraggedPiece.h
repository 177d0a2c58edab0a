#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/PointerEvent.h"

namespace Velmora::Gallery {

/// Hangs under the finger while it is dragged, and glides home when it is let go.
class DraggedPiece : public Component, public IBeginDragHandler, public IDragHandler, public IEndDragHandler {
public:
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;

private:
    Vec3 _home;
};

} // namespace Velmora::Gallery
