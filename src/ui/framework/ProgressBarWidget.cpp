/*
 * Moves a slider and a shown amount towards the model, at once or in a sequence. The amount last
 * shown is kept apart from the slider, because the slider stops at its ends while the amount may
 * lie beyond them. Animations start from these two values and finish with a plain refresh.
 */
#include "ui/framework/ProgressBarWidget.h"

#include <algorithm>
#include <cmath>

#include "engine/tweens/Tweens.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"

namespace Velmora::UI {

void ProgressBarWidget::Describe(Fields& fields)
{
    fields.Required("_progressSlider", _progressSlider)("_ease", _ease);
    fields("_canRefreshWhileAnimating", _canRefreshWhileAnimating);
}

// An amount of 150 out of 100 gives 1, and -20 gives 0. Without a positive maximum the bar is
// empty, which also avoids dividing by zero.
float ProgressBarWidget::Part(double amount) const
{
    return _model.maxAmount > 0 ? static_cast<float>(std::clamp(amount / _model.maxAmount, 0.0, 1.0)) : 0;
}

float ProgressBarWidget::SynchronizedProgress() const
{
    return _progressSlider->NormalizedValue();
}

void ProgressBarWidget::Show(double amount)
{
    if (_sequence->IsPlaying() && !_canRefreshWhileAnimating) {
        return;
    }
    // A tween left running would overwrite the values set below.
    _sequence->Kill();
    _progressSlider->SetNormalizedValue(Part(amount));
    _synchronizedValue = _model.currentAmount;
    ShowAmount(amount);
}

Sequence ProgressBarWidget::RefreshAnimated(float duration)
{
    const Sequence sequence = _sequence.Renew(GetTweens(), Previous::Kill);
    Animate(sequence, duration);
    return sequence.OnComplete({this, [this] { Refresh(); }});
}

void ProgressBarWidget::Animate(const Sequence& sequence, float duration)
{
    if (_model.currentAmount != _synchronizedValue) {
        AppendLeg(sequence, _model.currentAmount, duration, _ease);
    }
}

// Number and fill run side by side with the same duration and easing. The fill's target is
// clamped, so a leg from 100 to 120 out of 100 leaves a full bar standing.
void ProgressBarWidget::AppendLeg(const Sequence& sequence, double amount, float duration, Easing easing)
{
    const auto show = [this](double value) {
        _synchronizedValue = value;
        ShowAmount(value);
    };
    sequence
        .Append(TweenTo(*this, &ProgressBarWidget::SynchronizedValue, show, amount, duration).Ease(easing))
        .Join(TweenTo(*_progressSlider, &Slider::NormalizedValue, &Slider::SetNormalizedValue, Part(amount),
                      duration)
                  .Ease(easing));
}

// ---- with numbers

void ProgressBarLabelWidget::Describe(Fields& fields)
{
    ProgressBarWidget::Describe(fields);
    fields.Required("_currentProgressLabel", _currentProgressLabel)("_maxProgressLabel", _maxProgressLabel);
    fields("_showMaxValue", _showMaxValue)("_showProgressAsCountdown", _showProgressAsCountdown);
}

// Calling an empty `std::function` would throw, so without a formatter the text is empty.
std::string ProgressBarLabelWidget::Text(double amount) const
{
    return _model.numberToText ? _model.numberToText(amount) : std::string();
}

void ProgressBarLabelWidget::ShowAmount(double amount)
{
    _currentProgressLabel->SetText(Text(_showProgressAsCountdown ? _model.maxAmount - amount : amount));
    if (_showMaxValue && _maxProgressLabel) {
        _maxProgressLabel->SetText(Text(_model.maxAmount));
    }
}

void ProgressBarLabelWidget::Animate(const Sequence& sequence, float duration)
{
    const double from = SynchronizedValue(), to = _model.currentAmount;
    for (const double end : {_model.maxAmount, 0.0}) {
        if ((from < end && end < to) || (to < end && end < from)) {
            // From 80 to 120 out of 100 in one second, the first leg takes (100 - 80) / 40 = 0.5
            // seconds and the second the rest. In a single leg the fill would still be creeping up
            // after the number had passed 100. The comparisons above are strict, so the divisor
            // can't be zero.
            const float first = static_cast<float>((end - from) / (to - from)) * duration;
            AppendLeg(sequence, end, first, EasingKind::Linear);
            AppendLeg(sequence, to, duration - first, Ease());
            return;
        }
    }
    AppendLeg(sequence, to, duration, Ease());
}

} // namespace Velmora::UI
