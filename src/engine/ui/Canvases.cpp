/*
 * Flattens the open menus into lists and works on those. `Refresh` walks the hierarchy from each
 * active topmost canvas and keeps nodes, layout rules and a sorted order of drawing until
 * something changes; `UpdateStates` works out fading, blocking and clipping anew for each drawing
 * and each cast. `Draw` goes through the order from back to front, `Cast` from front to back. The
 * lists hold plain pointers, so `Refresh` has to come before they are used.
 */
#include "engine/ui/Canvases.h"

#include <algorithm>
#include <tuple>

#include "engine/drawing/Painter.h"
#include "engine/scene/Lifecycle.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/LayoutRule.h"

namespace Velmora {
namespace {

/// Layouts push sizes up and down the hierarchy; a menu that has not settled by then never will.
constexpr int maxLayoutRounds = 12;

// Only one corner and the two edges are transformed, so a turned rectangle keeps its shape; depth
// is dropped.
Quad PlaceOf(const SceneObject& object)
{
    const Rect rect = object.Rect()->LocalRect();
    const Affine& place = object.ToWorld();
    const Vec3 origin = place.Point({rect.min.x, rect.min.y, 0});
    const Vec3 right = place.x * rect.size.x, up = place.y * rect.size.y;
    return {{origin.x, origin.y}, {right.x, right.y}, {up.x, up.y}};
}

bool Contains(const Quad& quad, Vec2 point)
{
    const Vec2 offset = point - quad.origin;
    // Solves point = origin + across * right + upwards * up. Edges (100, 0) and (0, 50) with an
    // offset of (25, 10) give area 5000, across 0.25 and upwards 0.2. A flat quad has no area and
    // is never hit. The far edges don't count, so that neighbours don't share a hit.
    const float area = quad.right.x * quad.up.y - quad.right.y * quad.up.x;
    if (area == 0) {
        return false;
    }
    const float across = (offset.x * quad.up.y - offset.y * quad.up.x) / area;
    const float upwards = (quad.right.x * offset.y - quad.right.y * offset.x) / area;
    return across >= 0 && across < 1 && upwards >= 0 && upwards < 1;
}

Rect Intersection(const Rect& a, const Rect& b)
{
    const Vec2 min{std::max(a.min.x, b.min.x), std::max(a.min.y, b.min.y)};
    const Vec2 max{std::min(a.Max().x, b.Max().x), std::min(a.Max().y, b.Max().y)};
    // Rectangles that don't meet, such as 0 to 10 and 20 to 30, give size 0 rather than -10.
    return {min, {std::max(max.x - min.x, 0.0f), std::max(max.y - min.y, 0.0f)}};
}

} // namespace

void Canvases::FitToScreen()
{
    for (Canvas* canvas : _canvases) {
        canvas->FitToScreen();
    }
}

void Canvases::Refresh()
{
    if (!_isStale && _rearrangements == _lifecycle.RearrangementCount()) {
        return;
    }
    // Flag and count are set before the walk, so a change reported during it leads to another one.
    _isStale = false;
    _rearrangements = _lifecycle.RearrangementCount();
    _nodes.clear();
    _drawn.clear();
    _rules.clear();
    for (const Canvas* canvas : _canvases) {
        if (canvas->IsActive() && canvas->IsTopmost()) {
            Collect(canvas->Object(), {}, canvas->Order());
        }
    }
    // Equal orders fall back on the place in the hierarchy, so children and later siblings lie on
    // top.
    std::sort(_drawn.begin(), _drawn.end(), [](const Drawn& a, const Drawn& b) {
        return std::tie(a.order, a.node) < std::tie(b.order, b.node);
    });
}

void Canvases::Collect(SceneObject& object, CanvasNode above, int order)
{
    if (!object.IsActive() || !object.Rect()) {
        return;
    }
    // Only canvas and parent are handed down; group, mask and graphic are each object's own.
    CanvasNode node{.object = &object, .canvas = above.canvas, .parent = above.parent};
    for (const auto& component : object.Components()) {
        auto* part = dynamic_cast<UiComponent*>(component.get());
        if (!part || !(part->IsActive() || part->JoinsWhenOff())) {
            continue;
        }
        part->Join(node);
        if (auto* rule = dynamic_cast<LayoutRule*>(part)) {
            rule->Collect();
            _rules.push_back(rule);
        }
    }
    if (node.canvas != above.canvas && above.canvas && node.canvas->HasOwnOrder()) {
        order = node.canvas->Order();
    }
    if (node.graphic || node.group || node.isMask || node.isArea) {
        const int index = static_cast<int>(_nodes.size());
        _nodes.push_back(node);
        if (node.graphic || node.isArea) {
            _drawn.push_back({node.graphic ? node.graphic->OrderOn(order) : order, index});
        }
        // Set after the copy was stored: the node keeps its own parent, and its children get this
        // one. Objects that aren't stored pass on the nearest stored one above them.
        node.parent = index;
    }
    for (std::size_t i = 0; i < object.ChildCount(); ++i) {
        Collect(object.Child(i), node, order);
    }
}

void Canvases::UpdateStates()
{
    _states.resize(_nodes.size());
    for (std::size_t i = 0; i < _nodes.size(); ++i) {
        const CanvasNode& node = _nodes[i];
        State& state = _states[i];
        // The parent's state is complete by now. Two nested groups of 0.5 each make 0.25.
        state = node.parent < 0 ? State{} : _states[static_cast<std::size_t>(node.parent)];
        if (node.group) {
            state.alpha *= node.group->Alpha();
            state.blocksRays = state.blocksRays && node.group->BlocksRays();
        }
        if (node.isMask) {
            const Rect rect = PlaceOf(*node.object).Around();
            state.clip = state.isClipped ? Intersection(state.clip, rect) : rect;
            state.isClipped = true;
        }
    }
}

void Canvases::UpdateLayout()
{
    bool isSettled = false;
    for (int round = 0; round < maxLayoutRounds && !isSettled; ++round) {
        Refresh();
        isSettled = true;
        // Sizes go up from the innermost, then down from the outermost.
        for (std::size_t i = 0; i < _rules.size(); ++i) {
            LayoutRule& rule = *_rules[round % 2 == 0 ? _rules.size() - 1 - i : i];
            // `Apply` stands first, so that each rule runs even after another has reported a
            // change.
            isSettled = !rule.Apply() && isSettled;
        }
    }
}

void Canvases::Draw(Painter& painter)
{
    Refresh();
    UpdateStates();
    const State* clipping = nullptr;
    for (const Drawn& drawn : _drawn) {
        const CanvasNode& node = _nodes[static_cast<std::size_t>(drawn.node)];
        const State& state = _states[static_cast<std::size_t>(drawn.node)];
        if (!node.graphic || state.alpha <= 0) {
            continue;
        }
        // Clips are already intersected, so one at a time is enough, and successive graphics with
        // the same one share it.
        if (clipping && !(state.isClipped && state.clip == clipping->clip)) {
            painter.PopClip();
            clipping = nullptr;
        }
        if (state.isClipped && !clipping) {
            painter.PushClip(state.clip);
            clipping = &state;
        }
        const Quad place = PlaceOf(*node.object);
        const float scale = node.object->ToWorld().y.Length();
        node.graphic->Draw(painter, place, scale, state.alpha);
    }
    if (clipping) {
        painter.PopClip();
    }
}

void Canvases::Cast(Vec2 pixel, std::vector<PointerHit>& hits)
{
    Refresh();
    UpdateStates();
    for (std::size_t i = _drawn.size(); i-- > 0;) {
        const CanvasNode& node = _nodes[static_cast<std::size_t>(_drawn[i].node)];
        const State& state = _states[static_cast<std::size_t>(_drawn[i].node)];
        // An area may have no graphic, hence it is asked first. Alpha plays no part: nodes that
        // are faded out still take hits.
        if ((node.isArea || node.graphic->TakesHits()) && state.blocksRays &&
            (!state.isClipped || state.clip.Contains(pixel)) && Contains(PlaceOf(*node.object), pixel)) {
            const int layer = node.object->Layer();
            // An object on layer 0 counts as being on its canvas's layer.
            hits.push_back({node.object, layer == 0 ? node.canvas->Object().Layer() : layer, node.canvas});
        }
    }
}

} // namespace Velmora
