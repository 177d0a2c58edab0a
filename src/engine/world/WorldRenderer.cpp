/*
 * Draws the registered drawings once for each camera. Cameras with a target come first, then those
 * for the screen, each group by its order. For one camera the drawings are filtered by layer and
 * by the edges of the view, then sorted and painted from back to front. The two scratch lists are
 * refilled on each use and carry nothing over from one camera or frame to the next.
 */
#include "engine/world/WorldRenderer.h"

#include <algorithm>
#include <array>
#include <span>

#include "engine/drawing/Painter.h"
#include "engine/scene/SceneObject.h"
#include "engine/world/Camera.h"

namespace Velmora {
namespace {

/// Whether some of the box lies inside of each edge. They face inwards.
bool IsSeen(const Bounds& bounds, std::span<const Plane> edges)
{
    // Tests only the corner that reaches farthest along the edge's normal: for a normal of (1, 0,
    // 0) that is one with `max.x`. If even this one is not inside, no part of the box is. A box
    // near a corner of the view may pass although it is out of sight, which costs a needless draw
    // but loses nothing.
    return !bounds.IsEmpty() && std::all_of(edges.begin(), edges.end(), [&bounds](const Plane& edge) {
        const Vec3 innermost{edge.normal.x > 0 ? bounds.max.x : bounds.min.x,
                             edge.normal.y > 0 ? bounds.max.y : bounds.min.y,
                             edge.normal.z > 0 ? bounds.max.z : bounds.min.z};
        return (innermost - edge.point).Dot(edge.normal) > 0;
    });
}

} // namespace

void WorldRenderer::Add(Camera& camera)
{
    _cameras.push_back(&camera);
}

Camera* WorldRenderer::Main() const
{
    const auto main = std::find_if(_cameras.begin(), _cameras.end(),
                                   [](const Camera* camera) { return !camera->Target(); });
    return main == _cameras.end() ? nullptr : *main;
}

void WorldRenderer::Draw(Painter& painter)
{
    // Sorts a copy, because `Main` relies on `_cameras` keeping the order in which they were
    // added.
    _drawnCameras.assign(_cameras.begin(), _cameras.end());
    std::stable_sort(_drawnCameras.begin(), _drawnCameras.end(), [](const Camera* a, const Camera* b) {
        // The two negations compare whether there is a target, not which one. Only if both or
        // neither have one does the order decide.
        return !a->Target() != !b->Target() ? a->Target() != nullptr : a->Order() < b->Order();
    });
    for (const Camera* camera : _drawnCameras) {
        const RenderTexture* texture = camera->Texture();
        if (!texture) {
            Draw(painter, *camera);
            continue;
        }
        painter.BeginTexture(*texture, camera->GetMaterial().get());
        Draw(painter, *camera);
        painter.EndTexture();
        // A camera may have a texture but no target. Its picture was painted aside and must still
        // be brought to the screen, over the whole view.
        if (!camera->Target()) {
            const Vec2Int size = camera->ViewSize();
            painter.DrawTexture(*texture,
                                Quad::Of({{}, {static_cast<float>(size.x), static_cast<float>(size.y)}}));
        }
    }
}

void WorldRenderer::Draw(Painter& painter, const Camera& camera)
{
    const Vec3 eye = camera.Object().Position(), forward = camera.Forward();
    const std::array<Plane, 4> edges = camera.FrustumPlanes();
    _visible.clear();
    for (const WorldDrawing* drawing : _drawings) {
        const SceneObject& object = drawing->Owner().Object();
        // The shift binds first, then `&`, then `&&`: layer 3 tests the bit of value 8.
        if (camera.Mask() & LayerMask{1} << object.Layer() && IsSeen(drawing->WorldBounds(), edges)) {
            // Depth along the view direction, not the straight distance to the eye, so things side
            // by side in a plane facing the camera count as equally far.
            _visible.push_back({drawing, (object.Position() - eye).Dot(forward)});
        }
    }
    std::stable_sort(_visible.begin(), _visible.end(), [](const Visible& a, const Visible& b) {
        return a.drawing->order != b.drawing->order ? a.drawing->order < b.drawing->order
                                                    : a.distance > b.distance;
    });
    for (const Visible& visible : _visible) {
        visible.drawing->Draw(painter, camera);
    }
}

} // namespace Velmora
