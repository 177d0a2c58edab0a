/*
 * Picks the side by which a canvas scales from the shape of the screen, once when enabled and
 * again after each change of the screen's size; the screen must be injected before that.
 */
#include "ui/older/iPadCanvasScaler.h"

#include "engine/base/Container.h"
#include "engine/drawing/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"

namespace Velmora::Older {

void iPadCanvasScaler::Inject(Container& container)
{
    container.Fill(_screen);
}

bool iPadCanvasScaler::IsMobileAspectRatio() const
{
    // 1080 x 1920 is a phone, as 1080 < 1200; 1536 x 2048 is a tablet, as 1536 is not below 1280.
    return static_cast<float>(_screen->Size().x) < static_cast<float>(_screen->Size().y) * 0.625f;
}

void iPadCanvasScaler::Adjust()
{
    // Stored even without a canvas, so OnUpdate doesn't try again each frame.
    _lastScreenSize = _screen->Size();
    if (Canvas* canvas = Object().Get<Canvas>()) {
        canvas->SetMatch(IsMobileAspectRatio() ? ScreenMatch::Width : ScreenMatch::Height);
    }
}

void iPadCanvasScaler::OnUpdate(float)
{
    // The window of a desktop may become another device at any time.
    if (!(_lastScreenSize == _screen->Size())) {
        Adjust();
    }
}

} // namespace Velmora::Older
