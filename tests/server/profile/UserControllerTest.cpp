#include <gtest/gtest.h>

#include "engine/Container.h"
#include "engine/Json.h"
#include "server/profile/UserController.h"

namespace Velmora::Server {
namespace {

class UserControllerTest : public ::testing::Test {
protected:
    UserControllerTest()
    {
        container.Instance(player);
        container.Inject(users);
    }
    /// Of each amount that a subscriber of the gems has heard.
    UserController::OnAmount Hear()
    {
        return UserController::OnAmount([this](const std::int32_t& amount) { heard.push_back(amount); });
    }

    UserModel player;
    Container container;
    UserController users;
    std::vector<int> heard;
};

TEST_F(UserControllerTest, KeepsItsSubscribersWhenAReplyComes)
{
    EXPECT_EQ(users.AddResourceAmount("gems", 5), 0) << "before the login nobody has any";
    EXPECT_FALSE(users.SubscribeLocal("gems", Hear()));
    ReadJson(R"({"resources":{"gems":5,"stars":3},"campaign":"spring","data_save_time":7})", player);
    const Subscription subscription = users.SubscribeLocal("gems", Hear());
    ReadJson(R"({"resources":{"gems":10},"campaign":null,"data_save_time":null})", player);
    ReadJson(R"({"resources":{"gems":10}})", player);
    EXPECT_EQ(users.AddResourceAmount("gems", -12), -2);
    EXPECT_EQ(heard, (std::vector{5, 10, -2}));
    EXPECT_EQ(users.GetResourceAmount("stars"), 3);
    EXPECT_EQ(player.Campaign, "spring");
    EXPECT_EQ(player.data_save_time, 7);
    users.UnSubscribeLocal(subscription);
    EXPECT_EQ(users.SpendResource("gems", 1), -3);
    EXPECT_EQ(heard.size(), 3u);
}

TEST_F(UserControllerTest, StopsAtTheBoundsOfAnAmount)
{
    ReadJson(R"({"resources":{"gems":2147483647}})", player);
    EXPECT_EQ(users.AddResourceAmount("gems", 1), 2'147'483'647);
    EXPECT_EQ(users.SpendResource("gems", 1LL << 40), -2'147'483'647 - 1);
}

} // namespace
} // namespace Velmora::Server
