/*
 * Lets progress bars run through animations and compares value, fill and labels on the way and at
 * the end. A test hands a model to SetData and then shows it, at once with Refresh or over time
 * with RefreshAnimated. The value may lie below zero or above the maximum, while the fill stays
 * between 0 and 1.
 */
#include "engine/scene/SceneObject.h"
#include "engine/ui/Label.h"
#include "support/MenuTest.h"
#include "ui/framework/ProgressBarWidget.h"

namespace Velmora::UI {
namespace {

class ProgressBarTest : public MenuTest {
protected:
    // The name must be the one T is registered under, since T is what gets looked up afterwards.
    // Extra fields are appended to an object that already has one, so they have to begin with a
    // comma. The "." points to the bar's own object, which carries the slider.
    template <class T>
    T& Open(const char* type, const char* fields = "")
    {
        EngineTest::Open(fmt::format(
            R"({{ "name": "Canvas", "Canvas": {{}}, "children": [{{ "name": "Bar", "Slider": {{}}, "{}": {{ "_progressSlider": "." {} }}, "children": [
                {{ "name": "Fill", "Image": {{}} }}, {{ "name": "Current", "Label": {{}} }}, {{ "name": "Max", "Label": {{}} }}] }}] }})",
            type, fields));
        return Find<T>("Bar");
    }
    ProgressBarLabelWidget& OpenLabelled(const char* fields = "")
    {
        // The joined string is a temporary that lives until the whole call is over, so its
        // characters can be passed on.
        return Open<ProgressBarLabelWidget>(
            "ProgressBarLabelWidget",
            (R"(, "_currentProgressLabel": "Current", "_maxProgressLabel": "Max")" + std::string(fields))
                .c_str());
    }
    // Amounts are written without decimals, so labels show 55 and not 55.0.
    static ProgressBarModel Of(double current, double max = 100)
    {
        return {current, max, [](double amount) { return fmt::format("{:.0f}", amount); }};
    }
    std::string Texts() { return Find<Label>("Current").Text() + "/" + Find<Label>("Max").Text(); }
};

TEST_F(ProgressBarTest, TheFillWaitsAtTheEndThatTheNumberPasses)
{
    struct Case {
        double from, to;
        float when, fill; // a quarter of a second later the fill still is where it was
        const char* text;
    };
    ProgressBarLabelWidget& bar = OpenLabelled(R"(, "_ease": "linear")");
    // The animation is linear and lasts one second, so the value is from + (to - from) * when.
    // From 80 to 130 it is 100 after 0.4 seconds and the fill is full; from 130 to 170 it is 150
    // after half a second with the fill still at 1. The cases below zero do the same at the empty
    // end.
    for (const Case& each : {Case{40, 70, 0.5f, 0.55f, "55/100"}, Case{80, 130, 0.4f, 1, "100/100"},
                             Case{130, 70, 0.5f, 1, "100/100"}, Case{-20, 30, 0.4f, 0, "0/100"},
                             Case{30, -20, 0.6f, 0, "0/100"}, Case{130, 170, 0.5f, 1, "150/100"}}) {
        // Puts the bar at its start without an animation, whatever the previous case left behind.
        bar.SetData(Of(each.from));
        bar.Refresh();
        bar.SetData(Of(each.to));
        bar.RefreshAnimated(1);
        Seconds(each.when);
        EXPECT_NEAR(bar.SynchronizedProgress(), each.fill, 0.02f) << each.from << " to " << each.to;
        // Reading the text as a number stops at the slash, so "55/100" gives 55. The tolerance
        // leaves room for a frame or so, as the value runs at up to 60 a second.
        EXPECT_NEAR(bar.SynchronizedValue(), std::stod(each.text), 1.7);
        Seconds(1);
        // By now the animation is over, and the value must match exactly, with no remainder from
        // the easing.
        EXPECT_EQ(bar.SynchronizedValue(), each.to);
        EXPECT_EQ(bar.SynchronizedProgress(), bar.Progress());
        EXPECT_EQ(Texts(), fmt::format("{:.0f}/100", each.to));
    }
}

TEST_F(ProgressBarTest, AnAnimationStartsFromWhatWasSeenLast)
{
    ProgressBarWidget& bar = Open<ProgressBarWidget>("ProgressBarWidget");
    bar.SetData(Of(80));
    bar.RefreshAnimated(1);
    Seconds(0.5);
    const double seen = bar.SynchronizedValue();
    EXPECT_GT(seen, 20);
    // The same target again, in the middle of the way. Starting over from 0 would throw the value
    // far below what was seen, and the next check would notice.
    bar.SetData(Of(80));
    bar.RefreshAnimated(1);
    Frames(2);
    EXPECT_NEAR(bar.SynchronizedValue(), seen, 4);
    bar.Refresh();
    EXPECT_EQ(bar.SynchronizedProgress(), 0.8f) << "it stops the animation";
    Seconds(0.5);
    EXPECT_EQ(bar.SynchronizedProgress(), 0.8f);
    // A maximum of 0 must not lead to a division: the fill is simply empty, even with a value of
    // 5.
    bar.SetData(Of(5, 0));
    bar.Refresh();
    EXPECT_EQ(bar.SynchronizedProgress(), 0) << "of nothing, nothing is done";
}

TEST_F(ProgressBarTest, ABarMayFinishItsWayFirst)
{
    ProgressBarWidget& bar =
        Open<ProgressBarWidget>("ProgressBarWidget", R"(, "_canRefreshWhileAnimating": false)");
    bar.SetData(Of(100));
    bar.RefreshAnimated(1);
    Seconds(0.2);
    // With the default setting this would jump to the end, as in the test above. Here it is
    // ignored while the animation runs, and the fill goes on from where it was.
    bar.Refresh();
    EXPECT_LT(bar.SynchronizedProgress(), 0.5f);
    Seconds(1);
    EXPECT_EQ(bar.SynchronizedProgress(), 1);
    bar.SetData(Of(40));
    // Once the animation is over, Refresh works at once again.
    bar.Refresh();
    EXPECT_EQ(bar.SynchronizedProgress(), 0.4f);
}

TEST_F(ProgressBarTest, ACountdownTellsWhatIsMissing)
{
    ProgressBarLabelWidget& bar = OpenLabelled(R"(, "_showProgressAsCountdown": true)");
    bar.SetData(Of(30));
    bar.Refresh();
    // The label shows 100 - 30 = 70, what is left to do. The maximum stays as it is.
    EXPECT_EQ(Texts(), "70/100");
    // Changes what is seen, nothing left and a full bar, but leaves the value itself at 30.
    bar.SetAsMaxReached();
    EXPECT_EQ(Texts(), "0/100");
    EXPECT_EQ(bar.SynchronizedProgress(), 1);
    EXPECT_EQ(bar.SynchronizedValue(), 30) << "the next animation starts from the truth";
}

} // namespace
} // namespace Velmora::UI
