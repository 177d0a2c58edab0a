#pragma once

#include <deque>
#include <memory>
#include <string>

#include "engine/scene/Component.h"

namespace Velmora {
class Animator;
class Image;
class Sprite;
struct IAssetProvider;
} // namespace Velmora

namespace Velmora::Dialog {

/// The extra picture of the dialog: one at a time, each of them comes and goes before the next one.
class DialogPopupExtraImageContent : public Component {
public:
    void Initialize();
    void Dispose();
    void ShowExtraImage(const std::string& imageName);
    void ShowExtraImage(std::shared_ptr<Sprite> picture);
    /// Nothing while a picture comes or goes.
    void HideExtraImage();
    /// The end of each clip calls it.
    void OnAnimationFinished();

    void Describe(Fields& fields) override;
    void Offer(Operations& operations) override;
    void Inject(Container& container) override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void Show(std::shared_ptr<Sprite> picture);
    void ShowNext();
    void Hide();

    IAssetProvider* _assetProvider = nullptr;
    Ref<Image> _image;
    Ref<Animator> _animator;
    std::deque<std::shared_ptr<Sprite>> _imageQueue;
    bool _showing = false; // or hiding
    bool _visible = false;
};

} // namespace Velmora::Dialog
