#include "data/player/GameDynamicModel.h"
#include "economy/currencies/PremiumCalls.h"
#include "server/account/AccountCalls.h"
#include "server/account/LoginCalls.h"
#include "server/calls/CallEcho.h"
#include "server/catalogue/BuildingCalls.h"
#include "server/catalogue/ChestCalls.h"
#include "server/catalogue/ItemCalls.h"
#include "server/catalogue/PurchaseCalls.h"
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
    EXPECT_EQ(Send<Purchases::CallInGame>([](Purchases::CallInGame& call) {
                  call.inGame = "nothing";
                  call.PurchaseContext = "test";
              }),
              801);
    EXPECT_EQ(Send<Purchases::CallProgressSet>([](Purchases::CallProgressSet& call) {
                  call.chapter = "TUTORIAL";
                  call.currentLevel = 3;
              }),
              99);
    EXPECT_EQ(The<GameData::GameDynamicModel>().GetProgressLevel("TUTORIAL"), 3);
    EXPECT_EQ(Send<CallSaveData>([](CallSaveData& call) {
                  call.data_time = 1;
                  call.data_name = std::string("Save");
                  call.body = std::string("b");
              }),
              99);
    EXPECT_EQ(Send<CallLoadData>([](CallLoadData& call) { call.data_name = std::string("Save"); }), 99);
}

TEST_F(CatalogueTest, RefusesWhatIsStillToComeOnceItsParametersAreRight)
{
    Start();
    EXPECT_EQ(Send<CallUserRegister>([](CallUserRegister& call) {
                  call.lang = "EN";
                  call.IDFA = "";
                  call.IDFV = "device";
                  call.AppsflyerId = "";
              }),
              99);
    const auto building = [](Buildings::CallBuildingsBase& call) {
        call.Time = 1;
        call.Id = "b";
    };
    const auto newBuilding = [&](auto& call) {
        building(call);
        call.StaticId = "s";
    };
    const auto chest = [](auto& call) {
        call.Time = 1;
        call.Id = "c";
    };
    const auto slots = [](Items::InventoryCall& call) {
        call.SourceInventoryId = "i";
        call.Time = 1;
    };
    const auto nothing = [](auto&) {};
    using namespace Purchases;
    const int codes[]{Send<Buildings::CallCreate>(newBuilding),
                      Send<Buildings::CallCreateInstantly>(newBuilding),
                      Send<Buildings::CallCreateMainBuilding>(building),
                      Send<Buildings::CallLevelUp>(building),
                      Send<Buildings::CallLevelUpInstantly>(building),
                      Send<Buildings::CallCancelLevelUp>(building),
                      Send<Buildings::CallFinishLevelUp>(building),
                      Send<Buildings::CallFinishLevelUpInstantly>(building),
                      Send<Buildings::CallProduce>(building),
                      Send<Buildings::CallCollect>(building),
                      Send<Buildings::CallBoost>(building),
                      Send<Chests::CallStartOpen>(chest),
                      Send<Chests::CallOpenInstantly>(chest),
                      Send<Chests::CallFinishOpen>(chest),
                      Send<Chests::CallFinishOpenInstantly>(chest),
                      Send<Chests::CallFinishOpenFree>(chest),
                      Send<Chests::CallSpinLaunch>([](Chests::CallSpinLaunch& call) { call.spin = "s"; }),
                      Send<Items::CallMove>([&](Items::CallMove& call) {
                          slots(call);
                          call.SoruceSlotID = "1";
                          call.TargetInventoryId = "i";
                          call.TargetSlotID = "2";
                      }),
                      Send<Items::CallSwap>([&](Items::CallSwap& call) {
                          slots(call);
                          call.SoruceSlotID = "1";
                          call.TargetSlotID = "2";
                      }),
                      Send<Items::CallRemove>([&](Items::CallRemove& call) {
                          slots(call);
                          call.ItemId = "x";
                          call.Quantity = 3;
                      }),
                      Send<Items::CallCraftItem>([](Items::CallCraftItem& call) {
                          call.Time = 1;
                          call.DynamicItemId = "d";
                          call.StaticItemId = "s";
                          call.Quantity = 3;
                          call.TargetInventory = "i";
                      }),
                      Send<Items::CallImproveItem>([](Items::CallImproveItem& call) {
                          call.Time = 1;
                          call.DynamicItemId = "d";
                      }),
                      Send<Items::CallCharacterEvolve>(chest),
                      Send<CallUserConvertResource>([](CallUserConvertResource& call) {
                          call.resource = "money";
                          call.amount = 1;
                      }),
                      Send<CallUserFillWarehouse>([](CallUserFillWarehouse& call) {
                          call.resource = "money";
                          call.percentage = 0.5f;
                      }),
                      Send<CallRefreshSales>(nothing),
                      Send<CallRefreshIncrementalSales>(nothing),
                      Send<CallPurchaseIncrementalSale>(
                          [](CallPurchaseIncrementalSale& call) { call.incrementalSaleId = "s"; }),
                      Send<CallAddMessage>([](CallAddMessage& call) {
                          call.channel = "c";
                          call.message = "m";
                      }),
                      Send<CallGetHistory>([](CallGetHistory& call) { call.channel = "c"; })};
    for (std::size_t i = 0; i < std::size(codes); ++i) {
        EXPECT_EQ(codes[i], -1) << "number " << i;
    }
}

} // namespace
} // namespace Velmora::Server
