/*
 * Brings the characters of a dialog onto the screen. Each one stands on a stage of its own, where
 * a camera draws him into a texture, and a portrait widget shows that texture in the popup. The
 * popup content keeps the widgets by character id and takes both widgets and stages from pools.
 * Showing goes from there through the widget and the stage down to the character and his
 * expression. Whoever leaves is forgotten at once, but his widget and stage go back to their pools
 * only when he has slid out.
 */
#include "tutorial/dialog/DialogCharacters.h"

#include <algorithm>

#include "engine/animation/Animator.h"
#include "engine/base/Container.h"
#include "engine/base/Random.h"
#include "engine/drawing/RenderTexture.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/sound/AudioSource.h"
#include "engine/tweens/Tweens.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/TextureImage.h"
#include "engine/world/Camera.h"

namespace Velmora::Dialog {
namespace {

constexpr float slideTime = 0.2f;
/// Far enough apart that no camera sees its neighbour.
constexpr float stageDistance = 100;

// Null when no point has this alignment or its object isn't set, so callers must check. Of several
// with one alignment, the first counts.
const SceneObject* Find(const std::vector<PairAlignmentRect>& points, eCharacterAlignment alignment)
{
    const auto found =
        std::find_if(points.begin(), points.end(),
                     [alignment](const PairAlignmentRect& point) { return point.key == alignment; });
    return found == points.end() ? nullptr : found->value.Get();
}

/// From the middle of the screen, however each point is held to its edges: portraits move between them.
Vec2 PlaceOf(const SceneObject& point)
{
    const Vec3 place = point.LocalPosition();
    return {place.x, place.y};
}

} // namespace

EnumNames NamesOf(eCharacterAlignment)
{
    static constexpr EnumName names[] = {{"TOP", 0}, {"CENTER", 1}, {"BOTTOM", 2}};
    return names;
}

// ---- who speaks

void DialogCharacter::Describe(Fields& fields)
{
    fields("id", id)("_expressions", _expressions)("_audioSource", _audioSource);
}

void DialogCharacter::Inject(Container& container)
{
    container.Fill(_random);
}

void DialogCharacter::Show(const std::string& expressionId, bool focus)
{
    Object().SetActive(true);
    // Goes through all of them, so that the expression shown before is taken away. An unknown id
    // hides every one. Expressions should not share a visual, because one later in the list would
    // switch it off again.
    for (const CharacterExpressionData& expression : _expressions) {
        if (expression.key == expressionId) {
            ShowExpression(expression, focus);
        } else {
            HideExpression(expression);
        }
    }
}

void DialogCharacter::Hide()
{
    for (const CharacterExpressionData& expression : _expressions) {
        HideExpression(expression);
    }
    Object().SetActive(false);
}

void DialogCharacter::SetTalking(bool isTalking)
{
    // Inactive objects are searched too, so that visuals hidden at the moment also learn of it.
    for (Animator* animator : Object().GetAllBelow<Animator>(Include::Inactive)) {
        if (animator->HasTrigger("talking")) {
            animator->SetBool("talking", isTalking);
        }
    }
}

void DialogCharacter::ShowExpression(const CharacterExpressionData& expression, bool focus)
{
    // Only a character in focus is heard, with one of the expression's clips picked at random.
    // With three clips the index has to be 0, 1 or 2, so this counts on Range leaving out its
    // upper end. Without the check for an empty list there would be nothing to pick.
    if (focus && _audioSource && !expression.audioClips.empty()) {
        const int clip = _random->Range(0, static_cast<int>(expression.audioClips.size()));
        _audioSource->PlayOneShot(expression.audioClips[static_cast<std::size_t>(clip)]);
    }
}

void DialogCharacter2D::ShowExpression(const CharacterExpressionData& expression, bool focus)
{
    // Each expression needs its visual here, as it is used unchecked. The voice is left to the
    // base class.
    expression.visual->SetActive(true);
    DialogCharacter::ShowExpression(expression, focus);
}

void DialogCharacter2D::HideExpression(const CharacterExpressionData& expression)
{
    expression.visual->SetActive(false);
}

void DialogCharacter3D::Describe(Fields& fields)
{
    DialogCharacter::Describe(fields);
    fields.Required("_characterAnimator", _characterAnimator);
}

void DialogCharacter3D::ShowExpression(const CharacterExpressionData& expression, bool focus)
{
    // The key of an expression is also the name of what the animator plays, so the two must match.
    _characterAnimator->Play(expression.key);
    DialogCharacter::ShowExpression(expression, focus);
}

// ---- the stage

void DialogCharacterDisplayer::Describe(Fields& fields)
{
    fields.Required("_cameraRenderTexture", _cameraRenderTexture).Required("_baseTexture", _baseTexture);
    fields("_characters", _characters);
}

void DialogCharacterDisplayer::Initialize()
{
    // A displayer from the pool is initialized each time it is used again, and keeps the texture
    // it made first. The base texture only lends its size.
    if (!_renderTexture) {
        _renderTexture = std::make_shared<RenderTexture>();
        _renderTexture->size = _baseTexture->size;
    }
    _cameraRenderTexture->SetTarget(_renderTexture);
}

void DialogCharacterDisplayer::Show(const DialogCharacterData& data)
{
    Object().SetActive(true);
    _cameraRenderTexture->SetEnabled(true);
    // With an unknown id this is the end of the list: then everybody is hidden and nobody shown.
    const auto speaker = std::find_if(
        _characters.begin(), _characters.end(),
        [&](const Ref<DialogCharacter>& character) { return character->Id() == data.characterId; });
    for (auto other = _characters.begin(); other != _characters.end(); ++other) {
        if (other != speaker) {
            (*other)->Hide();
        }
    }
    if (speaker != _characters.end()) {
        (*speaker)->Show(data.expression, data.focus);
    }
}

void DialogCharacterDisplayer::Hide()
{
    // Done first, so that nobody is still talking when the stage is next taken from the pool.
    SetTalking(false);
    Object().SetActive(false);
    _cameraRenderTexture->SetEnabled(false);
    for (const Ref<DialogCharacter>& character : _characters) {
        character->Hide();
    }
}

void DialogCharacterDisplayer::SetTalking(bool isTalking)
{
    for (const Ref<DialogCharacter>& character : _characters) {
        character->SetTalking(isTalking);
    }
}

// ---- the portrait

void DialogCharacterWidget::Describe(Fields& fields)
{
    fields.Required("_image", _image).Required("_canvasGroup", _canvasGroup);
    fields("_focusColor", _focusColor)("_unfocusColor", _unfocusColor);
}

void DialogCharacterWidget::Initialize(DialogCharacterDisplayer& displayer, int index)
{
    _displayer = &displayer;
    const Vec3 place = displayer.Object().LocalPosition();
    // Stage 2 stands at x = 200, with its height and depth unchanged. FreeStage compares with the
    // same product, so both must change together.
    displayer.Object().SetLocalPosition({static_cast<float>(index) * stageDistance, place.y, place.z});
    displayer.Initialize();
    // Only after the displayer is initialized, which is when its texture is made.
    _image->SetTexture(displayer.Texture());
}

void DialogCharacterWidget::Dispose(IPool<DialogCharacterDisplayer>& displayersPool)
{
    // The pointer is emptied below, so a second call does nothing and the stage isn't given back
    // twice.
    if (_displayer) {
        _displayer->Hide();
        displayersPool.Despawn(*_displayer);
        _displayer = nullptr;
    }
}

void DialogCharacterWidget::SetOnEntryPoint(const SceneObject& entryPoint)
{
    // The widget may come from the pool with a movement left over, which would carry it off the
    // entry point.
    _showSequence->Kill();
    Object().SetActive(true);
    Object().Rect()->SetAnchoredPosition(PlaceOf(entryPoint));
    // Refresh takes an alpha of 0 as the sign that somebody is just coming in.
    _canvasGroup->SetAlpha(0);
}

// Starts from wherever the portrait is now. Killing the movement before also drops its completion
// callback, so a portrait that is leaving must not be moved again.
Sequence DialogCharacterWidget::MoveTo(Vec2 place)
{
    RectTransform& rect = *Object().Rect();
    const auto read = [&rect] { return rect.AnchoredPosition(); };
    const auto write = [&rect](Vec2 position) { rect.SetAnchoredPosition(position); };
    return _showSequence.Renew(GetTweens(), Previous::Kill)
        .SetTag("UI")
        .Append(TweenTo(*this, read, write, place, slideTime));
}

void DialogCharacterWidget::Refresh(const DialogCharacterData& data, const SceneObject& alignmentPoint)
{
    const float size = data.focus ? 1 : 0.95f;
    // A negative width mirrors the portrait: flipped and out of focus it is -0.95 wide and 0.95
    // high.
    const Vec3 scale{data.flipped ? -size : size, size, size};
    const Color color = data.focus ? _focusColor : _unfocusColor;
    if (_canvasGroup->Alpha() == 0) {
        // Nobody turns round or steps back while coming in.
        Object().SetLocalScale(scale);
        _image->SetColor(color);
    }
    // The move, the fade, the colour and the size all run together and take the same 0.2 seconds.
    MoveTo(PlaceOf(alignmentPoint) + data.offset)
        .Join(TweenTo(*_canvasGroup, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, 1, slideTime))
        .Join(TweenTo(*_image, &TextureImage::GetColor, &TextureImage::SetColor, color, slideTime))
        .Join(TweenTo(Object(), &SceneObject::LocalScale, &SceneObject::SetLocalScale, scale, slideTime));
    // Later siblings are drawn over earlier ones: among three, the one in focus gets index 2 and
    // the others go to the back.
    Object().SetSiblingIndex(data.focus ? Object().Parent()->ChildCount() - 1 : 0);
    _displayer->Show(data);
    // SetTalking reads the focus from here later.
    _currentData = data;
}

void DialogCharacterWidget::Hide(const SceneObject& exitPoint, const Callback<void()>& onComplete)
{
    // The stage stays lit until the slide is over, because the portrait is its living picture. The
    // callback comes last, since it may give this widget back to the pool.
    const auto leave = [this, onComplete] {
        if (_displayer) {
            _displayer->Hide();
        }
        Object().SetActive(false);
        onComplete();
    };
    MoveTo(PlaceOf(exitPoint))
        .Join(TweenTo(*_canvasGroup, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, 0, slideTime))
        .OnComplete({this, leave});
}

// ---- everybody

void DialogPopupCharactersContent::Describe(Fields& fields)
{
    fields.Required("_displayerTemplate", _displayerTemplate);
    fields.Required("_displayerContainer", _displayerContainer)("_entryPoints", _entryPoints);
    fields("_alignmentPoints", _alignmentPoints).Required("_widgetTemplate", _widgetTemplate);
    fields.Required("_widgetContainer", _widgetContainer);
}

void DialogPopupCharactersContent::Initialize()
{
    // Whatever the menus do, the stages stand still.
    _displayerContainer->SetParent(nullptr);
    // Without a parent this makes local distances world distances, so the gap between stages
    // holds.
    _displayerContainer->SetLocalScale({1, 1, 1});
    _displayersPool = std::make_unique<InternalPool<DialogCharacterDisplayer>>(*_displayerTemplate,
                                                                               *_displayerContainer, 2);
    _widgetsPool =
        std::make_unique<InternalPool<DialogCharacterWidget>>(*_widgetTemplate, *_widgetContainer, 2);
    _activeWidgets.clear();
}

void DialogPopupCharactersContent::Dispose()
{
    // There are no pools if Initialize never ran. Widgets go back before the pools themselves are
    // disposed of.
    if (_widgetsPool) {
        ClearAll();
        _displayersPool->Dispose();
        _widgetsPool->Dispose();
    }
}

void DialogPopupCharactersContent::ClearAll()
{
    for (const auto& [id, widget] : _activeWidgets) {
        widget->Dispose(*_displayersPool);
        _widgetsPool->Despawn(*widget);
    }
    _activeWidgets.clear();
}

int DialogPopupCharactersContent::FreeStage() const
{
    // Somebody who is leaving still stands on theirs.
    const auto taken = _displayerContainer->GetAllBelow<DialogCharacterDisplayer>();
    int stage = 0;
    // Takes the lowest free number: with stages at x = 0 and 200 it stops at 1. The exact
    // comparison works because each place was set from the same product.
    while (std::any_of(taken.begin(), taken.end(), [stage](const DialogCharacterDisplayer* displayer) {
        return displayer->Object().LocalPosition().x == static_cast<float>(stage) * stageDistance;
    })) {
        ++stage;
    }
    return stage;
}

void DialogPopupCharactersContent::ShowCharacter(const DialogCharacterData& data)
{
    // The entry point matters only to newcomers. Somebody already there just moves to his new
    // place, and a newcomer without one isn't shown.
    const SceneObject* entry = Find(_entryPoints, data.entryPoint);
    if (entry && !_activeWidgets.contains(data.characterId)) {
        // Asked before the displayer is spawned, since that one may still stand where it was last
        // used and would count as taken.
        const int stage = FreeStage();
        DialogCharacterWidget& widget = _widgetsPool->Spawn();
        widget.Initialize(_displayersPool->Spawn(), stage);
        widget.Object().SetSiblingIndex(_widgetContainer->ChildCount() - 1);
        widget.SetOnEntryPoint(*entry);
        _activeWidgets[data.characterId] = &widget;
    }
    RefreshCharacter(data);
}

void DialogPopupCharactersContent::RefreshCharacter(const DialogCharacterData& data)
{
    const auto found = _activeWidgets.find(data.characterId);
    const SceneObject* place = Find(_alignmentPoints, data.alignment);
    if (found != _activeWidgets.end() && place) {
        found->second->Refresh(data, *place);
    }
}

void DialogPopupCharactersContent::HideCharacter(const std::string& characterId,
                                                 eCharacterAlignment exitPoint)
{
    const auto found = _activeWidgets.find(characterId);
    // People leave by the same points they come in by. Without a matching one the character stays
    // where he is.
    const SceneObject* exit = Find(_entryPoints, exitPoint);
    if (found == _activeWidgets.end() || !exit) {
        return;
    }
    DialogCharacterWidget& widget = *found->second;
    // Erased before he is gone, so that no refresh can kill the slide and lose the callback that
    // gives everything back. If he is shown again meanwhile, he gets another widget and stage.
    _activeWidgets.erase(found);
    // The reference outlives the map entry, which held only a pointer to the pool's widget.
    const auto giveBack = [this, &widget] {
        widget.Dispose(*_displayersPool);
        _widgetsPool->Despawn(widget);
    };
    widget.Hide(*exit, {this, giveBack});
}

void DialogPopupCharactersContent::SetTalking(bool isTalking)
{
    for (const auto& [id, widget] : _activeWidgets) {
        // Those out of focus are told to stop, so when the focus moves, a new call also quiets the
        // one who spoke before.
        widget->Displayer()->SetTalking(isTalking && widget->CurrentData().focus);
    }
}

} // namespace Velmora::Dialog
