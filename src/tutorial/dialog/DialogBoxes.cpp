/*
 * Runs the dialog boxes: how they come and go, who is named on them and how a line is written out.
 * Showing and hiding a box hands back a sequence that the caller can extend or wait for, while the
 * title runs its own fades. A line is set whole on its label and then uncovered by raising the
 * number of visible characters. Initialize must come first, because it hides the box and remembers
 * its place, and Dispose stops whatever still runs.
 */
#include "tutorial/dialog/DialogBoxes.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/animation/Animator.h"
#include "engine/base/Container.h"
#include "engine/scene/Localization.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/sound/AudioSource.h"
#include "engine/sound/Sound.h"
#include "engine/tweens/Tweens.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "kernel/utils/ColorLibrary.h"

namespace Velmora::Dialog {
namespace {

// Both the size a box grows from and the one it shrinks to, so that showing it again starts where
// hiding left it.
constexpr Vec3 small{0.5f, 0.5f, 0.5f};

Tween Scale(SceneObject& object, Vec3 scale, float duration)
{
    return TweenTo(object, &SceneObject::LocalScale, &SceneObject::SetLocalScale, scale, duration);
}

Tween Paint(Graphic& graphic, Color color, float duration)
{
    return TweenTo(graphic, &Graphic::GetColor, &Graphic::SetColor, color, duration);
}

/// Characters, not bytes: else Japanese would take three times as long.
int LengthOf(const std::string& text)
{
    // In UTF-8 each byte after the first of a character has the form 10xxxxxx, and those are
    // passed over. The two letters "añ" are the bytes 61 C3 B1: the last one gives 0x80 under the
    // mask, so the count is 2.
    return static_cast<int>(
        std::count_if(text.begin(), text.end(), [](char byte) { return (byte & 0xC0) != 0x80; }));
}

} // namespace

Tween Fade(CanvasGroup& group, float alpha, float duration)
{
    return TweenTo(group, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, alpha, duration);
}

std::string DialogMessageData::Message(const Localization& localization) const
{
    // With a format the text is looked up as a pattern and gets it as its single argument.
    return format.empty() ? localization.Text(messageKey, sheet)
                          : localization.Format(messageKey, sheet, {format});
}

float DialogMessageData::textSpeed() const
{
    // In characters per second, as ShowLine takes it: a line of 90 takes 4.5 seconds when slow, 2
    // when fast and 3 otherwise.
    switch (_textSpeed) {
        case eTextSpeed::Slow:
            return 20;
        case eTextSpeed::Fast:
            return 45;
        default:
            return 30;
    }
}

std::string DialogTitleData::Title(const Localization& localization) const
{
    return localization.Text(titleKey, titleSheet);
}

// ---- coming and going

void DefaultDialogAnimation::Describe(Fields& fields)
{
    fields.Required("_content", _content).Required("_canvasGroup", _canvasGroup);
}

Sequence DefaultDialogAnimation::Show()
{
    // Runs as the first step of the sequence rather than at the call, so the box stays as it is
    // until the sequence plays.
    const auto start = [this] {
        Object().SetActive(true);
        _content->SetLocalScale(small);
        _canvasGroup->SetAlpha(0);
    };
    return GetTweens()
        .Create()
        .AppendCallback({this, start})
        .Append(Scale(*_content, {1, 1, 1}, 0.2f).Ease(EasingKind::OutBack))
        .Join(Fade(*_canvasGroup, 1, 0.2f));
}

// Switching the object off has to be the last step, or nobody would see it shrink and fade.
Sequence DefaultDialogAnimation::Hide()
{
    return GetTweens()
        .Create()
        .Append(Scale(*_content, small, 0.2f).Ease(EasingKind::OutBack))
        .Join(Fade(*_canvasGroup, 0, 0.2f))
        .AppendCallback({this, [this] { Object().SetActive(false); }});
}

// ---- the speaker

void DialogTitleWidget::Describe(Fields& fields)
{
    fields.Required("_titleLabel", _titleLabel)("_backgroundImage", _backgroundImage);
}

void DialogTitleWidget::Inject(Container& container)
{
    container.Fill(_colorLibrary, _localization);
}

void DialogTitleWidget::Initialize()
{
    _canvasGroup = Object().Get<CanvasGroup>();
    _canvasGroup->SetAlpha(0);
}

void DialogTitleWidget::Dispose()
{
    // Stopped before the canvas group is let go, since the fade works on it.
    _showSequence->Kill();
    _canvasGroup = nullptr;
}

// Showing and hiding share one slot, so they never pull at the title together. The one before is
// killed and not completed: the new fade goes on from the present alpha without a jump.
Sequence DialogTitleWidget::Restart()
{
    return _showSequence.Renew(GetTweens(), Previous::Kill).SetTag("UI");
}

void DialogTitleWidget::Show(const DialogTitleData& titleData)
{
    _titleLabel->SetText(titleData.Title(*_localization));
    const auto color = [&](const char* part) {
        // The part "title" with the colour code "red" asks for "dialog_title_red".
        return _colorLibrary->GetAssociatedColor(fmt::format("dialog_{}_{}", part, titleData.colorCode));
    };
    const Sequence sequence = Restart().Append(Fade(*_canvasGroup, 1, 0.25f));
    if (_backgroundImage) {
        sequence.Join(Paint(*_backgroundImage, color("border"), 0.2f));
    }
    sequence.Join(Paint(*_titleLabel, color("title"), 0.2f));
}

void DialogTitleWidget::Hide()
{
    Restart().Append(Fade(*_canvasGroup, 0, 0.2f));
}

// ---- the box

void DialogMessageWidget::Describe(Fields& fields)
{
    fields("_titleWidget", _titleWidget).Required("canvasGroup", canvasGroup);
    fields.Required("_lineContainer", _lineContainer).Required("_messageLabel", _messageLabel);
    fields.Required("_backgroundImage", _backgroundImage)("_arrowAnim", _arrowAnim);
    fields("_arrowCanvasGroup", _arrowCanvasGroup)("_isInteractable", _isInteractable);
    fields("_animation", _animation)("_soundPlayer", _soundPlayer);
    fields("_appearSoundClip", _appearSoundClip)("_disappearSoundClip", _disappearSoundClip);
}

void DialogMessageWidget::Inject(Container& container)
{
    container.Fill(_colorLibrary, _localization);
}

void DialogMessageWidget::Initialize()
{
    // Taken before anybody moves the box, because SetOffset measures from here.
    _originalPosition = Object().Rect()->AnchoredPosition();
    HideInstantly();
    if (_titleWidget) {
        _titleWidget->Initialize();
    }
    if (_animation) {
        _animation->Initialize();
    }
}

void DialogMessageWidget::Dispose()
{
    _lineSequence->Kill();
    // A killed sequence doesn't get to its last step, so the typing sound and the flag are ended
    // by hand.
    EndTyping();
    if (_titleWidget) {
        _titleWidget->Dispose();
    }
    if (_animation) {
        _animation->Dispose();
    }
}

void DialogMessageWidget::HideInstantly()
{
    Object().SetActive(false);
    Object().SetLocalScale(small);
    canvasGroup->SetAlpha(0);
}

void DialogMessageWidget::ShowInstantly()
{
    ClearLine();
    Object().SetActive(true);
    Object().SetLocalScale({1, 1, 1});
    canvasGroup->SetAlpha(1);
}

Sequence DialogMessageWidget::Show()
{
    ClearLine();
    Sequence sequence;
    if (_animation) {
        sequence = _animation->Show();
    } else {
        Object().SetActive(true);
        // The fade and the growth follow each other here, half a second in all, while the default
        // animation runs them together.
        sequence = GetTweens()
                       .Create()
                       .Append(Fade(*canvasGroup, 1, 0.25f))
                       .Append(Scale(Object(), {1, 1, 1}, 0.25f).Ease(EasingKind::InSine));
    }
    // Put in front, so that the sound starts with the sequence, whichever branch made it.
    return sequence.PrependCallback({this, [this] { Play(_appearSoundClip); }});
}

Sequence DialogMessageWidget::Hide()
{
    // Nobody reads on.
    _lineSequence->Complete();
    HideTitle();
    // Comes after the line is completed, because that stops the typing sound on the same source.
    // It plays at the call and is no step of the returned sequence.
    Play(_disappearSoundClip);
    return _animation ? _animation->Hide() : GetTweens().Create();
}

void DialogMessageWidget::Play(const std::shared_ptr<Sound>& clip) const
{
    if (_soundPlayer && clip) {
        _soundPlayer->PlayOneShot(clip);
    }
}

void DialogMessageWidget::HideTitle()
{
    if (_titleWidget) {
        _titleWidget->Hide();
    }
}

void DialogMessageWidget::ClearLine()
{
    _messageLabel->SetText("");
    if (_arrowCanvasGroup) {
        _arrowCanvasGroup->SetAlpha(0);
    }
}

void DialogMessageWidget::SetOffset(Vec2 offset)
{
    // Offsets replace each other and don't add up: from a height of 100, an offset of 20 and then
    // one of 30 end at 130.
    Object().Rect()->SetAnchoredPosition(_originalPosition + offset);
}

void DialogMessageWidget::ResetOriginalPosition()
{
    SetOffset({});
}

void DialogMessageWidget::SetColors(const std::string& colorCode)
{
    _backgroundImage->SetColor(_colorLibrary->GetAssociatedColor("dialog_background_" + colorCode));
    _messageLabel->SetColor(_colorLibrary->GetAssociatedColor("dialog_message_" + colorCode));
}

Sequence DialogMessageWidget::ShowLine(const DialogMessageData& message, const DialogTitleData* title,
                                       float speed)
{
    if (_titleWidget && title) {
        _titleWidget->Show(*title);
    } else {
        HideTitle();
    }
    // A line that is still being written is there at once, and so is its arrow, which must not stay.
    Continue({});
    ClearLine();
    const std::string text = message.Message(*_localization);
    _messageLabel->SetText(text);
    // The speed must be above zero. At 30 characters a second, a line of 45 takes 1.5 seconds.
    const Sequence line = ShowLineSequence(static_cast<float>(LengthOf(text)) / speed);
    // The arrow follows the step that ends the typing, so while it fades in the line already
    // counts as written. The narrator gets none.
    if (message.colorCode != NARRATOR_COLOR_CODE && _arrowCanvasGroup) {
        line.Append(ArrowSequence());
    }
    return line;
}

Sequence DialogMessageWidget::ShowLineSequence(float duration)
{
    // Hidden at once, or the whole text could be seen before the sequence begins.
    _messageLabel->SetVisibleCharacters(0);
    // Set here and not in StartTyping, so that Continue knows of the line even before the first
    // step has run. ShowLine has completed an older line by now, whose EndTyping would otherwise
    // clear the flag again.
    _isPlayingLine = true;
    // The tween counts in fractions and the cast cuts them off: at 12.7 there are 12 letters to
    // see.
    const auto show = [](Label& label, float count) { label.SetVisibleCharacters(static_cast<int>(count)); };
    const auto shown = [](const Label& label) { return static_cast<float>(label.VisibleCharacters()); };
    const auto all = static_cast<float>(_messageLabel->CharacterCount());
    return _lineSequence.Renew(GetTweens(), Previous::Complete)
        .SetTag("UI")
        .AppendCallback({this, [this] { StartTyping(); }})
        .Append(TweenTo(*_messageLabel, shown, show, all, duration).Ease(EasingKind::Linear))
        .AppendCallback({this, [this] { EndTyping(); }});
}

// Needs the arrow's canvas group, which ShowLine checks. The animator rests during the fade and
// starts once the arrow is fully there.
Sequence DialogMessageWidget::ArrowSequence()
{
    if (_arrowAnim) {
        _arrowAnim->SetEnabled(false);
    }
    const auto animate = [this] {
        if (_arrowAnim) {
            _arrowAnim->SetEnabled(true);
        }
    };
    return GetTweens().Create().Append(Fade(*_arrowCanvasGroup, 1, 0.2f)).AppendCallback({this, animate});
}

void DialogMessageWidget::StartTyping()
{
    if (_soundPlayer) {
        _soundPlayer->Play();
    }
}

// Reached at the end of a line, when a line is completed early and from Dispose, so it must bear
// being called when nothing is typed.
void DialogMessageWidget::EndTyping()
{
    _isPlayingLine = false;
    if (_soundPlayer) {
        _soundPlayer->Stop();
    }
}

// Lays the text out twice, once free to overflow and once made to shrink, on a copy of the label's
// style. If both sizes agree, nothing had to shrink. In a room 100 high, a text that needs 130
// comes out smaller the second time, and the answer is no.
bool DialogMessageWidget::HasRoomFor(const std::string& text, const Fonts& fonts) const
{
    const Vec2 room = _messageLabel->Object().Rect()->Size();
    TextStyle style = _messageLabel->Style();
    style.overflow = TextOverflow::Show;
    const Vec2 size = TextLayout(fonts, text, style, room).Size();
    style.overflow = TextOverflow::Shrink;
    return TextLayout(fonts, text, style, room).Size() == size; // else it had to
}

void DialogMessageWidget::Continue(const Callback<void()>& onLineDismissed)
{
    // The flag alone isn't enough, as the sequence may be gone, and an active sequence alone may
    // just be fading in the arrow. Completing a line doesn't report it as dismissed: that takes
    // another call.
    if (_isPlayingLine && _lineSequence->IsActive()) {
        _lineSequence->Complete();
    } else {
        onLineDismissed();
    }
}

} // namespace Velmora::Dialog
