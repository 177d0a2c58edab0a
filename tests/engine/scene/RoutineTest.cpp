/*
 * Drives coroutines through hand-made frames and compares a journal of letters with the expected
 * order. The fixture moves the clock, runs the update, writes a bar and only then finishes the
 * frame, so a letter before a bar came from the update and one after it from the end of the frame.
 * The routines write through a pointer to that journal and belong to an owner object, whose end
 * must end them too.
 */
#include <gtest/gtest.h>

#include <stdexcept>
#include <string>

#include "engine/base/Log.h"
#include "engine/scene/Routine.h"

namespace Velmora {
namespace {

struct Owner : Tracked {};

class RoutineTest : public ::testing::Test {
protected:
    // Real time runs at twice the pace of game time, so equal waits on the two clocks take a
    // different number of frames.
    void Frame(double seconds = 0.1)
    {
        _time += seconds;
        routines.BeginFrame(_time, 2 * _time);
        routines.Update();
        journal += '|';
        routines.FinishFrame();
    }
    Routine Say(char letter)
    {
        journal += letter;
        co_return;
    }

    Routines routines;
    std::unique_ptr<Owner> owner = std::make_unique<Owner>();
    std::string journal;

private:
    double _time = 0;
};

Routine Walk(std::string* journal)
{
    *journal += 'a';
    co_await NextFrame{};
    *journal += 'b';
    co_await EndOfFrame{};
    *journal += 'c';
    co_await Seconds{0.25f};
    *journal += 'd';
    co_await RealSeconds{0.25f};
    *journal += 'e';
}

TEST_F(RoutineTest, MakesItsFirstStepInsideTheStartAndThenWaitsAsAsked)
{
    const RoutineHandle handle = routines.Start(*owner, Walk(&journal));
    journal += '-';
    // 'd' is due at 0.1 + 0.25 = 0.35 and comes in the fourth frame, at 0.4. Real time is 0.8 by
    // then, so 'e' is due at 1.05 and comes in the sixth frame, at 1.2.
    for (int i = 0; i < 7; ++i) {
        Frame();
    }
    EXPECT_EQ(journal, "a-b|c||d||e||");
    EXPECT_FALSE(handle.IsRunning());
    EXPECT_EQ(routines.Count(), 0u);
}

RoutineOf<int> Half(int number)
{
    co_await NextFrame{};
    if (number % 2) {
        throw std::runtime_error("odd");
    }
    co_return number / 2;
}

Routine Halve(std::string* journal, int number)
{
    try {
        // What the awaited routine throws comes out of this co_await, so a plain catch handles it
        // although a frame has passed.
        const int half = co_await Half(number);
        *journal += std::to_string(half);
    } catch (const std::exception& exception) {
        *journal += exception.what();
    }
}

TEST_F(RoutineTest, GivesItsResultOrItsExceptionToTheOneThatAwaitsIt)
{
    routines.Start(*owner, Halve(&journal, 8));
    routines.Start(*owner, Halve(&journal, 7));
    Frame();
    EXPECT_EQ(journal, "4odd|");
}

Routine Fail(int frames)
{
    for (int i = 0; i < frames; ++i) {
        co_await NextFrame{};
    }
    throw std::runtime_error("broken");
}

TEST_F(RoutineTest, ThrowsToItsStarterAtFirstAndIntoTheLogLater)
{
    // With zero frames there is no wait before the throw, so it happens inside Start and reaches
    // the caller.
    EXPECT_THROW(routines.Start(*owner, Fail(0)), std::runtime_error);
    std::string logged;
    const Log::Listening listening([&](LogLevel, const std::string& message) { logged += message; });
    const RoutineHandle handle = routines.Start(*owner, Fail(1));
    Frame();
    EXPECT_EQ(logged, "A routine: broken");
    EXPECT_FALSE(handle.IsRunning());
}

struct Watched {
    ~Watched() { *journal += 'x'; }
    std::string* journal;
};

Routine Hold(std::string* journal)
{
    // Its destructor writes the 'x' when the coroutine's frame is destroyed, also when the body
    // stays stuck at the co_await below.
    const Watched watched{journal};
    co_await Walk(journal);
    *journal += 'z';
}

TEST_F(RoutineTest, EndsAtOnceWithEverythingItHoldsWhenStopped)
{
    RoutineHandle byHandle = routines.Start(*owner, Hold(&journal));
    routines.Start(*owner, Hold(&journal));
    byHandle.Stop();
    routines.StopAll(*owner);
    Frame();
    EXPECT_EQ(journal, "aaxx|");
}

TEST_F(RoutineTest, EndsWithItsOwner)
{
    routines.Start(*owner, Hold(&journal));
    owner.reset();
    Frame();
    EXPECT_EQ(journal, "ax|");
}

Routine StopItself(Routines* routines, const Tracked* owner, std::string* journal)
{
    const Watched watched{journal};
    co_await NextFrame{};
    // The routine still runs on to its next co_await, hence the 's'. There it ends, and the 'x'
    // comes before the first bar.
    routines->StopAll(*owner);
    *journal += 's';
    co_await NextFrame{};
    *journal += 'z';
}

TEST_F(RoutineTest, MayStopItselfWhileItRuns)
{
    routines.Start(*owner, StopItself(&routines, owner.get(), &journal));
    Frame();
    Frame();
    EXPECT_EQ(journal, "sx||");
}

TEST_F(RoutineTest, LooksAtAFlagAtOnceAndThenOncePerFrame)
{
    int looks = 0;
    const auto wait = [](int* count, std::string* text) -> Routine {
        // Counts the looks: one inside Start and one in each of the next two frames. The third
        // frame must not look again.
        Until third{[count] { return ++*count == 3; }};
        co_await std::move(third);
        *text += 'u';
    };
    routines.Start(*owner, wait(&looks, &journal));
    EXPECT_EQ(looks, 1);
    Frame();
    Frame();
    Frame();
    EXPECT_EQ(journal, "|u||");
    EXPECT_EQ(looks, 3);
}

} // namespace
} // namespace Velmora
