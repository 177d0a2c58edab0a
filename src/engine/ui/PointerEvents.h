#pragma once

#include <memory>
#include <vector>

#include "engine/ui/ClickFilter.h"
#include "engine/ui/PointerEvent.h"
#include "engine/ui/Raycaster.h"

namespace Velmora {

class Canvas;
class Input;
struct Touch;

/// Turns fingers and the mouse into events for the menus, and for those parts of the world that take them.
/// Also knows, at any time, whether something lies over a place of the screen.
class PointerEvents {
public:
    /// Earlier ones lie in front.
    void AddCaster(IRaycaster& caster) { _casters.push_back(&caster); }
    void RemoveCaster(IRaycaster& caster) { std::erase(_casters, &caster); }

    /// Everything under the pixel, the nearest to the viewer first. Holds until the next cast.
    const std::vector<PointerHit>& Cast(Vec2 pixel);
    /// Over any canvas, or over the given one.
    bool IsOverCanvas(Vec2 pixel, const Canvas* canvas = nullptr);
    /// Over something that belongs to the menu and takes touches.
    bool IsOverMenu(Vec2 pixel, const SceneObject& menu);

    /// One filter for the whole game; the last one set counts.
    void SetFilter(Ref<IClickFilter> filter) { _filter = filter; }
    IClickFilter* Filter() const { return _filter.Get(); }

    /// The object that keyboard and focus belong to. A press beside it lets it go.
    SceneObject* Selected() const { return _selected.Get(); }
    void Select(SceneObject* object) { _selected = object; }

    /// Sends the events of this frame: those of the fingers or, when there is none, of the mouse.
    void Update(const Input& input);

private:
    struct Pointer {
        PointerEvent event;
        bool isInUse = false;
        bool mayClick = false;
        std::vector<Ref<SceneObject>> entered; // the innermost first
    };

    Pointer& PointerOf(int finger, int button);
    void UpdateTouch(const Touch& touch);
    void UpdateMouse(const Input& input, int button);
    void Turn(Pointer& pointer, float wheel);
    void Press(Pointer& pointer);
    void Hover(Pointer& pointer, SceneObject* object);
    void Drag(Pointer& pointer);
    void Release(Pointer& pointer);
    /// The application lost the pointer: whoever is pressed lets go, and nothing is clicked or dropped.
    void Cancel(Pointer& pointer);
    void Finish(Pointer& pointer);
    SceneObject* ObjectAt(Vec2 pixel);
    ClickPass MayReceive(const SceneObject* target, bool isPressed, bool isReleased) const;

    std::vector<IRaycaster*> _casters;
    std::vector<PointerHit> _hits;
    // Pointers are kept for the next finger; handlers may start events of their own meanwhile.
    std::vector<std::unique_ptr<Pointer>> _pointers;
    std::vector<Ref<SceneObject>> _left; // while a pointer goes from one object to another
    Ref<IClickFilter> _filter;
    Ref<SceneObject> _selected;
};

} // namespace Velmora
