/*
 * Compares a login with fixed text in both directions: the parameters and signature that the game
 * sends, and a reply whose parts end up in the call itself, the UserModel and the
 * GameDynamicModel. The second test hands its reply to ReadReply without Call, so no request is
 * made. A changed name, order or number format in the request changes the signature too.
 */
#include "data/player/GameDynamicModel.h"
#include "engine/base/Clock.h"
#include "engine/files/StoredSettings.h"
#include "server/account/LoginCalls.h"
#include "server/profile/UserModel.h"
#include "server/settings/CallSecuritySigner.h"
#include "support/ServerTest.h"

namespace Velmora::Server {
namespace {

/// Word for word what game and server have agreed on: both are built from the same lists of names, so nothing
/// else would show a misspelt one.
class ProtocolTest : public ServerTest {
protected:
    ~ProtocolTest() override { CloseEngine(); }
};

TEST_F(ProtocolTest, ALoginIsAskedForLikeThis)
{
    Start();
    The<StoredSettings>().SetText("lpid", "index4f2a9c0d7b1e4c55a6f09e3d2c8b7a61");
    ServerKeys keys;
    keys.signing = "correct-horse";
    The<CoreServerSettings>().SetKeys(keys);
    // An offset of 60 minutes becomes time_zone_diff 1, so the parameter is given in hours.
    GetEngine().GetClock().SetUtc(0, std::chrono::minutes(60));
    const auto login = Create<CallUserLogin>();
    login->lang = "EN";
    login->country = std::optional<std::string>("ES");
    login->IDFA = "desktop";
    login->IDFV = "dev-1";
    login->Call();
    // Call has filled in the parameters by now. A fixed ts, exact as a float, makes text and
    // signature the same in each run.
    login->callParameters.Set("ts", 3.25f); // keeps its place
    const std::string text = login->callParameters.Text();
    EXPECT_EQ(
        text,
        R"({"id_user":"index4f2a9c0d7b1e4c55a6f09e3d2c8b7a61","lang":"EN","country":"ES","IDFA":"desktop",)"
        R"("IDFV":"dev-1","version":0.1,"protocol_version":2,"os":"ANDROID","ts":3.25,"time_zone_diff":1})");
    EXPECT_EQ(The<ISecuritySigner>().Sign(text), "ba6d8b09a058321a018ada5f593af37b");
}

TEST_F(ProtocolTest, ALoginIsAnsweredLikeThis)
{
    Start();
    const auto login = Create<CallUserLogin>();
    login->ReadReply(
        R"({"result":1,"errorCode":99,"session":"5e55","time_reference":1700000000,)"
        R"("gameDataBundle":{"bundleName":"gamedata-1.json","crc":"0"},)"
        R"("player":{"id_user":"index4f2a","resources":{"gems":50},"first_session":1700000000,"data_save_time":7},)"
        R"("dynamicData":{"gameVariables":{"min_interstitial_time":)"
        R"({"name":"min_interstitial_time","type":"long","value":"45"}},)"
        R"("statistics":{"NUM_SESSIONS":{"id":"NUM_SESSIONS","int_value":3}}},)"
        R"("chat_history":{"ALL":["Hello"]}})");
    EXPECT_EQ(login->chat_history["ALL"], std::vector<std::string>{"Hello"});
    // The result decides: 1 is a success even with an errorCode of 99 beside it.
    EXPECT_EQ(login->result, CallBase::RESULT_OK);
    const auto& player = The<UserModel>();
    EXPECT_EQ(player.id_user, "index4f2a");
    EXPECT_EQ(player.resources.at("gems").Get(), 50);
    EXPECT_EQ(player.data_save_time, 7);
    const auto& data = The<GameData::GameDynamicModel>();
    // The value comes as the text "45" with the type long and is read as a number; 0 is the
    // fallback.
    EXPECT_EQ(data.GetVariableLong("min_interstitial_time", 0), 45);
    EXPECT_EQ(data.statistics.Find("NUM_SESSIONS")->int_value, 3);
}

} // namespace
} // namespace Velmora::Server
