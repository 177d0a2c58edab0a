/*
 * Checks how the layout answers to the shape of the screen: a fitted rectangle, the notch test and
 * the scale of the canvas. Turn sets size and insets and lets two frames pass, so that anchors and
 * sizes have settled when they are read. Expected values are fractions of the screen for anchors,
 * and canvas units for the scaler.
 */
#include "engine/scene/RectTransform.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiTypes.h"
#include "support/EngineTest.h"
#include "ui/clickfilter/ClickFilterInstaller.h"
#include "ui/older/OlderInstaller.h"
#include "ui/older/UISystem.h"

namespace Velmora::Older {
namespace {

class SafeAreaTest : public EngineTest {
protected:
    SafeAreaTest()
    {
        UseAssets();
        AddUiTypes(GetEngine().GetTypes());
        AddOlderTypes(GetEngine().GetTypes());
        InputFilter::AddInputFilterTypes(GetEngine().GetTypes());
    }
    // The second inset is taken off the bottom and the fourth off the top. With no insets given,
    // the whole screen is usable.
    void Turn(Vec2Int size, const Insets& insets = {})
    {
        GetEngine().GetScreen().Resize(size);
        GetEngine().GetScreen().SetSafeArea(insets);
        Frames(2);
    }
    /// The fitted part of the screen.
    std::string Fit(const std::string& fields)
    {
        Open(R"({ "Canvas": {}, "children": [{ "name": "Fitted", "SafeAreaFitter": {)" + fields + "} }] }");
        const SceneObject& fitted = *GetEngine().GetScenes().Find("Fitted");
        const RectTransform& rect = *fitted.Rect();
        const std::string anchors = fmt::format("{:.4f} {:.4f} to {:.4f} {:.4f}", rect.AnchorMin().x,
                                                rect.AnchorMin().y, rect.AnchorMax().x, rect.AnchorMax().y);
        // Takes away the whole canvas and waits a frame, so that the next call finds its own
        // "Fitted" and not this one.
        fitted.Parent()->Destroy();
        Frames(1);
        return anchors;
    }
};

TEST_F(SafeAreaTest, ARectangleKeepsClearOfNotchAndHomeStrip)
{
    // 102 / 2436 = 0.0419 is the lower edge and 1 - 132 / 2436 = 0.9458 the upper one. Symmetry
    // applies the larger inset to both ends, so the lower edge becomes 132 / 2436 = 0.0542.
    Turn({1125, 2436}, {0, 102, 0, 132});
    EXPECT_EQ(Fit(""), "0.0000 0.0419 to 1.0000 0.9458");
    EXPECT_EQ(Fit(R"("_ensureNotchSymmetry": true)"), "0.0000 0.0542 to 1.0000 0.9458");
    EXPECT_EQ(Fit(R"("_ignoreVerticalSafeArea": true)"), "0.0000 0.0000 to 1.0000 1.0000");
    // The field for the top overrides the one for both ends. Set to true on its own, as in the
    // next check but one, it changes nothing.
    EXPECT_EQ(Fit(R"("_ignoreVerticalSafeArea": true, "_ignoreTopSafeArea": false)"),
              "0.0000 0.0000 to 1.0000 0.9458");
    EXPECT_EQ(Fit(R"("_ignoreTopSafeArea": true)"), "0.0000 0.0419 to 1.0000 0.9458");
    // The offset counts on both sides: 45 / 1125 = 0.04 from the left and the right. The -1000
    // would push both ends off the screen, so they stop at 0 and 1.
    EXPECT_EQ(Fit(R"("_applyOffset": true, "_offset": [45, -1000])"), "0.0400 0.0000 to 0.9600 1.0000");
    Turn({2436, 1125}, {900, 0, 0, 0}); // more than a wide screen leaves out anyway
    EXPECT_EQ(Fit(R"("_ensureNotchSymmetry": true)"), "0.3695 0.0000 to 0.6305 1.0000");
}

TEST_F(SafeAreaTest, ItFollowsTheScreen)
{
    Open(R"({ "name": "UI", "Canvas": {}, "FilteredInputModule": {}, "DIEventSystemInstaller": {},
              "UISystem": {}, "DIUIInstaller": { "uiSystem": "UI" }, "children": [
        { "name": "Fitted", "SafeAreaFitter": { "_debugInfo": "Debug", "_debugLabel": "Debug" }, "children": [
            { "name": "Debug", "Label": {} } ] }, { "SafeAreaFitter": {} } ] })");
    int told = 0;
    std::string last;
    // Counts the change messages and keeps the newest line of whatever kind. The second, nameless
    // fitter is there to show that the count doesn't grow with the number of fitters.
    const Log::Listening listening([&](LogLevel, const std::string& text) {
        told += text == "#SAFE AREA# Safe area changed";
        last = text;
    });
    const RectTransform& rect = *GetEngine().GetScenes().Find("Fitted")->Rect();
    EXPECT_EQ(rect.AnchorMax(), (Vec2{1, 1}));
    Turn({1000, 2000}, {0, 0, 0, 100});
    EXPECT_EQ(rect.AnchorMax(), (Vec2{1, 0.95f}));
    EXPECT_FALSE(UISystem::HasNotch(GetEngine().GetScreen())) << "just a twentieth";
    // 50 + 51 = 101 of 2000 is just over a twentieth, while the 100 before was exactly that. The
    // usable height is 2000 - 101 = 1899.
    Turn({1000, 2000}, {0, 50, 0, 51});
    EXPECT_TRUE(UISystem::HasNotch(GetEngine().GetScreen())) << "top and bottom count together";
    EXPECT_EQ(last, "#UI# Detected full rect as (0, 0, 1000, 2000). Safe area is (0, 50, 1000, 1899)");
    EXPECT_FALSE(GetEngine().GetScenes().Find("Debug")) << "developers show it";
    // The label is inactive and has to be looked for as such; its text is kept up to date even so.
    EXPECT_EQ(GetEngine().GetScenes().Find("Fitted")->GetBelow<Label>(Include::Inactive)->Text(),
              "Device SafeArea Position: (0, 50)\n Device SafeArea Size: (1000, 1899)");
    // The first turn was two changes: a new size holds a frame later.
    EXPECT_EQ(told, 3) << "once for each change, however many follow it";
}

TEST_F(SafeAreaTest, MenusScaleWithTheWidthOfPhonesAndTheHeightOfTablets)
{
    Open(R"({ "name": "Root", "Canvas": {}, "iPadCanvasScaler": {} })");
    const RectTransform& rect = *GetEngine().GetScenes().Find("Root")->Rect();
    // Up to 9:16 the canvas stays 1080 wide: 2436 * 1080 / 1125 = 2338.56 high. Wider screens keep
    // a height of 1920 instead: 1536 * 1920 / 2048 = 1440 wide.
    for (const auto& [screen, canvas] : {std::pair{Vec2Int{1080, 1920}, Vec2{1080, 1920}},
                                         {{1125, 2436}, {1080, 2338.56f}},
                                         {{1536, 2048}, {1440, 1920}},
                                         {{1250, 2000}, {1200, 1920}}}) {
        Turn(screen);
        EXPECT_NEAR(rect.Size().x, canvas.x, 0.01f);
        EXPECT_NEAR(rect.Size().y, canvas.y, 0.01f);
    }
}

} // namespace
} // namespace Velmora::Older
