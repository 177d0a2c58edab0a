/*
 * Drives the building system through its public calls while a server runs beside it and answers
 * them. A deed changes the game's own models at once, and the answer arrives some frames later.
 * The main test therefore takes a snapshot with Belongings() before AwaitAnswers() and compares it
 * with one taken afterwards: a difference means that game and server have reckoned differently.
 * Time is moved by hand with Pass(), which sets the clocks of both sides. The other tests send
 * calls past the building system, buy resources with gems, take the server away or let the
 * dispatcher finish what is due.
 */
#include <functional>

#include "data/player/GameDynamicModel.h"
#include "debug/city/City.h"
#include "engine/files/Files.h"
#include "engine/files/Json.h"
#include "server/account/CallUserController.h"
#include "server/account/LoginCalls.h"
#include "server/clock/ServerTimeController.h"
#include "server/profile/ProfilePorts.h"
#include "server/profile/UserModel.h"
#include "server/settings/ErrorCodes.h"
#include "support/CityFiles.h"
#include "support/ServerTest.h"
#include "template/buildings/BuildingCalls.h"
#include "template/buildings/BuildingSystem.h"
#include "template/buildings/BuildingsEventsDispatcher.h"

namespace Velmora::Buildings {
namespace {

using namespace Server::Buildings;
using Server::ErrorCodes;

/// The city's buildings, with its own numbers, against the real server.
class BuildingSystemTest : public ServerTest {
protected:
    // The files are written and the types added before Start(), so that they are there when the
    // server and the installers begin. Init() follows the registration, when there is a player to
    // work for.
    void SetUp() override
    {
        serverFolder = Folder() / "data";
        WriteCityFiles(serverFolder / "server");
        WriteFile(serverFolder / "server/limits.json", R"({ "freeBuildings": true })");
        City::AddCityTypes(GetEngine().GetTypes());
        Start(
            R"({ "DIWarehousesInstaller": {}, "DIBuildingInstaller": {}, "DIBuildingServiceInstaller": {},
                   "DIBuildingsEventsDispatcher": {} })");
        LogIn<Server::CallUserRegister>();
        The<BuildingSystem>().Init();
    }

    // Serves for registering and for logging in again. Each parameter gets its example value, but
    // a player who already has an id keeps it, so that a later login reaches the same account and
    // not the one of the example.
    template <class Login>
    void LogIn()
    {
        const auto call = Create<Login>();
        for (Server::AnyParameter* parameter : call->Parameters()) {
            parameter->SetExample();
        }
        if (!Player().id_user.empty()) {
            call->callParameters.Set("id_user", Player().id_user);
        }
        bool isOver = false;
        call->Call([&](Server::CallBase&) { isOver = true; }, [](Server::CallBase&) { FAIL(); });
        // The answer needs frames to arrive. The limit of 100 keeps a missing answer from hanging
        // the test.
        for (int i = 0; i < 100 && !isOver; ++i) {
            Frames(1);
        }
        The<Server::ServerTimeController>().SetServerReferenceTime(serverTime);
    }
    // Both clocks have to move together. If one stood still, the server would judge a finished
    // building or a collected amount by another time than the game.
    void Pass(std::int32_t seconds)
    {
        serverTime += seconds;
        The<Server::ServerTimeController>().SetServerReferenceTime(serverTime);
    }

    Server::UserModel& Player() { return The<Server::UserModel>(); }
    GameData::GameDynamicModel& Data() { return The<GameData::GameDynamicModel>(); }
    /// All that the deeds change.
    std::string Belongings()
    {
        // Written as JSON, so that one comparison of strings covers everything and a failure
        // prints both states.
        return WriteJson(Data().buildings) + WriteJson(Player().resources) +
               WriteJson(Data().GetMainCharacter()->xp);
    }
    std::int32_t Held(const std::string& resource) { return Player().resources.at(resource).Get(); }
};

// The steps form one story: each starts from what the ones before have left, so a new or moved
// step changes the amounts expected after it. Wood shows it: 400 less 100 for the tavern is 300,
// its next level takes 200, and cancelling that work gives them back.
TEST_F(BuildingSystemTest, GameAndServerDoEveryDeedAlike)
{
    auto& system = The<BuildingSystem>();
    struct Step {
        const char* deed;
        std::function<std::int32_t()> doIt;
        // What the deed returns: an error code or, for the deeds that collect, the amount.
        std::int32_t answer;
        const char* resource;
        // What the player holds of the resource after the deed, not the change.
        std::int32_t held;
        // Time that passes before the deed. The tavern is refused after 10 seconds and finished
        // after 20.
        std::int32_t secondsBefore = 0;
    };
    constexpr std::int32_t done = ErrorCodes::BuildingsNone;
    const std::string main = "MAIN_BUILDING";
    // Collecting after 20 seconds gives 10 gold, and with the boost 10 seconds are enough for the
    // same 10. A whole hour without the boost brings 60, not the 1800 that this rate would make.
    const std::vector<Step> steps{
        {"too early", [&] { return system.Create("t", "TAVERN", true); },
         ErrorCodes::BuildingsMainBuildingMissing, "wood", 400},
        {"the main building", [&] { return system.Create(main, main, true); }, done, "wood", 400},
        {"a tavern", [&] { return system.Create("t", "TAVERN", true); }, done, "wood", 300},
        {"a second one", [&] { return system.Create("t2", "TAVERN", true); },
         ErrorCodes::BuildingsMaxQuantityReached, "wood", 300},
        {"not yet", [&] { return system.FinishBuild("t", true); }, ErrorCodes::BuildingsInvalidOperation,
         "builder", 2, 10},
        {"finished", [&] { return system.FinishBuild("t", true); }, done, "builder", 2, 10},
        {"collected", [&] { return system.CollectResources("t"); }, 10, "gold", 410, 20},
        {"both halves", [&] { return system.ProduceAndCollectResources("t"); }, 60, "gold", 470, 3600},
        {"boosted", [&] { return system.BoostProduction("t"); }, done, "gems", 48},
        {"twice as much", [&] { return system.CollectResources("t"); }, 10, "gold", 480, 10},
        {"a sawmill at once", [&] { return system.CreateInstantly("s", "SAWMILL", true); }, done, "gems", 45},
        {"the town hall grows", [&] { return system.Build(main, 0, true); }, done, "gold", 380},
        {"for gems", [&] { return system.FinishBuildInstantly(main, true); }, done, "gems", 43},
        {"a higher tavern", [&] { return system.Build("t", 0, true); }, done, "wood", 100},
        {"never mind", [&] { return system.CancelBuild("t"); }, done, "wood", 300},
        {"at once", [&] { return system.BuildInstantly("t", 0, true); }, done, "wood", 300},
        {"a store", [&] { return system.Create("x", "STORE", true); }, done, "wood", 200},
        {"no store", [&] { return system.CancelBuild("x"); }, done, "wood", 300},
        {"boosted anew",
         [&] {
             // By now 311 seconds have passed since the first boost: 10 before the last collecting
             // and 301 before this step.
             EXPECT_FALSE(system.UpdateBoostState("t")) << "as the menu asks all the time";
             return system.BoostProduction("t");
         },
         done, "gems", 33, 301},
        {"a gift", [&] { return system.Create("x", "STORE", false); }, done, "wood", 300},
    };
    for (const Step& step : steps) {
        Pass(step.secondsBefore);
        // The answer of the server is not awaited yet, so the returned value and the amount held
        // are the game's own reckoning.
        EXPECT_EQ(step.doIt(), step.answer) << step.deed;
        EXPECT_EQ(Held(step.resource), step.held) << step.deed;
        const std::string foreseen = Belongings();
        AwaitAnswers();
        EXPECT_EQ(Belongings(), foreseen) << step.deed;
    }
    // The main building, t, s and the x that was a gift. The refused t2 and the cancelled first x
    // have left nothing behind.
    EXPECT_EQ(system.buildings.size(), 4u);
    const std::string foreseen = Belongings();
    // Emptied first, so that the buildings compared below come from the answer to the login and
    // not from what the game still held.
    Data() = GameData::GameDynamicModel();
    LogIn<Server::CallUserLogin>();
    EXPECT_EQ(Belongings(), foreseen) << "the server has kept all of it";
}

// Three deeds are sent without waiting, so the answer to the first was made before the server knew
// of the others. The belongings must not fall back to such an earlier state in any of the 60
// frames.
TEST_F(BuildingSystemTest, QuickPlayIsNotDisturbedAndTheGameBeginsAnewWhenTheServerIsGone)
{
    struct Listener : Tracked {
        void OnSyncError(const Server::SyncErrorEvent&) { ++count; }
        int count = 0;
    } listener;
    The<IMessageBus>().Subscribe<Server::SyncErrorEvent>({&listener, &Listener::OnSyncError});
    auto& system = The<BuildingSystem>();
    system.Create("MAIN_BUILDING", "MAIN_BUILDING", true);
    system.Create("t", "TAVERN", true);
    system.Create("s", "SAWMILL", true);
    const std::string foreseen = Belongings();
    for (int i = 0; i < 60; ++i) {
        Frames(1);
        ASSERT_EQ(Belongings(), foreseen) << "an older answer knows less";
    }
    AwaitAnswers();
    EXPECT_EQ(listener.count, 0);
    server.reset();
    // Nobody answers any more, but the deed still returns BuildingsNone, because the game decides
    // by itself and does not wait.
    EXPECT_EQ(system.CreateInstantly("x", "STORE", true), ErrorCodes::BuildingsNone);
    system.BoostProduction("t");
    AwaitAnswers();
    // Two deeds went unanswered, yet they raise a single event between them.
    EXPECT_EQ(listener.count, 1);
    TakeLog();
}

// The calls are made and sent by hand, past the checks of BuildingSystem, so that the codes seen
// here are the server's own.
TEST_F(BuildingSystemTest, TheServerRefusesWhatAChangedGameAsksFor)
{
    auto& system = The<BuildingSystem>();
    system.Create("MAIN_BUILDING", "MAIN_BUILDING", true);
    system.Create("t", "TAVERN", true);
    system.Create("s", "SAWMILL", true);
    AwaitAnswers();
    const auto ask = [&](const std::shared_ptr<CallBuildingsBase>& call, const std::string& id,
                         std::int32_t time) {
        call->Id = id;
        call->Time = time;
        // Set by one of the two callbacks. Both hold a reference to this local variable, so the
        // answers have to be awaited before the lambda returns.
        std::int32_t code = 0;
        call->Call([&](Server::CallBase&) { code = ErrorCodes::BuildingsNone; },
                   [&](Server::CallBase& failed) { code = failed.errorCode; });
        AwaitAnswers();
        return code;
    };
    const std::string before = Belongings();
    // The tavern needs no more than 20 seconds, so an hour would be plenty. It is the time itself
    // that is refused.
    EXPECT_EQ(ask(Create<CallFinishLevelUp>(), "t", serverTime + 3600), ErrorCodes::BuildingsInvalidOperation)
        << "its clock runs ahead";
    EXPECT_EQ(ask(Create<CallLevelUp>(), "somebodyElses", serverTime),
              ErrorCodes::BuildingsInvalidInstanceId);
    const auto tower = Create<CallCreate>();
    tower->StaticId = "TOWER";
    EXPECT_EQ(ask(tower, "tower", serverTime), ErrorCodes::BuildingsInvalidTemplateId);
    const auto store = Create<CallCreate>();
    store->StaticId = "STORE";
    EXPECT_EQ(ask(store, "store", serverTime), ErrorCodes::BuildingsWorkerNotAvailable)
        << "both builders are at work";
    // Logging in again fetches the server's state, which shows that the four refused calls have
    // changed nothing there.
    LogIn<Server::CallUserLogin>();
    EXPECT_EQ(Belongings(), before);
}

// Each answer adds a word or a code to heard, so the final text proves the order as well as the
// outcome: the conversion and the first filling succeed, the second filling with wood is refused
// with 905 and the one with stone with 902.
TEST_F(BuildingSystemTest, GemsBuyWoodAndFillTheWarehouse)
{
    auto& account = The<Server::CallUserController>();
    std::string heard;
    const Server::CallUserController::Completed good([&] { heard += "good "; });
    const Server::CallUserController::Refused bad([&](int code) { heard += std::to_string(code) + ' '; });
    account.ConvertResource("wood", 100, good, bad);
    AwaitAnswers();
    EXPECT_EQ(Held("wood"), 500);
    EXPECT_EQ(Held("gems"), 48);
    for (const char* resource : {"wood", "wood", "stone"}) {
        account.FillWarehouse(resource, good, bad);
        AwaitAnswers();
    }
    EXPECT_EQ(Held("wood"), 2000);
    // The price of filling is not pinned to a number. It is enough that gems were spent.
    EXPECT_LT(Held("gems"), 48);
    EXPECT_EQ(heard, "good good 905 902 ");
    TakeLog();
}

// FinishBuild() is not called here: the dispatcher has to notice by itself that the tavern is due.
TEST_F(BuildingSystemTest, WhatIsDueIsFinishedWithoutAnyMenu)
{
    struct Listener : Tracked {
        void OnCreated(const BuildingCreatedEvent& event) { heard += "new " + event.building->Id() + " "; }
        void OnFinished(const BuildingFinishedEvent& event) { heard += "done " + event.building->Id() + " "; }
        std::string heard;
    } listener;
    auto& bus = The<IMessageBus>();
    bus.Subscribe<BuildingCreatedEvent>({&listener, &Listener::OnCreated});
    bus.Subscribe<BuildingFinishedEvent>({&listener, &Listener::OnFinished});
    auto& system = The<BuildingSystem>();
    system.Create("MAIN_BUILDING", "MAIN_BUILDING", true);
    system.Create("t", "TAVERN", true);
    // Enough for the tavern, so it is already due while the dispatcher is still off.
    Pass(20);
    Seconds(3);
    EXPECT_EQ(listener.heard, "") << "nobody has switched it on";
    The<BuildingsEventsDispatcher>().Enable();
    Seconds(5);
    // Both buildings were created before Enable(), yet they are announced after it, and the tavern
    // is reported as new before it is reported as done.
    EXPECT_EQ(listener.heard, "new MAIN_BUILDING new t done t ");
    // Finishing the first construction leads to level 0, not 1.
    EXPECT_EQ(Data().buildings.Find("t")->level, 0);
    AwaitAnswers();
}

} // namespace
} // namespace Velmora::Buildings
