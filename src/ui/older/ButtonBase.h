#pragma once

#include <memory>
#include <string>

#include "engine/scene/Component.h"
#include "engine/scene/SceneEvent.h"
#include "engine/tweens/Easing.h"
#include "engine/tweens/Sequence.h"
#include "engine/ui/PointerEvent.h"
#include "ui/framework/PressTracker.h"
#include "ui/framework/RepeatClock.h"

namespace Velmora {
class Clock;
class Image;
class ParticleSystem;
class ScrollView;
class Sprite;
} // namespace Velmora
namespace Velmora::Music {
struct ISoundService;
}

namespace Velmora::Older {

/// The button of the older menus. It shrinks and darkens under the finger, clicks with a sound, and lets the
/// list that it stands in scroll. Works from `Initialize` on.
class ButtonBase : public Component,
                   public IPointerDownHandler,
                   public IPointerUpHandler,
                   public IPointerEnterHandler,
                   public IPointerExitHandler,
                   public IDragHandler,
                   public IEndDragHandler,
                   private UI::IPressable {
public:
    SceneEvent onClick;
    /// The button has sprung back, clicked or not.
    SceneEvent onClickReleased;

    void Initialize();
    void Dispose();

    bool Interactable() const { return _isInteractable; }
    /// Also changes the looks.
    void SetInteractable(bool isInteractable);
    bool IsParentCanvasInteractable() const;
    /// The colour at rest.
    void SetColorBackground(Color color);
    /// In seconds of the game.
    float TimeLastClick() const { return _timeLastClick; }
    bool IsPressedDown() const { return _isPressedDown; }
    bool IsPointerInside() const { return _press.IsInside(); }

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;
    void OnDisabled() override { _press.Vanish(_parentScroll.Get()); }
    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    void OnPointerEnter(PointerEvent& event) override;
    void OnPointerExit(PointerEvent& event) override;
    bool TakesDrags() const override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;

protected:
    virtual void InitializeInternal() {}
    virtual void DisposeInternal() {}
    void StartClick() override;
    /// The finger left it in any way.
    virtual void OnReleased(bool isValidClick);
    void OnClickDetected();
    virtual void ShowClickAnimation() { PlayClickFx(); }

    void ShowClickReleasedAnimation();
    /// In place of the present change of size.
    Sequence ScaleTo(float scale, Easing easing, float duration);
    void PlayClickFx();
    /// Ends a press without a click.
    void Cancel() { _press.Cancel(); }
    float Now() const;

private:
    bool IsInteractable() const final { return _isInteractable; }
    void ReleaseClick(bool isValidClick) final;
    void OnInteractableSet();
    void TintTo(Color color, float duration);

    Ref<Image> _background;
    bool _changeSprite = false;
    std::shared_ptr<Sprite> _enabledSprite;
    std::shared_ptr<Sprite> _disabledSprite;
    bool _changeColor = false;
    Color _enabledColor;
    Color _disabledColor;
    Ref<ParticleSystem> _onClickedFx;
    bool _useCustomSound = false;
    std::string _soundName;

    Clock* _clock = nullptr;
    Music::ISoundService* soundService = nullptr;
    Ref<ScrollView> _parentScroll;
    UI::PressTracker _press{*this, 0};
    SequenceSlot _scaleSequence;
    SequenceSlot _colorSequence;
    Color _originalColor;
    bool _isInteractable = false;
    bool _isPressedDown = false;
    float _timeLastClick = 0;
};

/// A button that clicks on and on while it is held, faster and faster. Letting go is no click.
class ButtonRepeatable : public ButtonBase {
public:
    int ClicksCount() const { return _clicks.ClicksCount(); }

    void Describe(Fields& fields) override;
    void OnUpdate(float deltaTime) override;

protected:
    void StartClick() override;
    void OnReleased(bool) override {}
    void ShowClickAnimation() override;

private:
    UI::RepeatClock _clicks;
    float _clickFxMinDelay = 0.07f;
    float _timeLastClickFx = 0;
};

} // namespace Velmora::Older
