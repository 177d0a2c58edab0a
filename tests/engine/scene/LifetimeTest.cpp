/*
 * Follows components through creation, enabling, updates, disabling and destruction, and checks
 * the order of the hooks when scenes and objects change in the middle of them. Actor writes each
 * hook to a shared journal as the object's name and a letter, then runs the action a test has set
 * for it. The tests compare the whole journal, so a hook that is missing, extra or out of order
 * fails them.
 */
#include "engine/base/Container.h"
#include "engine/scene/Installer.h"
#include "engine/scene/Scene.h"
#include "support/EngineTest.h"

namespace Velmora {
namespace {

// Scene texts create the actors, so a test reaches their hooks through these globals.
std::function<void(SceneObject&)> onCreated, onUpdate, onDisabled, onDestroyed;
std::string journal;

/// Does whatever the test tells it to do in its hooks.
struct Actor : Component {
    void OnCreated() override { Act("c", onCreated); }
    void OnEnabled() override { Act("e", nullptr); }
    void OnUpdate(float) override { Act("u", onUpdate); }
    void OnDisabled() override { Act("d", onDisabled); }
    void OnDestroyed() override { Act("x", onDestroyed); }
    void Act(const char* what, const std::function<void(SceneObject&)>& action)
    {
        // Written before the action runs, so hooks that the action sets off come later in the
        // journal.
        journal += Object().Name() + what + " ";
        if (action) {
            action(Object());
        }
    }
};

struct Ticker : ITickable {
    void Tick(float) override { journal += "tick "; }
};
struct TickInstaller : Installer {
    void InstallBindings(Container& container) override { container.Single<Ticker>(); }
};

// Asks for a Ticker, which is bound only where a TickInstaller is present.
struct Needy : Actor {
    void Inject(Container& container) override { container.Fill(_missing); }
    Ticker* _missing = nullptr;
};

class LifetimeTest : public EngineTest {
protected:
    LifetimeTest()
    {
        AddTypes<Actor, Needy, TickInstaller>();
        // These outlive each test, so an action left by the one before must not run here.
        onCreated = onUpdate = onDisabled = onDestroyed = nullptr;
        Open(R"({ "name": "Boot" })");
        journal.clear();
    }
};

TEST_F(LifetimeTest, WhatASceneBindsIsTickedAsLongAsTheSceneIsOpen)
{
    const Scene& scene = Open(R"({ "name": "A", "TickInstaller": {} })");
    Frames(1);
    GetEngine().GetScenes().UnloadInBackground(scene.Name());
    // The scene still ticks in the first frame after the request and is gone in the second.
    Frames(2);
    EXPECT_EQ(journal, "tick tick ");
}

TEST_F(LifetimeTest, ADyingObjectCantBeSwitchedOnAgain)
{
    // Both late hooks try to revive the object; a second "Ae" in the journal would show that it
    // worked.
    onDisabled = onDestroyed = [](SceneObject& object) { object.SetActive(true); };
    SceneObject& a = *Open(R"({ "name": "A", "Actor": {} })").Find("A");
    a.Destroy();
    Frames(3);
    EXPECT_EQ(journal, "Ac Ae Au Ad Ax ");
}

TEST_F(LifetimeTest, AnObjectMaySwitchItselfOnAgainWhileItIsSwitchedOff)
{
    // A switches itself on again inside its own hook, before the change has reached B. So B gets
    // neither "Bd" nor a second "Be".
    onDisabled = [](SceneObject& object) { object.SetActive(object.Name() == "A"); };
    SceneObject& a =
        *Open(R"({ "name": "A", "Actor": {}, "children": [{ "name": "B", "Actor": {} }] })").Find("A");
    a.SetActive(false);
    Frames(1);
    EXPECT_EQ(journal, "Ac Bc Ae Be Ad Ae Au Bu ");
    onDisabled = nullptr;
}

TEST_F(LifetimeTest, ACopyThatCantBeFilledNeverWakesUp)
{
    // Belongs to no scene, so its component does not wake up and nothing is filled in yet.
    SceneObject original("N");
    original.Add<Needy>();
    SceneObject& a = *Open(R"({ "name": "A" })").Find("A");
    try {
        a.AddCopy(original);
        FAIL();
    } catch (const std::logic_error& error) {
        EXPECT_STREQ(error.what(), "Needy: nothing is bound for Ticker");
    }
    // Switching the parent off and on would wake a half-made copy if one were still below it.
    a.SetActive(false);
    a.SetActive(true);
    Frames(1);
    EXPECT_EQ(a.ChildCount(), 0u);
    EXPECT_EQ(journal, "");
}

TEST_F(LifetimeTest, WhatADyingSceneLeavesBehindNeverWakesUp)
{
    // Adds an actor while the scene is already being taken down; Puff must not appear in the
    // journal at all.
    onDestroyed = [](SceneObject& object) {
        if (object.Name() == "A") {
            object.GetScene()->AddObject("Puff").Add<Actor>();
        }
    };
    Scene& scene = Open(R"({ "name": "A", "Actor": {} })");
    GetEngine().GetScenes().UnloadInBackground(scene.Name());
    Frames(3);
    EXPECT_EQ(journal, "Ac Ae Au Ad Ax ");
}

TEST_F(LifetimeTest, WhatIsAddedToASceneOnItsWayOutGoesWithIt)
{
    Scene& scene = Open(R"({ "name": "A", "Actor": {} })");
    GetEngine().GetScenes().UnloadInBackground(scene.Name());
    // The unloading waits for the coming frame, so B still wakes at once and gets one update
    // before both go.
    scene.AddObject("B").Add<Actor>();
    Frames(3);
    EXPECT_EQ(journal, "Ac Ae Bc Be Au Bu Ad Ax Bd Bx ");
}

TEST_F(LifetimeTest, AnObjectThatMovesToAnotherScenesParentBelongsToThatScene)
{
    SceneObject& a = *Open(R"({ "name": "A" })").Find("A");
    Scene& other = Open(R"({ "name": "B", "Actor": {} })");
    SceneObject& b = *other.Find("B");
    // Takes b out of its old scene, so unloading that scene neither disables nor destroys it and
    // two updates follow.
    b.SetParent(&a);
    GetEngine().GetScenes().UnloadInBackground(other.Name());
    Frames(2);
    b.SetActive(false);
    EXPECT_EQ(journal, "Bc Be Bu Bu Bd ");
}

TEST_F(LifetimeTest, ObjectsOfASceneFindEachOtherFromTheFirstHookOn)
{
    // C comes last in the text, yet the very first hook finds it: all objects exist before any
    // hook runs, and all are created before one is enabled.
    onCreated = [](SceneObject& object) { journal += object.GetScene()->Find("C") ? "found " : "missed "; };
    Open(R"({ "name": "A", "Actor": {} }, { "name": "B", "Actor": {} }, { "name": "C" })");
    EXPECT_EQ(journal, "Ac found Bc found Ae Be ");
}

TEST_F(LifetimeTest, AChildThatLeavesItsDyingParentLivesOn)
{
    for (const bool isLate : {false, true}) {
        journal.clear();
        (isLate ? onDestroyed : onDisabled) = [](SceneObject& object) {
            if (object.Name() == "A") {
                object.FindBelow("B")->SetParent(nullptr);
            }
        };
        Scene& scene = Open(R"({ "name": "A", "Actor": {}, "children": [{ "name": "B", "Actor": {} }] })");
        scene.Find("A")->Destroy();
        Frames(2);
        EXPECT_EQ(journal, isLate ? "Ac Bc Ae Be Au Bu Ad Bd Ax Be Bu " : "Ac Bc Ae Be Au Bu Ad Ax Bu ");
        // Clears B away while the hooks are still set, before the next round begins with an empty
        // journal.
        scene.Find("B")->Destroy();
        Frames(1);
        onDestroyed = onDisabled = nullptr;
    }
}

} // namespace
} // namespace Velmora
