/*
 * Runs an engine on one small scene, frame by frame, and checks what reaches a component, in which
 * order and in which state. The fixture opens a camera that looks straight down on two boxes, one
 * below the other, and keeps the component that sits on the upper one. A test queues input or sets
 * a flag, lets frames pass and compares the component's journal, which is emptied by reading it.
 * Later tests look at input, camera, debug lines and gestures directly.
 */
#include <stdexcept>

#include "engine/Gestures.h"
#include "engine/drawing/Painter.h"
#include "engine/tweens/Tweens.h"
#include "engine/world/BoxCollider.h"
#include "engine/world/Camera.h"
#include "engine/world/Colliders.h"
#include "engine/world/WorldTypes.h"
#include "kernel/diagnostics/Debug.h"
#include "support/EngineTest.h"

namespace Velmora {
namespace {

/// Writes down in which order a frame reaches it.
class Listener : public Component, public IColliderPressHandler {
public:
    void Inject(Container& container) override { container.Fill(input); }
    void OnUpdate(float delta) override
    {
        journal += "update ";
        lastDelta = delta;
        if (!input->Touches().empty() && input->Touches()[0].phase == TouchPhase::Canceled) {
            journal += "canceled ";
        }
        // The flag is cleared before Begin runs, so the routines and the sequence start in one
        // update and not again in the frames that follow.
        if (std::exchange(begins, false)) {
            Begin();
            StartRoutine(WaitBriefly());
        }
        if (throws) {
            throw std::runtime_error("broken");
        }
    }
    void OnLateUpdate(float) override { journal += "late "; }
    void OnPause(bool isPaused) override { journal += isPaused ? "pause " : "resume "; }
    void OnQuit() override { journal += "quit "; }
    void OnColliderPressed() override { journal += "pressed "; }
    void OnColliderReleased() override { journal += "released "; }

    Routine Wait()
    {
        co_await NextFrame{};
        journal += "routine ";
        co_await EndOfFrame{};
        journal += "end ";
    }
    // Started in frame 1, this goes on in frame 4: 0.05 seconds are three frames, and the frame
    // that starts it does not count.
    Routine WaitBriefly()
    {
        const Velmora::Seconds threeFrames{0.05f};
        co_await threeFrames;
        journal += "seconds ";
    }
    void Begin()
    {
        GetTweens().Create().AppendCallback({this, [this] { journal += "sequence "; }});
        StartRoutine(Wait());
    }

    Input* input = nullptr;
    std::string journal;
    float lastDelta = 0;
    bool throws = false;
    bool begins = false;
};

class FrameTest : public EngineTest {
protected:
    FrameTest()
    {
        AddWorldTypes(GetEngine().GetTypes());
        GetEngine().GetTypes().Add<Listener>();
        Open(
            R"({ "name": "Camera", "position": [0, 20, 0], "rotation": [90, 0, 0], "Camera": { "orthographicSize": 8 } },
                { "name": "Box", "position": [1, 0, 2], "Listener": {}, "BoxCollider": {} },
                { "name": "Behind", "position": [1, -3, 2], "BoxCollider": {} })");
        listener = GetEngine().GetScenes().FindAny<Listener>();
        // The entries of the first frame are thrown away, so a test begins with an empty journal.
        Frames(1);
        TakeJournal();
    }
    std::string TakeJournal() { return std::exchange(listener->journal, {}); }

    Listener* listener;
    // The screen is 540 × 960 and 16 units high: 60 pixels to a unit.
    const Vec2 box{330, 600};
};

TEST_F(FrameTest, ReachesPointersThenUpdatesThenRoutinesAndSequencesThenLateUpdates)
{
    listener->Begin();
    GetEngine().GetInput().PutFinger(7, box);
    Frames(1);
    EXPECT_EQ(TakeJournal(), "pressed update routine sequence late end ");
}

TEST_F(FrameTest, WhatAnUpdateStartsGoesOnInTheNextFrameAndWaitsItsWholeTime)
{
    listener->begins = true;
    Frames(1);
    EXPECT_EQ(TakeJournal(), "update late ");
    Frames(1);
    EXPECT_EQ(TakeJournal(), "update routine sequence late end ");
    Frames(2);
    EXPECT_EQ(TakeJournal(), "update late update seconds late ");
}

TEST_F(FrameTest, AColliderIsReleasedOnlyWithTheFingerStillOverIt)
{
    for (const bool slipsOff : {false, true}) {
        // Both events wait for the first frame. Frame 1 presses; frame 2 ends the touch, and
        // "released" is written only if the finger was lifted over the box.
        GetEngine().GetInput().PutFinger(7, box);
        GetEngine().GetInput().LiftFinger(7, slipsOff ? Vec2{10, 10} : box);
        Frames(2);
        EXPECT_EQ(TakeJournal(), slipsOff ? "pressed update late update late "
                                          : "pressed update late released update late ");
    }
}

TEST_F(FrameTest, AFingerLostToAPauseOrToAnotherWindowEndsAsCanceled)
{
    GetEngine().GetInput().PutFinger(7, box);
    Frames(1);
    GetEngine().Pause();
    // Pausing twice is heard once, and the paused frames after it reach no update: the journal
    // below holds a single "pause" between "late" and "resume".
    GetEngine().Pause();
    Frames(3);
    GetEngine().GetClock().Skip(30);
    GetEngine().Resume();
    Frames(1);
    EXPECT_EQ(TakeJournal(), "pressed update late pause resume update canceled late ");
    EXPECT_LT(listener->lastDelta, 0.1f) << "the game itself makes up for the time in the background";
    // A canceled touch is there for one frame and then gone. This frame also leaves the "update
    // late " with which the next journal begins.
    Frames(1);
    EXPECT_TRUE(GetEngine().GetInput().Touches().empty());

    GetEngine().GetInput().PutFinger(7, box);
    Frames(1);
    GetEngine().SetFocus(false);
    Frames(1);
    EXPECT_EQ(TakeJournal(), "update late pressed update late update canceled late ");
}

TEST_F(FrameTest, AnExceptionEndsOnlyTheCallItLeaves)
{
    listener->throws = true;
    // The component that throws still gets its late update and is called again in the second
    // frame, with one log line for each throw.
    Frames(2);
    EXPECT_EQ(TakeJournal(), "update late update late ");
    EXPECT_EQ(TakeLog(), "OnUpdate of Listener on Box: broken\nOnUpdate of Listener on Box: broken\n");
}

TEST_F(FrameTest, TheSameFrameSeesOneFingerComeDownOrUpNeverBoth)
{
    Input& input = GetEngine().GetInput();
    input.PutFinger(1, {10, 10});
    input.MoveFinger(1, {20, 10});
    input.LiftFinger(1, {20, 10});
    // This press waits until the lift before it has had a frame of its own: frame 1 shows Began,
    // frame 2 Ended at {20, 10}, and frame 3 the new Began.
    input.PutFinger(1, {30, 10});
    Frames(1);
    EXPECT_EQ(input.Touches()[0].phase, TouchPhase::Began);
    EXPECT_TRUE(input.IsButtonDown(0) && input.IsButtonHeld(0));
    Frames(1);
    EXPECT_EQ(input.Touches()[0].phase, TouchPhase::Ended);
    EXPECT_TRUE(input.IsButtonUp(0) && !input.IsButtonHeld(0));
    EXPECT_EQ(input.MousePosition(), (Vec2{20, 10}));
    Frames(1);
    EXPECT_EQ(input.Touches()[0].phase, TouchPhase::Began);
}

TEST_F(FrameTest, AFingerWhoseEndWasLostMakesRoomForTheNextOne)
{
    Input& input = GetEngine().GetInput();
    input.PutFinger(1, box);
    Frames(2);
    // No lift came, so the finger still counts as down. The old touch first gets a frame as
    // canceled, and the new press begins in the frame after it.
    input.PutFinger(1, {20, 10});
    TakeJournal();
    Frames(1);
    EXPECT_EQ(TakeJournal(), "update canceled late ");
    Frames(1);
    EXPECT_EQ(input.Touches()[0].phase, TouchPhase::Began);
    EXPECT_EQ(input.Touches()[0].position, (Vec2{20, 10}));
    EXPECT_TRUE(input.IsButtonDown(0));
}

TEST_F(FrameTest, AFingerThatTakesTheMouseOverPressesItToo)
{
    Input& input = GetEngine().GetInput();
    input.PutFinger(1, {10, 10});
    Frames(1);
    input.LiftFinger(1, {10, 10});
    // The frame that lets the button go for finger 1 does not press it for finger 2 as well, so
    // the button goes down one frame later.
    input.PutFinger(2, {200, 10});
    Frames(1);
    EXPECT_TRUE(input.IsButtonUp(0));
    Frames(1);
    EXPECT_TRUE(input.IsButtonDown(0) && input.IsButtonHeld(0));
    EXPECT_EQ(input.MousePosition(), (Vec2{200, 10}));
}

TEST_F(FrameTest, WhatIsPressedStandsStillUntilItHasClearlyMoved)
{
    Input& input = GetEngine().GetInput();
    input.PutFinger(1, {100, 100});
    // The finger comes down at {100, 100}. Moves of about 3.6 and 7.1 pixels are not shown, 9
    // pixels are, and after that even a place 1 pixel from the start is. The first pair names its
    // type because the list's type cannot be deduced from bare braces.
    for (const auto& [finger, seen] : {std::pair{Vec2{103, 98}, Vec2{100, 100}},
                                       {{95, 95}, {100, 100}},
                                       {{100, 109}, {100, 109}},
                                       {{100, 101}, {100, 101}}}) {
        input.MoveFinger(1, finger);
        Frames(1);
        EXPECT_EQ(input.Touches()[0].position, seen);
        EXPECT_EQ(input.MousePosition(), seen);
    }
}

TEST_F(FrameTest, ACameraLeadsFromTheWorldToTheScreenAndBack)
{
    const Camera& camera = *GetEngine().GetScenes().FindAny<Camera>();
    // Box stands at x 1 and z 2, so its pixel is 540 / 2 + 60 = 330 and 960 / 2 + 120 = 600. The
    // third number is the depth, from the camera's height of 20 down to 0.
    const Vec3 pixel = camera.WorldToScreen({1, 0, 2});
    EXPECT_NEAR(pixel.x, box.x, 0.01f);
    EXPECT_NEAR(pixel.y, box.y, 0.01f);
    EXPECT_NEAR(pixel.z, 20, 0.01f);
    float distance = 0;
    const Ray ray = camera.ScreenToRay(box);
    ASSERT_TRUE((Plane{{0, 0, 0}, {0, 1, 0}}).Hit(ray, distance));
    EXPECT_NEAR((ray.At(distance) - Vec3{1, 0, 2}).Length(), 0, 0.001f);

    Colliders* colliders = nullptr;
    GetEngine().GetContainer().Fill(colliders);
    // The ray passes through both boxes, and the nearest hit comes first. It starts at height 20
    // and meets Box at its top, 0.5 above the centre, hence 19.5.
    const std::vector<ColliderHit> hits = colliders->CastAll(ray);
    ASSERT_EQ(hits.size(), 2u);
    EXPECT_EQ(hits[0].collider->Object().Name(), "Box");
    EXPECT_NEAR(hits[0].distance, 19.5f, 0.001f);
}

TEST_F(FrameTest, DevelopersSeeLinesForTheirTime)
{
    Screen screen({.size = {540, 960}, .isHeadless = true, .title = ""});
    Painter painter(screen);
    // Paints one frame and reads the red of the pixel where Box stands. The line drawn below runs
    // through that very point, {1, 0, 2}.
    const auto isSeen = [&](const DebugLines& lines) {
        painter.Begin({0, 0, 0, 1});
        lines.Draw(painter, *GetEngine().GetScenes().FindAny<Camera>());
        painter.End();
        return screen.ColorAt({static_cast<int>(box.x), static_cast<int>(box.y)}).r > 0.5f;
    };
    DebugLines lines(GetEngine().GetClock(), true), playersLines(GetEngine().GetClock(), false);
    for (DebugLines* drawn : {&lines, &playersLines}) {
        Debug::DrawLine(*drawn, {0, 0, 2}, {2, 0, 2}, {1, 0, 0, 1}, 0.1f);
        EXPECT_EQ(isSeen(*drawn), drawn == &lines);
    }
    Seconds(0.2);
    EXPECT_FALSE(isSeen(lines));
}

TEST_F(FrameTest, OnlyAFingerThatStandsStillTaps)
{
    struct Taps : Tracked {
        void OnSimpleTap(const Gesture& tap) { places.push_back(tap.position); }
        std::vector<Vec2> places;
    } taps;
    GetEngine().GetContainer().Get<Gestures>().onSimpleTap.Add({&taps, &Taps::OnSimpleTap});
    Tap();
    EXPECT_EQ(taps.places, std::vector{Pixel({})});
    // Nothing from here on may add a tap: first comes a press that is dragged away, then one
    // during which a second finger comes and goes.
    Press();
    Move({100, 0});
    Lift();
    Press();
    GetEngine().GetInput().PutFinger(2, {10, 10});
    Frames(1);
    GetEngine().GetInput().LiftFinger(2, {10, 10});
    Frames(1);
    Lift();
    EXPECT_EQ(taps.places.size(), 1u);
}

TEST_F(FrameTest, ANarrowerScreenShowsAsMuchFromSideToSide)
{
    const Camera& camera = *GetEngine().GetScenes().FindAny<Camera>();
    // The screen shows 540 / 60 = 9 units from side to side, so -4.5 lies on its left edge. At a
    // height of 1200 the scale has to stay 60: keeping 16 units of height would make it 75 and
    // push this point out of view.
    const float left = camera.WorldToScreen({-4.5f, 0, 0}).x;
    GetEngine().GetScreen().Resize({540, 1200});
    Frames(2);
    EXPECT_NEAR(camera.WorldToScreen({-4.5f, 0, 0}).x, left, 0.01f);
}

} // namespace
} // namespace Velmora
