/*
 * Checks the calls of the client against the server from both sides. CatalogueTest sends every
 * call that the factory creates to the server and compares the code it ends with to the expected
 * one. RepliesTest points the client at a line that gives answers written in the test, and looks
 * at what the client makes of them. Both add the base game's types before Start, whose settings
 * name the installers that belong to them.
 */
#include <fmt/format.h>

#include <map>
#include <optional>
#include <regex>

#include "backend/Commands.h"
#include "data/player/GameDynamicModel.h"
#include "economy/currencies/PremiumCalls.h"
#include "monetization/purchases/CallInGame.h"
#include "server/account/LoginCalls.h"
#include "server/catalogue/PurchaseCalls.h"
#include "server/profile/UserModel.h"
#include "server/save/SaveCalls.h"
#include "support/BadLine.h"
#include "support/ServerTest.h"
#include "template/buildings/BuildingsInstaller.h"
#include "template/characters/CharacterCalls.h"
#include "template/characters/CharactersInstaller.h"
#include "template/chests/ChestCalls.h"
#include "template/chests/ChestSystem.h"
#include "template/items/ItemCalls.h"
#include "template/items/ItemSystem.h"
#include "template/sales/SalesCalls.h"
#include "template/sales/SalesSystem.h"

namespace Velmora::Server {
namespace {

/// The installers of the maker's base game that offer calls.
constexpr const char* baseGame = R"("DIBuildingServiceInstaller": {}, "DIChestInstaller": {},
                                    "DIGachaInstaller": {}, "DIItemInstaller": {}, "DICharacterServiceInstaller": {}, "DISalesInstaller": {})";

// Has to run before Start in each fixture, since the settings given there name installers from
// these modules.
void AddBaseGameTypes(Types& types)
{
    Velmora::Buildings::AddBuildingsTypes(types);
    Velmora::Characters::AddCharactersTypes(types);
    Velmora::Chests::AddChestsTypes(types);
    Gacha::AddGachaTypes(types);
    Velmora::Items::AddItemsTypes(types);
    Sales::AddSalesTypes(types);
}

class CatalogueTest : public ServerTest {
protected:
    void SetUp() override
    {
        AddBaseGameTypes(GetEngine().GetTypes());
        Start(
            R"({ "DIFriendSystemInstaller": {}, "DIInboxSystemInstaller": {}, "DiClanSystemInstaller": {},
                    "DIRankingInstaller": {}, "DIQuestsSystemInstaller": {}, "DIStatisticsSystemInstaller": {},
                    "DiCombatLogInstaller": {}, )" +
            std::string(baseGame) + " }");
        // These two calls are bound by hand, in addition to what the installers named above bring
        // along.
        Container& container = GetEngine().GetContainer();
        container.Build([&] {
            container
                .SingleAtOnce<CallCreators<Currencies::CallAddPremium, Currencies::CallUsePremiumName>>();
        });
    }

    /// Sets every parameter and tells how the call ended.
    int Send(CallBase& call)
    {
        // The examples come first, because the loop would otherwise overwrite the two values
        // chosen below.
        for (AnyParameter* parameter : call.Parameters()) {
            parameter->SetExample();
        }
        // Has is asked first so that a call without this parameter is sent without it.
        if (call.callParameters.Has("currency")) {
            call.callParameters.Set("currency", "gems");
        }
        if (call.callParameters.Has("spendResources")) {
            call.callParameters.Set("spendResources", true);
        }
        int code = 0;
        // Success and refusal are stored alike, so the caller compares one number and needs not
        // know which callback ran.
        call.Call([&](CallBase& ended) { code = ended.errorCode; },
                  [&](CallBase& ended) { code = ended.errorCode; });
        // Goes on while the code is zero, for at most 100 frames. A call that has not ended by
        // then yields 0.
        for (int i = 0; i < 100 && code == 0; ++i) { // a login fetches the game's data before it ends
            Frames(1);
        }
        return code;
    }
};

TEST_F(CatalogueTest, HasAnAnswerToEveryCallOfTheGame)
{
    // What the rules say to made-up values.
    const std::map<std::string, int> refused{
        {"Buy/InGame", ErrorCodes::InGameNotFound}, // nothing is sold yet
        {"Clan/CreateClan", ErrorCodes::ClanCreateInvalidName},
        {"Clan/GetClanInfo", ErrorCodes::ClanDoesNotExists},
        {"Clan/JoinClan", ErrorCodes::ClanDoesNotExists},
        {"Clan/LeaveClan", ErrorCodes::ClanNotInClan},
        {"Clan/KickPlayer", ErrorCodes::ClanNotInClan},
        {"Clan/UpdateClanVisuals", ErrorCodes::ClanNotInClan},
        {"Quests/Claim", ErrorCodes::QuestsNotFound},
        {"InBox/Delete", ErrorCodes::InBoxMessageNotFound},
        {"InBox/Claim", ErrorCodes::InBoxMessageNotFound},
        {"Friends/Invite", ErrorCodes::FriendsInvalidUser},
        {"Friends/Accept", ErrorCodes::FriendsUserNotPending},
        {"Friends/Cancel", ErrorCodes::FriendsUserNotPending},
        {"Friends/SendGift", ErrorCodes::FriendsNotFriends},
        {"User/ConvertResource", ErrorCodes::UserUnknownResource},
        {"User/FillWarehouse", ErrorCodes::UserUnknownResource},
        {"ChestsService/StartOpen", ErrorCodes::ChestsInvalidInstanceId},
        {"ChestsService/OpenInstantly", ErrorCodes::ChestsInvalidInstanceId},
        {"ChestsService/FinishOpen", ErrorCodes::ChestsInvalidInstanceId},
        {"ChestsService/FinishOpenInstantly", ErrorCodes::ChestsInvalidInstanceId},
        {"FreeChestsService/FinishOpen", ErrorCodes::ChestsInvalidInstanceId},
        {"Spin/Launch", ErrorCodes::SpinNotFound},
        {"InventoryService/Move", ErrorCodes::InventoryInvalidInstanceId},
        {"InventoryService/Swap", ErrorCodes::InventoryInvalidInstanceId},
        {"InventoryService/Remove", ErrorCodes::InventoryInvalidInstanceId},
        {"Item/Craft", ErrorCodes::ItemsInvalidInstanceId},
        {"ItemService/ImproveItem", ErrorCodes::ItemsInvalidInstanceId},
        {"BuildingService/CreateMainBuilding", ErrorCodes::BuildingsInvalidId},
        {"BuildingService/Create", ErrorCodes::BuildingsInvalidId},
        {"BuildingService/CreateInstantly", ErrorCodes::BuildingsInvalidId},
        {"BuildingService/LevelUp", ErrorCodes::BuildingsInvalidInstanceId},
        {"BuildingService/LevelUpInstantly", ErrorCodes::BuildingsInvalidInstanceId},
        {"BuildingService/CancelLevelUp", ErrorCodes::BuildingsInvalidInstanceId},
        {"BuildingService/FinishLevelUp", ErrorCodes::BuildingsInvalidInstanceId},
        {"BuildingService/FinishLevelUpInstantly", ErrorCodes::BuildingsInvalidInstanceId},
        {"BuildingService/Produce", ErrorCodes::BuildingsInvalidInstanceId},
        {"BuildingService/Boost", ErrorCodes::BuildingsInvalidInstanceId},
        {"BuildingService/Collect", ErrorCodes::BuildingsInvalidInstanceId}};
    // Registration and a first save come before the loop, so that the other calls are made by a
    // player the server knows. Both have to succeed, or the codes expected below would mean
    // little.
    EXPECT_EQ(Send(*Create<CallUserRegister>()), ErrorCodes::None);
    EXPECT_EQ(Send(*Create<CallSaveData>()), ErrorCodes::None);
    for (const std::shared_ptr<CallBase>& call : The<CallFactory>().CreateAll()) {
        // The bool serves as the start position: "/Clan/JoinClan" is cut from 1 and
        // "Clan/JoinClan" from 0, so both give the same name for the table.
        const std::string name = call->Command().substr(call->Command().starts_with('/'));
        const Backend::Command* command = Backend::FindCommand(name);
        // Fatal, unlike the checks below, because the row is dereferenced right after it.
        ASSERT_TRUE(command) << "the server has no row for " << name;
        for (const AnyParameter* parameter : call->Parameters()) {
            // The word boundaries keep a short name from being found inside a longer one: "id"
            // does not match in "id_user", since the underscore counts as part of a word.
            const std::regex wanted(std::string("\\b") + parameter->Name() + "\\b");
            EXPECT_TRUE(std::regex_search(command->parameters, wanted))
                << "the server doesn't know a parameter of " << name << ": " << parameter->Name();
        }
        // The table of refusals goes first, then whether the row has work to do. "Clan/LeaveClan"
        // thus expects ClanNotInClan, a working row outside the table None, and a row without work
        // NotImplemented.
        const int expected = refused.contains(name) ? refused.at(name)
                             : command->work        ? ErrorCodes::None
                                                    : ErrorCodes::NotImplemented;
        EXPECT_EQ(Send(*call), expected) << name;
        // The result flag has to agree with the code: it is OK exactly where no error is expected.
        EXPECT_EQ(call->result == CallBase::RESULT_OK, expected == ErrorCodes::None) << name;
    }
}

/// Gives the server's answers itself.
class RepliesTest : public ServerTest {
protected:
    RepliesTest()
    {
        AddBaseGameTypes(GetEngine().GetTypes());
        Start("{ " + std::string(baseGame) + " }");
        // Possible only after Start, as the port belongs to the running server. From the next
        // statement on, calls go to the address of this line.
        line.emplace(server->Port());
        The<CoreServerSettings>().SetAddress({line->Address()});
        The<IMessageBusGlobalSubscriber>().Subscribe<Chests::EventGachaCallSuccessful>(
            {this, &RepliesTest::OnPrizes});
    }
    // The bus holds a handler bound to this object, and line and heard are destroyed before the
    // base class, so the engine has to be closed while they still exist.
    ~RepliesTest() override { CloseEngine(); }

    /// Runs the handler once the answer is there.
    template <class T>
    void Call(const char* answer, const std::function<void(T&)>& onOk = {})
    {
        // The answer is laid ready before the call is sent, so there is one to give when the
        // request arrives.
        line->Answer(answer);
        // Stays false if the call is refused or gets no answer, and the test then fails naming the
        // answer it gave.
        bool isOk = false;
        Create<T>()->Call([&](T& call) {
            isOk = true;
            if (onOk) {
                onOk(call);
            }
        });
        AwaitAnswers();
        EXPECT_TRUE(isOk) << answer;
    }
    // Writes into the same text as the callbacks of the calls, so that one comparison shows the
    // order in which they ran.
    void OnPrizes(const Chests::EventGachaCallSuccessful& event)
    {
        heard += fmt::format("{} prizes ", event.prizes.size());
    }

    // Optional because it cannot be built before the constructor has started the server and knows
    // its port.
    std::optional<BadLine> line;
    std::string heard;
};

TEST_F(RepliesTest, PrizesAreAnnouncedBeforeTheirCallerGoesOn)
{
    const char* answer = R"({"result":1,"prizes":[{"type":"GEMS","value":5},{"type":"GEMS"}]})";
    // Gets the same answer as the call after it, yet must announce nothing: only "started " is
    // heard. The second call adds "2 prizes " and then "opened ". The prize without a value counts
    // as well.
    Call<Chests::CallStartOpen>(answer, [&](auto&) { heard += "started "; });
    Call<Chests::CallFinishOpen>(answer, [&](auto&) { heard += "opened "; });
    EXPECT_EQ(heard, "started 2 prizes opened ");
}

TEST_F(RepliesTest, SalesEndWhenTheServerSaysSo)
{
    // Held by reference, so both size checks see what the answers did to the model itself.
    const auto& sales = The<GameData::GameDynamicModel>().incrementalSales;
    Call<Purchases::CallRefreshIncrementalSales>(
        R"({"result":1,"noIncrementalSales":false,"dynamicData":{"incrementalSales":{"a":{},"b":{}}}})");
    EXPECT_EQ(sales.Size(), 2u);
    // The flag alone has to empty the collection, as this answer brings no dynamicData: two sales
    // become none.
    Call<Purchases::CallPurchaseIncrementalSale>(R"({"result":1,"noIncrementalSales":true})");
    EXPECT_EQ(sales.Size(), 0u);
}

TEST_F(RepliesTest, CraftingBringsThePlayerUnderANameOfItsOwn)
{
    // The player comes under "model" in this answer, and his id has to reach the shared UserModel.
    Call<Items::CallCraftItem>(R"({"result":1,"model":{"id_user":"nine"}})");
    EXPECT_EQ(The<UserModel>().id_user, "nine");
}

TEST_F(RepliesTest, TheCallerReadsWhatIsMeantForHim)
{
    // The id is read from the call itself, within the callback.
    Call<Characters::CallCharacterEvolve>(R"({"result":1,"id":"knight"})",
                                          [&](auto& call) { heard += call.id; });
    Container& container = GetEngine().GetContainer();
    // The creator for this call is bound first, because Call creates one in the next statement.
    container.Build([&] { container.SingleAtOnce<CallCreators<Velmora::Purchases::CallInGame>>(); });
    // Uses at, so an answer whose prizes were not read throws instead of reading past the end. The
    // type is added with a space before it, which gives "knight GEMS".
    Call<Velmora::Purchases::CallInGame>(R"({"result":1,"prizes":[{"type":"GEMS","value":5}]})",
                                         [&](auto& call) { heard += ' ' + call.prizes.at(0).type; });
    EXPECT_EQ(heard, "knight GEMS");
}

} // namespace
} // namespace Velmora::Server
