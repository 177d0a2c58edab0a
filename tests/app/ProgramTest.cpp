/*
 * Starts the whole game with settings, scenes and tools that the tests write into a temporary
 * folder, and checks what gets loaded. A test has to write its content and set the command line
 * and the program before it calls Load or Start. After that it lets the player wait until a scene
 * has come or gone. The last two tests compare the program for players with the one for
 * developers.
 */
#include "debug/DeveloperProgram.h"
#include "engine/Device.h"
#include "engine/files/Files.h"
#include "engine/scene/Assets.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Types.h"
#include "kernel/restart/RestartManager.h"
#include "kernel/scenes/KernelSettings.h"
#include "server/settings/CoreServerSettings.h"
#include "support/GameTest.h"

namespace Velmora {
namespace {

class Tool : public Component {
public:
    void Inject(Container& container) override { container.Fill(scene); }
    Scene* scene = nullptr;
};

/// The game as a program of its own, whose content the test writes.
class ProgramTest : public GameTest {
protected:
    void Write(const char* path, const char* text)
    {
        WriteFile(content.Path() / path, text);
        // Set only here, so a test that writes nothing keeps the content that the program came
        // with.
        program.content = content.Path();
    }
    bool IsLoaded(const char* scene) const { return engine->GetScenes().IsLoaded(scene); }

    TemporaryFolder content;
};

TEST_F(ProgramTest, APlaceIsEnteredAfterTheLoginAlsoAfterARestart)
{
    Write("Settings/KernelSettings.jsonc", R"({ "KernelSettings": { "scenes": [
        { "sceneName": "Boot", "id": 0, "sceneControllerName": "BootController" },
        { "sceneName": "Game", "id": 1, "sceneControllerName": "GameController", "loadType": "ADDITIVE_ASYNC" },
        { "sceneName": "Town", "id": 7, "sceneControllerName": "TownController", "loadType": "ADDITIVE_ASYNC" } ] } })");
    Write("scenes/Town.jsonc", R"({ "objects": [
        { "name": "TownController", "SceneController": { "enterTasks": "Enter" }, "children": [
            { "name": "Enter", "TaskManager": {}, "children": [{ "TaskHideSplashScreen": {} }] }] }] })");
    line.scene = "Town";
    Load();
    const auto& server = engine->GetContainer().Get<Server::CoreServerSettings>();
    std::string session;
    // The second round shows that a restart logs in anew: the session must differ by the time the
    // town is loaded, and must still be the same when the town has gone.
    for (int start = 0; start < 2; ++start) {
        player->WaitUntil([&] { return IsLoaded("Town"); }, 10, "the town");
        EXPECT_NE(server.Session(), session);
        session = server.Session();
        player->WaitUntil([&] { return !engine->GetScenes().Find("Splash"); }, 10, "the end of the splash");
        EXPECT_FALSE(IsLoaded("Game"));
        engine->GetContainer().Get<RestartManager>().Restart();
        // Without this wait the next round could find the old town still loaded and compare the
        // session too early.
        player->WaitUntil([&] { return !IsLoaded("Town"); }, 10, "the way out");
        EXPECT_EQ(server.Session(), session) << "the town has heard of another login";
    }
}

TEST_F(ProgramTest, ToolsAreFilledFromTheSceneThatTheyLieOver)
{
    Write("tools/boot.jsonc", R"({ "name": "BootTool", "Tool": {} })");
    Write("tools/game.jsonc", R"({ "name": "GameTool", "Tool": {} })");
    // The tool files name this type, so it has to be known before Start reads them.
    program.addTypes = [](Types& types) { types.Add<Tool>(); };
    Start();
    // The tool is found by its own name, but what was filled in must be the scene below it: Boot
    // for BootTool, Game for GameTool.
    for (const auto& [name, scene] : {std::pair("BootTool", "Boot"), std::pair("GameTool", "Game")}) {
        EXPECT_EQ(engine->GetScenes().Find(name)->Get<Tool>()->scene, engine->GetScenes().Get(scene)) << name;
    }
}

TEST_F(ProgramTest, DevelopersEnterEverySceneThatPlayersEnter)
{
    const auto settingsOf = [&](const Program& given) {
        return MakeEngine(line, given)->GetAssets().Load<KernelSettings>("Settings/KernelSettings");
    };
    const auto players = settingsOf({}), developers = settingsOf(DeveloperProgram());
    // One direction only: developers may have further scenes, as the next test shows with Gallery.
    for (const SceneModel& scene : players->scenes) {
        EXPECT_TRUE(developers->GetSceneByName(scene.sceneName)) << scene.sceneName;
    }
}

TEST_F(ProgramTest, DevelopersHaveMoreScenesAndAnotherFolderForTheirProgress)
{
    line.scene = "Gallery";
    try {
        Load();
        ADD_FAILURE() << "players see the gallery";
    } catch (const std::exception& exception) {
        EXPECT_STREQ(exception.what(), "there is no scene Gallery; those of developers need --debug");
    }
    program = DeveloperProgram();
    Load();
    EXPECT_TRUE(IsLoaded("Gallery"));
    EXPECT_TRUE(engine->GetDevice().Facts().isDebugBuild);
    EXPECT_NE(CommandLine::Parse({}, true).data, CommandLine::Parse({}, false).data);
}

} // namespace
} // namespace Velmora
