/*
 * Checks that references and callbacks notice when the object they depend on is destroyed. Counter
 * is the tracked object; the tests hold it in a unique_ptr, reset that, and then use what still
 * points to it. A dead Ref throws when it is followed, whereas a dead Delegate or Callback does
 * nothing when called.
 */
#include <gtest/gtest.h>

#include <memory>

#include "engine/base/Callback.h"
#include "engine/base/Errors.h"
#include "engine/base/Tracked.h"

namespace Velmora {
namespace {

struct ICounter {
    virtual ~ICounter() = default;
    virtual void Count(int by) = 0;
};

struct Counter : Tracked, ICounter {
    void Count(int by) override { total += by; }
    void CountTwice(int by) { total += 2 * by; }
    int total = 0;
};

TEST(Ref, ReadsAsNoneOnceItsObjectIsGone)
{
    auto counter = std::make_unique<Counter>();
    const Ref<Counter> direct = counter.get();
    // ICounter knows nothing of Tracked, so the tracking has to be found through the object behind
    // the interface pointer.
    const Ref<ICounter> throughInterface = static_cast<ICounter*>(counter.get());
    const Ref<ICounter> copy = direct;
    EXPECT_EQ(direct.Get(), counter.get());
    EXPECT_TRUE(throughInterface && copy);
    counter.reset();
    EXPECT_FALSE(direct || throughInterface || copy);
    EXPECT_THROW(throughInterface->Count(1), InvalidOperationError);
}

TEST(Ref, RefusesAnObjectThatCantBeTracked)
{
    struct Fake : ICounter {
        void Count(int) override {}
    } fake;
    ICounter* const none = nullptr;
    EXPECT_FALSE(Ref<ICounter>(none));
    // Null is accepted as no object, but an object without a Tracked base is refused at once,
    // since its end could not be noticed.
    EXPECT_THROW(Ref<ICounter>{&fake}, std::logic_error);
}

TEST(Delegate, IsEqualForTheSameMethodOfTheSameObject)
{
    Counter one, other;
    using Handler = Delegate<void(int)>;
    EXPECT_EQ(Handler(&one, &Counter::Count), Handler(&one, &Counter::Count));
    EXPECT_FALSE(Handler(&one, &Counter::Count) == Handler(&one, &Counter::CountTwice));
    EXPECT_FALSE(Handler(&one, &Counter::Count) == Handler(&other, &Counter::Count));
}

TEST(Delegate, DoesNotCallAnObjectThatIsGone)
{
    auto counter = std::make_unique<Counter>();
    const Delegate<void(int)> handler(counter.get(), &Counter::CountTwice);
    handler(2);
    EXPECT_EQ(counter->total, 4);
    counter.reset();
    // Must leave the freed counter alone and return quietly.
    handler(2);
    EXPECT_FALSE(handler);
}

TEST(Callback, IsDroppedWithItsOwner)
{
    auto owner = std::make_unique<Counter>();
    int calls = 0;
    const Callback<void()> callback(owner.get(), [&] { ++calls; });
    callback();
    owner.reset();
    callback();
    EXPECT_EQ(calls, 1);
}

} // namespace
} // namespace Velmora
