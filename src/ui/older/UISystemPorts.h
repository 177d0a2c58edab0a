#pragma once

namespace Velmora::Older {

/// What other menus must know of those that lie above them.
struct IUISystem {
    virtual ~IUISystem() = default;
    virtual bool HasOpenMenu() const = 0;
};

} // namespace Velmora::Older
