#pragma once

#include <cstring>
#include <functional>

#include "engine/base/Tracked.h"

namespace Velmora {

/// A delegate whose signature is forgotten, so that one list can hold many kinds.
class AnyDelegate {
public:
    explicit operator bool() const { return _call && (!_life.IsTied() || _life.IsAlive()); }

    bool operator==(const AnyDelegate& other) const
    {
        return _object == other._object && _call == other._call &&
               std::memcmp(_method, other._method, sizeof(_method)) == 0;
    }

protected:
    AnyDelegate() = default;

    void* _object = nullptr;
    unsigned char _method[2 * sizeof(void*)] = {};
    void (*_call)() = nullptr;
    Life _life;
};

template <class Signature>
class Delegate;

/// An object and one of its methods, for pairs of subscribe and unsubscribe: two delegates are equal when
/// they name the same method of the same object. Never allocates; without an object, or when a tracked one is
/// gone, nothing is called.
template <class Result, class... Arguments>
class Delegate<Result(Arguments...)> : public AnyDelegate {
public:
    Delegate() = default;
    /// The same again; it must have had this signature.
    explicit Delegate(const AnyDelegate& forgotten) : AnyDelegate(forgotten) {}

    template <class T, class Base>
    Delegate(T* object, Result (Base::*method)(Arguments...))
    {
        static_assert(sizeof(method) <= sizeof(_method));
        _object = object;
        std::memcpy(_method, &method, sizeof(method));
        const Call call = [](const Delegate& self, Arguments... arguments) -> Result {
            Result (Base::*target)(Arguments...);
            std::memcpy(&target, self._method, sizeof(target));
            return (static_cast<T*>(self._object)->*target)(std::forward<Arguments>(arguments)...);
        };
        _call = object ? reinterpret_cast<void (*)()>(call) : nullptr;
        if constexpr (std::is_convertible_v<T*, const Tracked*>) {
            _life = Life(object);
        }
    }

    Result operator()(Arguments... arguments) const
    {
        if (!*this) {
            return Result();
        }
        return reinterpret_cast<Call>(_call)(*this, std::forward<Arguments>(arguments)...);
    }

private:
    using Call = Result (*)(const Delegate&, Arguments...);
};

template <class Signature>
class Callback;

/// Something to do once, later: a function tied to an owner. When the owner is gone the call is dropped
/// silently. A callback without an owner must capture nothing that can die.
template <class... Arguments>
class Callback<void(Arguments...)> {
public:
    Callback() = default;
    Callback(std::nullptr_t) {}
    Callback(const Tracked* owner, std::function<void(Arguments...)> function)
        : _owner(owner), _function(std::move(function))
    {}
    template <class Function, class = std::enable_if_t<std::is_invocable_v<Function, Arguments...>>>
    explicit Callback(Function function) : _function(std::move(function))
    {}

    explicit operator bool() const { return _function && (!_owner.IsTied() || _owner.IsAlive()); }

    void operator()(Arguments... arguments) const
    {
        if (*this) {
            _function(std::forward<Arguments>(arguments)...);
        }
    }

private:
    Life _owner;
    std::function<void(Arguments...)> _function;
};

} // namespace Velmora
