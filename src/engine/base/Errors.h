#pragma once

#include <stdexcept>
#include <string>

namespace Velmora {

/// A caller handed over something that can't be.
class ArgumentError : public std::invalid_argument {
public:
    ArgumentError(const std::string& message, std::string parameter)
        : std::invalid_argument(message), _parameter(std::move(parameter))
    {}
    const std::string& Parameter() const { return _parameter; }

private:
    std::string _parameter;
};

/// A caller handed over nothing where something is needed.
class ArgumentNullError : public ArgumentError {
public:
    explicit ArgumentNullError(const std::string& parameter)
        : ArgumentError(parameter + " is missing", parameter)
    {}
};

/// A value lies outside of what the operation takes.
class ArgumentRangeError : public ArgumentError {
public:
    using ArgumentError::ArgumentError;
};

/// The object is not in a state in which this can be asked of it.
class InvalidOperationError : public std::logic_error {
public:
    using std::logic_error::logic_error;
};

} // namespace Velmora
