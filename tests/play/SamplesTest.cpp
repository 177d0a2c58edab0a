#include "debug/DeveloperProgram.h"
#include "engine/Device.h"
#include "engine/base/Log.h"
#include "engine/drawing/Sprite.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/sound/AudioSource.h"
#include "engine/ui/Label.h"
#include "engine/world/SpriteRenderer.h"
#include "support/GameTest.h"

namespace Velmora {
namespace {

/// The developers' scene of small pieces.
class SamplesTest : public GameTest {
protected:
    SamplesTest()
    {
        program = DeveloperProgram();
        line.scene = "Samples";
        isNewcomer = true;
    }
    void Tap(const char* button)
    {
        player->Tap(button);
        player->Wait(0.5);
    }
    std::string Text(const char* label) { return engine->GetScenes().Find(label)->Get<Label>()->Text(); }
};

TEST_F(SamplesTest, EachPageShowsItsPieceAndLeadsBack)
{
    std::string log;
    const Log::Listening listening([&](LogLevel level, const std::string& message) {
        log += level == LogLevel::Log ? "" : message + "\n";
    });
    Start();
    player->WaitUntil([this] { return engine->GetScenes().Find("PopupButton") != nullptr; }, 20, "the list");
    player->Wait(1);
    Tap("PopupButton");
    Tap("GreetButton");
    EXPECT_EQ(Text("GreetingText"), "Hello no. 1!");
    Tap("BackButton");
    Tap("JoystickButton");
    Tap("Area");
    EXPECT_EQ(Text("Told"), "The stick is free");
    Tap("DoorButton");
    EXPECT_EQ(Text("Told"), "Somebody knocks at the door");
    Tap("BackButton");
    Tap("ClipboardButton");
    Tap("CopyButton");
    EXPECT_EQ(engine->GetDevice().Clipboard(), Text("Copied"));
    Tap("BackButton");
    Tap("WelcomeButton");
    EXPECT_EQ(Text("MessageText"), "No welcome message deteceted!");
    Tap("BackButton");
    Tap("AssetButton");
    player->Wait(2);
    SceneObject& bags = *engine->GetScenes().Find("AssetWorld");
    EXPECT_GE(bags.ChildCount(), 2u);
    Tap("FetchButton");
    player->Wait(2);
    EXPECT_EQ(bags.Child(bags.ChildCount() - 1).GetBelow<SpriteRenderer>()->GetSprite()->name, "purse");
    Tap("BackButton");
    const Scenes& scenes = engine->GetScenes();
    Tap("TabsButton");
    Tap("GiftTab");
    EXPECT_TRUE(scenes.Find("GiftPicture")->IsActive() && !scenes.Find("ShopPicture"));
    Tap("BackButton");
    Tap("SoundsButton");
    Tap("RewardSoundButton");
    EXPECT_TRUE(scenes.Find("Speaker")->Get<AudioSource>()->IsPlaying());
    Tap("SilenceButton");
    EXPECT_FALSE(scenes.Find("Speaker")->Get<AudioSource>()->IsPlaying());
    player->Press(player->PositionOf("HornButton"));
    player->Wait(0.1);
    EXPECT_EQ(Text("HornTold"), "The horn sounds");
    player->Lift();
    player->Wait(0.5);
    EXPECT_EQ(Text("HornTold"), "The horn is silent");
    Tap("BackButton");
    for (const char* page : {"DotsButton", "TurningButton", "SnapshotButton"}) {
        Tap(page);
        Tap("BackButton");
    }
    EXPECT_EQ(log, "");
}

} // namespace
} // namespace Velmora
