#pragma once

#include "engine/ui/UiComponent.h"

namespace Velmora {

/// Fades, blocks or lets through everything below it at once.
class CanvasGroup : public UiComponent {
public:
    float Alpha() const { return _alpha; }
    void SetAlpha(float alpha) { _alpha = alpha; }
    /// Off: the widgets below take no clicks. They still lie over what is behind them.
    bool IsInteractable() const { return _isInteractable; }
    void SetInteractable(bool isInteractable) { _isInteractable = isInteractable; }
    /// Off: pointers go through everything below.
    bool BlocksRays() const { return _blocksRays; }
    void SetBlocksRays(bool blocksRays) { _blocksRays = blocksRays; }

    /// Whether all groups around the object let its widgets be used.
    static bool IsInteractable(const SceneObject& object);

    void Describe(Fields& fields) override
    {
        fields("alpha", _alpha)("interactable", _isInteractable)("blocksRays", _blocksRays);
    }

private:
    void Join(CanvasNode& node) override { node.group = this; }

    float _alpha = 1;
    bool _isInteractable = true;
    bool _blocksRays = true;
};

} // namespace Velmora
