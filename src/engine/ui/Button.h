/*
 * A clickable widget for others to build on: the pointer handlers decide when it is clicked, the
 * virtual `Click` what happens then.
 */
#pragma once

#include "engine/base/Math.h"
#include "engine/scene/SceneEvent.h"
#include "engine/ui/PointerEvent.h"
#include "engine/ui/Widget.h"

namespace Velmora {

/// Something to click. It shrinks under the finger.
class Button : public Widget,
               public IPointerDownHandler,
               public IPointerUpHandler,
               public IPointerExitHandler,
               public IPointerClickHandler {
public:
    SceneEvent onClick;

    void Describe(Fields& fields) override;
    void OnDisabled() override;
    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    void OnPointerExit(PointerEvent& event) override;
    void OnPointerClick(PointerEvent& event) override;

protected:
    // An override has to call this one if `onClick` is still to be raised.
    virtual void Click() { onClick(); }

private:
    void Release();

    // Means something only while `_isPressed` is true.
    Vec3 _restingScale;
    bool _isPressed = false;
};

} // namespace Velmora
