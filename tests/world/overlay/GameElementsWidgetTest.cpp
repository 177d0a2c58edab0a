#include "app/ScriptedPlayer.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "economy/generators/GeneratorsPorts.h"
#include "engine/scene/Scenes.h"
#include "monetization/chests/ChestsPorts.h"
#include "support/GameTest.h"
#include "ui/framework/BaseButton.h"
#include "world/elementmenus/ElementMenuPorts.h"
#include "world/obstacles/ObstaclesPorts.h"
#include "world/overlay/GameElementsWidget.h"

namespace Velmora::Overlay {
namespace {

class GameElementsWidgetTest : public GameTest {
protected:
    GameElementsWidgetTest() { Start(); }

    /// The one of this kind that hangs over the element; none when there is none.
    const ElementBubble* Find(std::string_view kind, const std::string& element)
    {
        engine->RunFrame();
        const auto& overlay = *engine->GetScenes().FindAny<GameElementsWidget>();
        for (const ElementBubble* bubble : overlay.Object().GetAllBelow<ElementBubble>()) {
            if (bubble->Object().Name() == kind && bubble->ElementId() == element) {
                return bubble;
            }
        }
        return nullptr;
    }
    Obstacles::IObstacleController& Obstacle(const std::string& id)
    {
        return *Get<Obstacles::IObstaclesSystem>().Find(id);
    }
    Generators::IGeneratorController& OpenApartment()
    {
        Obstacle("OBSTACLE_0_6").ApplyDamage(1e9);
        Get<GachaChests::IGachaChestsOpening>().LoadPersistentData({"GENERATOR_0_6"});
        Get<ElementMenus::IElementMenuService>().OnClaimButtonClicked("OBSTACLE_0_6");
        return *Get<Generators::IGeneratorsSystem>().Find(Vec2Int{0, 6});
    }
};

TEST_F(GameElementsWidgetTest, ABarIsThereFromTheFirstBlowToTheLast)
{
    const std::string id = "OBSTACLE_5_3";
    EXPECT_FALSE(Find("HealthBar", id));
    Obstacle(id).ApplyDamage(1);
    EXPECT_TRUE(Find("HealthBar", id));
    Obstacle(id).ApplyDamage(1e9);
    EXPECT_FALSE(Find("HealthBar", id));
}

TEST_F(GameElementsWidgetTest, ACoinWaitsWhereThereIsRentToCollect)
{
    Generators::IGeneratorController& apartment = OpenApartment();
    const std::string& id = apartment.Model().Id;
    EXPECT_FALSE(Find("RentCoin", id));
    ScriptedPlayer(*engine).Wait(apartment.GetGenerationDurationWithBonuses());
    EXPECT_TRUE(Find("RentCoin", id));
    apartment.ClaimGeneration();
    EXPECT_FALSE(Find("RentCoin", id));
}

TEST_F(GameElementsWidgetTest, EachGeneratorKeepsItsOwnButtonWhenAnotherNeedsNoneAnyMore)
{
    const std::string& apartment = OpenApartment().Model().Id;
    const ElementBubble* const bubble = Find("Upgrade", apartment);
    ASSERT_TRUE(bubble);
    const auto& button = *bubble->Object().GetBelow<UI::BaseButton>();
    auto& currencies = Get<Currencies::ICurrenciesSystem>();
    currencies.Add("money", 1e9, {});
    engine->RunFrame();
    EXPECT_TRUE(button.Interactable());
    currencies.Spend("money", currencies.GetAmount("money"), {});
    engine->RunFrame();
    EXPECT_FALSE(button.Interactable());

    Generators::IGeneratorController& shed = *Get<Generators::IGeneratorsSystem>().Generators()[0];
    shed.LevelUp(shed.Model().StaticModel->MaxLevel - shed.Model().Level);
    EXPECT_FALSE(Find("Upgrade", shed.Model().Id));
    EXPECT_EQ(Find("Upgrade", apartment), bubble);
}

} // namespace
} // namespace Velmora::Overlay
