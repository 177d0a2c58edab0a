#pragma once

#include "engine/ui/UiComponent.h"

namespace Velmora {

/// Hides what lies below it in the hierarchy but outside of its rectangle.
class Mask : public UiComponent {
private:
    void Join(CanvasNode& node) override { node.isMask = true; }
};

} // namespace Velmora
