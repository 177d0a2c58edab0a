/*
 * Works out where a menu rectangle lies from five stored values: two anchors, pivot, size delta
 * and anchored position. Size and position are not stored but derived at each call from the
 * parent's rectangle, which asks its own parent in turn, so a change further up shows at once. The
 * public setters tell the object that it moved, and the world-space methods go through the
 * object's transform. RectSettings lays the values of a scene file over an existing rectangle.
 */
#include "engine/scene/RectTransform.h"

#include "engine/scene/SceneObject.h"

namespace Velmora {

// Copies the five values but belongs to the new object, so the same values can give another size
// under another parent.
RectTransform::RectTransform(SceneObject& object, const RectTransform& original)
    : _object(object),
      _anchorMin(original._anchorMin),
      _anchorMax(original._anchorMax),
      _pivot(original._pivot),
      _sizeDelta(original._sizeDelta),
      _anchoredPosition(original._anchoredPosition)
{}

void RectTransform::SetAnchors(Vec2 min, Vec2 max)
{
    _anchorMin = min;
    _anchorMax = max;
    _object.MarkMoved();
}

void RectTransform::SetPivot(Vec2 pivot)
{
    _pivot = pivot;
    _object.MarkMoved();
}

void RectTransform::SetSizeDelta(Vec2 size)
{
    _sizeDelta = size;
    _object.MarkMoved();
}

void RectTransform::SetAnchoredPosition(Vec2 position)
{
    _anchoredPosition = position;
    _object.MarkMoved();
}

Vec2 RectTransform::ParentSize() const
{
    const SceneObject* parent = _object.Parent();
    // Without a parent rectangle the span between the anchors is zero, and the size delta alone is
    // the size.
    return parent && parent->Rect() ? parent->Rect()->Size() : Vec2{};
}

Vec2 RectTransform::Size() const
{
    // For a parent 400 wide, anchors at 0 and 1 and a delta of -20 give a width of 380.
    return ParentSize() * (_anchorMax - _anchorMin) + _sizeDelta;
}

void RectTransform::SetSize(Vec2 size)
{
    // Solves Size for the delta. With anchors apart, the result holds only for the parent's
    // present size and grows or shrinks with it later.
    SetSizeDelta(size - ParentSize() * (_anchorMax - _anchorMin));
}

void RectTransform::FillParent()
{
    _anchorMin = {0, 0};
    _anchorMax = {1, 1};
    _sizeDelta = _anchoredPosition = {};
    _object.MarkMoved();
}

bool RectTransform::FillsParent() const
{
    // The comparison is exact, which suits the values that FillParent writes. The pivot plays no
    // part.
    return _anchorMin == Vec2{0, 0} && _anchorMax == Vec2{1, 1} && _sizeDelta == Vec2{} &&
           _anchoredPosition == Vec2{};
}

Vec2 RectTransform::ToLocal(Vec2 pixel) const
{
    const Vec3 local = _object.ToWorld().Inverse().Point({pixel.x, pixel.y, 0});
    return {local.x, local.y};
}

Rect RectTransform::LocalRect() const
{
    const Vec2 size = Size();
    // A size of 100 by 50 with the pivot at (0.5, 0) begins at (-50, 0).
    return {Vec2{} - size * _pivot, size};
}

void RectTransform::WorldCorners(Vec3 (&corners)[4]) const
{
    const Rect rect = LocalRect();
    const Vec2 max = rect.Max();
    const Affine& place = _object.ToWorld();
    // Each corner is transformed by itself, so the result also fits a rotated rectangle.
    corners[0] = place.Point({rect.min.x, rect.min.y, 0});
    corners[1] = place.Point({rect.min.x, max.y, 0});
    corners[2] = place.Point({max.x, max.y, 0});
    corners[3] = place.Point({max.x, rect.min.y, 0});
}

Vec3 RectTransform::WorldCenter() const
{
    const Vec2 center = LocalRect().Center();
    return _object.ToWorld().Point({center.x, center.y, 0});
}

Vec2 RectTransform::AnchorPoint() const
{
    const SceneObject* parent = _object.Parent();
    if (!parent || !parent->Rect()) {
        return {};
    }
    const Rect rect = parent->Rect()->LocalRect();
    // The pivot's share of the span between the anchors: in a parent 400 wide with a centred
    // pivot, x starts at -200, and anchors at 0 and 1 with a pivot of 0.5 give -200 + 400 * 0.5 =
    // 0.
    return rect.min + rect.size * (_anchorMin + (_anchorMax - _anchorMin) * _pivot);
}

Vec2 RectTransform::LocalPosition() const
{
    return AnchorPoint() + _anchoredPosition;
}

void RectTransform::SetLocalPosition(Vec2 position)
{
    // The inverse of LocalPosition. It depends on the parent, the anchors and the pivot, so these
    // must be in place first.
    _anchoredPosition = position - AnchorPoint();
}

bool RectSettings::ApplyTo(RectTransform& rect) const
{
    struct Named {
        const char* name;
        Vec2 min, max;
    };
    static constexpr Named anchors[] = {
        {"center", {0.5f, 0.5f}, {0.5f, 0.5f}}, {"top", {0.5f, 1}, {0.5f, 1}},
        {"bottom", {0.5f, 0}, {0.5f, 0}},       {"left", {0, 0.5f}, {0, 0.5f}},
        {"right", {1, 0.5f}, {1, 0.5f}},        {"topLeft", {0, 1}, {0, 1}},
        {"topRight", {1, 1}, {1, 1}},           {"bottomLeft", {0, 0}, {0, 0}},
        {"bottomRight", {1, 0}, {1, 0}},        {"stretch", {0, 0}, {1, 1}},
        {"stretchX", {0, 0.5f}, {1, 0.5f}},     {"stretchY", {0.5f, 0}, {0.5f, 1}},
        {"stretchTop", {0, 1}, {1, 1}},         {"stretchBottom", {0, 0}, {1, 0}},
        {"stretchLeft", {0, 0}, {0, 1}},        {"stretchRight", {1, 0}, {1, 1}},
    };
    const Named* named = nullptr;
    for (const Named& candidate : anchors) {
        named = candidate.name == anchor ? &candidate : named;
    }
    if (rect.FillsParent() && (named || size != unset)) {
        // Whoever names a size or an edge no longer means the whole parent.
        rect.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
        // The size is written as a delta below, so with the anchors still spread, 160 in a parent
        // 1000 wide would come out as 1160.
        rect.SetSizeDelta({100, 100});
    }
    if (named) {
        rect.SetAnchors(named->min, named->max);
        rect.SetPivot((named->min + named->max) * 0.5f);
        // A stretched side fills its parent until a size is given.
        const Vec2 old = rect.SizeDelta();
        // "stretchTop" spreads only in x: its width delta becomes 0 and its height stays.
        rect.SetSizeDelta({named->min.x < named->max.x ? 0 : old.x, named->min.y < named->max.y ? 0 : old.y});
    }
    // Explicit values come after the named anchor and so win over it, each one by itself.
    rect.SetAnchors(anchorMin == unset ? rect.AnchorMin() : anchorMin,
                    anchorMax == unset ? rect.AnchorMax() : anchorMax);
    if (pivot != unset) {
        rect.SetPivot(pivot);
    }
    if (size != unset) {
        rect.SetSizeDelta(size);
    }
    if (position != unset) {
        rect.SetAnchoredPosition(position);
    }
    // The other settings have been applied even when the name is unknown.
    return named || anchor.empty();
}

} // namespace Velmora
