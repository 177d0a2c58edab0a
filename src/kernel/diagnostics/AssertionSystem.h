/*
 * Declares the assertion checks that report to analytics. The overloads differ only in how they
 * compare and word their values; all of them end in one private Report, which works on a common
 * record of outcome and texts.
 */
#pragma once

#include <string>

#include "kernel/diagnostics/IAssertionSystem.h"

namespace Velmora {

class Container;
struct AssertionSystemSettings;

namespace Analytics {
struct IAnalyticsProvider;
}

/// Sends the checks that fail, with the place where they stand, to the analytics.
class AssertionSystem final : public IAssertionSystem {
public:
    // Fills both pointers below and must run before any check, as Report uses them without testing
    // for null.
    void Inject(Container& container);

    bool IsEqual(const SceneObject* expected, const SceneObject* received, std::string_view errorMessage,
                 EErrorMode errorMode) override;
    bool IsEqual(int expected, int received, std::string_view errorMessage, EErrorMode errorMode) override;
    bool IsEqual(float expected, float received, std::string_view errorMessage,
                 EErrorMode errorMode) override;
    bool IsEqual(std::string_view expected, std::string_view received, std::string_view errorMessage,
                 EErrorMode errorMode) override;
    bool IsNotEqual(const SceneObject* expected, const SceneObject* received, std::string_view errorMessage,
                    EErrorMode errorMode) override;
    bool IsNotEqual(int expected, int received, std::string_view errorMessage, EErrorMode errorMode) override;
    bool IsNotEqual(float expected, float received, std::string_view errorMessage,
                    EErrorMode errorMode) override;
    bool IsNotEqual(std::string_view expected, std::string_view received, std::string_view errorMessage,
                    EErrorMode errorMode) override;
    bool IsTrue(bool value, std::string_view errorMessage, EErrorMode errorMode) override;
    bool IsFalse(bool value, std::string_view errorMessage, EErrorMode errorMode) override;

private:
    // Brings values of every type into one form, so that Report needs no overloads.
    struct Check {
        // Whether the claim in the method's name is true, not whether there is an error: for
        // IsFalse(false) this is true.
        bool holds;
        // Already worded for the error mode, so Report prints it unchanged.
        std::string expected;
        std::string received;
    };
    bool Report(const Check& check, std::string_view errorMessage, EErrorMode errorMode);

    // Both are borrowed from the container, never deleted here, and null until Inject.
    AssertionSystemSettings* _settings = nullptr;
    Analytics::IAnalyticsProvider* _analyticsProvider = nullptr;
};

} // namespace Velmora
