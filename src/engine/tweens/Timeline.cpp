/*
 * Plays steps sorted by start, in cycles, each step at its time within the cycle. `PlayTo` asks
 * `NextMoment` where something next begins or ends, lets `Visit` play the open steps up to there,
 * and repeats until the frame is used up; `EndCycle` then finishes, kills or rewinds. A nested
 * timeline is not advanced by its own `_time`: the outer one calls its `PlayTo` with the time
 * since the step began. Callbacks may complete or kill the timeline in the midst of this, so the
 * loops ask `IsActive` again and `Busy` delays the release of the steps.
 */
#include "engine/tweens/Timeline.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/base/Log.h"

namespace Velmora {
namespace {

constexpr double infinity = std::numeric_limits<double>::infinity();
/// Frames and durations are rounded: their sums may miss each other by this much, which must not cost a
/// frame.
constexpr double tolerance = 0.00001;
/// Endless cycles without length would never let the frame go on.
constexpr double shortestEndlessCycle = 0.001;

/// One step's failure must not keep the others from their turn. False when it failed.
template <class Action>
bool Guard(const char* what, const Action& action)
{
    try {
        action();
        return true;
    } catch (const std::exception& exception) {
        Log::Exception(what, exception);
        return false;
    }
}

} // namespace

/// Callbacks may kill the sequence that runs them: its steps are let go when the last of them has returned.
class Timeline::Busy {
public:
    // Counts, because a callback may call `Complete` or `Kill` within `PlayTo`: only the outermost
    // one releases.
    explicit Busy(Timeline& timeline) : _timeline(timeline) { ++_timeline._busyCount; }
    ~Busy()
    {
        if (--_timeline._busyCount == 0 && _timeline._isKilled) {
            // Moved out first, so that the members are already empty while the steps and callbacks
            // are destroyed.
            const auto steps = std::move(_timeline._steps);
            const auto listeners = std::move(_timeline._listeners);
        }
    }
    Busy(const Busy&) = delete;
    Busy& operator=(const Busy&) = delete;

private:
    Timeline& _timeline;
};

// ---- building

bool Timeline::TakesSteps() const
{
    if (_hasStarted || _isNested || !IsActive()) {
        Log::Error("A sequence was given a step or loops after it had {}",
                   _isNested ? "become a step itself" : "started");
        return false;
    }
    return true;
}

Timeline::Step Timeline::StepOf(Sequence::Part part) const
{
    if (Tween* tween = std::get_if<Tween>(&part)) {
        const double duration = std::max(0.0f, tween->_duration);
        return {std::move(*tween), 0, duration};
    }
    const std::shared_ptr<Timeline> inner = std::get<Sequence>(part)._timeline;
    // Becomes a pause without length. A sequence within itself would never come to an end.
    if (!inner || inner.get() == this) {
        return {};
    }
    if (inner->_hasStarted || inner->_isNested || !inner->IsActive()) {
        // One that plays by itself is waited for: 3 seconds long and 1 second in, it gives a pause
        // of 2. An endless one gives none, as nothing could come after it.
        const double rest = inner->IsActive() ? inner->Duration() - inner->_time : 0;
        return {Pause(), 0, rest < infinity ? rest : 0};
    }
    if (inner->IsEndless()) {
        Log::Warning("An endless sequence became a step of another one: it plays once");
        inner->_loops = 1;
    }
    // From here on it refuses steps and cannot be paused. An earlier pause is lifted, since the
    // outer sequence sets its time.
    inner->_isNested = true;
    inner->_isPaused = false;
    return {inner, 0, inner->Duration()};
}

void Timeline::Insert(double at, Step step)
{
    step.start += at;
    step.end += at;
    _lastStart = step.start;
    _length = std::max(_length, step.end);
    // The upper bound puts it behind steps with the same start, so these run in the order in which
    // they were added.
    const auto place = std::upper_bound(_steps.begin(), _steps.end(), step.start,
                                        [](double start, const Step& other) { return start < other.start; });
    _steps.insert(place, std::move(step));
}

void Timeline::InsertFirst(Step step)
{
    // The end of a new step is its length. With 0.5 seconds put first, a step from 1 to 2 moves to
    // 1.5 to 2.5.
    for (Step& later : _steps) {
        later.start += step.end;
        later.end += step.end;
    }
    _lastStart = 0;
    _length += step.end;
    _steps.insert(_steps.begin(), std::move(step));
}

void Timeline::Add(Event event, Callback<void()> callback)
{
    if (IsActive()) {
        // A list, because a callback may add another while `Tell` walks through it.
        _listeners.push_back({event, std::move(callback)});
    } else {
        Log::Error("A sequence that has ended was given a callback");
    }
}

double Timeline::CycleLength() const
{
    return IsEndless() ? std::max(_length, shortestEndlessCycle) : _length;
}

double Timeline::Duration() const
{
    return IsEndless() ? infinity : _length * static_cast<double>(_loops);
}

// ---- playing

void Timeline::Update(double deltaTime)
{
    if (IsPlaying()) {
        _time += deltaTime;
        PlayTo(_time);
    }
}

void Timeline::Complete()
{
    if (IsActive()) {
        if (IsEndless()) {
            // Makes the present cycle the last: in cycle 3, counted from 0, the loops become 4,
            // and `EndCycle` finishes as soon as it has counted to 4.
            _loops = _cycle + 1;
        }
        PlayTo(infinity);
    }
}

void Timeline::PlayTo(double time)
{
    const Busy busy(*this);
    if (!_hasStarted) {
        // Set before the callbacks run, so that they can neither add steps nor bring about a
        // second start.
        _hasStarted = true;
        Tell(Event::Start);
    }
    // A long frame is cut wherever something begins or ends, so that callbacks come in the order of time.
    while (IsActive()) {
        const double limit = time - _cycleStart;
        const double moment = NextMoment();
        // A step that ends at 0.3 is played at 0.299995 already, instead of a frame later.
        if (moment > limit + tolerance) {
            Visit(limit);
            break;
        }
        Visit(moment);
        if (IsActive() && moment >= CycleLength()) {
            EndCycle(time);
        }
    }
    // When it has finished, `Finish` has told of the update already.
    if (IsActive()) {
        Tell(Event::Update);
    }
}

double Timeline::NextMoment() const
{
    double next = CycleLength();
    for (std::size_t i = _firstOpen; i < _steps.size() && _steps[i].start < next; ++i) {
        const Step& step = _steps[i];
        if (step.isDone) {
            continue;
        }
        // Steps are sorted by start, so no later one begins sooner, and the loop condition has
        // ruled out an earlier end.
        if (!step.hasBegun) {
            return step.start;
        }
        const auto* inner = std::get_if<std::shared_ptr<Timeline>>(&step.action);
        // The inner moment counts from the inner cycle. For a step at 2 whose second cycle began
        // at 1 and has its next moment at 0.5, this is 3.5.
        const double end = inner ? step.start + (*inner)->_cycleStart + (*inner)->NextMoment() : step.end;
        next = std::min(next, end);
    }
    return next;
}

void Timeline::Visit(double moment)
{
    for (std::size_t i = _firstOpen; i < _steps.size() && _steps[i].start <= moment && IsActive(); ++i) {
        if (!_steps[i].isDone) {
            Play(_steps[i], moment);
        }
    }
    // Stops at the first open step, even if later ones are done; those are passed over by their
    // `isDone`.
    while (_firstOpen < _steps.size() && _steps[_firstOpen].isDone) {
        ++_firstOpen;
    }
}

void Timeline::Play(Step& step, double moment)
{
    step.hasBegun = true;
    if (auto* tween = std::get_if<Tween>(&step.action)) {
        step.isDone = moment >= step.end;
        // A step from 2 to 4 is half way at 3. One without length is done at once, so nothing is
        // divided by zero, and a done one lands exactly on 1.
        const double time = step.isDone ? 1 : (moment - step.start) / (step.end - step.start);
        if (!Guard("A tween stopped", [&] { tween->MoveTo(static_cast<float>(std::max(0.0, time))); })) {
            tween->Stop();
        }
    } else if (auto* inner = std::get_if<std::shared_ptr<Timeline>>(&step.action)) {
        if ((*inner)->IsActive()) {
            (*inner)->PlayTo(moment - step.start);
        }
        // Asks the inner timeline and not the end of the step, as it may have been killed early.
        step.isDone = !(*inner)->IsActive();
    } else {
        // Marked before the callback runs: should that complete this very sequence, the step is
        // not played a second time.
        step.isDone = moment >= step.end;
        if (const auto* callback = std::get_if<Callback<void()>>(&step.action)) {
            Guard("A step of a sequence", *callback);
        }
    }
}

void Timeline::EndCycle(double time)
{
    ++_cycle;
    if (!IsEndless() && _cycle >= _loops) {
        // Endless ones that can reach nobody any more are killed instead, and so do not tell of a
        // completion.
        Finish();
    } else if (IsEndless() && !HasLivingSteps() && !HasLivingListeners()) {
        Kill();
    } else {
        _cycleStart += CycleLength();
        SkipCycles(time);
        Rewind();
    }
}

/// A frame may be hours long: cycles of mere tweens that lie within it show nothing.
void Timeline::SkipCycles(double time)
{
    const bool areMere = std::all_of(_steps.begin(), _steps.end(), [](const Step& step) {
        return std::holds_alternative<Tween>(step.action) || std::holds_alternative<Pause>(step.action);
    });
    if (areMere) {
        // The last cycle is never skipped, so that the tweens arrive at their end. For 10 loops of
        // 1 second and a frame up to 3.5, the first cycle is over, 2 more are covered and 8 could
        // be skipped: it goes on in cycle 3 with half a second to play.
        const double left = IsEndless() ? infinity : static_cast<double>(_loops - _cycle - 1);
        const double covered = std::floor((time - _cycleStart) / CycleLength());
        // Without length, 0 / 0 may come out above; `fmin` then takes the other number, where
        // `std::min` could keep the NaN.
        const double skipped = std::max(0.0, std::fmin(covered, left));
        _cycle += static_cast<std::int64_t>(skipped);
        _cycleStart += skipped * CycleLength();
    }
}

void Timeline::Rewind()
{
    const Busy busy(*this);
    // Backwards, so that where several tweens move the same value, the earliest has the last word
    // and its start value stands.
    for (std::size_t i = _steps.size(); i-- > 0;) {
        Step& step = _steps[i];
        step.hasBegun = step.isDone = false;
        if (auto* tween = std::get_if<Tween>(&step.action)) {
            Guard("A tween could not return to its start", [&] { tween->MoveTo(0); });
        } else if (auto* inner = std::get_if<std::shared_ptr<Timeline>>(&step.action)) {
            (*inner)->_isCompleted = (*inner)->_hasStarted = false;
            (*inner)->_cycle = 0;
            (*inner)->_cycleStart = 0;
            (*inner)->Rewind();
        }
    }
    _firstOpen = 0;
}

void Timeline::Finish()
{
    // Set before telling, so that a callback which calls `Complete` again finds it over.
    _isCompleted = true;
    Tell(Event::Update);
    Tell(Event::Complete);
    // A step is kept, because the next cycle of the outer sequence may rewind and replay it. It is
    // killed with the whole.
    if (!_isNested) {
        Kill();
    }
}

void Timeline::Kill(Farewell farewell)
{
    if (_isKilled) {
        return;
    }
    const Busy busy(*this);
    // Set first, so that a callback which kills again returns at once and `OnKill` comes once.
    // Inner sequences tell theirs before this one.
    _isKilled = true;
    for (Step& step : _steps) {
        if (auto* inner = std::get_if<std::shared_ptr<Timeline>>(&step.action)) {
            (*inner)->Kill(farewell);
        }
    }
    if (farewell == Farewell::Told) {
        Tell(Event::Kill);
    }
}

// ---- owners and listeners

bool Timeline::Stop(const Tracked& owner)
{
    bool hasAny = false;
    for (Step& step : _steps) {
        if (auto* inner = std::get_if<std::shared_ptr<Timeline>>(&step.action)) {
            hasAny |= (*inner)->Stop(owner);
        } else if (auto* tween = std::get_if<Tween>(&step.action); tween && tween->IsOf(owner)) {
            // The step itself stays and still takes its time, so the others keep their places.
            tween->Stop();
            hasAny = true;
        }
    }
    return hasAny;
}

bool Timeline::HasLivingSteps() const
{
    return std::any_of(_steps.begin(), _steps.end(), [](const Step& step) {
        if (const auto* inner = std::get_if<std::shared_ptr<Timeline>>(&step.action)) {
            return (*inner)->HasLivingSteps();
        }
        if (const auto* callback = std::get_if<Callback<void()>>(&step.action)) {
            return static_cast<bool>(*callback);
        }
        // A pause reaches nobody and does not count as living.
        const auto* tween = std::get_if<Tween>(&step.action);
        return tween && tween->IsAlive();
    });
}

bool Timeline::HasLivingListeners() const
{
    return std::any_of(_listeners.begin(), _listeners.end(),
                       [](const Listener& listener) { return static_cast<bool>(listener.callback); });
}

void Timeline::Tell(Event event)
{
    // Goes on to the remaining listeners even when one of them kills the sequence; the callers'
    // `Busy` keeps the list until then.
    for (const Listener& listener : _listeners) {
        if (listener.event == event) {
            Guard("A callback of a sequence", listener.callback);
        }
    }
}

} // namespace Velmora
