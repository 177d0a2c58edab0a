#include "engine/scene/SceneObject.h"
#include "server/account/AuthenticationPorts.h"
#include "support/MenuTest.h"
#include "ui/framework/MenuController.h"
#include "ui/framework/UISystem.h"
#include "ui/shell/LoadingUseCases.h"
#include "ui/shell/settings/PlatformSignIn.h"

namespace Velmora::UI {
namespace {

// Plays both the sign-in and the linking of accounts. Authenticate answers nothing by itself, so a
// wait lasts until the test calls succeed or fail.
struct Platform : Server::IAuthenticationSystem, Server::IAccountLinks {
    std::string SocialNetworkName() const override { return {}; }
    void Authenticate(Callback<void(const std::string&)> onSucceed,
                      Callback<void(const std::string&)> onError) override
    {
        succeed = onSucceed;
        fail = onError;
    }
    bool IsAuthenticated() const override { return false; }
    std::string GetUserId() const override { return "g1"; }
    void SignOff() override { calls += "off "; }
    void LinkAccount() override { calls += "link "; }
    Callback<void(const std::string&)> succeed, fail;
    std::string calls;
};

TEST_F(MenuTest, ThePlayerWaitsWhileTheDeviceSignsHimIn)
{
    GetEngine().GetTypes().Add<UISystem>();
    Open(R"({ "name": "UI", "Canvas": {}, "UISystem": { "_uiContainer": "UI", "_menusContainer": "UI" } })");
    UISystem& menus = Find<UISystem>("UI");
    Container container(&GetEngine().GetContainer());
    GetEngine().GetContainer().Instance(menus);
    Open(R"({ "name": "Loading", "MenuView": {}, "MenuController": { "_identifier": "LOADING" } })");
    GetEngine().GetScenes().Find("Loading")->SetParent(&menus.Object());
    menus.Initialize();
    Platform platform;
    container.Instance<Platform, Server::IAuthenticationSystem, Server::IAccountLinks>(platform);
    container.Single<LoadingUseCases>();
    const auto signIn = container.Make<PlatformSignIn>();
    // Returns how many menus are open 0.4 seconds after the request: 1 while the player waits, 0
    // if there is nothing to wait for.
    const auto start = [&](bool isOn) {
        signIn->SetGameCenterAuthentification(isOn, Callback<void()>([&] { platform.calls += "success "; }),
                                              Callback<void()>([&] { platform.calls += "error "; }));
        Seconds(0.4);
        return menus.MenusInStack().size();
    };

    EXPECT_EQ(start(true), 1u);
    platform.fail("no network");
    EXPECT_EQ(std::exchange(platform.calls, {}), "error ");
    Seconds(0.4);
    EXPECT_TRUE(menus.MenusInStack().empty());

    EXPECT_EQ(start(true), 1u);
    platform.succeed("g1");
    // The account is linked before the caller hears of the success.
    EXPECT_EQ(std::exchange(platform.calls, {}), "link success ");
    Seconds(0.4);

    EXPECT_EQ(start(true), 1u);
    Seconds(10);
    EXPECT_EQ(std::exchange(platform.calls, {}), "error ") << "nobody waits for ever";
    // An answer after the time has run out must change nothing: neither "link" nor "success" may
    // follow the error already reported.
    platform.succeed("g1");
    EXPECT_EQ(platform.calls, "");
    Seconds(0.4);
    EXPECT_EQ(start(false), 0u);
    EXPECT_EQ(platform.calls, "off ");
}

} // namespace
} // namespace Velmora::UI
