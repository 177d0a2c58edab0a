/*
 * Compares pairs of values and sends an analytics event when the outcome is the one the caller
 * calls an error. Each public check packs its outcome and both values as text into a Check and
 * passes it to Report, which alone decides about sending. The outcome goes back to the caller
 * whether or not anything was sent. Inject must come first, because Report uses the settings and
 * the provider.
 */
#include "kernel/diagnostics/AssertionSystem.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/base/Container.h"
#include "engine/base/StackTrace.h"
#include "engine/scene/SceneObject.h"
#include "kernel/diagnostics/DebugSettings.h"
#include "telemetry/analytics/AnalyticsPorts.h"

namespace Velmora {
namespace {

// Two numbers are close when they differ by less than a millionth of the larger one: 1000 and
// 1000.0005 are, with a tolerance of 0.001, but 0 and 0.0000001 are not. The tiny lower bound is
// there for 0 and 0, whose difference of 0 would not be less than a tolerance of 0. NaN is close
// to nothing.
bool AreClose(float a, float b)
{
    const float tolerance = std::max(0.000001f * std::max(std::abs(a), std::abs(b)),
                                     8 * std::numeric_limits<float>::denorm_min());
    return std::abs(b - a) < tolerance;
}

// Under OnTrue a match is the error, so the text is turned round: IsEqual(5, 5) then reports
// "Expected: Not 5 Received: 5".
template <class T>
std::string Expected(const T& value, EErrorMode errorMode)
{
    return fmt::format("{}{}", errorMode == EErrorMode::OnTrue ? "Not " : "", value);
}

// For the report only. The checks compare pointers, so two objects of one name are unequal
// although their texts read the same.
std::string Name(const SceneObject* object)
{
    return object ? object->Name() : "null";
}

} // namespace

void AssertionSystem::Inject(Container& container)
{
    container.Fill(_settings, _analyticsProvider);
}

bool AssertionSystem::Report(const Check& check, std::string_view errorMessage, EErrorMode errorMode)
{
    // OnFalse sends when the check does not hold, OnTrue when it does. The stack trace is made
    // only for an event that is sent, but the callers have built the texts of the check by then in
    // any case.
    if (check.holds == (errorMode == EErrorMode::OnTrue) && _settings->SendAnalyticOnError) {
        _analyticsProvider->SendEvent(
            Analytics::ErrorEvent("ASSERTION_FAILED", Analytics::ErrorEvent::ESeverity::Debug,
                                  fmt::format("{}\nExpected: {} Received: {}\nStack: {}", errorMessage,
                                              check.expected, check.received, StackTrace())));
    }
    return check.holds;
}

bool AssertionSystem::IsEqual(const SceneObject* expected, const SceneObject* received,
                              std::string_view errorMessage, EErrorMode errorMode)
{
    const Check check{expected == received, Expected(Name(expected), errorMode), Name(received)};
    return Report(check, errorMessage, errorMode);
}

bool AssertionSystem::IsEqual(int expected, int received, std::string_view errorMessage, EErrorMode errorMode)
{
    const Check check{expected == received, Expected(expected, errorMode), fmt::format("{}", received)};
    return Report(check, errorMessage, errorMode);
}

bool AssertionSystem::IsEqual(float expected, float received, std::string_view errorMessage,
                              EErrorMode errorMode)
{
    // The numbers in the text may differ slightly in a check that holds, since closeness decides
    // and not exact equality.
    const Check check{AreClose(expected, received), Expected(expected, errorMode),
                      fmt::format("{}", received)};
    return Report(check, errorMessage, errorMode);
}

bool AssertionSystem::IsEqual(std::string_view expected, std::string_view received,
                              std::string_view errorMessage, EErrorMode errorMode)
{
    // Compared byte by byte, so case and blanks count. The received text is copied because a Check
    // owns its strings.
    const Check check{expected == received, Expected(expected, errorMode), std::string(received)};
    return Report(check, errorMessage, errorMode);
}

bool AssertionSystem::IsNotEqual(const SceneObject* expected, const SceneObject* received,
                                 std::string_view errorMessage, EErrorMode errorMode)
{
    // "Not null" is an object, and what is not that is none.
    const bool isNone = !expected && errorMode == EErrorMode::OnTrue;
    // With null expected, OnFalse gives "Not null" and OnTrue gives "null", where the general form
    // would say "Not Not null".
    const Check check{expected != received, isNone ? "null" : "Not " + Expected(Name(expected), errorMode),
                      Name(received)};
    return Report(check, errorMessage, errorMode);
}

bool AssertionSystem::IsNotEqual(int expected, int received, std::string_view errorMessage,
                                 EErrorMode errorMode)
{
    const Check check{expected != received, Expected(expected, errorMode), fmt::format("{}", received)};
    return Report(check, errorMessage, errorMode);
}

bool AssertionSystem::IsNotEqual(float expected, float received, std::string_view errorMessage,
                                 EErrorMode errorMode)
{
    // The exact opposite of the IsEqual for floats: for one pair of numbers just one of the two
    // holds, even with NaN. Under OnFalse an expected 5 reads "NOT 5".
    const Check check{!AreClose(expected, received), "NOT " + Expected(expected, errorMode),
                      fmt::format("{}", received)};
    return Report(check, errorMessage, errorMode);
}

bool AssertionSystem::IsNotEqual(std::string_view expected, std::string_view received,
                                 std::string_view errorMessage, EErrorMode errorMode)
{
    const Check check{expected != received, Expected(expected, errorMode), std::string(received)};
    return Report(check, errorMessage, errorMode);
}

bool AssertionSystem::IsTrue(bool value, std::string_view errorMessage, EErrorMode errorMode)
{
    // The expected text is the opposite of the value that triggers the report: under OnFalse that
    // value is false, and the event says "Expected: true Received: False".
    const Check check{value, errorMode == EErrorMode::OnFalse ? "true" : "false", value ? "True" : "False"};
    return Report(check, errorMessage, errorMode);
}

bool AssertionSystem::IsFalse(bool value, std::string_view errorMessage, EErrorMode errorMode)
{
    // The check holds when the value is false, so the method then returns true. Under OnFalse it
    // reports a true value as "Expected: false Received: True".
    const Check check{!value, errorMode == EErrorMode::OnFalse ? "false" : "true", value ? "True" : "False"};
    return Report(check, errorMessage, errorMode);
}

} // namespace Velmora
