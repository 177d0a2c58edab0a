#include "server/account/AccountLinkUseCases.h"
#include "server/account/LoginCalls.h"
#include "server/profile/UserModel.h"
#include "support/ServerTest.h"

namespace Velmora::Server {
namespace {

struct Platform : IAuthenticationSystem {
    std::string SocialNetworkName() const override { return "GooglePlay"; }
    void Authenticate(Callback<void(const std::string&)>, Callback<void(const std::string&)>) override {}
    bool IsAuthenticated() const override { return true; }
    std::string GetUserId() const override { return "g1"; }
    void SignOff() override {}
};

TEST_F(ServerTest, APlayerIsLinkedWithHisAccountOnTheDeviceOnce)
{
    Start();
    const auto enter = Create<CallUserRegister>();
    enter->lang = std::string("EN");
    enter->country = std::optional<std::string>();
    enter->IDFA = std::string();
    enter->IDFV = std::string("device");
    enter->AppsflyerId = std::string();
    enter->Call();
    AwaitAnswers();
    Frames(60);

    Platform platform;
    Container container(&GetEngine().GetContainer());
    container.Instance<Platform, IAuthenticationSystem>(platform);
    const auto links = container.Make<AccountLinkUseCases>();
    std::string log;
    const Log::Listening listening([&](LogLevel, const std::string& line) { log += line + "\n"; });
    for (int time = 0; time < 2; ++time) {
        links->LinkAccount();
        AwaitAnswers();
        Frames(5);
        AwaitAnswers();
        Frames(5);
    }
    EXPECT_TRUE(The<UserModel>().IsUserModelLinked());
    EXPECT_NE(log.find("CheckLink error: 1902"), log.npos);
    EXPECT_EQ(log.find("CheckLink error"), log.rfind("CheckLink error"))
        << "the second time there is nothing to do";
    TakeLog();
}

} // namespace
} // namespace Velmora::Server
