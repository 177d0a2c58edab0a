/*
 * Runs the video advert system over a scripted mediation service and checks retries, the distance
 * between interstitials, banners, watch counts and the events sent out. The fixture boots an
 * engine and binds the services the adverts ask for; a test then scripts the service or the store
 * and calls Begin, which opens the advert scene and initialises the system. Shows report through a
 * callback that writes "yes" or "no" into one shared string, and time passes only as the tests
 * step it.
 */
#include "data/player/GameDynamicModel.h"
#include "data/tables/OstGameStaticModel.h"
#include "engine/files/Json.h"
#include "engine/files/StoredSettings.h"
#include "monetization/adverts/AdEvents.h"
#include "monetization/adverts/AdvertsInstaller.h"
#include "monetization/adverts/VideoAdSystem.h"
#include "server/clock/ServerTimeController.h"
#include "server/profile/PublicId.h"
#include "server/profile/UserModel.h"
#include "support/KernelTest.h"
#include "support/ScriptedAdverts.h"
#include "telemetry/gameevents/BiGameEventPorts.h"
#include "telemetry/goals/ProgressGoalsPorts.h"
#include "telemetry/recorder/RecordedServices.h"

namespace Velmora::Adverts {
namespace {

/// The adverts without a game around them, over a service whose answers the test writes.
class VideoAdSystemTest : public KernelTest {
protected:
    VideoAdSystemTest()
    {
        AddAdvertsTypes(GetEngine().GetTypes());
        // The scene is written before Boot, so that it exists once the kernel starts up.
        WriteScene("Game", "{}");
        Boot("{}");
        Frames(3);
        Container& container = GetEngine().GetContainer();
        container.Single<Server::ServerTimeController, Server::ITimeProvider>();
        container.Single<Server::UserModel>();
        container.Single<GameData::GameDynamicModel>();
        container.Single<GameData::OstGameStaticModel>();
        Telemetry::RecordedServicesInstaller::InstallBindings(container);
        container.Single<ScriptedAdverts, IMediationService>();
        // One object of the fixture is bound under both interfaces; the container refers to it
        // rather than creating its own.
        container.Instance<Reports, ProgressGoals::IProgressGoalsSystem, GameEvents::IBiGameEvents>(reports);
        container.Get<Server::UserModel>().id_user = "secret";
        ReadJson(R"({ "config": { "config": { "video_ads_enabled": true } } })",
                 container.Get<GameData::OstGameStaticModel>());
        service = &container.Get<ScriptedAdverts>();
    }
    // The fixture's members are destroyed before its base class, so the engine is closed here,
    // while the reports and the answer its objects refer to still exist.
    ~VideoAdSystemTest() override { CloseEngine(); }

    // Loading begins with Initialize, so scripted loads and stored counts have to be in place
    // before this call.
    void Begin()
    {
        Open(R"({ "name": "Ads", "DIVideoAdInstaller": { "_videoAdSystem": "." },
                  "VideoAdSystem": { "adProviders": ["."] }, "MediationVideoProvider": {} })");
        Frames(1);
        adverts = &Find<VideoAdSystem>("Ads");
        adverts->Initialize();
        Frames(3);
    }
    // A variable is written into the game model as JSON. The tests that switch a format on do so
    // between Dispose and another Initialize.
    void SetVariable(const std::string& name, const std::string& value)
    {
        ReadJson(R"({ "gameVariables": { ")" + name + R"(": { "id": ")" + name +
                     R"(", "type": "long", "value": ")" + value + R"(" } } })",
                 GetEngine().GetContainer().Get<GameData::GameDynamicModel>());
    }
    /// What the game is told of an advert: "yes", "no" or, so far, nothing.
    IVideoAdSystem::OnShown Answer()
    {
        // Every callback appends to the same string, so it is emptied for each new show. A
        // callback called twice would give "yesyes" and fail the comparison.
        answer.clear();
        return IVideoAdSystem::OnShown([this](bool good) { answer += good ? "yes" : "no"; });
    }

    // Swallows every report: the adverts need both interfaces, but no test looks at what is sent.
    struct Reports : ProgressGoals::IProgressGoalsSystem, GameEvents::IBiGameEvents {
        using Text = std::string;
        using Texts = std::vector<std::string>;
        using Handler = Server::CallHandler;

        void SendGoal(const Text&) override {}
        void SendGoalWithExtraData(const Text&, const Text&, const Text&, const Text&, const Text&,
                                   const Handler&, const Handler&) override
        {}
        void SendNoAdsConverted() override {}
        void SendAdViewed(double, const Text&) override {}
        void SendEventCompletedWithExtraData(const Text&, const Text&, const Text&, const Text&, const Text&,
                                             const Handler&, const Handler&) override
        {}
        void EnqueueSessionStart() override {}
        void EnqueueEndSessionEvent(double) override {}
        void EnqueueGoalDurationEvent() override {}
        void EnqueueGoalEvent() override {}
        void EnqueueResourceEvent(GameEvents::eResourceEventType, double, const Text&, const Texts&) override
        {}
        void EnqueueUniqueObjectiveEvent(const Text&, const std::vector<double>&, const Texts&) override {}
        void EnqueueMultipleObjectiveEvent(const Text&, const std::vector<double>&, const Texts&) override {}
        void EnqueueRewardedAdEvent(double, const Texts&) override {}
        void EnqueueInterstitialAdEvent(double, const Texts&) override {}
        void EnqueueBannerAdEvent(double) override {}
        void EnqueueErrorEvent(const Text&, const Text&, const Text&) override {}
    };
    Reports reports;
    ScriptedAdverts* service = nullptr;
    VideoAdSystem* adverts = nullptr;
    std::string answer;
};

TEST_F(VideoAdSystemTest, FailedLoadsAreTriedAgainLaterAndLaterUntilOneSucceeds)
{
    // Eight failures and a success make nine loads. The load after the video fails too and is
    // repeated once, which gives the 11 times counted below.
    service->loads.assign(8, {0, false});
    service->loads.push_back({0, true});
    service->loads.push_back({0, false}); // after the first video
    Begin();
    EXPECT_EQ(service->userId, Server::PublicId("secret"));
    adverts->ShowVideo("TEST", Answer());
    // The answer is there right after the call, with no frame in between.
    EXPECT_EQ(answer, "no") << "nobody waits for an advert that does not come";
    // The waits add up to 2 + 4 + 8 + 16 + 32 + 3 * 64 = 254 seconds, so 260 are just enough for
    // the ninth load.
    Seconds(260);
    ASSERT_TRUE(adverts->IsVideoAvailable());
    adverts->ShowVideo("TEST", Answer());
    Seconds(3);
    EXPECT_EQ(answer, "yes");
    const std::vector<float>& times = service->loadTimes;
    // The wait doubles after each failure and stays at 64 seconds.
    const int waits[] = {2, 4, 8, 16, 32, 64, 64, 64};
    for (std::size_t i = 0; i < std::size(waits); ++i) {
        EXPECT_NEAR(times[i + 1] - times[i], waits[i], 0.1);
    }
    ASSERT_EQ(times.size(), 11u);
    EXPECT_NEAR(times[10] - times[9], 2, 0.1) << "a success begins anew";
}

TEST_F(VideoAdSystemTest, InterstitialsKeepTheirDistanceToWhateverWasWatched)
{
    Begin();
    adverts->ShowInterstitial("TEST", Answer());
    EXPECT_EQ(answer, "no") << "they are off";
    TakeLog();
    adverts->Dispose();
    SetVariable("SHOW_INTERSTITIAL", "1");
    adverts->Initialize();
    // Lets time pass, asks for an interstitial and returns a copy of the answer, so later shows
    // can't change a result already taken.
    const auto showAfter = [this](double seconds) {
        Seconds(seconds);
        adverts->ShowInterstitial("TEST", Answer());
        Seconds(0.2);
        TakeLog();
        return answer;
    };
    EXPECT_EQ(showAfter(43), "no") << "after the start";
    // 43 seconds are too few, but about 46 are enough. A refused show doesn't restart the wait, or
    // 3 more seconds could not suffice.
    EXPECT_EQ(showAfter(3), "yes");
    EXPECT_EQ(showAfter(43), "no") << "after an interstitial";
    adverts->ShowVideo("TEST", Answer());
    Seconds(0.2);
    // By now more than 86 seconds have passed since the interstitial, so only the video in between
    // can be the reason for the refusal.
    EXPECT_EQ(showAfter(43), "no") << "after a video";
    EXPECT_EQ(showAfter(3), "yes");
}

TEST_F(VideoAdSystemTest, ABannerStaysUntilItIsHidden)
{
    // The answer is read without letting a frame pass, so a banner has to be confirmed or refused
    // within the call.
    const auto show = [this] {
        adverts->ShowBanner("TEST", EBannerPosition::TOP, Answer());
        return answer;
    };
    Begin();
    EXPECT_EQ(show(), "no") << "they are off";
    TakeLog();
    adverts->Dispose();
    SetVariable("SHOW_BANNER", "1");
    adverts->Initialize();
    Frames(3);
    const auto& provider = *Find<VideoAdProvider>("Ads").Object().Get<VideoAdProvider>();
    EXPECT_EQ(provider.GetCurrentBannerHeight(), 0);
    EXPECT_EQ(show(), "yes");
    // The height is 0 until a banner is shown, so a layout can use it without asking first whether
    // there is one.
    EXPECT_EQ(provider.GetCurrentBannerHeight(), 170);
    EXPECT_EQ(show(), "yes") << "it is there already";
    adverts->HideBanner();
    EXPECT_FALSE(adverts->IsShowingBanner());
}

TEST_F(VideoAdSystemTest, VideosAreCountedAndEachMilestoneIsReportedOnce)
{
    auto& stored = GetEngine().GetContainer().Get<StoredSettings>();
    // Set before Begin, so the system starts with 11 videos already watched but no milestone
    // reported.
    stored.SetInt("VIDEO/WATCHED_VIDEOS_TOTAL", 11);
    Begin();
    std::string milestones;
    for (int video = 0; video < 3; ++video) {
        // Each round scripts one failed and one successful show, and only the second may count.
        service->shows = {{0, false}, {0, true}};
        for (const char* expected : {"no", "yes"}) {
            adverts->ShowVideo("TEST", Answer());
            Seconds(0.2);
            EXPECT_EQ(answer, expected);
        }
        for (const char* goal : {"ad_watched_5", "ad_watched_10", "ad_watched_20"}) {
            milestones += std::to_string(stored.GetInt(goal));
        }
    }
    // Three digits per round, for the milestones 5, 10 and 20. At 12 videos both 5 and 10 are due,
    // but each video reports one, the lowest first: 100, then 110. The third round adds nothing,
    // because 14 is below 20.
    EXPECT_EQ(milestones, "100110110");
    // 11 from the store and 3 new ones; today's count starts without the stored ones.
    EXPECT_EQ(adverts->TotalVideosWatched(), 14);
    EXPECT_EQ(adverts->VideosWatchedToday(), 3);
}

TEST_F(VideoAdSystemTest, WhoeverIsBoundHearsOfEachEventWithItsPlacement)
{
    struct Listener : IVideoAdRewardedEventsEmitter {
        void OnLoaded(const AdInfo&) override { heard += "loaded "; }
        void OnDisplayed(const AdInfo&, const std::string& context) override { heard += context + ' '; }
        void OnHidden(const AdInfo&, const std::string& context, bool wasRewarded) override
        {
            heard += context + (wasRewarded ? " yes " : " no ");
        }
        std::string heard;
    } listener;
    // Bound before Begin opens the scene, so the listener also hears of the very first load.
    GetEngine().GetContainer().Instance<Listener, IVideoAdRewardedEventsEmitter>(listener);
    Begin();
    for (const char* context : {"", "WHEEL"}) {
        adverts->ShowVideo(context, Answer());
        Seconds(0.2);
    }
    // An empty placement is passed on as "NO CONTEXT". Each video gives its placement twice, when
    // displayed and when hidden, and a new load follows each.
    EXPECT_EQ(listener.heard, "loaded NO CONTEXT NO CONTEXT yes loaded WHEEL WHEEL yes loaded ");
}

} // namespace
} // namespace Velmora::Adverts
