/*
 * Sends analytics events through the game's own providers and compares what each outside service
 * would have been told. The providers' calls end up as JSON lines in the ServiceRecorder, and Told
 * turns the new ones into text, one line per call. Each check therefore has two steps: send, then
 * compare Told with the expected lines. Since Told moves on past what it returns, a check sees
 * nothing of the ones before it.
 */
#include "data/tables/OstGameStaticModel.h"
#include "engine/Device.h"
#include "engine/files/Json.h"
#include "support/ServerTest.h"
#include "telemetry/analytics/AnalyticsController.h"
#include "telemetry/attribution/AppsFlyerAnalyticsProvider.h"
#include "telemetry/recorder/ServiceRecorder.h"

namespace Velmora::Analytics {
namespace {

using Action = VideoAdEvent::VIDEO_AD_EVENT_ACTION;
using Type = VideoAdEvent::VIDEO_AD_TYPE;

// Starts client and server for each test and keeps its place in the recorder's list. Tests begin
// with the providers initialized for a country without the consent step, and with nothing left to
// tell.
class AnalyticsTest : public ServerTest {
protected:
    void SetUp() override
    {
        Start();
        // One premium resource and one that isn't: spending gems_2 is told to the attribution
        // service as well, spending money is not.
        ReadJson(R"({ "resources": { "gems_2": { "premium": true }, "money": {} } })",
                 The<GameData::OstGameStaticModel>());
        The<IAnalyticsProvider>().Initialize("ES", "--");
        version = The<Device>().Facts().version;
        // Skips the lines that the start and Initialize have caused, so the first Told holds only
        // what the test itself does.
        _seen = The<Telemetry::ServiceRecorder>().Lines().size();
    }
    /// What the services were told since the last call, a line each, without the player's data that goes with
    /// everything.
    std::string Told()
    {
        std::string told;
        const auto& lines = The<Telemetry::ServiceRecorder>().Lines();
        // The place is a member and moves over left-out lines too, so no line is looked at twice.
        for (; _seen < lines.size(); ++_seen) {
            const JsonObject line = JsonObject::Parse(lines[_seen]);
            const auto operation = line.Get<std::string>("operation");
            if (std::string_view(operation) != "setAdditionalData") {
                // The arguments are appended as the JSON text they were recorded in, so the order
                // of keys and the form of numbers count in a comparison.
                told += line.Get<std::string>("service") + ' ' + line.Get<std::string>("operation") + ' ' +
                        line.Members().at("arguments") + '\n';
            }
        }
        return told;
    }

    std::string version;

private:
    std::size_t _seen = 0;
};

// Goes through a table of events, one or more rows for a kind, and checks both the result of
// SendEvent and the exact lines, including which services stay silent. A new kind of event, or a
// change in how a service names one, needs its row here.
TEST_F(AnalyticsTest, EachServiceHearsOfAnEventInItsOwnWords)
{
    struct Case {
        std::shared_ptr<IEvent> event;
        // What SendEvent has to return. False doesn't mean that nobody was told: the resource and
        // level rows expect false together with lines.
        bool wasTaken;
        const char* told;
    };
    // Moves the event into a shared pointer of its own concrete type, so the table can hold
    // different kinds as IEvent without slicing them.
    const auto of = [](auto event) { return std::make_shared<decltype(event)>(std::move(event)); };
    // VERSION stands for that of the game.
    const Case cases[]{
        {of(DesignEvent("q1", {{"not", "told"}}, {"Quests", "Claimed"}, 0.0f)), true,
         R"(gameAnalytics design {"name":"Quests:Claimed:q1","value":0}
)"},
        {of(DesignEvent("AWAKE", {}, {}, std::nullopt)), true, R"(gameAnalytics design {"name":"AWAKE"}
attribution AWAKE {"parameters":{"af_param_1":"VERSION"}}
)"},
        {of(BusinessEvent("Pack", "Gems & Coins", 4.99f, "4,99 €", "EUR", "Shop", "receipt", "signature")),
         true,
         R"(gameAnalytics business {"currency":"EUR","amount":498,"itemType":"Pack","itemId":"GemsAndCoins","cartType":"Shop"}
appAnalytics BUSSINESS_Pack_GemsAndCoins {}
social purchase {"amount":4.99,"currency":"EUR","parameters":{"fb_num_items":1,"fb_content_type":"Pack","fb_content_id":"Gems & Coins","fb_currency":"EUR"}}
attribution af_purchase {"parameters":{"af_content_type":"Pack","af_content_id":"Gems & Coins","af_currency":"EUR","af_quantity":"1","af_revenue":"4.99"}}
)"},
        {of(ResourceEvent(ResourceEvent::EType::Substraction, "Chest", "RARE", 5, "gems_2")), false,
         R"(gameAnalytics resource {"flow":"sink","currency":"gems","amount":5,"itemType":"Chest","itemId":"RARE"}
attribution af_spent_credits {"parameters":{"af_price":"5","af_content_type":"Chest","af_content_id":"RARE","af_param_1":"VERSION"}}
)"},
        {of(ResourceEvent(ResourceEvent::EType::Substraction, "Chest", "RARE", 5, "money")), false,
         R"(gameAnalytics resource {"flow":"sink","currency":"money","amount":5,"itemType":"Chest","itemId":"RARE"}
)"},
        {of(ResourceEvent(ResourceEvent::EType::Addition, "START", "START", 1.5f, "gems_2")), false,
         R"(gameAnalytics resource {"flow":"source","currency":"gems","amount":1.5,"itemType":"START","itemId":"START"}
)"},
        {of(ErrorEvent("E", ErrorEvent::ESeverity::Critical, "It broke")), true,
         R"(gameAnalytics error {"severity":"Critical","message":"It broke"}
)"},
        {of(VideoAdEvent(Action::Saw, "Z", "N", Type::Rewarded)), true,
         R"(gameAnalytics design {"name":"Saw:N:Z:VIDEO"}
gameAnalytics ad {"action":"Show","type":"RewardedVideo","network":"N","placement":"Z"}
gameAnalytics ad {"action":"RewardReceived","type":"RewardedVideo","network":"N","placement":"Z"}
appAnalytics V_Saw_N_Z_VIDEO {}
)"},
        {of(VideoAdEvent(Action::Cancelled, "Z", "N", Type::Interstitial)), true,
         R"(gameAnalytics design {"name":"Cancelled:Z:VIDEO"}
gameAnalytics ad {"action":"Show","type":"Interstitial","network":"N","placement":"Z"}
appAnalytics V_Cancelled_Z_VIDEO {}
)"},
        {of(VideoAdEvent(Action::Available, "Z", "N", Type::Rewarded)), true,
         R"(gameAnalytics design {"name":"Available:Statistics:VIDEO"}
appAnalytics V_Available_Stat_VIDEO {}
)"},
        {of(VideoAdEvent(Action::Printed, "Z", "N", Type::Rewarded)), true,
         R"(gameAnalytics design {"name":"Printed:Z:VIDEO"}
appAnalytics AD_IMPRESSION {}
)"},
        {of(TutorialCompletionEvent("T")), true, R"(appAnalytics TUTORIAL_COMPLETE {}
social fb_mobile_tutorial_completion {"parameters":{"fb_success":1,"fb_content_id":"T"}}
attribution af_tutorial_completion {"parameters":{"af_success":"True","af_content_id":"T","af_param_1":"VERSION"}}
)"},
        {of(CheckoutInitiatedEvent("Pack", "P", 0.99f, "EUR")), true,
         R"(social fb_mobile_initiated_checkout {"valueToSum":0.99,"parameters":{"fb_num_items":1,"fb_content_type":"Pack","fb_content_id":"P","fb_currency":"EUR","fb_payment_info_available":1}}
)"},
        {of(CompleteRegistrationEvent()), true, R"(social fb_mobile_complete_registration {"parameters":{}}
attribution af_complete_registration {"parameters":{"af_param_1":"VERSION"}}
)"},
        {of(LevelAchievedEvent(3, 40)), false,
         R"(attribution af_level_achieved {"parameters":{"af_level":"3","af_score":"40","af_param_1":"VERSION"}}
)"},
        {of(RateEvent(5, 4)), true,
         R"(social fb_mobile_rate {"valueToSum":4,"parameters":{"fb_content_type":"APP_RATE","fb_content_id":"APP_RATE","fb_max_rating_value":5}}
attribution af_rate {"parameters":{"af_rating_value":"4","af_content_type":"APP_RATE","af_content_id":"APP_RATE","af_max_rating_value":"5","af_param_1":"VERSION"}}
)"},
        {of(AchievementUnlockedEvent("D")), true,
         R"(social fb_mobile_achievement_unlocked {"parameters":{"fb_description":"D"}}
attribution af_achievement_unlocked {"parameters":{"af_description":"D","af_param_1":"VERSION"}}
)"},
        {of(SocialShareEvent("D")), true,
         R"(attribution af_share {"parameters":{"af_description":"D","af_param_1":"VERSION"}}
)"},
        {of(SocialInviteEvent("D")), true,
         R"(attribution af_invite {"parameters":{"af_description":"D","af_param_1":"VERSION"}}
)"},
        {of(LoginEvent()), true, R"(attribution af_login {"parameters":{"af_param_1":"VERSION"}}
)"},
        {of(OpenedFromPushNotificationEvent()), true,
         R"(attribution af_opened_from_push_notification {"parameters":{"af_param_1":"VERSION"}}
)"},
        {of(ImpressionDataAdEvent("ad_revenue", "USD", 0.123456, "exact", "N", "ES", "", "")), true,
         R"(attribution ad_revenue {"parameters":{"af_currency":"USD","af_revenue":"0.12346","Precision":"exact","AdNetwork":"N","Country":"ES","af_param_1":"VERSION"}}
)"},
        {of(AdWatchEvent("ad_watch", "USD", 2.5, "exact", "N", "ES", "a", "v")), true,
         R"(appAnalytics ad_watch {"currency":"USD","value":2.5,"source":"exact","aclid":"N","location":"ES","item_id":"a"}
)"},
        {of(AdImpressionEvent("ad_impression", "P", "S", "U", "F", "USD", 2.5)), true,
         R"(appAnalytics ad_impression {"ad_platform":"P","ad_source":"S","ad_unit_name":"U","ad_format":"F","currency":"USD","value":2.5}
)"}};
    for (const Case& sent : cases) {
        // The expected lines are printed on a mismatch, because they show which row failed.
        EXPECT_EQ(The<IAnalyticsProvider>().SendEvent(*sent.event), sent.wasTaken) << sent.told;
        std::string expected = sent.told;
        // Only the first VERSION is replaced, which is enough while no row holds two. Rows without
        // one stay as they are.
        if (const std::size_t at = expected.find("VERSION"); at != expected.npos) {
            expected.replace(at, 7, version);
        }
        // Also empties the list for the next row, so this has to run once for each event sent.
        EXPECT_EQ(Told(), expected);
    }
}

TEST_F(AnalyticsTest, AKindWithoutARowIsToldToNobodyAndTheLogNamesIt)
{
    // Declared inside the test, so no provider can have a row for it.
    struct StrangeEvent : IEvent {};
    The<IAnalyticsProvider>().SendEvent(StrangeEvent());
    EXPECT_EQ(Told(), "");
    // The log is taken after the event was sent and has to contain the name of the type.
    EXPECT_NE(TakeLog().find("StrangeEvent"), std::string::npos);
}

// Consent is told only if the country and the region both match. "FR" without "EU" and a small
// "fr" with "EU" stay silent; "FR" with "EU" gives four lines, all of them refusals.
TEST_F(AnalyticsTest, ConsentIsToldWhereTheLawWantsIt)
{
    auto& provider = The<FirebaseAnalyticsProvider>();
    provider.Initialize("FR", "--");
    provider.Initialize("fr", "EU");
    // Covers both calls above and leaves the list empty for the one that follows.
    EXPECT_EQ(Told(), "");
    provider.Initialize("FR", "EU");
    EXPECT_EQ(Told(), R"(appAnalytics setConsent {"purpose":"analytics_storage","isGranted":false}
appAnalytics setConsent {"purpose":"ad_storage","isGranted":false}
appAnalytics setConsent {"purpose":"ad_user_data","isGranted":false}
appAnalytics setConsent {"purpose":"ad_personalization","isGranted":false}
)") << "nobody has asked him";
}

// Without InitializeForIOS the provider starts with the Android id, after it with the Apple one.
// The two ids differ, so the lines show which was used.
TEST_F(AnalyticsTest, TheAttributionKnowsTheGameByTheIdOfItsPlatform)
{
    auto& settings = The<AppsFlyerSettings>();
    settings.AndroidId = "velmora.android";
    settings.AppleId = "id17";
    // Two providers made for this test, so that each begins uninitialized, whatever SetUp has
    // done.
    const auto phone = GetEngine().GetContainer().Make<AppsFlyerAnalyticsProvider>();
    phone->Initialize("ES", "--");
    const auto other = GetEngine().GetContainer().Make<AppsFlyerAnalyticsProvider>();
    other->InitializeForIOS();
    other->Initialize("ES", "--"); // once is enough
    other->EnableDebug();
    EXPECT_EQ(Told(), R"(attribution initialize {"appId":"velmora.android"}
attribution enableTCFDataCollection {}
attribution initialize {"appId":"id17"}
attribution enableTCFDataCollection {}
attribution enableDebug {}
)");
}

// A message of up to 8192 bytes is told whole; a longer one is cut to 8191 bytes, or to fewer
// where the cut would fall inside a letter.
TEST_F(AnalyticsTest, ALongErrorIsCutBetweenTwoLetters)
{
    const auto tell = [&](std::string message) {
        The<IAnalyticsProvider>().SendEvent(ErrorEvent("E", ErrorEvent::ESeverity::Info, std::move(message)));
        const std::string told = Told();
        // What remains is the length of the told message in bytes: the text around it and the line
        // break are subtracted. The severity in that text has to be the one sent above, or the
        // count is off.
        return told.size() -
               std::string_view(R"(gameAnalytics error {"severity":"Info","message":""})").size() - 1;
    };
    EXPECT_EQ(tell(std::string(8192, 'a')), 8192u);
    EXPECT_EQ(tell(std::string(8193, 'a')), 8191u);
    // These are 8194 bytes, as é takes two, the 8191st and the 8192nd. A cut after 8191 would
    // split it, so the whole letter goes and 8190 remain.
    EXPECT_EQ(tell(std::string(8190, 'a') + "éaa"), 8190u);
}

} // namespace
} // namespace Velmora::Analytics
