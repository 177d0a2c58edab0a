/*
 * Checks which comparisons AssertionSystem reports and in what words, then how Debug affects the
 * log. The container hands the system a fake analytics provider and the settings; a report arrives
 * there as an event, and the test takes its text. What a check returns is the plain outcome of the
 * comparison, while the error mode decides which outcome is reported.
 */
#include <gtest/gtest.h>

#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "kernel/diagnostics/AssertionSystem.h"
#include "kernel/diagnostics/Debug.h"
#include "kernel/diagnostics/DebugSettings.h"
#include "support/FakeAnalytics.h"

namespace Velmora {
namespace {

struct Reports : FakeAnalytics {
    bool SendEvent(const Analytics::IEvent& event) override
    {
        // A cast to a reference throws for an event of another type, so an unexpected one can't
        // pass unnoticed.
        const auto& error = dynamic_cast<const Analytics::ErrorEvent&>(event);
        EXPECT_EQ(error.Name, "ASSERTION_FAILED");
        // The stack differs from run to run, so only the text before it is kept; without a stack
        // the whole message stays.
        last = error.Message.substr(0, error.Message.find("\nStack: "));
        return true;
    }
    // Empties the store as it reads, so an empty answer means that nothing was reported since the
    // last call.
    std::string Take() { return std::exchange(last, {}); }
    std::string last;
};

TEST(AssertionSystem, ReportsWhatWasExpectedAndWhatCame)
{
    constexpr EErrorMode onTrue = EErrorMode::OnTrue, onFalse = EErrorMode::OnFalse;
    Container container;
    Reports reports;
    AssertionSystemSettings settings;
    container.Instance<Reports, Analytics::IAnalyticsProvider>(reports);
    container.Instance(settings);
    AssertionSystem system;
    container.Inject(system);

    EXPECT_FALSE(system.IsEqual(0, 5, "money", onFalse));
    EXPECT_EQ(reports.Take(), "money\nExpected: 0 Received: 5");
    EXPECT_TRUE(system.IsEqual(5, 5, "money", onFalse));
    EXPECT_TRUE(system.IsEqual(0.1f + 0.2f, 0.3f, "money", onFalse));
    // The outcome is false but the mode asks for true ones, so this is silent, as are the two
    // passed checks before it.
    EXPECT_FALSE(system.IsTrue(false, "money", onTrue));
    EXPECT_EQ(reports.Take(), "");
    // Here equality is the error, which is why the expected value is worded as "Not a" although
    // the call returns true.
    EXPECT_TRUE(system.IsEqual("a", "a", "word", onTrue));
    EXPECT_EQ(reports.Take(), "word\nExpected: Not a Received: a");
    EXPECT_FALSE(system.IsNotEqual(1.5f, 1.5f, "word", onFalse));
    EXPECT_EQ(reports.Take(), "word\nExpected: NOT 1.5 Received: 1.5");
    EXPECT_TRUE(system.IsTrue(true, "word", onTrue));
    EXPECT_EQ(reports.Take(), "word\nExpected: false Received: True");
    const SceneObject* none = nullptr;
    EXPECT_FALSE(system.IsNotEqual(none, none, "object", onFalse));
    EXPECT_EQ(reports.Take(), "object\nExpected: Not null Received: null");
    EXPECT_TRUE(system.IsEqual(none, none, "object", onTrue));
    EXPECT_EQ(reports.Take(), "object\nExpected: Not null Received: null");
    // The change comes after the injection and still counts, so the system must look at this very
    // object when it reports.
    settings.SendAnalyticOnError = false;
    EXPECT_FALSE(system.IsFalse(true, "word", onFalse));
    EXPECT_EQ(reports.Take(), "");
}

TEST(Debug, SwitchesTheLogOffButWritesNothingItself)
{
    std::string heard;
    const Log::Listening listening([&](LogLevel, const std::string& line) { heard += line; });
    // This leaves no trace even while logging is on, so only the line written after EnableLogs is
    // heard.
    Debug::LogError("a");
    Debug::DisableLogs();
    Log::Info("b");
    Debug::EnableLogs();
    Log::Info("c");
    EXPECT_EQ(heard, "c");
}

} // namespace
} // namespace Velmora
