#pragma once

#include "engine/ui/UiComponent.h"

namespace Velmora {

/// Base of what the player uses with a finger.
class Widget : public UiComponent {
public:
    bool IsInteractable() const { return _isInteractable; }
    void SetInteractable(bool isInteractable) { _isInteractable = isInteractable; }

    void Describe(Fields& fields) override { fields("interactable", _isInteractable); }

protected:
    /// Interactable itself, and every group around it lets its widgets be used.
    bool MayBeUsed() const;

private:
    bool _isInteractable = true;
};

} // namespace Velmora
