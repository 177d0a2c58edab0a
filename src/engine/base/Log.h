#pragma once

#include <fmt/core.h>

#include <exception>
#include <functional>
#include <string>
#include <string_view>

namespace Velmora {

enum class LogLevel { Error = 0, Assert = 1, Warning = 2, Log = 3, Exception = 4 };

/// The one log of the process: standard output, and everyone who listens. Lines are meant for engineers;
/// secrets, sessions and save texts never go here.
class Log {
public:
    template <class... T>
    static void Info(fmt::format_string<T...> text, T&&... values)
    {
        Write(LogLevel::Log, fmt::vformat(text, fmt::make_format_args(values...)));
    }
    template <class... T>
    static void Warning(fmt::format_string<T...> text, T&&... values)
    {
        Write(LogLevel::Warning, fmt::vformat(text, fmt::make_format_args(values...)));
    }
    template <class... T>
    static void Error(fmt::format_string<T...> text, T&&... values)
    {
        Write(LogLevel::Error, fmt::vformat(text, fmt::make_format_args(values...)));
    }
    /// For the catch at a boundary (a callback, a routine, a boot task): says what failed and why.
    static void Exception(std::string_view where, const std::exception& exception);

    static void Write(LogLevel level, const std::string& message);

    using Listener = std::function<void(LogLevel level, const std::string& message)>;
    /// Hears every line while it lives, on the writer's thread. Lines written by a listener reach no
    /// listener.
    class Listening {
    public:
        explicit Listening(Listener listener);
        ~Listening();
        Listening(const Listening&) = delete;
        Listening& operator=(const Listening&) = delete;

    private:
        int _id;
    };
};

} // namespace Velmora
