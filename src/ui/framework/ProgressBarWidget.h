#pragma once

#include <functional>
#include <string>

#include "engine/tweens/Sequence.h"
#include "ui/framework/ModelWidget.h"

namespace Velmora {
class Label;
class Slider;
} // namespace Velmora

namespace Velmora::UI {

/// How much there is of how much. There may be more than the maximum, or less than nothing.
struct ProgressBarModel {
    double currentAmount = 0;
    double maxAmount = 0;
    /// Writes an amount for the player; only labelled bars need it.
    std::function<std::string(double)> numberToText;
};

/// A bar that fills: at once by `Refresh`, or moving on from what the player saw last by `RefreshAnimated`.
class ProgressBarWidget : public ModelWidget<ProgressBarModel> {
public:
    Sequence RefreshAnimated(float duration);
    /// Full at once, whatever the model says.
    void SetAsMaxReached() { Show(_model.maxAmount); }

    /// What the model says, from 0 to 1.
    float Progress() const { return Part(_model.currentAmount); }
    /// What the player sees, from 0 to 1.
    float SynchronizedProgress() const;
    /// What the player sees, as an amount. It lies beyond the ends of the bar when the model does.
    double SynchronizedValue() const { return _synchronizedValue; }

    void Describe(Fields& fields) override;

protected:
    void RefreshInternal() override { Show(_model.currentAmount); }
    /// The way to the model's amount.
    virtual void Animate(const Sequence& sequence, float duration);
    virtual void ShowAmount(double) {}
    void AppendLeg(const Sequence& sequence, double amount, float duration, Easing easing);
    Easing Ease() const { return _ease; }

private:
    void Show(double amount);
    float Part(double amount) const;

    Ref<Slider> _progressSlider;
    EasingKind _ease = EasingKind::OutSine;
    /// Off: `Refresh` is ignored while the bar moves.
    bool _canRefreshWhileAnimating = true;
    SequenceSlot _sequence;
    double _synchronizedValue = 0;
};

/// A progress bar that also counts. When the amount passes an end of the bar, the fill waits there while the
/// number counts on.
class ProgressBarLabelWidget : public ProgressBarWidget {
public:
    void Describe(Fields& fields) override;

protected:
    void Animate(const Sequence& sequence, float duration) override;
    void ShowAmount(double amount) override;

private:
    std::string Text(double amount) const;

    Ref<Label> _currentProgressLabel;
    Ref<Label> _maxProgressLabel;
    bool _showMaxValue = true;
    /// Counts what is missing instead.
    bool _showProgressAsCountdown = false;
};

} // namespace Velmora::UI
