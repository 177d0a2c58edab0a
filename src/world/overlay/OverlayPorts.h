#pragma once

namespace Velmora::Overlay {

/// The bubbles that hang over the building: health bars, coins, buttons.
struct IGameElementsWidget {
    virtual ~IGameElementsWidget() = default;
    /// Something has come, gone or changed its state.
    virtual void Refresh() = 0;
};

} // namespace Velmora::Overlay
