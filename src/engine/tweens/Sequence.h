#pragma once

#include <memory>
#include <string>
#include <variant>

#include "engine/base/Callback.h"
#include "engine/tweens/Tween.h"

namespace Velmora {

class Timeline;
class Tweens;

/// Steps in time: tweens, callbacks, pauses and other sequences. A handle: copies mean the same sequence, and
/// one that was never given a sequence does nothing.
///
///     GetTweens()
///         .Create()
///         .Append(TweenTo(*this, &Bubble::Scale, &Bubble::SetScale, 1, 0.2f).Ease({EasingKind::OutBack, 3}))
///         .AppendCallback({this, [this] { _isVisible = true; }});
///
/// It starts by itself in the next frame, unless it has become a step of another sequence or is paused, and
/// takes steps until then. Callbacks run when it plays, never while it is built. A callback that throws is
/// logged, a step whose owner is gone is skipped, and the sequence goes on: its last callback always comes,
/// unless it is killed.
class Sequence {
public:
    /// What can have a length: a tween or a whole sequence. A sequence that already plays goes on by itself,
    /// and its step is a pause until it ends.
    using Part = std::variant<Tween, Sequence>;

    Sequence() = default;

    /// After everything so far.
    Sequence Append(Part part) const;
    Sequence AppendInterval(float seconds) const;
    Sequence AppendCallback(Callback<void()> callback) const;
    /// Before everything so far, which moves back.
    Sequence Prepend(Part part) const;
    Sequence PrependCallback(Callback<void()> callback) const;
    /// Together with what was added last.
    Sequence Join(Part part) const;
    Sequence Insert(float at, Part part) const;
    Sequence InsertCallback(float at, Callback<void()> callback) const;

    /// Plays it so many times, each time from the values of the first; nested, as one step.
    Sequence Loop(int count) const;
    /// Until it is completed or killed, or until nobody is left whom its steps could reach.
    Sequence LoopForever() const;
    Sequence SetTag(std::string tag) const;

    /// These may be added as long as it is active. Several of a kind run in their order.
    Sequence OnStart(Callback<void()> callback) const;
    Sequence OnUpdate(Callback<void()> callback) const;
    Sequence OnComplete(Callback<void()> callback) const;
    /// At its end in any case: after `OnComplete`, or when it is killed. Of a step, with the whole.
    Sequence OnKill(Callback<void()> callback) const;

    /// Takes it to its end state at once, all callbacks included, also when it never started. An endless one
    /// ends with its present cycle.
    void Complete() const;
    /// Stops it where it stands. What it is a step of goes on.
    void Kill() const;
    /// Without effect on a step of another sequence.
    void Pause() const;
    void Resume() const;

    /// From the moment it is made until it is completed or killed.
    bool IsActive() const;
    /// Active and not paused.
    bool IsPlaying() const;
    /// It belongs to another sequence, which plays it and ends it.
    bool IsStep() const;
    /// Seconds, all loops included; infinity for an endless one.
    float Duration() const;

private:
    friend class SequenceSlot;
    friend class Timeline;
    friend class Tweens;
    explicit Sequence(std::shared_ptr<Timeline> timeline) : _timeline(std::move(timeline)) {}

    std::shared_ptr<Timeline> _timeline;
};

/// What becomes of the sequence that another one replaces.
enum class Previous { Complete, Kill };

/// Holds the one running sequence of its owner, and kills it when the owner dies, then without `OnKill`: the
/// owner is being taken apart.
class SequenceSlot {
public:
    SequenceSlot() = default;
    ~SequenceSlot();
    SequenceSlot(const SequenceSlot&) = delete;
    SequenceSlot& operator=(const SequenceSlot&) = delete;

    /// Ends the present sequence, then makes an empty one in its place.
    Sequence Renew(Tweens& tweens, Previous previous);
    const Sequence& Get() const { return _sequence; }
    const Sequence* operator->() const { return &_sequence; }

private:
    Sequence _sequence;
};

} // namespace Velmora
