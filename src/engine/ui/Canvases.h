#pragma once

#include <vector>

#include "engine/base/Math.h"
#include "engine/ui/Raycaster.h"
#include "engine/ui/UiComponent.h"

namespace Velmora {

class Lifecycle;
class Painter;

/// All menus that are open: fits them to the screen, lays them out, draws them and finds what lies under a
/// pixel. Part of the engine's loop; game code works with the components instead.
class Canvases : public IRaycaster {
public:
    explicit Canvases(const Lifecycle& lifecycle) : _lifecycle(lifecycle) {}

    void Add(Canvas& canvas) { _canvases.push_back(&canvas); }
    void Remove(Canvas& canvas) { std::erase(_canvases, &canvas); }
    /// Something was switched on or off, or is drawn in another order.
    void MarkChanged() { _isStale = true; }

    /// Before anything of a frame looks at a rectangle.
    void FitToScreen();
    /// After the late updates. Also for whoever can't wait for the end of the frame to measure a menu.
    void UpdateLayout();
    void Draw(Painter& painter);
    void Cast(Vec2 pixel, std::vector<PointerHit>& hits) override;

private:
    /// What a node takes from those above it.
    struct State {
        float alpha = 1;
        bool blocksRays = true;
        bool isClipped = false;
        Rect clip;
    };
    struct Drawn {
        int order;
        int node;
    };

    /// Walks the hierarchy again if it has changed since.
    void Refresh();
    void Collect(SceneObject& object, CanvasNode above, int order);
    void UpdateStates();

    const Lifecycle& _lifecycle;
    std::vector<Canvas*> _canvases;
    // Parents come before their children; kept from frame to frame, as is the order of drawing.
    std::vector<CanvasNode> _nodes;
    std::vector<State> _states;
    std::vector<Drawn> _drawn;
    std::vector<LayoutRule*> _rules;
    unsigned _rearrangements = 0;
    bool _isStale = true;
};

} // namespace Velmora
