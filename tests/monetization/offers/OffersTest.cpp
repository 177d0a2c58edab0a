/*
 * Follows offers through the menus of the whole game: the one that opens by itself, buying it, its
 * end while the shop is open, and what is shown when a price is missing. The fixture begins from a
 * save in the second building and waits for the day's offer, so a test finds the OFFER menu on top
 * and has to close it before it can reach the shop. The last test asks the conditions service
 * directly, row by row, against the state of that same game.
 */
#include "data/save/SavePorts.h"
#include "data/tables/FeatureRecords.h"
#include "data/tables/OstGameStaticModel.h"
#include "economy/cards/CardsPorts.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/scene/Localization.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Label.h"
#include "monetization/offers/OfferWidgets.h"
#include "monetization/videos/VideosPorts.h"
#include "support/GameTest.h"
#include "ui/framework/MenuController.h"
#include "ui/framework/MenuView.h"
#include "ui/shell/OstUISystem.h"

namespace Velmora::Offers {
namespace {

/// Somebody who has reached the building from which on there are offers.
class OffersTest : public GameTest {
protected:
    OffersTest()
    {
        // Set before Start, like the save below, since both decide how the game begins. With false
        // the day's offer opens by itself; the test about missing prices sets it to true and can
        // go to the shop straight away.
        hasSeenOffer = false;
        WriteFile(folder.Path() / "Save/LocalSave.json", R"({ "timestamp": 5, "levels": { "level": 2 } })");
        Start();
        player->WaitUntil([this] { return TopMenu() == "OFFER"; }, 5, "today's offer");
        player->Wait(0.7);
        // This early tap must not buy anything: the tests go on from an OFFER menu that is still
        // open and an offer that is still active.
        player->Tap("BuyOfferButton"); // as it came under a finger that taps about
        player->Wait(0.3);
    }
    std::string TopMenu()
    {
        // Without any menu the answer is an empty text, so a comparison fails instead of reading
        // through a null pointer.
        const UI::MenuController* top = Get<UI::OstUISystem>().TopMostMenu();
        return top ? top->Id() : "";
    }
    std::string OffersInShop()
    {
        // The ids come in the order of the cards, each followed by a space. A missing section and
        // an empty one both give an empty text; whoever needs to tell them apart has to look for
        // the section itself.
        std::string shown;
        const SceneObject* section = engine->GetScenes().Find("OffersSection");
        for (const OfferWidget* card :
             section ? section->GetAllBelow<OfferWidget>() : std::vector<OfferWidget*>()) {
            shown += card->Model()->Id() + " ";
        }
        return shown;
    }
    // The id has to exist in the tables, because what Find returns is used at once.
    const OfferModel& Offer(const std::string& id) { return Get<IOffersSystem>().Find(id)->Model(); }
};

TEST_F(OffersTest, OneOfferOpensOnTheFirstStartOfADay)
{
    EXPECT_EQ(TopMenu(), "OFFER");
    player->Tap("NoThanksButton");
    player->Wait(1);
    Start();
    player->Wait(4);
    EXPECT_EQ(TopMenu(), "MAIN_MENU") << "the same day";
    EXPECT_TRUE(Offer("STARTER_PACK").IsActive);

    constexpr double day = 24 * 60 * 60;
    // A day and a half, or 129600 seconds: long enough for STARTER_PACK to run out and for another
    // day to begin.
    player->Pause(1.5 * day); // the game starts again by itself
    player->WaitUntil([this] { return engine->GetScenes().Find("ClaimRentButton") != nullptr; }, 20,
                      "the rent");
    player->Wait(1);
    player->Tap("ClaimRentButton");
    player->Wait(2);
    // The finger stays down until Lift, and no offer may open in those three seconds.
    player->Press({540, 960});
    player->Wait(3);
    EXPECT_EQ(TopMenu(), "MAIN_MENU") << "he is busy with his building";
    player->Lift();
    // Opening and closing any menu makes the wait for the offer begin anew, so a second and a half
    // after Back there is still none.
    player->Tap("SettingsButton");
    player->Wait(1);
    player->Back();
    player->Wait(1.5);
    EXPECT_EQ(TopMenu(), "MAIN_MENU") << "after each menu he looks around anew";
    player->WaitUntil([this] { return TopMenu() == "OFFER"; }, 20, "the next offer");
    EXPECT_FALSE(Offer("STARTER_PACK").IsActive) << "it was there for a day, once";
    EXPECT_TRUE(Offer("DAILY_DEAL").IsActive);
}

TEST_F(OffersTest, WhatWasBoughtIsOverAndItsMenuClosesByItself)
{
    player->Tap("BuyOfferButton");
    player->Wait(0.5);
    // Cancelling in the store has to lead back to the open offer, which can then be bought as if
    // nothing had happened.
    player->Tap("StoreCancelButton");
    player->Wait(1);
    EXPECT_EQ(TopMenu(), "OFFER");
    EXPECT_TRUE(Offer("STARTER_PACK").IsActive);

    player->Tap("BuyOfferButton");
    player->Wait(0.5);
    player->Tap("StoreBuyButton");
    player->WaitUntil([this] { return TopMenu() == "REWARDS"; }, 20, "what was bought");
    EXPECT_FALSE(Offer("STARTER_PACK").IsActive);
    // The second start shows that the purchase was saved: the offer doesn't come back, and its
    // count is exactly 1.
    Start();
    EXPECT_FALSE(Offer("STARTER_PACK").IsActive);
    EXPECT_EQ(Offer("STARTER_PACK").PurchasesCount, 1);

    // Granted when nobody waits for it any more, such as after the game was killed.
    ASSERT_TRUE(Offer("NO_ADS_OFFER").IsActive);
    Get<Purchases::IPaidContents>().OnGrantedLate()("NO_ADS_OFFER");
    player->Wait(0.1);
    EXPECT_FALSE(Offer("NO_ADS_OFFER").IsActive);
}

TEST_F(OffersTest, WhatRunsOutLeavesTheOpenShop)
{
    player->Tap("NoThanksButton");
    player->Wait(1);
    player->Tap("ShopButton");
    player->Wait(1);
    EXPECT_EQ(OffersInShop(), "STARTER_PACK DAILY_DEAL NO_ADS_OFFER ");
    // True if some label in the section reads exactly 4 with the given unit, which is set at 75%
    // of the size.
    const auto readsLeap = [this](const std::string& hours) {
        const auto texts = engine->GetScenes().Find("OffersSection")->GetAllBelow<Label>();
        return std::ranges::any_of(
            texts, [&](const Label* text) { return text->Text() == "4<size=75%>" + hours + "</size>"; });
    };
    EXPECT_TRUE(readsLeap("h"));
    player->Tap("BackButton");
    player->Wait(1);
    // The shop is closed during the switch and opened afterwards, so its labels are made in the
    // new language.
    Get<Localization>().SwitchTo("JA");
    player->Tap("ShopButton");
    player->Wait(1);
    EXPECT_TRUE(readsLeap("時間"));
    // Not a second longer: after eight in the morning the next day's deal would have come already.
    Get<IOffersSystem>().Tick(static_cast<float>(Offer("DAILY_DEAL").RemainingDuration));
    player->Wait(0.1);
    // The shop was open all the time, so the card has to disappear without the menu being opened
    // again.
    EXPECT_EQ(OffersInShop(), "STARTER_PACK NO_ADS_OFFER ");
    // The last two offers end in different ways: STARTER_PACK through a late grant, NO_ADS_OFFER
    // because adverts are switched off. With no card left, the whole section has to be missing,
    // not just empty.
    Get<Purchases::IPaidContents>().OnGrantedLate()("STARTER_PACK");
    Get<Videos::IVideoSystem>().EnableNoAds();
    player->Tap("BackButton");
    player->Wait(1);
    player->Tap("ShopButton");
    player->Wait(1);
    EXPECT_EQ(engine->GetScenes().Find("OffersSection"), nullptr) << "nothing is left";
}

TEST_F(OffersTest, WhatHasNoPriceIsNotOffered)
{
    Stop();
    // Written while the game is stopped, so that the next start meets a store it can't read.
    // Offers sold for real money then have no price and are left out.
    WriteFile(folder.Path() / "store.json", "out of order");
    hasSeenOffer = true;
    Start();
    player->Tap("ShopButton");
    player->Wait(1);
    EXPECT_EQ(OffersInShop(), "DAILY_DEAL ") << "it costs gems";
    // Changes the loaded table under the open shop. Refresh alone has to drop the card, as its
    // purchase no longer exists.
    Get<GameData::OstGameStaticModel>().offers.Find("DAILY_DEAL")->purchase_id = "NO_SUCH";
    Get<UI::OstUISystem>().TopMostMenu()->View().Refresh();
    EXPECT_EQ(OffersInShop(), "");
}

TEST_F(OffersTest, TheMenuAgainstAdvertsClosesForWhoeverHasNone)
{
    player->Tap("NoThanksButton");
    player->Wait(1);
    Get<UI::OstUISystem>().ShowMenu("NOADS_OFFER");
    player->Wait(1);
    EXPECT_EQ(TopMenu(), "NOADS_OFFER");
    // The menu is open when adverts are switched off and has to close by itself. Asked for once
    // more, it must not stay either.
    Get<Videos::IVideoSystem>().EnableNoAds();
    player->Wait(1);
    EXPECT_EQ(TopMenu(), "MAIN_MENU");
    Get<UI::OstUISystem>().ShowMenu("NOADS_OFFER");
    player->Wait(1);
    EXPECT_EQ(TopMenu(), "MAIN_MENU");
}

TEST_F(OffersTest, AnOfferWaitsForAllOfItsConditions)
{
    // One fragment is enough for TEACHER to count as found, which the rows below rely on.
    Get<Cards::ICardsSystem>().AddFragments("TEACHER", 1);
    std::string log;
    const Log::Listening listening([&](LogLevel level, const std::string& message) {
        log += level == LogLevel::Error ? message + "\n" : "";
    });
    struct Case {
        const char* conditions;
        bool areSatisfied;
    };
    // The game is in the second building, so LEVEL=2 is met and LEVEL=3 is not. Every known
    // condition has to hold, while unknown keys are ignored: "level" in small letters is one of
    // them, so "level=3" doesn't hold the offer back. A known key with an unreadable value does,
    // as in "LEVEL=two". An unknown card fails even CARD_NOT_FOUND, so a mistyped name can't
    // release an offer.
    for (const Case& row : {Case{"", true},
                            {"LEVEL=2", true},
                            {"LEVEL=3", false},
                            {"LEVEL=two", false},
                            {"level=3;WEATHER=RAIN", true},
                            {"LEVEL=2;CARD_FOUND=TEACHER", true},
                            {"LEVEL=3;CARD_FOUND=TEACHER", false},
                            {"CARD_FOUND=BANKER", false},
                            {"CARD_NOT_FOUND=BANKER", true},
                            {"CARD_NOT_FOUND=TEACHER", false},
                            {"CARD_UNLOCKED=LANDLADY", true},
                            {"CARD_UNLOCKED=FOREWOMAN", false},
                            {"CARD_NOT_FOUND=NOBODY", false},
                            {"CARD_UNLOCKED=NOBODY", false},
                            {"START_DATE=03/01/2025 00:00:00", true},
                            {"START_DATE=03/01/2037 00:00:00", false},
                            {"START_DATE=soon", false}}) {
        GameData::GameOfferStaticModel record;
        record.conditions = row.conditions;
        EXPECT_EQ(Get<IOfferConditionsService>().AreConditionsSatisfied(OfferModel(record)), row.areSatisfied)
            << row.conditions;
    }
    // Two rows name NOBODY, but the error is logged once. Nothing else in the table may log an
    // error, not even the unreadable values.
    EXPECT_EQ(log, "#OFFERS# An offer waits for the card NOBODY, which doesn't exist\n");
}

} // namespace
} // namespace Velmora::Offers
