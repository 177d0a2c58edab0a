/*
 * Declares the dialog's view as an interface, and the scene component that implements it.
 * DialogService works through the interface alone: it sends lines, characters and box settings in,
 * and hears of taps through OnLineDismissed. The component derives both visibility queries from a
 * single state value, so the two can't drift apart. Its events are handed out as references to its
 * own members, which means that a listener subscribes to the popup itself.
 */
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/scene/SceneEvent.h"
#include "engine/tweens/Sequence.h"
#include "tutorial/dialog/DialogPorts.h"

namespace Velmora {
class CanvasGroup;
class Sprite;
namespace UI {
class BaseButton;
}
} // namespace Velmora

namespace Velmora::Dialog {

class DialogMessageWidget;
class DialogPopupCharactersContent;
class DialogPopupExtraImageContent;

/// The dialog as it is seen.
struct IDialogPopup {
    virtual ~IDialogPopup() = default;
    /// A tap has dismissed the line.
    virtual SceneEvent& OnLineDismissed() = 0;
    virtual SceneEvent& OnClose() = 0;
    virtual SceneEvent& OnLineFinishedDisplaying() = 0;
    // Not yet true on the way in, still true on the way out. To learn whether anything at all is
    // going on, ask IsChangingVisibility as well, as DialogService::IsVisible does.
    virtual bool IsVisible() const = 0;
    /// On the way in, out or to the next line; taps do nothing then.
    virtual bool IsChangingVisibility() const = 0;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    virtual void SubscribeToEvents() = 0;
    virtual void UnSubscribeToEvents() = 0;
    // The callback may be an empty one: DialogService::ShowCharacter passes {} because it waits
    // for nothing.
    virtual void Show(Callback<void()> onComplete) = 0;
    // The title comes as a pointer because it may be null, for a line without one.
    virtual void ShowMessage(const DialogMessageData& message, const DialogTitleData* title) = 0;
    virtual void ShowMessage(const DialogMessageData& message, const DialogTitleData* title,
                             const DialogBoxData& boxData) = 0;
    // DialogService sets the colours and calls Show before this, for each character.
    virtual void ShowCharacter(const DialogCharacterData& data) = 0;
    virtual void HideCharacter(const std::string& characterId, eCharacterAlignment exitPoint) = 0;
    virtual void ShowExtraImage(std::shared_ptr<Sprite> picture) = 0;
    virtual void ShowExtraImage(const std::string& imageName) = 0;
    virtual void SetDialogBoxData(const DialogBoxData& data) = 0;
    virtual void SetDialogBoxOffset(Vec2 offset) = 0;
    virtual void SetColors(const std::string& colorCode) = 0;
    virtual void HideExtraImage() = 0;
    virtual void Hide(Callback<void()> onComplete) = 0;
    virtual void ShowArrow() = 0;
    virtual void HideArrow() = 0;
};

/// The boxes, the people beside them, the extra picture, and the button over the whole screen that takes the
/// player's taps.
class DialogPopup : public Component, public IDialogPopup {
public:
    SceneEvent& OnLineDismissed() override { return onLineDismissed; }
    SceneEvent& OnClose() override { return onClose; }
    SceneEvent& OnLineFinishedDisplaying() override { return onLineFinishedDisplaying; }
    bool IsVisible() const override { return IsOpen() || _state == eState::Hiding; }
    // Tests for the two states of rest, so Showing, ChangingLine and Hiding all count. During
    // ChangingLine and Hiding both queries say yes; during Showing only this one does.
    bool IsChangingVisibility() const override { return _state != eState::Hidden && _state != eState::Shown; }
    void Initialize() override;
    void Dispose() override;
    void SubscribeToEvents() override;
    void UnSubscribeToEvents() override;
    void Show(Callback<void()> onComplete) override;
    void ShowMessage(const DialogMessageData& message, const DialogTitleData* title) override;
    void ShowMessage(const DialogMessageData& message, const DialogTitleData* title,
                     const DialogBoxData& boxData) override;
    void ShowCharacter(const DialogCharacterData& data) override;
    void HideCharacter(const std::string& characterId, eCharacterAlignment exitPoint) override;
    void ShowExtraImage(std::shared_ptr<Sprite> picture) override;
    void ShowExtraImage(const std::string& imageName) override;
    // Only the number of the box matters here; it goes on unchanged as the index for
    // SetMessageWidget.
    void SetDialogBoxData(const DialogBoxData& data) override { SetMessageWidget(data.boxType); }
    void SetDialogBoxOffset(Vec2 offset) override;
    void SetColors(const std::string& colorCode) override;
    void HideExtraImage() override;
    void Hide(Callback<void()> onComplete) override;
    void ShowArrow() override;
    void HideArrow() override;
    const std::vector<Ref<DialogMessageWidget>>& Boxes() const { return _messageWidgets; }

    void Describe(Fields& fields) override;

private:
    // Hidden and Shown are at rest, the others last while something moves. A state added here
    // counts as changing at once, but as visible only after IsOpen or IsVisible names it.
    enum class eState { Hidden, Showing, Shown, ChangingLine, Hiding };

    // Leaves out both the way in and the way out; IsVisible adds Hiding by itself.
    bool IsOpen() const { return _state == eState::Shown || _state == eState::ChangingLine; }
    void SetMessageWidget(int index);
    /// Takes what is under way to its end; an empty sequence has its place then.
    Sequence ResetShowSequence();
    void HideInstantly();
    void OnShown(const Callback<void()>& onComplete);
    void OnHidden(const Callback<void()>& onComplete);
    void StartLine(const DialogMessageData& message, const DialogTitleData* title);
    void OnBackgroundClicked();

    Ref<CanvasGroup> _canvasGroup;
    /// Scripts leave it alone clickable while a line waits, by its name "DialogBackgroundButton".
    Ref<UI::BaseButton> _backgroundButton;
    Ref<SceneObject> _arrow;
    std::vector<Ref<DialogMessageWidget>> _messageWidgets;
    Ref<DialogPopupCharactersContent> _charactersContent;
    Ref<DialogPopupExtraImageContent> _extraImageContent;
    SceneEvent onLineDismissed;
    SceneEvent onClose;
    SceneEvent onLineFinishedDisplaying;
    // 0 is also what DialogBoxData starts with.
    int _defaultBoxType = 0;

    // Nothing is visible or changing until this leaves Hidden.
    eState _state = eState::Hidden;
    Ref<DialogMessageWidget> _currentMessageWidget;
    SequenceSlot _showSequence;
};

} // namespace Velmora::Dialog
