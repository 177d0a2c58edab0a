/*
 * Checks the pacing and the on/off switch of haptic pulses. The fixture installs the bindings and
 * has one container fill in both the system and its motor, so a pulse asked of the first can be
 * read off the second. Seconds moves the game time on between requests.
 */
#include "support/EngineTest.h"
#include "ui/haptics/HapticsInstaller.h"
#include "ui/haptics/HapticsSystem.h"
#include "ui/haptics/NoHapticMotor.h"

namespace Velmora::Haptics {
namespace {

class HapticsSystemTest : public EngineTest {
protected:
    HapticsSystemTest()
    {
        HapticsInstaller::InstallBindings(GetEngine().GetContainer());
        GetEngine().GetContainer().Fill(haptics, motor);
    }
    HapticsSystem* haptics = nullptr;
    NoHapticMotor* motor = nullptr;
};

TEST_F(HapticsSystemTest, PulsesKeepTheirDistanceAndAreDroppedNotDelayed)
{
    haptics->LightFeedback();
    EXPECT_EQ(motor->Count(), 0) << "the game has just started";
    Seconds(0.25);
    haptics->LightFeedback();
    EXPECT_EQ(motor->Last(), HapticFeedback::ContextClick);
    Seconds(0.1);
    // The last pulse went out at 0.25 s: a request at 0.35 s is lost, nothing has made up for it
    // by 0.45 s, and the one at 0.5 s passes.
    haptics->HeavyFeedback();
    Seconds(0.1);
    EXPECT_EQ(motor->Count(), 1);
    Seconds(0.05);
    haptics->HeavyFeedback();
    EXPECT_EQ(motor->Last(), HapticFeedback::LongPress);
    EXPECT_EQ(motor->Count(), 2);
}

TEST_F(HapticsSystemTest, SwitchedOffNothingIsFeltAndNoTimeIsLost)
{
    Seconds(1);
    EXPECT_TRUE(haptics->IsVibrationEnabled());
    haptics->ToogleVibration(false);
    haptics->MediumFeedback();
    EXPECT_EQ(motor->Count(), 0);
    EXPECT_FALSE(GetEngine().GetContainer().Make<HapticsSystem>()->IsVibrationEnabled());
    haptics->ToogleVibration(true);
    // No time has passed since the refused pulse, so that refusal must not have started a new
    // wait.
    haptics->MediumFeedback();
    EXPECT_EQ(motor->Last(), HapticFeedback::VirtualKey);
    EXPECT_EQ(motor->Count(), 1);
}

} // namespace
} // namespace Velmora::Haptics
