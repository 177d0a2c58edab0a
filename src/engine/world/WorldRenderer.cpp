#include "engine/world/WorldRenderer.h"

#include <algorithm>

#include "engine/drawing/Painter.h"
#include "engine/scene/SceneObject.h"
#include "engine/world/Camera.h"

namespace Velmora {
namespace {

bool IsSeen(const Bounds& bounds, const Camera& camera)
{
    if (bounds.IsEmpty()) {
        return false;
    }
    const Vec2Int view = camera.ViewSize();
    Vec2 min{std::numeric_limits<float>::max(), std::numeric_limits<float>::max()}, max = min * -1;
    for (const float x : {bounds.min.x, bounds.max.x}) {
        for (const float y : {bounds.min.y, bounds.max.y}) {
            for (const float z : {bounds.min.z, bounds.max.z}) {
                const Vec3 corner = camera.WorldToScreen({x, y, z});
                min = {std::min(min.x, corner.x), std::min(min.y, corner.y)};
                max = {std::max(max.x, corner.x), std::max(max.y, corner.y)};
            }
        }
    }
    return max.x > 0 && max.y > 0 && min.x < static_cast<float>(view.x) && min.y < static_cast<float>(view.y);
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
    _drawnCameras.assign(_cameras.begin(), _cameras.end());
    std::stable_sort(_drawnCameras.begin(), _drawnCameras.end(), [](const Camera* a, const Camera* b) {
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
    _visible.clear();
    for (const WorldDrawing* drawing : _drawings) {
        const SceneObject& object = drawing->Owner().Object();
        if (camera.Mask() & LayerMask{1} << object.Layer() && IsSeen(drawing->WorldBounds(), camera)) {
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
