/*
 * Tests the offers system without the rest of the game: tables come from JSON, the clock is
 * stepped by hand, and one object plays the conditions, the shop, the listener for events and the
 * server's time. The first test leads three offers through one long list of moments, each building
 * on the state that the one before left, so their order matters. The others check how the text of
 * conditions is read and which mistakes in the tables are reported.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include <algorithm>

#include "data/tables/OstGameStaticModel.h"
#include "engine/base/Clock.h"
#include "engine/base/Container.h"
#include "engine/base/Event.h"
#include "engine/files/Json.h"
#include "engine/scene/Assets.h"
#include "engine/scene/Localization.h"
#include "monetization/offers/OffersCheck.h"
#include "monetization/offers/OffersPersistence.h"
#include "monetization/offers/OffersSystem.h"
#include "server/clock/ServerClockPorts.h"
#include "support/EngineTest.h"

namespace Velmora::Offers {
namespace {

/// A house that writes down what it hears of offers, and a shop that waits to be told how a purchase ends.
struct Neighbours : IOfferConditionsService,
                    IOffersPurchaseService,
                    IOffersEventsEmitter,
                    Server::ITimeProvider {
    bool AreConditionsSatisfied(const OfferModel&) override { return areConditionsSatisfied; }
    void Purchase(const OfferModel&, const Callback<void()>& onSuccess,
                  const Callback<void()>& onError) override
    {
        // Nothing is answered here. The callbacks are kept until the test calls one, and since
        // they stay in place, it can let the same purchase fail first and succeed afterwards.
        succeed = onSuccess;
        fail = onError;
    }
    void SubscribeToLatePurchases(const Delegate<void(const std::string&)>& listener) override
    {
        onLatePurchase.Add(listener);
    }
    void UnsubscribeFromLatePurchases(const Delegate<void(const std::string&)>& listener) override
    {
        onLatePurchase.Remove(listener);
    }
    // The events go into one string, so their order is checked as well as their number.
    void EmitOfferStarted(const OfferModel& offer) override { journal += offer.Id() + " comes, "; }
    void EmitOfferPurchased(const OfferModel& offer) override { journal += offer.Id() + " sold, "; }
    void EmitOfferPurchasedError(const OfferModel& offer) override { journal += offer.Id() + " kept, "; }
    void EmitOfferExpired(const OfferModel& offer) override { journal += offer.Id() + " goes, "; }
    std::int32_t Time() const override { return time; }

    std::int32_t time = 0;
    // False at first, so no offer comes until the first Change.
    bool areConditionsSatisfied = false;
    Callback<void()> succeed, fail;
    Event<const std::string&> onLatePurchase;
    std::string journal;
};

class OffersSystemTest : public ::testing::Test {
protected:
    OffersSystemTest()
    {
        // Local time is one hour ahead of UTC, which is why 09:00 UTC counts as ten o'clock in the
        // test below.
        clock.SetUtc(0, std::chrono::hours(1));
        container.Instance(clock);
        container.Instance(tables);
        container.Instance<Neighbours, IOfferConditionsService, IOffersPurchaseService, IOffersEventsEmitter,
                           Server::ITimeProvider>(neighbours);
        container.Inject(offers);
    }
    void Restart()
    {
        // The same object is initialized again and then given its own saved data. There is no Tick
        // in here, so a restart alone neither ends an offer nor brings one.
        const OffersSystemPersistentData saved = offers.GeneratePersistentData();
        offers.Initialize();
        offers.LoadPersistentData(saved);
    }
    /// What has happened since the last look, and what is for sale now, with the seconds left.
    std::string Look()
    {
        // Taking the journal empties it, so each moment sees just its own events, written before
        // the bar.
        std::string seen = std::exchange(neighbours.journal, {}) + "|";
        for (const IOfferController* offer : offers.Offers()) {
            if (offer->Model().IsActive) {
                seen += fmt::format(" {} {:.0f}", offer->Model().Id(), offer->Model().RemainingDuration);
            }
        }
        return seen;
    }

    Clock clock{Clock::Mode::Stepped};
    GameData::OstGameStaticModel tables;
    Neighbours neighbours;
    Container container;
    // Declared last and so destroyed first, while the container and the neighbours still exist.
    OffersSystem offers;
};

TEST_F(OffersSystemTest, EachKindOfOfferLivesItsOwnLife)
{
    // ONCE gives no type and DAILY writes its own in small letters; both have to be understood.
    ReadJson(R"({ "offers": {
            "ONCE": { "duration": 7200, "purchase_id": "ONCE_SOLD", "purchase_limit": 3 },
            "DAILY": { "type": "frequent", "duration": 3600, "frequency": 86400,
                       "conditions": "START_DATE=01/03/2025 10:00:00", "purchase_id": "DAILY_SOLD" },
            "ALWAYS": { "type": "PERMANENT", "duration": 5, "purchase_id": "ALWAYS_SOLD", "purchase_limit": 2 } } })",
             tables);
    offers.Initialize();
    constexpr std::int32_t start = 1740819600; // the first of March, ten o'clock here
    constexpr int hour = 3600, day = 24 * hour;
    enum Deed { Wait, Buy, Change, BuyLate, Restarted };
    struct Moment {
        int second;
        Deed deed;
        const char* what;
        const char* seen;
    };
    // One day before the first moment, whose Tick therefore covers 86400 seconds and still brings
    // nothing, as the conditions aren't met.
    neighbours.time = start - 10 * day;
    // Each row gives seconds from start, the deed, its argument and the expected Look. Buy takes
    // the offer's id, BuyLate the purchase's id; for the other deeds the text is only a note for
    // the trace. DAILY keeps its rhythm even when it comes late: on the third day it appears an
    // hour after its time, yet the next one is due at 4 * day and not an hour later. Seconds left
    // run down in Tick alone, so DAILY still shows 3600 when restarted an hour after it came.
    // ALWAYS stays at 5 throughout, being permanent.
    for (const Moment& moment : {
             Moment{-9 * day, Wait, "", "|"},
             {-9 * day, Change, "now they may come",
              "ONCE comes, DAILY comes, ALWAYS comes, "
              "| ONCE 7200 DAILY 3600 ALWAYS 5"},
             {-9 * day + 600, Wait, "", "| ONCE 6600 DAILY 3000 ALWAYS 5"},
             {-9 * day + 600, Restarted, "", "| ONCE 6600 DAILY 3000 ALWAYS 5"},
             // Its rhythm has not begun: it stays away until then, whatever its conditions say.
             {-9 * day + hour, Wait, "", "DAILY goes, | ONCE 3600 ALWAYS 5"},
             {-1, Change, "none may come", "ONCE goes, | ALWAYS 5"},
             {0, Wait, "", "DAILY comes, | DAILY 3600 ALWAYS 5"},
             {hour, Restarted, "", "| DAILY 3600 ALWAYS 5"},
             {hour, Buy, "DAILY", "DAILY sold, | ALWAYS 5"},
             {day - 1, Restarted, "", "| ALWAYS 5"},
             {day, Wait, "", "DAILY comes, | DAILY 3600 ALWAYS 5"},
             // Nobody played for two days: it went long ago, and has come again since.
             {3 * day + hour, Wait, "", "DAILY goes, | ALWAYS 5"},
             {3 * day + hour, Wait, "", "DAILY comes, | DAILY 3600 ALWAYS 5"},
             {3 * day + 2 * hour, Wait, "", "DAILY goes, | ALWAYS 5"},
             {4 * day - 1, Wait, "", "| ALWAYS 5"},
             {4 * day, Wait, "", "DAILY comes, | DAILY 3600 ALWAYS 5"},
             // Each purchase ends it; then it is there again, as long as some are left.
             {4 * day, Buy, "ALWAYS", "ALWAYS sold, | DAILY 3600"},
             {4 * day, Change, "they may come", "ALWAYS comes, | DAILY 3600 ALWAYS 5"},
             {4 * day, BuyLate, "ALWAYS_SOLD", "ALWAYS sold, | DAILY 3600"},
             {5 * day, Restarted, "", "| DAILY 3600"},
             {5 * day + hour, Wait, "", "DAILY goes, |"},
             // The clock ran ahead for a while.
             {90 * day, Wait, "", "DAILY comes, | DAILY 3600"},
             {90 * day, Buy, "DAILY", "DAILY sold, |"},
             {6 * day + hour, Restarted, "", "|"},
             {6 * day + 2 * hour, Wait, "", "|"},
             {7 * day, Wait, "", "DAILY comes, | DAILY 3600"},
         }) {
        SCOPED_TRACE(fmt::format("{} {} {}", moment.second, static_cast<int>(moment.deed), moment.what));
        // Has to be worked out before the time is moved on. When the clock goes back from day 90
        // to day 6 this is negative, but that moment is a restart, which doesn't use it.
        const auto passed = static_cast<float>(start + moment.second - neighbours.time);
        neighbours.time = start + moment.second;
        switch (moment.deed) {
            // The system notices a change of the conditions only when it ticks, hence the fall
            // through.
            case Change:
                neighbours.areConditionsSatisfied = !neighbours.areConditionsSatisfied;
                [[fallthrough]];
            case Wait:
                offers.Tick(passed);
                break;
            case Buy:
                // A failed purchase leaves the offer for sale and is noted as kept; taking the
                // journal here leaves only the sale for Look. After the success a second purchase
                // is refused, because the offer has ended.
                EXPECT_TRUE(offers.Purchase(moment.what));
                neighbours.fail();
                EXPECT_EQ(std::exchange(neighbours.journal, {}), moment.what + std::string(" kept, "));
                EXPECT_TRUE(offers.Find(moment.what)->CanPurchase());
                neighbours.succeed();
                EXPECT_FALSE(offers.Purchase(moment.what));
                break;
            case BuyLate:
                // Arrives with the purchase's id, ALWAYS_SOLD, from which the system has to find
                // the offer. It is the second sale of two, so ALWAYS doesn't return afterwards.
                neighbours.onLatePurchase(moment.what);
                break;
            case Restarted:
                Restart();
                break;
        }
        EXPECT_EQ(Look(), moment.seen);
    }
    EXPECT_FALSE(offers.Purchase("NOTHING"));
}

TEST_F(OffersSystemTest, ConditionsAreReadOnceAndWhatIsNoPairIsLeftOut)
{
    struct Case {
        const char* text;
        const char* read;
    };
    // Spaces around keys and values are dropped, and so is any part without a key or a value. The
    // first equals sign splits, so A gets "b=c". A repeated key counts as the same whatever its
    // case: the later value wins, but the first spelling and place remain. Dates have the month
    // first: 03/04/2025 becomes 1741046400, midnight UTC on the fourth of March. What can't be
    // read as a number, or is as large as 99999999999, keeps its text and has no number.
    for (const Case& row :
         {Case{"", ""},
          {" LEVEL = +5 ;CARD_FOUND=IDA; ;LONELY;EMPTY= ;=;", "LEVEL:+5:5 CARD_FOUND:IDA:- "},
          {"LEVEL=1;A=b=c;level=two", "LEVEL:two:- A:b=c:- "},
          {"START_DATE=03/04/2025 00:00:00", "START_DATE:03/04/2025 00:00:00:1741046400 "},
          {"START_DATE=soon;LEVEL=99999999999", "START_DATE:soon:- LEVEL:99999999999:- "}}) {
        GameData::GameOfferStaticModel record;
        record.conditions = row.text;
        std::string read;
        for (const OfferCondition& condition : OfferModel(record).Conditions) {
            read += fmt::format("{}:{}:{} ", condition.Key, condition.Value,
                                condition.Number ? std::to_string(*condition.Number) : "-");
        }
        EXPECT_EQ(read, row.read);
    }
}

class OffersCheckTest : public EngineTest {};

TEST_F(OffersCheckTest, WhatATypoWouldBreakWithoutAWordIsNamed)
{
    Write("tables/cards.json", R"({ "IDA": {} })");
    Write("tables/inApps.json", R"({ "PACK": {} })");
    Write("texts/SHOP/offers.json",
          R"({ "GOOD": { "ALL": "" }, "BAD": { "ALL": "" }, "NO_ADS_OFFER": { "ALL": "" } })");
    // GOOD has to pass without a word. BAD asks for PACK among the inGames, though it exists only
    // among the inApps, writes LEVEL in small letters, gives a date without a time and names a
    // card that isn't in the table. NO_ADS_OFFER lacks a purchase_limit, but gets a message of its
    // own for it.
    Write("tables/offers.json", R"({
        "GOOD": { "type": "FREQUENT", "duration": 1, "frequency": 2, "purchase_type": "IN_APP", "purchase_id": "PACK",
                  "conditions": "LEVEL=2; START_DATE=03/03/2025 10:00:00; CARD_FOUND=IDA" },
        "BAD": { "type": "PERMANANT", "duration": 1, "purchase_type": "IN_GAME", "purchase_id": "PACK",
                 "conditions": "level=2; START_DATE=03/04/2025; CARD_FOUND=OTTO" },
        "NO_ADS_OFFER": { "type": "PERMANENT", "purchase_type": "IN_APP", "purchase_id": "PACK", "conditions": "LEVEL=2" } })");
    std::string problems;
    // Each problem ends in a line break, so counting the breaks counts the problems.
    CheckOffers(GetEngine().GetAssets(), GetEngine().GetContainer().Get<Localization>(),
                [&](const std::string& problem) { problems += problem + "\n"; });
    for (const char* problem :
         {"BAD: inGames has no \"PACK\"", "BAD: needs a purchase_limit", "BAD: level is no condition",
          "BAD: 03/04/2025 is no date", "BAD: there is no card OTTO",
          "BAD: nobody is asked for anything in the first building", "NO_ADS_OFFER: is sold once"}) {
        EXPECT_NE(problems.find(problem), problems.npos) << problem;
    }
    // Six for BAD and one for NO_ADS_OFFER. The exact number also proves that GOOD caused none and
    // that nothing is reported twice.
    EXPECT_EQ(std::ranges::count(problems, '\n'), 7) << problems;
}

} // namespace
} // namespace Velmora::Offers
