/*
 * Turns the calls on a handle into steps and listeners of the shared `Timeline`, which does the
 * timing and playing. Methods that build go through `Open`, which refuses once the timeline has
 * started, ended or become a step. Listeners go through `Listen` and may still come after the
 * start. Each building method returns a copy of the handle, so calls can be chained.
 * `SequenceSlot` keeps one such handle and ends its sequence before making the next.
 */
#include "engine/tweens/Sequence.h"

#include <algorithm>
#include <utility>

#include "engine/base/Log.h"
#include "engine/tweens/Timeline.h"
#include "engine/tweens/Tweens.h"

namespace Velmora {
namespace {

/// None, and a line in the log, when the sequence takes no steps any more.
Timeline* Open(const std::shared_ptr<Timeline>& timeline)
{
    if (!timeline) {
        Log::Error("A step was added to no sequence");
        return nullptr;
    }
    return timeline->TakesSteps() ? timeline.get() : nullptr;
}

void Listen(const std::shared_ptr<Timeline>& timeline, Timeline::Event event, Callback<void()> callback)
{
    if (timeline) {
        timeline->Add(event, std::move(callback));
    } else {
        Log::Error("A callback was added to no sequence");
    }
}

} // namespace

Sequence Sequence::Append(Part part) const
{
    if (Timeline* timeline = Open(_timeline)) {
        // `StepOf` runs only when the step is accepted: a sequence handed to a closed one is not
        // made a step and stays on its own.
        timeline->Insert(timeline->Length(), timeline->StepOf(std::move(part)));
    }
    return *this;
}

Sequence Sequence::AppendInterval(float seconds) const
{
    if (Timeline* timeline = Open(_timeline)) {
        timeline->Insert(timeline->Length(), {Timeline::Pause(), 0, std::max(0.0f, seconds)});
    }
    return *this;
}

Sequence Sequence::AppendCallback(Callback<void()> callback) const
{
    if (Timeline* timeline = Open(_timeline)) {
        // A callback is a step without length, so it leaves the length as it is, and the next
        // appended step starts at the same time, after it.
        timeline->Insert(timeline->Length(), {std::move(callback)});
    }
    return *this;
}

Sequence Sequence::Prepend(Part part) const
{
    if (Timeline* timeline = Open(_timeline)) {
        timeline->InsertFirst(timeline->StepOf(std::move(part)));
    }
    return *this;
}

Sequence Sequence::PrependCallback(Callback<void()> callback) const
{
    if (Timeline* timeline = Open(_timeline)) {
        timeline->InsertFirst({std::move(callback)});
    }
    return *this;
}

Sequence Sequence::Join(Part part) const
{
    if (Timeline* timeline = Open(_timeline)) {
        // After steps of 2 and 1 seconds were appended, the last start is 2, so the joined one
        // runs from 2 as well. If it takes 4 seconds, the whole grows to 6. After a `Prepend` the
        // last start is 0.
        timeline->Insert(timeline->LastStart(), timeline->StepOf(std::move(part)));
    }
    return *this;
}

Sequence Sequence::Insert(float at, Part part) const
{
    if (Timeline* timeline = Open(_timeline)) {
        timeline->Insert(std::max(0.0f, at), timeline->StepOf(std::move(part)));
    }
    return *this;
}

Sequence Sequence::InsertCallback(float at, Callback<void()> callback) const
{
    if (Timeline* timeline = Open(_timeline)) {
        timeline->Insert(std::max(0.0f, at), {std::move(callback)});
    }
    return *this;
}

Sequence Sequence::Loop(int count) const
{
    if (Timeline* timeline = Open(_timeline)) {
        // At least 1, because 0 is the value of `Timeline::endless`.
        timeline->Loop(std::max(1, count));
    }
    return *this;
}

Sequence Sequence::LoopForever() const
{
    if (Timeline* timeline = Open(_timeline)) {
        timeline->Loop(Timeline::endless);
    }
    return *this;
}

Sequence Sequence::SetTag(std::string tag) const
{
    // Does not ask `Open`: a tag can be set at any time.
    if (_timeline) {
        _timeline->SetTag(std::move(tag));
    }
    return *this;
}

Sequence Sequence::OnStart(Callback<void()> callback) const
{
    Listen(_timeline, Timeline::Event::Start, std::move(callback));
    return *this;
}

Sequence Sequence::OnUpdate(Callback<void()> callback) const
{
    Listen(_timeline, Timeline::Event::Update, std::move(callback));
    return *this;
}

Sequence Sequence::OnComplete(Callback<void()> callback) const
{
    Listen(_timeline, Timeline::Event::Complete, std::move(callback));
    return *this;
}

Sequence Sequence::OnKill(Callback<void()> callback) const
{
    Listen(_timeline, Timeline::Event::Kill, std::move(callback));
    return *this;
}

// A callback may let go of this very handle: the copies keep the steps until they have returned.

void Sequence::Complete() const
{
    if (const std::shared_ptr<Timeline> timeline = _timeline) {
        timeline->Complete();
    }
}

void Sequence::Kill() const
{
    if (const std::shared_ptr<Timeline> timeline = _timeline) {
        timeline->Kill();
    }
}

void Sequence::Pause() const
{
    if (_timeline) {
        _timeline->SetPaused(true);
    }
}

void Sequence::Resume() const
{
    if (_timeline) {
        _timeline->SetPaused(false);
    }
}

bool Sequence::IsActive() const
{
    return _timeline && _timeline->IsActive();
}

bool Sequence::IsPlaying() const
{
    return _timeline && _timeline->IsPlaying();
}

bool Sequence::IsStep() const
{
    return _timeline && _timeline->IsNested();
}

float Sequence::Duration() const
{
    return _timeline ? static_cast<float>(_timeline->Duration()) : 0;
}

SequenceSlot::~SequenceSlot()
{
    // Silent, so that no `OnKill` callback reaches into an owner that is half destroyed.
    if (const std::shared_ptr<Timeline> timeline = _sequence._timeline) {
        timeline->Kill(Timeline::Farewell::Silent);
    }
}

Sequence SequenceSlot::Renew(Tweens& tweens, Previous previous)
{
    // Its last callbacks may fill the slot anew. That one ends likewise, but some would go on for ever.
    for (int round = 0; round < 10 && _sequence.IsActive(); ++round) {
        // The slot is emptied first, so whatever the callbacks put into it is told apart from the
        // one that is ending, and the next round finds it.
        const Sequence ending = std::exchange(_sequence, Sequence());
        if (previous == Previous::Complete) {
            ending.Complete();
        }
        // Does nothing after a full completion, which kills by itself. A step of another sequence
        // is only completed by `Complete` and still needs this.
        ending.Kill();
    }
    // What still fills the slot after ten rounds is killed without being completed.
    _sequence.Kill();
    return _sequence = tweens.Create();
}

} // namespace Velmora
