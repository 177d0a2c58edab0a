#pragma once

#include <cstdint>
#include <list>
#include <memory>
#include <string>
#include <variant>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/tweens/Sequence.h"
#include "engine/tweens/Tween.h"

namespace Velmora {

/// What a `Sequence` stands for: its steps, and how far it has come. Game code has no use for it.
class Timeline {
public:
    struct Pause {};
    struct Step {
        std::variant<Pause, Tween, Callback<void()>, std::shared_ptr<Timeline>> action;
        double start = 0;
        double end = 0;
        bool hasBegun = false;
        bool isDone = false;
    };
    enum class Event { Start, Update, Complete, Kill };

    /// False, and a line in the log, when it is too late.
    bool TakesSteps() const;
    Step StepOf(Sequence::Part part) const;
    void Insert(double at, Step step);
    void InsertFirst(Step step);
    double Length() const { return _length; }
    double LastStart() const { return _lastStart; }
    static constexpr int endless = 0;
    void Loop(int count) { _loops = count; }
    void SetTag(std::string tag) { _tag = std::move(tag); }
    void Add(Event event, Callback<void()> callback);

    /// Plays on by a frame.
    void Update(double deltaTime);
    void Complete();
    enum class Farewell { Told, Silent };
    void Kill(Farewell farewell = Farewell::Told);
    /// Stops the tweens of this owner; false when it has none.
    bool Stop(const Tracked& owner);
    /// Whether the owner of any step still lives.
    bool HasLivingSteps() const;
    void SetPaused(bool isPaused) { _isPaused = isPaused && !_isNested; }

    bool IsActive() const { return !_isCompleted && !_isKilled; }
    bool IsPlaying() const { return IsActive() && !_isPaused; }
    bool IsNested() const { return _isNested; }
    double Duration() const;
    const std::string& Tag() const { return _tag; }

private:
    class Busy;
    struct Listener {
        Event event;
        Callback<void()> callback;
    };

    bool IsEndless() const { return _loops == endless; }
    double CycleLength() const;
    /// Plays up to this time since its start, over all cycles.
    void PlayTo(double time);
    /// When something begins or ends next, in the present cycle.
    double NextMoment() const;
    void Visit(double moment);
    void Play(Step& step, double moment);
    void EndCycle(double time);
    void SkipCycles(double time);
    void Rewind();
    void Finish();
    bool HasLivingListeners() const;
    void Tell(Event event);

    std::vector<Step> _steps; // by start, then in the order in which they were added
    std::list<Listener> _listeners;
    std::string _tag;
    double _length = 0;
    double _lastStart = 0;
    double _time = 0;       // since its start
    double _cycleStart = 0; // likewise
    std::int64_t _cycle = 0;
    std::int64_t _loops = 1;
    std::size_t _firstOpen = 0; // the steps before it are done
    int _busyCount = 0;
    bool _hasStarted = false;
    bool _isNested = false;
    bool _isPaused = false;
    bool _isCompleted = false;
    bool _isKilled = false;
};

} // namespace Velmora
