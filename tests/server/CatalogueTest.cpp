#include "economy/currencies/PremiumCalls.h"
#include "server/account/AccountCalls.h"
#include "server/account/LoginCalls.h"
#include "server/calls/CallEcho.h"
#include "server/save/SaveCalls.h"
#include "support/ServerTest.h"

namespace Velmora::Server {
namespace {

/// The server must know each call of the game by its name and by those of its parameters.
class CatalogueTest : public ServerTest {
protected:
    template <class Call, class Fill>
    int Send(Fill fill)
    {
        const auto call = Create<Call>();
        fill(*call);
        int code = 0;
        call->Call([&](Call& ended) { code = ended.errorCode; },
                   [&](Call& ended) { code = ended.errorCode; });
        for (int i = 0; i < 100 && code == 0; ++i) { // a login fetches the game's data before it ends
            Frames(1);
        }
        return code;
    }
};

TEST_F(CatalogueTest, AnswersEveryCallOfTheGame)
{
    Start();
    const auto enter = [](CallUserRegisterLoginBase& call) {
        call.lang = std::string("EN");
        call.country = std::optional<std::string>();
        call.IDFA = std::string();
        call.IDFV = std::string("device");
    };
    EXPECT_EQ(Send<CallUserRegister>([&](CallUserRegister& call) {
                  enter(call);
                  call.AppsflyerId = std::string();
              }),
              99);
    EXPECT_EQ(Send<CallUserLogin>(enter), 99);
    const auto nothing = [](auto&) {};
    EXPECT_EQ(Send<CallGameDataRefresh>(nothing), 99);
    EXPECT_EQ(Send<CallEcho>([](CallEcho& call) { call.voice = std::string("a"); }), 99);
    EXPECT_EQ(Send<CallUpdateNick>([](CallUpdateNick& call) { call.nick = std::string("Ada"); }), 99);
    EXPECT_EQ(Send<CallUpdateNick>([](CallUpdateNick& call) { call.nick = std::string("Bob"); }), 901);
    EXPECT_EQ(Send<CallChangeAvatar>([](CallChangeAvatar& call) { call.Avatar = std::string("cat"); }), 99);
    EXPECT_EQ(Send<CallUserUpdateToken>([](CallUserUpdateToken& call) {
                  call.token = std::string("t");
                  call.language = std::string("EN");
              }),
              99);
    const auto check = [](CallCheckLink& call) { call.id = std::string("g1"); };
    EXPECT_EQ(Send<CallCheckLink>(check), 1902);
    EXPECT_EQ(Send<CallUpdateLink>([](CallUpdateLink& call) {
                  call.id = std::string("g1");
                  call.idUser = std::string("u");
                  call.socialNetwork = std::string("GooglePlay");
                  call.realName = std::string("Ada");
                  call.email = std::string("a@b");
                  call.extra = std::string();
                  call.forceOverride = true;
              }),
              99);
    EXPECT_EQ(Send<CallCheckLink>(check), 99);
    EXPECT_TRUE(The<UserModel>().IsUserModelLinked());
    EXPECT_EQ(Send<CallAssignClientSideABTest>([](CallAssignClientSideABTest& call) {
                  call.ABTest = std::string("prices");
                  call.Campaign = std::string("c");
              }),
              99);
    EXPECT_EQ(Send<CallForceABTest>([](CallForceABTest& call) {
                  call.ABTest = std::string("prices");
                  call.Variant = std::string("low");
              }),
              99);
    EXPECT_EQ(The<UserModel>().player_tag_1(), "prices/low");
    EXPECT_EQ(Send<CallSetCampaign>([](CallSetCampaign& call) { call.Campaign = std::string("spring"); }),
              99);
    EXPECT_EQ(Send<CallResolveAttribution>([](CallResolveAttribution& call) {
                  call.AppsFlyerId = std::string("a");
                  call.ResolveTestAB = 1;
              }),
              99);
    EXPECT_EQ(The<UserModel>().Campaign, "organic");
    EXPECT_EQ(Send<CallSaveData>([](CallSaveData& call) {
                  call.data_time = 1;
                  call.data_name = std::string("Save");
                  call.body = std::string("b");
              }),
              99);
    EXPECT_EQ(Send<CallLoadData>([](CallLoadData& call) { call.data_name = std::string("Save"); }), 99);
}

} // namespace
} // namespace Velmora::Server
