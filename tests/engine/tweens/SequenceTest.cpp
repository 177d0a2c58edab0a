/*
 * Plays sequences of callbacks, waits and tweens on a runner driven by hand, and compares what
 * happened with an expected string. The fixture's callbacks write letters into the journal and
 * Frames adds a bar after each update, so "a|b|" means a in the first frame and b in the second. A
 * frame lasts a tenth of a second unless a test passes another length, which lets durations be
 * counted in bars. Log messages are gathered beside the journal; a test that provokes some has to
 * take them out, because the fixture's destructor expects none to be left.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/tweens/Sequence.h"
#include "engine/tweens/Tweens.h"

namespace Velmora {
namespace {

struct Thing : Tracked {
    float X() const { return x; }
    void SetX(float value) { x = value; }
    float x = 0;
    double amount = 0;
    Vec3 place;
    Color color;
};

/// Plays frames of a tenth of a second and keeps a journal: one letter a callback, a bar a frame.
class SequenceTest : public ::testing::Test {
protected:
    // Runs before the members are destroyed, so it judges what the test body caused; a message
    // logged while they go is no longer looked at.
    ~SequenceTest() override { EXPECT_EQ(log, ""); }

    // BeginFrame comes before Update in each round. What Update causes stands before the frame's
    // bar; what a test causes between two calls stands after it.
    void Frames(int count, float seconds = 0.1f)
    {
        for (int i = 0; i < count; ++i) {
            tweens.BeginFrame();
            tweens.Update(seconds);
            journal += '|';
        }
    }
    Callback<void()> Say(char letter)
    {
        return Callback<void()>([this, letter] { journal += letter; });
    }
    Callback<void()> Do(std::function<void()> deed) { return Callback<void()>(std::move(deed)); }
    // Linear easing keeps the values on the way easy to work out: from 0 to 4 in 0.4 seconds
    // stands at 1 after one frame.
    Tween MoveX(float target, float duration)
    {
        return TweenTo(*thing, &Thing::X, &Thing::SetX, target, duration).Ease(EasingKind::Linear);
    }
    /// A sequence of so many seconds with a letter at its beginning and its end.
    Sequence Between(char first, float seconds, char last)
    {
        return tweens.Create().AppendCallback(Say(first)).AppendInterval(seconds).AppendCallback(Say(last));
    }
    // Empties the text while returning it, so a later comparison sees only what is new. For the
    // log this is also what lets the destructor's check pass.
    std::string Take(std::string& text) { return std::exchange(text, {}); }

    // Declared before the listener that writes into it: members are destroyed in reverse order, so
    // the string outlives the lambda.
    std::string log;
    Log::Listening listening{[this](LogLevel, const std::string& message) { log += message + '\n'; }};
    Tweens tweens;
    // Held by pointer so that a test can end the target's life in the middle of a tween with
    // reset().
    std::unique_ptr<Thing> thing = std::make_unique<Thing>();
    std::string journal;
};

// ---- starting

TEST_F(SequenceTest, StartsByItselfInTheNextFrame)
{
    // The frame is begun by hand here, because the sequence has to be created between BeginFrame
    // and Update. That Update must not play it yet; the first full frame after it does.
    tweens.BeginFrame();
    tweens.Create().AppendCallback(Say('a'));
    tweens.Update(0.1f);
    EXPECT_EQ(journal, "");
    Frames(2);
    EXPECT_EQ(journal, "a||");
}

TEST_F(SequenceTest, CountsAsPlayingFromBuildingOn)
{
    const Sequence sequence = tweens.Create();
    EXPECT_TRUE(sequence.IsActive());
    EXPECT_TRUE(sequence.IsPlaying());
}

// A frame of zero seconds is enough to complete a sequence without length. The one called empty
// sits two levels deep in the third, so its b has to come before the outer c.
TEST_F(SequenceTest, CompletesAtTheNextUpdateWhenEmptyAndTellsSo)
{
    const Sequence sequence = tweens.Create().OnComplete(Say('a'));
    const Sequence empty = tweens.Create().OnComplete(Say('b'));
    tweens.Create().Append(tweens.Create().Append(empty)).OnComplete(Say('c'));
    EXPECT_TRUE(sequence.IsActive() && empty.IsActive());
    EXPECT_EQ(journal, "");
    Frames(1, 0);
    EXPECT_EQ(journal, "abc|");
    EXPECT_FALSE(sequence.IsActive() || empty.IsActive());
}

// Had the inner sequence started by itself, its i would stand in the first frame. As a step it
// waits for the interval and comes at 0.2, the end of the second frame.
TEST_F(SequenceTest, DoesNotStartByItselfAsAStep)
{
    const Sequence inner = tweens.Create().AppendCallback(Say('i'));
    tweens.Create().AppendInterval(0.2f).Append(inner);
    Frames(3);
    EXPECT_EQ(journal, "|i||");
}

// Paused frames leave bars but use up no time: b comes after two played frames, 0.2 seconds,
// though six have passed in all.
TEST_F(SequenceTest, StandsStillWhilePaused)
{
    const Sequence sequence = Between('a', 0.2f, 'b');
    sequence.Pause();
    EXPECT_TRUE(sequence.IsActive());
    EXPECT_FALSE(sequence.IsPlaying());
    Frames(2);
    sequence.Resume();
    Frames(1);
    sequence.Pause();
    Frames(2);
    sequence.Resume();
    Frames(1);
    EXPECT_EQ(journal, "||a|||b|");
}

// ---- building

TEST_F(SequenceTest, PlaysItsStepsWhereTheyWerePut)
{
    // The steps lie at a 0, b 0.1, c and e 0.2, f 0.3, d and g 0.4, h 0.5. Join starts with the
    // step appended before it, and g goes to the end of the longer of the two, d's. A callback in
    // front has no length, so it shifts nothing.
    tweens.Create()
        .AppendInterval(0.2f)
        .Append(Between('c', 0.2f, 'd'))
        .Join(Between('e', 0.1f, 'f'))
        .AppendCallback(Say('g'))
        .InsertCallback(0.1f, Say('b'))
        .Insert(0.5f, tweens.Create().AppendCallback(Say('h')))
        .PrependCallback(Say('a'));
    Frames(6);
    EXPECT_EQ(journal, "ab|ce|f|dg|h||");
}

// The new step is 0.2 long, so b moves from 0 to 0.2 and is told after A, which ends at the same
// moment.
TEST_F(SequenceTest, MovesEverythingBackForAStepInFront)
{
    const Sequence sequence = tweens.Create().AppendCallback(Say('b')).Prepend(Between('a', 0.2f, 'A'));
    EXPECT_FLOAT_EQ(sequence.Duration(), 0.2f);
    Frames(2);
    EXPECT_EQ(journal, "a|Ab|");
}

// The inner loop counts with both its cycles: (2 × 0.2 + 0.1) × 3 = 1.5. No frame has been played
// when the durations are asked for.
TEST_F(SequenceTest, TellsItsDurationWithLoopsWhenJustBuiltAndPaused)
{
    const Sequence inner = tweens.Create().Append(MoveX(1, 0.2f)).Loop(2);
    const Sequence sequence = tweens.Create().Append(inner).AppendInterval(0.1f).Loop(3);
    sequence.Pause();
    EXPECT_FLOAT_EQ(sequence.Duration(), 1.5f);
    EXPECT_TRUE(std::isinf(tweens.Create().AppendInterval(1).LoopForever().Duration()));
    EXPECT_EQ(tweens.Create().Duration(), 0);
}

TEST_F(SequenceTest, TakesNoStepsOnceItPlays)
{
    const Sequence sequence = Between('a', 0.3f, 'b');
    Frames(1);
    // A step that comes too late is dropped with a message instead of being played. The message is
    // taken out so that the destructor finds the log empty.
    sequence.AppendCallback(Say('x'));
    EXPECT_NE(Take(log), "");
    Frames(2);
    EXPECT_EQ(journal, "a||b|");
}

TEST_F(SequenceTest, WaitsForASequenceThatAlreadyPlaysByItself)
{
    const Sequence playing = Between('a', 0.3f, 'b');
    Frames(1);
    // Waits only for the 0.2 seconds that are left of the playing sequence, so c follows b in the
    // same frame. Appending it a second time, or appending an empty handle, adds neither time nor
    // a message.
    tweens.Create().Append(playing).AppendCallback(Say('c')).Append(playing).Append(Sequence());
    Frames(2);
    EXPECT_EQ(journal, "a||bc|");
}

// ---- tweens

TEST_F(SequenceTest, ReadsTheStartValueWhenTheTweenStarts)
{
    // The start value is read at 0.1, when x is 4, not while building, when it is 0. Setting 6
    // afterwards has no influence: half of the way from 4 to 10 is 7, where a start from 6 would
    // give 8.
    tweens.Create().AppendInterval(0.1f).Append(MoveX(10, 0.2f));
    thing->x = 4;
    Frames(1);
    thing->x = 6;
    // The tween has started at the end of the first frame, from 4.
    Frames(1);
    EXPECT_FLOAT_EQ(thing->x, 7);
    Frames(1);
    EXPECT_EQ(thing->x, 10);
}

// The last value must equal the target to the bit, also with an easing that overshoots on its way.
// 1e15 + 1 fits a double but not a float, so it would show a calculation that goes through float.
TEST_F(SequenceTest, MovesNumbersVectorsAndColoursToExactlyTheirTarget)
{
    const auto amount = [this] { return thing->amount; };
    const auto setAmount = [this](double value) { thing->amount = value; };
    const auto setPlace = [](Thing& owner, Vec3 value) { owner.place = value; };
    const auto setColor = [](Thing& owner, Color value) { owner.color = value; };
    tweens.Create()
        .Append(TweenTo(*thing, amount, setAmount, 1e15 + 1, 0.2f).Ease(EasingKind::Linear))
        .Join(TweenTo(*thing, &Thing::place, setPlace, {0.1f, 0, 0.3f}, 0.2f))
        .Join(TweenTo(*thing, &Thing::color, setColor, {0, 0.1f, 1, 0}, 0.2f).Ease(EasingKind::OutBack));
    Frames(1);
    EXPECT_DOUBLE_EQ(thing->amount, 5e14 + 0.5);
    Frames(1);
    EXPECT_EQ(thing->amount, 1e15 + 1);
    EXPECT_EQ(thing->place, (Vec3{0.1f, 0, 0.3f}));
    EXPECT_EQ(thing->color, (Color{0, 0.1f, 1, 0}));
}

// This easing reaches the target in the middle and leads back, so the end must be exactly the
// start value and not the target.
TEST_F(SequenceTest, EndsWhereItBeganAfterAFlash)
{
    thing->x = 0.3f;
    tweens.Create().Append(MoveX(0.95f, 0.2f).Ease(EasingKind::Flash));
    Frames(1);
    EXPECT_FLOAT_EQ(thing->x, 0.95f);
    Frames(1);
    EXPECT_EQ(thing->x, 0.3f);
}

// ---- callbacks

TEST_F(SequenceTest, TellsOfItsFirstStepItsUpdatesItsCompletionAndItsEnd)
{
    // The callbacks are added in an order unlike the one expected: start, steps, update,
    // completion, end. Only those for the same event keep the order of adding, c before C. OnKill
    // is told after a completion too.
    tweens.Create()
        .OnKill(Say('k'))
        .OnComplete(Say('c'))
        .OnComplete(Say('C'))
        .OnUpdate(Say('u'))
        .OnStart(Say('s'))
        .AppendCallback(Say('a'))
        .AppendInterval(0.2f);
    Frames(3);
    EXPECT_EQ(journal, "sau|ucCk||");
}

// One frame of 60 seconds covers everything, yet the steps must run by time and not by the order
// they were added. At 0.2 the move has to stand at 5 × 0.2 / 0.5 = 2 when b looks at it, although
// it was inserted after that callback.
TEST_F(SequenceTest, RunsTheCallbacksOfALongFrameInTheOrderOfTime)
{
    const Sequence inner = Between('a', 0.4f, 'd').OnComplete(Say('e'));
    tweens.Create()
        .Append(inner)
        .InsertCallback(0.3f, Say('c'))
        .InsertCallback(0.2f, Do([this] { journal += thing->x == 2 ? 'b' : '?'; }))
        .Insert(0, MoveX(5, 0.5f))
        .AppendCallback(Say('f'));
    Frames(1, 60);
    EXPECT_EQ(journal, "abcdef|");
}

// Each failure is logged and the rest goes on. The tween that can't set its value stops but keeps
// its 0.2 seconds, so a comes in the second frame; the second OnComplete runs though the first one
// threw.
TEST_F(SequenceTest, GoesOnAfterACallbackThatThrows)
{
    const auto fail = Do([] { throw std::runtime_error("broken"); });
    const auto failToSet = [](float) { throw std::runtime_error("unmovable"); };
    tweens.Create()
        .OnStart(fail)
        .AppendCallback(fail)
        .Append(TweenTo(*thing, &Thing::x, failToSet, 1, 0.2f))
        .AppendCallback(Say('a'))
        .OnComplete(fail)
        .OnComplete(Say('c'));
    Frames(2);
    EXPECT_EQ(journal, "|ac|");
    EXPECT_EQ(Take(log),
              "A callback of a sequence: broken\nA step of a sequence: broken\n"
              "A tween stopped: unmovable\nA callback of a sequence: broken\n");
}

TEST_F(SequenceTest, SkipsStepsWhoseOwnerIsGoneAndGoesOn)
{
    const Sequence sequence = tweens.Create()
                                  .Append(MoveX(1, 0.2f))
                                  .AppendCallback({thing.get(), [this] { journal += 'x'; }})
                                  .Append(MoveX(2, 0.1f))
                                  .AppendCallback(Say('a'));
    Frames(1);
    thing.reset();
    Frames(2);
    EXPECT_EQ(journal, "||a|");
    EXPECT_FALSE(sequence.IsActive());
}

TEST_F(SequenceTest, LetsCallbacksMakeKillAndCompleteSequences)
{
    const Sequence killed = Between('x', 0.1f, 'x');
    const Sequence completed = Between('a', 9, 'b');
    Sequence self;
    // The callback completes its own sequence and then gives up the handle while it is still
    // running. Completion has to wait until the callback returns, which is why d comes before c.
    // The sequence made inside starts in the next frame.
    self = tweens.Create()
               .PrependCallback(Do([&] {
                   completed.Complete();
                   killed.Kill();
                   tweens.Create().AppendCallback(Say('n'));
                   self.Complete();
                   self = Sequence();
                   journal += 'd';
               }))
               .AppendInterval(5)
               .AppendCallback(Say('c'));
    // Pausing keeps it from writing an x before the other sequence's callback kills it.
    killed.Pause();
    Frames(2);
    EXPECT_EQ(journal, "abcd|n|");
}

// ---- ending

TEST_F(SequenceTest, CompletesToItsEndStateWithAllCallbacksAlsoWhenItNeverStarted)
{
    // Completes before the start, within the inner sequence and exactly at its end, and expects
    // the same letters each time. The inner k is not told with the inner i but only when the outer
    // sequence ends, just before K.
    for (const int framesBefore : {0, 1, 2}) {
        thing->x = 0;
        const Sequence inner = Between('a', 0.2f, 'b').OnComplete(Say('i')).OnKill(Say('k'));
        const Sequence sequence =
            tweens.Create().OnStart(Say('s')).Append(inner).Append(MoveX(3, 5)).AppendCallback(Say('c'));
        sequence.OnComplete(Say('d')).OnKill(Say('K'));
        Frames(framesBefore);
        sequence.Complete();
        // The number of bars differs by round, so they are removed before comparing.
        std::erase(journal, '|');
        EXPECT_EQ(Take(journal), "sabicdkK");
        EXPECT_EQ(thing->x, 3);
        EXPECT_FALSE(sequence.IsActive());
        sequence.Complete();
        Frames(1);
        EXPECT_EQ(Take(journal), "|");
    }
}

// No frame is played, so the letters come from Complete itself, which doesn't wait for an update
// or for Resume.
TEST_F(SequenceTest, CompletesWhilePaused)
{
    const Sequence sequence = Between('a', 1, 'b');
    sequence.Pause();
    sequence.Complete();
    EXPECT_EQ(journal, "ab");
}

// After one of four frames x stands at 1 and stays there. The end is told from the inside out, k
// before K, and just once: another Kill or Complete on an ended sequence does nothing.
TEST_F(SequenceTest, StopsWhereItStandsWhenKilledAndTellsOnlyThat)
{
    const Sequence inner = tweens.Create().Append(MoveX(4, 0.4f)).OnKill(Say('k')).OnComplete(Say('x'));
    const Sequence sequence = tweens.Create().Append(inner).AppendCallback(Say('x')).OnComplete(Say('x'));
    sequence.OnKill(Say('K'));
    Frames(1);
    sequence.Kill();
    sequence.Kill();
    sequence.Complete();
    Frames(5);
    EXPECT_EQ(journal, "|kK|||||");
    EXPECT_FLOAT_EQ(thing->x, 1);
    EXPECT_FALSE(sequence.IsActive() || inner.IsActive());
}

// A kill from within the completion tells k at once, and not again afterwards. The completion
// callbacks that are still waiting run all the same, so C follows.
TEST_F(SequenceTest, HasStoppedPlayingWhenItTellsOfItsCompletionAndMayBeKilledThere)
{
    Sequence sequence = tweens.Create();
    sequence.OnKill(Say('k'))
        .OnComplete(Do([&] {
            journal += sequence.IsPlaying() ? 'x' : 'c';
            sequence.Kill();
        }))
        .OnComplete(Say('C'));
    Frames(1);
    EXPECT_EQ(journal, "ckC|");
}

// The steps end early but keep their places in the outer sequence: d still comes at 0.4, in the
// fourth frame. Complete on the waiting step plays its b and c at once.
TEST_F(SequenceTest, GoesOnWhenAStepIsKilledOrCompletedOnItsOwn)
{
    const Sequence killed = Between('a', 0.2f, 'x');
    const Sequence completed = Between('b', 0.2f, 'c');
    tweens.Create().Append(killed).Append(completed).AppendCallback(Say('d'));
    Frames(1);
    killed.Kill();
    completed.Complete();
    Frames(3);
    EXPECT_EQ(journal, "a|bc||d|" + std::string());
}

// Each callback holds a handle of the sequence that holds the callback, a ring that counting alone
// would never free. Completion, kill and the end of the runner must each break it, which the count
// of 1 shows.
TEST_F(SequenceTest, LetsGoOfItsCallbacksAtItsEnd)
{
    const auto held = std::make_shared<int>();
    for (const bool isKilled : {false, true}) {
        const Sequence sequence = tweens.Create();
        sequence.AppendCallback(Do([held, sequence] {})).OnComplete(Do([held, sequence] {}));
        if (isKilled) {
            sequence.Kill();
        }
        Frames(1);
        EXPECT_EQ(held.use_count(), 1);
    }
    {
        Tweens others;
        const Sequence sequence = others.Create();
        sequence.AppendCallback(Do([held, sequence] {}));
    }
    EXPECT_EQ(held.use_count(), 1);
}

// ---- loops

TEST_F(SequenceTest, RestartsFromItsFirstValuesInEachCycle)
{
    thing->x = 1;
    tweens.Create()
        .AppendInterval(0.1f)
        .AppendCallback(Say('a'))
        .Append(MoveX(3, 0.2f))
        .Loop(2)
        .OnComplete(Say('c'));
    std::string values;
    for (int i = 0; i < 6; ++i) {
        Frames(1);
        values += std::to_string(std::lround(thing->x));
    }
    EXPECT_EQ(values, "121123");
    EXPECT_EQ(journal, "a|||a||c|");
}

TEST_F(SequenceTest, MayLoseAStepWhileItReturnsToItsStart)
{
    Sequence inner;
    const auto setX = [&](Thing& owner, float value) {
        // A falling value means that the outer loop is taking x back to its start. Right then the
        // step is killed and the test's handle dropped; the outer sequence must survive this and
        // play a again after the lost step's 0.2 seconds.
        if (value < owner.x) {
            inner.Kill();
            inner = Sequence();
        }
        owner.x = value;
    };
    inner = tweens.Create().Append(MoveX(1, 0.1f)).Append(TweenTo(*thing, &Thing::X, setX, 5, 0.1f));
    tweens.Create().Append(inner).AppendCallback(Say('a')).Loop(2);
    Frames(4);
    EXPECT_EQ(journal, "|a||a|");
}

// The inner sequence starts afresh in each outer cycle: it plays its two loops and tells its i
// once for each of them, all within one frame of a second.
TEST_F(SequenceTest, RepeatsStepsThatLoopThemselves)
{
    const Sequence inner = Between('a', 0.1f, 'b').Loop(2).OnComplete(Say('i'));
    tweens.Create().Append(inner).AppendCallback(Say('c')).Loop(2);
    Frames(1, 1);
    EXPECT_EQ(journal, "ababicababic|");
}

TEST_F(SequenceTest, LoopsWithoutEndUntilItIsKilledOrCompleted)
{
    for (const bool isCompleted : {false, true}) {
        const Sequence sequence = Between('a', 0.2f, 'b').LoopForever().OnComplete(Say('c'));
        Frames(5);
        // Completing ends the running cycle with its b and then tells c; killing tells neither. At
        // a cycle's border b of the old and a of the new one share a frame.
        isCompleted ? sequence.Complete() : sequence.Kill();
        Frames(1);
        EXPECT_EQ(Take(journal), isCompleted ? "a|ba||ba||bc|" : "a|ba||ba|||");
    }
}

// None of these may be played cycle by cycle, or the test would hardly end. 86400.2 / 0.8 leaves a
// quarter of a cycle, so x is about 8 × 0.25 = 2; the wide tolerance is for the coarse steps of a
// float of that size. A cycle without length still gives one update a frame.
TEST_F(SequenceTest, SurvivesFramesOfHoursAndCyclesWithoutLength)
{
    const Sequence pulse = tweens.Create().Append(MoveX(8, 0.8f)).LoopForever();
    const Sequence counted = tweens.Create().Append(MoveX(9, 1)).Loop(1'000'000'000);
    const Sequence empty = tweens.Create().LoopForever().OnUpdate(Say('u'));
    counted.Complete();
    EXPECT_EQ(thing->x, 9);
    thing->x = 0;
    Frames(1, 86400.2f);
    EXPECT_NEAR(thing->x, 2, 0.1f);
    EXPECT_EQ(journal, "u|");
    EXPECT_TRUE(pulse.IsActive() && empty.IsActive());
}

// With its only target gone nothing would ever end this loop, so the runner ends it in the next
// frame.
TEST_F(SequenceTest, EndsAnEndlessLoopThatReachesNobodyAnyMore)
{
    const Sequence sequence = tweens.Create().Append(MoveX(8, 0.1f)).LoopForever();
    Frames(3);
    EXPECT_TRUE(sequence.IsActive());
    thing.reset();
    Frames(1);
    EXPECT_FALSE(sequence.IsActive());
}

// ---- the runner

TEST_F(SequenceTest, CanBeKilledByTagAndAllTogether)
{
    const Sequence tagged = tweens.Create().AppendInterval(1).SetTag("UI").OnKill(Say('u'));
    const Sequence other = tweens.Create().AppendInterval(1).OnKill(Say('o'));
    tweens.KillBy("UI");
    EXPECT_EQ(journal, "u");
    tweens.KillAll();
    EXPECT_EQ(journal, "uo");
}

// The sequence that held nothing but the thing's tween, even nested, ends without completing. One
// with a callback left goes on and keeps the time of the lost tween, and one that never had a
// tween is left alone.
TEST_F(SequenceTest, LosesTheTweensOfATargetButNotItsCallbacks)
{
    Thing neighbour;
    const Sequence only = tweens.Create().Append(tweens.Create().Append(MoveX(1, 0.2f))).OnComplete(Say('x'));
    const Sequence mixed = tweens.Create().Append(MoveX(1, 0.2f)).AppendCallback(Say('m'));
    const Sequence other =
        tweens.Create().Append(TweenTo(neighbour, &Thing::X, &Thing::SetX, 1, 0.2f)).OnComplete(Say('o'));
    const Sequence pause = tweens.Create().AppendInterval(0.2f).OnComplete(Say('p'));
    tweens.KillByOwner(*thing);
    EXPECT_FALSE(only.IsActive());
    Frames(2);
    EXPECT_EQ(journal, "|mop|");
    EXPECT_EQ(thing->x, 0);
}

// ---- the slot

TEST_F(SequenceTest, GivesWayInItsSlotByCompletionOrKill)
{
    // Renew ends the old sequence before it hands out the new one: by completion it still tells b,
    // c and k, by kill only k. The n comes with the next frame.
    for (const Previous previous : {Previous::Complete, Previous::Kill}) {
        SequenceSlot slot;
        slot.Renew(tweens, previous).Append(Between('a', 1, 'b')).OnComplete(Say('c')).OnKill(Say('k'));
        Frames(1);
        const Sequence next = slot.Renew(tweens, previous).AppendCallback(Say('n'));
        EXPECT_TRUE(slot->IsPlaying());
        Frames(1);
        EXPECT_EQ(Take(journal), previous == Previous::Complete ? "a|bckn|" : "a|kn|");
    }
}

// The callback fills the slot again while the outer Renew is emptying it. That Renew has to
// complete the newcomer as well, giving b before c is put in; otherwise b's sequence would be left
// over.
TEST_F(SequenceTest, CompletesAlsoWhatTheLastCallbackPutsIntoTheSlot)
{
    SequenceSlot slot;
    slot.Renew(tweens, Previous::Complete).OnComplete(Do([&] {
        slot.Renew(tweens, Previous::Complete).AppendCallback(Say('b'));
        journal += 'a';
    }));
    slot.Renew(tweens, Previous::Complete).AppendCallback(Say('c'));
    Frames(1);
    EXPECT_EQ(journal, "abc|");
}

// Destroying the slot kills what it holds but, unlike Kill, doesn't call OnKill.
TEST_F(SequenceTest, DiesWithItsSlotWithoutAWord)
{
    Sequence sequence;
    {
        SequenceSlot slot;
        sequence = slot.Renew(tweens, Previous::Kill).AppendCallback(Say('x')).OnKill(Say('x'));
    }
    EXPECT_FALSE(sequence.IsActive());
    Frames(1);
    EXPECT_EQ(journal, "|");
}

} // namespace
} // namespace Velmora
