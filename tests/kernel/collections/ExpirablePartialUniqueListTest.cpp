/*
 * Checks a list whose entries expire a fixed time after their last update, using a clock that the
 * test sets by hand.
 */
#include <gtest/gtest.h>

#include <string>

#include "kernel/collections/ExpirablePartialUniqueList.h"

namespace Velmora {
namespace {

struct TestClock : Server::ITimeProvider {
    std::int32_t Time() const override { return now; }
    std::int32_t now = 1000;
};

TEST(ExpirablePartialUniqueListTest, TellsWhatHasToBeFetched)
{
    TestClock clock;
    ExpirablePartialUniqueList<std::string> clans(clock, 60);
    clans.Add("x");
    EXPECT_FALSE(clans.IsComplete("x"));
    clans.SetAsComplete("x");
    EXPECT_TRUE(clans.IsComplete("x"));
    // Added at 1000 with a lifetime of 60, the entry runs out at 1060: at 1059 there is 1 left,
    // and 0 already counts as expired.
    for (const auto& [now, left] : {std::pair(1059, 1), {1060, 0}, {1090, -30}}) {
        clock.now = now;
        EXPECT_EQ(clans.CalculateTimeToExpire("x"), left);
        EXPECT_EQ(clans.IsExpired("x"), left <= 0);
    }
    clans.SetAsUpdated("x");
    // The full 60 now count from 1090, where the loop left the clock.
    EXPECT_EQ(clans.CalculateTimeToExpire("x"), 60);
    EXPECT_THROW(clans.Add("x"), DuplicateItemException);
    EXPECT_EQ(clans.Count(), 1u);
    EXPECT_FALSE(clans.Remove("y"));
    EXPECT_THROW(clans.IsExpired("y"), ItemNotFoundException);
    EXPECT_TRUE(clans.Remove("x"));
}

} // namespace
} // namespace Velmora
