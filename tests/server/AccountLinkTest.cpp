/*
 * Registers players on a device whose own sign-in is played by Platform, then checks the user
 * model, the reports and the log after the server has answered. Each test calls Register first,
 * which binds the platform, starts the engine and lets frames pass; later calls need AwaitAnswers
 * before their results can be read.
 */
#include <algorithm>

#include "server/account/AccountCalls.h"
#include "server/account/AccountLinkUseCases.h"
#include "server/account/AccountPorts.h"
#include "server/account/CallUserController.h"
#include "server/account/GeoIpPorts.h"
#include "server/profile/UserModel.h"
#include "support/ServerTest.h"
#include "telemetry/recorder/ServiceRecorder.h"

namespace Velmora::Server {
namespace {

// Neither callback of Authenticate is ever run, so a test decides by isAuthenticated alone whether
// the device knows the player.
struct Platform : IAuthenticationSystem {
    std::string SocialNetworkName() const override { return "GooglePlay"; }
    void Authenticate(Callback<void(const std::string&)>, Callback<void(const std::string&)>) override {}
    bool IsAuthenticated() const override { return isAuthenticated; }
    std::string GetUserId() const override { return "g1"; }
    void SignOff() override {}
    bool isAuthenticated = false;
};

/// On a device with a game service of its own.
class AccountLinkTest : public ServerTest {
protected:
    // The engine is closed here because platform, which its container was given, is gone by the
    // time the base class is destroyed.
    ~AccountLinkTest() override { CloseEngine(); }
    void Register()
    {
        GetEngine().GetContainer().Instance<Platform, IAuthenticationSystem>(platform);
        Start();
        The<ICallUserController>().Register({}, {}, {});
        Frames(60);
    }

    Platform platform;
};

TEST_F(AccountLinkTest, APlayerWhomTheDeviceKnowsIsLinkedAtRegistration)
{
    // Has to be set before Register, as the link is expected from registration itself.
    platform.isAuthenticated = true;
    Register();
    EXPECT_TRUE(The<UserModel>().social_network_data.contains("GooglePlay"));
}

TEST_F(AccountLinkTest, APlayerTakesANameAndAFace)
{
    Register();
    auto& account = The<CallUserController>();
    std::string heard;
    const CallUserController::Completed good([&] { heard += "good "; });
    const CallUserController::Refused bad([&](int code) { heard += std::to_string(code) + ' '; });
    account.ChangeNick("Ada", good, bad);
    account.ChangeNick("", good, bad);
    account.ChangeAvatar("cat", good, bad);
    account.ResolveAttribution(good, bad);
    AwaitAnswers();
    // The answers come in the order of the calls: the empty name is refused with 900 and leaves
    // "Ada" in place.
    EXPECT_EQ(heard, "good 900 good good ");
    EXPECT_EQ(The<UserModel>().nick.Get() + The<UserModel>().data, "Adacat");
    const auto& reports = The<Telemetry::ServiceRecorder>().Lines();
    EXPECT_TRUE(std::ranges::any_of(
        reports, [](const std::string& line) { return line.find("PLAYER:AVATAR_CHANGE") != line.npos; }));
    TakeLog();
}

TEST_F(AccountLinkTest, APlayerWhoSignsInLaterIsLinkedOnce)
{
    Register();
    EXPECT_FALSE(The<UserModel>().IsUserModelLinked());
    const auto links = GetEngine().GetContainer().Make<AccountLinkUseCases>();
    std::string log;
    const Log::Listening listening([&](LogLevel, const std::string& line) { log += line + "\n"; });
    // One link takes more than one exchange: the check is refused with 1902, then the link is
    // made. Hence each round waits for answers twice, with frames in between.
    for (int time = 0; time < 2; ++time) {
        links->LinkAccount();
        AwaitAnswers();
        Frames(5);
        AwaitAnswers();
        Frames(5);
    }
    EXPECT_TRUE(The<UserModel>().IsUserModelLinked());
    EXPECT_NE(log.find("CheckLink error: 1902"), log.npos);
    // The first and the last find agree only if the line occurs once; that it occurs at all is
    // checked above.
    EXPECT_EQ(log.find("CheckLink error"), log.rfind("CheckLink error"))
        << "the second time there is nothing to do";
    const auto check = Create<CallCheckLink>();
    check->id = "g1";
    std::string linked;
    // The user and the level are joined into one text, so the expected value is the player's id
    // followed by 1.
    check->Call([&](CallCheckLink& call) { linked = call.linkedUser + std::to_string(call.playerLevel); });
    AwaitAnswers();
    EXPECT_EQ(linked, The<UserModel>().id_user + '1') << "his first building";
}

} // namespace
} // namespace Velmora::Server
