#pragma once

#include "engine/scene/Component.h"
#include "engine/tweens/Sequence.h"

namespace Velmora::UI {

/// How a menu or a widget comes in and goes out. Its holder initializes it before the first use, and decides
/// what else happens: activity, touches, flags.
class UIVisibilityAnimationBase : public Component {
public:
    static constexpr bool isFlat = true;

    void Initialize() { InitializeInternal(); }
    void Dispose();
    /// What it still shows by itself is stopped or completed. What has become a step of another sequence
    /// belongs to that one.
    Sequence Show();
    Sequence Hide();
    virtual void ShowInstantly() { Show().Complete(); }
    virtual void HideInstantly() { Hide().Complete(); }
    /// In seconds.
    float LengthShowAnimation();
    float LengthHideAnimation();

    void Describe(Fields& fields) override;

protected:
    virtual void InitializeInternal() {}
    virtual void DisposeInternal() {}
    /// These build only: whatever they change belongs into a step.
    virtual Sequence ShowInternal() = 0;
    virtual Sequence HideInternal() = 0;

private:
    void EndPrevious();

    bool _handlePreviousSequence = true;
    bool _completePrevious = false;
    Sequence _currentSequence;
};

} // namespace Velmora::UI
