/*
 * Lists the pages of a settings asset and opens the link of the one clicked. On initialization the
 * popup spawns a widget for each model and refreshes them; a widget shows its model's icon and
 * name and hands the URL to the device. Show() and Hide() combine the animation with switching the
 * popup's object on and off.
 */
#include "ui/shell/settings/SocialMediaPopup.h"

#include "engine/Device.h"
#include "engine/base/Container.h"
#include "engine/drawing/Sprite.h"
#include "engine/scene/SceneObject.h"
#include "engine/tweens/Tweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/framework/BaseButton.h"
#include "ui/framework/UIVisibilityAnimationBase.h"

namespace Velmora::UI {

void SocialMediaModel::Describe(Fields& fields)
{
    fields.Required("socialIcon", socialIcon)
        .Required("socialName", socialName)
        .Required("socialUrl", socialUrl);
}

// ---- one page

void SocialMediaWidget::Describe(Fields& fields)
{
    fields.Required("_icon", _icon).Required("_name", _name).Required("_linkButton", _linkButton);
}

void SocialMediaWidget::Inject(Container& container)
{
    container.Fill(_device);
}

void SocialMediaWidget::SubscribeToEventsInternal(Subscriptions& on)
{
    on(_linkButton, &BaseButton::onClick, {this, &SocialMediaWidget::OnLinkButtonClicked});
}

void SocialMediaWidget::RefreshInternal()
{
    _icon->SetSprite(_model->socialIcon);
    _name->SetText(_model->socialName);
}

void SocialMediaWidget::OnLinkButtonClicked()
{
    _device->OpenLink(_model->socialUrl);
}

// ---- all pages

void SocialMediaPopup::Describe(Fields& fields)
{
    fields.Required("_closeButton", _closeButton)
        .Required("_animation", _animation)
        .Required("_socialMediaPool", _socialMediaPool)
        .Required("_socialMediaSettings", _socialMediaSettings);
}

void SocialMediaPopup::InitializeInternal()
{
    _animation->Initialize();
    // The loop variable must stay a reference: the widgets receive pointers into the settings'
    // vector, and the address of a copy would dangle. For the same reason the vector must not be
    // resized while the widgets use it.
    for (const SocialMediaModel& model : _socialMediaSettings->socialMediaModels) {
        _socialMediaPool->SpawnWidget(&model);
    }
    _socialMediaPool->RefreshWidgets();
    Object().SetActive(false);
}

void SocialMediaPopup::DisposeInternal()
{
    _animation->Dispose();
}

void SocialMediaPopup::SubscribeToEventsInternal(Subscriptions& on)
{
    on(_closeButton, &BaseButton::onClick, {this, &SocialMediaPopup::OnCloseClicked});
}

Sequence SocialMediaPopup::Show()
{
    // Activation is put in front of the animation, which would otherwise play on an inactive
    // object.
    return _animation->Show().PrependCallback({this, [this] { Object().SetActive(true); }});
}

Sequence SocialMediaPopup::Hide()
{
    // Deactivation comes last, so that the object stays active until the closing animation has
    // played.
    return _animation->Hide().AppendCallback({this, [this] { Object().SetActive(false); }});
}

} // namespace Velmora::UI
