#include <fmt/format.h>

#include <cmath>
#include <filesystem>
#include <optional>
#include <set>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/drawing/Screen.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/Scenes.h"
#include "play/RoadWalker.h"
#include "support/GameTest.h"
#include "tutorial/pointers/PointersPorts.h"
#include "tutorial/textcommands/TextCommandPorts.h"
#include "tutorial/tutorials/TutorialController.h"
#include "tutorial/tutorials/TutorialsPorts.h"
#include "ui/clickfilter/FilteredInputModule.h"
#include "ui/framework/MenuController.h"
#include "ui/shell/OstUISystem.h"
#include "world/levels/LevelsPorts.h"

namespace Velmora {
namespace {

/// A newcomer who reads nothing: follows the hand and repeats what it shows. Knows only the hand and the
/// filter, no lesson.
class LessonsTest : public GameTest {
protected:
    LessonsTest() { isNewcomer = true; }

    const std::string& Filter()
    {
        return engine->GetScenes().FindAny<InputFilter::FilteredInputModule>()->clickableObject;
    }
    /// Nobody bears a name that begins so.
    bool IsAnythingAllowed()
    {
        return !Filter().starts_with("perrito") && !Filter().starts_with("Perrito") &&
               !Filter().starts_with("PERRITO");
    }
    bool IsHandShown() { return Get<Pointers::IScreenPointerService>().CurrentShow() != 0; }
    Vec2 Hand()
    {
        const Vec3 place = engine->GetScenes().Find("Fingertip")->Position();
        return {place.x, place.y};
    }

    void TakePicture(const std::string& name)
    {
        const std::filesystem::path pictures = VELMORA_ASSETS "/../lessons";
        std::filesystem::create_directories(pictures);
        player->TakePicture((pictures / (name + ".png")).string());
    }
    /// One deed, a second after the hand came.
    void FollowHand()
    {
        const Vec2 start = Hand();
        Vec2 end = start;
        for (int frame = 0; frame < 60 && IsHandShown(); ++frame) {
            player->Wait(1.0 / 60);
            end = (Hand() - start).Length() > (end - start).Length() ? Hand() : end;
        }
        if (!IsHandShown()) {
            return;
        }
        if (const int show = Get<Pointers::IScreenPointerService>().CurrentShow(); show != lastShow) {
            lastShow = show;
            TakePicture(fmt::format("{:02}_{}", ++hands, lesson));
        }
        const Vec2Int screen = engine->GetScreen().Size();
        EXPECT_TRUE(start.x >= 0 && start.y >= 0 && start.x < static_cast<float>(screen.x) &&
                    start.y < static_cast<float>(screen.y))
            << "the hand is outside: " << start.x << ", " << start.y;
        if ((end - start).Length() > 60) {
            player->Drag(start, end);
        } else {
            player->Tap(start);
        }
    }
    void Play(double seconds, const std::function<bool()>& isDone)
    {
        const double end = engine->GetClock().PreciseGameTime() + seconds;
        while (!isDone()) {
            ASSERT_LT(engine->GetClock().PreciseGameTime(), end)
                << "the road is too long; filter: " << Filter();
            NoteLesson();
            if (Filter() == "DialogBackgroundButton") {
                player->Wait(1);
                player->Tap({540, 960});
            } else if (IsHandShown() && IsAnythingAllowed()) {
                FollowHand();
            } else if (Filter().empty() && !Get<Tutorials::ITutorialsSystem>().IsAnyTutorialRunning()) {
                Get<UI::OstUISystem>().MenusInStack().size() > 1 ? player->Back() : (void)0;
                const auto isTaught = [&] { return !Filter().empty() || isDone(); };
                try {
                    RoadWalker(*engine, Building()).PlayUntil(isTaught, 0.5, "a lesson");
                } catch (const std::runtime_error&) {
                    continue; // still nothing to learn
                }
            } else {
                player->Wait(1.0 / 60);
            }
        }
    }
    /// Says how long each lesson holds the player.
    void NoteLesson()
    {
        const Tutorials::TutorialController* active = Get<Tutorials::ITutorialsSystem>().ActiveTutorial();
        const std::string id = active ? active->Id() : "";
        if (id != lesson) {
            const double now = engine->GetClock().PreciseGameTime();
            if (!lesson.empty()) {
                std::printf("%5.1f s  %4.1f s  %s\n", since, now - since, lesson.c_str());
                EXPECT_LT(now - since, 20) << lesson;
            }
            lesson = id;
            since = now;
        }
    }

    std::string lesson;
    double since = 0;
    int lastShow = 0, hands = 0;
    std::set<std::string> errors;
    Log::Listening listening{[this](LogLevel level, const std::string& message) {
        if (level == LogLevel::Error || level == LogLevel::Exception) {
            errors.insert(message);
        }
    }};
};

TEST_F(LessonsTest, WhoFollowsTheHandLearnsEverything)
{
    Start();
    const auto& lessons = Get<Tutorials::ITutorialsSystem>();
    Play(1800, [&] { return lessons.IsTutorialCompleted("TUTORIAL_STRIKE"); });
    EXPECT_EQ(errors, std::set<std::string>());
}

} // namespace
} // namespace Velmora
