#pragma once

#include "engine/base/Math.h"
#include "engine/scene/Component.h"

namespace Velmora {
class Screen;
}

namespace Velmora::Older {

/// Lets the canvas of its object scale with the width of phones and with the height of tablets: menus fill
/// the one and don't grow out of the other.
class iPadCanvasScaler : public Component {
public:
    bool IsMobileAspectRatio() const;
    bool IsTabletAspectRatio() const { return !IsMobileAspectRatio(); }

    void Inject(Container& container) override;
    void OnEnabled() override { Adjust(); }
    void OnUpdate(float deltaTime) override;

private:
    void Adjust();

    Screen* _screen = nullptr;
    Vec2Int _lastScreenSize;
};

} // namespace Velmora::Older
