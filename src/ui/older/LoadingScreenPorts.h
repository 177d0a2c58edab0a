#pragma once

#include "engine/tweens/Sequence.h"

namespace Velmora::Older {

/// Covers the game while the main scene changes. Once it is fully shown it tells the kernel.
struct ILoadingScreen {
    virtual ~ILoadingScreen() = default;
    virtual bool IsVisible() const = 0;
    virtual Sequence Show() = 0;
    virtual Sequence Hide() = 0;
    /// 0 to 1.
    virtual void SetProgress(float progress) = 0;
};

} // namespace Velmora::Older
