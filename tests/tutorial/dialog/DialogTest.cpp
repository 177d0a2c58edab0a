/*
 * Plays the dialog in a running game: boxes, lines of text, portraits, extra pictures and the
 * script commands that drive them. The main fixture starts the game on the staged menus and takes
 * the dialog service from the container of their scene; tests then call it, let game time pass and
 * tap like a player. Much of what is checked depends on time, because requests start fades that
 * later requests or taps may interrupt. Two smaller tests do without the game: one moves an
 * animated figure, the other uses a service that has no dialog.
 */
#include <algorithm>

#include "debug/DeveloperProgram.h"
#include "engine/animation/AnimationTypes.h"
#include "engine/animation/Animator.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/drawing/Sprite.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "support/EngineTest.h"
#include "support/GameTest.h"
#include "tutorial/dialog/DialogCharacters.h"
#include "tutorial/dialog/DialogInstaller.h"
#include "tutorial/dialog/DialogPorts.h"
#include "tutorial/dialog/DialogService.h"
#include "tutorial/textcommands/TxtCommandBase.h"
#include "ui/framework/MenuController.h"
#include "ui/shell/OstUISystem.h"

namespace Velmora::Dialog {
namespace {

/// The real dialog over staged menus.
class DialogTest : public GameTest {
protected:
    DialogTest()
    {
        // Scene and program have to be set before Start, and the menus can be found only after it.
        line.scene = "Menus";
        program = DeveloperProgram();
        Start();
        menus = engine->GetScenes().FindAny<UI::OstUISystem>();
        services = &menus->Object().GetScene()->GetContainer();
        dialog = &services->Get<IDialogService>();
    }

    SceneObject* Find(const char* name) { return engine->GetScenes().Find(name); }
    Label& Message() { return *Find("Message")->Get<Label>(); }
    // Needs the message to be in the scene, since Message follows the found object without a
    // check.
    bool IsWritten() { return Message().VisibleCharacters() == Message().CharacterCount(); }
    /// Adds the letter to what was heard.
    Callback<void()> Hear(char letter)
    {
        return Callback<void()>([this, letter] { heard += letter; });
    }
    std::string TakeHeard() { return std::exchange(heard, {}); }
    // The portrait enters at the place where it will stand, so it has no way to go.
    void Stand(const std::string& who, eCharacterAlignment place, bool speaks, bool isFlipped = false)
    {
        dialog->ShowCharacter({.characterId = who,
                               .expression = "TALK_01",
                               .colorCode = DEFAULT_COLOR_CODE,
                               .focus = speaks,
                               .flipped = isFlipped,
                               .entryPoint = place,
                               .alignment = place,
                               .offset = {}});
    }
    /// The portrait of somebody; none when there is none.
    DialogCharacterWidget* Portrait(const std::string& who)
    {
        DialogCharacterWidget* found = nullptr;
        for (auto* portrait : Find("DialogCanvas")->GetAllBelow<DialogCharacterWidget>()) {
            // The search goes on after a match, so the last one wins. While somebody leaves and
            // comes back at once there are two portraits with the same id, and the newer one is
            // wanted.
            found = portrait->CurrentData().characterId == who ? portrait : found;
        }
        return found;
    }

    UI::OstUISystem* menus = nullptr;
    Container* services = nullptr;
    IDialogService* dialog = nullptr;
    std::string heard;
};

TEST_F(DialogTest, ALineIsWrittenAtTheFirstTapAndGoesAtTheSecondWheneverTheyCome)
{
    dialog->Show({});
    player->Wait(0.5);
    const Vec2 middle{540, 960};
    // The old line fades away for 0.2 s and this one comes for 0.2 s, when taps do nothing. 47 letters
    // take 1.57 s.
    for (double moment = 0; moment < 2.2; moment += 0.13) {
        // The line of the round before is still there, so each round but the first also covers its
        // fading.
        dialog->ShowMessage({"STAGE_LINE", "DIALOG"}, nullptr, Hear('x'));
        player->Wait(moment);
        player->Tap(middle);
        const bool isBefore = moment<0.3, isAfter = moment> 1.65;
        if (!isBefore) {
            EXPECT_TRUE(IsWritten()) << moment;
        }
        EXPECT_EQ(TakeHeard(), isAfter ? "x" : "") << moment;
        // A tap that came too early did nothing, so the line needs its full time to be written. In
        // the other cases it is complete already.
        player->Wait(isBefore ? 2.2 : 0.1);
        player->Tap(middle);
        player->Tap(middle);
        EXPECT_EQ(TakeHeard(), "xx") << "each further tap says so again; " << moment;
    }
}

TEST_F(DialogTest, EachRequestTakesTheOneBeforeToItsEnd)
{
    dialog->Show(Hear('a'));
    dialog->Hide(Hear('b'));
    dialog->Show(Hear('c'));
    // No time has passed. A new request finishes the one before and answers it at once, while the
    // third is still on its way.
    EXPECT_EQ(TakeHeard(), "ab");
    player->Wait(0.5);
    EXPECT_EQ(TakeHeard(), "c");
    dialog->Show(Hear('d'));
    EXPECT_EQ(TakeHeard(), "d") << "it is there already";

    dialog->ShowMessage({"STAGE_LINE", "DIALOG"}, nullptr, {});
    player->Wait(0.3);
    dialog->SetBoxOffset({3, -40});
    dialog->ShowMessage({"STAGE_LONGEST", "DIALOG"}, nullptr, {});
    const RectTransform& box = *Find("TalkBox")->Rect();
    // Read right after the offset was set and the longer line asked for, so it already holds the
    // offset. The longer line mustn't move the box later.
    const Vec2 moved = box.AnchoredPosition();
    player->Wait(0.5);
    EXPECT_EQ(box.AnchoredPosition(), moved) << "for any number of lines";
    dialog->Hide(Hear('e'));
    player->Wait(0.5);
    EXPECT_EQ(TakeHeard(), "e");
    // Hiding takes the offset back, so the next dialog starts from the usual place.
    EXPECT_EQ(box.AnchoredPosition(), moved - Vec2(3, -40));
    EXPECT_FALSE(dialog->IsVisible());
}

TEST_F(DialogTest, OnlyTheBoxForTalkingTakesTouches)
{
    struct Case {
        int box;
        const char* name;
        bool takesTouches;
    };
    // Numbers outside 0 to 2 go to the nearest box: -1 to the first, 5 to the last.
    for (const Case& test : {Case{-1, "TalkBox", true}, Case{0, "TalkBox", true}, Case{1, "TopBox", false},
                             Case{2, "BottomBox", false}, Case{5, "BottomBox", false}}) {
        dialog->SetBoxData({test.box});
        dialog->Show({});
        player->Wait(0.5);
        EXPECT_TRUE(Find(test.name)) << test.box;
        // Taps the spot and not the button itself, so whatever lies on top there gets the touch.
        // Under the box for talking, the settings must stay closed.
        player->Tap(player->PositionOf("SettingsButton"));
        player->Wait(0.7);
        const bool isOpen = menus->TopMostMenu()->Id() == "SETTINGS";
        EXPECT_EQ(isOpen, !test.takesTouches) << test.box;
        // Left open, the settings would still be the topmost menu in the next case and make it
        // come out wrong.
        if (isOpen) {
            menus->HideMenu("SETTINGS");
        }
        dialog->Hide({});
        player->Wait(0.7);
    }
    dialog->Show({});
    player->Wait(0.5);
    dialog->SetBoxData({1});
    EXPECT_TRUE(Find("TopBox")) << "another box is seen at once while people talk";
}

TEST_F(DialogTest, WhoeverSpeaksStandsInFront)
{
    Stand("ROSA", eCharacterAlignment::BOTTOM, true);
    player->Wait(0.3);
    // The same person again changes the portrait that is there. Rosa keeps her stage at 0, and the
    // next two get 100 and 200.
    Stand("ROSA", eCharacterAlignment::BOTTOM, false);
    Stand("IDA", eCharacterAlignment::CENTER, true, true);
    Stand("SOMEBODY", eCharacterAlignment::TOP, false, true);
    player->Wait(0.3);
    struct Case {
        const char* who;
        Vec2 scale;
        float stage;
    };
    // Whoever doesn't speak is drawn at 0.95 of the size, and a flipped portrait has a negative
    // width: a silent, flipped one gets -0.95.
    for (const Case& test : {Case{"ROSA", {0.95f, 0.95f}, 0}, Case{"IDA", {-1, 1}, 100},
                             Case{"SOMEBODY", {-0.95f, 0.95f}, 200}}) {
        const DialogCharacterWidget* portrait = Portrait(test.who);
        ASSERT_TRUE(portrait) << test.who;
        EXPECT_EQ(Vec2(portrait->Object().LocalScale().x, portrait->Object().LocalScale().y), test.scale);
        EXPECT_EQ(portrait->Displayer()->Object().LocalPosition().x, test.stage) << test.who;
    }
    // The last of three siblings is drawn over the others.
    EXPECT_EQ(Portrait("IDA")->Object().SiblingIndex(), 2u);

    // Her data goes at once, but her portrait needs time to leave. Coming back meanwhile, she gets
    // a new portrait on a stage of its own, and after 0.3 s three are left.
    dialog->HideCharacter("ROSA", eCharacterAlignment::TOP);
    EXPECT_FALSE(dialog->GetActiveCharacterData("ROSA"));
    Stand("ROSA", eCharacterAlignment::BOTTOM, true);
    EXPECT_EQ(Portrait("ROSA")->Displayer()->Object().LocalPosition().x, 300)
        << "who is leaving still stands on the first stage";
    player->Wait(0.3);
    EXPECT_EQ(Find("DialogCanvas")->GetAllBelow<DialogCharacterWidget>().size(), 3u);
    dialog->Hide({});
    player->Wait(0.3);
    EXPECT_FALSE(Portrait("ROSA"));
    // Hiding the dialog removes the portraits but keeps what is known of people who weren't sent
    // away.
    EXPECT_TRUE(dialog->GetActiveCharacterData("IDA"));
}

TEST_F(DialogTest, ExtraPicturesComeOneAfterAnother)
{
    // Gives the name only once the picture is fully there; during a fade the text is empty.
    const auto seen = [this]() -> std::string {
        const SceneObject* picture = Find("ExtraPicture");
        const auto& sprite = picture->FindBelow("Picture")->Get<Image>()->GetSprite();
        return picture->Get<CanvasGroup>()->Alpha() == 1 ? sprite->name : "";
    };
    dialog->ShowExtraImage("leap_5m"); // the dialog is hidden yet
    dialog->Show({});
    player->Wait(0.6);
    EXPECT_EQ(seen(), "leap_5m");
    dialog->ShowExtraImage("leap_1h");
    dialog->ShowExtraImage("leap_4h");
    // Coming right after two requests, this cancels neither of them: the first is seen after 0.5
    // s, the second after 1.3 s.
    dialog->HideExtraImage();
    player->Wait(0.5);
    EXPECT_EQ(seen(), "leap_1h");
    player->Wait(0.8);
    EXPECT_EQ(seen(), "leap_4h");
    dialog->HideExtraImage();
    player->Wait(0.3);
    EXPECT_EQ(seen(), "");
    dialog->ShowExtraImage("leap_5m");
    // A picture cut off on its way must not block the queue, or the request after the next Show
    // would wait forever.
    dialog->Hide({}); // in the midst of its coming
    player->Wait(0.5);
    dialog->Show({});
    player->Wait(0.5);
    dialog->ShowExtraImage("leap_1h");
    player->Wait(0.6);
    EXPECT_EQ(seen(), "leap_1h");
}

class DialogCommandsTest : public DialogTest {
protected:
    using Command = std::unique_ptr<TextCommands::TxtCommandBase>;

    DialogCommandsTest() { AddDialogCommands(list); }
    Command Read(const std::string& text)
    {
        // A text without a space is a command name as a whole, since substr then takes everything.
        Command command = list.Make(text.substr(0, text.find(' ')));
        // Has to come before Parse: a line about somebody who is present fills in what it leaves
        // out from the dialog's data while it is being read.
        command->Inject(*services);
        command->Parse(text);
        return command;
    }
    RoutineHandle Begin(TextCommands::TxtCommandBase& command)
    {
        return engine->GetContainer().Get<Routines>().Start(command, command.Process());
    }
    /// Reads all lines, then does them one after another; the seconds that it took.
    double Run(std::initializer_list<const char*> lines)
    {
        std::vector<Command> commands;
        for (const char* text : lines) {
            commands.push_back(Read(text));
        }
        const double start = engine->GetClock().PreciseGameTime();
        for (const Command& command : commands) {
            const RoutineHandle running = Begin(*command);
            // A command that is done at once lets no time pass, so a script of such commands takes
            // exactly 0 seconds.
            if (running.IsRunning()) {
                player->WaitUntil([&] { return !running.IsRunning(); }, 5, "a command");
            }
        }
        return engine->GetClock().PreciseGameTime() - start;
    }
    /// "BOTTOM HAPPY FLIPPED speaks".
    std::string Look(const char* who)
    {
        const DialogCharacterData* data = dialog->GetActiveCharacterData(who);
        if (!data) {
            return "";
        }
        // The value of the enumeration serves as the index into its table of names.
        return std::string(NamesOf(data->alignment)[static_cast<std::size_t>(data->alignment)].name) + " " +
               data->expression + (data->flipped ? " FLIPPED" : "") + (data->focus ? " speaks" : "");
    }

    TextCommands::TxtCommandList list;
};

TEST_F(DialogCommandsTest, PeopleStayAsTheLastScriptLeftThem)
{
    struct Case {
        std::initializer_list<const char*> script;
        const char* look;
    };
    // All lines of a script are read before the first one runs.
    const Case cases[] = {
        {{"CHARACTER ROSA"}, "TOP TALK_01 speaks"},
        {{"CHARACTER ROSA center flipped HAPPY", "CHARACTER ROSA LOST_FOCUS"}, "TOP TALK_01"},
        {{"CHARACTER ROSA BOTTOM FLIPPED PROUD"}, "BOTTOM PROUD FLIPPED speaks"},
        {{"CHARACTER ROSA LOST_FOCUS"}, "BOTTOM PROUD FLIPPED"},
        {{"CHARACTER ROSA enter NOT_FLIPPED"}, "BOTTOM enter speaks"},
        {{"CHARACTER ROSA EXIT"}, ""},
    };
    for (const Case& test : cases) {
        // Each line about a person takes 0.3 s, so the second case needs 0.6 s.
        EXPECT_NEAR(Run(test.script), 0.3 * static_cast<double>(test.script.size()), 0.05) << test.look;
        EXPECT_EQ(Look("ROSA"), test.look);
    }
}

TEST_F(DialogCommandsTest, ALineWaitsUntilItWasRead)
{
    // The second SHOW finds the dialog open and must end by itself instead of holding up the
    // script.
    Run({"BOX 0", "DIALOG SHOW", "CHARACTER ROSA BOTTOM", "DIALOG SHOW"});
    // The line names nobody, so the expression goes to Rosa, who has the focus. The command must
    // live as long as its routine runs.
    const Command say = Read("SAY STAGE_LINE HAPPY");
    const RoutineHandle saying = Begin(*say);
    player->Wait(0.5);
    EXPECT_EQ(Look("ROSA"), "BOTTOM HAPPY speaks");
    EXPECT_EQ(Find("Name")->Get<Label>()->Text(), "Rosa");
    // The first tap only completes the text. The command goes on running until a second tap, after
    // the sign to go on has appeared.
    player->Tap("DialogBackgroundButton");
    EXPECT_TRUE(IsWritten());
    EXPECT_TRUE(saying.IsRunning());
    player->Wait(0.4);
    EXPECT_TRUE(Find("GoOn"));
    player->Tap("DialogBackgroundButton");
    // Gives the routine a moment to notice the tap.
    player->Wait(0.05);
    EXPECT_FALSE(saying.IsRunning());

    EXPECT_EQ(Run({"CHARACTER NONE", "SAY STAGE_LINE NO_WAIT"}), 0) << "the game goes on while it is written";
    EXPECT_FALSE(Find("GoOn"));
    player->Wait(1);
    EXPECT_EQ(Find("NameTag")->Get<CanvasGroup>()->Alpha(), 0) << "nobody tells the story";
    Run({"IMAGE leap_1h", "IMAGE HIDE", "DIALOG HIDE"});
    EXPECT_FALSE(dialog->IsVisible());
    EXPECT_THROW(Read("SAY"), TextCommands::ScriptError);
}

class DialogFigureTest : public EngineTest {};

TEST_F(DialogFigureTest, AFigureMovesAsItsExpressionSays)
{
    // The types must be known before Open reads an object that uses them.
    AddTypes<AnimationClip, Animator, DialogCharacter3D>();
    SceneObject& object = Open(R"({ "name": "Robot", "Animator": { "states": { "TALK_01": {}, "HAPPY": {} } },
        "DialogCharacter3D": { "id": "ROBOT", "_characterAnimator": "Robot",
                               "_expressions": [{ "key": "TALK_01" }, { "key": "HAPPY" }] } })")
                              .Root(0);
    auto& robot = *object.Get<DialogCharacter3D>();
    const Animator& animator = *object.Get<Animator>();
    robot.Show("HAPPY", true);
    EXPECT_TRUE(animator.IsIn("HAPPY"));
    // SAD is not among the expressions, so the figure keeps its last state instead of failing.
    robot.Show("SAD", true);
    EXPECT_TRUE(animator.IsIn("HAPPY")) << "it stays as it was";
    robot.Show("TALK_01", false);
    EXPECT_TRUE(animator.IsIn("TALK_01"));
    robot.Hide();
    EXPECT_FALSE(object.IsActive());
}

TEST(DialogServiceTest, WithoutADialogNobodyIsKeptWaiting)
{
    std::string log;
    // Declared after the text it writes to, so it stops listening before that text is destroyed.
    const Log::Listening listening([&log](LogLevel, const std::string& text) { log += text + "\n"; });
    DialogService service;
    int answers = 0;
    const Callback<void()> count([&answers] { ++answers; });
    service.Initialize();
    service.Show(count);
    service.ShowMessage({"KEY", "DIALOG"}, nullptr, count);
    service.Hide(count);
    service.Dispose();
    // Show, ShowMessage and Hide each answer although nothing can be shown; otherwise a script
    // waiting for one of them would hang.
    EXPECT_EQ(answers, 3);
    EXPECT_EQ(std::count(log.begin(), log.end(), '\n'), 4);
    EXPECT_FALSE(service.IsVisible());
}

} // namespace
} // namespace Velmora::Dialog
