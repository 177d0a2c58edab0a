#include <algorithm>

#include "economy/workers/WorkersPorts.h"
#include "engine/base/Clock.h"
#include "engine/files/Files.h"
#include "engine/files/StoredSettings.h"
#include "engine/scene/Scenes.h"
#include "server/account/AuthenticationPorts.h"
#include "server/profile/UserModel.h"
#include "support/GameTest.h"
#include "telemetry/recorder/ServiceRecorder.h"
#include "world/obstacles/ObstaclesPorts.h"
#include "world/obstacles/ObstaclesUseCases.h"

namespace Velmora {
namespace {

/// The whole game on a device with services of its own.
class ServicesOfTheDeviceTest : public GameTest {
protected:
    /// The lines of an operation since the last call.
    std::vector<JsonObject> Take(const std::string& service, const std::string& operation)
    {
        std::vector<JsonObject> found;
        const auto& lines = Get<Telemetry::ServiceRecorder>().Lines();
        for (; _seen < lines.size(); ++_seen) {
            const JsonObject asked = JsonObject::Parse(lines[_seen]);
            if (asked.Get<std::string>("service") == service &&
                asked.Get<std::string>("operation") == operation) {
                found.push_back(JsonObject::Parse(asked.Members().at("arguments")));
            }
        }
        return found;
    }

private:
    std::size_t _seen = 0;
};

TEST_F(ServicesOfTheDeviceTest, OneTouchSignsInAndTheNextStartKnowsIt)
{
    Start();
    player->Tap("SettingsButton");
    player->Wait(0.5);
    EXPECT_FALSE(engine->GetScenes().Find("GameCenterSwitch"));
    EXPECT_FALSE(engine->GetScenes().Find("SupportButton"));

    WriteFile(folder.Path() / "services.json",
              R"({ "account/signIn": "Success", "account/user": "g-17", "support/isThere": "yes" })");
    Get<StoredSettings>().SetInt("HasTriedAuthentication", 1); // at the first start, and he did not want to
    Start();
    EXPECT_FALSE(Get<Server::UserModel>().IsUserModelLinked());
    player->Tap("SettingsButton");
    player->Wait(0.5);
    player->Tap("GameCenterSwitch");
    player->Wait(2);
    EXPECT_EQ(Get<Server::UserModel>().social_network_data["GooglePlay"].id, "g-17");
    player->Tap("SupportButton");
    EXPECT_EQ(Take("support", "showFAQs").size(), 1u);

    Start();
    EXPECT_TRUE(Get<Server::IAuthenticationSystem>().IsAuthenticated());
    EXPECT_TRUE(Get<Server::UserModel>().IsUserModelLinked());
}

TEST_F(ServicesOfTheDeviceTest, ThePlayerHearsWhenHisWorkersAreDoneButNotByNight)
{
    Start();
    Clock& clock = engine->GetClock();
    clock.SetUtc(1'700'000'000'000, std::chrono::seconds(0)); // 22:13
    player->Wait(0.1);
    auto& obstacles = Get<Obstacles::IObstaclesSystem>();
    Workers::IWorkerController* worker = Get<Workers::IWorkersSystem>().CreateWorkerWithLevel(1, {0, 4});
    const Obstacles::ObstacleStaticModel& bricks = *obstacles.Find("OBSTACLE_2_6")->Model().StaticModel;
    const auto anHour = std::upper_bound(bricks.HealthByLevel.begin(), bricks.HealthByLevel.end(),
                                         3600 * worker->Model().DPS());
    const int level = static_cast<int>(anHour - bricks.HealthByLevel.begin()) + 1;
    const std::string obstacle = obstacles.CreateObstacleController(bricks.Id, level, {1, 4}).Model().Id;
    worker->SetWorkingOn(obstacle);
    EXPECT_GT(Get<Obstacles::ObstaclesUseCases>().GetTimeLeft(obstacle), 3600);
    const auto timeOfEnd = [&] {
        Take("notifications", "cancelAllScheduled");
        player->Pause(10);
        std::string time;
        for (const JsonObject& planned : Take("notifications", "schedule")) {
            const bool isOfWorkers =
                planned.Get<std::string>("data").find("WORKERS_END") != std::string::npos;
            time += isOfWorkers ? planned.Get<std::string>("time") : "";
        }
        return time;
    };
    const std::string time = timeOfEnd();
    EXPECT_EQ(time.substr(0, 13), "2023-11-15 08") << time;
    player->Tap("SettingsButton");
    player->Wait(0.5);
    player->Tap("NotificationsSwitch");
    EXPECT_EQ(timeOfEnd(), "");
}

} // namespace
} // namespace Velmora
