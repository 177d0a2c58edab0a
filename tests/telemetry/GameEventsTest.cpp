/*
 * Puts player events into the queue and checks how they are merged, carried by server calls,
 * stored and restored. Begin starts the scene, switches the system on through a game variable,
 * sets the session and only then hands over the data provider. Told shows what is waiting as short
 * lines, while Call makes a real call and shows what it took along. Answers come in only with
 * AwaitAnswers, so a test can act while events are still travelling.
 */
#include <fmt/format.h>
#include <fmt/ranges.h>

#include "data/player/GameDynamicModel.h"
#include "engine/files/StoredSettings.h"
#include "server/calls/CallEcho.h"
#include "server/calls/WebCallPorts.h"
#include "support/ServerTest.h"
#include "telemetry/gameevents/BiGameEventInstaller.h"
#include "telemetry/gameevents/BiGameEventModel.h"
#include "telemetry/gameevents/BiGameEventPorts.h"

namespace Velmora::GameEvents {
namespace {

/// A game that always stands the same, unless the test moves it on.
struct Standing : IBiGameEventModelProvider {
    std::string GetCurrentGoal() override { return goal; }
    std::vector<std::string> GetCurrentSubGoals() override { return {"HOMES_2"}; }
    bool GetNoAds() override { return false; }
    std::int32_t GetAdsViewed() override { return 3; }
    std::vector<std::string> GetPlayerTags() override { return {"default"}; }
    std::int32_t GetVariant() override { return 0; }
    OrderedMap<double> GetCurrentResources() override { return {{"money", 7}}; }
    // The goal is read at the moment an event is made, so a test that changes goal affects later
    // events only.
    BiGameEventModel CreateEventModelBase() override
    {
        BiGameEventModel event;
        event.current_goal = goal;
        event.current_subgoals = GetCurrentSubGoals();
        event.current_resources = GetCurrentResources();
        return event;
    }
    bool ShouldStoreUniqueEvent(const std::string&) override { return true; }

    std::string goal = "FLOOR_1";
};

class GameEventsTest : public ServerTest {
protected:
    // The queue was given a pointer to standing, so the engine closes before the members go.
    ~GameEventsTest() override { CloseEngine(); }

    // The default has capitals and blanks around it on purpose: the switch must still count as on.
    // In the format text below, doubled braces stand for single ones.
    void Begin(const char* isActive = " TRUE ")
    {
        AddGameEventsTypes(GetEngine().GetTypes());
        Start(R"({ "BiGameEventModuleInstaller": {}, "BiGameEventGameSystem": {} })");
        ReadJson(fmt::format(R"({{ "gameVariables": {{ "BI_GAME_EVENT_SYSTEM_ACTIVE":
                     {{ "type": "string", "value": "{}" }} }} }})",
                             isActive),
                 The<GameData::GameDynamicModel>());
        The<Server::CoreServerSettings>().SetSession("first");
        Queue().SetDataProvider(&standing);
    }
    IBiGameEventSystem& Queue() { return The<IBiGameEventSystem>(); }
    IBiGameEvents& Player() { return The<IBiGameEvents>(); }
    void Earn(double amount, const std::string& context = "COIN")
    {
        Player().EnqueueResourceEvent(eResourceEventType::EARN, amount, "money", {context});
    }
    /// What the next call would bring, such as "earn 7 money,COIN".
    std::vector<std::string> Told() { return Told(Queue().SerializedEvents()); }
    // Writes the name, the values and the parameters, with a blank between the groups. An event
    // that has neither values nor parameters therefore ends in two blanks, as "goal_reached  "
    // does.
    static std::vector<std::string> Told(const std::string& list)
    {
        std::vector<BiGameEventModel> events;
        ReadJson(list, events);
        std::vector<std::string> lines;
        for (const BiGameEventModel& event : events) {
            std::vector<std::string> parameters;
            for (const auto& parameter : event.event_params) {
                parameters.push_back(parameter.value_or("null"));
            }
            lines.push_back(fmt::format("{} {} {}", event.event_name, fmt::join(event.event_values, ","),
                                        fmt::join(parameters, ",")));
        }
        return lines;
    }
    /// A call that the server takes or refuses. Says what it brings along.
    std::optional<std::vector<std::string>> Call(bool isGood)
    {
        const auto echo = Create<Server::CallEcho>();
        if (isGood) {
            echo->voice = "hello";
        }
        echo->Call();
        // No value means that the call carried no events at all, which is not the same as an empty
        // list.
        if (!echo->callParameters.Has("analytics_events")) {
            return std::nullopt;
        }
        return Told(echo->callParameters.Get<std::string>("analytics_events"));
    }

    using Lines = std::vector<std::string>;
    Standing standing;
};

TEST_F(GameEventsTest, AddsUpWhatDiffersInItsNumbersAlone)
{
    Begin();
    Earn(120);
    // Same kind, resource and context as the line before, so the two become one event of 120 + 130
    // = 250. The gift below has another context and stays apart.
    Earn(130);
    Earn(5, "GIFT");
    Player().EnqueueResourceEvent(eResourceEventType::SINK, 1, "money", {"COIN", "SHOP"});
    Player().EnqueueMultipleObjectiveEvent("JUMP", {10, 20}, {"high"});
    // Values are added place by place, and the first event sets how many places there are: 10 + 1
    // + 1 = 12 and 20 + 2 = 22, while the 3 has no place and is dropped.
    Player().EnqueueMultipleObjectiveEvent("JUMP", {1, 2, 3}, {"high"});
    Player().EnqueueMultipleObjectiveEvent("JUMP", {1}, {"high"});
    Player().EnqueueGoalEvent();
    // Goal events have no numbers to add up, so both stay in the list.
    Player().EnqueueGoalEvent();
    standing.goal = "FLOOR_2";
    // The goal has changed since the first earnings, so this starts an event of its own although
    // its name and parameters are the same.
    Earn(1);
    const Lines wanted{"earn 250 money,COIN",    "earn 5 money,GIFT",
                       "sink 1 money,COIN,SHOP", "multiple_objective 12,22 JUMP,high",
                       "goal_reached  ",         "goal_reached  ",
                       "earn 1 money,COIN"};
    EXPECT_EQ(Told(), wanted);
}

TEST_F(GameEventsTest, TravelUntilTheyHaveArrived)
{
    Begin();
    for (int i = 0; i < 30; ++i) {
        // A context of its own for each number keeps the 30 events from merging. One call takes 25
        // of them, and 25 to 29 stay behind.
        Earn(i, std::to_string(i));
    }
    const auto first = Call(false);
    ASSERT_TRUE(first);
    EXPECT_EQ(first->size(), 25u);
    EXPECT_FALSE(Call(true)) << "one call at a time carries them";
    // Event 0 is with the server, so this becomes a new event at the end of the queue. Event 29 is
    // still waiting and grows to 29 + 100 = 129.
    Earn(100, "0");  // on its way already: it would go with the old one
    Earn(100, "29"); // still at home
    AwaitAnswers();
    // After a refusal the next call brings the same 25 in the same order, without the 100 earned
    // in between.
    EXPECT_EQ(Call(true), first) << "the server has refused them";
    AwaitAnswers();
    const Lines rest{"earn 25 money,25", "earn 26 money,26",  "earn 27 money,27",
                     "earn 28 money,28", "earn 129 money,29", "earn 100 money,0"};
    EXPECT_EQ(Told(), rest);

    // Whoever leaves the game while they travel hears no answer any more.
    Call(true);
    The<Server::IWebCallEngine>().Stop();
    // The stopped engine lets go of the call that carried these six, so they are free to travel
    // again with this one.
    EXPECT_EQ(Call(true), rest);
    AwaitAnswers();
    EXPECT_EQ(Told(), Lines{});
}

TEST_F(GameEventsTest, OutliveTheGame)
{
    Begin();
    Engine& engine = GetEngine();
    engine.GetClock().Skip(100);
    Frames(1);
    // The time is noted before the focus goes. Neither the hour of pause nor the 50 seconds after
    // it may show up in the restored times.
    const double played = std::round(engine.GetClock().RealTime());
    engine.SetFocus(false); // notes and stores the time
    engine.Pause();
    engine.GetClock().Skip(3600);
    engine.Resume();
    engine.SetFocus(true);
    engine.GetClock().Skip(50);
    Frames(1);
    Earn(5);
    // Dispose keeps the event just earned for the next run, but the queue itself tells nothing
    // from here on.
    Queue().Dispose(); // the end, without a word before
    EXPECT_EQ(Told(), Lines{});

    The<Server::CoreServerSettings>().SetSession("second");
    Queue().Initialize();
    Queue().SetDataProvider(&standing);
    Earn(5);
    Lines told = Told();
    ASSERT_EQ(told.size(), 4u);
    EXPECT_TRUE(told[0].starts_with(fmt::format("ingoal_time {}", played))) << told[0];
    // The stored time keeps the session in which it was measured, although the session is "second"
    // by now.
    EXPECT_TRUE(told[0].ends_with(" FLOOR_1,HOMES_2,first")) << told[0];
    EXPECT_EQ(told[1], "earn 5 money,COIN");
    // The restored event and the new one are alike but are not added up to 10.
    EXPECT_EQ(told[2], "earn 5 money,COIN") << "the server may have the older one already";
    EXPECT_TRUE(told[3].starts_with(fmt::format("playtime {}", played)) && told[3].ends_with(" first"))
        << told[3];

    // What has arrived does not come back, even if the next run is killed.
    Call(true);
    // Saved while the four events are still travelling. Once the answer is there, the store must
    // be empty without another save.
    Queue().SaveData();
    AwaitAnswers();
    EXPECT_EQ(The<StoredSettings>().GetText("BI_GAME_EVENT_PERSISTENCE"),
              R"({"eventModels":[],"sessionEventModels":[]})");
}

TEST_F(GameEventsTest, SayNothingUnlessTheServerWants)
{
    // This word does not switch the system on, so the event is neither queued nor written to the
    // store on Dispose.
    Begin("yes");
    Earn(5);
    EXPECT_EQ(Queue().SerializedEvents(), "");
    Queue().Dispose();
    EXPECT_FALSE(The<StoredSettings>().Has("BI_GAME_EVENT_PERSISTENCE"));
}

} // namespace
} // namespace Velmora::GameEvents
