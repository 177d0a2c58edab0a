#pragma once

#include <fmt/format.h>

#include <functional>
#include <source_location>
#include <string>
#include <type_traits>
#include <vector>

namespace Velmora::Rules {

/// How one check went.
struct CheckStatus {
    std::string className;
    std::string method;
    /// As reports call the file with the check.
    std::string fileName;
    /// Whether any assertion was reached.
    bool done = false;
    bool success = false;
    std::string error;
    /// Of the assertion that failed; 0 without one.
    unsigned line = 0;
    std::string backtrace;
};

/// Checks that belong together. Each begins with `setup`; its first assertion that fails ends it.
class CheckCase {
public:
    virtual ~CheckCase() = default;
    virtual void setup() {}
    virtual void tearDown() {}

    struct Check {
        std::string name;
        std::function<void()> run;
    };
    std::string className;
    std::string fileName;
    std::vector<Check> checks;
    CheckStatus status;

protected:
    using Place = std::source_location;

    void assertTrue(bool value, const Place& place = Place::current())
    {
        Assert(value, "expected true but was false", place);
    }
    void assertFalse(bool value, const Place& place = Place::current())
    {
        Assert(!value, "expected false but was true", place);
    }
    template <class T>
    void assertEquals(const T& expected, const std::type_identity_t<T>& actual,
                      const Place& place = Place::current())
    {
        Assert(expected == actual, fmt::format("expected '{}' but was '{}'", expected, actual), place);
    }
    /// Prints the value at once, for whoever looks for a fault.
    template <class T>
    void trace(const T& value, const Place& place = Place::current()) const
    {
        Trace(fmt::format("{}", value), place);
    }

private:
    void Trace(const std::string& value, const Place& place) const;
    void Assert(bool holds, const std::string& error, const Place& place);
};

/// Runs all checks of its cases and prints how they went.
class CheckRunner {
public:
    void Add(CheckCase& checks) { _cases.push_back(&checks); }
    /// Whether every check holds.
    bool Run();

private:
    void RunCheck(CheckCase& checks, const CheckCase::Check& check);

    std::vector<CheckCase*> _cases;
    std::vector<CheckStatus> _result;
};

} // namespace Velmora::Rules
