#pragma once

#include <functional>
#include <type_traits>

#include "engine/base/Callback.h"

namespace Velmora::Server {

class CallBase;

/// What follows a call: a function that takes the call, tied to an owner.
///
///     call->Call({this, [this](CallEcho& echo) { Show(echo.message); }});
///
/// It must not hold the call's pointer, or neither would ever go.
class CallHandler {
public:
    CallHandler() = default;
    template <class Function>
    CallHandler(const Tracked* owner, Function function) : _callback(owner, Untyped(std::function(function)))
    {}
    /// Without an owner it must capture nothing that can die before the game's container does.
    template <class Function, class = decltype(std::function(std::declval<Function>()))>
    CallHandler(Function function) : _callback(Untyped(std::function(function)))
    {}

    void operator()(CallBase& call) const { _callback(call); }

private:
    template <class Call>
    static std::function<void(CallBase&)> Untyped(std::function<void(Call&)> function)
    {
        return [function = std::move(function)](CallBase& call) { function(dynamic_cast<Call&>(call)); };
    }

    Callback<void(CallBase&)> _callback;
};

} // namespace Velmora::Server
