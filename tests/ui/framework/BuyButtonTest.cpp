/*
 * Taps and holds buy buttons whose prices are checked against a fixed purse, and compares what
 * they tell and which sound they play. The purse is bound into the engine's container as the
 * currency system, so it has to be there before a button is opened and has to outlive the engine.
 * Each test sets the prices with SetData and then reads callbacks and sounds together.
 */
#include "data/DIGameDataInstaller.h"
#include "debug/menus/StagedGame.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "kernel/texts/BindTexts.h"
#include "support/MenuTest.h"
#include "ui/framework/BuyButton.h"

namespace Velmora::UI {
namespace {

// Holds 100 money and 5 of whatever else is asked for. A price equal to the amount can be paid.
// Nothing is ever taken out, so holding a button can buy without end.
struct Purse : MenuStage::StagedGame {
    bool HasEnough(const std::string& currency, double price) const override
    {
        return price <= (currency == "money" ? 100 : 5);
    }
};

class BuyButtonTest : public MenuTest {
protected:
    BuyButtonTest()
    {
        AddDataTypes(GetEngine().GetTypes());
        GetEngine().GetContainer().Instance<Purse, Currencies::ICurrenciesSystem>(purse);
        BindTexts(GetEngine().GetContainer());
    }
    // Members of this class are destroyed before its base class. The engine is therefore closed
    // here, while the purse bound into its container still exists.
    ~BuyButtonTest() override { CloseEngine(); }

    // Puts the type into the scene as the name of the component. Doubled braces are how fmt writes
    // a single one. There are two resource widgets, enough for the two currencies used below.
    BuyButton& Open(const char* type)
    {
        EngineTest::Open(fmt::format(
            R"({{ "name": "Canvas", "Canvas": {{}}, "children": [{{ "name": "Buy", "rect": {{ "size": [200, 200] }}, "Image": {{}},
                 "{}": {{ "_resourceWidgets": ["First", "Second"], "_playCustomSound": true, "_soundName": "buy",
                 "_changeBackground": true, "_notEnoughBackgroundColor": [1, 0, 0, 1] }}, "children": [
                 {{ "name": "First", "ResourceWidget": {{ "_resourceImage": "First", "_resourceAmountLabel": "FirstLabel" }}, "Image": {{ "takesHits": false }}, "children": [{{ "name": "FirstLabel", "Label": {{}} }}] }},
                 {{ "name": "Second", "ResourceWidget": {{ "_resourceImage": "Second", "_resourceAmountLabel": "SecondLabel" }}, "Image": {{ "takesHits": false }}, "children": [{{ "name": "SecondLabel", "Label": {{}} }}] }}] }}] }})",
            type));
        BuyButton& button = Find<BuyButton>("Buy");
        button.Initialize();
        button.onClick.Add({this, &BuyButtonTest::OnBought});
        button.onClickNoResources.Add({this, &BuyButtonTest::OnRefused});
        return button;
    }
    std::string Tap()
    {
        Press({});
        Lift({});
        // Callbacks come first and sounds second, whatever their real order was: "bought buy " is
        // the callback followed by the custom sound. Both records are emptied.
        return std::exchange(heard, {}) + std::exchange(sounds.played, {});
    }
    void OnBought() { heard += "bought "; }
    void OnRefused() { heard += "refused "; }

    Purse purse;
    std::string heard;
};

TEST_F(BuyButtonTest, OnlyWhoCanPayEverythingBuys)
{
    BuyButton& button = Open("BuyButton");
    button.SetData({{"money", 100}, {"gems", 5}});
    EXPECT_EQ(Tap(), "bought buy ");
    // The money suffices, but 6 gems are more than 5. One currency that falls short refuses the
    // whole purchase, and the custom sound isn't played.
    button.SetData({{"money", 100}, {"gems", 6}});
    EXPECT_EQ(Tap(), "refused click ");
    EXPECT_EQ(button.Object().Get<Image>()->GetColor(), (Color{1, 0, 0, 1}));
    EXPECT_TRUE(GetEngine().GetScenes().Find("Second"));
    // No prices at all make the button free: its widgets disappear and a tap buys.
    button.SetData({});
    EXPECT_TRUE(button.IsFree());
    EXPECT_FALSE(GetEngine().GetScenes().Find("First"));
    EXPECT_EQ(Tap(), "bought buy ");
}

TEST_F(BuyButtonTest, HoldingBuysFasterAndFaster)
{
    // The cast isn't checked at run time, so the name given to Open must be that of the type cast
    // to.
    auto& button = static_cast<BuyButtonRepeatable&>(Open("BuyButtonRepeatable"));
    button.SetData({{"money", 1}});
    Seconds(1);
    Press({});
    // The press itself counts as the first click. The second one comes between 0.4 and 0.6
    // seconds.
    Seconds(0.4);
    EXPECT_EQ(button.ClicksCount(), 1);
    Seconds(0.2);
    EXPECT_EQ(button.ClicksCount(), 2);
    Seconds(5);
    const int before = button.ClicksCount();
    Seconds(1);
    // After more than five seconds of holding, at least 14 purchases fall into one second, where
    // the first repeat alone took about half of one.
    EXPECT_GE(button.ClicksCount() - before, 14);
    const std::size_t bought = heard.size();
    Lift({});
    Frames(2);
    // Compares lengths of the record. One more "bought " is allowed, because a repeat may still
    // fall due around the lift.
    EXPECT_LE(heard.size() - bought, std::string("bought ").size()) << "letting go buys nothing";
}

} // namespace
} // namespace Velmora::UI
