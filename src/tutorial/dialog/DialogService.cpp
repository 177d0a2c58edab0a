/*
 * Passes requests to the scene's popup and keeps two things of its own: the callback of the
 * current line, and a copy of the data of each character shown. Initialize prepares the popup and
 * then subscribes to its taps; a tap comes back through OnLineDismissed to whoever showed the last
 * message. Where no popup is bound, requests are logged and dropped, and callbacks run at once, so
 * that a script waiting for one goes on.
 */
#include "tutorial/dialog/DialogService.h"

#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "tutorial/dialog/DialogPopup.h"

namespace Velmora::Dialog {

void DialogService::Inject(Container& container)
{
    // Either may stay null, so later code tests the pointer, or the subscription flag, before it
    // uses one.
    container.FillOptional(_dialogPopup, _listener);
}

bool DialogService::HasPopup() const
{
    if (!_dialogPopup) {
        Log::Error("No dialog popup 'binded'. Configure it in the game scene.");
    }
    return _dialogPopup;
}

bool DialogService::IsVisible() const
{
    // Both questions are needed: on the way in the popup is changing but not yet visible, and at
    // rest on the screen it is visible but not changing. No log here, since asking without a popup
    // is no mistake.
    return _dialogPopup && (_dialogPopup->IsVisible() || _dialogPopup->IsChangingVisibility());
}

void DialogService::Initialize()
{
    _activeCharacters.clear();
    if (HasPopup()) {
        _dialogPopup->Initialize();
        SubscribeToEvents();
    }
}

void DialogService::Dispose()
{
    // The handler goes first, so no tap can reach this service while the popup is being disposed.
    UnSubscribeToEvents();
    _activeCharacters.clear();
    if (_dialogPopup) {
        _dialogPopup->Dispose();
    }
}

void DialogService::SubscribeToEvents()
{
    // A second Initialize would otherwise add the handler again, and one tap would run the
    // callback twice.
    UnSubscribeToEvents();
    _dialogPopup->OnLineDismissed().Add({this, &DialogService::OnLineDismissed});
    _isSubscribedToEvents = true;
}

void DialogService::UnSubscribeToEvents()
{
    // The flag is set only after the popup has been used, so it also stands for a popup that
    // exists; without one, Dispose passes through here and does nothing.
    if (_isSubscribedToEvents) {
        _dialogPopup->OnLineDismissed().Remove({this, &DialogService::OnLineDismissed});
        _isSubscribedToEvents = false;
    }
}

void DialogService::OnLineDismissed()
{
    // It may bring the next line, and with it the next callback.
    const Callback<void()> onLineDismissed = _onDialogLineDismissed;
    onLineDismissed();
}

void DialogService::FinishCurrentDialog()
{
    // Only tells the listener. The popup stays as it is; taking it away is up to Hide.
    if (_listener) {
        _listener->OnDialogFinished();
    }
}

void DialogService::Show(Callback<void()> onComplete)
{
    if (HasPopup()) {
        _dialogPopup->Show(std::move(onComplete));
    } else {
        // Runs before Show returns, so callers must be ready for that.
        onComplete();
    }
}

void DialogService::Hide(Callback<void()> onComplete)
{
    if (HasPopup()) {
        _dialogPopup->Hide(std::move(onComplete));
    } else {
        onComplete();
    }
}

void DialogService::SetBoxData(const DialogBoxData& boxData)
{
    if (HasPopup()) {
        _dialogPopup->SetDialogBoxData(boxData);
    }
}

void DialogService::SetBoxOffset(Vec2 offset)
{
    if (HasPopup()) {
        _dialogPopup->SetDialogBoxOffset(offset);
    }
}

void DialogService::SetColors(const std::string& colorCode)
{
    if (HasPopup()) {
        _dialogPopup->SetColors(colorCode);
    }
}

void DialogService::ShowExtraImage(const std::string& imageName)
{
    if (HasPopup()) {
        _dialogPopup->ShowExtraImage(imageName);
    }
}

void DialogService::HideExtraImage()
{
    if (HasPopup()) {
        _dialogPopup->HideExtraImage();
    }
}

void DialogService::ShowArrow()
{
    if (HasPopup()) {
        _dialogPopup->ShowArrow();
    }
}

void DialogService::HideArrow()
{
    if (HasPopup()) {
        _dialogPopup->HideArrow();
    }
}

void DialogService::ShowMessage(const DialogMessageData& message, const DialogTitleData* title,
                                Callback<void()> onLineDispatched)
{
    if (HasPopup()) {
        // Stored before the popup gets the line, so a dismissal finds the new callback and not
        // that of the line before.
        _onDialogLineDismissed = std::move(onLineDispatched);
        _dialogPopup->ShowMessage(message, title);
    } else {
        // Counts as dismissed at once. If each callback shows the next line, a dialog of three
        // lines runs through within the first call.
        onLineDispatched();
    }
}

void DialogService::ShowMessage(const DialogMessageData& message, const DialogTitleData* title,
                                const DialogBoxData& boxData, Callback<void()> onLineDispatched)
{
    if (HasPopup()) {
        _onDialogLineDismissed = std::move(onLineDispatched);
        _dialogPopup->ShowMessage(message, title, boxData);
    } else {
        onLineDispatched();
    }
}

const DialogCharacterData* DialogService::GetActiveCharacterData(const std::string& characterId) const
{
    // The pointer leads into the map. It holds until that character is hidden or the map is
    // cleared; others coming and going don't disturb it, and showing the same character again
    // changes the data behind it.
    const auto found = _activeCharacters.find(characterId);
    return found == _activeCharacters.end() ? nullptr : &found->second;
}

void DialogService::ShowCharacter(const DialogCharacterData& data)
{
    if (HasPopup()) {
        _dialogPopup->SetColors(data.colorCode);
        // Nobody waits for the popup to come in: the character follows straight away.
        _dialogPopup->Show({});
        _dialogPopup->ShowCharacter(data);
        _activeCharacters[data.characterId] = data;
    }
}

void DialogService::HideCharacter(const std::string& characterId, eCharacterAlignment exitPoint)
{
    if (HasPopup()) {
        // The entry goes last, because the id may be a reference into that very entry, taken from
        // GetActiveCharacterData. An id that isn't there erases nothing.
        _dialogPopup->HideCharacter(characterId, exitPoint);
        _activeCharacters.erase(characterId);
    }
}

} // namespace Velmora::Dialog
