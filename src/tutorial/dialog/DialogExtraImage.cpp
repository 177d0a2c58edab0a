/*
 * Shows pictures one after another with two clips of an animator, Show and Hide. A request is
 * shown at once only when nothing waits, no clip runs and the object is active; otherwise it joins
 * the queue. The end of each clip calls OnAnimationFinished, which moves the queue on, so the two
 * flags are right only if every clip calls it exactly once.
 */
#include "tutorial/dialog/DialogExtraImage.h"

#include <utility>

#include "data/assets/AssetProviderPorts.h"
#include "engine/animation/Animator.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/scene/Operations.h"
#include "engine/ui/Image.h"

namespace Velmora::Dialog {

void DialogPopupExtraImageContent::Describe(Fields& fields)
{
    fields.Required("_image", _image).Required("_animator", _animator);
}

void DialogPopupExtraImageContent::Offer(Operations& operations)
{
    operations("OnAnimationFinished", this, &DialogPopupExtraImageContent::OnAnimationFinished);
}

void DialogPopupExtraImageContent::Inject(Container& container)
{
    container.Fill(_assetProvider);
}

void DialogPopupExtraImageContent::Initialize()
{
    Dispose();
}

void DialogPopupExtraImageContent::Dispose()
{
    _showing = _visible = false;
    _imageQueue.clear();
}

void DialogPopupExtraImageContent::OnEnabled()
{
    // Asked for while the dialog was hidden, when no clip could run.
    ShowNext();
}

void DialogPopupExtraImageContent::OnDisabled()
{
    // The clip that runs never comes to its end, and the next dialog starts without pictures.
    Dispose();
}

void DialogPopupExtraImageContent::ShowExtraImage(const std::string& imageName)
{
    if (std::shared_ptr<Sprite> picture = _assetProvider->ProvideResourceByName<Sprite>(imageName)) {
        ShowExtraImage(std::move(picture));
    } else {
        Log::Error("#Dialog# There is no picture \"{}\" to show", imageName);
    }
}

void DialogPopupExtraImageContent::ShowExtraImage(std::shared_ptr<Sprite> picture)
{
    if (!_imageQueue.empty() || _showing || !IsActive()) {
        _imageQueue.push_back(std::move(picture));
    } else {
        Show(std::move(picture));
    }
}

void DialogPopupExtraImageContent::Show(std::shared_ptr<Sprite> picture)
{
    if (_visible) {
        // Waits in the queue while the old picture leaves; the end of the Hide clip fetches it.
        _imageQueue.push_back(std::move(picture));
        Hide();
        return;
    }
    _showing = true;
    _image->SetSprite(std::move(picture));
    _animator->SetTrigger("Show");
}

void DialogPopupExtraImageContent::ShowNext()
{
    if (!_imageQueue.empty()) {
        std::shared_ptr<Sprite> next = std::move(_imageQueue.front());
        _imageQueue.pop_front();
        Show(std::move(next));
    }
}

void DialogPopupExtraImageContent::Hide()
{
    // Set for leaving too, so that requests queue up until the clip is over.
    _showing = true;
    _animator->SetTrigger("Hide");
}

void DialogPopupExtraImageContent::HideExtraImage()
{
    if (!_showing && _visible) {
        Hide();
    }
}

// Turns _visible round at each end. If B is asked for while A comes in, the first end makes A
// visible and starts Hide, and the second makes it invisible and shows B.
void DialogPopupExtraImageContent::OnAnimationFinished()
{
    _showing = false;
    _visible = !_visible;
    if (!_visible) {
        ShowNext();
    } else if (!_imageQueue.empty()) {
        Hide();
    }
}

} // namespace Velmora::Dialog
