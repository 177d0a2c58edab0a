#pragma once

#include <string>

#include "debug/cheats/Cheat.h"
#include "tutorial/dialog/DialogPorts.h"
#include "tutorial/pointers/PointersPorts.h"

namespace Velmora::Tools {

/// Lets developers and scripts try the dialog without a lesson.
class DialogShortcuts : public Cheat {
public:
    void Describe(Fields& fields) override
    {
        fields("_characterId", _characterId)("_expression", _expression);
    }
    void Inject(Container& container) override;

private:
    void OfferActions(CheatActions& actions) override;
    void ShowDialog() { _dialogService->Show({}); }
    void HideDialog() { _dialogService->Hide({}); }
    void ShowCharacter() { Stand(_characterId, _expression, Dialog::eCharacterAlignment::BOTTOM, true); }
    void ShowLine() { Say("STAGE_LINE", "ROSA"); }

    // Whole moments, for pictures.
    void Talk();
    void TalkOfTwo();
    void Narrate();
    void GuideAtTop();
    void GuideAtBottom();
    void ShowPicture();
    void HidePicture() { _dialogService->HideExtraImage(); }
    /// Where a hand points while somebody speaks from the top.
    void RestHand() { _pointer->ShowScreenPointer({-120, -240}, {}, true, {}); }
    void CarryHand() { _pointer->ShowSwipePointer({-320, -240}, {300, 60}, {}); }
    void HideHand() { _pointer->HideScreenPointer({}); }
    /// Whatever is said next is as long as a line may be.
    void Long() { _line = "STAGE_LONGEST"; }

    void Begin(int box);
    void Stand(const std::string& who, const std::string& expression, Dialog::eCharacterAlignment place,
               bool speaks, bool isFlipped = false);
    void Say(const std::string& line, const std::string& who);

    Dialog::IDialogService* _dialogService = nullptr;
    Pointers::IScreenPointerService* _pointer = nullptr;
    std::string _characterId = "ROSA";
    std::string _expression = "HAPPY";
    std::string _line = "STAGE_LINE";
};

} // namespace Velmora::Tools
