#include <regex>

#include "debug/DeveloperProgram.h"
#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Label.h"
#include "support/CityFiles.h"
#include "support/GameTest.h"

namespace Velmora {
namespace {

/// The small city of the maker's base game, played by its buttons.
class CityTest : public GameTest {
protected:
    CityTest()
    {
        WriteCityFiles(folder.Path() / "server");
        program = DeveloperProgram();
        line.scene = "City";
        isNewcomer = true; // there are no lessons to skip
    }
    ~CityTest() override { EXPECT_EQ(_log, ""); }

    void Open()
    {
        Start();
        player->WaitUntil([this] { return engine->GetScenes().Find("BuildingsButton") != nullptr; }, 20,
                          "the city");
        player->Wait(2);
    }
    void Tap(const char* button)
    {
        player->Tap(button);
        player->Wait(0.5);
    }
    std::string Text(const char* label)
    {
        const SceneObject* found = engine->GetScenes().Find(label);
        return found ? found->Get<Label>()->Text() : "";
    }

private:
    std::string _log;
    Log::Listening _listening{[this](LogLevel level, const std::string& message) {
        _log += level == LogLevel::Log ? "" : message + "\n";
    }};
};

TEST_F(CityTest, WhatIsBuiltAndWonIsThereAgainAfterARestart)
{
    Open();
    Tap("BuildingsButton");
    Tap("CreateButton");
    Tap("Dropdown");
    Tap("TAVERN");
    Tap("CreateButton");
    EXPECT_EQ(Text("Result"), "SUCCESS");
    EXPECT_EQ(Text("Resources"), "wood: 300, gold: 400, builder: 2, time: 0, gems: 50");
    Tap("Cell 1");
    EXPECT_TRUE(
        std::regex_match(Text("TimeLeft"), std::regex("BUILD TIME LEFT: 1\\ds, BOOST TIME LEFT: 0s")));
    Tap("CloseButton");
    player->Wait(25);

    EXPECT_EQ(Text("ChestLine"), "Wooden chest: takes 30 s, at once for 1 gems");
    Tap("StartChestButton");
    player->Wait(30);
    Tap("OpenChestButton");
    EXPECT_TRUE(Text("ResultLine").starts_with("Won: ")) << Text("ResultLine");
    Tap("OpenChestButton");
    EXPECT_TRUE(Text("ResultLine").starts_with("Won: ")) << Text("ResultLine");
    Tap("SpinButton");
    EXPECT_TRUE(Text("ResultLine").starts_with("Won: ")) << Text("ResultLine");

    Open();
    EXPECT_EQ(Text("ChestLine"), "No chest is left.");
    Tap("BuildingsButton");
    Tap("Cell 1");
    EXPECT_TRUE(Text("Stats").ends_with(", template: TAVERN, level: 0"))
        << Text("Stats") << ": it was finished while nobody looked";
}

TEST_F(CityTest, ALevelBeginsTheCityAnew)
{
    Open();
    for (int i = 0; i < 3; ++i) {
        Tap("LevelsButton");
        Tap("Level 2");
        player->Wait(3);
        EXPECT_FALSE(engine->GetScenes().Find("LevelMenu")) << "the city begins with its main menu";
    }
    Tap("BuildingsButton");
    Tap("CreateButton");
    EXPECT_EQ(Text("Result"), "SUCCESS");
    EXPECT_TRUE(engine->GetScenes().Find("Cell 0"));
}

} // namespace
} // namespace Velmora
