#pragma once

namespace Velmora::Dialog {

/// Lets characters speak to the player.
struct IDialogService {
    virtual ~IDialogService() = default;
    virtual bool IsVisible() const = 0;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
};

} // namespace Velmora::Dialog
