#pragma once

#include "engine/base/Event.h"
#include "engine/ui/PointerEvent.h"
#include "engine/ui/Widget.h"

namespace Velmora {

/// A value between two ends, shown by how far its fill reaches. With a handle the player can change it;
/// without one it is a progress bar.
class Slider : public Widget, public IPointerDownHandler, public IDragHandler {
public:
    /// Always between the ends, whatever it is set to; what is no number counts as the lower end.
    float Value() const { return _value; }
    void SetValue(float value);
    /// 0 to 1. 0 when both ends are the same.
    float NormalizedValue() const;
    void SetNormalizedValue(float value);
    void SetRange(float min, float max);

    Event<float> onChanged;

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;
    bool TakesDrags() const override;
    void OnPointerDown(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;

private:
    float Clamped(float value) const;
    void Follow(const PointerEvent& event);
    void Show();

    float _min = 0, _max = 1, _value = 0;
    /// "Fill" and "Handle" below it unless the scene names others.
    Ref<SceneObject> _fill;
    Ref<SceneObject> _handle;
};

} // namespace Velmora
