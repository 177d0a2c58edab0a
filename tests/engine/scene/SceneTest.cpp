/*
 * Opens small scenes written as JSON text, runs frames and compares what the components wrote into
 * a journal, or what the objects look like afterwards. Components are made by the engine from
 * content, so they share the journal as a global, which the fixture empties before each test. The
 * tests follow a scene through its life: loading and injection, waking up, frames, switching off
 * and destruction. Others cover references by name, copies, templates, mistakes in content,
 * parents, installers and loading in the background.
 */
#include "engine/scene/Installer.h"
#include "engine/scene/RectTransform.h"
#include "support/EngineTest.h"

namespace Velmora {
namespace {

std::string journal;

/// Writes down which of its hooks run.
class Witness : public Component {
public:
    // Ties the keys of the content to the fields. References are written as names or paths, and
    // the engine turns them into objects.
    void Describe(Fields& fields) override
    {
        fields("name", name)("friend", neighbour)("friends", neighbours);
    }
    void Inject(Container&) override { Say("inject"); }
    void OnCreated() override { Say("created"); }
    void OnEnabled() override { Say("enabled"); }
    void OnFirstUpdate() override { Say("first"); }
    void OnUpdate(float) override { Say("update"); }
    void OnLateUpdate(float) override { Say("late"); }
    void OnDisabled() override { Say("disabled"); }
    void OnDestroyed() override { Say("destroyed"); }
    // An entry is the name, the hook and a comma, such as "a created, ", so the expected texts end
    // with a comma and a space.
    void Say(const char* hook) { journal += name + " " + hook + ", "; }

    std::string name = "?";
    Ref<Witness> neighbour;
    std::vector<Ref<SceneObject>> neighbours;
};

struct Tool : Asset {
    void Describe(Fields& fields) override { fields("id", id); }
    std::string id;
};

class SceneTest : public EngineTest {
protected:
    SceneTest()
    {
        AddTypes<Witness>();
        journal.clear();
    }
    // Empties the journal as well, so the next comparison sees only what happened since.
    std::string TakeJournal() { return std::exchange(journal, {}); }
    SceneObject& Find(const char* name) { return *GetEngine().GetScenes().Find(name); }
};

TEST_F(SceneTest, HooksRunParentsFirstAndEachKindInItsTurn)
{
    SceneObject& top =
        Open(R"({ "Witness": { "name": "a" }, "children": [{ "Witness": { "name": "b" } }] })").Root(0);
    // Each hook goes through the whole tree before the next one starts: b is injected before a is
    // created. A component may therefore rely on all of the scene being injected when it is
    // created.
    EXPECT_EQ(TakeJournal(), "a inject, b inject, a created, b created, a enabled, b enabled, ");
    Frames(1);
    EXPECT_EQ(TakeJournal(), "a first, b first, a update, b update, a late, b late, ");
    // Switching off the parent reaches the child at once. The frame after it adds nothing, since
    // neither is updated any more.
    top.SetActive(false);
    Frames(1);
    EXPECT_EQ(TakeJournal(), "a disabled, b disabled, ");
}

TEST_F(SceneTest, DestructionWaitsForTheEndOfTheFrame)
{
    Open(R"({ "name": "A", "Witness": { "name": "a" } })");
    const Ref<Witness> witness = Find("A").Get<Witness>();
    Frames(1);
    TakeJournal();
    witness->Object().Destroy();
    // Destroy only marks the object: until the frame ends it stays active, is updated once more
    // and can be reached through references.
    EXPECT_TRUE(witness && witness->IsActive());
    Frames(1);
    EXPECT_EQ(TakeJournal(), "a update, a late, a disabled, a destroyed, ");
    // The reference notices by itself that its target is gone and reads as empty.
    EXPECT_FALSE(witness);
}

TEST_F(SceneTest, AnInactiveObjectWakesUpOnceWhenItIsFirstSwitchedOn)
{
    Scene& scene = Open(R"({ "name": "A", "active": false, "Witness": { "name": "a" } })");
    Frames(1);
    // Injection happens on loading even for an inactive object, while its creation waits until it
    // is switched on.
    EXPECT_EQ(TakeJournal(), "a inject, ");
    // The second round shows what happens only once: "created" and "first" are missing from it,
    // while "enabled" and "disabled" come again.
    for (int i = 0; i < 2; ++i) {
        scene.Root(0).SetActive(true);
        Frames(1);
        scene.Root(0).SetActive(false);
    }
    EXPECT_EQ(TakeJournal(),
              "a created, a enabled, a first, a update, a late, a disabled, "
              "a enabled, a update, a late, a disabled, ");
}

TEST_F(SceneTest, ReferencesMeanTheNearestObjectOfThatName)
{
    Open(R"({ "name": "Left", "children": [{ "name": "Icon", "Witness": { "name": "left" } },
                                           { "name": "Hand", "Witness": { "friend": "Icon" } }] },
            { "name": "Right", "children": [{ "name": "Icon", "Witness": { "name": "right" } }],
              "Witness": { "name": "owner", "friend": "Icon", "friends": ["Left/Icon", "Right/Icon", "."] } })");
    // Two objects are called Icon. Hand finds the one beside it, under the same parent.
    EXPECT_EQ(Find("Hand").Get<Witness>()->neighbour->name, "left");
    const Witness& owner = *Find("Right").Get<Witness>();
    // Right prefers its own child, although the Icon under Left stands earlier in the scene.
    EXPECT_EQ(owner.neighbour->name, "right");
    EXPECT_EQ(owner.neighbours[0]->Get<Witness>()->name, "left");
    EXPECT_EQ(owner.neighbours[1]->Get<Witness>()->name, "right");
    // A path of a single dot means the object that holds the component.
    EXPECT_EQ(owner.neighbours[2].Get(), &owner.Object());
}

TEST_F(SceneTest, ACopyPointsIntoItselfAndOutToWhatItsTemplateMeant)
{
    Open(R"({ "name": "Outside", "Witness": { "name": "outside" } },
            { "name": "Original", "position": [1, 2, 3], "Witness": { "friend": "Inner", "friends": ["Outside"] },
              "children": [{ "name": "Inner", "Witness": { "name": "inner" } }] })");
    // The copy has the same name as its original, so it is reached through the returned reference
    // and not by another search.
    SceneObject& copy = Find("Outside").AddCopy(Find("Original"));
    const Witness& witness = *copy.Get<Witness>();
    EXPECT_EQ(copy.Name(), "Original");
    EXPECT_EQ(copy.LocalPosition(), (Vec3{1, 2, 3}));
    // A reference to something inside the template is moved to the matching object inside the
    // copy; one that leads outside keeps its target.
    EXPECT_EQ(&witness.neighbour->Object(), &copy.Child(0));
    EXPECT_EQ(witness.neighbours[0].Get(), &Find("Outside"));
}

TEST_F(SceneTest, APlacedTemplateChangesOnlyWhatItNames)
{
    Write("ui/icon.jsonc", R"({ "name": "Icon", "rect": { "anchor": "topRight", "size": [40, 50] },
                               "Witness": { "name": "template" }, "children": [{ "name": "Badge" }] })");
    // The first icon overrides its own name and position directly, and an inner object through
    // "changes", by that object's name. The second one overrides a single field, which must leave
    // the first one as it was.
    Open(R"({ "name": "Menu", "rect": { "size": [200, 100] }, "children": [
                { "template": "ui/icon", "name": "Shop", "rect": { "position": [-5, -5] },
                  "changes": { "Badge": { "active": false } } },
                { "template": "ui/icon", "Witness": { "name": "changed" } }] })");
    const SceneObject& menu = Find("Menu");
    EXPECT_EQ(menu.Child(0).Name(), "Shop");
    EXPECT_EQ(menu.Child(0).Get<Witness>()->name, "template");
    // The origin lies in the top right corner, so the rectangle of 40 by 50 starts at -40, -50.
    EXPECT_EQ(menu.Child(0).Rect()->LocalRect(), (Rect{{-40, -50}, {40, 50}}));
    // The menu's top right corner is half its size from the centre, at 100, 50. The position of
    // -5, -5 counts from there, which gives 95, 45.
    EXPECT_EQ(menu.Child(0).LocalPosition(), (Vec3{95, 45, 0}));
    EXPECT_FALSE(menu.Child(0).Child(0).IsActive());
    EXPECT_EQ(menu.Child(1).Get<Witness>()->name, "changed");
    EXPECT_TRUE(menu.Child(1).Child(0).IsActive());
}

TEST_F(SceneTest, MistakesInContentAreReportedWithTheirPlaceAndTheRestWorks)
{
    Open(R"({ "name": "A", "Witnes": {}, "children": [
                { "name": "B", "Witness": { "nme": "b", "name": 3, "friend": "Nobody" } }, { "template": "ui/none" }] })");
    // The unresolved friend comes last, after the missing template, because references are looked
    // up once all objects are built. Unknown keys follow the known ones of their component.
    EXPECT_EQ(TakeLog(),
              "scenes/Scene1.jsonc: A: unknown component \"Witnes\" (did you mean \"Witness\"?)\n"
              "scenes/Scene1.jsonc: A/B: name: 3 is no text\n"
              "scenes/Scene1.jsonc: A/B: unknown key \"nme\" (did you mean \"name\"?)\n"
              "scenes/Scene1.jsonc: A: there is no template \"ui/none\"\n"
              "scenes/Scene1.jsonc: A/B: friend: there is no object \"Nobody\"\n");
    // A component with wrong values is still made; only those values are left out.
    EXPECT_TRUE(Find("B").Get<Witness>());
}

TEST_F(SceneTest, TheCheckOfAllContentFindsEveryMistakeOnce)
{
    Write("ui/icon.jsonc", R"({ "Witness": { "friend": "Nobody" } })");
    // Uses the faulty template twice. Its mistake must be told once, under the template's own path
    // and not under that of the scene.
    Write("scenes/Menu.jsonc",
          R"({ "objects": [{ "template": "ui/icon" }, { "template": "ui/icon", "colour": 1 }] })");
    Write("scenes/Broken.jsonc", R"({ "objects": 1 })");
    Write("scenes/Odd.jsonc", R"({ "objects": [{ "name": "Nobody", "Witness": {}, "Witness": {} }] })");
    Write("tools/axe.jsonc", R"({ "Tool": { "id": "axe" } })");
    // Repeats the id of the axe, so the complaint names this file and points to the one that had
    // the id before.
    Write("tools/copy.jsonc", R"({ "Tool": { "id": "axe" } })");
    GetEngine().GetTypes().Add<Tool>();
    GetEngine().GetTypes().ReserveName("Nobody");
    std::string problems;
    GetEngine().GetAssets().SetReport([&](const std::string& problem) { problems += problem + '\n'; });
    GetEngine().GetAssets().Check();
    EXPECT_EQ(problems,
              "scenes/Broken.jsonc: scenes/Broken is no scene: it has no list of objects\n"
              "ui/icon.jsonc: Object: friend: there is no object \"Nobody\"\n"
              "scenes/Menu.jsonc: Object: unknown component \"colour\"\n"
              "scenes/Odd.jsonc: \"Witness\" stands twice in one record\n"
              "scenes/Odd.jsonc: Nobody: no object may have this name\n"
              "tools/copy.jsonc: the id \"axe\" belongs to tools/axe already\n");
}

TEST_F(SceneTest, ANewParentKeepsThePlaceInTheWorldOrTheOneAtTheParent)
{
    Open(R"({ "name": "Parent", "position": [10, 0, 0], "rotation": 90, "scale": 2 },
            { "name": "Child", "position": [1, 0, 3], "scale": [-1, 1, 1] })");
    SceneObject& child = Find("Child");
    // By default the place in the world stays, so the local values must make up for the parent's
    // shift, turn and scale, and for the mirrored x axis too.
    child.SetParent(&Find("Parent"));
    EXPECT_NEAR((child.Position() - Vec3{1, 0, 3}).Length(), 0, 1e-5f);
    EXPECT_NEAR((child.Scale() - Vec3{-1, 1, 1}).Length(), 0, 1e-5f);
    child.SetParent(nullptr);
    // Back at the top no turn may be left over, which would show if the mirroring had been turned
    // into a rotation on the way.
    EXPECT_NEAR((child.LocalAngles()).Length(), 0, 1e-3f);
    child.SetParent(&Find("Parent"), Keep::LocalPlace);
    // The local place 1, 0, 3 is doubled to 2, 0, 6, turned by 90 degrees to 6, 0, -2 and shifted
    // by 10, which gives 16, 0, -2.
    EXPECT_NEAR((child.Position() - Vec3{16, 0, -2}).Length(), 0, 1e-5f);
}

class Binder : public Installer {
public:
    void InstallBindings(Container& container) override
    {
        journal += "install, ";
        container.Single<std::string>();
    }
};

class Receiver : public Component, public IInitializable {
public:
    void Inject(Container& container) override { container.Fill(text); }
    void OnCreated() override { journal += text ? "filled, " : "empty, "; }
    // Comes after OnCreated, and the object must be active by then, or the journal would say
    // "asleep".
    void Initialize() override { journal += IsActive() ? "initialized" : "asleep"; }
    std::string* text = nullptr;
};

TEST_F(SceneTest, EachSceneWithInstallersFillsItsObjectsFromItsOwnContainerBeforeTheyWakeUp)
{
    AddTypes<Binder, Receiver>();
    Open(R"({ "name": "First" })");
    // The receiver stands before the installer on purpose: bindings must be installed first,
    // whatever the order of the objects.
    const char* game = R"({ "Receiver": {} }, { "Binder": {} })";
    std::string* const first = Open(game).Root(0).Get<Receiver>()->text;
    EXPECT_EQ(TakeJournal(), "install, filled, initialized");
    // Compares addresses, not texts: both strings are empty, but each scene's container must hold
    // one of its own.
    EXPECT_NE(first, Open(game).Root(0).Get<Receiver>()->text);
    TakeJournal();
}

TEST_F(SceneTest, AReplacingLoadEndsTheOldSceneAndABackgroundLoadTakesFrames)
{
    Open(R"({ "name": "Old", "Witness": { "name": "old" } })");
    Write("scenes/New.jsonc", R"({ "objects": [{ "name": "New" }] })");
    Scenes& scenes = GetEngine().GetScenes();
    const auto operation = scenes.LoadInBackground("New", LoadMode::Replace);
    // The call only begins the load. The operation is then carried on by the frames and tells how
    // far it is.
    EXPECT_FALSE(scenes.IsLoaded("New"));
    Frames(1);
    EXPECT_GT(operation->progress, 0);
    Frames(2);
    EXPECT_TRUE(operation->isDone);
    EXPECT_EQ(scenes.Find("Old"), nullptr);
    EXPECT_EQ(scenes.Active().Name(), "New");

    const auto missing = scenes.LoadInBackground("Missing", LoadMode::Add);
    Frames(3);
    // A missing file does not throw; the error is found in the operation once frames have run.
    EXPECT_EQ(missing->error, "there is no file scenes/Missing.jsonc");
    TakeLog();
    TakeJournal();
}

} // namespace
} // namespace Velmora
