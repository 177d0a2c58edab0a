#include <filesystem>
#include <set>

#include "debug/DeveloperProgram.h"
#include "economy/generators/GeneratorsPorts.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/files/Json.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/world/Camera.h"
#include "play/RoadWalker.h"
#include "support/GameTest.h"
#include "tutorial/tutorials/TutorialsPorts.h"
#include "ui/clickfilter/FilteredInputModule.h"
#include "ui/framework/BaseButton.h"
#include "ui/framework/MenuController.h"
#include "ui/framework/MenuView.h"
#include "ui/shell/OstUISystem.h"
#include "world/levels/LevelsPorts.h"
#include "world/levels/LevelsUseCases.h"
#include "world/obstacles/ObstaclesPorts.h"
#include "world/overlay/OverlayPorts.h"

namespace Velmora {
namespace {

class BrokenMenu : public UI::MenuController {
protected:
    void PreShow() override { throw std::runtime_error("out of order"); }
    void PostHide() override { throw std::runtime_error("out of order"); }
};

/// Plays without any plan, also while menus come and go. One menu that opens now and then is broken.
class WildFingersTest : public GameTest {
protected:
    void StartIn(const char* scene)
    {
        line.scene = scene;
        program = DeveloperProgram();
        Start();
        menus = engine->GetScenes().FindAny<UI::OstUISystem>();
        menus->Dispose();
        AddBrokenMenu(*engine->GetScenes().Find("Menus"));
        menus->Initialize();
        menus->ShowMainMenu();
    }
    void PlayFor(double seconds)
    {
        const Clock& clock = engine->GetClock();
        for (const double end = clock.PreciseGameTime() + seconds; clock.PreciseGameTime() < end;) {
            DoAnything();
        }
    }
    /// Down to the bar below the building. What was paid late may still bring its chests.
    void CloseMenus()
    {
        player->Wait(1);
        for (int i = 0; i < 60 && menus->TopMostMenu() != menus->MainMenu(); ++i) {
            const UI::MenuController* top = menus->TopMostMenu();
            top && top->Id() == "REWARDS" ? player->Tap("GoOnButton") : player->Back();
            player->Wait(1);
        }
    }
    /// In a building where nothing else is left to do.
    void RepairLift(int building)
    {
        Get<Levels::ILevelsSystem>().StartLevel(building);
        for (Generators::IGeneratorController* home : Get<Generators::IGeneratorsSystem>().Generators()) {
            home->LevelUp(1);
        }
        for (auto* obstacle : std::vector(Get<Obstacles::IObstaclesSystem>().Obstacles())) {
            const bool isLift = obstacle->Model().StaticModel->Type == eObstacleType::END_LEVEL;
            isLift ? obstacle->ApplyDamage(1e12) : obstacle->MarkAsDestroyed();
        }
        player->Wait(1);
    }
    bool HasLeft(int building)
    {
        return Get<Levels::ILevelsSystem>().Model().CurrentLevel > building &&
               !Get<Levels::LevelsUseCases>().IsTransitioningToNextLevel();
    }
    /// What opens once everything else is closed and the settings are asked for.
    std::string OpenSettings()
    {
        CloseMenus();
        player->Tap("SettingsButton");
        player->Wait(1);
        return menus->TopMostMenu()->Id();
    }
    static void AddBrokenMenu(SceneObject& parent)
    {
        SceneObject& object = parent.AddChild("Broken");
        object.Add<Canvas>();
        object.Add<CanvasGroup>();
        object.Add<UI::MenuView>();
        ReadJson(R"({ "_identifier": "BROKEN" })", object.Add<BrokenMenu>());
    }
    void DoAnything()
    {
        const float deed = Chance();
        if (deed < 0.3f) {
            TapAnyButton();
        } else if (deed < 0.6f) {
            player->Tap(Place());
        } else if (deed < 0.8f) {
            player->Drag(Place(), Place());
        } else if (deed < 0.9f) {
            player->Back();
        } else if (deed < 0.98f) {
            player->Wait(Chance());
        } else if (menus) {
            menus->ShowMenu("BROKEN");
        }
    }
    /// Any button in view, also one that is still on its way, covered or locked.
    void TapAnyButton()
    {
        const auto buttons = engine->GetScenes().FindAll<UI::BaseButton>();
        if (!buttons.empty()) {
            const int last = static_cast<int>(buttons.size());
            const int chosen = engine->GetContainer().Get<Random>().Range(0, last);
            const Vec2 place = player->PositionOf(buttons[static_cast<std::size_t>(chosen)]->Object().Name());
            if (Rect{0, 0, 1080, 1920}.Contains(place)) {
                player->Tap(place);
            }
        }
    }
    float Chance() { return engine->GetContainer().Get<Random>().Range(0.0f, 1.0f); }
    Vec2 Place()
    {
        const float x = Chance() * 1080;
        return {x, Chance() * 1920};
    }

    Ref<UI::OstUISystem> menus;
    /// Each kind once.
    std::set<std::string> errors;
    Log::Listening listening{[this](LogLevel level, const std::string& message) {
        const bool isError = level != LogLevel::Log && level != LogLevel::Warning;
        // The back key may come between the ends of two menus that move at once: that is refused.
        if (isError && !message.ends_with("Ignoring hide command to avoid breaking the animations.")) {
            errors.insert(message);
        }
    }};
};

TEST_F(WildFingersTest, NothingJamsAndTheLogNamesTheBrokenMenu)
{
    for (const auto& [scene, seconds] : {std::pair("Menus", 600), std::pair("Boot", 60)}) {
        StartIn(scene);
        PlayFor(seconds);
        EXPECT_EQ(OpenSettings(), "SETTINGS") << scene;
        EXPECT_EQ(std::exchange(errors, {}), std::set<std::string>{"Menu Broken (BrokenMenu): out of order"})
            << scene;
    }
}

/// Lessons refuse most of what such a player does. They may be lost on the way, but he never is.
TEST_F(WildFingersTest, ANewcomerIsNeverLockedIn)
{
    isNewcomer = true;
    line.seed = static_cast<std::uint64_t>(NumberFrom("VELMORA_WILD_SEED", 1));
    Start();
    const auto& filter = *engine->GetScenes().FindAny<InputFilter::FilteredInputModule>();
    const auto& lessons = Get<Tutorials::ITutorialsSystem>();
    const Tutorials::TutorialController* lastLesson = nullptr;
    double lastFree = 0;
    const double end = engine->GetClock().PreciseGameTime() + 600;
    for (double now = 0; now < end; now = engine->GetClock().PreciseGameTime()) {
        DoAnything();
        const Tutorials::TutorialController* lesson = lessons.ActiveTutorial();
        lastFree = filter.clickableObject.empty() || lesson != lastLesson ? now : lastFree;
        lastLesson = lesson;
        ASSERT_LT(now - lastFree, 30) << "only " << filter.clickableObject;
    }
    // It begins with the first coins that are picked up, and their lesson may have been lost, too.
    for (int i = 0; i < 20 && Get<Generators::IGeneratorsSystem>().IsPaused(); ++i) {
        PlayFor(30);
    }
    EXPECT_FALSE(Get<Generators::IGeneratorsSystem>().IsPaused()) << "the shed earns";
    for (const std::string& error : errors) {
        const bool isGivenUp = error.starts_with("The script ") || error.starts_with("Command targetable") ||
                               error.starts_with("scripts/");
        EXPECT_TRUE(isGivenUp) << error;
    }
}

/// VELMORA_WILD=250 lets so many play, which takes half an hour; VELMORA_WILD_SEED=7 begins with that one.
TEST_F(WildFingersTest, WhoeverHasRepairedALiftComesToTheNextBuilding)
{
    const int first = NumberFrom("VELMORA_WILD_SEED", 1);
    const int players = NumberFrom("VELMORA_WILD", 3);
    for (int seed = first; seed < first + players; ++seed) {
        SCOPED_TRACE(seed);
        Stop();
        std::filesystem::remove_all(folder.Path());
        line.seed = seed;
        Start();
        const int building = 1 + seed % 11;
        RepairLift(building);
        EXPECT_NO_THROW({
            RoadWalker(*engine, Building()).DoSomething(); // calls the lift
            PlayFor(30);
            menus = &Get<UI::OstUISystem>(); // he may have started the game anew
            CloseMenus();
            RoadWalker(*engine, Building())
                .PlayUntil([&] { return HasLeft(building); }, 60, "the next building");
            EXPECT_EQ(OpenSettings(), "SETTINGS");
        });
        EXPECT_EQ(std::exchange(errors, {}), std::set<std::string>());
    }
}

/// Rubble falls while he swipes from home to home and back.
TEST_F(WildFingersTest, TheWholeBuildingComesBackIntoView)
{
    Start();
    Get<Generators::IGeneratorsSystem>().Find("GENERATOR_0_6")->LevelUp(1);
    const auto& obstacles = Get<Obstacles::IObstaclesSystem>();
    const float whole = Building().Get<Camera>("World").OrthographicSize();
    for (int i = 0; i < 60; ++i) {
        const float deed = Chance();
        if (deed < 0.4f) {
            const float way = Chance() < 0.5f ? -500 : 500;
            player->Drag({540 - way / 2, 900}, {540 + way / 2, 900});
        } else if (deed < 0.5f) {
            player->Pause(Chance() * 30);
        } else if (deed < 0.7f) {
            obstacles.Obstacles()[static_cast<std::size_t>(Chance() * 10)]->ApplyDamage(1e9);
        } else {
            DoAnything();
        }
        player->Wait(Chance() * 0.5);
    }
    Get<Overlay::IGameElementsWidgetService>().OnReturnButtonClicked();
    player->Wait(1);
    EXPECT_EQ(Building().Get<Camera>("World").OrthographicSize(), whole);
}

} // namespace
} // namespace Velmora
