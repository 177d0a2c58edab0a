#pragma once

#include <memory>

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/scene/Component.h"
#include "engine/tweens/Sequence.h"

namespace Velmora {
class AudioSource;
class CanvasGroup;
class Image;
class Label;
class LayoutElement;
class Sprite;
class Toggle;
} // namespace Velmora

namespace Velmora::Older {

/// Dresses the `Toggle` of its object: while that is on, it is larger, has other colours and shows its name.
class ButtonToggle : public Component {
public:
    /// Both are always called with true.
    Event<bool> onSelected;
    Event<bool> onDeselected;

    Velmora::Toggle& Toggle() const;
    bool IsSelected() const;
    void Initialize() { SubscribeToEvents(); }
    void SubscribeToEvents();
    void UnSubscribeToEvents();
    void Select();
    void Deselect();
    Sequence ShowSelectedAnimation(float duration);
    Sequence ShowDeselectedAnimation(float duration);

    void Describe(Fields& fields) override;
    void OnFirstUpdate() override { SubscribeToEvents(); }

protected:
    virtual void OnSelected();
    virtual void OnDeselected();

private:
    void OnValueChanged(bool isOn);
    void PlaySound();
    /// A new sequence, in place of the last one, that changes the colours.
    Sequence Recolor(Color background, Color label, float duration);

    Ref<LayoutElement> _element;
    Ref<Label> _label;
    Ref<Image> _icon;
    Ref<Image> _background;
    Ref<CanvasGroup> _nameGroup;
    Ref<AudioSource> _audioSource;
    Vec2 _normalSize;
    std::shared_ptr<Sprite> _normalBackground;
    Color _normalBackgroundColor;
    Color _normalLabelColor;
    Vec2 _expandedSize;
    std::shared_ptr<Sprite> _expandedBackground;
    Color _expandedBackgroundColor;
    Color _expandedLabelColor;
    SequenceSlot _sequence;
};

} // namespace Velmora::Older
