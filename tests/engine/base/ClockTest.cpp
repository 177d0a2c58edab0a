/*
 * Feeds clocks with made-up device times and checks the date they tell. The times are globals in
 * milliseconds that the tests push ahead by hand, so nothing has to wait.
 */
#include <gtest/gtest.h>

#include "engine/base/Clock.h"

namespace Velmora {
namespace {

std::int64_t deviceTime = 0;
std::int64_t deviceSleep = 0;

TEST(Clock, TheDateFollowsTheDeviceAlsoWhileItSlept)
{
    deviceTime = 1700000000000;
    Clock clock(Clock::Mode::Real, [] { return deviceTime; });
    deviceTime += 8 * 3600 * 1000; // a sleeping device counts no seconds
    clock.SkipToNow();
    EXPECT_EQ(clock.UtcSeconds(), 1700000000 + 8 * 3600);
    clock.BeginFrame();
    EXPECT_LT(clock.Delta(), 3600);
    clock.Skip(30);
    clock.BeginFrame();
    EXPECT_EQ(clock.UtcSeconds(), 1700000000 + 8 * 3600 + 30);
}

TEST(Clock, ASleepIsNoticedOnceWhileTheDateIsStillThatOfTheLastFrame)
{
    deviceTime = 1700000000000;
    deviceSleep = 5000;
    const auto utc = [] { return deviceTime; };
    const auto sleep = [] { return deviceSleep; };
    Clock clock(Clock::Mode::Real, utc, sleep), stepped(Clock::Mode::Stepped, utc, sleep);
    // What counts is the sleep since the last frame: the 5000 from before the start are not
    // reported, 20 milliseconds are too few, and the final 0 shows that the eight hours are not
    // reported twice.
    for (const int slept : {0, 20, 8 * 3600 * 1000, 0}) {
        deviceTime += slept;
        deviceSleep += slept;
        const std::int32_t lastFrame = clock.UtcSeconds();
        EXPECT_EQ(clock.HasSlept(), slept > 1000) << slept;
        EXPECT_EQ(clock.UtcSeconds(), lastFrame);
        EXPECT_FALSE(stepped.HasSlept());
        clock.BeginFrame();
    }
}

TEST(Clock, ASteppedClockCountsFramesAlone)
{
    deviceTime = 1700000000000;
    Clock clock(Clock::Mode::Stepped, [] { return deviceTime; });
    deviceTime += 5000;
    for (int i = 0; i < 90; ++i) {
        clock.BeginFrame();
    }
    clock.SkipToNow();
    // The 90 frames make more than one second and less than two. The 5 seconds of the device are
    // left out, even by SkipToNow.
    EXPECT_EQ(clock.UtcSeconds(), 1700000001);
}

} // namespace
} // namespace Velmora
