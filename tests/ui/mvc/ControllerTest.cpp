/*
 * Checks how controllers pair models with views. Each scene holds an inactive template with a
 * PlayerView; a controller beside it shows a model in a view made from that template and takes the
 * view back when the model is freed. A single-view, a pooled and a by-type controller are tried in
 * turn. The component types are registered before a scene is opened, since its text refers to them
 * by name.
 */
#include "engine/scene/Types.h"
#include "kernel/KernelTypes.h"
#include "support/EngineTest.h"
#include "ui/mvc/Controller.h"
#include "ui/mvc/MvcInstaller.h"
#include "ui/mvc/PooledByTypeController.h"

namespace Velmora::Mvc {
namespace {

struct Player : IModel {
    explicit Player(std::string name) : id(std::move(name)) {}
    const std::string& Id() const override { return id; }
    void SetId(std::string name) override { id = std::move(name); }
    std::string id;
};

class PlayerView : public View<Player> {
public:
    std::string shown;

protected:
    // The text tells which model was shown last; a null model is accepted and gives "nobody".
    void Show(Player* player) override { shown = player ? player->id : "nobody"; }
};

class OnePlayer : public MonoController<Player, PlayerView> {};
class ManyPlayers : public PooledController<Player, PlayerView> {};

class ControllerTest : public EngineTest {
protected:
    ControllerTest()
    {
        AddTypes<PlayerView, OnePlayer, ManyPlayers>();
        AddKernelTypes(GetEngine().GetTypes());
        AddMvcTypes(GetEngine().GetTypes());
    }
    // Puts the template before the given objects, which must be JSON objects without an enclosing
    // list, parted by commas if there are several.
    void OpenWithTemplate(const std::string& objects)
    {
        Open(R"({ "name": "Player", "active": false, "PlayerView": {} }, )" + objects);
    }
    Player anna{"Anna"}, ben{"Ben"};
};

TEST_F(ControllerTest, OneViewShowsOneModelAfterAnother)
{
    OpenWithTemplate(R"({ "name": "One", "OnePlayer": { "ViewTemplate": "Player" } })");
    OnePlayer& controller = Find<OnePlayer>("One");
    PlayerView* view = controller.Show(&anna);
    EXPECT_EQ(view->shown, "Anna");
    EXPECT_EQ(controller.Show(&ben), view);
    // Anna lost the view to Ben, so freeing by her is refused; the view goes back for the model it
    // shows now.
    EXPECT_FALSE(controller.FreeView(&anna));
    EXPECT_EQ(view->Model(), &ben);
    EXPECT_TRUE(controller.FreeView(&ben));
    EXPECT_FALSE(view->Object().IsActive() || view->Model());
    EXPECT_EQ(controller.Show(&anna), view);

    SceneObject& parent = controller.Object().AddChild("Turned");
    // A child that took over this quarter turn would face along x; the view must still face along
    // z.
    parent.SetLocalAngles({0, 90, 0});
    controller.Show(&ben, parent);
    EXPECT_NEAR((view->Object().Forward() - Vec3{0, 0, 1}).Length(), 0, 1e-5f) << "views stay upright";
}

TEST_F(ControllerTest, PooledViewsAreFoundAndFreedByTheirModel)
{
    OpenWithTemplate(R"({ "name": "Many", "ManyPlayers": {}, "ObjectPool": { "original": "Player" } })");
    ManyPlayers& controller = Find<ManyPlayers>("Many");
    PlayerView* annasView = controller.Show(&anna);
    PlayerView* bensView = controller.Show(&ben);
    EXPECT_NE(annasView, bensView);
    EXPECT_EQ(controller.Find([](const Player& player) { return player.id == "Ben"; }), bensView);
    // The cast gives null the type IModel*. Having nothing to free counts as success, whereas
    // freeing Anna a second time does not.
    EXPECT_TRUE(controller.FreeView(static_cast<IModel*>(nullptr)));
    EXPECT_TRUE(controller.FreeView(&anna));
    EXPECT_FALSE(controller.FreeView(&anna));
    EXPECT_EQ(controller.Show(&anna), annasView);

    annasView->Object().Destroy();
    // The pool drops the destroyed view within this frame; Ben's is the one entry left.
    Frames(1);
    EXPECT_EQ(controller.Object().Get<ObjectPool>()->Entries().Size(), 1u)
        << "who was destroyed left the pool";
    EXPECT_EQ(controller.Show(&anna)->shown, "Anna");
}

TEST_F(ControllerTest, ViewsCanBeAskedForByTheNameOfTheirType)
{
    OpenWithTemplate(
        R"({ "name": "Cats", "GenericPooledController": {}, "ObjectPool": { "original": "Player" } },
            { "name": "Dogs", "GenericPooledController": {}, "ObjectPool": { "original": "Player" } },
            { "name": "Pets", "PooledByTypeController": { "Pools": [
                { "Type": "cat", "Pool": "Cats" }, { "Type": "dog", "Pool": "Dogs" }] } })");
    PooledByTypeController& controller = Find<PooledByTypeController>("Pets");
    IUpdatableView* view = controller.Show("dog", &anna);
    // Cats and Dogs are separate pools, so the first view for a dog is the first child of Dogs.
    EXPECT_EQ(&view->GetSceneObject(), &GetEngine().GetScenes().Find("Dogs")->Child(0));
    EXPECT_EQ(controller.Show("cow", &ben), nullptr);
    EXPECT_EQ(TakeLog(), "Controller Pets does not support the type cow\n");
    // With a type given, that type's pool alone counts, and Anna is not among the cats; without
    // one she is found among the dogs.
    EXPECT_FALSE(controller.FreeView("cat", &anna));
    EXPECT_TRUE(controller.FreeView(&anna));
    EXPECT_FALSE(view->GetSceneObject().IsActive());
}

} // namespace
} // namespace Velmora::Mvc
