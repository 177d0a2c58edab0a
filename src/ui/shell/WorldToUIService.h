/*
 * Turns a point of the world into a place on the screen by asking the camera registered as
 * "World", and drops the third component of its answer.
 */
#pragma once

#include "engine/base/Container.h"
#include "engine/world/Camera.h"
#include "ui/shell/ShellPorts.h"

namespace Velmora::UI {

class WorldToUIService : public IWorldToUIService {
public:
    void Inject(Container& container) { container.FillNamed("World", _worldCamera); }

    Vec2 ConvertToScreenSpaceUiPosition(Vec3 worldPosition) const override
    {
        const Vec3 pixel = _worldCamera->WorldToScreen(worldPosition);
        return {pixel.x, pixel.y};
    }

private:
    Camera* _worldCamera = nullptr;
};

} // namespace Velmora::UI
