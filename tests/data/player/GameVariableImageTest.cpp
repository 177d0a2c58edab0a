/*
 * Tests that pictures named by game variables are loaded from the data folder, and that a file
 * which is no picture is asked for again from the server. The helper's routine runs on a component
 * while the test steps frames until it ends; the pictures are then read back from the model.
 */
#include "data/player/GameDynamicModel.h"
#include "data/player/GameVariableImageHelper.h"
#include "engine/base/Container.h"
#include "engine/base/Crypto.h"
#include "engine/files/Files.h"
#include "engine/files/Json.h"
#include "engine/web/Web.h"
#include "support/EngineTest.h"
#include "support/TemporaryFolder.h"

namespace Velmora::GameData {
namespace {

/// One pixel.
constexpr const char* picture =
    "iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==";

// Makes StartRoutine public, so that the test can start the helper's routine from outside.
class Fetcher : public Component {
public:
    using Component::StartRoutine;
};

TEST_F(EngineTest, PicturesOfVariablesAreTakenFromTheDeviceAndDamagedOnesFetchedAnew)
{
    const TemporaryFolder folder;
    std::filesystem::path path = folder.Path();
    WriteFile(path / "good.png", *FromBase64(picture));
    WriteFile(path / "damaged.png", "no picture");
    AddTypes<Fetcher>();
    Open(R"({ "name": "Fetcher", "Fetcher": {} })");
    Container container(&GetEngine().GetContainer());
    GameDynamicModel model;
    container.Instance(path, "DataFolder");
    container.Instance(model);
    // The first variable is of type string and counts as a picture by its key; its file is found
    // by the last part of the value, good.png. The last value ends in two dots, which name no
    // file.
    ReadJson(R"({ "gameVariables": {
        "Menu+ImageSprite": { "name": "a", "type": "string", "value": "images/good.png" },
        "b": { "name": "b", "type": "image", "value": "images/damaged.png" },
        "c": { "name": "c", "type": "image", "value": "images/.." } } })",
             model);
    const auto helper = container.Make<GameVariableImageHelper>();
    auto* fetcher = GetEngine().GetScenes().FindAny<Fetcher>();
    // Nobody listens at this address.
    const RoutineHandle fetching = fetcher->StartRoutine(helper->DownloadAll("http://127.0.0.1:9/"));
    while (fetching.IsRunning()) {
        Frames(1);
        // The routine goes on only with the frames, so each turn steps one and then waits for
        // answers still under way, so as not to spin.
        if (GetEngine().GetContainer().Get<Web>().IsBusy()) {
            GetEngine().GetContainer().Get<Web>().WaitForAnswers();
        }
    }
    // No server answers, so this picture can only come from the device. It is looked up by key,
    // not by its name a.
    EXPECT_EQ(model.GetVariableSprite("Menu+ImageSprite", nullptr)->Size().x, 1);
    const std::string log = TakeLog();
    EXPECT_EQ(std::ranges::count(log, '\n'), 2) << log;
    // The damaged file was not used and fetching it anew failed, so the caller's default, here
    // null, comes back.
    EXPECT_EQ(model.GetVariableSprite("b", nullptr), nullptr);
    TakeLog();
}

} // namespace
} // namespace Velmora::GameData
