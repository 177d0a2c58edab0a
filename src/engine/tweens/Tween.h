#pragma once

#include <concepts>
#include <functional>
#include <memory>
#include <type_traits>
#include <utility>

#include "engine/base/Math.h"
#include "engine/base/Tracked.h"
#include "engine/tweens/Easing.h"

namespace Velmora {

/// One value on its way to a target: a step of a sequence. Where it starts from is read when it starts. Once
/// its owner is gone it does nothing more, and the sequence goes on.
class Tween {
public:
    /// What is moved, whatever its type.
    struct Value {
        virtual ~Value() = default;
        virtual void ReadStart() = 0;
        /// 0 is the start, 1 the target; an easing may go beyond both.
        virtual void MoveTo(float way) = 0;
    };

    Tween(const Tracked& owner, std::unique_ptr<Value> value, float duration)
        : _owner(&owner), _value(std::move(value)), _duration(duration)
    {}

    Tween Ease(Easing easing) &&
    {
        _easing = easing;
        return std::move(*this);
    }

private:
    friend class Timeline;

    bool IsAlive() const { return _owner.IsAlive(); }
    bool IsOf(const Tracked& owner) const { return _owner.Object() == &owner; }
    void Stop() { _owner = Life(); }
    void MoveTo(float time)
    {
        if (!IsAlive()) {
            return;
        }
        if (!_hasStarted) {
            _value->ReadStart();
            _hasStarted = true;
        }
        _value->MoveTo(_easing.At(time));
    }

    Life _owner;
    std::unique_ptr<Value> _value;
    float _duration;
    Easing _easing;
    bool _hasStarted = false;
};

/// Calls a method of the owner, a function that takes the owner, or one that knows it already.
template <class Function, class Owner, class... Arguments>
decltype(auto) CallWithOwner(Function& function, Owner& owner, Arguments&&... arguments)
{
    if constexpr (std::is_invocable_v<Function&, Owner&, Arguments...>) {
        return std::invoke(function, owner, std::forward<Arguments>(arguments)...);
    } else {
        return function(std::forward<Arguments>(arguments)...);
    }
}

/// The value that `TweenTo` moves.
template <class Owner, class Get, class Set, class T>
class TweenValue final : public Tween::Value {
public:
    TweenValue(Owner& owner, Get get, Set set, const T& target)
        : _owner(owner), _get(std::move(get)), _set(std::move(set)), _target(target)
    {}

    void ReadStart() override { _start = CallWithOwner(_get, _owner); }
    void MoveTo(float way) override { CallWithOwner(_set, _owner, way == 1 ? _target : Between(way)); }

private:
    T Between(float way) const
    {
        if constexpr (std::floating_point<T>) {
            return _start + (_target - _start) * static_cast<T>(way);
        } else {
            return Lerp(_start, _target, way);
        }
    }

    Owner& _owner;
    Get _get;
    Set _set;
    T _start{};
    T _target;
};

/// Moves a number, vector or colour of the owner in so many seconds. The value is read and written by methods
/// of the owner, or by functions:
///
///     TweenTo(object, &SceneObject::LocalPosition, &SceneObject::SetLocalPosition, {0, 0, 1}, 0.2f)
///     TweenTo(*this, [this] { return _shown; }, [this](double value) { Show(value); }, 500, 1)
template <
    class Owner, class Get, class Set,
    class T = std::remove_cvref_t<decltype(CallWithOwner(std::declval<Get&>(), std::declval<Owner&>()))>>
Tween TweenTo(Owner& owner, Get get, Set set, const std::type_identity_t<T>& target, float duration)
{
    using Value = TweenValue<Owner, Get, Set, T>;
    return Tween(owner, std::make_unique<Value>(owner, std::move(get), std::move(set), target), duration);
}

} // namespace Velmora
