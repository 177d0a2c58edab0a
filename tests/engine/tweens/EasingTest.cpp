/*
 * Compares each easing curve with known values at a quarter, at half and at the end, and checks
 * the names that content uses for the curves. The cases are rows of a table, so a new curve needs
 * only a row.
 */
#include <gtest/gtest.h>

#include "engine/tweens/Easing.h"

namespace Velmora {
namespace {

struct EasingCase {
    const char* name;
    Easing easing;
    float quarter, half, end;
};

TEST(Easing, FollowsItsCurve)
{
    // Out-quad is 1 - (1 - t)^2, so a quarter gives 1 - 0.5625 = 0.4375. A flash of three ways
    // runs the distance three times: at half it has gone 1.5 ways and is back at 0.5. With an even
    // number of ways it ends at 0.
    const EasingCase cases[] = {
        {"default is out-quad", {}, 0.4375f, 0.75f, 1},
        {"linear", EasingKind::Linear, 0.25f, 0.5f, 1},
        {"in-quad", EasingKind::InQuad, 0.0625f, 0.25f, 1},
        {"in-sine", EasingKind::InSine, 0.07612f, 0.29289f, 1},
        {"out-sine", EasingKind::OutSine, 0.38268f, 0.70711f, 1},
        {"in-out-sine", EasingKind::InOutSine, 0.14645f, 0.5f, 1},
        {"out-cubic", EasingKind::OutCubic, 0.57813f, 0.875f, 1},
        {"out-circ", EasingKind::OutCirc, 0.66144f, 0.86603f, 1},
        {"in-back", EasingKind::InBack, -0.06414f, -0.08770f, 1},
        {"out-back", EasingKind::OutBack, 0.81741f, 1.08770f, 1},
        {"out-back, overshoot 10", {EasingKind::OutBack, 10}, 1.98438f, 2.125f, 1},
        {"flash goes there and back", EasingKind::Flash, 0.5f, 1, 0},
        {"flash, three ways", {EasingKind::Flash, 3}, 0.75f, 0.5f, 1},
    };
    for (const EasingCase& each : cases) {
        SCOPED_TRACE(each.name);
        EXPECT_EQ(each.easing.At(0), 0);
        EXPECT_NEAR(each.easing.At(0.25f), each.quarter, 0.0001f);
        EXPECT_NEAR(each.easing.At(0.5f), each.half, 0.0001f);
        // Exact, unlike the values between, so that a tween stops precisely on its target.
        EXPECT_EQ(each.easing.At(1), each.end);
    }
}

TEST(Easing, IsNamedInContent)
{
    // The last argument differs from the expected kind, so a name that was not understood would
    // show.
    EXPECT_EQ(ParseEnum("outBack", LetterCase::Exact, EasingKind::Linear), EasingKind::OutBack);
    EXPECT_EQ(ParseEnum("flash", LetterCase::Exact, EasingKind::Linear), EasingKind::Flash);
    EXPECT_EQ(EnumText(EasingKind::InOutSine), "inOutSine");
}

} // namespace
} // namespace Velmora
