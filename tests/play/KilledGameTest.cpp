/*
 * Kills the game again and again while a server in the same process lives on, and checks that each
 * start finds what the last life left. In Live, Open starts the game over a line that can fail,
 * Enter compares the loaded save with the noted progress, and Play acts until a countdown of
 * frames or saves runs out. Kill then notes the progress and sees that the folder is copied, and
 * Bury puts that copy back for the next start. The log listener, the watch and the helpers work
 * together through shared flags and countdowns.
 */
#include <fmt/format.h>

#include <cmath>
#include <cstdlib>
#include <map>
#include <random>
#include <set>

#include "backend/GameServer.h"
#include "data/player/GameDynamicModel.h"
#include "data/save/SavePorts.h"
#include "data/tables/FeatureRecords.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "economy/pickups/PickupsPorts.h"
#include "economy/workers/WorkersPorts.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/files/StoredSettings.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "kernel/enums/Enums.h"
#include "monetization/chests/ChestsPorts.h"
#include "monetization/mysteryboxes/MysteryBoxesPorts.h"
#include "monetization/purchases/PurchasesPorts.h"
#include "monetization/timetravels/TimeTravelsPorts.h"
#include "monetization/wheel/SpinningWheelPorts.h"
#include "play/RoadWalker.h"
#include "support/BadLine.h"
#include "support/GameTest.h"
#include "support/ServerTest.h"
#include "world/game/GameSystem.h"
#include "world/grid/GridUseCases.h"
#include "world/levels/LevelsUseCases.h"
#include "world/persistence/SavedParts.h"

namespace Velmora {
namespace {

/// Looks at the game between what the player does and what happens by itself, and at the end of each frame.
class Watch : public Component {
public:
    // Calling an empty std::function throws, so both must be set before the next update; Open
    // fills them with functions that do nothing until Play sets its own.
    std::function<void()> afterTouch, afterAll;
    void OnUpdate(float) override { afterTouch(); }
    void OnLateUpdate(float) override { afterAll(); }
};

enum class Line { Good, AnswersLost, Cut };

/// When the game is killed, and what it was doing.
struct Moment {
    const char* name;
    /// To the server, once the player is in.
    Line line;
    /// Frames or saves until then, at most; at rest exactly.
    int frames, saves;
    // Start never enters the building, Rest only waits, and Walk and Leave let the road walker
    // play. Leave also pauses the engine before the kill.
    enum Deed { Start, Walk, Rest, Leave } deed;
    /// By which the server's clock jumps before the next start.
    int hours;
};

// A zero turns that countdown off: the second moment ends by saves alone, after one to ten of
// them, and the first by frames alone.
constexpr Moment moments[] = {
    {"during the start", Line::Good, 200, 0, Moment::Start, 0},
    {"in the middle of a deed that is saved", Line::Good, 0, 10, Moment::Walk, 0},
    {"while answers are lost", Line::AnswersLost, 1000, 0, Moment::Walk, 5},
    {"in the middle of a deed while answers are lost", Line::AnswersLost, 0, 10, Moment::Walk, -3},
    {"without a line", Line::Cut, 1000, 0, Moment::Walk, 0},
    {"at rest for more than a minute", Line::Good, 4000, 0, Moment::Rest, 0},
    {"in the background", Line::Good, 500, 0, Moment::Leave, -1},
};

/// A game that ends without a word again and again, beside a server that lives on. What the player has is
/// then what the device's files say.
class KilledGameTest : public GameTest {
protected:
    KilledGameTest() : random(NumberFrom("VELMORA_KILLS_SEED", 1))
    {
        Secrets secrets(folder.Path());
        Backend::GameServerSettings settings = SettingsOfServer(secrets);
        // The server's time is read from serverTime at each call, so the test moves the server's
        // day by writing that one number.
        settings.now = [this] { return serverTime.load(); };
        server.emplace(std::move(settings));
    }
    // Stops the game while the server and the connection still exist; the base destructor runs
    // only after the members of this class are gone.
    ~KilledGameTest() override { Stop(); }

    // Draws from 1 to most, or returns 0 for a countdown that is off. With most 10, a draw of 23
    // gives 1 + 3 = 4.
    int UpTo(int most) { return most > 0 ? 1 + static_cast<int>(random() % static_cast<unsigned>(most)) : 0; }

    void Open()
    {
        // Each life gets a new connection, since the kill cut the last one. Its address must be in
        // the command line before Load.
        connection.emplace(server->Port());
        line.server = connection->Address();
        // Drawn from the test's own generator, so each life differs and yet the same
        // VELMORA_KILLS_SEED gives the same draws.
        line.seed = random();
        Load();
        // Of the server's day, which is not this machine's: the walker is here to play.
        engine->GetContainer().Get<StoredSettings>().SetInt("offer_menu_last_shown_day",
                                                            serverTime / 86400 * 86400);
        engine->RunFrame();
        // Before the building is there: what comes first in a frame was added first.
        watch = &engine->GetScenes().Find("RestartTasks")->Add<Watch>();
        watch->afterTouch = watch->afterAll = [] {};
    }
    /// Starts the game, plays, and kills it.
    void Live(const Moment& moment)
    {
        Open();
        isDead = false;
        framesLeft = moment.deed == Moment::Rest ? moment.frames : UpTo(moment.frames);
        savesLeft = UpTo(moment.saves);
        // The building may not be there yet when this kill comes; NoteProgress then keeps what the
        // life before had noted.
        if (moment.deed == Moment::Start) {
            for (; framesLeft > 0; --framesLeft) {
                engine->RunFrame();
            }
            Kill();
        } else {
            Enter();
            Play(moment);
        }
        Bury();
    }
    void Enter()
    {
        // Either button shows that the building is there; the first one also has to be tapped away
        // before play.
        const auto isIn = [&] {
            return engine->GetScenes().Find("ClaimRentButton") || engine->GetScenes().Find("SpawnWorker");
        };
        player->WaitUntil(isIn, 20, "the building");
        // Must come before the rent is claimed or a chest is opened, as those change what the game
        // holds.
        ExpectTheSameAsBefore();
        if (engine->GetScenes().Find("ClaimRentButton")) {
            player->Wait(1);
            player->Tap("ClaimRentButton");
        }
        player->Wait(2);
        OpenChest(); // one that was paid before the kill
    }
    void Play(const Moment& moment)
    {
        // Saves are counted by their log line: with savesLeft at 3, the third such line copies the
        // folder. The wording of these messages is thus part of the test, and changing it would
        // keep the countdown from running.
        const Log::Listening listening([this](LogLevel, const std::string& message) {
            if (savesLeft > 0 && message.starts_with("#Save# Saved save data to local") && --savesLeft == 0) {
                KeepDisk(); // the deed may yet go on, and then it must have been saved whole
                if (endsVideo) {
                    Kill(); // next the game plays the video's time, which may bring a worker
                }
            }
            // Stays true from the line about the hidden video until one about what comes after it.
            // It is updated after the check above, so a save sees what the earlier lines left.
            endsVideo = message.starts_with("#Video# Rewarded video hidden") ||
                        (endsVideo && !message.starts_with("#Video# After video"));
        });
        // The offset between the server's clock and the game's, taken anew in each life so that
        // jumps between lives remain. With the server at 1000 and the game at 400 it is 600; when
        // the game reaches 460, the server is set to 1060.
        const std::int32_t start = serverTime - engine->GetClock().UtcSeconds();
        // A save made by a touch ends the life here, before the updates that follow in the frame;
        // one made later in the frame is caught by afterAll.
        watch->afterTouch = [this] {
            if (isDiskKept && !isDead) {
                Kill();
            }
        };
        // The frame count lives inside the lambda and starts at 0 in each life. The first six
        // frames do one deed each, and they already pass while AwaitPurchase waits.
        watch->afterAll = [this, start, frame = 0]() mutable {
            if (isDiskKept) {
                Kill(); // before the next deed
            }
            if (isDead) {
                return;
            }
            serverTime = start + engine->GetClock().UtcSeconds();
            ++frame;
            if (frame == 1) {
                BuyForGems();
            } else if (frame == 2) {
                DropGems();
            } else if (frame == 3) {
                Get<TimeTravels::ITimeTravelsSystem>().Add("TIME_TRAVEL_5M", 2);
                Get<Save::ISaveService>().Save(nullptr);
            } else if (frame == 4) {
                Get<TimeTravels::ITimeTravelsSystem>().Use("TIME_TRAVEL_5M", nullptr);
            } else if (frame == 5) {
                Get<SpinningWheel::ISpinningWheelSystem>().LaunchSpinningWheel({}, {});
            } else if (frame == 6) {
                OpenChestOrPay();
            }
            // Checked once more because this frame's deed may itself have made the last counted
            // save. The guard keeps a countdown of 0 from ever ending the life.
            if (isDiskKept || (framesLeft > 0 && --framesLeft == 0)) {
                Kill();
            }
        };
        if (moment.line == Line::Cut) {
            connection->Cut();
        }
        for (int i = 0; moment.line == Line::AnswersLost && i < 1000; ++i) {
            connection->LoseAnswer();
        }
        // Takes the countdown away so that afterAll doesn't kill the game before it is in the
        // background. The frames become game time instead: 300 of them are 300 / 60 = 5 seconds.
        const int framesToLeave = moment.deed == Moment::Leave ? std::exchange(framesLeft, 0) : 0;
        AwaitPurchase();
        const auto hasEnded = [this] { return isDead; };
        if (moment.deed == Moment::Rest) {
            player->WaitUntil(hasEnded, 1000, "the end");
        } else if (moment.deed == Moment::Leave) {
            const double end = engine->GetClock().PreciseGameTime() + framesToLeave / 60.0;
            RoadWalker(*engine, Building())
                .PlayUntil([&] { return engine->GetClock().PreciseGameTime() >= end; }, 1000, "the end");
            engine->Pause();
            Kill();
        } else {
            RoadWalker(*engine, Building()).PlayUntil(hasEnded, 1000, "the end");
        }
    }
    void BuyForGems()
    {
        const Save::SaveScope deed(Get<Save::ISaveService>());
        Get<Currencies::ICurrenciesSystem>().Spend("gems", 1, {});
        Get<Save::ISaveService>().Save(nullptr);
    }
    /// One at a time, as a menu would let him.
    void OpenChestOrPay()
    {
        const auto choice = random() % 3;
        if (choice == 0) {
            Get<GachaChests::IFreeGachaChestsSystem>().SkipCooldown();
            Get<GachaChests::IGachaChestsOpening>().LaunchFreeGachaChest();
        } else {
            // Set before the shop is called: if a callback came during the call, setting it
            // afterwards would leave it true for good.
            isBuying = true;
            const Callback<void()> end([this] { isBuying = false; });
            auto& shop = Get<Purchases::IPurchasesSystem>();
            choice == 1 ? shop.PurchaseInApp("GEMS_1", end, end)
                        : shop.PurchaseInGame("COMMON_CHEST", end, end);
        }
    }
    /// Its menus would come between the walker and what he touches, late ones, too.
    void AwaitPurchase()
    {
        // A kill during a purchase may have left this set, as its callback then never came.
        isBuying = false;
        // Needs 20 rounds of 0.2 seconds in a row, 4 seconds in all, without a purchase under way.
        // One still running sets the count back to 0, and a kill ends the loop.
        for (int calm = 0; calm < 20 && !isDead; calm = isBuying ? 0 : calm + 1) {
            player->Wait(0.2);
            for (const char* button :
                 {"StoreBuyButton", "PurchaseWaitsButton", "PurchaseOfflineButton", "GoOnButton"}) {
                if (engine->GetScenes().Find(button)) {
                    player->Tap(button);
                }
            }
        }
        OpenChest();
    }
    /// How often the server has counted a purchase.
    int Paid(const std::string& id)
    {
        // Without a record the count is 0, so a product that has not been paid for changes nothing
        // in Progress.
        const auto* paid = Get<GameData::GameDynamicModel>().statistics.Find("PAID_" + id);
        return paid ? paid->int_value : 0;
    }
    /// The walker picks them up.
    void DropGems()
    {
        const auto& cells = Get<Grid::GridUseCases>();
        if (cells.CanSpawnElement()) {
            Get<Pickups::IPickupsSystem>().CreatePickup(ePickup::RESOURCE, "gems", 3,
                                                        cells.GetSpawnPosition(), "");
        }
        DropMysteryBox();
    }
    /// Of any kind, also one that needs a video.
    void DropMysteryBox()
    {
        auto& boxes = Get<MysteryBoxes::IMysteryBoxesSystem>();
        const auto kinds = Get<MysteryBoxes::IMysteryBoxesRepository>().GetMysteryBoxesStaticModels();
        // There must be at least one kind, or the modulo would divide by zero. If the drawn kind
        // can't be given now, no other is drawn and this life adds no box.
        const GameData::GameMysteryBoxStaticModel& kind = *kinds[random() % kinds.size()];
        if (!boxes.HasMysteryBox() && Get<Grid::GridUseCases>().CanSpawnElement() &&
            Get<MysteryBoxes::IMysteryBoxesRewardsService>().IsRewardAvailable(kind.reward)) {
            boxes.CreateMysteryBox(kind);
        }
    }

    /// Whatever the game still does reaches nobody.
    void Kill()
    {
        // The line is cut before the progress is noted, so the server hears of nothing later. If a
        // counted save has already copied the folder, that copy stands, since a new one could hold
        // later writes. The flag is then cleared for the next life.
        isDead = true;
        connection->Cut();
        NoteProgress();
        if (!isDiskKept) {
            KeepDisk();
        }
        isDiskKept = false;
    }
    void KeepDisk()
    {
        // Cut here too, because the listener calls this before Kill: the server must not learn of
        // deeds that the copied files don't know.
        connection->Cut();
        isDiskKept = true;
        std::error_code error;
        int tries = 0;
        // Each try starts from an empty target, because copying onto files that exist is an error
        // without an overwrite option. After 100 failed tries the assertion below reports the last
        // error.
        do { // settings are written meanwhile, and a file may vanish that was just seen
            std::filesystem::remove_all(disk.Path());
            std::filesystem::copy(folder.Path(), disk.Path(), std::filesystem::copy_options::recursive,
                                  error);
        } while (error && ++tries < 100);
        ASSERT_FALSE(error) << error.message();
    }
    void Bury()
    {
        // The game is stopped first, so whatever it still writes goes away with the folder, and
        // the next start sees only the copy.
        Stop();
        std::filesystem::remove_all(folder.Path());
        std::filesystem::copy(disk.Path(), folder.Path(), std::filesystem::copy_options::recursive);
    }
    /// What must be there to the last piece after a kill.
    std::string Progress(const Save::SavePersistentModel& model)
    {
        // The result is text, so a failed comparison shows which line differs. Gems and payments
        // come from the running game, not from the model. Purchases are taken out of the gems: 20
        // with none counted and 100 with one GEMS_1 counted both give 20.
        std::string text = fmt::format("building {}\n", model.levels.level);
        for (const Obstacles::ObstacleSaveModel& obstacle : model.levels.obstacles.models) {
            if (obstacle.state != Obstacles::ObstacleState::Active) {
                text += fmt::format("{} {}\n", obstacle.id, static_cast<int>(obstacle.state));
            }
        }
        for (const Generators::GeneratorSaveModel& home : model.levels.generators.models) {
            if (home.level > 0) {
                text += fmt::format("{} {}\n", home.id, home.level);
            }
        }
        for (const Cards::CardPersistentModel& card : model.cards.models) {
            text += fmt::format("{} {}, {} fragments\n", card.id, card.level, card.fragments);
        }
        for (const std::string& owner : model.levels.openedChests) {
            text += fmt::format("chest of {}\n", owner);
        }
        text += fmt::format("{} gifts, {} lessons\n",
                            model.freeGachaChests ? model.freeGachaChests->chestsCounter : 0,
                            model.tutorials.completedTutorials.size());
        // The server may have counted a payment of which the killed game had not heard.
        std::map<std::string, double> owned{{"gems", Get<Currencies::ICurrenciesSystem>().GetAmount("gems") -
                                                         80 * Paid("GEMS_1") + 25 * Paid("COMMON_CHEST")}};
        for (const Currencies::CurrencySaveModel& currency : model.levels.currencies.models) {
            owned[currency.currencyType] += currency.amount;
        }
        // Two of a level merge into one of the next.
        for (const Workers::WorkerPersistentModel& worker : model.levels.workers.models) {
            // Two workers of level 2 weigh 4 + 4 = 8, as much as one of level 3, so a merge leaves
            // the sum unchanged.
            owned["workers"] += std::exp2(worker.level);
        }
        for (const Pickups::PickupPersistentModel& pickup : model.levels.pickups.models) {
            if (pickup.type == "WORKER") {
                // The amount of such a pickup is used as the worker's level, so it weighs as much
                // lying on the grid as a worker of that level.
                owned["workers"] += std::exp2(pickup.amount);
            } else {
                const bool isPile = pickup.type == "RESOURCE";
                // A pile counts under the id of its currency, so picking it up only moves the
                // amount from one part of the sum to the other.
                owned[isPile ? ToStaticId(ToResource(pickup.rewardId)) : pickup.rewardId] += pickup.amount;
            }
        }
        for (const TimeTravels::TimeTravelPersistentModel& leap : model.timeTravels.timeTravels) {
            text += fmt::format("{} {}\n", leap.id, leap.amount);
        }
        text += fmt::format("turned at {}, {} turns\n", model.spinningWheel.lastDailySpinTimestamp,
                            model.spinningWheel.availableAdSpins);
        // Only these four kinds are compared, whatever else was summed above. The lookup adds a
        // zero for a kind that is absent, so its line is always there.
        for (const char* kind : {"gems", "blueprints", "workers", "TOOLBOX"}) {
            text += fmt::format("{} {}\n", kind, owned[kind]);
        }
        return text;
    }
    /// Before the first save of a start the one from before it counts.
    void NoteProgress()
    {
        // Without the building there is nothing to ask, and the progress noted earlier remains the
        // one to compare with.
        if (!engine->GetScenes().FindAny<Game::GameSystem>()) {
            return;
        }
        const auto* saved = Get<Save::ISaveService>().GetLastSerializedModel();
        if (saved) {
            // On the way to the next building the last saved model is noted, otherwise the present
            // state. The time comes from the present state in both cases.
            const bool isOnTheWay = Get<Levels::LevelsUseCases>().IsTransitioningToNextLevel();
            const auto now = Get<Save::SavedParts>().GeneratePersistentModel();
            before = Progress(dynamic_cast<const Save::SavePersistentModel&>(isOnTheWay ? *saved : *now));
            timeBefore = now->timestamp;
        }
    }
    void ExpectTheSameAsBefore()
    {
        const auto& loaded =
            dynamic_cast<Save::SavePersistentModel&>(*Get<Save::ISaveService>().GetPersistentModel());
        // Empty in the first life, and for as long as no kill has noted any progress.
        if (!before.empty()) {
            EXPECT_EQ(Progress(loaded), before);
            // The files may hold a somewhat older save than the moment that was noted; up to 61
            // seconds are allowed.
            EXPECT_GE(loaded.timestamp, timeBefore - 61);
        }
        std::set<std::string> saved, there;
        std::set<std::pair<int, int>> cells;
        for (const Workers::WorkerPersistentModel& worker : loaded.levels.workers.models) {
            saved.insert(worker.id);
        }
        for (const Workers::IWorkerController* worker : Get<Workers::IWorkersSystem>().Workers()) {
            there.insert(worker->Model().Id);
            cells.emplace(worker->Model().GridPosition.x, worker->Model().GridPosition.y);
        }
        // The save and the building must name the same workers, so one that is missing and one
        // that is surplus both fail.
        EXPECT_EQ(there, saved);
        EXPECT_EQ(cells.size(), loaded.levels.workers.models.size()) << "each on a cell of its own";
    }

    std::mt19937 random;
    std::atomic<std::int32_t> serverTime = 1'700'000'000;
    std::optional<Backend::GameServer> server;
    // Declared after the server whose port it uses, so it is destroyed first.
    std::optional<BadLine> connection;
    const TemporaryFolder disk;
    bool isDead = false, isDiskKept = false, endsVideo = false, isBuying = false;
    int framesLeft = 0, savesLeft = 0;
    // Belongs to the scene's object, not to the test; it is valid only for the present life, and
    // Open sets it anew.
    Watch* watch = nullptr;
    std::string before;
    std::int32_t timeBefore = 0;
};

TEST_F(KilledGameTest, NothingThatWasEarnedIsLostOrPaidTwice)
{
    // A long run with another seed: VELMORA_KILLS=1000 VELMORA_KILLS_SEED=7
    const int kills = NumberFrom("VELMORA_KILLS", static_cast<int>(std::size(moments)));
    // Ends at the first failure, because each life starts from the files of the one before and
    // would carry the damage on.
    for (int kill = 0; kill < kills && !HasFailure(); ++kill) {
        // A longer run goes round the list: with seven moments, kill 8 takes index 1.
        const Moment& moment = moments[static_cast<std::size_t>(kill) % std::size(moments)];
        SCOPED_TRACE(fmt::format("kill {}, {}", kill, moment.name));
        Live(moment);
        // Added after the kill and before the next start; negative hours set the server's clock
        // back, -3 by 10,800 seconds.
        serverTime += moment.hours * 3600;
    }
    // One more start without a kill, so that the last life is compared as well.
    Open();
    Enter();
    // Compares grants with payments for equality: a lost grant leaves the sum too low and a double
    // one too high, and either way the wait runs out.
    const auto isAllGranted = [this] {
        int granted = 0;
        for (const auto& [account, purchases] :
             Get<Purchases::IPaidContents>().GeneratePersistentData().granted) {
            for (const auto& [id, count] : purchases) {
                granted += count;
            }
        }
        return granted == Paid("GEMS_1") + Paid("COMMON_CHEST") &&
               Get<Store::INativeInAppSystem>().UnconfirmedPurchases().empty();
    };
    player->WaitUntil(isAllGranted, 100, "the grant of all that was paid");
}

} // namespace
} // namespace Velmora
