#include <gtest/gtest.h>

#include <set>

#include "app/Game.h"
#include "app/ScriptedPlayer.h"
#include "engine/Container.h"
#include "engine/Engine.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/SceneObject.h"
#include "engine/Scenes.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "support/TemporaryFolder.h"
#include "ui/framework/MenuController.h"
#include "ui/framework/MenuView.h"
#include "ui/shell/OstUISystem.h"

namespace Velmora {
namespace {

class BrokenMenu : public UI::MenuController {
protected:
    void PreShow() override { throw std::runtime_error("out of order"); }
    void PostHide() override { throw std::runtime_error("out of order"); }
};

/// Plays without any plan, also while menus come and go. One menu that opens now and then is broken.
class WildFingers {
public:
    explicit WildFingers(const char* scene) : _engine(Start(scene)), _player(*_engine)
    {
        _player.Wait(2);
        _menus = _engine->GetScenes().FindAny<UI::OstUISystem>();
        _menus->Dispose();
        AddBrokenMenu(*_engine->GetScenes().Find("Menus"));
        _menus->Initialize();
        _menus->ShowMainMenu();
    }
    ~WildFingers() { _engine->Quit(); }

    void PlayFor(double seconds)
    {
        const Clock& clock = _engine->GetClock();
        for (const double end = clock.PreciseGameTime() + seconds; clock.PreciseGameTime() < end;) {
            DoAnything();
        }
    }
    /// What opens once everything else is closed and the settings are asked for.
    std::string OpenSettings()
    {
        _player.Wait(1);
        for (int i = 0; i < 10 && _menus->MenusInStack().size() > 1; ++i) {
            _player.Back();
            _player.Wait(1);
        }
        _player.Tap("SettingsButton");
        _player.Wait(1);
        return _menus->TopMostMenu()->Id();
    }
    /// Errors, each kind once.
    const std::set<std::string>& Errors() const { return _errors; }

private:
    std::shared_ptr<Engine> Start(const char* scene)
    {
        CommandLine line;
        line.isHeadless = true;
        line.size = {1080, 1920};
        line.data = _folder.Path();
        line.seed = 1;
        auto engine = MakeGame(line);
        engine->SetDrawsFrames(false);
        engine->GetScenes().Load(scene, LoadMode::Replace);
        return engine;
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
        if (deed < 0.6f) {
            _player.Tap(Place());
        } else if (deed < 0.8f) {
            _player.Drag(Place(), Place());
        } else if (deed < 0.9f) {
            _player.Back();
        } else if (deed < 0.98f) {
            _player.Wait(Chance());
        } else {
            _menus->ShowMenu("BROKEN");
        }
    }
    float Chance() { return _engine->GetContainer().Get<Random>().Range(0.0f, 1.0f); }
    Vec2 Place()
    {
        const float x = Chance() * 1080;
        return {x, Chance() * 1920};
    }

    TemporaryFolder _folder;
    std::set<std::string> _errors;
    Log::Listening _listening{[this](LogLevel level, const std::string& message) {
        const bool isError = level != LogLevel::Log && level != LogLevel::Warning;
        // The back key may come between the ends of two menus that move at once: that is refused.
        if (isError && !message.ends_with("Ignoring hide command to avoid breaking the animations.")) {
            _errors.insert(message);
        }
    }};
    std::shared_ptr<Engine> _engine;
    ScriptedPlayer _player;
    UI::OstUISystem* _menus = nullptr;
};

TEST(WildFingersTest, NothingJamsAndTheLogNamesTheBrokenMenu)
{
    for (const auto& [scene, seconds] : {std::pair("Menus", 600), std::pair("Boot", 60)}) {
        WildFingers fingers(scene);
        fingers.PlayFor(seconds);
        EXPECT_EQ(fingers.OpenSettings(), "SETTINGS") << scene;
        EXPECT_EQ(fingers.Errors(), std::set<std::string>{"Menu Broken (BrokenMenu): out of order"}) << scene;
    }
}

} // namespace
} // namespace Velmora
