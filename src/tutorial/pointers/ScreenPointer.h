#pragma once

#include "engine/animation/Animator.h"
#include "engine/scene/SceneObject.h"
#include "engine/tweens/Sequence.h"
#include "engine/ui/Canvas.h"
#include "tutorial/pointers/PointersPorts.h"

namespace Velmora::UI {
struct IWorldToUIService;
}

namespace Velmora::Pointers {

/// A place on the canvas, or beside the middle of an object, with which it then goes.
struct Spot {
    Vec2 place;
    Ref<SceneObject> object{};
    bool isTied = false;

    static Spot At(SceneObject& object, Vec2 offset = {}) { return {offset, &object, true}; }
    bool IsThere() const { return !isTied || (object && object->IsActive()); }
};

/// The hand on its canvas: taps a spot, rests on it, or drags from one to another.
class ScreenPointer : public Component {
public:
    void ShowPointerAt(const Spot& spot, bool isStatic, Callback<void()> callback);
    /// Logs an error, and calls back all the same, when there is nothing to point at.
    void ShowPointerOver(SceneObject* element, Vec2 offset, bool isStatic, Callback<void()> callback);
    void ShowPointerSwipe(const Spot& from, const Spot& to, Callback<void()> onFinished);
    /// Of a place in menus.
    Vec2 ConvertWorldToCanvasPoint(Vec3 worldPoint) const;
    void Hide();

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;
    void OnLateUpdate(float) override { Place(); }
    void OnDisabled() override { _sequence->Kill(); }

private:
    /// How far the hand reaches from its fingertip, its jumps included.
    static constexpr float reach = 240;

    static bool IsOnRight(Vec2 position) { return position.x > 0; }
    Sequence StartShow(const Spot& from, const Spot& to, bool isStatic);
    Vec2 PointOf(const Spot& spot) const;
    /// Towards the middle of the canvas, where there is room for it.
    void Turn();
    void Place();

    Ref<Animator> _pointer;
    Ref<Canvas> _canvas;
    UI::IWorldToUIService* _worldToUIService = nullptr;
    SequenceSlot _sequence;
    Spot _from, _to;
    /// How much of the way between them the hand has covered.
    float _way = 0;
    bool _isShown = false;
};

/// Shows the one hand for whoever asks last.
class ScreenPointerService : public IScreenPointerService {
public:
    void Inject(Container& container);
    void OnInjected();

    void ShowScreenPointer(SceneObject* element, Vec2 offset, bool isStatic,
                           Callback<void()> onFinished) override;
    void HideScreenPointer(Callback<void()> onFinished) override;
    void ShowScreenPointer(Vec2 position, Vec2 offset, bool isStatic, Callback<void()> onFinished) override;
    void ShowSwipePointer(Vec2 fromPosition, Vec2 toPosition, Callback<void()> onFinished) override;
    void ShowSwipePointer(SceneObject& from, SceneObject& to, Callback<void()> onFinished) override;
    int CurrentShow() const override { return _isShown ? _showCount : 0; }

private:
    void StartShow();

    ScreenPointer* _pointer = nullptr;
    Tweens* _tweens = nullptr;
    int _showCount = 0;
    bool _isShown = false;
};

} // namespace Velmora::Pointers
