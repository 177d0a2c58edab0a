/*
 * Declares the dialog service that game code calls, placed between scripts and the popup of the
 * scene. Inject comes first, then Initialize, which connects the popup's taps; Dispose undoes
 * that. Each message replaces the callback of the one before, so one line at a time has somebody
 * waiting for it.
 */
#pragma once

#include <map>
#include <string>

#include "tutorial/dialog/DialogPorts.h"

namespace Velmora {
class Container;
}

namespace Velmora::Dialog {

struct IDialogPopup;

/// Lets others speak through the dialog of the scene, and remembers who is on the screen. Without a dialog
/// nobody is kept waiting.
class DialogService : public Tracked, public IDialogService {
public:
    void Inject(Container& container);

    bool IsVisible() const override;
    void Initialize() override;
    void Dispose() override;
    void FinishCurrentDialog() override;
    void Show(Callback<void()> onComplete) override;
    void Hide(Callback<void()> onComplete) override;
    void SetBoxData(const DialogBoxData& boxData) override;
    void SetBoxOffset(Vec2 offset) override;
    void SetColors(const std::string& colorCode) override;
    void ShowExtraImage(const std::string& imageName) override;
    void HideExtraImage() override;
    void ShowArrow() override;
    void HideArrow() override;
    void ShowMessage(const DialogMessageData& message, const DialogTitleData* title,
                     Callback<void()> onLineDispatched) override;
    void ShowMessage(const DialogMessageData& message, const DialogTitleData* title,
                     const DialogBoxData& boxData, Callback<void()> onLineDispatched) override;
    // Points into _activeCharacters, so don't keep it beyond HideCharacter, Initialize or Dispose.
    const DialogCharacterData* GetActiveCharacterData(const std::string& characterId) const override;
    void ShowCharacter(const DialogCharacterData& data) override;
    void HideCharacter(const std::string& characterId, eCharacterAlignment exitPoint) override;

private:
    /// False, and a line in the log, when there is none.
    bool HasPopup() const;
    void SubscribeToEvents();
    void UnSubscribeToEvents();
    void OnLineDismissed();

    // Null when the scene has no dialog.
    IDialogPopup* _dialogPopup = nullptr;
    // Stays after a tap, and runs again at the next one unless a new message has replaced it.
    Callback<void()> _onDialogLineDismissed;
    // Keeps the handler from being added twice or removed without having been added.
    bool _isSubscribedToEvents = false;
    IDialogEventsListener* _listener = nullptr;
    // By characterId. ShowCharacter adds or overwrites, HideCharacter removes one, Initialize and
    // Dispose empty it; Hide leaves it alone.
    std::map<std::string, DialogCharacterData> _activeCharacters;
};

} // namespace Velmora::Dialog
