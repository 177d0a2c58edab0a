/*
 * Plays the card menus by tapping objects by name in a running game, then compares what is on the
 * screen with the cards and currencies behind it. Fragments and blueprints are handed directly to
 * their systems, so a test can set the exact sum that allows or forbids the next level. Tap and
 * Back wait half a second, which lets a menu react before the next check.
 */
#include "economy/cards/CardsUseCases.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "economy/generators/GeneratorsPorts.h"
#include "economy/generators/GeneratorsUseCases.h"
#include "engine/scene/Scenes.h"
#include "support/GameTest.h"
#include "ui/framework/MenuController.h"
#include "ui/shell/OstUISystem.h"

namespace Velmora::Cards {
namespace {

/// Cards in the hands of a player.
class CardsMenusTest : public GameTest {
protected:
    CardsMenusTest() { Start(); }

    // The reference belongs to the running game, so ask again after another Start instead of
    // keeping it.
    const CardModel& Card(const char* id) { return Get<ICardsSystem>().Find(id)->Model(); }
    bool Sees(const std::string& object) { return engine->GetScenes().Find(object) != nullptr; }
    void Tap(const char* object)
    {
        player->Tap(object);
        player->Wait(0.5);
    }
    void Back()
    {
        player->Back();
        player->Wait(0.5);
    }
};

TEST_F(CardsMenusTest, AFoundCardIsMarkedUntilItsPageWasSeenAndItsLevelIsBoughtThere)
{
    auto& blueprints = Get<Currencies::ICurrenciesSystem>();
    // One fragment finds the card, and 2 and 4 more cover the next two levels, so from here on
    // only blueprints hold it back.
    Get<ICardsSystem>().AddFragments("TEACHER", 1 + 2 + 4);
    EXPECT_TRUE(Sees("NewCardBadge"));
    Tap("CardsButton");
    Tap("CardWidget_TEACHER");
    Tap("UpgradeCardButton");
    EXPECT_EQ(Card("TEACHER").Level, 1) << "without blueprints";

    // The second level takes 5 of the 14 blueprints. The 9 left are one short of the 10 for the
    // third.
    blueprints.Add("blueprints", 5 + 9, {});
    Back();
    Tap("CardWidget_TEACHER");
    Tap("UpgradeCardButton");
    EXPECT_TRUE(Sees("LevelStage")) << "a new level is a great moment";
    // While the stage is shown, a tap on the button only ends the stage. It takes one more tap to
    // try the purchase.
    Tap("UpgradeCardButton");
    EXPECT_FALSE(Sees("LevelStage")) << "a touch ends it";
    Tap("UpgradeCardButton");
    EXPECT_EQ(Card("TEACHER").Level, 2) << "the third level costs 10";
    EXPECT_EQ(blueprints.GetAmount("blueprints"), 9);
    Back();
    Back();
    EXPECT_FALSE(Sees("NewCardBadge"));

    Start();
    EXPECT_EQ(Card("TEACHER").Level, 2);
    EXPECT_FALSE(Sees("NewCardBadge"));
    EXPECT_FALSE(Sees("CardsBadge"));
    // This makes 9 + 1 = 10 blueprints, exactly the price of the third level. The badge gets a
    // little over a second to appear.
    Get<Currencies::ICurrenciesSystem>().Add("blueprints", 1, {});
    player->Wait(1.1);
    EXPECT_TRUE(Sees("CardsBadge")) << "the next level can be paid";
}

TEST_F(CardsMenusTest, TheCollectionShowsWhoCanBeFoundWhereAndOnlyTenantsWhenAskedTo)
{
    Get<ICardsSystem>().AddFragments("PILOT", 1); // long before his building
    Tap("CardsButton");
    // The section is the name of the widget's grandparent in the scene. A card without a widget
    // gives an empty name, which the table below uses for hidden ones.
    const auto sectionOf = [&](const char* card) -> std::string {
        const SceneObject* object = engine->GetScenes().Find(std::string("CardWidget_") + card);
        return object ? object->Parent()->Parent()->Name() : "";
    };
    struct Case {
        const char* card;
        const char* section;
        const char* sectionOfTenants;
    };
    // The filter hides DETECTIVE and FOREWOMAN, while the tenants stay in the section they had
    // before.
    const Case cases[] = {{"PILOT", "Found", "Found"},
                          {"TEACHER", "NotFound", "NotFound"},
                          {"DETECTIVE", "NotFound", ""},
                          {"SINGER", "Locked", "Locked"},
                          {"FOREWOMAN", "Locked", ""}};
    for (const Case& c : cases) {
        EXPECT_EQ(sectionOf(c.card), c.section) << c.card;
    }
    Tap("ShowTenantsButton");
    for (const Case& c : cases) {
        EXPECT_EQ(sectionOf(c.card), c.sectionOfTenants) << c.card;
    }
    // The filter is still on when the menu closes, so opening it again shows whether the choice is
    // forgotten.
    Back();
    Tap("CardsButton");
    EXPECT_EQ(sectionOf("DETECTIVE"), "NotFound") << "it always opens with all of them";
}

TEST_F(CardsMenusTest, TheMainTenantIsGivenTheHomeWhateverElseIsTouched)
{
    Get<Generators::GeneratorsUseCases>().UnlockGeneratorAtPosition({0, 6}, {});
    // With a second tenant found, a missing tab can only come from the menu's mode and not from a
    // lack of people.
    Get<ICardsSystem>().AddFragments("STUDENT", 1);
    auto& menus = Get<UI::OstUISystem>();
    const auto open = [&](bool onlyMainCard) {
        // The home and the mode are set before the menu is shown, so that it opens with them.
        menus.FindController<ITenantsMenu>("TENANTS")->SetData("GENERATOR_0_6", onlyMainCard);
        menus.ShowMenu("TENANTS");
        player->Wait(0.5);
    };
    open(true);
    EXPECT_FALSE(Sees("SecondTenantTab"));
    EXPECT_FALSE(Sees("CombinedProfit")) << "of people who are not shown";
    EXPECT_TRUE(Card("TEACHER").CardChecked) << "she was looked at in her own home";
    Back();
    open(false);
    EXPECT_TRUE(Sees("AutomateButton"));
    Tap("SecondTenantTab");
    EXPECT_FALSE(Sees("AutomateButton")) << "only the main tenant runs the home";
    Tap("FirstTenantTab");
    Tap("AutomateButton");
    EXPECT_TRUE(Get<Generators::IGeneratorsSystem>().Find("GENERATOR_0_6")->Model().IsAutomated);
    EXPECT_FALSE(Sees("AutomateButton"));
    // Two fragments and 14 blueprints pay for one level and leave 9 blueprints, too few for
    // another.
    Get<ICardsSystem>().AddFragments("TEACHER", 2);
    Get<Currencies::ICurrenciesSystem>().Add("blueprints", 5 + 9, {});
    Back();
    open(false);
    Tap("UpgradeCardButton");
    EXPECT_TRUE(Sees("LevelStage"));
    // Together with the half second inside Tap, the stage has had 2.7 seconds to end without a
    // touch.
    player->Wait(2.2);
    EXPECT_FALSE(Sees("LevelStage")) << "it ends by itself";
    // If the stage were still there, this tap would only close it. As it is gone, the tap reaches
    // the purchase, which fails for want of one blueprint.
    Tap("UpgradeCardButton");
    EXPECT_EQ(Card("TEACHER").Level, 2);
    EXPECT_EQ(Get<Currencies::ICurrenciesSystem>().GetAmount("blueprints"), 9);
}

} // namespace
} // namespace Velmora::Cards
