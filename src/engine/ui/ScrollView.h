#pragma once

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/ui/PointerEvent.h"
#include "engine/ui/UiComponent.h"

namespace Velmora {

class RectTransform;

/// A window onto something larger that the player moves with a finger, or with the mouse's wheel. It hides
/// what lies outside of it, also while it is switched off and stands still. A button inside that takes drags
/// itself may pass them on by calling the handlers here.
class ScrollView : public UiComponent,
                   public IPotentialDragHandler,
                   public IBeginDragHandler,
                   public IDragHandler,
                   public IEndDragHandler,
                   public IWheelHandler {
public:
    RectTransform* Content() const;
    /// Its own rectangle unless the scene names another.
    RectTransform& Viewport() const;
    bool IsHorizontal() const { return _isHorizontal; }

    /// 0 shows the content's left or lower end, 1 its right or upper one. 0 along a side on which everything
    /// is seen.
    Vec2 Position() const;
    void SetPosition(Vec2 position);
    void StopMovement() { _velocity = {}; }
    bool IsDragged() const { return _isDragged; }

    /// Called once per frame in which the position has changed.
    Event<Vec2> onChanged;

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;
    void OnLateUpdate(float deltaTime) override;
    void OnDisabled() override;
    void OnPotentialDrag(PointerEvent& event) override;
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;
    void OnWheel(PointerEvent& event) override;

protected:
    /// "Content" below it unless the scene names another. It lies directly in the viewport.
    Ref<SceneObject> _content;

private:
    void Join(CanvasNode& node) override;
    bool JoinsWhenOff() const override { return true; }
    /// How much of the content doesn't fit into the viewport.
    Vec2 Hidden() const;
    /// How far the content's lower left corner lies from that of the viewport.
    Vec2 Offset() const;
    void SetOffset(Vec2 offset);
    /// The nearest offset that leaves no gap.
    Vec2 Settled(Vec2 offset) const;

    bool _isHorizontal = false;
    bool _isVertical = true;
    Ref<SceneObject> _viewport;

    bool _isDragged = false;
    Vec2 _grip; // from the pointer to the content's corner
    Vec2 _velocity;
    Vec2 _lastOffset, _lastPosition;
};

} // namespace Velmora
