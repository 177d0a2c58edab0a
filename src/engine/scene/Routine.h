#pragma once

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "engine/base/Tracked.h"

namespace Velmora {

/// What a routine can wait for with `co_await`, besides another routine.
struct NextFrame {};
/// After everything of this frame has been drawn.
struct EndOfFrame {};
/// Game time; never ends before the next frame.
struct Seconds {
    float duration;
};
/// Time on the clock: runs on while the game's time stands still.
struct RealSeconds {
    float duration;
};
/// Looked at once per frame, the first time at once.
struct Until {
    std::function<bool()> condition;
};

class RunningRoutine;

/// The part of a routine's coroutine that does not depend on its result.
class RoutinePromise {
public:
    std::suspend_always initial_suspend() noexcept { return {}; }
    auto final_suspend() noexcept { return BackToWaiter{}; }
    void unhandled_exception() { _exception = std::current_exception(); }

    template <class Wait>
    auto await_transform(Wait wait)
    {
        if constexpr (requires { wait.IsNested; }) {
            return Nested<Wait>{std::move(wait)};
        } else {
            return Pause<Wait>{std::move(wait)};
        }
    }

private:
    friend class RunningRoutine;
    struct BackToWaiter {
        bool await_ready() noexcept { return false; }
        template <class Promise>
        std::coroutine_handle<> await_suspend(std::coroutine_handle<Promise> ended) noexcept
        {
            return ended.promise().End();
        }
        void await_resume() noexcept {}
    };
    template <class Wait>
    struct Pause {
        Wait wait;
        bool await_ready() { return false; }
        template <class Promise>
        bool await_suspend(std::coroutine_handle<Promise> waiting)
        {
            return waiting.promise().Suspend(std::move(wait));
        }
        void await_resume() {}
    };
    template <class Inner>
    struct Nested {
        Inner inner;
        bool await_ready() { return false; }
        template <class Promise>
        std::coroutine_handle<> await_suspend(std::coroutine_handle<Promise> waiting)
        {
            return waiting.promise().Enter(inner._coroutine, inner._coroutine.promise(), waiting);
        }
        auto await_resume() { return inner.TakeResult(); }
    };

    std::coroutine_handle<> End() noexcept;
    std::coroutine_handle<> Enter(std::coroutine_handle<> inner, RoutinePromise& promise,
                                  std::coroutine_handle<> waiting);
    /// False when there is nothing to wait for.
    bool Suspend(NextFrame);
    bool Suspend(EndOfFrame);
    bool Suspend(Seconds wait);
    bool Suspend(RealSeconds wait);
    bool Suspend(Until wait);

    RunningRoutine* _running = nullptr;
    std::coroutine_handle<> _waiter;

protected:
    template <class>
    friend class RoutineOf;
    void Rethrow() const
    {
        if (_exception) {
            std::rethrow_exception(_exception);
        }
    }
    std::exception_ptr _exception;
};

/// Work that is spread over frames, with a result for the routine that awaits it. Written as a coroutine that
/// takes its arguments by value; does nothing until it is started or awaited.
///
/// A trap of g++ 12: a record built in braces, or a lambda with captures, inside a `co_await` expression is
/// destroyed twice. Give it a name on the line before.
template <class Result>
class RoutineOf {
public:
    static constexpr bool IsNested = true;

    struct PromiseWithResult : RoutinePromise {
        RoutineOf get_return_object()
        {
            return RoutineOf(std::coroutine_handle<PromiseWithResult>::from_promise(*this));
        }
        void return_value(Result value) { result.emplace(std::move(value)); }
        std::optional<Result> result;
    };
    struct PromiseWithout : RoutinePromise {
        RoutineOf get_return_object()
        {
            return RoutineOf(std::coroutine_handle<PromiseWithout>::from_promise(*this));
        }
        void return_void() {}
    };
    using promise_type = std::conditional_t<std::is_void_v<Result>, PromiseWithout, PromiseWithResult>;

    RoutineOf(RoutineOf&& other) noexcept : _coroutine(std::exchange(other._coroutine, nullptr)) {}
    RoutineOf& operator=(RoutineOf&& other) noexcept
    {
        std::swap(_coroutine, other._coroutine);
        return *this;
    }
    ~RoutineOf()
    {
        if (_coroutine) {
            _coroutine.destroy();
        }
    }

private:
    friend class RoutinePromise;
    friend class RunningRoutine;
    explicit RoutineOf(std::coroutine_handle<promise_type> coroutine) : _coroutine(coroutine) {}

    Result TakeResult()
    {
        _coroutine.promise().Rethrow();
        if constexpr (!std::is_void_v<Result>) {
            return std::move(*_coroutine.promise().result);
        }
    }

    std::coroutine_handle<promise_type> _coroutine;
};

using Routine = RoutineOf<void>;

/// A routine that was started: lets others stop it or see whether it still runs.
class RoutineHandle {
public:
    RoutineHandle() = default;
    bool IsRunning() const;
    /// Ends it where it waits, nested routines included, without any callback.
    void Stop();

private:
    friend class Routines;
    explicit RoutineHandle(std::weak_ptr<RunningRoutine> routine) : _routine(std::move(routine)) {}
    std::weak_ptr<RunningRoutine> _routine;
};

/// Runs the routines of the game, in the order in which they were started.
class Routines {
public:
    Routines();
    ~Routines();

    /// The first step, up to the first wait, runs inside this call, and its exception reaches the caller. A
    /// later exception is logged and ends only this routine. The routine ends with its owner.
    RoutineHandle Start(const Tracked& owner, Routine routine);
    void StopAll(const Tracked& owner);

    /// Waits that begin from here on count from this frame. The times are its own, in seconds.
    void BeginFrame(double gameTime, double realTime);
    /// Resumes what is due.
    void Update() { ResumeDue(Phase::Update); }
    void FinishFrame();
    std::size_t Count() const { return _running.size(); }

private:
    friend class RunningRoutine;
    enum class Phase { Update, FinishFrame };
    void ResumeDue(Phase phase);

    std::vector<std::shared_ptr<RunningRoutine>> _running;
    double _gameTime = 0;
    double _realTime = 0;
    long _frame = 0;
};

} // namespace Velmora
