/*
 * Plays random nested sequences with frames of random length and checks that each callback comes
 * in its own frame and in order of time. While building, it works out the total length and the
 * absolute time of each callback in whole hundredths, so the expectation is free of the rounding
 * in the floats given to the tweens. The seeds are fixed, so a failure can be repeated.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <random>

#include "engine/tweens/Tweens.h"

namespace Velmora {
namespace {

/// Builds random steps within steps on a grid of hundredths of a second and checks when callbacks come.
class RandomSequence {
public:
    explicit RandomSequence(unsigned seed) : _random(seed), _sequence(Make(0, 3, _length)) {}

    void PlayAndCheck()
    {
        while (_sequence.IsActive()) {
            // Mostly frames of 0 to 3 hundredths, and now and then one of up to 59 that passes
            // many steps at once.
            const int frame = Below(10) > 0 ? Below(4) : Below(60);
            _now += frame;
            _tweens.BeginFrame();
            _tweens.Update(Seconds(frame));
            ASSERT_EQ(_sequence.IsActive(), _now < _length);
            _before = _now;
        }
        EXPECT_EQ(_outstanding, 0);
    }

private:
    static float Seconds(int hundredths) { return static_cast<float>(hundredths) * 0.01f; }
    int Below(int end) { return std::uniform_int_distribution<int>(0, end - 1)(_random); }

    // Start is the absolute time at which this sequence begins, and length grows to its latest
    // end. With a length of 20, a step of 10 at 25 makes it 35, while one at 5 leaves it at 20.
    Sequence Make(int start, int depth, int& length)
    {
        const Sequence sequence = _tweens.Create();
        for (int count = Below(6); count > 0; --count) {
            const int at = Below(2) > 0 ? length : Below(30);
            int stepLength = 0;
            if (depth > 0 && Below(2) > 0) {
                sequence.Insert(Seconds(at), Make(start + at, depth - 1, stepLength));
            } else if (Below(2) > 0) {
                stepLength = Below(20);
                sequence.Insert(Seconds(at), _tweens.Create().AppendInterval(Seconds(stepLength)));
            } else {
                ++_outstanding;
                // Captures this, so the object must stay where it is until the sequence has
                // played.
                sequence.InsertCallback(Seconds(at), {nullptr, [this, time = start + at] { Check(time); }});
            }
            length = std::max(length, at + stepLength);
        }
        return sequence;
    }

    void Check(int time)
    {
        --_outstanding;
        // A frame owns the times after the previous one up to and including now, so a frame of
        // length zero owns none.
        EXPECT_TRUE(_before < time && time <= _now) << "a callback came in another frame than its own";
        EXPECT_GE(time, std::exchange(_last, time)) << "a callback came before an earlier one";
    }

    Tweens _tweens;
    std::mt19937 _random;
    int _length = 0;
    int _outstanding = 0;
    // Below zero, so that callbacks at time 0 belong to the first frame.
    int _before = -1;
    int _now = 0;
    int _last = 0;
    // Must stay last: its initialiser calls Make, which uses the tweens, the random numbers and
    // the counters above.
    Sequence _sequence;
};

TEST(SequenceOrder, EveryCallbackComesInItsFrameHoweverStepsAreNestedAndFramesLast)
{
    for (unsigned seed = 0; seed < 100; ++seed) {
        SCOPED_TRACE(seed);
        RandomSequence(seed).PlayAndCheck();
    }
}

} // namespace
} // namespace Velmora
