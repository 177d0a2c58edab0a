#pragma once

#include <memory>
#include <string>

#include "engine/scene/Component.h"
#include "engine/tweens/Sequence.h"
#include "tutorial/dialog/DialogPorts.h"

namespace Velmora {
class Animator;
class AudioSource;
class CanvasGroup;
class Fonts;
class Image;
class Label;
class Sound;
struct IColorLibrary;
} // namespace Velmora

namespace Velmora::Dialog {

Tween Fade(CanvasGroup& group, float alpha, float duration);

/// How a box comes and goes.
class DialogAnimation : public Component {
public:
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    virtual Sequence Show() = 0;
    virtual Sequence Hide() = 0;
};

/// Springs up from half its size.
class DefaultDialogAnimation : public DialogAnimation {
public:
    void Initialize() override {}
    void Dispose() override {}
    Sequence Show() override;
    Sequence Hide() override;
    void Describe(Fields& fields) override;

private:
    Ref<SceneObject> _content;
    Ref<CanvasGroup> _canvasGroup;
};

/// The speaker's name on a box.
class DialogTitleWidget : public Component {
public:
    void Initialize();
    void Dispose();
    void Show(const DialogTitleData& titleData);
    void Hide();

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;

private:
    Sequence Restart();

    IColorLibrary* _colorLibrary = nullptr;
    Localization* _localization = nullptr;
    Ref<Label> _titleLabel;
    Ref<Image> _backgroundImage;
    Ref<CanvasGroup> _canvasGroup; // on its own object
    SequenceSlot _showSequence;
};

/// One of the boxes: writes a line letter by letter, in the colours of whoever speaks.
class DialogMessageWidget : public Component {
public:
    void Initialize();
    void Dispose();
    void HideInstantly();
    void ShowInstantly();
    Sequence Show();
    Sequence Hide();
    void HideTitle();
    void ClearLine();
    void SetOffset(Vec2 offset);
    void ResetOriginalPosition();
    /// The speed counts characters in a second. The title may be missing.
    Sequence ShowLine(const DialogMessageData& message, const DialogTitleData* title, float speed);
    /// A line that is still being written is there at once; else it has been read.
    void Continue(const Callback<void()>& onLineDismissed);
    void SetColors(const std::string& colorCode);
    /// Off: the player uses the game below while the line stands.
    bool IsInteractable() const { return _isInteractable; }
    /// Whether the text can be read whole, at the size it was made for.
    bool HasRoomFor(const std::string& text, const Fonts& fonts) const;
    /// The part that holds the text, faded between lines.
    CanvasGroup& LineContainer() const { return *_lineContainer; }

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;

private:
    Sequence ShowLineSequence(float duration);
    Sequence ArrowSequence();
    void StartTyping();
    void EndTyping();
    void Play(const std::shared_ptr<Sound>& clip) const;

    IColorLibrary* _colorLibrary = nullptr;
    Localization* _localization = nullptr;
    Ref<DialogTitleWidget> _titleWidget;
    Ref<CanvasGroup> canvasGroup;
    Ref<CanvasGroup> _lineContainer;
    Ref<Label> _messageLabel;
    Ref<Image> _backgroundImage;
    Ref<Animator> _arrowAnim;
    Ref<CanvasGroup> _arrowCanvasGroup;
    bool _isInteractable = true;
    Ref<DialogAnimation> _animation;
    /// Its own clip is the sound of the letters.
    Ref<AudioSource> _soundPlayer;
    std::shared_ptr<Sound> _appearSoundClip;
    std::shared_ptr<Sound> _disappearSoundClip;

    SequenceSlot _lineSequence;
    bool _isPlayingLine = false;
    Vec2 _originalPosition;
};

} // namespace Velmora::Dialog
