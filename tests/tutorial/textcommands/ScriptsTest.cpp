/*
 * Tests the script language of the tutorials in four stages. Text is first read into commands,
 * macros included; then the engine runs invented commands while a journal shows the order of
 * locks, deeds and callbacks; then real lines run in the building and are timed or looked at;
 * last, the content check names the mistakes of a script with their lines. A script is read
 * completely before its first command runs, and one that ends or is given up frees the touches and
 * calls its callback.
 */
#include <fmt/format.h>

#include "app/Game.h"
#include "app/GameInstaller.h"
#include "economy/pickups/PickupsPorts.h"
#include "engine/base/Clock.h"
#include "engine/drawing/Fonts.h"
#include "engine/files/Files.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/scene/RectTransform.h"
#include "engine/ui/ScrollView.h"
#include "support/EngineTest.h"
#include "support/GameTest.h"
#include "tutorial/textcommands/ScriptCheck.h"
#include "tutorial/textcommands/TextCommandPorts.h"
#include "tutorial/textcommands/TxtCommandEngine.h"
#include "tutorial/textcommands/TxtEventService.h"
#include "ui/framework/MenuController.h"
#include "ui/shell/OstUISystem.h"
#include "world/grid/GridPorts.h"

namespace Velmora::TextCommands {
namespace {

// ---- the language

/// Remembers the line as it was read.
class Plain : public TxtCommandBase {
public:
    Routine Process() override { co_return; }
    void Parse(const std::string& line) override { words = GetParsedLine(line); }
    std::vector<std::string> words;
};

/// Needs a word, a whole number, a boolean and two vectors.
class Exact : public Plain {
public:
    // The words are read from left to right and the first one that doesn't fit stops the reading,
    // so EXACT 1.5 false complains of 1.5 and not of the missing vectors. What was read is put
    // back as a single word, which is why the result shows it in one pair of brackets.
    void Parse(const std::string& line) override
    {
        Plain::Parse(line);
        const int number = NeedWhole(NeedWord(words, 1));
        const bool flag = NeedBoolean(NeedWord(words, 2));
        // A vector that can't be read comes out as zeros and the command remains, while a missing
        // word or a wrong number loses the whole command.
        const Vec2 flat = ParseToVector2(NeedWord(words, 3));
        const Vec3 deep = ParseToVector3(NeedWord(words, 4));
        words = {fmt::format("{} {} {} {} {} {} {}", number, flag, flat.x, flat.y, deep.x, deep.y, deep.z)};
    }
};

class Quoting : public TxtCommandTargetable {
public:
    Routine Process() override { co_return; }
};

struct ReadScript : IScriptErrors {
    // All the work is done here, so a test needs only the finished result. A command is written as
    // 3:[say][hello], a line reported as bad with one ! and an unreadable one with two.
    explicit ReadScript(const std::string& text)
    {
        list.Add<Plain>("SAY");
        list.Add<Exact>("EXACT");
        list.Add<Quoting>("CLICK");
        TextProcessor reader(list, nullptr);
        for (const auto& command : reader.ProcessLines(TextProcessor::CutIntoLines(text), *this)) {
            result += fmt::format("{}:", command->LineNumber);
            const auto* plain = dynamic_cast<const Plain*>(command.get());
            for (const std::string& word : plain ? plain->words : command->GetParsedLine(command->Line)) {
                result += '[' + word + ']';
            }
            result += ' ';
        }
    }
    void OnBadLine(int line, const std::string& message, const std::string&) override
    {
        result += fmt::format("{}!{} ", line, message);
    }
    void OnUnreadable(int line, const std::string& explanation) override
    {
        result += fmt::format("{}!!{} ", line, explanation);
    }

    TxtCommandList list;
    std::string result;
};

TEST(ScriptsTest, LinesBecomeCommandsOrSayWhatIsWrong)
{
    const std::string unknown = "Not recognized command on dialog. Command ";
    const std::pair<std::string, std::string> cases[] = {
        {"", ""},
        {"\n// a note\r\n   say hello  \n", "3:[say][hello] "},
        {"SAY  5", "1:[SAY][][5] "},
        {"SAY\t5", "1!" + unknown + "SAY5 "},
        {"SAY a // b", "1:[SAY][a][//][b] "},
        {"MACRO GO\nSAY $0 $1\nEND macro\nSAY x\nGO now", "4:[SAY][x] 5:[SAY][GO][now] "},
        {"macro GO\nSAY $10\nEND MACRO\nGO 1 2 3 4 5 6 7 8 9 ten", "4:[SAY][10] "},
        {"MACRO GO\nSAY 1\nEND MACRO\nMACRO GO\nSAY 2\nEND MACRO\nGO", "7:[SAY][1] "},
        {"MACRO GO\n\nMORE\nEND MACRO\nGO\ngo",
         "5!" + unknown + " 5!" + unknown + "MORE 6!" + unknown + "go "},
        {"MACRO GO\nSAY 1", ""},
        {"MACRO\nSAY 1\nEND MACRO\nSAY 2", "1!!the macro has no name 4:[SAY][2] "},
        {"CLICK \"My Button\" done", "1:[CLICK][_][done] "},
        {"EXACT -3 TRUE (1.5,-2) (1,2e1,3)", "1:[-3 true 1.5 -2 1 20 3] "},
        {"EXACT 0 false 1,x (1,2;3,4)", "1!Invalid Vector2 parse from field: 1,x 1:[0 false 0 0 0 0 0] "},
        {"EXACT 0 false (1) (1,2,3)", "1!!a word is missing "},
        {"EXACT 1.5 false", "1!!\"1.5\" is no whole number "},
        {"EXACT 1 CHECK_HISTORY", "1!!\"CHECK_HISTORY\" is neither True nor False "},
    };
    // In a macro $0 is its own name and $1 its first word, and the commands carry the line of the
    // call. $10 is read as $1 followed by a 0, so a first word of 1 gives 10. Of two macros with
    // one name the first counts, and one without END MACRO swallows the rest.
    for (const auto& [text, expected] : cases) {
        EXPECT_EQ(ReadScript(text).result, expected) << text;
    }
}

// ---- one script after the other

class ScriptRunTest;

/// Does what its word says; the engine's test hears of it.
class Deed : public TxtCommandBase {
public:
    void Inject(Container& container) override { container.Fill(_test); }
    // A line without a second word makes at() throw, and that is how a test gets a script that
    // can't be read.
    void Parse(const std::string& line) override { _word = GetParsedLine(line).at(1); }
    eLockType BlockType() const override
    {
        return _word == "talk" ? eLockType::Background : _word == "free" ? eLockType::None : eLockType::Lock;
    }
    Routine Process() override;
    bool IsMissingSomething() const override { return _word == "miss"; }
    ScriptComplaint ComplainOfMissing() const override { return {LogLevel::Warning, "something is missing"}; }
    void TakeBack() override;

private:
    ScriptRunTest* _test = nullptr;
    std::string _word;
};

/// The engine and what it uses of the game, which writes down what is asked of it.
class ScriptRunTest : public EngineTest, public ITxtCommandsSelectService, public ITxtCommandsCameraService {
protected:
    ScriptRunTest()
    {
        AddTypes<TxtCommandEngine>();
        list.Add<Deed>("DO");
        GetEngine().GetContainer().Build([this] {
            Container& container = GetEngine().GetContainer();
            container.Instance<ScriptRunTest, ITxtCommandsSelectService, ITxtCommandsCameraService>(*this);
            container.Instance(list);
        });
        Open(R"({ "name": "Scripts", "TxtCommandEngine": {} })");
    }
    // Closing has to happen here: the engine uses this object's services and list, and members
    // such as the journal are gone by the time the base class is destroyed.
    ~ScriptRunTest() override { CloseEngine(); }

    void Lock(const std::string& name) override { journal += name + ' '; }
    void Announce(std::vector<std::string>) override {}
    void Lock() override { journal += "view "; }
    void Unlock() override { journal += "free "; }
    void CenterOn(SceneObject*) override {}
    void LockOnElement(SceneObject&) override {}
    void ZoomTo(float, float) override {}

    void Launch(const std::string& text)
    {
        journal.clear();
        Find<TxtCommandEngine>("Scripts").Launch(text, Callback<void()>([this] { journal += "end"; }), "TRY");
    }
    bool HasEnded() const { return journal.ends_with("end"); }

public:
    TxtCommandList list;
    std::string journal;
};

Routine Deed::Process()
{
    _test->journal += _word + ' ';
    if (_word == "break") {
        throw std::runtime_error("out of order");
    }
    // The word does not change, so these two commands wait frame after frame and can't finish by
    // themselves.
    while (_word == "miss" || _word == "wait") {
        co_await NextFrame{};
    }
}

void Deed::TakeBack()
{
    _test->journal += '-' + _word + ' ';
}

TEST_F(ScriptRunTest, LocksBeforeEachCommandAndFreesEverythingAtTheEnd)
{
    Launch("DO one\nDO talk\nDO free");
    // The first free and view open the script. Each locking command is preceded by the name of its
    // lock; DO free gets none, so the free after talk is the deed's own word and the last two are
    // the release at the end.
    EXPECT_EQ(journal, "free view perritobonito123 one DialogBackgroundButton talk free free free end");
    Launch("");
    EXPECT_EQ(journal, "free view free free end");

    // The second line can't be read, and the journal stays empty: not even the first command runs
    // unless the whole script can be read.
    EXPECT_THROW(Launch("DO one\nDO"), std::exception);
    EXPECT_EQ(journal, "");
    Launch("DO wait");
    // This does not go through the helper, which would clear the journal. The second script is
    // refused, but its callback is still called, so whoever waits for it goes on.
    Find<TxtCommandEngine>("Scripts").Launch("DO two", Callback<void()>([this] { journal += "refused"; }),
                                             "B");
    EXPECT_EQ(journal, "free view perritobonito123 wait refused");
    EXPECT_EQ(TakeLog(), "The script B can't begin while TRY runs\n");
}

TEST_F(ScriptRunTest, IsGivenUpWhenNothingCanHappenAnyMore)
{
    const std::string givenUp = "The script TRY is given up\n";
    Launch("DO one\nDO break\nDO two");
    // The commands that had begun are taken back in their order, one and then break; two never ran
    // and is not mentioned. A failure is no sign of a lost player, so that flag stays false.
    EXPECT_TRUE(journal.ends_with("break -one -break free free end")) << journal;
    EXPECT_FALSE(Find<TxtCommandEngine>("Scripts").HasLostPlayer());
    EXPECT_EQ(TakeLog(), "scripts/TRY.txt:2: it has failed: out of order\n" + givenUp);

    Launch("\nDO miss");
    Seconds(4.9);
    EXPECT_EQ(journal, "free view perritobonito123 miss free ") << "touches are free after a moment";
    Seconds(0.2);
    EXPECT_TRUE(HasEnded());
    EXPECT_TRUE(Find<TxtCommandEngine>("Scripts").HasLostPlayer()) << "it was there once";
    EXPECT_EQ(TakeLog(), "scripts/TRY.txt:2: something is missing\n" + givenUp);

    Launch("DO wait");
    // Time alone does not end a script that merely waits; touches in vain do. The loop finds it
    // still running before each of the ten taps, so nine are borne and the tenth ends it.
    Seconds(100);
    EXPECT_FALSE(HasEnded()) << "who only looks away loses nothing";
    for (int touch = 0; touch < 10; ++touch) {
        EXPECT_FALSE(HasEnded()) << touch;
        Tap();
    }
    EXPECT_TRUE(HasEnded());
    EXPECT_TRUE(Find<TxtCommandEngine>("Scripts").HasLostPlayer());
    EXPECT_EQ(TakeLog(), "scripts/TRY.txt:1: the player finds no way to go on\n" + givenUp);
}

// ---- in the building

/// Lines for the authors of lessons, also those that no lesson needs.
class BuildingScriptsTest : public GameTest {
protected:
    BuildingScriptsTest()
    {
        Start();
        scripts = &Get<ITxtCommandEngine>();
    }
    /// The seconds that the script takes; its last deed may be the player's.
    double Run(
        const std::string& text, const std::function<void()>& deed = [] {})
    {
        const double start = engine->GetClock().PreciseGameTime();
        bool hasEnded = false;
        scripts->Launch(text, Callback<void()>([&] { hasEnded = true; }), "TRY");
        deed();
        player->WaitUntil([&] { return hasEnded; }, 5, text);
        return engine->GetClock().PreciseGameTime() - start;
    }
    SceneObject* Find(const char* name) { return engine->GetScenes().Find(name); }

    ITxtCommandEngine* scripts = nullptr;
};

TEST_F(BuildingScriptsTest, EachLineTakesItsTime)
{
    // The doubled blank in the second case makes an empty word where the time should be, so
    // nothing is waited for. A zoom of 0.2 is expected to take 0.3 and a centring of 0.4 to take
    // 0.5, while NO_WAIT goes on at once.
    const std::pair<const char*, double> cases[] = {
        {"WAIT 0.5", 0.5},
        {"WAIT  0.5", 0},
        {"CAMERA ZOOM 5 0.2", 0.3},
        {"CAMERA ZOOM 5 2 NO_WAIT", 0},
        {"CAMERA CENTER Cell_3_3 0.4", 0.5},
        {"CAMERA LOCK Cell_3_3\nCAMERA UNLOCK", 0},
        {"CLOSE_MENU", 0},
        {"SHOP_SCROLL", 0},
        {"WAIT_EVENT UI/SHOW/MAIN_MENU False CHECK_HISTORY", 0},
    };
    for (const auto& [text, seconds] : cases) {
        EXPECT_NEAR(Run(text), seconds, 0.1) << text;
    }
}

TEST_F(BuildingScriptsTest, AFileThatIsNotThereKeepsNobodyWaiting)
{
    int ends = 0;
    for (const char* file : {"scripts/NOBODY_WROTE_IT", "scripts/macros"}) {
        scripts->LaunchFromFile(file, Callback<void()>([&] { ++ends; }));
    }
    // No frame is run between the launches and this check, so the callbacks must come within the
    // calls.
    EXPECT_EQ(ends, 2);
}

TEST_F(BuildingScriptsTest, EachLineDoesWhatItSays)
{
    Run("PICKUP worker TEST (2.5,3) 1 box\nPARTICLE PLAY effects/sparkles Cell_3_3 (0,0,1)");
    ASSERT_TRUE(Get<Pickups::IPickupsSystem>().Find(Vec2Int{2, 3})) << "halves go to the even number";
    EXPECT_EQ(Find("Cell_3_3")->GetAllBelow<ParticleSystem>().size(), 1u);
    const auto& grid = Get<Grid::IGridSystem>();
    Run("DROP_LOCK (2.9,1)");
    EXPECT_TRUE(grid.HasLockedCell());
    Run("DROP_LOCK UNLOCK");
    EXPECT_FALSE(grid.HasLockedCell());

    Run("DIALOG SHOW\nBOX_OFFSET (3,-40)");
    const Vec2 moved = Find("TalkBox")->Rect()->AnchoredPosition();
    Run("BOX_OFFSET (0,0)");
    EXPECT_EQ(moved - Find("TalkBox")->Rect()->AnchoredPosition(), Vec2(3, -40));
    Run("DIALOG HIDE");

    // The tag is the name by which FILTER_FINDABLE finds the button. The taps are given as the
    // deed because the script waits for an event that they bring about.
    Find("SettingsButton")->Add<ComponentFindable>().tag = "gear";
    Run("FILTER_FINDABLE gear\nWAIT_MULTI_EVENT UI/SHOW/SHOP UI/SHOW/SETTINGS", [this] {
        player->Tap("ShopButton");
        player->Wait(1);
        player->Tap("SettingsButton");
    });
    const auto& menus = Get<UI::OstUISystem>();
    EXPECT_EQ(menus.TopMostMenu()->Id(), "SETTINGS");
    Run("CLOSE_MENU\nCLOSE_MENU");
    EXPECT_EQ(menus.TopMostMenu()->Id(), "MAIN_MENU") << "which stays";

    player->Tap("ShopButton");
    player->Wait(1);
    ScrollView& page = *Find("List")->Get<ScrollView>();
    EXPECT_NEAR(Run("SCROLL List 0 0.5"), 0.5, 0.1);
    EXPECT_NEAR(page.Position().y, 0, 0.001f);
}

// ---- the content check

TEST(ScriptCheckTest, NamesEachMistakeWithItsLine)
{
    const TemporaryFolder folder;
    CommandLine line;
    line.isHeadless = true;
    line.data = folder.Path();
    Program program;
    program.content = folder.Path() / "content";
    // A mistake of the table's own is none of a script.
    WriteFile(program.content / "tables/mysteryBoxes.json", R"({ "WHEELBARROW": { "reward": "BARROW" } })");
    const std::unique_ptr<Engine> engine = MakeEngine(line, program);
    TxtCommandList list;
    AddScriptCommands(list);

    const std::pair<std::string, std::string> cases[] = {
        {"CLICK HireWorkerButton UI/BUTTON/HireWorkerButton\nCLICK pickup_WORKER PICKUP_COLLECTED/WORKER",
         ""},
        {"\nCLIK ShopButton UI/SHOW/CARDS", "2: there is no command \"CLIK\" (did you mean \"CLICK\"?)"},
        {"CLICK ShopButon UI/SHOW/CARDS",
         "1: nothing in the game is called \"ShopButon\" (did you mean \"ShopButton\"?)"},
        {"CLICK ShopButton UI/SHOW/CARD",
         "1: there is no event \"UI/SHOW/CARD\" (did you mean \"UI/SHOW/CARDS\"?)"},
        {"CLICK ShopButton", "1: there is no event \"ShopButton\""},
        {"FILTER Cell_19_5\nFILTER Cell_20_5", "2: nothing in the game is called \"Cell_20_5\""},
        {"WAIT", "1: a word is missing"},
        {"WAIT  1", "1: a blank too many"},
        {"WAIT soon", "1: it waits for so many seconds"},
        {"FILTER ShopButton now", "1: 3 words, of which it understands 2"},
        {"GUIDE\nDIALOG HIDE", "1: GUIDE takes so many words: 1"},
        {"GUIDE TUT_HIRE", "1: the dialog is still on when the script ends"},
        {"POINT ShopButton", "1: the pointer is still on when the script ends"},
        {"DROP_LOCK (1,3)", "1: the lock of all cells but one is still on when the script ends"},
        {"BOX 1\nSAY TUT_HIRE no_wait", "2: \"no_wait\" counts only in capitals"},
        {"BOX 1\nSAY TUT_HIRE", "2: nobody can tap on this line"},
        {"BOX 7", "1: there is no box 7, only 0 to 2"},
        {"SAY TUT_HIER", "1: there is no text in the sheet DIALOG \"TUT_HIER\" (did you mean \"TUT_HIRE\"?)"},
        {"CHARACTER ROSE HAPPY\nDIALOG HIDE", "1: there is no speaker \"ROSE\" (did you mean \"ROSA\"?)"},
        {"CHARACTER ROSA HAPY\nDIALOG HIDE",
         "1: there is no expression of ROSA \"HAPY\" (did you mean \"HAPPY\"?)"},
        {"MYSTERY_BOX WHEELBAROW",
         "1: there is no mystery box \"WHEELBAROW\" (did you mean \"WHEELBARROW\"?)"},
        {"SHOP_SCROLL CHESTS", "1: there is no section of the shop \"CHESTS\" (did you mean \"CHEST\"?)"},
        {"CAMERA TURN", "1: there is no action of the camera \"TURN\""},
    };
    std::string found;
    int count = 0;
    // Only the first problem is kept: a later one adds an empty string. Further complaints that
    // follow from the same mistake therefore don't disturb the comparison.
    ScriptCheck check(engine->GetAssets(), engine->GetContainer().Get<Fonts>(), list,
                      [&found](const std::string& problem) { found += found.empty() ? problem : ""; });
    for (const auto& [text, expected] : cases) {
        const std::string id = fmt::format("TRY_{}", ++count);
        const auto script = std::make_shared<TextAsset>();
        script->text = text;
        engine->GetAssets().Add("scripts/" + id, script);
        found.clear();
        check.Run(id, 1);
        EXPECT_TRUE(expected.empty() ? found.empty()
                                     : found.starts_with("scripts/" + id + ".txt:" + expected))
            << text << "\n"
            << found;
    }
}

} // namespace
} // namespace Velmora::TextCommands
