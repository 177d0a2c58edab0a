#include <algorithm>
#include <filesystem>
#include <optional>
#include <vector>

#include "data/save/SavePorts.h"
#include "economy/generators/GeneratorsPorts.h"
#include "economy/workers/WorkersPorts.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/drawing/Screen.h"
#include "engine/scene/Scenes.h"
#include "play/RoadWalker.h"
#include "support/GameTest.h"
#include "world/crane/CranePorts.h"
#include "world/elementmenus/ElementMenuPorts.h"
#include "world/levels/LevelsPorts.h"
#include "world/levels/LevelsUseCases.h"
#include "world/obstacles/ObstaclesPorts.h"
#include "world/persistence/SavePersistentModel.h"

namespace Velmora {
namespace {

using State = Obstacles::ObstacleState;

/// From the first box to the next building. It says when each milestone is reached, and leaves pictures of
/// them in build/road for somebody to look at.
class WholeRoadTest : public GameTest {
protected:
    int Count(eObstacleType type, State state)
    {
        const auto& obstacles = Get<Obstacles::IObstaclesSystem>().Obstacles();
        return static_cast<int>(std::count_if(obstacles.begin(), obstacles.end(), [&](const auto* obstacle) {
            return obstacle->Model().StaticModel->Type == type && obstacle->Model().State == state;
        }));
    }
    void Reach(const std::string& milestone, double seconds, const std::function<bool()>& condition)
    {
        RoadWalker(*engine, Building()).PlayUntil(condition, seconds, milestone);
        const int time = static_cast<int>(engine->GetClock().PreciseGameTime());
        std::printf("%2d:%02d %s\n", time / 60, time % 60, milestone.c_str());
        TakePictures(milestone);
        // As if the game had been killed now.
        Copy(folder.Path(), copies.Path() / milestone);
    }
    void TakePictures(const std::string& milestone)
    {
        const std::filesystem::path pictures = VELMORA_ASSETS "/../road";
        std::filesystem::create_directories(pictures);
        for (const Vec2Int size : {Vec2Int{1536, 2048}, Vec2Int{1080, 1920}}) {
            engine->GetScreen().Resize(size);
            engine->Draw();
            player->Wait(0.1);
            const std::string name = milestone + "_" + std::to_string(size.x) + ".png";
            player->TakePicture((pictures / name).string());
        }
    }
    /// As if the game had been killed right after it was written.
    void KeepSave()
    {
        CheckLastSave();
        Copy(folder.Path(), copies.Path() / std::to_string(saves++));
    }
    /// In every single save, what was given out is marked so.
    void CheckLastSave()
    {
        const auto* saved =
            dynamic_cast<Save::SavePersistentModel*>(Get<Save::ISaveService>().GetLastSerializedModel());
        if (!saved) {
            return;
        }
        for (const Generators::GeneratorSaveModel& generator : saved->levels.generators.models) {
            const std::string front = "OBSTACLE" + generator.id.substr(generator.id.find('_'));
            for (const Obstacles::ObstacleSaveModel& obstacle : saved->levels.obstacles.models) {
                if (obstacle.id == front) {
                    EXPECT_EQ(generator.level > 0, obstacle.state == State::Destroyed) << front;
                }
            }
        }
    }
    /// Without the server's memory: its copy of the save would be the newer one.
    static void Copy(const std::filesystem::path& from, const std::filesystem::path& to)
    {
        for (const char* part : {"Save", "private"}) {
            std::filesystem::create_directories(to);
            std::filesystem::copy(from / part, to / part, std::filesystem::copy_options::recursive);
        }
    }
    void GoBackTo(const std::string& milestone)
    {
        Stop();
        for (const auto& part : std::filesystem::directory_iterator(folder.Path())) {
            std::filesystem::remove_all(part);
        }
        Copy(copies.Path() / milestone, folder.Path());
        Start();
        if (engine->GetScenes().Find("ClaimRentButton")) {
            player->Tap("ClaimRentButton"); // a slow machine took more than a minute since then
            player->Wait(1);
        }
    }

    /// However often it is asked for.
    void ExpectNothingIsGivenTwice()
    {
        const auto levels = [this] {
            std::vector<int> all;
            for (const auto* generator : Get<Generators::IGeneratorsSystem>().Generators()) {
                all.push_back(generator->Model().Level);
            }
            return all;
        };
        const std::vector<int> before = levels();
        const Vec2Int crane = Get<Cranes::ICranesSystem>().Crane()->GridPosition();
        for (const auto* obstacle : std::vector(Get<Obstacles::IObstaclesSystem>().Obstacles())) {
            if (obstacle->Model().StaticModel->Type != eObstacleType::BASIC &&
                obstacle->Model().IsDestroyed()) {
                Get<ElementMenus::IElementMenuService>().OnClaimButtonClicked(obstacle->Model().Id);
            }
        }
        EXPECT_EQ(levels(), before);
        EXPECT_EQ(Get<Cranes::ICranesSystem>().Crane()->GridPosition(), crane);
    }

    const TemporaryFolder copies;
    int saves = 0;
};

TEST_F(WholeRoadTest, LeadsToTheNextBuildingInTimeAndGoesOnFromEachMilestone)
{
    const auto isGone = [this](eObstacleType type) {
        return [this, type] { return Count(type, State::Destroyed) > 0; };
    };
    Start();
    std::optional<Log::Listening> listening([this](LogLevel, const std::string& message) {
        if (message.starts_with("#Save# Saved save data to local")) {
            KeepSave();
        }
    });
    Reach("first obstacle", 40, isGone(eObstacleType::BASIC));
    Reach("first merge", 60, [&] {
        const auto& workers = Get<Workers::IWorkersSystem>().Workers();
        return std::any_of(workers.begin(), workers.end(),
                           [](const auto* worker) { return worker->Model().Level > 1; });
    });
    Reach("apartment", 180, isGone(eObstacleType::APARTMENT));
    Reach("checkpoint", 240, isGone(eObstacleType::CHECKPOINT));
    Reach("second building", 600, [&] {
        return Get<Levels::ILevelsSystem>().Model().CurrentLevel == 2 &&
               !Get<Levels::LevelsUseCases>().IsTransitioningToNextLevel();
    });
    listening.reset();

    const std::pair<const char*, int> claims[] = {
        {"apartment", 1}, {"checkpoint", 2}, {"second building", 0}};
    for (const auto& [milestone, claimed] : claims) {
        GoBackTo(milestone);
        EXPECT_EQ(Count(eObstacleType::APARTMENT, State::Destroyed) +
                      Count(eObstacleType::CHECKPOINT, State::Destroyed),
                  claimed);
        const int fallen = Count(eObstacleType::BASIC, State::Destroyed);
        RoadWalker(*engine, Building())
            .PlayUntil([&] { return Count(eObstacleType::BASIC, State::Destroyed) > fallen; }, 120,
                       "the next fall");
    }
    // To start from all of them would take a minute.
    for (int save = 0; save < saves; save += 8) {
        SCOPED_TRACE(save);
        GoBackTo(std::to_string(save));
        ExpectNothingIsGivenTwice();
    }
}

} // namespace
} // namespace Velmora
