/*
 * Runs the dialog on the screen: it comes and goes, changes lines and passes on what concerns
 * characters and pictures. Coming, going and changing lines share one sequence, and a new one
 * first brings the previous to its end, callbacks included. Those callbacks set _state, so each
 * method renews the sequence before it reads or writes the state. Taps reach the current box only
 * between OnShown and OnHidden, when the background button is subscribed.
 */
#include "tutorial/dialog/DialogPopup.h"

#include <algorithm>
#include <optional>

#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "engine/tweens/Tweens.h"
#include "engine/ui/CanvasGroup.h"
#include "tutorial/dialog/DialogBoxes.h"
#include "tutorial/dialog/DialogCharacters.h"
#include "tutorial/dialog/DialogExtraImage.h"
#include "ui/framework/BaseButton.h"

namespace Velmora::Dialog {
void DialogPopup::Describe(Fields& fields)
{
    fields.Required("_canvasGroup", _canvasGroup).Required("_backgroundButton", _backgroundButton);
    // Not required, so the code below has to cope without an arrow and without boxes.
    fields("_arrow", _arrow)("_messageWidgets", _messageWidgets);
    fields.Required("_charactersContent", _charactersContent);
    fields.Required("_extraImageContent", _extraImageContent);
    fields("onLineDismissed", onLineDismissed)("onClose", onClose);
    fields("onLineFinishedDisplaying", onLineFinishedDisplaying)("_defaultBoxType", _defaultBoxType);
}

void DialogPopup::Initialize()
{
    for (const Ref<DialogMessageWidget>& box : _messageWidgets) {
        box->Initialize();
    }
    _backgroundButton->Initialize();
    // Comes after the boxes are initialized and before HideInstantly, which then hides the chosen
    // one as well.
    SetMessageWidget(_defaultBoxType);
    _charactersContent->Initialize();
    _extraImageContent->Initialize();
    HideInstantly();
}

void DialogPopup::Dispose()
{
    // Stopped before the rest, since its callbacks use the parts that are disposed below.
    _showSequence->Kill();
    UnSubscribeToEvents();
    _backgroundButton->Dispose();
    _extraImageContent->Dispose();
    _charactersContent->Dispose();
    for (const Ref<DialogMessageWidget>& box : _messageWidgets) {
        box->Dispose();
    }
}

void DialogPopup::HideInstantly()
{
    _charactersContent->ClearAll();
    Object().SetActive(false);
    if (_currentMessageWidget) {
        _currentMessageWidget->HideInstantly();
    }
    _state = eState::Hidden;
}

void DialogPopup::SubscribeToEvents()
{
    // Removing first leaves one handler however often this is called, so a tap never counts twice.
    UnSubscribeToEvents();
    _backgroundButton->onClick.Add({this, &DialogPopup::OnBackgroundClicked});
}

void DialogPopup::UnSubscribeToEvents()
{
    _backgroundButton->onClick.Remove({this, &DialogPopup::OnBackgroundClicked});
}

// A number out of range takes the nearest box: of three boxes, 7 gives the last one (2) and -1 the
// first (0). While the dialog is hidden even the same box goes through the change, and is left
// hidden until Show brings it.
void DialogPopup::SetMessageWidget(int index)
{
    if (_messageWidgets.empty()) {
        Log::Error("Error.No character message widgets defined. Assign a least one in DialogPopup.");
        return;
    }
    const int last = static_cast<int>(_messageWidgets.size()) - 1;
    DialogMessageWidget& box = *_messageWidgets[static_cast<std::size_t>(std::clamp(index, 0, last))];
    const bool isSeen = IsOpen();
    if (isSeen && &box == _currentMessageWidget.Get()) {
        return;
    }
    if (_currentMessageWidget) {
        _currentMessageWidget->HideInstantly();
    }
    _currentMessageWidget = &box;
    if (isSeen) {
        // No `Show` would bring it.
        box.ShowInstantly();
    }
    // A box that is not interactable lets touches through the whole dialog, not only through
    // itself.
    _canvasGroup->SetInteractable(_currentMessageWidget->IsInteractable());
    _canvasGroup->SetBlocksRays(_currentMessageWidget->IsInteractable());
}

Sequence DialogPopup::ResetShowSequence()
{
    return _showSequence.Renew(GetTweens(), Previous::Complete);
}

// ---- coming and going

void DialogPopup::Show(Callback<void()> onComplete)
{
    if (_state == eState::Showing) {
        // What is on its way in arrives, instead of coming in twice.
        _showSequence->Complete();
    }
    if (IsOpen()) {
        // Called although nothing moves, or a script that waits for it would stand still.
        onComplete();
        return;
    }
    // Runs as the first step of the sequence. The object becomes active with alpha 0, so the fade
    // starts from nothing.
    const auto start = [this] {
        Object().SetActive(true);
        _canvasGroup->SetAlpha(0);
    };
    const Sequence sequence =
        ResetShowSequence().AppendCallback({this, start}).Append(Fade(*_canvasGroup, 1, 0.15f));
    if (_currentMessageWidget) {
        sequence.Append(_currentMessageWidget->Show());
    }
    _state = eState::Showing;
    sequence.OnComplete({this, [this, onComplete] { OnShown(onComplete); }});
}

void DialogPopup::OnShown(const Callback<void()>& onComplete)
{
    _state = eState::Shown;
    SubscribeToEvents();
    onComplete();
}

void DialogPopup::Hide(Callback<void()> onComplete)
{
    // If the dialog is still coming in, this finishes that first and calls its onComplete. Setting
    // Hiding earlier would let OnShown overwrite it with Shown.
    const Sequence sequence = ResetShowSequence();
    if (_currentMessageWidget) {
        sequence.Append(_currentMessageWidget->Hide()).Join(Fade(*_canvasGroup, 0, 0.15f));
    } else {
        sequence.Append(Fade(*_canvasGroup, 0, 0.15f));
    }
    _state = eState::Hiding;
    sequence.OnComplete({this, [this, onComplete] { OnHidden(onComplete); }});
}

void DialogPopup::OnHidden(const Callback<void()>& onComplete)
{
    if (_currentMessageWidget) {
        _currentMessageWidget->ResetOriginalPosition();
    }
    // The state is Hidden before anybody is told, so a listener may call Show again from onClose
    // or onComplete.
    HideInstantly();
    UnSubscribeToEvents();
    onClose();
    onComplete();
}

// ---- lines

void DialogPopup::ShowMessage(const DialogMessageData& message, const DialogTitleData* title,
                              const DialogBoxData& boxData)
{
    SetMessageWidget(boxData.boxType);
    ShowMessage(message, title);
}

// An old line fades out in 0.2 seconds, then the new one starts and fades in during another 0.2,
// with its letters already running. Without an old line the first part is left out.
void DialogPopup::ShowMessage(const DialogMessageData& message, const DialogTitleData* title)
{
    const Sequence sequence = ResetShowSequence();
    if (!_currentMessageWidget) {
        return;
    }
    SetColors(message.colorCode);
    if (_state == eState::Shown) { // while hidden it gets ready unseen
        _state = eState::ChangingLine;
    }
    CanvasGroup& line = _currentMessageWidget->LineContainer();
    if (line.Alpha() > 0) {
        sequence.Append(Fade(line, 0, 0.2f));
        sequence.AppendCallback({&line, [&line] { line.Object().SetActive(false); }});
    }
    // Copied, because the title belongs to the caller and may be gone when the callback runs after
    // the fade.
    const std::optional<DialogTitleData> speaker = title ? std::optional(*title) : std::nullopt;
    sequence.AppendCallback({&line, [&line] { line.Object().SetActive(true); }});
    sequence.AppendCallback(
        {this, [this, message, speaker] { StartLine(message, speaker ? &*speaker : nullptr); }});
    sequence.Append(Fade(line, 1, 0.2f));
    sequence.AppendCallback({this, [this] {
                                 // Only a change begun while shown goes back to Shown. A line
                                 // prepared while hidden must not make the popup count as shown.
                                 if (_state == eState::ChangingLine) {
                                     _state = eState::Shown;
                                 }
                             }});
}

void DialogPopup::StartLine(const DialogMessageData& message, const DialogTitleData* title)
{
    const Sequence line = _currentMessageWidget->ShowLine(message, title, message.textSpeed());
    // The mouth moves from here until the last letter, except for the narrator, who is known by
    // the colour code alone.
    _charactersContent->SetTalking(message.colorCode != NARRATOR_COLOR_CODE);
    line.OnComplete({this, [this] {
                         _charactersContent->SetTalking(false);
                         onLineFinishedDisplaying();
                     }});
}

void DialogPopup::OnBackgroundClicked()
{
    if (!IsChangingVisibility() && _currentMessageWidget) {
        // The box decides what a tap does to the line. onLineDismissed is only its callback, so a
        // tap need not dismiss the line at once.
        _currentMessageWidget->Continue({this, [this] { onLineDismissed(); }});
    }
}

// ---- what stands around the line

void DialogPopup::ShowCharacter(const DialogCharacterData& data)
{
    _charactersContent->ShowCharacter(data);
}

void DialogPopup::HideCharacter(const std::string& characterId, eCharacterAlignment exitPoint)
{
    _charactersContent->HideCharacter(characterId, exitPoint);
}

void DialogPopup::ShowExtraImage(std::shared_ptr<Sprite> picture)
{
    _extraImageContent->ShowExtraImage(std::move(picture));
}

void DialogPopup::ShowExtraImage(const std::string& imageName)
{
    _extraImageContent->ShowExtraImage(imageName);
}

void DialogPopup::HideExtraImage()
{
    _extraImageContent->HideExtraImage();
}

void DialogPopup::SetDialogBoxOffset(Vec2 offset)
{
    // Moves the current box only; one chosen later does not take over the offset from here.
    if (_currentMessageWidget) {
        _currentMessageWidget->SetOffset(offset);
    }
}

void DialogPopup::SetColors(const std::string& colorCode)
{
    if (_currentMessageWidget) {
        _currentMessageWidget->SetColors(colorCode);
    }
}

void DialogPopup::ShowArrow()
{
    if (_arrow) {
        _arrow->SetActive(true);
    }
}

void DialogPopup::HideArrow()
{
    if (_arrow) {
        _arrow->SetActive(false);
    }
}

} // namespace Velmora::Dialog
