/*
 * Shows and hides a popup by fading the whole menu while its panel scales with a bounce, and
 * brings the texts up to date before it is shown. NewVersionPopup builds on this and adds a button
 * that opens the store link.
 */
#include "ui/older/Popup.h"

#include "engine/Device.h"
#include "engine/base/Container.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "engine/ui/CanvasGroup.h"
#include "kernel/settings/GameSettings.h"
#include "ui/framework/TextLocalize.h"
#include "ui/older/ButtonBase.h"
#include "ui/older/LoginErrorPopup.h"
#include "ui/older/OlderInstaller.h"
#include "ui/older/UIAnimations.h"

namespace Velmora::Older {
namespace {

constexpr float bounciness = 1.7f;
// Shared by the fade and the scaling. Both must last equally long when hiding, since the fade ends
// by switching the whole menu off, which would cut a longer scaling short.
constexpr float popupDuration = 0.2f;

/// Sends players whose game is too old for the server to the store.
class NewVersionPopup : public Popup {
public:
    void OnDownloadButtonClicked() { _device->OpenLink(_gameSettings->URL_GOOGLE_PLAY); }
    /// Without the new version there is nothing to go back to.
    void OnAndroidBackButtonClicked() override {}

    void Describe(Fields& fields) override
    {
        Popup::Describe(fields);
        fields.Required("downloadButton", downloadButton);
    }
    void Inject(Container& container) override
    {
        Popup::Inject(container);
        container.Fill(_gameSettings, _device);
    }

protected:
    void InitializeInternal() override { downloadButton->Initialize(); }
    void DisposeInternal() override { downloadButton->Dispose(); }
    void SubscribeToEventsInternal(UI::Subscriptions& on) override
    {
        on(downloadButton, &ButtonBase::onClick, {this, &NewVersionPopup::OnDownloadButtonClicked});
    }

private:
    Ref<ButtonBase> downloadButton;
    GameSettings* _gameSettings = nullptr;
    Device* _device = nullptr;
};

} // namespace

void Popup::Describe(Fields& fields)
{
    Menu::Describe(fields);
    fields.Required("contentArea", contentArea);
}

void Popup::PreShow()
{
    // Inactive objects count too: hiding leaves the panel switched off, and the texts in it would
    // otherwise be passed over at the next showing.
    for (UI::TextLocalize* text : Object().GetAllBelow<UI::TextLocalize>(Include::Inactive)) {
        text->Localize();
    }
}

Sequence Popup::ShowInternal()
{
    // Both halves switch their own object on first, which undoes what HideInternal left behind.
    return UIAnimations::FadeIn(Group(), popupDuration)
        .Join(UIAnimations::BouncyScaleIn(*contentArea, bounciness, popupDuration));
}

Sequence Popup::HideInternal()
{
    return UIAnimations::FadeOut(Group(), popupDuration)
        .Join(UIAnimations::BouncyScaleOut(*contentArea, bounciness, popupDuration));
}

void AddPopupTypes(Types& types)
{
    types.Add<LoginErrorPopup, NewVersionPopup, Popup>();
}

} // namespace Velmora::Older
