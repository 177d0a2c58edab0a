/*
 * Opens small scenes from JSON text and checks what the placeholder components do in them: an
 * element reports itself to the drag system and records each drag call, and a condition follows a
 * stored key. A recording double takes the place of the drag system, so an element's coming and
 * going can be read from a string. The component types and the double are registered before a test
 * opens its scene, because the scene names the components and they need the double.
 */
#include "debug/menus/Placeholders.h"
#include "engine/files/StoredSettings.h"
#include "engine/scene/SceneObject.h"
#include "support/EngineTest.h"

namespace Velmora::MenuStage {
namespace {

/// Knows who can be carried.
struct KnownElements : DragAndDrop::IDragAndDropSystem, DragAndDrop::IDragAndDropInputFilterService {
    bool IsDragging() const override { return false; }
    void Initialize() override {}
    void Dispose() override {}
    void Tick(float) override {}
    // Ids are joined without a separator, so a second registration of the same crate would read
    // "cratecrate" and fail the comparison.
    void RegisterElement(DragAndDrop::IDraggableElement& element) override { known += element.ElementId(); }
    void UnregisterElement(DragAndDrop::IDraggableElement&) override { known.clear(); }
    void NotifyElementPointerDown(DragAndDrop::IDraggableElement&, int, Vec2) override {}
    bool TryBeginDrag(DragAndDrop::IDraggableElement&, Vec3) override { return false; }
    void DragTo(Vec3) override {}
    void EndDrag(Vec3) override {}
    void CancelDrag() override {}
    bool IsInputAllowed(SceneObject&) const override { return true; }

    std::string known;
};

class PlaceholdersTest : public EngineTest {
protected:
    PlaceholdersTest()
    {
        AddTypes<TestDraggableElement, TestVisibilityCondition, UI::ElementVisibilityComponent>();
        GetEngine()
            .GetContainer()
            .Instance<KnownElements, DragAndDrop::IDragAndDropSystem,
                      DragAndDrop::IDragAndDropInputFilterService>(elements);
    }
    // The double is a member and is destroyed before the base class, so the engine has to close
    // here, while elements that unregister can still reach it.
    ~PlaceholdersTest() override { CloseEngine(); }

    KnownElements elements;
};

TEST_F(PlaceholdersTest, AnElementGoesByTheIdOfItsContentAndRemembersWhatWasDoneToIt)
{
    Open(R"({ "name": "Crate", "TestDraggableElement": { "elementId": "crate" } })");
    EXPECT_EQ(elements.known, "crate") << "it can be carried without anybody's help";
    auto& crate = Find<TestDraggableElement>("Crate");
    crate.OnPicked();
    crate.OnDragging({1, 0, 0});
    crate.OnDropped({2, 0, 0});
    EXPECT_TRUE(crate.WasPicked && crate.WasDropped && !crate.DropFailed);
    crate.OnDropFailed({3, 0, 0});
    EXPECT_TRUE(crate.WasDropped && crate.DropFailed);
    // Dragged to 1 and dropped at 2 makes 1 + 10 * 2 = 21. A failed drop that wrote its 3 here
    // would make 31.
    EXPECT_EQ(crate.LastDragPosition.x + 10 * crate.LastDropPosition.x, 21);
    Seconds(0.5);
    EXPECT_EQ(crate.GetWorldPosition(), (Vec3{3, 0, 0}));
    crate.Object().SetActive(false);
    EXPECT_EQ(elements.known, "");
}

TEST_F(PlaceholdersTest, AConditionHoldsWhileItsKeyIsStored)
{
    Open(R"({ "name": "Sign", "ElementVisibilityComponent": {}, "TestVisibilityCondition": {} })");
    auto& settings = GetEngine().GetContainer().Get<StoredSettings>();
    auto& sign = Find<UI::ElementVisibilityComponent>("Sign");
    EXPECT_FALSE(sign.RefreshVisibility());
    settings.SetText("TEST_VISIBILITY", "");
    EXPECT_TRUE(sign.RefreshVisibility()) << "whatever is stored";
    settings.Delete("TEST_VISIBILITY");
    EXPECT_FALSE(sign.RefreshVisibility());
}

} // namespace
} // namespace Velmora::MenuStage
