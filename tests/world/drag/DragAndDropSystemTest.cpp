/*
 * Checks how a dragged element and those in its way move along a row of cells. Floor plays both
 * the grid and the listener for the system under test, so a test can read the row with Show and
 * the order of the drops in the journal. Stand fills the row, then TryBeginDrag, DragTo and
 * EndDrag or CancelDrag carry an element through it. After each test TearDown compares what the
 * floor was told with what the system says.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <map>

#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "engine/world/Camera.h"
#include "engine/world/WorldTypes.h"
#include "support/EngineTest.h"
#include "world/drag/BaseDraggableElement.h"
#include "world/drag/DragAndDropSystem.h"
#include "world/grid/GridPorts.h"
#include "world/input/PointerLook.h"

namespace Velmora::DragAndDrop {
namespace {

/// A floor of five cells, one unit each. Cell 4 is locked.
struct Floor : IDragAndDropGridService, IDragAndDropEventsEmitter {
    static bool IsOpen(int x) { return x >= 0 && x < 4; }
    std::optional<Vec2Int> TryFindCellByElementId(const std::string& id) const override
    {
        for (const auto& [x, occupant] : cells) {
            if (occupant == id) {
                return Vec2Int{x, 0};
            }
        }
        return std::nullopt;
    }
    void ReleaseCellOccupant(Vec2Int, const std::string& id) override
    {
        std::erase_if(cells, [&](const auto& cell) { return cell.second == id; });
    }
    bool TryAssignElementToCell(Vec2Int cell, const std::string& id) override
    {
        // emplace leaves an occupied cell as it is and reports false, so no element pushes another
        // one out. isFull refuses before the map is touched.
        return !isFull && IsOpen(cell.x) && cells.emplace(cell.x, id).second;
    }
    std::optional<Vec2Int> TryFindCell(Vec3 position) const override
    {
        // Rounds to the nearest cell and holds it between 0 and 3, so 2.6 gives 3 and so does 7.
        // There is a result for each position, which lets the search below use it without asking.
        return Vec2Int{std::clamp(static_cast<int>(std::lround(position.x)), 0, 3), 0};
    }
    std::optional<Vec2Int> TryFindClosestAvailableCell(Vec3 position) const override
    {
        // Searches outwards from the nearest cell, left before right at equal distance. Three
        // steps reach from one end of the open cells to the other.
        for (int distance = 0; distance < 4; ++distance) {
            for (int x : {TryFindCell(position)->x - distance, TryFindCell(position)->x + distance}) {
                if (IsOpen(x) && !cells.count(x)) {
                    return Vec2Int{x, 0};
                }
            }
        }
        return std::nullopt;
    }
    std::optional<Vec2Int> TryFindFirstAvailableCell(Vec2Int start, Vec2Int direction) const override
    {
        // The start itself counts. A direction whose x isn't positive walks to the left.
        for (int x = start.x; IsOpen(x); x += direction.x > 0 ? 1 : -1) {
            if (!cells.count(x)) {
                return Vec2Int{x, 0};
            }
        }
        return std::nullopt;
    }
    std::string GetCellOccupant(Vec2Int cell) const override
    {
        const auto found = cells.find(cell.x);
        return found == cells.end() ? "" : found->second;
    }
    std::optional<Vec3> TryGetCellWorldPosition(Vec2Int cell) const override
    {
        return Vec3{static_cast<float>(cell.x), 0, 0};
    }
    bool CanMerge(const std::string& moving, const std::string& target) const override
    {
        // Ids that begin with the same letter can merge: a1 and a2 do, a1 and b1 don't.
        return moving[0] == target[0];
    }
    void EmitElementPicked(IDraggableElement&) override { isCarrying = true; }
    void EmitElementDragging(IDraggableElement&, Vec3) override {}
    void EmitElementDropped(IDraggableElement& element, Vec2Int cell, Vec3, bool isASwap) override
    {
        // A swap reads b1~0 and a plain drop a1=2. A swap leaves isCarrying as it is, because
        // somebody stepping aside doesn't end the drag; a plain drop or EmitElementDropFailed
        // clears it.
        journal += element.ElementId() + (isASwap ? "~" : "=") + std::to_string(cell.x) + " ";
        isCarrying = isCarrying && isASwap;
    }
    void EmitElementDropFailed() override { isCarrying = false; }

    std::string Show() const
    {
        std::string shown;
        for (int x = 0; x < 4; ++x) {
            const std::string occupant = GetCellOccupant({x, 0});
            shown += (x ? " " : "") + (occupant.empty() ? "." : occupant);
        }
        return shown;
    }
    std::map<int, std::string> cells;
    std::string journal;
    bool isFull = false;
    /// As the building believes, which lies still meanwhile.
    bool isCarrying = false;
};

struct Worker : IDraggableElement, Tracked {
    explicit Worker(std::string itsId) : id(std::move(itsId)) {}
    const std::string& ElementId() const override { return id; }
    Vec3 GetWorldPosition() const override { return position; }
    void SetWorldPosition(Vec3 worldPosition) override { position = worldPosition; }
    void OnPicked() override {}
    void OnDragging(Vec3) override {}
    void OnDropped(Vec3 worldPosition) override { position = worldPosition; }
    void OnDropFailed(Vec3 worldPosition) override { position = worldPosition; }
    std::string id;
    Vec3 position;
};

class DragAndDropSystemTest : public EngineTest {
protected:
    DragAndDropSystemTest()
    {
        AddWorldTypes(GetEngine().GetTypes());
        Container& container = GetEngine().GetContainer();
        camera = &Open(R"({ "name": "Camera", "Camera": {} })").Root(0);
        container.Instance(*camera->Get<Camera>(), "World");
        container.Instance<Floor, IDragAndDropGridService, IDragAndDropEventsEmitter>(floor);
        container.Instance(look);
        // Comes after the ports and the camera have been registered, as the system gets its
        // neighbours from the container.
        container.Inject(drag);
    }
    // The engine belongs to the base class, which is destroyed after floor, look and drag. Closing
    // it here ends it while they still exist.
    ~DragAndDropSystemTest() override { CloseEngine(); }
    void TearDown() override { EXPECT_EQ(floor.isCarrying, drag.IsDragging()); }
    /// The cells as "a1 . b .", each worker at home.
    void Stand(const std::vector<Worker*>& workers)
    {
        for (std::size_t x = 0; x < workers.size(); ++x) {
            // A null leaves its cell free.
            if (workers[x]) {
                drag.RegisterElement(*workers[x]);
                floor.cells[static_cast<int>(x)] = workers[x]->id;
                workers[x]->position = {static_cast<float>(x), 0, 0};
            }
        }
    }

    Floor floor;
    PlayerInput::PointerLook look;
    SceneObject* camera = nullptr;
    DragAndDropSystem drag;
    Worker a{"a1"}, other{"a2"}, b{"b1"};
};

TEST_F(DragAndDropSystemTest, WhoIsInTheWayStepsAsideAndComesBackWhenTheFingerMovesOn)
{
    Stand({&a, nullptr, &b, nullptr});
    drag.TryBeginDrag(a, {0, 0, 0});
    // Cells 1 and 3 are both free beside b1, and it goes to 1, the side that a1 came from. The
    // cell of a1 has been empty since the drag began.
    drag.DragTo({2, 0, 0});
    EXPECT_EQ(floor.Show(), ". b1 . .");
    drag.DragTo({3, 0, 0});
    EXPECT_EQ(floor.Show(), ". . b1 .");
    drag.DragTo({2, 0, 0});
    drag.EndDrag({2, 0, 0});
    EXPECT_EQ(floor.Show(), ". b1 a1 .");
    EXPECT_FALSE(drag.IsDragging());
}

TEST_F(DragAndDropSystemTest, WithoutRoomOnTheWayTwoChangePlaces)
{
    Stand({&a, &b, nullptr, nullptr});
    // b1 takes the cell that a1 has just left, although 2 is free as well. CancelDrag then has to
    // undo both moves.
    drag.TryBeginDrag(a, {1, 0, 0});
    EXPECT_EQ(floor.Show(), "b1 . . .");
    drag.CancelDrag();
    EXPECT_EQ(floor.Show(), "a1 b1 . .");
    EXPECT_EQ(a.position, (Vec3{0, 0, 0}));
}

TEST_F(DragAndDropSystemTest, WhoCanMergeStaysWhereItIs)
{
    Stand({&a, nullptr, nullptr, &other});
    drag.TryBeginDrag(a, {3, 0, 0});
    EXPECT_EQ(floor.Show(), ". . . a2");
    // a2 keeps cell 3, so a1 gets the closest free one, which is 2.
    drag.EndDrag({3, 0, 0});
    EXPECT_EQ(floor.Show(), ". . a1 a2") << "the merge itself is up to the element";
}

TEST_F(DragAndDropSystemTest, ADropThatNoCellTakesEndsWhereItBegan)
{
    Stand({nullptr, &a, nullptr, nullptr});
    drag.TryBeginDrag(a, {3, 0, 0});
    // From here on the floor refuses every assignment, even one to the old cell, yet the position
    // has to go back to 1.
    floor.isFull = true;
    drag.EndDrag({3, 0, 0});
    EXPECT_EQ(a.position, (Vec3{1, 0, 0}));
}

TEST_F(DragAndDropSystemTest, ABoxThatLandedMeanwhileKeepsItsCell)
{
    Stand({&a, &b, nullptr, nullptr});
    drag.TryBeginDrag(a, {1, 0, 0});
    // The box is put straight into the map, so the system isn't told. On cancelling, b1 can't
    // return to 1 and stays in 0, the old cell of a1, and a1 goes to the closest free one, 2.
    floor.cells[1] = "box";
    drag.CancelDrag();
    EXPECT_EQ(floor.Show(), "b1 box a1 .");
    EXPECT_EQ(a.position, (Vec3{2, 0, 0}));
    EXPECT_TRUE(floor.journal.ends_with("b1~0 a1~2 ")) << floor.journal;
}

TEST_F(DragAndDropSystemTest, AnElementThatIsGoneEndsItsDrag)
{
    auto gone = std::make_unique<Worker>("c1");
    Stand({gone.get(), &b, nullptr, nullptr});
    drag.TryBeginDrag(*gone, {1, 0, 0});
    // Has to come before the object is destroyed. The DragTo that follows then has nothing to
    // move.
    drag.UnregisterElement(*gone);
    gone.reset();
    EXPECT_FALSE(drag.IsDragging());
    drag.DragTo({2, 0, 0});
    // This drag is still open when the test ends, so TearDown expects the floor to be carrying.
    EXPECT_TRUE(drag.TryBeginDrag(b, {1, 0, 0}));
}

TEST_F(DragAndDropSystemTest, AnElementMovesWhatItNamesAndStaysItselfWhereItIs)
{
    struct Hands : IDragAndDropInputFilterService {
        bool IsInputAllowed(SceneObject&) const override { return true; }
    } hands;
    GetEngine().GetTypes().Add<BaseDraggableElement>();
    GetEngine().GetContainer().Instance<DragAndDropSystem, IDragAndDropSystem>(drag);
    GetEngine().GetContainer().Instance<Hands, IDragAndDropInputFilterService>(hands);
    // _positionRoot names the child that is moved in place of the cart, and a _dropTweenDuration
    // of 0 lets the drop land without a frame passing.
    SceneObject& cart = Open(R"({ "name": "Cart", "children": [{ "name": "Wheels" }],
        "BaseDraggableElement": { "_positionRoot": "Wheels", "_dropTweenDuration": 0 } })")
                            .Root(0);
    auto& element = *cart.Get<BaseDraggableElement>();
    element.OnDragging({2, 0, 0});
    EXPECT_EQ(element.GetWorldPosition(), (Vec3{2, 0, 0}));
    element.OnDropped({3, 0, 0});
    EXPECT_EQ(cart.FindBelow("Wheels")->Position(), (Vec3{3, 0, 0}));
    EXPECT_EQ(cart.Position(), Vec3());
}

} // namespace
} // namespace Velmora::DragAndDrop
