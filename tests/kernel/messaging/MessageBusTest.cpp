/*
 * Checks the delivery of events on a single bus and through a controller that joins a local bus
 * with the global one. Listeners write to one shared journal, so its text shows who was called, in
 * what order and with which value. The cases cover repeated subscriptions, handlers that throw or
 * change the list, listeners that are gone, and a disposed bus.
 */
#include <gtest/gtest.h>

#include <functional>
#include <stdexcept>

#include "engine/base/Errors.h"
#include "kernel/messaging/MessageBus.h"
#include "kernel/messaging/MessageBusController.h"

namespace Velmora {
namespace {

struct Rain : IMessageBusEvent {
    int drops = 0;
};
struct Snow : IMessageBusEvent {};

/// Notes what it hears, then does what the test wants.
struct Listener : Tracked {
    Listener(std::string& diary, char letter) : journal(diary), name(1, letter) {}
    void OnRain(const Rain& rain)
    {
        // Written before the reaction runs, so a handler that throws has still left its mark, such
        // as "a1 ".
        journal += name + std::to_string(rain.drops) + " ";
        if (reaction) {
            reaction();
        }
    }
    // Makes a new handler at each call; unsubscribing works because handlers for the same object
    // and method are equal.
    EventHandler<Rain> Handler() { return {this, &Listener::OnRain}; }

    std::string& journal;
    std::string name;
    std::function<void()> reaction;
};

class MessageBusTest : public ::testing::Test {
protected:
    // Clears the journal first, so the answer holds this one event alone.
    std::string Publish(IMessageBus& target, int drops = 1)
    {
        journal.clear();
        Rain rain;
        rain.drops = drops;
        target.Notify(rain);
        return journal;
    }
    std::string Publish() { return Publish(bus); }

    // Declared before the listeners, so it outlives them: they keep a reference to it.
    std::string journal;
    MessageBus bus;
    Listener a{journal, 'a'}, b{journal, 'b'}, c{journal, 'c'};
};

TEST_F(MessageBusTest, HandlersRunInTheOrderOfSubscriptionAsOftenAsTheySubscribed)
{
    for (Listener* listener : {&b, &a, &b}) {
        bus.Subscribe(listener->Handler());
    }
    EXPECT_EQ(Publish(), "b1 a1 b1 ");
    bus.UnSubscribe(b.Handler());
    EXPECT_EQ(Publish(), "b1 a1 ") << "the last of equal ones goes first";
    bus.UnSubscribe(c.Handler());
    // Two handlers are left and yet the count is 1, so it counts kinds of event and not
    // subscriptions.
    EXPECT_EQ(bus.Count(), 1u);
    bus.UnSubscribe(a.Handler());
    bus.UnSubscribe(b.Handler());
    EXPECT_FALSE(bus.Contains<Rain>());
    EXPECT_EQ(Publish(), "");
}

TEST_F(MessageBusTest, AThrowingHandlerIsDroppedAndTheOthersRun)
{
    a.reaction = [] { throw std::runtime_error("wet"); };
    bus.Subscribe(a.Handler());
    bus.Subscribe(b.Handler());
    EXPECT_EQ(Publish(), "a1 b1 ");
    EXPECT_EQ(Publish(), "b1 ");
}

TEST_F(MessageBusTest, ADispatchGoesOnOverTheListAsItWas)
{
    // Changes the list in the middle of a dispatch: b is removed but still hears this event, and c
    // is added but hears only the next.
    a.reaction = [this] {
        bus.UnSubscribe(a.Handler());
        bus.UnSubscribe(b.Handler());
        bus.Subscribe(c.Handler());
    };
    bus.Subscribe(a.Handler());
    bus.Subscribe(b.Handler());
    EXPECT_EQ(Publish(), "a1 b1 ");
    EXPECT_EQ(Publish(), "c1 ");
}

TEST_F(MessageBusTest, AHandlerWhoseObjectIsGoneIsNeitherCalledNorKept)
{
    {
        // Ends with the block and never unsubscribes, so the bus has to notice by itself.
        Listener passing(journal, 'p');
        bus.Subscribe(passing.Handler());
    }
    EXPECT_EQ(Publish(), "");
    EXPECT_EQ(bus.Count(), 0u);
}

TEST_F(MessageBusTest, TheControllerReachesTheGlobalBusFirstAndTheLocalOneNext)
{
    MessageBusController controller(bus);
    // Subscribed first but called second, because the order of the buses outweighs the order of
    // subscription.
    controller.Subscribe(a.Handler());
    controller.SubscribeToGlobalBus(b.Handler());
    EXPECT_EQ(Publish(controller), "b1 a1 ");
    EXPECT_EQ(Publish(bus), "a1 ") << "the local bus alone";
    // Removes a alone; b hangs on the global bus and still hears the controller's next event.
    controller.ClearLocalBus();
    EXPECT_EQ(Publish(controller), "b1 ");
    controller.UnSubscribeFromGlobalBus(b.Handler());
    EXPECT_EQ(Publish(controller), "");
}

TEST_F(MessageBusTest, AfterItsEndNobodySubscribesAndUnsubscribingIsHarmless)
{
    bus.Subscribe(a.Handler());
    bus.Dispose();
    bus.Dispose();
    bus.UnSubscribe(a.Handler());
    EXPECT_EQ(Publish(), "");
    EXPECT_THROW(bus.Subscribe(a.Handler()), InvalidOperationError);
}

} // namespace
} // namespace Velmora
