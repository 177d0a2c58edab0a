/*
 * Plays clips on a small hierarchy and checks what they do to its objects, which state is chosen
 * and which operations are called. A test first writes its clips as files and then opens an object
 * "Hero" whose states refer to them by name. What a clip moves is added to the place where the
 * object rests. Operations called by a clip end up in one string shared by the whole file, which
 * the fixture clears before each test and TakeCalls empties on reading.
 */
#include "engine/animation/AnimationTypes.h"
#include "engine/animation/Animator.h"
#include "engine/scene/Operations.h"
#include "engine/scene/RectTransform.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/world/SpriteRenderer.h"
#include "support/EngineTest.h"

namespace Velmora {
namespace {

std::string calls;

/// Stands beside the animator and is called by its clips.
class Listener : public Component {
public:
    void Offer(Operations& operations) override
    {
        // The text is the name by which a clip's moment calls the method. A name that is not
        // offered, such as "Lnad" in the last test, is reported instead.
        operations("Land", this, &Listener::Land)("Finish", this, &Listener::Finish);
    }
    void Land() { calls += "land "; }
    void Finish() { calls += "finish "; }
};

class AnimatorTest : public EngineTest {
protected:
    AnimatorTest()
    {
        AddTypes<AnimationClip, Animator, Listener, SpriteRenderer>();
        calls.clear();
    }

    /// An animator with these states over an object "Body", which rests 1 to the right.
    Animator& Make(const std::string& states)
    {
        return *Open(
                    R"({ "name": "Hero", "Listener": {}, "Animator": { "states": {)" + states +
                    R"(} }, "children": [{ "name": "Body", "position": [1, 0, 0], "SpriteRenderer": {} }] })")
                    .Root(0)
                    .Get<Animator>();
    }
    void WriteClip(const std::string& name, const std::string& clip)
    {
        Write(name + ".jsonc", R"({ "AnimationClip": )" + clip + " }");
    }
    static SceneObject& Body(const Animator& animator) { return *animator.Object().FindBelow("Body"); }
    // A clip moves in two dimensions, and in the world its second number goes to z, so z is the
    // height here.
    static float Height(const Animator& animator) { return Body(animator).LocalPosition().z; }
    std::string TakeCalls() { return std::exchange(calls, {}); }
};

TEST_F(AnimatorTest, AClipMovesObjectsFromTheirRestAndBack)
{
    WriteClip("hop", R"({ "loop": true, "length": 1, "objects": { "Body": [
        { "at": 0.5, "move": [0, 2], "scale": 2, "turn": 90, "color": "#FF0000", "alpha": 0.5, "ease": "linear" } ] } })");
    Animator& animator = Make(R"("hop": { "clip": "hop" })");
    SceneObject& body = Body(animator);
    EXPECT_EQ(body.LocalPosition(), (Vec3{1, 0, 0}));
    // The clip starts from the rest and reaches its key at 0.5, so now half of everything is in
    // effect: 1 of the move by 2, scale 1.5 between 1 and 2, alpha 0.75 between 1 and 0.5, green
    // 0.5 between 1 and 0. A positive turn lowers the angle around y, hence -45.
    Seconds(0.25);
    EXPECT_NEAR(body.LocalPosition().z, 1, 0.001f);
    EXPECT_EQ(body.LocalPosition().x, 1);
    EXPECT_NEAR(body.LocalScale().x, 1.5f, 0.001f);
    EXPECT_NEAR(body.LocalScale().z, 1.5f, 0.001f);
    EXPECT_NEAR(body.LocalAngles().y, -45, 0.01f);
    EXPECT_NEAR(body.Get<SpriteRenderer>()->GetColor().a, 0.75f, 0.001f);
    EXPECT_NEAR(body.Get<SpriteRenderer>()->GetColor().g, 0.5f, 0.001f);
    // At 0.75 the clip is halfway from its last key back to the rest.
    Seconds(0.5);
    EXPECT_NEAR(body.LocalPosition().z, 1, 0.001f) << "a loop comes back by itself";
    // Switching off takes back what the clip did at once, without another frame.
    animator.Object().SetActive(false);
    EXPECT_EQ(body.LocalPosition(), (Vec3{1, 0, 0}));
    EXPECT_EQ(body.Get<SpriteRenderer>()->GetColor(), Color{});
}

TEST_F(AnimatorTest, AClipLooksTheSameInMenus)
{
    AddTypes<Canvas, CanvasGroup>();
    WriteClip("lean", R"({ "objects": { "Body": [{ "move": [10, 20], "turn": 90, "alpha": 0.5 }] } })");
    // The text stops inside the child, so that each of the two scenes can add its own components
    // and close it.
    const std::string hero = R"({ "name": "Hero", "Animator": { "states": { "lean": { "clip": "lean" } } },
        "children": [{ "name": "Body" )";
    SceneObject& world = *Open(hero + "}] }").Root(0).FindBelow("Body");
    SceneObject& menu = *Open(R"({ "Canvas": {}, "children": [)" + hero +
                              R"(, "rect": { "position": [1, 2] }, "CanvasGroup": {} }] }] })")
                             .Root(0)
                             .FindBelow("Body");
    // A key without "at" applies from the start, so no frame has to pass. In the world the move
    // goes to x and z; in a menu it is added to the anchored position, {1, 2} + {10, 20}.
    EXPECT_EQ(world.LocalPosition(), (Vec3{10, 0, 20}));
    EXPECT_EQ(menu.Rect()->AnchoredPosition(), (Vec2{11, 22}));
    EXPECT_NEAR(world.ToWorld().x.z, 1, 0.001f) << "what pointed to the right points upwards";
    EXPECT_GT(menu.ToWorld().x.y, 0);
    EXPECT_EQ(menu.Get<CanvasGroup>()->Alpha(), 0.5f);
}

TEST_F(AnimatorTest, WhoeverMovesAnAnimatedObjectSetsItsRest)
{
    WriteClip("up", R"({ "objects": { "Body": [{ "move": [0, 2] }] } })");
    Animator& animator = Make(R"("up": { "clip": "up" })");
    Frames(2);
    // The clip has already added 2 to z when this is called. The new place becomes the rest and
    // the 2 is added to it afresh, so z ends at 2, neither 0 nor 4.
    Body(animator).SetLocalPosition({5, 0, 0});
    Frames(2);
    EXPECT_EQ(Body(animator).LocalPosition(), (Vec3{5, 0, 2}));
}

TEST_F(AnimatorTest, FlagsTriggersAndPlayChooseTheState)
{
    WriteClip("still", R"({ "objects": { "Body": [{ "move": [0, 0] }] } })");
    WriteClip("short", R"({ "length": 0.2, "objects": { "Body": [{ "move": [0, 1] }] } })");
    Animator& animator = Make(R"(
        "idle": {}, "working": { "clip": "still" }, "carried": { "when": "drag" },
        "cheer": { "clip": "short", "then": "idle" }, "open": { "clip": "short" })");
    // The steps share one animator, and each builds on what the earlier ones left, so their order
    // matters. The flag "working", on again since the fifth step, is what brings that state back
    // after "cheer" has run its 0.2 seconds and after the switching off.
    const struct {
        const char* why;
        std::function<void()> act;
        const char* state;
    } steps[] = {
        {"the first state is the rest", [] {}, "idle"},
        {"a flag brings its state about", [&] { animator.SetBool("working", true); }, "working"},
        {"of two flags the last one listed counts", [&] { animator.SetBool("drag", true); }, "carried"},
        {"a hidden flag changes nothing", [&] { animator.SetBool("working", false); }, "carried"},
        {"the next flag has its turn", [&] { animator.SetBool("working", true); }, "carried"},
        {"without the flag the others count", [&] { animator.SetBool("drag", false); }, "working"},
        {"a trigger goes before flags", [&] { animator.SetTrigger("cheer"); }, "cheer"},
        {"it ends by itself, and flags count again", [&] { Seconds(0.3); }, "working"},
        {"so does what is played", [&] { animator.Play("open"); }, "open"},
        {"without a next state it stays", [&] { Seconds(0.3); }, "open"},
        {"switching off starts afresh, with the flags",
         [&] {
             animator.Object().SetActive(false);
             animator.Object().SetActive(true);
         },
         "working"},
        {"what is asked for while off counts later",
         [&] {
             animator.Object().SetActive(false);
             animator.Play("open");
             animator.Object().SetActive(true);
         },
         "open"},
    };
    for (const auto& step : steps) {
        step.act();
        Frames(1);
        EXPECT_TRUE(animator.IsIn(step.state)) << step.why;
    }
}

TEST_F(AnimatorTest, StatesFadeIntoEachOtherButPlayJumps)
{
    WriteClip("up", R"({ "length": 1, "objects": { "Body": [{ "move": [0, 1] }] } })");
    Animator& animator = Make(R"("idle": {}, "up": { "clip": "up", "fade": 0.5 })");
    animator.SetBool("up", true);
    EXPECT_EQ(Height(animator), 0);
    // Half of the 0.5 seconds of fading has passed, so half of the move by 1 is in effect. Play
    // further down skips the fade and shows the whole move at once.
    Seconds(0.25);
    EXPECT_NEAR(Height(animator), 0.5f, 0.001f);
    animator.SetBool("up", false);
    Seconds(0.5);
    EXPECT_EQ(Height(animator), 0);
    animator.Play("up");
    EXPECT_EQ(Height(animator), 1);
}

TEST_F(AnimatorTest, LayersAddUpAndPlayFindsTheRightOne)
{
    WriteClip("up", R"({ "objects": { "Body": [{ "move": [0, 1] }] } })");
    WriteClip("right", R"({ "objects": { "Body": [{ "move": [3, 0] }] } })");
    Animator& animator = Make(R"("idle": {}, "up": { "clip": "up" },
        "plain": { "layer": 1 }, "right": { "clip": "right", "layer": 1 })");
    animator.Play("up");
    animator.Play("right");
    // Each layer has a state of its own, so playing "right" leaves "up" running. Their moves add
    // up on the rest: 1 + 3 for x and 0 + 1 for z.
    EXPECT_EQ(Body(animator).LocalPosition(), (Vec3{4, 0, 1}));
    EXPECT_TRUE(animator.IsIn("up") && animator.IsIn("right"));
}

TEST_F(AnimatorTest, MomentsAreCalledOnceEachTimeTheyPass)
{
    // A moment without "at" comes at the end of the clip, here at 0.5.
    const std::string moments =
        R"("length": 0.5, "moments": [{ "at": 0.2, "call": "Land" }, { "call": "Finish" }])";
    WriteClip("once", "{" + moments + "}");
    WriteClip("loop", R"({ "loop": true, )" + moments + "}");
    Animator& animator = Make(R"("idle": {}, "once": { "clip": "once" }, "loop": { "clip": "loop" })");
    animator.Play("once");
    Seconds(0.1);
    EXPECT_EQ(TakeCalls(), "");
    Seconds(0.2);
    EXPECT_EQ(TakeCalls(), "land ");
    Seconds(5);
    EXPECT_EQ(TakeCalls(), "finish ");
    // Started at its end, the clip has no moment left to pass, so not even "finish" is called.
    animator.Play("once", 1);
    Seconds(1);
    EXPECT_EQ(TakeCalls(), "") << "played from its end";
    animator.Play("loop");
    // Two rounds of 0.5 seconds and a little more: the calls come at 0.2, 0.5, 0.7 and 1.0, and
    // the third round has only just begun.
    Seconds(1.05);
    EXPECT_EQ(TakeCalls(), "land finish land finish ");
    animator.Animate(3600);
    EXPECT_EQ(TakeCalls(), "land finish ") << "a frame of an hour is no reason for thousands of calls";
}

TEST_F(AnimatorTest, AClipSwitchesObjectsOnAndOff)
{
    WriteClip("vanish", R"({ "objects": { "Body": [{ "active": "off" }, { "at": 0.5, "active": "on" }] } })");
    // The name "." stands for the animator's own object, so this clip switches off the very
    // animator that plays it.
    WriteClip("leave", R"({ "objects": { ".": [{ "at": 0.1, "active": "off" }] } })");
    Animator& animator = Make(R"("idle": {}, "vanish": { "clip": "vanish" }, "leave": { "clip": "leave" })");
    animator.Play("vanish");
    EXPECT_FALSE(Body(animator).IsActive());
    Seconds(0.6);
    EXPECT_TRUE(Body(animator).IsActive());
    animator.Play("leave");
    Seconds(0.2);
    EXPECT_FALSE(animator.Object().IsActive());
    // Switched on again, the animator begins in its first state. If it went on with "leave", it
    // would switch itself off once more within these 0.2 seconds.
    animator.Object().SetActive(true);
    Seconds(0.2);
    EXPECT_TRUE(animator.Object().IsActive() && animator.IsIn("idle"));
}

TEST_F(AnimatorTest, ThingsThatMoveAlikeCanBeginAtDifferentMoments)
{
    WriteClip("sway", R"({ "loop": true, "length": 1, "objects": { "Body": [
        { "at": 0.5, "move": [0, 1], "ease": "linear" } ] }, "moments": [{ "at": 0, "call": "Land" }] })");
    Animator& animator = Make(R"("sway": { "clip": "sway", "startsAnywhere": true })");
    const float first = Height(animator);
    // Each switching on picks another start within the clip. The moment at 0 is skipped by a later
    // start, so no "land" is heard, while Play further down begins at 0.
    animator.Object().SetActive(false);
    animator.Object().SetActive(true);
    EXPECT_GT(std::abs(Height(animator) - first), 0.1f);
    EXPECT_EQ(TakeCalls(), "") << "what lies before is not made up for";
    animator.Play("sway");
    EXPECT_EQ(Height(animator), 0);
}

TEST_F(AnimatorTest, UnknownNamesAreReportedAndChangeNothing)
{
    WriteClip("lost", R"({ "objects": { "Nobody": [{ "turn": 90 }] }, "moments": [{ "call": "Lnad" }] })");
    Animator& animator = Make(R"("idle": {}, "working": { "clip": "lost" })");
    // An object that is missing is reported as soon as the scene opens, before the state that
    // needs it is entered. A missing operation is reported only when its moment passes, at the end
    // of this test.
    EXPECT_EQ(TakeLog(), "Hero has no object \"Nobody\" to animate\n");
    std::string problems;
    animator.Check([&](const std::string& problem) { problems += problem; });
    EXPECT_EQ(problems, "Hero has no object \"Nobody\" to animate") << "the content check knows it, too";
    animator.Play("wroking");
    animator.SetTrigger("wroking");
    animator.SetBool("wroking", true);
    EXPECT_TRUE(animator.IsIn("idle"));
    EXPECT_EQ(TakeLog(),
              "The animator of Hero has no state \"wroking\" (did you mean \"working\"?)\n"
              "The animator of Hero has no trigger \"wroking\" (did you mean \"working\"?)\n"
              "The animator of Hero has no flag \"wroking\" (did you mean \"working\"?)\n");
    animator.Play("working");
    Frames(2);
    EXPECT_EQ(TakeLog(), "Hero has no operation \"Lnad\" (did you mean \"Land\"?)\n");
}

} // namespace
} // namespace Velmora
