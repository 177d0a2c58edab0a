/*
 * Runs coroutines step by step over the frames. Start wraps one in a RunningRoutine and takes its
 * first step; later steps come from ResumeDue, in Update or FinishFrame. At a co_await the promise
 * records in the RunningRoutine what to wait for, or enters a nested routine, and IsDue reads that
 * record. BeginFrame must set the clocks before the frame's steps, as waits are counted from them.
 */
#include "engine/scene/Routine.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

namespace Velmora {

/// One started routine: the chain of coroutines that await each other, and what the innermost one waits for.
class RunningRoutine {
public:
    RunningRoutine(Routines& routines, const Tracked& owner, Routine routine)
        : _routines(routines),
          _owner(&owner),
          _ownerAddress(&owner),
          _outermost(std::move(routine)),
          _innermost(_outermost._coroutine)
    {
        // The promise keeps this bare pointer, so a RunningRoutine must stay at its address; Start
        // creates it behind a shared pointer.
        _outermost._coroutine.promise()._running = this;
    }

    std::string Name() const
    {
        const auto* component = dynamic_cast<const Component*>(_owner.Object());
        return component
                   ? fmt::format("A routine of {} on {}", component->ClassName(), component->Object().Name())
                   : "A routine";
    }
    // A new object can get the address of a dead one, so the address alone does not prove
    // ownership.
    bool IsOwnedBy(const Tracked& owner) const { return _ownerAddress == &owner && _owner.IsAlive(); }
    // The innermost handle becomes null when the outermost coroutine reaches its end.
    bool HasEnded() const { return _isStopped || !_owner.IsAlive() || !_innermost; }
    bool IsDue(Routines::Phase phase) const
    {
        // A coroutine that is just running must not be resumed again, which could otherwise happen
        // if its own code led back to Update.
        if (HasEnded() || _isActive) {
            return false;
        }
        if (phase == Routines::Phase::FinishFrame || _waitsForEndOfFrame) {
            return phase == Routines::Phase::FinishFrame && _waitsForEndOfFrame;
        }
        // The condition comes last, so it is not called before the frame and both clocks have been
        // reached.
        return _routines._frame >= _frame && _routines._gameTime >= _gameTime &&
               _routines._realTime >= _realTime && (!_condition || _condition());
    }

    /// Runs up to the next wait. Throws what leaves the outermost coroutine.
    void Resume()
    {
        // The old wait is cleared first, because the coroutine records its next one during resume.
        _waitsForEndOfFrame = false;
        _condition = nullptr;
        _isActive = true;
        _innermost.resume();
        _isActive = false;
        if (!_innermost) {
            // Rethrows an exception that the coroutine ended with.
            _outermost.TakeResult();
        }
    }
    void Stop()
    {
        _isStopped = true;
        // A routine may stop itself, but its frame must not be destroyed while it runs. It then
        // goes on to its next wait, and the caller of Resume, seeing that it has ended, calls Stop
        // again to release it.
        if (!_isActive) {
            Release();
        }
    }
    /// Destroys the coroutines, and with them everything that they hold.
    void Release() { const Routine released = std::move(_outermost); }

private:
    friend class RoutinePromise;

    /// Never ends before the next frame.
    void Wait(double gameSeconds, double realSeconds)
    {
        // Seconds of 0.5 begun in frame 10 at game time 3 are over from frame 11 on, once the game
        // time reaches 3.5. The clock that is not used stays at 0.
        _frame = _routines._frame + 1;
        _gameTime = gameSeconds > 0 ? _routines._gameTime + gameSeconds : 0;
        _realTime = realSeconds > 0 ? _routines._realTime + realSeconds : 0;
    }

    Routines& _routines;
    Life _owner;
    const Tracked* _ownerAddress;
    // Owns the whole chain: a nested routine lives in the frame of the one that awaits it, so
    // destroying this one destroys all.
    Routine _outermost;
    std::coroutine_handle<> _innermost;
    long _frame = 0;
    double _gameTime = 0;
    double _realTime = 0;
    std::function<bool()> _condition;
    bool _waitsForEndOfFrame = false;
    bool _isActive = false;
    bool _isStopped = false;
};

std::coroutine_handle<> RoutinePromise::End() noexcept
{
    // The awaiting coroutine goes on within the same step. The outermost has none, and the no-op
    // handle returns control to Resume.
    _running->_innermost = _waiter;
    return _waiter ? _waiter : std::noop_coroutine();
}

std::coroutine_handle<> RoutinePromise::Enter(std::coroutine_handle<> inner, RoutinePromise& promise,
                                              std::coroutine_handle<> waiting)
{
    // The nested coroutine shares the RunningRoutine, so its waits hold up the whole chain.
    // Returning its handle starts it at once, without losing a frame.
    promise._running = _running;
    promise._waiter = waiting;
    _running->_innermost = inner;
    return inner;
}

bool RoutinePromise::Suspend(NextFrame)
{
    _running->Wait(0, 0);
    return true;
}

bool RoutinePromise::Suspend(EndOfFrame)
{
    _running->_waitsForEndOfFrame = true;
    return true;
}

bool RoutinePromise::Suspend(Seconds wait)
{
    _running->Wait(static_cast<double>(wait.duration), 0);
    return true;
}

bool RoutinePromise::Suspend(RealSeconds wait)
{
    _running->Wait(0, static_cast<double>(wait.duration));
    return true;
}

bool RoutinePromise::Suspend(Until wait)
{
    if (wait.condition()) {
        // The coroutine goes on without a pause when the condition already holds.
        return false;
    }
    _running->Wait(0, 0);
    _running->_condition = std::move(wait.condition);
    return true;
}

bool RoutineHandle::IsRunning() const
{
    const auto routine = _routine.lock();
    return routine && !routine->HasEnded();
}

void RoutineHandle::Stop()
{
    if (const auto routine = _routine.lock()) {
        routine->Stop();
    }
}

Routines::Routines() = default;
Routines::~Routines() = default;

RoutineHandle Routines::Start(const Tracked& owner, Routine routine)
{
    auto running = std::make_shared<RunningRoutine>(*this, owner, std::move(routine));
    // Listed before its first step, so that StopAll can already find it during that step.
    _running.push_back(running);
    try {
        running->Resume();
    } catch (...) {
        running->Stop();
        throw;
    }
    if (running->HasEnded()) {
        running->Stop();
    }
    return RoutineHandle(running);
}

void Routines::StopAll(const Tracked& owner)
{
    for (std::size_t i = 0; i < _running.size(); ++i) {
        if (_running[i]->IsOwnedBy(owner)) {
            // Destroying a coroutine runs destructors that may start routines and move the list's
            // storage. Hence the index and the copy of the pointer.
            const auto routine = _running[i];
            routine->Stop();
        }
    }
}

void Routines::BeginFrame(double gameTime, double realTime)
{
    _gameTime = gameTime;
    _realTime = realTime;
    ++_frame;
}

void Routines::FinishFrame()
{
    ResumeDue(Phase::FinishFrame);
    // Ended routines leave the list only here, after the loop, so that indices stay valid while
    // routines are resumed.
    std::erase_if(_running, [](const auto& routine) { return routine->HasEnded(); });
}

void Routines::ResumeDue(Phase phase)
{
    // Those started meanwhile have made their first step already.
    const std::size_t count = _running.size();
    for (std::size_t i = 0; i < count; ++i) {
        const std::shared_ptr<RunningRoutine> routine = _running[i];
        try {
            if (routine->IsDue(phase)) {
                routine->Resume();
            }
        } catch (const std::exception& exception) {
            const std::string name = routine->Name();
            routine->Stop();
            Log::Exception(name, exception);
        }
        // Also releases those that were stopped during their step or whose owner has died.
        if (routine->HasEnded()) {
            routine->Stop();
        }
    }
}

} // namespace Velmora
