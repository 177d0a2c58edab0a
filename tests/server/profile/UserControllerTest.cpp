/*
 * Checks the player's amounts as `UserController` changes and announces them. Replies of the
 * server are imitated by reading JSON straight into the `UserModel` that the controller works on,
 * and subscribers write what they hear into one list. So the tests can tell a change that was
 * announced from one that was merely stored.
 */
#include "data/tables/OstGameStaticModel.h"
#include "engine/files/Json.h"
#include "server/profile/UserController.h"
#include "support/ServerTest.h"

namespace Velmora::Server {
namespace {

class UserControllerTest : public ServerTest {
protected:
    // `player` is declared before `users`, so `StartWithPrice` has started the game by the time
    // the controller is asked for.
    UserControllerTest() : player(StartWithPrice()), users(The<UserController>()) {}
    ~UserControllerTest() override { CloseEngine(); }

    /// Two gems for each star.
    UserModel& StartWithPrice()
    {
        Start();
        GameData::ResourceStaticModel& star = The<GameData::OstGameStaticModel>().resources.Make("stars");
        star.interpolate_conversion = true;
        // 10 to 20 stars cost 20 to 40 gems. The tests buy 5, below that range, and the same rate
        // holds: 10 gems.
        star.premium_conversion_range = {10, 20};
        star.premium_conversion_value = {20, 40};
        return The<UserModel>();
    }
    /// Each amount that a subscriber of the gems has heard.
    UserController::OnAmount Hear()
    {
        return UserController::OnAmount([this](const std::int32_t& amount) { heard.push_back(amount); });
    }

    UserModel& player;
    UserController& users;
    std::vector<int> heard;
};

TEST_F(UserControllerTest, KeepsItsSubscribersWhenAReplyComes)
{
    EXPECT_EQ(users.AddResourceAmount("gems", 5), 0) << "before the login nobody has any";
    EXPECT_FALSE(users.SubscribeLocal("gems", Hear()));
    ReadJson(R"({"resources":{"gems":5,"stars":3},"campaign":"spring","data_save_time":7})", player);
    const Subscription subscription = users.SubscribeLocal("gems", Hear());
    // A null leaves the old value in place, as the checks of `Campaign` and `data_save_time` show,
    // and a resource that the reply leaves out, here the stars, keeps its amount.
    ReadJson(R"({"resources":{"gems":10},"campaign":null,"data_save_time":null})", player);
    ReadJson(R"({"resources":{"gems":10}})", player);
    EXPECT_EQ(users.AddResourceAmount("gems", -12), -2);
    // 5 comes from subscribing itself, 10 from the first reply and -2 from spending 12. The second
    // reply with 10 changes nothing and isn't heard.
    EXPECT_EQ(heard, (std::vector{5, 10, -2}));
    EXPECT_EQ(users.GetResourceAmount("stars"), 3);
    EXPECT_EQ(player.Campaign, "spring");
    EXPECT_EQ(player.data_save_time, 7);
    users.UnSubscribeLocal(subscription);
    EXPECT_EQ(users.SpendResource("gems", 1), -3);
    EXPECT_EQ(heard.size(), 3u);
}

TEST_F(UserControllerTest, EndsAllSubscriptionsAtOnce)
{
    ReadJson(R"({"resources":{"gems":5},"elo":6})", player);
    users.SubscribeLocal("gems", Hear());
    users.SubscribeElo(Hear());
    users.UnSubscribeLocalAll();
    ReadJson(R"({"resources":{"gems":7},"elo":8})", player);
    // Both values were heard on subscribing; the 7 and 8 of the later reply no longer arrive.
    EXPECT_EQ(heard, (std::vector{5, 6}));
    EXPECT_EQ(users.GetElo(), 8);
    EXPECT_EQ(users.GetUserCurrentLevel(), -1) << "this game has no main character";
}

TEST_F(UserControllerTest, StopsAtTheBoundsOfAnAmount)
{
    ReadJson(R"({"resources":{"gems":2147483647}})", player);
    EXPECT_EQ(users.AddResourceAmount("gems", 1), 2'147'483'647);
    // 1LL << 40 is far beyond 32 bits, yet the balance stops at the lowest value instead of
    // wrapping around.
    EXPECT_EQ(users.SpendResource("gems", 1LL << 40), -2'147'483'647 - 1);
}

TEST_F(UserControllerTest, ConvertsAtOnceAndNeverTheWholeBalance)
{
    EXPECT_FALSE(users.ConvertResourcesFromPremium("gems", "stars", 5)) << "the player has neither";
    ReadJson(R"({"resources":{"gems":10,"stars":3}})", player);
    // The price of 10 gems equals the balance, which is refused and takes nothing. With 11 gems
    // the same purchase passes and leaves 1.
    EXPECT_FALSE(users.ConvertResourcesFromPremium("gems", "stars", 5));
    EXPECT_EQ(users.GetResourceAmount("gems"), 10);
    users.AddResourceAmount("gems", 1);
    EXPECT_TRUE(users.ConvertResourcesFromPremium("gems", "stars", 5));
    EXPECT_EQ(users.GetResourceAmount("gems"), 1);
    EXPECT_EQ(users.GetResourceAmount("stars"), 8);
    // The balances above changed before any answer came. The server's refusal arrives here and
    // leaves a line in the log, which has to be taken.
    AwaitAnswers();
    EXPECT_EQ(TakeLog(), "Sync Error event received\n") << "the server knows no such player";
}

} // namespace
} // namespace Velmora::Server
