#pragma once

#include "engine/scene/Component.h"

namespace Velmora::UI {

/// A reason to show an object of a menu: a component beside `ElementVisibilityComponent`.
struct IElementVisibilityCondition {
    virtual ~IElementVisibilityCondition() = default;
    virtual bool MeetsCondition() const = 0;
};

/// Shows its object while all conditions on it hold. Whoever owns the object says when to look anew.
class ElementVisibilityComponent : public Component {
public:
    static constexpr bool isFlat = true;

    bool RefreshVisibility();
    /// As of the last time.
    bool IsVisible() const { return _isVisible; }

private:
    bool _isVisible = false;
};

} // namespace Velmora::UI
