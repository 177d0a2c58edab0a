#pragma once

#include <vector>

#include "engine/base/Math.h"
#include "engine/scene/Layers.h"

namespace Velmora {

class Camera;
class Component;
class Painter;

/// Something that cameras see.
class WorldDrawing {
public:
    virtual ~WorldDrawing() = default;
    virtual Bounds WorldBounds() const = 0;
    virtual void Draw(Painter& painter, const Camera& camera) const = 0;
    virtual const Component& Owner() const = 0;

    /// Higher ones are drawn later, over the others; on equal orders the one nearer to the camera.
    int order = 0;
};

/// Draws the world for each camera: sprites, particles and whatever else enters itself here.
class WorldRenderer {
public:
    void Add(WorldDrawing& drawing) { _drawings.push_back(&drawing); }
    void Remove(WorldDrawing& drawing) { std::erase(_drawings, &drawing); }
    void Add(Camera& camera);
    void Remove(Camera& camera) { std::erase(_cameras, &camera); }
    /// The camera that was switched on first of those that draw on the screen; none without any.
    Camera* Main() const;

    /// First what menus show as a picture, then the screen.
    void Draw(Painter& painter);

private:
    struct Visible {
        const WorldDrawing* drawing;
        float distance;
    };

    void Draw(Painter& painter, const Camera& camera);

    std::vector<WorldDrawing*> _drawings;
    std::vector<Camera*> _cameras;
    // Kept from frame to frame to save the allocations.
    std::vector<const Camera*> _drawnCameras;
    std::vector<Visible> _visible;
};

} // namespace Velmora
