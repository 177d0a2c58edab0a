/*
 * Wraps the sequence a subclass builds in a new one and keeps its handle, so that the next `Show`,
 * `Hide` or `Dispose` can end what still plays.
 */
#include "ui/framework/UIVisibilityAnimationBase.h"

#include "engine/tweens/Tweens.h"

namespace Velmora::UI {
namespace {

// The sequence is built just to be measured. Without the kill it would start playing by itself.
float Measure(const Sequence& sequence)
{
    const float length = sequence.Duration();
    sequence.Kill();
    return length;
}

} // namespace

void UIVisibilityAnimationBase::Describe(Fields& fields)
{
    fields("_handlePreviousSequence", _handlePreviousSequence)("_completePrevious", _completePrevious);
}

void UIVisibilityAnimationBase::Dispose()
{
    _currentSequence.Kill();
    DisposeInternal();
}

void UIVisibilityAnimationBase::EndPrevious()
{
    if (!_handlePreviousSequence || _currentSequence.IsStep()) {
        return;
    }
    // Completing comes first, since the kill alone leaves everything wherever the old sequence had
    // brought it.
    if (_completePrevious) {
        _currentSequence.Complete();
    }
    _currentSequence.Kill();
}

Sequence UIVisibilityAnimationBase::Show()
{
    EndPrevious();
    return _currentSequence = GetTweens().Create().Append(ShowInternal());
}

Sequence UIVisibilityAnimationBase::Hide()
{
    EndPrevious();
    return _currentSequence = GetTweens().Create().Append(HideInternal());
}

float UIVisibilityAnimationBase::LengthShowAnimation()
{
    return Measure(ShowInternal());
}

float UIVisibilityAnimationBase::LengthHideAnimation()
{
    return Measure(HideInternal());
}

} // namespace Velmora::UI
