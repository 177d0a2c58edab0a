/*
 * Tests the save service: which of the local and the server's copy wins at loading, when saving is
 * allowed, how often the server gets a copy, and what a listener hears. World plays the game, the
 * server and the clock, and answers within the call unless the line is slow, so results can be
 * checked right after it. Listener writes down the reports in order, and Start replaces the
 * service as a restart would, with files, server and message bus left as they are. The last test
 * pins the encoded format.
 */
#include <fstream>

#include "data/save/SaveDataEncoder.h"
#include "data/save/SaveService.h"
#include "engine/files/Files.h"
#include "engine/files/Secrets.h"
#include "engine/files/StoredSettings.h"
#include "kernel/messaging/MessageBus.h"
#include "server/clock/ServerClockPorts.h"
#include "support/EngineTest.h"

namespace Velmora::Save {
namespace {

// The smallest model that can be told apart: the fields of the base and one amount of money, which
// shows whose copy was loaded.
class Progress : public GamePersistentModelBase {
public:
    void Describe(Fields& fields) override
    {
        GamePersistentModelBase::Describe(fields);
        fields("money", money);
    }
    double money = 0;
};

/// The world around the save: a game with one amount of money, a server, a clock.
struct World : IPersistentModelGeneratorService, ISaveRemoteService, IServerSaveInfo, Server::ITimeProvider {
    std::shared_ptr<GamePersistentModelBase> GeneratePersistentModel() override
    {
        // Thrown before a model exists, so the service must report a failed save and leave no
        // file.
        if (cannotGenerate) {
            throw std::runtime_error("broken");
        }
        auto model = std::make_shared<Progress>();
        model->timestamp = time;
        model->money = money;
        return model;
    }
    std::shared_ptr<GamePersistentModelBase> CreateNewPersistentModel() override
    {
        return std::make_shared<Progress>();
    }
    // A copy that arrives is put into both server and bucket. The flags combine: with isAnswerLost
    // and isServerAway the copy is stored and yet reported as failed, as when the line breaks
    // after the upload.
    void Save(const std::string&, const std::string& content, std::int32_t copyTime,
              std::function<void()> onSuccess, OnText onError) override
    {
        ++remoteSaves;
        if (isAnswerLost) {
            server = bucket = content;
            serverTime = copyTime;
        }
        if (isLineSlow) {
            // Holds the answer back until the test calls giveUp. It is not cleared afterwards, so
            // the same answer can be given twice.
            giveUp = [onError] { onError("no answer"); };
        } else if (isServerAway) {
            onError("away");
        } else {
            server = bucket = content;
            serverTime = copyTime;
            onSuccess();
        }
    }
    void LoadServerCall(const std::string&, OnText onSuccess, OnText onError) override
    {
        asked += "call ";
        server.empty() || isServerAway ? onError("away") : onSuccess(server);
    }
    // Unlike the call above it takes no notice of isServerAway: the bucket answers as long as
    // something lies in it. The asked string records the order in which the two were tried.
    void LoadWebRequest(const std::string&, OnText onSuccess, OnText onError) override
    {
        asked += "bucket ";
        bucket.empty() ? onError("missing") : onSuccess(bucket);
    }
    std::int32_t DataSaveTime() const override { return serverTime; }
    std::int32_t Time() const override { return time; }

    std::int32_t time = 1000;
    double money = 5;
    bool cannotGenerate = false;
    bool isServerAway = false;
    bool isLineSlow = false;
    bool isAnswerLost = false;
    std::function<void()> giveUp;
    std::int32_t serverTime = 0;
    std::string server, bucket, asked;
    int remoteSaves = 0;
};

struct Listener : Tracked, ISaveDataEventListener {
    void OnSaveDataLoadFinished(GamePersistentModelBase&) override { journal += "loaded "; }
    void OnSaveDataLoadFailed() override { journal += "not loaded "; }
    void OnSaveDataSaveFinished() override { journal += "saved "; }
    void OnSaveDataSaveFailed() override { journal += "not saved "; }
    // Hands over the reports and empties the journal, so each check sees only what came since the
    // last one.
    std::string Take() { return std::exchange(journal, {}); }
    std::string journal;
};

class SaveServiceTest : public EngineTest {
protected:
    SaveServiceTest() : folder(Folder() / "data"), file(folder / "Save/LocalSave.json")
    {
        Container& engine = GetEngine().GetContainer();
        container = std::make_unique<Container>(&engine);
        container->Instance<World, IPersistentModelGeneratorService, ISaveRemoteService, IServerSaveInfo,
                            Server::ITimeProvider>(world);
        container->Single<MessageBus, IMessageBus>();
        container->Instance(folder, "DataFolder");
        container->Get<IMessageBus>().Subscribe<ProgressNotLoadedEvent>(
            {this, &SaveServiceTest::OnNotLoaded});
        container->Get<IMessageBus>().Subscribe<SaveTroubleEvent>({this, &SaveServiceTest::OnTrouble});
        Start();
    }
    // Runs while world, listener and container still exist. Some tests have disposed the service
    // already, so Dispose has to bear a second call.
    ~SaveServiceTest() override { service->Dispose(); }

    /// As after the end of the process: only what was kept is there.
    void Start()
    {
        if (service) {
            service->Dispose();
        }
        service = container->Make<SaveService>();
        service->Initialize();
    }
    std::string Load()
    {
        service->Load(&listener);
        return listener.Take();
    }
    // The cast to a reference throws if the service holds a model of another type, so a wrong
    // model can't pass for an amount of 0.
    double Money() { return dynamic_cast<Progress&>(*service->GetPersistentModel()).money; }
    void OnNotLoaded(const ProgressNotLoadedEvent&) { ++notLoadedEvents; }
    void OnTrouble(const SaveTroubleEvent& event)
    {
        troubles += event.reason == SaveTroubleEvent::Reason::None ? "good " : "refused ";
    }

    std::filesystem::path folder, file;
    World world;
    Listener listener;
    int notLoadedEvents = 0;
    std::string troubles;
    std::unique_ptr<Container> container;
    std::unique_ptr<SaveService> service;
};

// Doubled braces stand for single ones in the format: Text(1500, 2) gives
// {"timestamp":1500,"money":2}.
std::string Text(int timestamp, int money)
{
    return fmt::format(R"({{"timestamp":{},"money":{}}})", timestamp, money);
}

// The money tells the source: 1 is the local save, 2 the bucket, 3 the server's call, 0 a fresh
// model. The local copy stands when the server's time is not newer or the server's copy is known
// to be ours; otherwise the bucket is asked first and the call only if that gives nothing
// readable. If a newer copy exists but can't be had, saving stays blocked so that it isn't written
// over.
TEST_F(SaveServiceTest, TheCopyThatWasPlayedLastWins)
{
    struct Case {
        const char* what;
        /// The local save, with money 1; none for a new device.
        std::string local;
        // The time the server gives for its copy. It alone decides whether anything is fetched;
        // the copy's own timestamp is compared once it has arrived, as in the case of 1500
        // announced and 900 found.
        int data;
        std::string bucket, server;
        const char* asked;
        const char* reported;
        double money;
        bool mayWrite;
    };
    const std::string plain = R"("timestamp":1000,"money":1)";
    // The same unreadable amount twice. Without a version it is passed over like a torn copy, but
    // a version above the running game's means a newer game could read it, and then it must not be
    // replaced.
    const std::string strange = R"({"money":"much"})";
    const std::string newer = R"({"money":"much","gameVersion":"1000.1"})";
    // In the later cases serverCopy is the last copy known to have reached the server and
    // sentCopies are those without an answer. A server time of 1200 found among 900, 1200 and 1300
    // is ours. With 700 confirmed and 900 sent, 800 is neither, so somebody else wrote it and it
    // wins although the local save says 1000. A serverCopy of 5000 lies after the present, 2000,
    // and is ignored.
    const Case cases[] = {
        {"first start", "", 0, "", "", "", "not loaded ", 0, true},
        {"only a local save", plain, 0, "", "", "", "loaded ", 1, true},
        {"both are equally new", plain, 1000, Text(1000, 2), Text(1000, 3), "", "loaded ", 1, true},
        {"the server's is newer", plain, 1500, Text(1500, 2), Text(1500, 3), "bucket ", "loaded ", 2, true},
        {"the bucket is empty", plain, 1500, "", Text(1500, 3), "bucket call ", "loaded ", 3, true},
        {"the bucket's is broken", plain, 1500, "{\"timestamp\":99", Text(1500, 3), "bucket call ", "loaded ",
         3, true},
        {"a new device", "", 1500, Text(1500, 2), "", "bucket ", "loaded ", 2, true},
        {"the bucket's turns out to be older", plain, 1500, Text(900, 2), "", "bucket ", "loaded ", 1, true},
        {"another device's is out of reach", plain, 1500, "", "", "bucket call ", "", 1, false},
        {"everything is out of reach on a new device", "", 1500, "", "", "bucket call ", "", 0, false},
        {"nobody can read another device's", plain, 1500, "torn", "torn", "bucket call ", "loaded ", 1, true},
        {"only the bucket's arrives, and nobody can read it", plain, 1500, "torn", "", "bucket call ", "", 1,
         false},
        {"only a newer game can read it", plain, 1500, newer, newer, "bucket call ", "", 1, false},
        {"one word of it makes no sense", plain, 1500, strange, strange, "bucket call ", "loaded ", 1, true},
        {"nobody can read it on a new device", "", 1500, "torn", "torn", "bucket call ", "", 0, false},
        {"ours, though the clock went back since", plain + R"(,"serverCopy":1500)", 1500, Text(1500, 2), "",
         "", "loaded ", 1, true},
        {"ours, though its answer was lost", plain + R"(,"serverCopy":700,"sentCopies":[900,1200,1300])",
         1200, Text(1200, 2), "", "", "loaded ", 1, true},
        {"somebody played elsewhere, while this device lay open without a line",
         plain + R"(,"serverCopy":700,"sentCopies":[900])", 800, Text(800, 2), "", "bucket ", "loaded ", 2,
         true},
        {"a note of the future says nothing, for the clock stood wrong", plain + R"(,"serverCopy":5000)",
         1500, Text(1500, 2), "", "bucket ", "loaded ", 2, true},
        {"the server has lost its newest copies", plain + R"(,"serverCopy":900)", 600, Text(600, 2), "", "",
         "loaded ", 1, true},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        std::filesystem::remove_all(folder);
        if (!c.local.empty()) {
            WriteFile(file, "{" + c.local + "}");
        }
        // A new service for each case, since the block on saving from the case before must not
        // carry over.
        Start();
        world.time = 2000;
        world.serverTime = c.data;
        world.bucket = c.bucket;
        world.server = c.server;
        world.asked.clear();
        notLoadedEvents = 0;
        EXPECT_EQ(Load(), c.reported);
        EXPECT_EQ(world.asked, c.asked);
        EXPECT_EQ(Money(), c.money);
        EXPECT_EQ(notLoadedEvents, c.mayWrite ? 0 : 1);
        // A blocked Save says nothing, while a blocked forced save reports its failure. When
        // allowed, the forced one reports twice, once for the file and once for the server.
        service->Save(&listener);
        EXPECT_EQ(listener.Take().empty(), !c.mayWrite) << "neither copy may be written over";
        service->ForceSaveInRemote(&listener);
        EXPECT_EQ(listener.Take(), c.mayWrite ? "saved saved " : "not saved ");
    }
    TakeLog();
}

TEST_F(SaveServiceTest, ACopyOfThisDeviceNeverBeatsWhatWasPlayedAfterIt)
{
    // Saves on the device alone, restarts and loads. The bucket still answers while the server is
    // away, so a wrong choice would show up as an older amount.
    const auto playOn = [&](double money) {
        world.money = money;
        world.isServerAway = true;
        service->Save(nullptr);
        Start();
        Load();
        return Money();
    };
    world.money = 1;
    service->ForceSaveInRemote(nullptr);
    world.time = 500; // somebody turns the clock back
    // The server's copy is of time 1000 and the local save of 500. By the clock alone the server
    // would win with 1; it was sent from here, so 2 stays.
    EXPECT_EQ(playOn(2), 2);
    world.time = 3000;
    world.isServerAway = world.isAnswerLost = true;
    // The server takes this copy, with money 2, but the device hears of a failure. It must
    // remember having sent it, or the copy would pass for another device's.
    service->ForceSaveInRemote(nullptr);
    world.isAnswerLost = false;
    EXPECT_EQ(playOn(3), 3);
}

TEST_F(SaveServiceTest, ACopyThatNobodyCanReadIsPassedOverOnceAndThenReplaced)
{
    WriteFile(file, Text(1000, 1));
    world.time = 2000;
    world.serverTime = 1500;
    world.bucket = world.server = "torn";
    Load();
    TakeLog();
    world.isServerAway = true;
    // Only the file can be written now. It has to carry the note that the copy of 1500 was passed
    // over, because the restarted service below knows nothing else and still must not ask again.
    service->Save(nullptr);
    world.asked.clear();
    Start();
    EXPECT_EQ(Load(), "loaded ");
    EXPECT_EQ(world.asked, "");
    world.isServerAway = false;
    service->Save(nullptr);
    EXPECT_NE(world.server, "torn");
}

TEST_F(SaveServiceTest, NothingIsSavedOnceThePlayerPlaysElsewhere)
{
    // This block is stronger than DisableSave: EnableSave does not lift it, and neither Save nor
    // SaveForGood writes or reports. Only a new service saves again.
    container->Get<IMessageBus>().Notify(Server::AnotherDeviceEvent{});
    service->EnableSave();
    service->Save(&listener);
    service->SaveForGood();
    EXPECT_EQ(listener.Take(), "");
    EXPECT_FALSE(std::filesystem::exists(file));
    EXPECT_EQ(world.remoteSaves, 0);
    Start();
    service->Save(&listener);
    EXPECT_EQ(listener.Take(), "saved saved ") << "after the next login";
}

TEST_F(SaveServiceTest, AMinuteOfPlayIsSavedThoughNobodyAsks)
{
    // remove answers true only if there was a file, so each call both checks for a save and clears
    // the way for the next check.
    const auto saved = [&] { return std::filesystem::remove(file); };
    service->OnPlayed(59);
    EXPECT_FALSE(saved());
    service->OnPlayed(1);
    EXPECT_TRUE(saved());
    service->OnPlayed(40);
    service->Save(nullptr);
    EXPECT_TRUE(saved());
    // The Save in between set the count back to nothing. Otherwise 40 and 40 would make 80, well
    // over the 60 seconds that bring a save.
    service->OnPlayed(40);
    EXPECT_FALSE(saved()) << "a deed was saved meanwhile";
}

TEST_F(SaveServiceTest, ThePlayerHearsOnceThatTheDeviceRefusesAndOnceThatItNoLongerDoes)
{
    // A file where the folder should be makes every write of the local save fail. Two failures and
    // then two successes must each give one event, so only the change is told.
    WriteFile(folder / "Save", "no folder");
    service->Save(nullptr);
    service->Save(nullptr);
    EXPECT_EQ(std::exchange(troubles, {}), "refused ");
    std::filesystem::remove(folder / "Save");
    service->Save(nullptr);
    service->Save(nullptr);
    EXPECT_EQ(troubles, "good ");
    TakeLog();
}

TEST_F(SaveServiceTest, ADamagedFileIsSetAsideForTheLastGoodOne)
{
    // Two saves are needed: the second one, 8, is what gets damaged, and the first, 7, is the last
    // good one to fall back to. The damages are an empty file, a torn text and bytes that are no
    // text at all.
    for (const char* damage : {"", "{\"timestamp\":2", "\x01\x02\x03"}) {
        world.money = 7;
        service->Save(nullptr);
        world.money = 8;
        service->Save(nullptr);
        std::ofstream(file, std::ios::binary) << damage;
        Start();
        EXPECT_EQ(Load(), "loaded ");
        EXPECT_EQ(Money(), 7);
        EXPECT_NE(TakeLog().find("was set aside"), std::string::npos);
        std::filesystem::remove_all(folder);
    }
}

TEST_F(SaveServiceTest, APlainFileOfTheFirstVersionsIsRead)
{
    std::filesystem::create_directories(file.parent_path());
    std::ofstream(file) << Text(10, 6);
    EXPECT_EQ(Load(), "loaded ");
    EXPECT_EQ(Money(), 6);
}

TEST_F(SaveServiceTest, TheServerGetsACopyOnlyNowAndThen)
{
    struct Step {
        int time;
        int remoteSaves;
    };
    // A copy goes out when more than 120 seconds have passed since the last: 1120 is exactly 120
    // after 1000 and too early, 1121 is enough. At 500 the clock lies before the last copy, and
    // waiting for it to catch up could take forever, so one is sent at once.
    for (const Step& step : {Step{1000, 1}, Step{1060, 1}, Step{1120, 1}, Step{1121, 2}, Step{500, 3}}) {
        world.time = step.time; // the last one after the clock was set right again
        service->Save(&listener);
        EXPECT_EQ(world.remoteSaves, step.remoteSaves) << step.time;
    }
    // Five saves to the file and three to the server make eight reports.
    EXPECT_EQ(listener.Take(), "saved saved saved saved saved saved saved saved ") << "once a copy";
    service->ForceSaveInRemote(nullptr);
    EXPECT_EQ(world.remoteSaves, 4);
    world.time = 1000;
    world.isLineSlow = true;
    service->Save(nullptr);
    service->Save(nullptr);
    EXPECT_EQ(world.remoteSaves, 5) << "as long as one is under way";
    world.giveUp();
    // The clock has not moved since the copy that failed, so a failure must not start the waiting
    // time.
    service->Save(nullptr);
    EXPECT_EQ(world.remoteSaves, 6);
}

TEST_F(SaveServiceTest, TheServersAnswerMayComeWhenNobodyWaitsForItAnyMore)
{
    // Nothing is compared here: the test passes if a late answer neither reaches the destroyed
    // guest nor fails after Dispose. The held answer is given twice, once before and once after
    // it.
    world.isLineSlow = true;
    auto guest = std::make_unique<Listener>();
    service->ForceSaveInRemote(guest.get());
    guest.reset();
    world.giveUp();
    service->Dispose();
    world.giveUp();
}

TEST_F(SaveServiceTest, NothingIsWrittenWhileItMustNotBe)
{
    service->DisableSave();
    service->Save(&listener);
    service->ForceSaveInRemote(&listener);
    // One report for two calls: Save is silent while saving is disabled, and only the forced save
    // tells of it.
    EXPECT_EQ(listener.Take(), "not saved ");
    service->EnableSave();
    world.cannotGenerate = true;
    service->Save(&listener);
    EXPECT_EQ(listener.Take(), "not saved ");
    EXPECT_FALSE(std::filesystem::exists(file));
    EXPECT_EQ(TakeLog(), "Failed to serialize save model.: broken\n");
    service->Dispose();
    service->Save(&listener);
    EXPECT_EQ(listener.Take(), "");
}

TEST_F(SaveServiceTest, ADeedIsSavedOnceWhenItIsOver)
{
    world.isServerAway = true;
    {
        // Within a scope requests are only noted, and the end of the outermost one carries them
        // out together. The inner scope closes first and must not write yet.
        const SaveScope deed(*service);
        {
            const SaveScope innerDeed(*service);
            service->Save(&listener);
        }
        service->Save(nullptr);
        service->ForceSaveInRemote(nullptr);
        EXPECT_FALSE(std::filesystem::exists(file));
        // Set after all requests and still saved, because the model is generated when the deed
        // ends and not when somebody asks.
        world.money = 9;
    }
    // The listener given inside the inner scope is still told, though later requests came without
    // one: the file was written, the forced copy failed.
    EXPECT_EQ(listener.Take(), "saved not saved ");
    {
        const SaveScope deed(*service);
        // Shows that the listener of the previous deed was forgotten with it.
        service->Save(nullptr);
    }
    EXPECT_EQ(listener.Take(), "") << "it was not the one who asked";
    Start();
    Load();
    EXPECT_EQ(Money(), 9);
    // A scope in which nobody asks for a save; it ends before the fixture disposes the service.
    const SaveScope idle(*service);
}

// The digits are fixed on purpose: if the making of the key, the cipher or the padding changed,
// files already on devices could no longer be read. The text has 15 bytes and fills up to one
// block of 16, hence 32 digits.
TEST(AESDataEncoder, WritesTheFormatThatEveryVersionReads)
{
    const AESDataEncoder encoder("correcthorsebattery1", "saltysalt");
    const std::string bytes = encoder.EncodeData("{\"timestamp\":1}");
    std::string digits;
    for (const char byte : bytes) {
        // The cast gives a value from 0 to 255 even where char is signed, so each byte makes two
        // digits.
        digits += fmt::format("{:02x}", static_cast<unsigned char>(byte));
    }
    EXPECT_EQ(digits, "8b60bdcace1f97985ee5613c02d835a4");
    EXPECT_EQ(encoder.DecodeData(bytes), "{\"timestamp\":1}");
    // Decoding with another password must be noticed and give nothing, not a garbled text.
    EXPECT_EQ(AESDataEncoder("another", "saltysalt").DecodeData(bytes), std::nullopt);
    EXPECT_EQ(GetEncoder(eSaveEncodeType::PLAIN, "", "")->EncodeData("{}"), "{}");
}

} // namespace
} // namespace Velmora::Save
