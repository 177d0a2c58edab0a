/*
 * Stages moments of the dialog, from single steps to whole scenes. A scene runs in a fixed order:
 * Begin chooses the box and shows the dialog, Stand places each character, and Say prints the line
 * with its title and arrow. Long replaces the line that later scenes speak.
 */
#include "debug/cheats/DialogShortcuts.h"

#include "engine/base/Container.h"

namespace Velmora::Tools {

using Dialog::eCharacterAlignment;

void DialogShortcuts::Inject(Container& container)
{
    // Fills the two services that the actions call directly, so this must run before any action
    // does.
    Cheat::Inject(container);
    container.Fill(_dialogService, _pointer);
}

void DialogShortcuts::OfferActions(CheatActions& actions)
{
    using Self = DialogShortcuts;
    actions("ShowDialog", this, &Self::ShowDialog)("HideDialog", this, &Self::HideDialog);
    actions("ShowCharacter", this, &Self::ShowCharacter)("ShowLine", this, &Self::ShowLine);
    actions("Talk", this, &Self::Talk)("TalkOfTwo", this, &Self::TalkOfTwo)("Narrate", this, &Self::Narrate);
    actions("GuideAtTop", this, &Self::GuideAtTop)("GuideAtBottom", this, &Self::GuideAtBottom);
    actions("ShowPicture", this, &Self::ShowPicture)("HidePicture", this, &Self::HidePicture);
    actions("Long", this, &Self::Long);
    actions("RestHand", this, &Self::RestHand)("CarryHand", this, &Self::CarryHand);
    actions("HideHand", this, &Self::HideHand);
}

// Box 0 serves the talks and the narration, 1 the guide at the top, 2 the guide at the bottom. The
// box is set before the dialog is shown.
void DialogShortcuts::Begin(int box)
{
    _dialogService->SetBoxData({box});
    _dialogService->Show({});
}

void DialogShortcuts::Stand(const std::string& who, const std::string& expression, eCharacterAlignment place,
                            bool speaks, bool isFlipped)
{
    // One place serves as both entry point and alignment, and the focus goes to whoever speaks.
    _dialogService->ShowCharacter({.characterId = who,
                                   .expression = expression,
                                   .colorCode = Dialog::DEFAULT_COLOR_CODE,
                                   .focus = speaks,
                                   .flipped = isFlipped,
                                   .entryPoint = place,
                                   .alignment = place,
                                   .offset = {}});
}

void DialogShortcuts::Say(const std::string& line, const std::string& who)
{
    // The title is a local whose address is passed on, so it is valid only until Say returns.
    const Dialog::DialogTitleData title(who, "DIALOG");
    _dialogService->ShowMessage({line, "DIALOG"}, &title, {});
    _dialogService->ShowArrow();
}

void DialogShortcuts::Talk()
{
    Begin(0);
    Stand(_characterId, _expression, eCharacterAlignment::BOTTOM, true);
    Say(_line, _characterId);
}

void DialogShortcuts::TalkOfTwo()
{
    Begin(0);
    Stand("ROSA", "SURPRISED", eCharacterAlignment::BOTTOM, false);
    // The last argument flips IDA, who speaks, while ROSA stands by without the focus.
    Stand("IDA", "TALK_01", eCharacterAlignment::CENTER, true, true);
    Say(_line, "IDA");
}

void DialogShortcuts::Narrate()
{
    Begin(0);
    // Goes round Say because narration has no speaker: no title, no arrow, and the narrator's
    // colour.
    _dialogService->ShowMessage({_line, "DIALOG", Dialog::eTextSpeed::Normal, Dialog::NARRATOR_COLOR_CODE},
                                nullptr, {});
}

void DialogShortcuts::GuideAtTop()
{
    Begin(1);
    Stand("ROSA", "HAPPY", eCharacterAlignment::TOP, true);
    Say(_line, "ROSA");
}

void DialogShortcuts::GuideAtBottom()
{
    Begin(2);
    Stand("IDA", "PROUD", eCharacterAlignment::BOTTOM, true);
    Say(_line, "IDA");
}

void DialogShortcuts::ShowPicture()
{
    Talk();
    _dialogService->ShowExtraImage("leap_1h");
}

} // namespace Velmora::Tools
