/*
 * Lets two players meet on the page "Online" while the server is replaced after every single step.
 * Each player is a complete game with its own data folder and a scripted player that presses
 * buttons and reads labels. A step passes when the page shows the expected answer code, and the
 * next step works only if the server finds everything earlier in its folder. The names, gems,
 * friends and clan shown at the end prove that the whole chain held.
 */
#include "backend/GameServer.h"
#include "debug/DeveloperProgram.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Label.h"
#include "support/GameTest.h"
#include "support/ServerTest.h"

namespace Velmora {
namespace {

/// Somebody at the page "Online", whose data folder has his name.
class OnlinePlayer {
public:
    OnlinePlayer(const char* name, const std::string& server, const TemporaryFolder& secrets)
    {
        line.isHeadless = true;
        line.size = {540, 960};
        line.data = folder.Path() / name;
        line.seed = 1;
        line.server = server;
        line.scene = "Online";
        // Gives each game the same secrets as the server, and makes the data folder under the
        // player's name at the same time.
        std::filesystem::copy(secrets.Path(), line.data, std::filesystem::copy_options::recursive);
        Open();
    }
    ~OnlinePlayer()
    {
        // The scripted player refers to the engine, so it goes while the engine still exists. The
        // folder is declared first and therefore removed last.
        engine->Quit();
        player.reset();
    }
    // A copy would share the engine, and both destructors would end it.
    OnlinePlayer(const OnlinePlayer&) = delete;

    void Do(const char* button, const std::string& answer)
    {
        player->Tap(button);
        player->Wait(1);
        const std::string said = Text("Answer");
        // The colon and space belong to the comparison, so that 199 does not pass for 99.
        EXPECT_TRUE(said.ends_with(": " + answer)) << button << ": " << said;
    }
    std::string Text(const char* object)
    {
        const SceneObject* found = engine->GetScenes().Find("Page/" + std::string(object));
        // An empty text for a missing object lets Open() ask again and again before the page is
        // there.
        return found ? found->Get<Label>()->Text() : "";
    }

private:
    void Open()
    {
        engine = MakeGame(line, DeveloperProgram());
        engine->SetDrawsFrames(false);
        player.emplace(*engine);
        player->WaitUntil([this] { return Text("Answer").ends_with(": 99"); }, 20, "the page");
        player->Wait(2); // the splash screen goes
    }

    TemporaryFolder folder;
    CommandLine line;
    std::shared_ptr<Engine> engine;
    std::optional<ScriptedPlayer> player;
};

TEST(OnlineTest, TwoPlayersMeetWhateverHappensToTheServer)
{
    TemporaryFolder secretsFolder, serverFolder;
    Secrets secrets(secretsFolder.Path());
    Backend::GameServerSettings settings = SettingsOfServer(secrets);
    settings.folder = serverFolder.Path();
    auto server = std::make_unique<Backend::GameServer>(settings);
    // Every later server gets the port of the first one, since both players keep its address.
    settings.port = server->Port();
    OnlinePlayer ada("Ada", server->Address(), secretsFolder);
    OnlinePlayer bob("Bob", server->Address(), secretsFolder);
    struct Step {
        OnlinePlayer& who;
        const char* button;
        const char* answer;
    };
    // The order matters: Ada can accept only what Bob has sent, and Bob can claim only her gift.
    // The second claim must answer 1201 instead of 99, and Bob's attempt to kick gets 1708 because
    // he does not lead the clan.
    for (const Step& step : std::initializer_list<Step>{{ada, "NameButton", "99"},
                                                        {bob, "NameButton", "99"},
                                                        {bob, "RefreshButton", "99"},
                                                        {bob, "InviteButton", "99"},
                                                        {ada, "RefreshButton", "99"},
                                                        {ada, "AcceptButton", "99"},
                                                        {ada, "GiftButton", "99"},
                                                        {ada, "TrackButton", "99"},
                                                        {ada, "TrackingOkButton", "99"},
                                                        {bob, "RefreshButton", "99"},
                                                        {bob, "ClaimButton", "99"},
                                                        {bob, "ClaimButton", "1201"},
                                                        {ada, "FoundClanButton", "1700"},
                                                        {bob, "FindClanButton", "1700"},
                                                        {bob, "JoinClanButton", "1700"},
                                                        {bob, "KickButton", "1708"},
                                                        {ada, "FindClanButton", "1700"},
                                                        {ada, "RefreshButton", "99"}}) {
        step.who.Do(step.button, step.answer);
        // The old server has to be gone before the next is built, as both use the same port and
        // folder. A single assignment would create the new one first.
        server.reset();
        server = std::make_unique<Backend::GameServer>(settings);
    }
    EXPECT_EQ(ada.Text("Player"), "Ada, gems: 25");
    EXPECT_EQ(bob.Text("Player"), "Bob, gems: 51");
    // The first 12 characters are exactly "Friends: Ada", so whatever follows the name is not
    // compared.
    EXPECT_EQ(bob.Text("Friends").substr(0, 12), "Friends: Ada");
    EXPECT_EQ(bob.Text("Clan"), "Clan: Ada's clan\nAda (building 1, leads)\nBob (building 1)");
}

} // namespace
} // namespace Velmora
