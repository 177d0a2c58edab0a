/*
 * Checks what a call carries and whom it tells of its end. OneEvent stands in for the system that
 * records what the player did, and the calls themselves drive its flags: isSending is raised when
 * the record is sent and lowered by the answer, and the record is dropped once a call has
 * succeeded. The other tests change the class that Create returns through a nested container, or
 * feed replies to ReadReply and ProcessResult by hand.
 */
#include "kernel/scenes/KernelSettings.h"
#include "server/calls/CallEcho.h"
#include "server/calls/WebCallPorts.h"
#include "support/ServerTest.h"
#include "telemetry/gameevents/BiGameEventModel.h"
#include "telemetry/gameevents/BiGameEventPorts.h"

namespace Velmora::Server {
namespace {

/// One record of what the player did, until it has arrived.
struct OneEvent : GameEvents::IBiGameEventSystem, GameEvents::IBiGameEventModelProvider {
    bool SystemActive() const override { return isActive; }
    std::string SerializedEvents() override { return isKept ? R"([{"event_name":"playtime"}])" : ""; }
    GameEvents::IBiGameEventModelProvider* DataProvider() override { return this; }
    bool SendingEvents() const override { return isSending; }
    void SetSendingFlag(bool flag) override { isSending = flag; }
    void MarkEventsAsSending() override {}
    void CleanEvents() override { isKept = false; }
    void EnableAutoSend() override {}
    void DisableAutoSend() override {}
    void Initialize() override {}
    void Dispose() override {}
    void SetDataProvider(GameEvents::IBiGameEventModelProvider*) override {}
    void PrintAllData() override {}
    void EnqueueEvent(const GameEvents::BiGameEventModel&) override {}
    void EnqueueSessionEvent(const GameEvents::BiGameEventModel&) override {}
    void Tick(float) override {}
    void SaveData() override {}
    void ForceSendEvents() override {}

    std::string GetCurrentGoal() override { return "FLOOR_3"; }
    std::vector<std::string> GetCurrentSubGoals() override { return {"a"}; }
    bool GetNoAds() override { return false; }
    std::int32_t GetAdsViewed() override { return 2; }
    std::int32_t GetVariant() override { return 1; }
    OrderedMap<double> GetCurrentResources() override { return {{"gems", 50}}; }
    std::vector<std::string> GetPlayerTags() override { return {}; }
    GameEvents::BiGameEventModel CreateEventModelBase() override { return {}; }
    bool ShouldStoreUniqueEvent(const std::string&) override { return true; }

    bool isActive = true;
    bool isKept = true;
    // Keeps a second call from carrying the same record while the first is under way.
    bool isSending = false;
};

// Adds nothing but a type of its own, by which dynamic_pointer_cast can tell it from CallEcho.
struct LoudEcho : CallEcho {};

class CallBaseTest : public ServerTest {
protected:
    // Closes the engine before events is destroyed, since its container holds that very object.
    ~CallBaseTest() override { CloseEngine(); }
    void StartWithEvents()
    {
        GetEngine().GetContainer().Instance<OneEvent, GameEvents::IBiGameEventSystem>(events);
        Start();
    }
    /// The parameters that each call has after its own and the common ones.
    std::string Echo(const char* voice)
    {
        const auto echo = Create<CallEcho>();
        if (voice) {
            echo->voice = voice;
        }
        echo->Call();
        std::string names;
        // The names are there as soon as Call returns, so the answer is still outstanding when
        // this method ends.
        for (const auto& [name, value] : echo->callParameters.Members()) {
            names += name + ' ';
        }
        const std::size_t common = names.find("time_zone_diff ");
        // Skips the 14 characters of time_zone_diff, the last common parameter, and the space
        // behind it.
        return names.substr(common + 15);
    }

    OneEvent events;
};

TEST_F(CallBaseTest, OneCallAtATimeCarriesWhatThePlayerDidUntilItHasArrived)
{
    const std::string standing = "current_goal current_subgoals ads_viewed noads current_resources variant ";
    StartWithEvents();
    // Without a voice the server refuses the call. That lowers isSending but keeps the record, so
    // the third call carries it again, and its success drops it.
    EXPECT_EQ(Echo(nullptr), "analytics_events " + standing);
    EXPECT_EQ(Echo("hello"), standing) << "the first is still on its way";
    AwaitAnswers();
    EXPECT_FALSE(events.isSending);
    EXPECT_TRUE(events.isKept) << "the server has refused the first call";
    EXPECT_EQ(Echo("hello"), "analytics_events " + standing);
    AwaitAnswers();
    EXPECT_FALSE(events.isKept);
    events.isActive = false;
    EXPECT_EQ(Echo("hello"), "");
}

TEST_F(CallBaseTest, IsOfTheClassThatTheNewestLivingContainerOffers)
{
    Start();
    // LoudEcho has no creator in the engine's container; it can come only in place of CallEcho.
    EXPECT_EQ(Create<LoudEcho>(), nullptr);
    EXPECT_TRUE(
        TakeLog().starts_with("CallFactory::Create doesn't contains definition for Velmora::Server::"));
    const auto isLoud = [this] { return std::dynamic_pointer_cast<LoudEcho>(Create<CallEcho>()) != nullptr; };
    EXPECT_FALSE(isLoud());
    {
        Container scene(&GetEngine().GetContainer());
        scene.Build([&] { scene.SingleAtOnce<CallFactoryOverwrite<CallEcho, LoudEcho>>(); });
        EXPECT_TRUE(isLoud());
        // The overwrite goes with its container, so the next Create finds the plain class again.
        scene.Dispose();
    }
    EXPECT_FALSE(isLoud());
}

TEST_F(CallBaseTest, HidesARefusedSessionOnlyWhenTheGameWantsIt)
{
    struct Watcher : IServerCallEventsListener {
        void OnServerCallStart(CallBase& call) override { seen += call.Command() + ' '; }
        void OnServerCallFinished(CallBase&, bool hasSucceed) override
        {
            seen += hasSucceed ? "ok " : "failed ";
        }
        std::string seen;
    } watcher;
    GetEngine().GetContainer().Instance<Watcher, IServerCallEventsListener>(watcher);
    Start();
    int failures = 0;
    for (const bool isBlocked : {true, false}) {
        The<KernelSettings>().blockCallOnInvalidSession = isBlocked;
        const auto echo = Create<CallEcho>();
        echo->Call({}, [&](CallEcho&) { ++failures; });
        // The reply is played by hand, and Stop then ends the real request, so that the server's
        // own answer does not mix in.
        echo->ReadReply(R"({"result":2,"errorCode":101})");
        echo->ProcessResult();
        // A hidden refusal reaches neither the failure callback nor the listener: the first round
        // adds only "echo " to seen, the second "echo failed ", and the last call "echo ok ".
        EXPECT_EQ(failures, isBlocked ? 0 : 1);
        The<IWebCallEngine>().Stop();
    }
    const auto echo = Create<CallEcho>();
    echo->Call();
    echo->ReadReply(R"({"result":1})");
    echo->ProcessResult();
    The<IWebCallEngine>().Stop();
    EXPECT_EQ(watcher.seen, "echo echo failed echo ok ");
    TakeLog();
}

} // namespace
} // namespace Velmora::Server
