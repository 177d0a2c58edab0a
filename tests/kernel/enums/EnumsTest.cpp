/*
 * Checks the conversions between enumerations and their text, then loads a grid element from an
 * asset to see its enumerations, template and size filled in.
 */
#include <gtest/gtest.h>

#include "engine/scene/SceneObject.h"
#include "kernel/KernelTypes.h"
#include "kernel/enums/Enums.h"
#include "kernel/enums/GridElement.h"
#include "support/EngineTest.h"

namespace Velmora {
namespace {

TEST(Enums, ResourcesHaveIdsInTheTables)
{
    EXPECT_EQ(ToStaticId(eResource::MONEY), "money");
    EXPECT_EQ(ToStaticId(eResource::NONE), "UNKNOWN");
    EXPECT_EQ(ToResource("Gems"), eResource::GEMS);
    // The number and the singular are no ids here, and all such text falls back to NONE without an
    // error.
    for (const char* text : {"gem", "1", "none", ""}) {
        EXPECT_EQ(ToResource(text), eResource::NONE) << text;
    }
    // This check is wider than ToResource: "1" and "none" pass although both convert to NONE, so a
    // yes doesn't promise a usable resource.
    for (const char* text : {"money", "1", "none"}) {
        EXPECT_TRUE(IsResource(text)) << text;
    }
    EXPECT_FALSE(IsResource("gem"));
}

TEST(Enums, GridElementTypesHaveANameForPeople)
{
    EXPECT_EQ(ToDisplayName(eGridElementType::DECORATION), "Decoration");
    EXPECT_EQ(ToDisplayName(eGridElementType::NONE), "");
}

class GridElementTest : public EngineTest {};

TEST_F(GridElementTest, AnAssetNamesItsTemplateAndCoversAtLeastOneCell)
{
    Write("templates/chest.jsonc", R"({ "name": "Chest" })");
    Write("grid/Chest.jsonc", R"({ "ObstacleGridElement": { "id": "chest", "elementType": "OBSTACLE",
        "view": { "template": "templates/chest" }, "size": [0, 3], "RewardType": "CHEST" } })");
    // The type has to be known before the load, as the asset names it.
    AddKernelTypes(GetEngine().GetTypes());
    const auto element = GetEngine().GetAssets().Load<ObstacleGridElement>("grid/Chest");
    // Stops the test here on failure, since the lines below dereference both pointers.
    ASSERT_TRUE(element && element->view);
    EXPECT_EQ(element->view->Name(), "Chest");
    // The width of 0 is raised to 1, while the 3 stays as it is.
    EXPECT_EQ(element->size, (Vec2Int{1, 3}));
    EXPECT_EQ(element->RewardType, eObstacleReward::CHEST);
}

} // namespace
} // namespace Velmora
