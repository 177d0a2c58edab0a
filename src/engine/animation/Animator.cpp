/*
 * Plays animation states on layers that run side by side, each layer being in one state at a time.
 * Triggers, flags, Play and the end of a clip all lead to Enter, which starts a state; Animate
 * then advances time, calls the moments passed and poses each layer. Show finally combines the
 * layers and hands one pose to each object. Moments run arbitrary calls that may change the state
 * or disable the animator midway, so the code checks for that after them.
 */
#include "engine/animation/Animator.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/base/NearestWord.h"
#include "engine/scene/SceneEvent.h"

namespace Velmora {
namespace {

// Only numbers are mixed. The sprite and activity of the new state apply from the first blended
// frame.
AnimationPose Blend(const AnimationPose& from, const AnimationPose& to, float part)
{
    return {Lerp(from.move, to.move, part),
            Lerp(from.turn, to.turn, part),
            Lerp(from.scale, to.scale, part),
            Lerp(from.color, to.color, part),
            to.sprite,
            to.active};
}

/// Both at once.
void Add(AnimationPose& pose, const AnimationPose& other)
{
    pose.move += other.move;
    pose.turn += other.turn;
    // Scales and colors are factors, so two layers at 0.5 show 0.25, while moves and turns add up.
    // For sprite and activity the later layer wins.
    pose.scale = pose.scale * other.scale;
    pose.color = pose.color * other.color;
    pose.sprite = other.sprite ? other.sprite : pose.sprite;
    pose.active = other.active != Switch::Unchanged ? other.active : pose.active;
}

} // namespace

Animator::~Animator()
{
    // The list holds a bare pointer to this animator, so it has to be taken out before the memory
    // goes.
    if (_animations) {
        _animations->Remove(*this);
    }
}

void Animator::Inject(Container& container)
{
    container.Fill(_animations);
}

void Animator::OnEnabled()
{
    Prepare();
    for (Layer& layer : _layers) {
        // A state chosen by Play or SetTrigger before enabling is kept.
        if (layer.state == none) {
            Enter(layer, Wanted(layer), 0);
            if (State(layer.state).startsAnywhere) {
                // Keeps copies of the same object out of step. With a fresh phase and a clip of 2
                // seconds, the first starts at about 1.24 and the second at about 0.47.
                SkipTo(layer, _animations->NextPhase());
            }
        }
    }
    _animations->Add(*this);
    Show();
}

void Animator::OnDisabled()
{
    _animations->Remove(*this);
    // Besides making the next enabling start afresh, this tells an Advance further up the stack to
    // stop, if a moment did the disabling.
    for (Layer& layer : _layers) {
        layer.state = none;
    }
    for (AnimatedObject& object : _objects) {
        AnimationPose rest;
        if (object.Get() == &Object()) {
            // Unchanged would bring back the activity from before the animation and so undo the
            // switch.
            rest.active = Object().IsSwitchedOn() ? Switch::On : Switch::Off; // that was just decided
        }
        object.Show(rest);
    }
}

// Runs once, on first need. Casts are parallel to the states: each lists, in the order of the
// clip's tracks, the indices of its objects in _objects. The first state found for a layer number
// becomes that layer's default.
void Animator::Prepare()
{
    if (!_casts.empty()) {
        return;
    }
    for (int i = 0; i < static_cast<int>(_states.size()); ++i) {
        const AnimatorState& state = State(i);
        if (std::none_of(_layers.begin(), _layers.end(),
                         [&](const Layer& layer) { return layer.number == state.layer; })) {
            Layer& layer = _layers.emplace_back();
            layer.number = state.layer;
            layer.first = i;
        }
        Cast& cast = _casts.emplace_back();
        if (state.clip) {
            for (const auto& [path, track] : state.clip->Tracks()) {
                cast.push_back(FindObject(path));
            }
        }
    }
    // Sizes have to wait until every clip has added its objects, since Pose writes by those
    // indices.
    for (Layer& layer : _layers) {
        layer.shown.resize(_objects.size());
        layer.before.resize(_objects.size());
    }
}

void Animator::Check(const std::function<void(const std::string& problem)>& report) const
{
    for (const auto& [name, state] : _states) {
        if (!state.clip) {
            continue;
        }
        for (const auto& [path, track] : state.clip->Tracks()) {
            if (path != "." && !Object().FindBelow(path)) {
                report(fmt::format("{} has no object \"{}\" to animate", Object().Name(), path));
            }
        }
    }
}

// One entry per path lets all states share the same remembered rest; with two, each would take the
// other's displaced values for the rest. A missing object still gets an entry, so that the indices
// in the casts match the tracks.
std::size_t Animator::FindObject(const std::string& path)
{
    const auto known = std::find(_paths.begin(), _paths.end(), path);
    if (known == _paths.end()) {
        SceneObject* object = path == "." ? &Object() : Object().FindBelow(path);
        if (!object) {
            Log::Warning("{} has no object \"{}\" to animate", Object().Name(), path);
        }
        _paths.push_back(path);
        _objects.emplace_back(object);
        return _objects.size() - 1;
    }
    return static_cast<std::size_t>(known - _paths.begin());
}

const AnimatorState& Animator::State(int index) const
{
    return _states.nth(static_cast<std::size_t>(index))->second;
}

// A state without a cue of its own answers to its name.
const std::string& Animator::Cue(int state) const
{
    const std::string& when = State(state).when;
    return when.empty() ? _states.nth(static_cast<std::size_t>(state))->first : when;
}

int Animator::Find(std::string_view state) const
{
    for (int i = 0; i < static_cast<int>(_states.size()); ++i) {
        if (_states.nth(static_cast<std::size_t>(i))->first == state) {
            return i;
        }
    }
    return none;
}

Animator::Layer& Animator::LayerOf(int state)
{
    // Preparing first guarantees a layer for each state, so the search below succeeds for any
    // valid index.
    Prepare();
    return *std::find_if(_layers.begin(), _layers.end(),
                         [&](const Layer& layer) { return layer.number == State(state).layer; });
}

// The last state in the file's order whose flag is set wins, else the layer's default. With idle,
// walk and run, and both walk and run set, it is run.
int Animator::Wanted(const Layer& layer) const
{
    int wanted = layer.first;
    for (int i = 0; i < static_cast<int>(_states.size()); ++i) {
        if (State(i).layer == layer.number && GetBool(Cue(i))) {
            wanted = i;
        }
    }
    return wanted;
}

// Starts without a fade, at a part of the clip's length capped at 1. While the animator is
// inactive the state is only stored, and shown on enabling.
void Animator::Play(std::string_view state, float from)
{
    const int index = Find(state);
    if (index == none) {
        Complain("state", state);
        return;
    }
    Layer& layer = LayerOf(index);
    Enter(layer, index, 0);
    if (from > 0) {
        SkipTo(layer, std::min(from, 1.0f));
    }
    if (IsActive()) {
        Pose(layer);
        Show();
    }
}

bool Animator::SetTrigger(std::string_view trigger)
{
    bool isKnown = false;
    for (int i = 0; i < static_cast<int>(_states.size()); ++i) {
        if (Cue(i) == trigger) {
            isKnown = true;
            // A state already running starts over. If several states of a layer share the cue, the
            // last one stays.
            Enter(LayerOf(i), i, State(i).fade);
        }
    }
    if (!isKnown) {
        Complain("trigger", trigger);
    }
    return isKnown;
}

bool Animator::HasTrigger(std::string_view trigger) const
{
    for (int i = 0; i < static_cast<int>(_states.size()); ++i) {
        if (Cue(i) == trigger) {
            return true;
        }
    }
    return false;
}

void Animator::SetBool(std::string_view flag, bool isSet)
{
    // Setting a flag again must not restart its state.
    if (GetBool(flag) == isSet) {
        return;
    }
    if (isSet) {
        _flags.emplace_back(flag);
    } else {
        std::erase(_flags, flag);
    }
    bool isKnown = false;
    for (int i = 0; i < static_cast<int>(_states.size()); ++i) {
        if (Cue(i) != flag) {
            continue;
        }
        isKnown = true;
        Layer& layer = LayerOf(i);
        const int wanted = Wanted(layer);
        // Setting a flag matters only if its state wins, clearing it only if its state is running.
        // So a state started by Play goes on when the flag for walking is cleared.
        if (wanted != layer.state && (isSet ? wanted == i : layer.state == i)) {
            Enter(layer, wanted, State(wanted).fade);
        }
    }
    if (!isKnown) {
        Complain("flag", flag);
    }
}

bool Animator::GetBool(std::string_view flag) const
{
    return std::find(_flags.begin(), _flags.end(), flag) != _flags.end();
}

bool Animator::IsIn(std::string_view state) const
{
    const int index = Find(state);
    return index != none && std::any_of(_layers.begin(), _layers.end(),
                                        [&](const Layer& layer) { return layer.state == index; });
}

float Animator::Length(std::string_view state) const
{
    const int index = Find(state);
    return index != none && State(index).clip ? State(index).clip->Length() : 0;
}

void Animator::Complain(std::string_view what, std::string_view name) const
{
    std::vector<std::string_view> names;
    for (int i = 0; i < static_cast<int>(_states.size()); ++i) {
        names.push_back(Cue(i));
    }
    Log::Warning("The animator of {} has no {} \"{}\"{}", Object().Name(), what, name,
                 Suggestion(name, names));
}

void Animator::Enter(Layer& layer, int state, float fade)
{
    // A fade starts from what is shown now, so one that interrupts another begins at the mixed
    // pose without a jump.
    layer.before = layer.shown;
    layer.state = state;
    layer.time = 0;
    // Below zero, so that a moment at 0 still counts as ahead.
    layer.toldTo = -1;
    layer.fade = IsActive() ? fade : 0;
    layer.faded = 0;
    layer.hasEnded = false;
    // Callers compare this count to notice a new start, even of the same state.
    ++layer.changes;
    if (layer.fade <= 0) {
        Pose(layer);
    }
}

void Animator::SkipTo(Layer& layer, float part)
{
    const AnimatorState& state = State(layer.state);
    // Moving toldTo along leaves out the moments that were skipped.
    layer.time = layer.toldTo = state.clip ? state.clip->Length() * part : 0;
    Pose(layer);
}

void Animator::Animate(float deltaTime)
{
    for (Layer& layer : _layers) {
        if (layer.state != none) {
            Advance(layer, deltaTime);
        }
    }
    if (IsActive()) {
        Show();
    }
}

void Animator::Advance(Layer& layer, float deltaTime)
{
    const AnimatorState& state = State(layer.state);
    const float length = state.clip ? state.clip->Length() : 0;
    const bool isLoop = state.clip && state.clip->IsLoop() && length > 0;
    const float reached = layer.time + deltaTime;
    // True just once per entry. A state without a clip has length 0 and ends on its first advance.
    const bool ends = !isLoop && reached >= length && !layer.hasEnded;
    const float toldTo = layer.toldTo;
    const int changes = layer.changes;
    layer.faded += deltaTime;
    // In a loop of 0.5, going from 0.4 by 0.2 reaches 0.6 and leaves the time at 0.1.
    layer.time = isLoop ? std::fmod(reached, length) : std::min(reached, length);
    // The layer is brought up to date before any moment is called, because a moment may enter
    // another state and these writes would then spoil it.
    layer.toldTo = layer.time;
    layer.hasEnded = layer.hasEnded || ends;
    if (state.clip) {
        // Loops pass the time before wrapping. Going from 0.4 to 0.6 in a loop of 0.5 calls a
        // moment at 0.45 directly and one at 0.05 as 0.55, but not one at 0.3.
        CallMoments(layer, *state.clip, toldTo, isLoop ? reached : layer.time);
    }
    // Enter has already set up the new state, and with none there is no state left to pose.
    if (layer.changes != changes || layer.state == none) {
        return; // a moment asked for something else
    }
    if (ends && !state.then.empty()) {
        const int next = Find(state.then);
        if (next == none) {
            Complain("state", state.then);
        } else if (State(next).layer == layer.number) {
            // Going back to the default respects the flags: an attack followed by idle leads to
            // walk while walk is set. A follower on another layer is ignored.
            const int wanted = next == layer.first ? Wanted(layer) : next;
            Enter(layer, wanted, State(wanted).fade);
        }
    }
    Pose(layer);
}

void Animator::CallMoments(Layer& layer, const AnimationClip& clip, float from, float to)
{
    const float length = clip.Length();
    const int changes = layer.changes;
    for (const AnimationMoment& moment : clip.Moments()) {
        // A moment without a time is infinitely late, which this brings to the end of the clip.
        const float at = std::min(moment.at, length);
        // In a loop the moment may have come round again; however long the frame was, it is called once.
        const bool isPassed = (at > from && at <= to) || (clip.IsLoop() && length > 0 && at + length <= to);
        if (!isPassed || layer.changes != changes || layer.state == none) {
            continue;
        }
        // A failing call is logged, so the remaining moments and the frame go on.
        try {
            SceneCall{&Object(), moment.call}.Invoke();
        } catch (const std::exception& exception) {
            Log::Exception("The moment " + moment.call, exception);
        }
    }
}

void Animator::Pose(Layer& layer)
{
    // Objects that this clip does not name return to rest instead of keeping the pose of the last
    // state.
    std::fill(layer.shown.begin(), layer.shown.end(), AnimationPose());
    const AnimatorState& state = State(layer.state);
    if (state.clip) {
        const Cast& cast = _casts[static_cast<std::size_t>(layer.state)];
        std::size_t i = 0;
        for (const auto& [path, track] : state.clip->Tracks()) {
            layer.shown[cast[i++]] = state.clip->PoseAt(track, layer.time);
        }
    }
    if (layer.faded < layer.fade) {
        for (std::size_t i = 0; i < layer.shown.size(); ++i) {
            // After 0.1 of a fade of 0.4 the new pose has a quarter of the say. The condition
            // above also rules out dividing by zero.
            layer.shown[i] = Blend(layer.before[i], layer.shown[i], layer.faded / layer.fade);
        }
    }
}

void Animator::Show()
{
    // A pose may switch the animator itself off.
    for (std::size_t i = 0; i < _objects.size() && IsActive(); ++i) {
        AnimationPose pose;
        for (const Layer& layer : _layers) {
            Add(pose, layer.shown[i]);
        }
        _objects[i].Show(pose);
    }
}

} // namespace Velmora
