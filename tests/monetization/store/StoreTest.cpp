/*
 * Runs the purchase system against a scripted store and a test server, frame by frame. Enter
 * builds the store scene, fills in the products and starts the login and store tasks; Buy then
 * begins a purchase whose result is appended to a string, and Until turns frames until it has
 * arrived. Payments that come in without a running purchase take another way, through the store
 * listener to the server and back as LatePaymentEvent. The tests compare how often the store was
 * asked, what was counted as paid and what was logged.
 */
#include <fmt/format.h>

#include "data/player/GameDynamicModel.h"
#include "data/tables/OstGameStaticModel.h"
#include "kernel/messaging/IMessageBus.h"
#include "kernel/restart/RestartManager.h"
#include "kernel/tasks/TaskManager.h"
#include "monetization/store/NativeInAppSystem.h"
#include "monetization/store/StoreInstaller.h"
#include "support/BadLine.h"
#include "support/ScriptedStore.h"
#include "support/ServerTest.h"
#include "telemetry/recorder/ServiceRecorder.h"

namespace Velmora::Store {
namespace {

/// Notes how the store opens, and fails over it.
struct StoreWatcher : Component, INativeInAppEventsListener {
    void OnNativeInAppInitialized() override { Note("open "); }
    void OnNativeInAppInitializeFailed() override { Note("closed "); }
    void Note(const char* what)
    {
        // The word is added before the throw, so a listener that fails still leaves its trace.
        // Seeing both words shows that the exception did not stop the store from going on.
        seen += what;
        throw std::runtime_error("unready");
    }
    std::string seen;
};

/// The game's side of a store, and a server that counts what was paid there.
class StoreTest : public ServerTest {
protected:
    // The message bus and the purchase callbacks hold a pointer to this fixture. The engine has to
    // close here, because the members below are gone by the time the base destructor runs.
    ~StoreTest() override { CloseEngine(); }

    void Enter(const std::vector<PaidPurchase>& open = {})
    {
        // Types come first, since Start and Open create components by name. Products and open
        // purchases must be in the store before StartTasks, because the store task reads them once
        // Login is done.
        AddTypes<ScriptedStore>();
        AddStoreTypes(GetEngine().GetTypes());
        Start(R"({ "name": "Store", "DIInAppInstaller": {}, "ScriptedStore": {} })");
        store = &Find<ScriptedStore>("Store");
        for (const char* sku : {"velmora.gems.1", "velmora.gems.2"}) {
            store->products.push_back({sku, "", "", "$1", "", "USD", 1});
        }
        store->open = open;
        The<IMessageBus>().Subscribe<LatePaymentEvent>({this, &StoreTest::OnLatePayment});
        Open(
            R"({ "TaskManager": {}, "name": "Boot", "children": [ { "name": "Login", "TaskLoginOrRegister": {} },
                    { "TaskInitNativeInApps": { "dependencies": ["Login"] } } ] })");
        GetEngine().GetScenes().Find("Boot")->Get<TaskManager>()->StartTasks();
        Until([this] { return The<INativeInAppSystem>().AreNativeInAppsLoaded(); });
    }
    template <class Condition>
    void Until(const Condition& condition)
    {
        // Gives up after 2000 frames instead of hanging. The condition is evaluated once more
        // afterwards to report the failure, so it must not change anything.
        for (int i = 0; i < 2000 && !condition(); ++i) {
            Frames(1);
        }
        EXPECT_TRUE(condition());
    }
    void Buy(const char* id)
    {
        const auto& record = *The<GameData::OstGameStaticModel>().GetInApp(id);
        // The callback keeps the bare id pointer until the purchase ends, so callers have to pass
        // text that lives that long, such as a literal.
        The<IInAppSystem>().Purchase(record, "Shop", OnPurchase([this, id](PURCHASE_RESULT result) {
                                         ended += fmt::format("{}:{} ", id, EnumText(result));
                                     }));
    }
    int Paid(const char* id)
    {
        const auto* paid = The<GameData::GameDynamicModel>().statistics.Find(std::string("PAID_") + id);
        // The statistic does not exist before the first payment, which counts as 0.
        return paid ? paid->int_value : 0;
    }
    void OnLatePayment(const LatePaymentEvent&) { ++latePayments; }

    ScriptedStore* store = nullptr;
    std::string ended;
    int latePayments = 0;
};

TEST_F(StoreTest, AsksTheStoreAsOftenAsTheSettingsSayAndTellsHowItEnded)
{
    Write("Settings/InAppSettings.jsonc", R"({ "InAppSettings": { "_maxPurchaseTries": 3 } })");
    Enter();
    struct Case {
        std::deque<ScriptedStore::Answer> answers;
        const char* ended;
        int asked;
    };
    const ScriptedStore::Answer fails{eStoreFailure::Unknown, 0.1f};
    // Unknown failures are asked again up to the limit of 3, while a cancelled or declined payment
    // ends the purchase at once. So one failure followed by a cancel asks twice, and an empty
    // answer stands for a sale.
    const Case cases[]{{{fails, fails, fails}, "GEMS_1:ERROR ", 3},
                       {{fails, {eStoreFailure::UserCancelled, 0.1f}}, "GEMS_1:CANCEL ", 2},
                       {{{eStoreFailure::PaymentDeclined, 0}}, "GEMS_1:CANCEL ", 1},
                       {{fails, {}}, "GEMS_1:SUCCESS ", 2}};
    for (const Case& planned : cases) {
        ended.clear();
        store->asked = 0;
        store->answers = planned.answers;
        Buy("GEMS_1");
        EXPECT_TRUE(The<RestartManager>().IsMinimizedCheckDisabled()) << "the store may cover the game";
        Buy("GEMS_2"); // one at a time
        Until([this] { return !ended.empty(); });
        // Two more frames give a second answer the chance to show up. The refused GEMS_2 must
        // leave nothing in the text.
        Frames(2);
        EXPECT_EQ(ended, planned.ended);
        EXPECT_EQ(store->asked, planned.asked);
        EXPECT_FALSE(The<RestartManager>().IsMinimizedCheckDisabled());
    }
    EXPECT_EQ(Paid("GEMS_1"), 1);
    std::string events;
    for (const std::string& line : The<Telemetry::ServiceRecorder>().Lines()) {
        for (const char* kind : {"fb_mobile_initiated_checkout", "business", "resource"}) {
            const bool isOfPurchase = line.find(fmt::format(R"("operation":"{}")", kind)) != line.npos &&
                                      line.find("GEMS_1") != line.npos;
            events += isOfPurchase ? fmt::format("{} ", kind) : "";
        }
    }
    // The store was asked 3 + 2 + 1 + 2 = 8 times, but checkout is reported once per purchase,
    // hence four. The other two events belong to the single success.
    EXPECT_EQ(events,
              "fb_mobile_initiated_checkout fb_mobile_initiated_checkout fb_mobile_initiated_checkout "
              "fb_mobile_initiated_checkout business resource ");
    TakeLog();
}

TEST_F(StoreTest, TellsTheServerOfAllThatIsOpenAndMixesNothingUp)
{
    Enter();
    const PaidPurchase good = store->Sell("velmora.gems.2");
    PaidPurchase altered = store->Sell("velmora.gems.2");
    // A space inside the receipt makes it differ from what was sold, so the server has to refuse
    // this one.
    altered.receipt.insert(1, " ");
    auto& listener = The<NativeInAppSystem>();
    // The answer takes 1 to come, which keeps the purchase of GEMS_1 running while the late
    // payments are delivered.
    store->answers = {{{}, 1}};
    Buy("GEMS_1");
    Frames(2);
    // While the player looks at the sheet.
    for (const PaidPurchase& late : {good, good, altered, store->Sell("velmora.gems.2")}) {
        listener.OnPurchaseProcessed(late);
    }
    // Four deliveries give two late payments: the repeated one counts once, the altered one not at
    // all, and the last is a sale of its own. With GEMS_1 that makes three counted purchases.
    Until([this] { return latePayments == 2; });
    EXPECT_EQ(ended, "") << "the sheet is still open";
    Until([this] { return !ended.empty(); });
    EXPECT_EQ(ended, "GEMS_1:SUCCESS ");
    EXPECT_EQ(Paid("GEMS_1"), 1);
    EXPECT_EQ(Paid("GEMS_2"), 2);
    EXPECT_EQ(The<IInAppSystem>().CountedPurchases().size(), 3u);
    EXPECT_EQ(The<INativeInAppSystem>().UnconfirmedPurchases().size(), 4u)
        << "the altered one stays, so that it can be paid back";
    const std::string log = TakeLog();
    EXPECT_NE(log.find("with code 11"), log.npos) << log;
    EXPECT_EQ(log.find("refuses purchase"), log.rfind("refuses purchase")) << "one line";
}

TEST_F(StoreTest, TellsTheSceneWhetherItHasOpened)
{
    AddTypes<StoreWatcher>();
    Enter();
    Open(R"({ "name": "Watcher", "StoreWatcher": {} })");
    // The watcher was opened after the store had loaded, so it hears just these two calls, made by
    // hand.
    The<NativeInAppSystem>().OnStoreInitialized({});
    The<NativeInAppSystem>().OnStoreInitializeFailed(eStoreFailure::Unknown);
    EXPECT_EQ(Find<StoreWatcher>("Watcher").seen, "open closed ");
    TakeLog();
}

} // namespace
} // namespace Velmora::Store
