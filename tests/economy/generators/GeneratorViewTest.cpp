/*
 * Plays a whole game to watch a home appear: an obstacle is destroyed, the chest for the home is
 * claimed, and the pieces of its view become active one after another. The waits add up, so each
 * check looks at a moment counted from the claim.
 */
#include "economy/generators/GeneratorsPorts.h"
#include "engine/scene/SceneObject.h"
#include "monetization/chests/ChestsPorts.h"
#include "support/GameTest.h"
#include "world/elementmenus/ElementMenuPorts.h"
#include "world/obstacles/ObstaclesPorts.h"

namespace Velmora::Generators {
namespace {

class GeneratorViewTest : public GameTest {
protected:
    IGeneratorController& Home() { return *Get<IGeneratorsSystem>().Find("GENERATOR_0_6"); }
    bool IsThere(std::string_view piece)
    {
        return Home().View()->GetSceneObject().FindBelow(piece)->IsActive();
    }
    float SizeOfTag() { return Home().View()->InfoUITransform()->LocalScale().x; }
};

TEST_F(GeneratorViewTest, AHomeFillsPieceByPieceThenShowsItsPriceAndNeverAgainAfterALoad)
{
    Start();
    Get<Obstacles::IObstaclesSystem>().Find("OBSTACLE_0_6")->ApplyDamage(1e9);
    Get<GachaChests::IGachaChestsOpening>().LoadPersistentData({"GENERATOR_0_6"});
    Get<ElementMenus::IElementMenuService>().OnClaimButtonClicked("OBSTACLE_0_6");
    EXPECT_EQ(Home().Model().Level, 1) << "it earns before its show has begun";
    EXPECT_FALSE(IsThere("Left") || IsThere("Tenant"));
    player->Wait(0.3);
    EXPECT_TRUE(IsThere("Left") && !IsThere("Tenant"));
    player->Wait(0.4);
    EXPECT_TRUE(IsThere("Tenant"));
    EXPECT_EQ(SizeOfTag(), 0);
    // The tag reaches its full size within 0.3 + 0.4 + 0.6 = 1.3 seconds of the claim.
    player->Wait(0.6);
    EXPECT_EQ(SizeOfTag(), 1);

    // Nothing waits after this start, so a show that began again would leave the pieces hidden.
    Start();
    EXPECT_TRUE(IsThere("Left") && IsThere("Tenant"));
    EXPECT_EQ(SizeOfTag(), 1);
}

} // namespace
} // namespace Velmora::Generators
