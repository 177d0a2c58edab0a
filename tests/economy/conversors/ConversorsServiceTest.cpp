/*
 * Checks how one resource is priced in another by a list of points, with straight lines between
 * them. The first test gives the service a table of its own in a bare container and asks in both
 * directions. The second runs the whole game and turns fragments of cards into blueprints, where
 * the rarity of a card takes the place of the currency.
 */
#include "data/tables/OstGameStaticModel.h"
#include "economy/cards/CardsPorts.h"
#include "economy/conversors/ConversorsService.h"
#include "economy/conversors/ConversorsUseCases.h"
#include "support/GameTest.h"

namespace Velmora::Conversors {
namespace {

TEST(ConversorsServiceTest, PricesLieOnTheLinesBetweenThePointsAndLeadBack)
{
    GameData::OstGameStaticModel tables;
    tables.conversors.Make("C") = {"C", "gems", "blueprints", {10, 100, 1000}, {5, 20, 110}};
    Container container;
    container.Instance(tables);
    ConversorsService conversors;
    container.Inject(conversors);
    // An amount of 55 lies halfway between 10 and 100, so its price is halfway between 5 and 20:
    // 12.5, which comes out as 13. Amounts outside the list get the price of the nearest end.
    for (const auto& [amount, price] : {std::pair(1.0f, 5), {10, 5}, {55, 13}, {100, 20}, {5000, 110}}) {
        EXPECT_EQ(conversors.GetAmountNeededToConvert("gems", "blueprints", amount), price) << amount;
    }
    // The way back: a price of 11 is 6 / 15 = 0.4 of the way from 5 to 20, so it buys 10 + 0.4 *
    // 90 = 46.
    for (const auto& [price, amount] : {std::pair(1, 10.0f), {5, 10}, {11, 46}, {65, 550}, {999, 1000}}) {
        EXPECT_EQ(conversors.GetAmountConverted("gems", "blueprints", price), amount) << price;
    }
    EXPECT_EQ(conversors.GetLowestIntervals("gems", "blueprints").EarnValue, 10);
    EXPECT_EQ(conversors.GetHighestIntervals("gems", "blueprints").SinkValue, 110);
    // A pair without a list yields zeros, so callers get a usable answer.
    EXPECT_EQ(conversors.GetHighestIntervals("gems", "COMMON").SinkValue, 0);
    EXPECT_EQ(conversors.GetAmountNeededToConvert("gems", "COMMON", 3), 0) << "without a list";
    EXPECT_FALSE(conversors.CanBeConverted("blueprints", "gems"));
    EXPECT_EQ(conversors.GetStaticModel("C"), conversors.GetStaticModel("gems", "blueprints"));
    EXPECT_EQ(conversors.GetStaticModel("D"), nullptr);
}

class ConversorsUseCasesTest : public GameTest {};

TEST_F(ConversorsUseCasesTest, FragmentsAreWorthBlueprintsByTheirRarity)
{
    Start();
    const std::string rarity =
        EnumText(Get<Cards::ICardsSystem>().Find("TEACHER")->Model().StaticModel->Rarity);
    // The list is added after the start and is still found. An amount of 55 costs 1 + 0.5 * 9 =
    // 5.5 here, which comes out as 6.
    Get<GameData::OstGameStaticModel>().conversors.Make("F") = {
        "F", rarity, "supervisor_token", {10, 100}, {1, 10}};
    auto& conversors = Get<ConversorsUseCases>();
    EXPECT_EQ(conversors.CalculateResourceConvertPrize(rarity, "supervisor_token", 55), 6);
    const auto blueprints = [&] { return Get<Currencies::ICurrenciesSystem>().GetAmount("blueprints"); };
    const double before = blueprints();
    // The unknown card must not keep the known one from being converted.
    conversors.Convert({{"TEACHER", 10}, {"NOBODY", 10}},
                       Callback<void(bool)>([](bool) { FAIL() << "nothing was paid"; }));
    EXPECT_EQ(blueprints(), before + 100);
}

} // namespace
} // namespace Velmora::Conversors
