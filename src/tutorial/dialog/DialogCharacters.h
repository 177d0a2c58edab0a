#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/sound/Sound.h"
#include "engine/tweens/Sequence.h"
#include "kernel/pools/InternalPool.h"
#include "tutorial/dialog/DialogPorts.h"

namespace Velmora {
class Animator;
class AudioSource;
class Camera;
class CanvasGroup;
class Random;
class RenderTexture;
class TextureImage;
} // namespace Velmora

namespace Velmora::Dialog {

struct CharacterExpressionData {
    void Describe(Fields& fields) { fields("key", key)("visual", visual)("audioClips", audioClips); }

    /// For figures in three dimensions also the state of the animator.
    std::string key;
    Ref<SceneObject> visual;
    /// One of them is heard when the speaker makes this face.
    std::vector<std::shared_ptr<Sound>> audioClips;
};

/// Somebody who speaks, on a stage of their own, with all their expressions.
class DialogCharacter : public Component {
public:
    const std::string& Id() const { return id; }
    const std::vector<CharacterExpressionData>& Expressions() const { return _expressions; }
    void Show(const std::string& expressionId, bool focus);
    void Hide();
    /// The mouth moves while the letters run.
    void SetTalking(bool isTalking);

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;

protected:
    virtual void ShowExpression(const CharacterExpressionData& expression, bool focus);
    virtual void HideExpression(const CharacterExpressionData& expression) = 0;

private:
    Random* _random = nullptr;
    std::string id;
    std::vector<CharacterExpressionData> _expressions;
    Ref<AudioSource> _audioSource;
};

/// Has a picture for each expression.
class DialogCharacter2D : public DialogCharacter {
    void ShowExpression(const CharacterExpressionData& expression, bool focus) override;
    void HideExpression(const CharacterExpressionData& expression) override;
};

/// Is one figure, animated for each expression.
class DialogCharacter3D : public DialogCharacter {
public:
    void Describe(Fields& fields) override;

private:
    void ShowExpression(const CharacterExpressionData& expression, bool focus) override;
    void HideExpression(const CharacterExpressionData&) override {}

    Ref<Animator> _characterAnimator;
};

/// A small stage outside of the menus, with everybody who may speak. Its camera draws the one who does.
class DialogCharacterDisplayer : public Component {
public:
    void Initialize();
    void Dispose() { Hide(); }
    void Show(const DialogCharacterData& data);
    void Hide();
    void SetTalking(bool isTalking);
    const std::shared_ptr<RenderTexture>& Texture() const { return _renderTexture; }

    void Describe(Fields& fields) override;

private:
    Ref<Camera> _cameraRenderTexture;
    /// New ones are made like it.
    std::shared_ptr<RenderTexture> _baseTexture;
    std::vector<Ref<DialogCharacter>> _characters;
    std::shared_ptr<RenderTexture> _renderTexture;
};

/// A portrait beside the box: shows what its stage's camera sees, slides, and steps back when others speak.
class DialogCharacterWidget : public Component {
public:
    const DialogCharacterData& CurrentData() const { return _currentData; }
    DialogCharacterDisplayer* Displayer() const { return _displayer.Get(); }

    /// The stage takes the place of this number among all stages.
    void Initialize(DialogCharacterDisplayer& displayer, int index);
    void Dispose(IPool<DialogCharacterDisplayer>& displayersPool);
    void SetOnEntryPoint(const SceneObject& entryPoint);
    void Refresh(const DialogCharacterData& data, const SceneObject& alignmentPoint);
    void Hide(const SceneObject& exitPoint, const Callback<void()>& onComplete);

    void Describe(Fields& fields) override;

private:
    Sequence MoveTo(Vec2 place);

    Ref<TextureImage> _image;
    Ref<CanvasGroup> _canvasGroup;
    Color _focusColor;
    Color _unfocusColor;
    SequenceSlot _showSequence;
    Ref<DialogCharacterDisplayer> _displayer;
    DialogCharacterData _currentData;
};

struct PairAlignmentRect {
    void Describe(Fields& fields) { fields("key", key)("value", value); }

    eCharacterAlignment key = eCharacterAlignment::TOP;
    Ref<SceneObject> value;
};

/// Everybody who is on the screen.
class DialogPopupCharactersContent : public Component {
public:
    void Initialize();
    void Dispose();
    void Hide() { ClearAll(); }
    /// At once.
    void ClearAll();
    void ShowCharacter(const DialogCharacterData& data);
    void RefreshCharacter(const DialogCharacterData& data);
    void HideCharacter(const std::string& characterId, eCharacterAlignment exitPoint);
    /// Whoever has the word moves the mouth.
    void SetTalking(bool isTalking);

    void Describe(Fields& fields) override;

private:
    int FreeStage() const;

    Ref<DialogCharacterDisplayer> _displayerTemplate;
    Ref<SceneObject> _displayerContainer;
    std::vector<PairAlignmentRect> _entryPoints;
    std::vector<PairAlignmentRect> _alignmentPoints;
    Ref<DialogCharacterWidget> _widgetTemplate;
    Ref<SceneObject> _widgetContainer;
    std::unique_ptr<InternalPool<DialogCharacterDisplayer>> _displayersPool;
    std::unique_ptr<InternalPool<DialogCharacterWidget>> _widgetsPool;
    std::map<std::string, DialogCharacterWidget*> _activeWidgets;
};

} // namespace Velmora::Dialog
