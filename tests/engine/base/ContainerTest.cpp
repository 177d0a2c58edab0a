/*
 * Binds two classes that need each other and checks how the container makes, fills, starts and
 * ends them. Both write their steps into one journal, itself bound as an instance, so the whole
 * order can be compared at once. Further tests cover child containers, missing bindings, ids and a
 * class that needs itself.
 */
#include <gtest/gtest.h>

#include <stdexcept>

#include "engine/base/Container.h"

namespace Velmora {
namespace {

using Journal = std::vector<std::string>;

struct IFront {
    virtual ~IFront() = default;
    virtual bool IsFilled() const = 0;
};
struct IBack {
    virtual ~IBack() = default;
};

struct Back;
struct Front : IFront, IInitializable, IDisposable {
    bool IsFilled() const override { return back && journal; }
    void Inject(Container& container) { container.Fill(back, journal); }
    void OnInjected() { journal->push_back("front injected"); }
    void Initialize() override { journal->push_back("front initialized"); }
    void Dispose() override { journal->push_back("front disposed"); }
    IBack* back = nullptr;
    Journal* journal = nullptr;
};
/// Takes the front in its constructor although the front needs it, too.
struct Back : IBack, IInitializable, IDisposable, ITickable {
    // Only keeps the reference: the front exists by now, but its pointer to the back cannot be
    // filled before this object is made.
    explicit Back(IFront& itsFront) : front(itsFront) {}
    void Inject(Container& container) { container.Fill(journal); }
    void OnInjected() { journal->push_back(front.IsFilled() ? "back injected" : "front is not filled"); }
    void Initialize() override { journal->push_back("back initialized"); }
    void Dispose() override { journal->push_back("back disposed"); }
    void Tick(float) override { journal->push_back("back ticked"); }
    IFront& front;
    Journal* journal = nullptr;
};

// The back takes the front through its constructor, while the front gets the back later, through
// Inject. If both asked in their constructors, neither could be made first.
void BindRing(Container& container)
{
    container.Single<Back, IBack>([](Container& c) { return std::make_unique<Back>(c.Get<IFront>()); });
    container.SingleAtOnce<Front, IFront>();
}

TEST(Container, MakesARingFirstThenFillsThenInitializes)
{
    Journal journal;
    Container container;
    container.Build([&] {
        // The journal is bound after the classes that need it. This works because Build fills
        // objects only when all of these bindings are in place.
        BindRing(container);
        container.Instance(journal);
    });
    EXPECT_EQ(journal, (Journal{"front injected", "back injected", "front initialized", "back initialized"}));
    EXPECT_EQ(&container.Get<IBack>(), &container.Get<Back>());

    journal.clear();
    container.Tick(1);
    // Disposing runs against the order of initializing: the back started last and ends first. Only
    // the back is ticked, as the front is no ITickable.
    container.Dispose();
    EXPECT_EQ(journal, (Journal{"back ticked", "back disposed", "front disposed"}));
}

TEST(Container, ChildSharesWhatItsParentMadeAndKeepsItsOwn)
{
    Journal journal;
    Container application;
    application.Instance(journal);
    for (int start = 0; start < 2; ++start) {
        Container scene(&application);
        scene.Build([&] { BindRing(scene); });
        EXPECT_EQ(scene.Get<Front>().journal, &journal);
    }
    // What a child binds stays with the child. Find answers with null for a type without a
    // binding, where Get would throw.
    EXPECT_EQ(application.Find<IFront>(), nullptr);
}

TEST(Container, NamesEveryMissingBindingAtOnce)
{
    Container container;
    try {
        container.Build([&] { BindRing(container); });
        FAIL();
    } catch (const std::logic_error& error) {
        const std::string text = error.what();
        EXPECT_EQ(text, "Front: nothing is bound for vector; Back: nothing is bound for vector");
    }
}

TEST(Container, TellsInstancesApartByTheirIds)
{
    Container container;
    int world = 1, overlay = 2;
    container.Instance(world, "World");
    container.Instance(overlay, "Overlay");
    int* found = nullptr;
    container.FillNamed("Overlay", found);
    EXPECT_EQ(found, &overlay);
    EXPECT_EQ(container.Find<int>(), nullptr);
    EXPECT_THROW(container.Instance(world, "World"), std::logic_error);
}

struct Selfish {
    explicit Selfish(Selfish&) {}
};

TEST(Container, RefusesWhatNeedsItselfToBeConstructed)
{
    Container container;
    container.Single<Selfish>([](Container& c) { return std::make_unique<Selfish>(c.Get<Selfish>()); });
    EXPECT_THROW(container.Get<Selfish>(), std::logic_error);
    // Asked a second time because the first failure must not leave anything behind that changes
    // the answer.
    EXPECT_THROW(container.Get<Selfish>(), std::logic_error);
}

} // namespace
} // namespace Velmora
