#pragma once

#include <limits>

#include "engine/base/Math.h"
#include "engine/files/Fields.h"

namespace Velmora {

class SceneObject;

/// Where an object of a menu lies in its parent's rectangle: held by anchors (0..1 across the parent), sized
/// by what it adds to the span between them. Everything read here is right at once, also on inactive objects.
class RectTransform {
public:
    explicit RectTransform(SceneObject& object) : _object(object) {}
    RectTransform(SceneObject& object, const RectTransform& original);

    Vec2 AnchorMin() const { return _anchorMin; }
    Vec2 AnchorMax() const { return _anchorMax; }
    void SetAnchors(Vec2 min, Vec2 max);
    Vec2 Pivot() const { return _pivot; }
    void SetPivot(Vec2 pivot);
    /// The size beyond the span between the anchors: the whole size when they coincide.
    Vec2 SizeDelta() const { return _sizeDelta; }
    void SetSizeDelta(Vec2 size);
    /// From the anchors to the pivot.
    Vec2 AnchoredPosition() const { return _anchoredPosition; }
    void SetAnchoredPosition(Vec2 position);

    Vec2 Size() const;
    /// Changes the size, whatever the anchors are.
    void SetSize(Vec2 size);
    /// Spans the whole parent, as a rectangle does that nobody described.
    void FillParent();
    bool FillsParent() const;
    /// In its own space, where the pivot is the origin.
    Rect LocalRect() const;
    /// Lower left, upper left, upper right, lower right, in the space of the screen or world.
    void WorldCorners(Vec3 (&corners)[4]) const;
    /// Its middle there, wherever the pivot is.
    Vec3 WorldCenter() const;
    /// From a pixel of the screen to its own space. Menus lie flat on the screen, so this needs no camera.
    Vec2 ToLocal(Vec2 pixel) const;

private:
    friend class SceneObject;
    Vec2 ParentSize() const;
    /// The pivot in the parent's space.
    Vec2 LocalPosition() const;
    void SetLocalPosition(Vec2 position);
    Vec2 AnchorPoint() const;

    SceneObject& _object;
    Vec2 _anchorMin{0.5f, 0.5f};
    Vec2 _anchorMax{0.5f, 0.5f};
    Vec2 _pivot{0.5f, 0.5f};
    Vec2 _sizeDelta{100, 100};
    Vec2 _anchoredPosition;
};

/// How scene files write a rectangle: `"rect": { "anchor": "bottomRight", "size": [160, 160], "position":
/// [-24, 24] }`. What is left out stays as it is: a placed template changes only what it names.
struct RectSettings {
    static constexpr Vec2 unset{std::numeric_limits<float>::infinity(), 0};

    /// A corner ("topLeft"), an edge's middle ("top"), "center", or stretched along an edge ("stretchTop"),
    /// across the middle ("stretchX", "stretchY") or over the whole parent ("stretch"). The pivot goes with
    /// it.
    std::string anchor;
    Vec2 anchorMin = unset;
    Vec2 anchorMax = unset;
    Vec2 pivot = unset;
    Vec2 size = unset;
    Vec2 position = unset;

    void Describe(Fields& fields)
    {
        fields("anchor", anchor)("anchorMin", anchorMin)("anchorMax", anchorMax)("pivot", pivot);
        fields("size", size)("position", position);
    }
    /// False when the anchor's name is unknown.
    bool ApplyTo(RectTransform& rect) const;
};

} // namespace Velmora
