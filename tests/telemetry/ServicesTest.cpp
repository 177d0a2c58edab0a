/*
 * Runs start tasks and services for consent, sign-in, attribution, notifications, push, support,
 * review and achievements against a recorder instead of real ones. SetAnswer decides how an
 * outside service replies, and Asked returns the operations the game has asked of it since the
 * last look. Start registers the types and builds the scene, after which Run drives the scene's
 * single task and measures how long it holds up the game. The notification test also sets the
 * clock and the focus to see what is planned and what is cancelled.
 */
#include "data/player/GameDynamicModel.h"
#include "engine/base/Clock.h"
#include "engine/files/StoredSettings.h"
#include "kernel/tasks/Task.h"
#include "kernel/tasks/TaskManager.h"
#include "server/account/AuthenticationSystem.h"
#include "server/calls/CallEvents.h"
#include "server/profile/ProfilePorts.h"
#include "server/profile/UserModel.h"
#include "support/ScriptedAdverts.h"
#include "support/ServerTest.h"
#include "telemetry/achievements/AchievementSystem.h"
#include "telemetry/attribution/AppsflyerAttributionInstaller.h"
#include "telemetry/consent/ConsentInstallers.h"
#include "telemetry/notifications/LocalPushNotificationApi.h"
#include "telemetry/notifications/NotificationsInstaller.h"
#include "telemetry/recorder/ServiceRecorder.h"
#include "telemetry/review/ReviewPorts.h"
#include "telemetry/review/ReviewSystem.h"
#include "telemetry/support/HelpshiftSystem.h"
#include "telemetry/support/SupportPorts.h"

namespace Velmora {
namespace {

/// The game's first scene with outside services that answer as the test says.
class ServicesTest : public ServerTest {
protected:
    // Hides the base method on purpose. The argument is a list of JSON objects separated by
    // commas, which follow the object with the common installers.
    void Start(const std::string& objects)
    {
        Types& types = GetEngine().GetTypes();
        Attribution::AddAttributionTypes(types);
        Consent::AddConsentTypes(types);
        Notifications::AddNotificationsTypes(types);
        Review::AddReviewTypes(types);
        Achievements::AddAchievementsTypes(types);
        // The adverts have to be known to the container before the scene is built.
        GetEngine().GetContainer().Instance<ScriptedAdverts, Adverts::IMediationService>(adverts);
        ServerTest::Start(R"({ "DIAuthenticationSystemInstaller": {}, "IdfaInstaller": {} }, )" + objects);
        // What the services were asked while the scene was built is skipped, so tests see only
        // what comes later.
        _seen = Recorder().Lines().size();
    }
    // Closes the engine while adverts, which its container refers to, still exists.
    ~ServicesTest() override { CloseEngine(); }
    Telemetry::ServiceRecorder& Recorder() { return The<Telemetry::ServiceRecorder>(); }

    /// The operations of one service since the last call.
    std::string Asked(const std::string& service, const char* argument = "")
    {
        std::string asked;
        // The position moves past the lines of every service, not just the wanted one. Asking for
        // one service therefore discards unread lines of the others, and a test that needs two of
        // them must look in between.
        for (; _seen < Recorder().Lines().size(); ++_seen) {
            const JsonObject line = JsonObject::Parse(Recorder().Lines()[_seen]);
            if (line.Get<std::string>("service") == service) {
                // The arguments are kept as JSON text inside the line, so they are parsed a second
                // time.
                const JsonObject arguments = JsonObject::Parse(line.Members().at("arguments"));
                asked += line.Get<std::string>("operation") + ' ';
                // With the argument present an entry reads "schedule 2023-11-16 19:00:00" and ends
                // the line; without it only the operation and a blank are added.
                asked += arguments.Has(argument) ? arguments.Get<std::string>(argument) + '\n' : "";
            }
        }
        return asked;
    }
    /// Runs the only task of the scene and tells how many seconds it took.
    float Run()
    {
        Find<TaskManager>("Tasks").StartTasks();
        const Task& task = *GetEngine().GetScenes().Find("Tasks")->GetBelow<Task>();
        const float start = GetEngine().GetClock().GameTime();
        Frames(1);
        // The limit of 60 seconds keeps a task that never completes from hanging the test; the
        // result is then about 60 instead of the expected number.
        while (!task.IsCompleted() && GetEngine().GetClock().GameTime() < start + 60) {
            Frames(1);
        }
        // Rounded to whole seconds, so the few frames a prompt task needs count as 0.
        return std::round(GetEngine().GetClock().GameTime() - start);
    }
    // The names matter: Run looks for "Tasks". The given type name becomes the key of the only
    // child.
    static std::string Tasks(const std::string& task)
    {
        return R"({ "name": "Tasks", "TaskManager": {}, "children": [{ "name": "Task", ")" + task +
               R"(": {} }] })";
    }

    ScriptedAdverts adverts;

private:
    std::size_t _seen = 0;
};

TEST_F(ServicesTest, ASilentConsentServiceHoldsTheStartForFiveSeconds)
{
    Start(Tasks("TaskConsentForm"));
    const std::string asksAll = "raiseAdEventsOnMainThread update loadAndShowIfRequired ";
    EXPECT_EQ(Run(), 0);
    EXPECT_EQ(Asked("consent"), asksAll);
    // The form stays silent from here on, and the task gives up after five seconds although
    // everything before it was answered.
    Recorder().SetAnswer("consent", "loadAndShowIfRequired", "never");
    EXPECT_EQ(Run(), 5);
    EXPECT_EQ(Asked("consent"), asksAll);
    Recorder().SetAnswer("consent", "update", "never");
    EXPECT_EQ(Run(), 5);
    // An error is an answer too, so there is nothing to wait for.
    Recorder().SetAnswer("consent", "update", "no network");
    EXPECT_EQ(Run(), 0);
    // Covers the last two runs. In both the form is not loaded, as the update before it did not
    // succeed.
    EXPECT_EQ(Asked("consent"), "raiseAdEventsOnMainThread update raiseAdEventsOnMainThread update ");
}

TEST_F(ServicesTest, TheStartSignsInByItselfOnlyWhereThatMayWork)
{
    Start(Tasks("TaskAuthenticate"));
    auto& stored = The<StoredSettings>();
    EXPECT_EQ(Run(), 0);
    EXPECT_EQ(Asked("account"), "") << "there is no service";
    // A start without a service does not use up the one attempt, so it can still be made later.
    EXPECT_FALSE(stored.Has(Server::HAS_TRIED_AUTHENTICATION));

    Recorder().SetAnswer("account", "signIn", "never");
    EXPECT_EQ(Run(), 5);
    EXPECT_EQ(Asked("account"), "authenticate ");
    // The silent attempt before counts as the one try, so this start does not ask the service at
    // all.
    EXPECT_EQ(Run(), 0);
    EXPECT_EQ(Asked("account"), "") << "once in the life of a device";

    // A device that was signed in once is tried again despite the earlier attempt, first quietly
    // and then by hand.
    stored.SetInt(Server::HAS_BEEN_AUTHENTICATED, 1);
    Recorder().SetAnswer("account", "signIn", "Cancelled");
    EXPECT_EQ(Run(), 0);
    EXPECT_EQ(Asked("account"), "authenticate manuallyAuthenticate ");
    // The cancelled attempt takes the mark away, which is why it is set again below before the
    // next run.
    EXPECT_EQ(stored.GetInt(Server::HAS_BEEN_AUTHENTICATED), 0);

    stored.SetInt(Server::HAS_BEEN_AUTHENTICATED, 1);
    Recorder().SetAnswer("account", "signIn", "Success");
    Recorder().SetAnswer("account", "user", "g-17");
    EXPECT_EQ(Run(), 0);
    EXPECT_EQ(The<Server::IAuthenticationSystem>().GetUserId(), "g-17");
}

TEST_F(ServicesTest, EachKindOfDeviceSignsInInItsOwnWay)
{
    Start("{}");
    Container& container = GetEngine().GetContainer();
    std::string heard;
    // One callback serves both success and failure, so heard shows in order which of the two was
    // called and with what.
    const Callback<void(const std::string&)> hear([&](const std::string& said) { heard += said + '\n'; });
    Recorder().SetAnswer("account", "user", "g-17");
    const auto phone = container.Make<Server::IOsAuthenticationSystem>();
    for (const char* answer : {"Success", "Cancelled"}) {
        Recorder().SetAnswer("account", "signIn", answer);
        phone->Authenticate(hear, hear);
    }
    EXPECT_EQ(Asked("account"), "manuallyAuthenticate manuallyAuthenticate ");
    // The cancelled second attempt does not clear the mark here, unlike the sign-in at the start
    // of the game in the test above.
    EXPECT_EQ(The<StoredSettings>().GetInt(Server::HAS_BEEN_AUTHENTICATED), 1) << "a failure leaves it";
    container.Make<Server::EditorAuthenticationSystem>()->Authenticate(hear, hear);
    EXPECT_EQ(heard, "g-17\nCancelled\nForce user social is false, so authentication error\n");
}

TEST_F(ServicesTest, TheServersFunnelHasANameInTheSettings)
{
    Consent::FunnelSettings settings;
    settings.funnelNames = {"A", "B"};
    Server::UserModel player;
    const Consent::FunnelSystem funnel(settings, player);
    std::string names;
    // The funnel system is made once and still follows each change, so it reads the player anew
    // every time. Of the numbers -1 to 2 only 0 and 1 have a name; the others give a dash and an
    // empty id.
    for (player.funnel = -1; player.funnel <= 2; ++player.funnel) {
        names += funnel.HasFunnel() ? funnel.FunnelId() : "-" + funnel.FunnelId();
    }
    EXPECT_EQ(names, "-AB-");
}

TEST_F(ServicesTest, TheCampaignIsAskedForUntilItIsKnownOrTheTimeIsUp)
{
    struct Count {
        void OnCall(const Server::CallStartedEvent& event)
        {
            // The comparison counts as 1 or 0, so other calls leave the number as it is.
            calls += event.Call.Command() == "User/ResolveAttribution";
        }
        int calls = 0;
    } count;
    Start(
        R"({ "AppsflyerAttributionInstaller": { "attributionSystem": "." }, "AppsflyerAttributionSystem": {} }, )" +
        Tasks("TaskAppsflyerAttribution"));
    The<IMessageBusGlobalSubscriber>().Subscribe<Server::CallStartedEvent>({&count, &Count::OnCall});
    // Sets the budget, runs the task and then lets another 100 seconds pass, so that attempts made
    // after the task has ended are counted as well. The second argument can add a further member
    // to the player's data.
    const auto callsFor = [&](const char* budget, const char* more) {
        ReadJson(
            fmt::format(
                R"({{ "gameVariables": {{ "try_to_attribute": {{ "id": "try_to_attribute", "type": "long", "value": "{}" }} }} {} }})",
                budget, more),
            The<GameData::GameDynamicModel>());
        count.calls = 0;
        Run();
        Seconds(100);
        return count.calls;
    };
    EXPECT_EQ(callsFor("0", ""), 0);
    EXPECT_EQ(callsFor("30", ""), 1);
    // One second more than 30 makes room for a second attempt; with exactly 30 there is just one.
    EXPECT_EQ(callsFor("31", ""), 2);
    The<Server::UserModel>().Campaign = "spring";
    EXPECT_EQ(callsFor("300", ""), 0);
    // The campaign is unknown again, so in the next check it can only be the three sessions that
    // keep the game from asking.
    The<Server::UserModel>().Campaign = "";
    EXPECT_EQ(callsFor("300", R"(, "statistics": { "NUM_SESSIONS": { "int_value": 3 } })"), 0);
    TakeLog(); // nobody is logged in
}

// ---- notifications

/// Wants the player to know something after so many seconds.
struct ScriptedGenerator : Notifications::LocalPushNotificationGenerator {
    // The base class takes what it needs first, then the clock is filled in for the time of the
    // notification.
    void Inject(Container& container) override
    {
        LocalPushNotificationGenerator::Inject(container);
        container.Fill(_clock);
    }
    std::vector<Notifications::PendingNotification> GenerateNotifications() override
    {
        // The time is the clock's present plus the delay in seconds, read anew on each call, so
        // the test can change both between two rounds.
        return {{"Done", "", "WORKERS_END", *_clock, delay}};
    }
    double delay = 0;
    Clock* _clock = nullptr;
};

TEST_F(ServicesTest, NotificationsComeWhenThePlayerIsAwakeAndGoWhenHeIsBack)
{
    AddTypes<ScriptedGenerator>();
    // The texts must be written before the scene starts, as the notifications name them by key.
    for (const char* key : {"AWAY", "EVENING"}) {
        Write(std::string("texts/NATIVE/") + key + ".json",
              fmt::format(R"({{ "{0}": {{ "ALL": "{0}" }} }})", key));
    }
    Start(R"({ "NotificationsInstaller": { "localPushNotificationApi": "." }, "LocalPushNotificationApi": {
                 "playNotifications": [{ "daysWithoutPlaying": 2, "titleKey": "AWAY", "tickerKey": "AWAY" }],
                 "wakeUpNotifications": [{ "daysFromRegister": 1, "hour": 19, "titleKey": "EVENING", "tickerKey": "EVENING" },
                                         { "daysFromRegister": 0, "hour": 1, "titleKey": "EVENING", "tickerKey": "EVENING" }] } },
             { "name": "Generator", "ScriptedGenerator": {} })");
    auto& generator = Find<ScriptedGenerator>("Generator");
    constexpr std::int64_t midnight = 1'700'006'400'000 - 3'600'000; // of the 15th of November, an hour east
    EXPECT_EQ(Asked("notifications"), "");
    struct Case {
        int hour;
        int delay;
        const char* planned;
    };
    // Leaving at 1:00 with 70 minutes to go gives 2:10, which is moved to 8:10. From 22:00, 59
    // minutes give 22:59, which stays, but 119 give 23:59, which moves to 8:59 the next day.
    // Exactly 8:00 is not moved.
    for (const Case& leaving :
         {Case{1, 70 * 60, "2023-11-15 08:10:00"}, Case{22, 59 * 60, "2023-11-15 22:59:00"},
          Case{22, 119 * 60, "2023-11-16 08:59:00"}, Case{8, 0, "2023-11-15 08:00:00"}}) {
        GetEngine().GetClock().SetUtc(midnight + leaving.hour * 3'600'000, std::chrono::hours(1));
        // In seconds, while the clock takes milliseconds. The player registered one minute after
        // local midnight, so one day later at 19 o'clock is the evening of the 16th, and 1 o'clock
        // on the first day is never planned.
        The<Server::UserModel>().first_session = midnight / 1000 + 60;
        generator.delay = leaving.delay;
        GetEngine().SetFocus(false);
        // Losing the focus twice must not plan anything twice; the same goes for its return below.
        GetEngine().SetFocus(false);
        EXPECT_EQ(Asked("notifications", "time"),
                  fmt::format("schedule 2023-11-17 {:02}:00:00\nschedule 2023-11-16 19:00:00\nschedule {}\n",
                              leaving.hour, leaving.planned));
        GetEngine().SetFocus(true);
        GetEngine().SetFocus(true);
        EXPECT_EQ(Asked("notifications"), "cancelAllScheduled dismissAllDisplayed ");
    }
    // The first 63 characters end inside the day of the date, so the comparison does not depend on
    // the time.
    EXPECT_EQ(generator.GenerateNotifications().front().ToString().substr(0, 63),
              R"({"title":"Done","subTitle":"","tickerText":"","date":"2023-11-1)");
    Recorder().SetAnswer("notifications", "opened", "FREE_CHEST");
    // The focus is already there, yet the opened notification is still picked up and reported by
    // its name.
    GetEngine().SetFocus(true);
    EXPECT_EQ(Asked("gameAnalytics", "name"), "design NOTIFICATION_CLICK:FREE_CHEST\n");
}

TEST_F(ServicesTest, TheServerLearnsThePushTokenOnceForEachVersion)
{
    Start(
        R"({ "NotificationsInstaller": { "localPushNotificationApi": "." }, "LocalPushNotificationApi": {} })");
    auto& stored = The<StoredSettings>();
    Recorder().SetAnswer("push", "token", "t0k3n");
    The<IMessageBusGlobalSubscriber>().Notify(Server::LoginOkEvent());
    EXPECT_EQ(Asked("push"), "token ");
    AwaitAnswers();
    // The token is kept only when the server has taken it, so after a refusal there is none in the
    // settings.
    EXPECT_EQ(stored.GetText("last_token"), "") << "nobody is logged in, so the server refuses it";
    TakeLog();
    The<IMessageBusGlobalSubscriber>().Notify(Server::LoginOkEvent());
    EXPECT_EQ(Asked("push"), "") << "its handlers are there already";
}

TEST_F(ServicesTest, AGameWithoutRemindersStartsThePushMessagesAlone)
{
    Start(
        R"({ "FirebaseInstaller": { "firebaseMessagingController": "." }, "FirebaseMessagingController": {} }, )" +
        Tasks("TaskInitializeFirebase"));
    // With the dependencies missing the task still ends at once. It logs the reason and asks
    // nothing further of the service.
    EXPECT_EQ(Run(), 0);
    EXPECT_EQ(TakeLog(), "Could not resolve all Firebase dependencies: UnavailableMissing\n");
    EXPECT_EQ(Asked("push"), "checkDependencies ");
    Recorder().SetAnswer("push", "checkDependencies", "Available");
    EXPECT_EQ(Run(), 0);
    // The second run checks again and, now that the answer is good, goes on to the analytics
    // settings and the login.
    EXPECT_EQ(Asked("push"),
              "checkDependencies setAnalyticsCollectionEnabled setUserProperty setUserId login ");
}

// ---- support

/// Brings what the test sends.
struct ScriptedPush : Notifications::IPushMessagingService {
    // This future has no result behind it, so nobody may wait for it or read from it.
    std::future<std::string> CheckDependencies() override { return {}; }
    // Holds one handler only; a second one would replace the first. The test calls it directly to
    // play the part of the service.
    void AddTokenHandler(const TokenHandler& handler) override { onToken = handler; }
    void RemoveTokenHandler(const TokenHandler&) override {}
    void AddMessageHandler(const MessageHandler& handler) override { onMessage = handler; }
    void RemoveMessageHandler(const MessageHandler&) override {}
    void SetAnalyticsCollectionEnabled(bool) override {}
    void SetUserProperty(const std::string&, const std::string&) override {}
    void SetUserId(const std::string&) override {}
    void LogLogin() override {}
    TokenHandler onToken;
    MessageHandler onMessage;
};

TEST_F(ServicesTest, TheSupportHearsOfItsOwnMessagesAlone)
{
    Start("{}");
    Recorder().SetAnswer("support", "isThere", "yes");
    // Declared before the container that refers to it, so it is destroyed after it.
    ScriptedPush push;
    Container game(&GetEngine().GetContainer());
    game.Instance<ScriptedPush, Notifications::IPushMessagingService>(push);
    Help::HelpshiftCoreInstaller installer;
    installer.InstallBindings(game);
    auto& support = game.Get<Help::IHelpSystem>();
    EXPECT_EQ(Asked("support"), "install login ");
    push.onToken("t0k3n");
    // The three messages have a capitalised origin, none at all and one in small letters. Just one
    // of them may be passed on.
    push.onMessage({"friend", {{"origin", "Helpshift"}}});
    push.onMessage({"friend", {}});
    push.onMessage({"support", {{"origin", "helpshift"}}});
    EXPECT_EQ(Asked("support"), "registerDeviceToken handlePush ");
    support.ShowConversation();
    game.Get<Help::HelpshiftProvider>().ShowFAQS("wheel");
    // Each way of opening the support installs and logs in again before it shows anything.
    EXPECT_EQ(Asked("support"), "install login showConversation install login showFAQSection ");
}

// ---- review and achievements

TEST_F(ServicesTest, TheStoreIsReadyForAReviewBeforeItIsAskedFor)
{
    Start(R"({ "ReviewModuleInstaller": {} })");
    auto& reviews = The<Review::IReviewSystem>();
    std::string ready;
    const Callback<void(bool)> onReady([&](bool isReady) { ready += isReady ? "yes " : "no "; });
    // Nothing is prepared yet, so this request does not reach the store at all.
    reviews.RequestReview();
    reviews.PrepareReview(onReady);
    // The preparation has failed, which onReady hears as "no", so this request is dropped like the
    // first.
    reviews.RequestReview();
    EXPECT_EQ(Asked("review"), "requestReviewFlow ") << "without a ticket there is no sheet";
    Recorder().SetAnswer("review", "requestReviewFlow", "NoError");
    reviews.PrepareReview(onReady);
    // Now the preparation has succeeded, and the same request opens the sheet.
    reviews.RequestReview();
    EXPECT_EQ(Asked("review"), "requestReviewFlow launchReviewFlow ");
    EXPECT_EQ(ready, "no yes ");
}

TEST_F(ServicesTest, AnAchievementIsUnlockedOnceItsProgressIsComplete)
{
    struct Unlocked {
        void OnUnlocked(const Achievements::AchievementUnlockedEvent& event) { ids += event.Id + ' '; }
        std::string ids;
    } unlocked;
    Start(R"({ "DiAchievementSystemInstallerExampe": {} })");
    auto& achievements = The<Achievements::IAchievementSystem>();
    The<IMessageBus>().Subscribe<Achievements::AchievementUnlockedEvent>({&unlocked, &Unlocked::OnUnlocked});
    EXPECT_FALSE(achievements.Unlock("ACHIEVEMENT_01")) << "nobody is signed in";
    Recorder().SetAnswer("account", "signIn", "Success");
    // Both callbacks are left empty, as only the signed-in state matters for what follows.
    The<Server::IAuthenticationSystem>().Authenticate({}, {});
    // An id that is not in the list is refused even when the player is signed in.
    EXPECT_FALSE(achievements.AddProgress("unknown", 5));
    EXPECT_TRUE(achievements.AddProgress("ACHIEVEMENT_01", 60));
    EXPECT_EQ(achievements.GetProgress("ACHIEVEMENT_01"), 60);
    EXPECT_FALSE(achievements.IsUnlocked("ACHIEVEMENT_01"));
    // The second 60 takes the progress from 60 past the end. That unlocks the achievement without
    // a call to Unlock, and the event is heard once.
    EXPECT_TRUE(achievements.AddProgress("ACHIEVEMENT_01", 60));
    EXPECT_TRUE(achievements.IsUnlocked("ACHIEVEMENT_01"));
    EXPECT_EQ(unlocked.ids, "ACHIEVEMENT_01 ");

    const auto phone = GetEngine().GetContainer().Make<Achievements::iOSAchievementSystem>();
    // This system starts from nothing of its own: 40 is the result although the other one has
    // already unlocked the same achievement.
    EXPECT_TRUE(phone->AddProgress("ACHIEVEMENT_01", 40));
    EXPECT_EQ(phone->GetProgress("ACHIEVEMENT_01"), 40) << "other devices are told the share, not the steps";
}

} // namespace
} // namespace Velmora
